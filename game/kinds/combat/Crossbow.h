// A gun that needs both feet on the ground, and stands still while it is reloaded.
#pragma once

#include "game/kinds/combat/GunWeapon.h"

namespace brakken {

class Crossbow : public GunWeapon {
public:
    void Update() override;
    float Attack() const override { return m_pInitialData->m_fAttack; }
    void Fire(float delay) override;

    bool m_bAmmoRecovery = false;  // the last shot may still come back
};

}  // namespace brakken
