// What those who fight hand to hand share.
#pragma once

#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/ItemClasses.h"

namespace brakken {

// Which reaches farther, and has no room right before him.
inline bool HoldsLongWeapon(const Role& role) {
    constexpr int kLong = TrunkItemTypeMask({ETrunkItemType::Spear, ETrunkItemType::Pole});
    const Item* item = role.m_pAcitveItem.Get();
    return item && HasAnyFlag(item->m_pInitialData->m_iTrunkItemType, kLong);
}

}  // namespace brakken
