/*
 * Adds a bag's slots at the end of its wearer's backpack and takes them from the end again, so
 * that the slots before them keep their numbers.
 */
#include "game/bodies/items/BagItem.h"

#include "game/bodies/characters/Role.h"

#include <algorithm>

namespace brakken {

namespace {
int SpaceOf(const StackItem& stack) {
    return stack.IsEmpty() ? 0 : stack.m_pItemInitial->m_iSpace;
}
}  // namespace

void BagItem::Equip() {
    EquipItem::Equip();
    // A saved backpack already has the bag's slots.
    if (std::exchange(m_pOwner->m_bCreateByPersist, false)) return;
    IncreaseSpace(m_pOwner->m_pBackPackDataList, *m_pStackItem);
}

void BagItem::UnEquip() {
    EquipItem::UnEquip();
    DecreaseSpace(m_pOwner->m_pBackPackDataList, *m_pStackItem);
}

void BagItem::IncreaseSpace(StackList& list, const StackItem& stack) {
    // Each new slot is numbered by the size before it: a list of 8 with a bag of 3 gets 8, 9 and
    // 10.
    for (int i = 0; i < SpaceOf(stack); ++i) list.emplace_back(static_cast<int>(list.size()));
}

void BagItem::DecreaseSpace(StackList& list, const StackItem& stack) {
    for (int left = SpaceOf(stack); left > 0 && !list.empty(); --left) {
        list.back().SetItemType(kNoItem);
        list.pop_back();
    }
}

int BagItem::DecreaseSpaceCheck(const StackList& list, const StackItem& stack) {
    const int space = SpaceOf(stack);
    if (space == 0) return 0;
    // Never more than the list holds, or the range would start before its beginning. An empty list
    // counts as free.
    const auto added = std::min(static_cast<ptrdiff_t>(space), static_cast<ptrdiff_t>(list.size()));
    return std::all_of(list.end() - added, list.end(), std::mem_fn(&StackItem::IsEmpty)) ? 1 : -1;
}

}  // namespace brakken
