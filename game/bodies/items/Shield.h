// Stops what hits it, until it breaks.
#pragma once

#include "game/bodies/items/EquipItem.h"

namespace brakken {

class Character;

class Shield : public EquipItem {
public:
    static void Describe(Fields& f);
    void Furnish(const ItemInitial& record, const ItemLook& look) override;

    void InSlot() override;
    void OnPush() override;
    void DetachFromOwner() override;
    void Equip() override;
    void UnEquip() override;
    void Block(float damage, const Character& attacker);

    AudioClips m_pBeBlockAudioClipArray;
    std::vector<LivingRef<PoolUnitBase>> m_pArrowList;  // stuck in it
};

// Splinters fly from where a shield was hit, toward the attacker.
void Splinter(const Shield& shield, const Vec3& point, const Vec3& attacker);

}  // namespace brakken
