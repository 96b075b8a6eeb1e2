/*
 * Moves goods between slots, lists and owners under one rule: all checks come before the first
 * change. Remove and Receive are the two halves of Move, and taking off what is worn comes before
 * a slot is emptied or exchanged. Arrange works within one list, first filling up stacks and then
 * sorting by exchanges.
 */
#include "game/player/trade/Goods.h"

#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/BagItem.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/tables/data/SaveRecords.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <limits>
#include <tuple>
#include <unordered_map>
#include <vector>

namespace brakken {

namespace {

// His live item knows what it gave him; in the lobby only a bag's slots are there to go.
void TakeOff(StackList& list, StackItem& slot) {
    if (!slot.m_bEquip) return;
    if (Item* item = slot.m_pItem.Get()) {
        item->UnEquip();
    } else {
        BagItem::DecreaseSpace(list, slot);
    }
    slot.m_bEquip = false;
}

using SortKey = std::tuple<int, int, int>;
SortKey KeyOf(const StackItem& slot) {
    constexpr int kLast = std::numeric_limits<int>::max();
    // Empty slots get the greatest key and so end up behind all goods.
    if (slot.IsEmpty()) return {kLast, kLast, kLast};
    return {slot.m_pItemInitial->m_iTrunkItemType, slot.m_pItemInitial->m_iRootItemType,
            static_cast<int>(slot.m_eItemType)};
}

}  // namespace

bool CanLeave(const StackList& list, const StackItem& slot) {
    // A negative result of the check means that the bag can't give up its slots. What isn't worn
    // can always leave.
    return !slot.m_bEquip || BagItem::DecreaseSpaceCheck(list, slot) >= 0;
}

const StackItem* FullBagInTheWay(const StackList& list, const StackItem& slot) {
    for (const StackItem& worn : list) {
        if (worn.IsEmpty() || !worn.m_bEquip) continue;
        const bool isInTheWay = worn.m_pItemInitial->m_eEquipType == slot.m_pItemInitial->m_eEquipType;
        if (isInTheWay && !CanLeave(list, worn)) return &worn;
    }
    return nullptr;
}

void Remove(StackList& list, StackItem& slot, int count) {
    // Must come before the count falls, since TakeOff needs the slot's type and live item. It also
    // happens when only part of the stack goes.
    TakeOff(list, slot);
    slot.m_iCount -= count;
    if (slot.m_iCount <= 0) slot.SetItemType(kNoItem);
}

void WearIfBetter(StackList& list, StackItem& slot, const SlotOwner& owner) {
    if (slot.IsEmpty() || owner.IsNobody() || slot.m_bEquip || !ShouldAutoEquip(list, slot, true)) return;
    // A character in play goes before a saved one, and his own record is used then. The check for
    // nobody above makes sure that one of the two is there.
    const CharacterPersist* persist = owner.m_pRole ? owner.m_pRole->m_pCharacterPersist.get() : owner.m_pPersist;
    const CharacterInitial& character =
        owner.m_pRole ? *owner.m_pRole->m_pInitialData : RecordOf(persist->m_eCharacterType);
    if (!CanCharacterUseItem(*slot.m_pItemInitial, owner.m_pRole, character, persist, false)) return;
    ToggleEquip(slot, list, owner.m_pRole, owner.m_pPersist);
}

StackItem* Receive(StackList& list, EItemType type, int count, int endure, const SlotOwner& owner) {
    // With room made sure of here, the slot that AddToList gives is used without a check.
    if (!HasRoomFor(list, type, count)) return nullptr;
    StackItem* slot = AddToList(list, type, count, endure);
    WearIfBetter(list, *slot, owner);
    return slot;
}

bool Move(StackList& from, StackItem& slot, StackList& to, const SlotOwner& receiver) {
    if (slot.IsEmpty() || !CanLeave(from, slot) || !HasRoomFor(to, slot.m_eItemType, slot.m_iCount)) return false;
    // Copied before Remove, which empties the slot. Room was checked above, so the result of
    // Receive isn't needed.
    const EItemType type = slot.m_eItemType;
    const int count = slot.m_iCount, endure = slot.m_iEndure;
    Remove(from, slot, count);
    Receive(to, type, count, endure, receiver);
    return true;
}

void Exchange(StackList& from, StackItem& a, StackList& to, StackItem& b) {
    TakeOff(from, a);
    TakeOff(to, b);
    for (StackItem* slot : {&a, &b}) {
        if (Item* item = slot->m_pItem.Get()) item->CollectInBackPack();  // the thing itself stays with nobody
    }
    Swap(a, b);
}

void Arrange(StackList& list, int kept) {
    std::unordered_map<EItemType, StackItem*> open;  // the stack of each type that is filled up now
    for (StackItem& slot : list) {
        // Worn things are neither filled up nor merged into another stack.
        if (slot.IsEmpty() || slot.m_bEquip) continue;
        StackItem*& target = open[slot.m_eItemType];
        if (target) {
            // With a limit of 10, a target of 7 and a slot of 5, 3 move: the target is full, and
            // the 2 left become the new target below. The lower bound of 0 covers a target that is
            // already over its limit.
            const int moved = std::clamp(slot.m_pItemInitial->m_iStackLimit - target->m_iCount, 0, slot.m_iCount);
            target->m_iCount += moved;
            Remove(list, slot, moved);
        }
        if (!slot.IsEmpty()) target = &slot;
    }

    const auto first = static_cast<size_t>(kept);
    if (list.size() <= first) return;
    std::vector<std::pair<SortKey, size_t>> order;  // from which slot each place is filled
    // The index in the pair settles equal keys, so like goods keep their order.
    for (size_t i = first; i < list.size(); ++i) order.emplace_back(KeyOf(list[i]), i);
    std::ranges::sort(order);
    // By exchanges, since live items point at their slots. Who was exchanged away is found along the chain.
    for (size_t place = first; place < list.size(); ++place) {
        // An index before this place was already filled, so its old content was exchanged to where
        // that place's goods came from. For C A B the order is 1, 2, 0: two exchanges give A B C,
        // and for the last place the chain runs 0, 1, 2 and nothing is left to do.
        size_t from = order[place - first].second;
        while (from < place) from = order[from - first].second;
        if (from != place) Swap(list[place], list[from]);
    }
}

}  // namespace brakken
