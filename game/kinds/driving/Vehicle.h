// What drives on wheels and can be shot to pieces. Its sides are driven apart to steer; no wheel is turned.
#pragma once

#include "game/base/core/Unit.h"
#include "game/base/core/Usable.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/tables/data/TownTypes.h"
#include "game/tables/data/WorldRecords.h"

#include <vector>

namespace brakken {

class AudioSource;
class Body;
class MeshRenderer;
class NavAgent;
class Seat;
class Wheel;

class Vehicle : public Unit, public IDrivable, public Usable {
public:
    static void Describe(Fields& f);
    virtual void Init(int id, VehicleType type);  // in full health, before its first frame
    void OnFirstFrame() override;
    void Update() override;
    void PhysicsUpdate() override;
    void OnDestroy() override;
    void SetToInactive() override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
    void Move(const Vec3& target) override;
    void StopMove() override;
    void SetPos(const Vec3& position) override;
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    bool IsDie() const override { return m_pCurrentData.m_fHealth <= 0; }
    bool IsUsable() const override;
    bool OwnerIsHidden() const override { return true; }
    virtual float MaxSpeed() const { return m_pInitialData->m_fSpeed; }
    void BeHit(float damage);
    Vec3 Velocity() const;

    const VehicleData* m_pInitialData = nullptr;
    VehicleData m_pCurrentData;
    LivingRef<Role> m_pOwner;  // who drives it
    Team m_eTeam = Team::None;

protected:
    Vec3 WayTo(const Vec3& target);  // in the world; an AI driver's leads round what stands in the way
    virtual float Effort() const;    // how hard its engine works, 0 to 1

    Ref<Body> m_pRigidbody;
    Ref<NavAgent> m_pNavMeshAgent;

private:
    Vec3 PlaceBeside(const Role& role) const;  // for who gets out
    Vec3 BackOff(const Vec3& way);
    float SideAwayFromMates(const Vec3& way);
    void RiseFromGround();
    void SetFlagColor(Team team);
    void EnterList(Team team);
    void LeaveList();
    void Hum();
    void ShowWrecked();

    std::vector<Ref<Wheel>> m_pWheelCollidersLeft, m_pWheelCollidersRight;
    std::vector<Ref<Object>> m_pDamageDegrees;  // light, heavy, wrecked
    Ref<Object> m_pFrontVehicleDamageArea, m_pBackVehicleDamageArea;
    std::vector<Ref<Seat>> m_pSeat;
    Ref<Object> m_pCrew;  // seen while somebody drives
    Ref<MeshRenderer> m_pFlagMeshRenderer;
    Ref<AudioSource> m_pEngineSound;
    float m_fInactiveForce = 10;
    float m_fMaxMotorTorque = 0, m_fBrakeTorque = 0, m_fLeftMotorTorque = 0, m_fRightMotorTorque = 0;
    float m_fStiffness = 1;
    Vec3 m_vDriverOffset{0};
    int m_iMoveTickOffset = 0;
    bool m_bIsListed = false;

    // Of an AI driver who hangs somewhere.
    float m_fHangs = 0, m_fBackUntil = 0, m_fBackSide = 0;
    int m_iBacks = 0;
    float m_fAway = 0;  // to which side he turns from a mate before him; 0: nobody is there
};

}  // namespace brakken
