// Guns with a rhythm of their own, and those that are grown into a body.
#pragma once

#include "game/base/core/Clock.h"
#include "game/kinds/combat/GunWeapon.h"

#include <vector>

namespace brakken {

// Three shots, a pause, three more, for as long as the trigger is held.
class M16 : public GunWeapon {
public:
    void OnChargeStart() override;
    void OnCharging() override;

private:
    Clock m_pBurstPauseClock{0.2f};
    int m_iBurstCount = 0;
};

// Its barrels turn up before the first shot.
class GatlingGun : public GunWeapon {
public:
    void OnChargeStart() override;
    void OnCharging() override;

private:
    Clock m_pSpinUpClock{0.5f};
};

class RocketLauncher : public GunWeapon {
public:
    static void Describe(Fields& f);

private:
    Ref<Object> m_pRocketModel;  // on the launcher
};

class MutantHand : public RocketLauncher {};

// Fires from several places of its owner's body at once, as often as its record says.
class IntegratedWeapon : public GunWeapon {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Update() override;
    void ResetCurrentData() override;
    void OutSlot() override;
    void InSlot() override;
    void BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) override;
    void OnChargeStart() override { Fire(0.016f); }
    void OnCharging() override;
    void Fire(float delay) override;
    void Optimize(bool) override {}
    void SpawnBullets() override;

private:
    void SetMuzzleLights(bool on);

    BodyPart m_eBodyPart = BodyPart::None;
    std::vector<Ref<PointLight>> m_pMuzzleflashLightArray;
    std::vector<Ref<Transform>> m_pBulletSpawnPointArray;
};

}  // namespace brakken
