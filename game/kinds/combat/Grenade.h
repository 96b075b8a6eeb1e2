// Thrown by the arm, it rolls where it will and bursts when its time is over.
#pragma once

#include "game/bodies/items/Item.h"

namespace brakken {

class Grenade : public Item {
public:
    static void Describe(Fields& f);
    void Update() override;
    void OnPush() override;
    void ResetCurrentData() override;
    float Attack() const override;
    void OnChargeStart() override;
    void OnDamage() override;

private:
    void Burst();

    bool m_bThrown = false;
    float m_fExplosionRadius = 5;
};

}  // namespace brakken
