// Working with lists of stacks: backpacks, boxes, recipes.
#pragma once

#include "game/tables/data/ItemRecords.h"

namespace brakken {

// Makes `target` a fresh copy of a recipe or of slots; endurance 0 becomes that of a new item.
template <class Source, class Target>
void CopyStackItems(const Source& source, Target& target) {
    target.clear();
    int index = 0;
    for (const StackItem& item : source) {
        target.emplace_back(index++, item.m_eItemType, item.m_iCount, item.m_iEndure);
    }
}

// Whether so many items of the type fit. Test it before goods change hands: AddToList stores what it can.
bool HasRoomFor(const StackList& slots, EItemType type, int count = 1);
bool HasEmptySlot(const StackList& slots);
bool IsAllEmpty(const StackList& slots);

// The first stack of the type; none when there is none.
template <class List>
auto FindStackItem(List& list, EItemType type) -> decltype(&*list.begin()) {
    for (auto& item : list) {
        if (item.m_eItemType == type) return &item;
    }
    return nullptr;
}

// Takes one off a stack of `list`; an empty stack leaves the list.
template <class List>
void ConsumeOne(List& list, StackItem& stack) {
    if (--stack.m_iCount > 0) return;
    for (auto it = list.begin(); it != list.end(); ++it) {
        if (&*it == &stack) {
            list.erase(it);
            return;
        }
    }
}

// Puts items into the first slots that are empty or hold their type. An empty slot takes all that is left; the others
// fill up to the type's limit. Gives the slot that took the last of them, or none when some found no place.
StackItem* AddToList(StackList& slots, EItemType type, int count, int endure = 0);

// Whether a stack just received is to be worn at once: not over equipment of its grade or a higher one, nor over a bag;
// with `sameKindOnly` not over another kind either.
bool ShouldAutoEquip(const StackList& slots, const StackItem& stack, bool sameKindOnly);

}  // namespace brakken
