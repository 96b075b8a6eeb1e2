/*
 * Moves things between slots and puts them on or takes them off. A slot's m_bEquip says whether
 * its item is worn, and the role or, where there is none, the bag space of the list is brought in
 * line with it. Worn bags change how many slots a list has, so checks for room come before any
 * change.
 */
#include "game/bodies/items/ItemStacks.h"

#include "engine/text/Format.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/BagItem.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <utility>
#include <vector>

namespace brakken {

// Only the contents change places, the slots stay where they are. What isn't named here, such as
// m_bOwnerIsPartnerBackPack, stays with its slot.
void Swap(StackItem& a, StackItem& b) {
    std::swap(a.m_eItemType, b.m_eItemType);
    std::swap(a.m_iCount, b.m_iCount);
    std::swap(a.m_iEndure, b.m_iEndure);
    std::swap(a.m_bEquip, b.m_bEquip);
    std::swap(a.m_pItemInitial, b.m_pItemInitial);
    std::swap(a.m_pItem, b.m_pItem);
    // A live item points back at its slot, so both have to be told where they are now.
    for (StackItem* stack : {&a, &b}) {
        if (Item* item = stack->m_pItem.Get()) item->m_pStackItem = stack;
    }
}

// The stack must not be empty, since its record is read. The role has to be able to use the item,
// and ShouldAutoEquip has to prefer it to what the backpack holds.
void WearIfBetter(Role& role, StackItem& stack) {
    if (!CanCharacterUseItem(*stack.m_pItemInitial, &role, *role.m_pInitialData, role.m_pCharacterPersist.get(),
                             false) ||
        !ShouldAutoEquip(role.m_pBackPackDataList, stack, role.IsLocalPlayer())) {
        return;
    }
    stack.m_bEquip = true;
    role.EquipItem(stack, false);
}

// With kNoItem every type is moved. A stack goes whole or not at all: 30 pieces with room for 20
// all stay behind, while later stacks are still tried. The source must be another list than the
// backpack, which is filled during the walk.
void MoveAllToList(Role& role, StackList& from, EItemType only) {
    StackList& backpack = role.m_pBackPackDataList;
    std::vector<StackItem> gained;
    bool isFull = false;
    for (StackItem& source : from) {
        if (source.IsEmpty() || (only != kNoItem && source.m_eItemType != only)) continue;
        if (!HasRoomFor(backpack, source.m_eItemType, source.m_iCount)) {
            isFull = true;
            continue;
        }
        gained.emplace_back(source.m_eItemType, source.m_iCount);
        WearIfBetter(role, *AddToList(backpack, source.m_eItemType, source.m_iCount, source.m_iEndure));
        // Emptied last, because its type, count and wear are read until here.
        source.SetItemType(kNoItem);
    }
    if (!role.IsLocalPlayer()) return;
    News::PlayerGains(gained, true);
    if (isFull) News::Tell(TextTable::BackpackFull);
}

namespace {

// An empty slot is sorted out before its record is read. A worn stack also matches itself.
bool IsWornAtSamePlace(const StackItem& slot, const StackItem& stack) {
    return !slot.IsEmpty() && slot.m_bEquip && slot.m_pItemInitial->m_eEquipType == stack.m_pItemInitial->m_eEquipType;
}

bool CanWear(const StackItem& stack, Role* role, const CharacterPersist* saved, bool showMessage) {
    const ItemInitial& record = *stack.m_pItemInitial;
    if (role) {
        return CanCharacterUseItem(record, role, *role->m_pInitialData, role->m_pCharacterPersist.get(), showMessage);
    }
    // Without a role the given save decides, or else the player's own. If there is none either,
    // nothing can be worn.
    if (!saved) saved = PersistManager::Instance()->FindPlayerPersist().get();
    return saved && CanCharacterUseItem(record, nullptr, RecordOf(saved->m_eCharacterType), saved, showMessage);
}

}  // namespace

// Puts a stack on or takes it off, for a living role or, with a null role, for a saved character
// only. The stack must not be empty.
void ToggleEquip(StackItem& stack, StackList& list, Role* role, const CharacterPersist* saved) {
    // Trees press these buttons too; nobody reads over their shoulder.
    const bool isWatched = !role || role->IsLocalPlayer() || stack.m_bOwnerIsPartnerBackPack;
    const auto tell = [isWatched](std::string_view message) {
        if (isWatched) News::Tell(message);
    };
    // A bag that still holds something can neither be taken off nor replaced.
    for (const StackItem& slot : list) {
        // The walk includes the stack itself, so this one test covers both taking off and
        // replacing. A result below zero means refusal, and nothing has changed yet.
        if (IsWornAtSamePlace(slot, stack) && BagItem::DecreaseSpaceCheck(list, slot) < 0) {
            return tell(TextTable::SlotIsTaken);
        }
    }

    if (stack.m_bEquip) {
        stack.m_bEquip = false;
        if (role) {
            role->UnEquipItem(stack);
        } else {
            BagItem::DecreaseSpace(list, stack);
        }
        return;
    }
    if (!CanWear(stack, role, saved, isWatched)) return;
    stack.m_bEquip = true;
    const std::string worn = Format(TextTable::Equipped, stack.m_pItemInitial->m_sName);
    if (!role) {
        // Without a role, the new bag's space is added here before the old bag's is taken away
        // below.
        BagItem::IncreaseSpace(list, stack);
        tell(worn);
    } else if (role->EquipItem(stack, false)) {
        tell(worn);
    }
    for (size_t i = 0; i < list.size(); ++i) {  // by index: bags take slots away
        StackItem& slot = list[i];
        // The stack is worn by now and would match itself, so it is left out by address.
        if (&slot == &stack || !IsWornAtSamePlace(slot, stack)) continue;
        BagItem::DecreaseSpace(list, slot);
        slot.m_bEquip = false;
    }
}

// Outside a match it is always usable. Within one it takes a player who is alive.
bool IsInventoryUsable() {
    const Match* match = Match::Instance();
    return !match || (match->m_pPlayer && !match->m_pPlayer->IsDie());
}

}  // namespace brakken
