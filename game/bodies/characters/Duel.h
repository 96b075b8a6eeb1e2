// What those who fight hand to hand share, on foot and from the saddle.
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

// Where the first blade in his backpack lies; -1: he has none.
int SlotOfBlade(const Role& role);

// Who is near, and rather that way than behind: so many degrees aside count as twice the distance. Whoever he fights
// already stays meant until another is much nearer.
Character* FoeToward(const Role& role, const Vec3& way, float near, float storey, float aside);

// The arm is back, the blow or the arrow still to come.
inline bool DrawsBack(const Character& fighter) {
    return fighter.m_eChargeState == EChargeState::Start || fighter.m_eChargeState == EChargeState::Charging;
}

}  // namespace brakken
