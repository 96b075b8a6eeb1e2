// What those who fight hand to hand share.
#pragma once

#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/ItemClasses.h"

#include <algorithm>

namespace brakken {

// Which reaches farther, and has no room right before him.
inline bool HoldsLongWeapon(const Role& role) {
    constexpr int kLong = TrunkItemTypeMask({ETrunkItemType::Spear, ETrunkItemType::Pole});
    const Item* item = role.m_pAcitveItem.Get();
    return item && HasAnyFlag(item->m_pInitialData->m_iTrunkItemType, kLong);
}

// Where the first blade in his backpack lies; -1: he has none.
inline int SlotOfBlade(const Role& role) {
    const auto blade = std::ranges::find_if(role.m_pBackPackDataList, [](const StackItem& stack) {
        return !stack.IsEmpty() && HasRootItemType(stack.m_pItemInitial->m_iRootItemType, ERootItemType::Melee);
    });
    return blade == role.m_pBackPackDataList.end() ? -1 : blade->m_iIndex;
}

// The arm is back, the blow or the arrow still to come.
inline bool DrawsBack(const Character& fighter) {
    return fighter.m_eChargeState == EChargeState::Start || fighter.m_eChargeState == EChargeState::Charging;
}

}  // namespace brakken
