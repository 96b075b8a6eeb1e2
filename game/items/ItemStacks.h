// What players do with the slots of their backpacks. Plain work on lists of stacks: game/data/StackLists.h.
#pragma once

#include "game/data/StackLists.h"

#include <memory>

namespace brakken {

class BackPackPanel;
class Role;
struct CharacterInitial;
struct CharacterPersist;

// Exchanges what lies in two slots.
void Swap(StackItem& a, StackItem& b);

// Moves all that finds room, and lets `role` put on what is better than what it wears.
void MoveAllToList(Role& role, StackList& from, StackList& to);

// Puts an item on or takes it off, as a panel's button does. Outside a match there is no role.
void ToggleEquip(StackItem& stack, StackList& list, Role* role);

// Whose slot it is: who owns the panel that shows it, else the player.
const CharacterInitial* GetOwnerCharacterInitial(const StackItem& stack);
CharacterPersist* GetOwnerCharacterPersist(const StackItem& stack);
Role* GetPanelRole(const StackItem& stack);
BackPackPanel* GetBackPackPanel(const StackItem& stack);
StackList* GetOwnerList(const StackItem& stack);

// The backpack of the mate chosen for trading; the player's when that mate is gone, none without player.
StackList* GetSelectedPartnerBackPack();

// Panels of items and people do nothing while the player is dead.
bool IsInventoryUsable();

}  // namespace brakken
