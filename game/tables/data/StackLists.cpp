/*
 * Fits items into fixed lists of slots and decides what is worn. HasRoomFor and AddToList walk the
 * slots in the same order and by the same limits, so a change to one needs the same change in the
 * other.
 */
#include "game/tables/data/StackLists.h"

#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

bool HasRoomFor(const StackList& slots, EItemType type, int count) {
    const int limit = RecordOf(type).m_iStackLimit;
    for (const StackItem& slot : slots) {
        if (slot.IsEmpty()) return true;
        // With limit 10 and stacks of 7 and 9, a count of 4 drops to 1 and then to 0, so it fits.
        // The max keeps a stack above its limit from raising the count.
        if (slot.m_eItemType == type) count -= std::max(limit - slot.m_iCount, 0);
        if (count <= 0) return true;
    }
    return false;
}

bool HasEmptySlot(const StackList& slots) {
    return std::ranges::any_of(slots, &StackItem::IsEmpty);
}

bool IsAllEmpty(const StackList& slots) {
    return std::ranges::all_of(slots, &StackItem::IsEmpty);
}

StackItem* AddToList(StackList& slots, EItemType type, int count, int endure) {
    if (type == kNoItem) return nullptr;
    const ItemInitial& record = RecordOf(type);
    for (StackItem& slot : slots) {
        if (slot.IsEmpty()) {
            slot.m_eItemType = type;
            slot.m_pItemInitial = &record;
            slot.m_iCount = count;
            // Endurance 0 stands for a new item and takes the value of the record.
            slot.m_iEndure = endure != 0 ? endure : record.m_iEndure;
            return &slot;
        }
        if (slot.m_eItemType != type) continue;
        // An empty slot may have taken more than the limit: it keeps that.
        const int added = std::clamp(record.m_iStackLimit - slot.m_iCount, 0, count);
        // Slots filled before the list runs out keep their items even when the result is none.
        slot.m_iCount += added;
        count -= added;
        if (count == 0) return &slot;
    }
    return nullptr;
}

bool ShouldAutoEquip(const StackList& slots, const StackItem& stack, bool sameKindOnly) {
    const ItemInitial& record = RecordOf(stack.m_eItemType);
    if (record.m_eEquipType == EEquipType::None) return false;
    return std::ranges::none_of(slots, [&](const StackItem& slot) {
        // The stack may already lie in the list, so it must not block itself.
        if (&slot == &stack || slot.IsEmpty() || !slot.m_bEquip) return false;
        const ItemInitial& worn = *slot.m_pItemInitial;
        if (worn.m_eEquipType != record.m_eEquipType) return false;
        return worn.m_iSpace != 0 || worn.m_eGrade >= record.m_eGrade ||
               (sameKindOnly && GetBaseType(worn.m_eItemType) != GetBaseType(record.m_eItemType));
    });
}

}  // namespace brakken
