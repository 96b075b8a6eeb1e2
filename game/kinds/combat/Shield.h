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

}  // namespace brakken
