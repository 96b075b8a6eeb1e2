// What drives on wheels and can be shot to pieces. Its sides are driven apart to steer; no wheel is turned.
#pragma once

#include "engine/physics/Wheel.h"
#include "game/core/Clock.h"
#include "game/core/Unit.h"
#include "game/core/Usable.h"
#include "game/data/TownTypes.h"
#include "game/data/WorldRecords.h"
#include "game/driving/IDrivable.h"

#include <vector>

namespace brakken {

class AudioSource;
class Body;
class MeshRenderer;
class NavAgent;

class Vehicle : public Unit, public IDrivable, public Usable {
public:
    static void Describe(Fields& f);
    virtual void Init(int id, VehicleType type);  // in full health, before its first frame
    void OnFirstFrame() override;
    void Update() override;
    void PhysicsUpdate() override;
    void SetToInactive() override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
    void Move(const Vec3& target) override;
    void StopMove() override;
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    bool IsDie() const override { return m_pCurrentData.m_fHealth <= 0; }
    bool IsUsable() const override { return !IsDie() && !m_pOwner; }
    bool OwnerIsHidden() const override { return true; }
    virtual float MaxSpeed() const { return m_pInitialData->m_fSpeed; }
    virtual void BeHit(float damage);

    const VehicleData* m_pInitialData = nullptr;
    VehicleData m_pCurrentData;
    Ref<Role> m_pOwner;  // who drives it
    Team m_eTeam = Team::None;

protected:
    Vec3 WayTo(const Vec3& target);  // in the world; an AI driver's leads round what stands in the way
    Ref<Body> m_pRigidbody;
    Ref<NavAgent> m_pNavMeshAgent;
    Ref<Object> m_pCrew;  // seen while somebody drives

private:
    Vec3 BackOff(const Vec3& way);
    void SetFlagColor(Team team);
    void LeaveList();
    void ShowWrecked();

    std::vector<Ref<Wheel>> m_pWheelCollidersLeft, m_pWheelCollidersRight;
    std::vector<Ref<Object>> m_pDamageDegrees;  // light, heavy, wrecked
    Ref<Object> m_pFrontVehicleDamageArea, m_pBackVehicleDamageArea;
    Ref<MeshRenderer> m_pFlagMeshRenderer;
    Ref<AudioSource> m_pEngineSound;
    float m_fInactiveForce = 10;
    float m_fMaxMotorTorque = 0, m_fBrakeTorque = 0, m_fLeftMotorTorque = 0, m_fRightMotorTorque = 0;
    float m_fStiffness = 1;
    Vec3 m_vDriverOffset{0};
    int m_iMoveTickOffset = 0;
    float m_fHangs = 0, m_fBackUntil = 0, m_fBackSide = 0;
    int m_iBacks = 0;
};

// The gun follows the driver's eyes.
struct GunMount {
    Ref<Transform> m_pHorizontalAnchor, m_pVerticalAnchor;
    float m_fAngleLimitMinX = -20, m_fAngleLimitMaxX = 8;  // degrees; up is below zero
    float m_fAngleSpeed = 1;                               // radians a second
    static void Describe(Fields& f);
    void Aim(const Vec3& way, float seconds);
};

class Tank : public Vehicle {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;
    GunMount m_Mount;
};

class Helicopter : public Vehicle {
public:
    static void Describe(Fields& f);
    void Update() override;
    void PhysicsUpdate() override;
    void Move(const Vec3& target) override;
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    GunMount m_Mount;

private:
    void Fly(Body& body, float step);
    float HeightAbove(LayerMask layers) const;
    float RiseToCruise() const;
    Ref<Transform> m_pBladeMain, m_pBladeBladeBack, m_pLean;
    float m_fFastest = 14, m_fClimb = 5, m_fSink = 7;  // m/s
    float m_fTurn = 80;                                // degrees a second
    float m_fRotorSpeed = 0;
    Vec3 m_vToWardDir{0}, m_vMoveForce{0};
    Vec3 m_vLean{0};
};

// Runs people down, before the bow or behind the stern.
class VehicleDamageArea : public Component {
public:
    static void Describe(Fields& f);
    void OnTriggerEnter(const Contact& contact) override;

private:
    Ref<Vehicle> m_pVehicle;
    float m_fAttack = 200, m_fForce = 5000;
    Clock m_pHitClock{1};
};

// Shows wheels as they spring and roll, and the track around them.
class RunningGear : public Component {
public:
    static void Describe(Fields& f);
    void LateUpdate() override;

private:
    std::vector<Ref<Wheel>> m_pWheels;  // the child of each is seen
    std::vector<Ref<Transform>> m_pRollers;
    Ref<MeshRenderer> m_pTrack;
    float m_fLastRolled = 0, m_fWay = 0;
};

void RegisterVehicles();

}  // namespace brakken
