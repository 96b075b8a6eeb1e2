// Goods that change hands: as a whole or not at all, so that nothing is doubled and nothing lost.
#pragma once

#include "game/tables/data/ItemRecords.h"

namespace brakken {

class Role;
struct CharacterPersist;

// Whose slots they are: a character in play, or a saved one in the lobby; neither for a chest.
struct SlotOwner {
    Role* m_pRole = nullptr;
    CharacterPersist* m_pPersist = nullptr;
    bool IsNobody() const { return !m_pRole && !m_pPersist; }
};

// A worn bag whose own slots hold something can't go.
bool CanLeave(const StackList& list, const StackItem& slot);

// The worn one that would have to make way for this slot, or it itself.
const StackItem* FullBagInTheWay(const StackList& list, const StackItem& slot);

// Takes so many away for good; what is worn is taken off first.
void Remove(StackList& list, StackItem& slot, int count);

// Puts them in, and on whoever is better off with it. None, and nothing has changed, when there is no room.
StackItem* Receive(StackList& list, EItemType type, int count, int endure, const SlotOwner& owner);

// The whole slot into another list. False, and nothing has changed, when it can't leave or there is no room.
bool Move(StackList& from, StackItem& slot, StackList& to, const SlotOwner& receiver);

// What lies in two slots of different lists changes places. Both must be able to leave.
void Exchange(StackList& from, StackItem& a, StackList& to, StackItem& b);
// Puts it on if that makes the owner better off.
void WearIfBetter(StackList& list, StackItem& slot, const SlotOwner& owner);

// Fills stacks of one type up, then sorts; the first `kept` slots stay where they are.
void Arrange(StackList& list, int kept);

}  // namespace brakken
