// What shoots from a magazine. It is ready for the next shot when its kick is over, so the kick sets the rate of fire.
#pragma once

#include "game/base/core/OptimizeGroup.h"
#include "game/bodies/items/Item.h"

#include <limits>

namespace brakken {

class PointLight;
class Projectile;
class Recoil;

enum class BulletType { None, NATO, ACP, Rocket, Arrow, EnergyBullet, EnergyRocket, GammaBullet, FlameThrower, Beam };
std::span<const EnumEntry> EnumEntriesOf(BulletType);

enum class CasingType { None, Big };
std::span<const EnumEntry> EnumEntriesOf(CasingType);

class GunWeapon : public Item {
public:
    static void Describe(Fields& f);

    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void OnCreate() override;
    void Update() override;
    void OnPush() override;
    void OnSwitch(bool inHand) override;
    void BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) override;
    void DetachFromOwner() override;
    void OnChargePrepare() override;
    void OnChargeStart() override;
    void OnCharging() override;
    void OnChargeEnd() override {}
    void OnTouchDownC(Role& user) override;
    bool HasMagazine() const override { return true; }

    virtual void Fire(float delay);  // the shot leaves the gun so many seconds later
    void QuenchMuzzle() const;       // of a beam that has met something

    bool m_bAuto = true;
    BulletType m_eBulletType = BulletType::None;
    CasingType m_eCasingType = CasingType::Big;
    bool m_bIgnoreFlySound = false;
    Ref<Transform> m_pBulletSpawnPoint;
    Ref<Recoil> m_pRecoil;

protected:
    // Takes a round for a shot. An empty magazine gives none: the player reloads, or is told why he can't.
    bool TakeRound();
    void PlayShot();
    void Kick();  // of the hands, and of the player's view
    void ThrowCasing() const;
    void FlashMuzzle();
    void Schedule(float delay);
    virtual void SpawnBullets();
    virtual Projectile* TakeProjectile();
    bool IsKickOver() const;
    bool IsScheduledShotDue();
    void SetMuzzleLight(bool on);
    static void PrepareLight(PointLight& light);  // off, and as rich as the settings allow

    OptimizeGroup m_pMuzzleflashOptimizeGroup;
    Ref<PointLight> m_pMuzzleflashLight;
    Ref<Transform> m_pCasingSpawnPoint;
    static constexpr float kNothingScheduled = std::numeric_limits<float>::max();
    float m_fSpawnBulletTime = kNothingScheduled;

private:
    void SetupMuzzleflash();

    Ref<Transform> m_pMuzzleParticleNode;  // of flames and beams, which go on where the shot was
};

}  // namespace brakken
