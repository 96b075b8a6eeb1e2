// Heavy guns. Carried like any other thing, they are set up by the first press of the attack button; then whoever comes
// serves them from behind, and they turn after his eyes. Shot empty, they stay so.
#pragma once

#include "game/bodies/characters/IDrivable.h"
#include "game/kinds/combat/GunWeapon.h"
#include "game/kinds/combat/Projectiles.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

// Carried and set up by its user, or standing in the world from the beginning.
enum class MountedDeployType { None, Equip, Fixed };
std::span<const EnumEntry> EnumEntriesOf(MountedDeployType);

class MountedWeapon : public GunWeapon, public IDrivable {
public:
    static void Describe(Fields& f);
    static bool IsMountDeployed(const Item* item, MountedDeployType type);

    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnNewInstance() override;
    void OnPush() override;
    void OnDestroy() override;
    void ResetCurrentData() override;
    void OnSwitch(bool inHand) override;
    void BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) override;
    bool IsDie() const override;
    void SetMeshVisible(bool visible) override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
    void OnChargePrepare() override { OnChargeStart(); }
    void OnChargeStart() override;
    void OnCharging() override;
    void OnTouchDownC(Role&) override {}  // an empty one stays empty
    void Fire(float delay) override;
    virtual void DoDeploy();  // in front of whoever carries it

    void Move(const Vec3&) override {}
    void StopMove() override {}
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    bool IsUsable() const override { return m_bIsDeployed && !IsDie() && !m_pOwner; }
    bool OwnerIsHidden() const override { return false; }
    bool IsAimedFrom() const override { return true; }
    bool CanAimAt(const Vec3& place) const override;

    bool m_bIsDeployed = false;
    MountedDeployType m_eMountedDeployType = MountedDeployType::Equip;

protected:
    // Takes the place of what he has in hand, and gives it back.
    void TakeHands(Role& role);
    void FreeHands(Role& role);
    virtual Vec3 WayToAim(const Role& user) const;  // of the barrel
    void Aim(const Role& user);
    void StandBehind(Role& user) const;

    Ref<Transform> m_pHorizontalAnchor, m_pVerticalAnchor;
    float m_fAngleLimitMinX = -20, m_fAngleLimitMaxX = 8;  // degrees; up is below zero
    float m_fAngleLimitMinY = -180, m_fAngleLimitMaxY = 180;
    float m_fAngleSpeed = 1;  // radians a second

private:
    void Settle();  // on the ground, free for everybody
    void ShowShot();
    void EnterList(Team team);
    void LeaveList();

    std::vector<Ref<MeshRenderer>> m_pMeshRendererArray;  // of the parts that turn
    Vec3 m_vCarryScale{1};
    Team m_eTeam = Team::End;  // whose list holds it; End: none
    int m_iPreSlotIndex = -9999;
};

class MachineGun : public MountedWeapon {};

class MortarShell : public Rocket {
public:
    void Update() override;
    static constexpr float kDrop = 0.5f;  // of its direction's height a second
};

// It throws its shells over walls and heads, to where its user looks.
class Mortar : public MountedWeapon {
protected:
    Vec3 WayToAim(const Role& user) const override;
    Projectile* TakeProjectile() override;
};

// The gun of a vehicle. It never leaves it, until the wreck throws it off.
class Turret : public MountedWeapon {
public:
    Turret() { m_eMountedDeployType = MountedDeployType::None; }
    static void Describe(Fields& f);
    void OnFirstFrame() override {}
    void OnDestroy() override {}
    void Update() override;
    void SetToInactive() override;
    void PlaceInWorld() override { m_eCollectState = ECollectState::Active; }
    void DoDeploy() override { m_bIsDeployed = true; }
    float Attack() const override;
    bool IsUsable() const override { return false; }  // its vehicle is
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    bool ReachesUpOrDownTo(const Vec3& place) const;  // on a slope it may point over all heads

private:
    float m_fInactiveForce = 10;
};

}  // namespace brakken
