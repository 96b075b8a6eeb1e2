// What players do with the slots of their backpacks. Plain work on lists of stacks: game/tables/data/StackLists.h.
#pragma once

#include "game/tables/data/StackLists.h"

namespace brakken {

class Role;
struct CharacterPersist;

// Exchanges what lies in two slots.
void Swap(StackItem& a, StackItem& b);

// Puts on what is better than what he wears.
void WearIfBetter(Role& role, StackItem& stack);

// Into his backpack, as far as there is room: everything, or one type. The player is told what he has got.
void MoveAllToList(Role& role, StackList& from, EItemType only = kNoItem);

// Puts an item on or takes it off, for a slot's button or that of a panel. Outside a match there is no role, only the
// saved character; none: the player's.
void ToggleEquip(StackItem& stack, StackList& list, Role* role, const CharacterPersist* saved = nullptr);

// Panels of items and people do nothing while the player is dead.
bool IsInventoryUsable();

}  // namespace brakken
