/*
 * Answers questions about a list of slots, stopping at the first slot that decides.
 */
#include "game/data/StackLists.h"

#include "game/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

// Without any slots there is no room, though IsAllEmpty holds for such a list.
bool HasRoomFor(const StackList& slots, EItemType type) {
    return std::any_of(slots.begin(), slots.end(), [type](const StackItem& slot) {
        if (slot.IsEmpty()) return true;
        return slot.m_eItemType == type &&
               slot.m_iCount < StaticInfo::Instance().m_pItemInitialData[type].m_iStackLimit;
    });
}

bool IsAllEmpty(const StackList& slots) {
    return std::all_of(slots.begin(), slots.end(), std::mem_fn(&StackItem::IsEmpty));
}

}  // namespace brakken
