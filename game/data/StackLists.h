// Working with lists of stacks: backpacks, boxes, recipes.
#pragma once

#include "game/data/ItemRecords.h"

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

// Whether one more item of the type fits.
bool HasRoomFor(const StackList& slots, EItemType type);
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

}  // namespace brakken
