// Who has no room left for his work brings what is finished to the store: it is delivered from there too.
#include "engine/scene/Object.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/Supplies.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StackLists.h"

#include <algorithm>

namespace brakken {

namespace {

// The pointers lead into the player's backpack, so they hold only until that list changes.
std::vector<const StackItem*> FinishedGoods(const std::vector<StackItem>& wanted) {
    constexpr int kFewSlots = 4, kMany = 20;
    // With 3 free slots a single piece is worth the way, with 4 it takes a stack of 20.
    const int worthIt = FreeSlots() < kFewSlots ? 1 : kMany;  // without room he can't make anything more
    const StackList& store = PersistManager::Instance()->m_pDepositoryPersistList;
    std::vector<const StackItem*> finished;
    for (const StackItem& slot : Match::Instance()->m_pPlayer->m_pBackPackDataList) {
        const auto order = std::ranges::find(wanted, slot.m_eItemType, &StackItem::m_eItemType);
        // Only the store counts against the order: of 50 wanted, 49 in the store still let a whole
        // stack of 20 go there, 50 let none.
        const bool isWanted = !slot.IsEmpty() && order != wanted.end() && slot.m_iCount >= worthIt &&
                              CountIn(store, slot.m_eItemType) < order->m_iCount;
        if (isWanted && HasRoomFor(store, slot.m_eItemType, slot.m_iCount)) finished.push_back(&slot);
    }
    return finished;
}

}  // namespace

int CountIn(const StackList& slots, EItemType type) {
    int count = 0;
    for (const StackItem& slot : slots) count += slot.m_eItemType == type ? slot.m_iCount : 0;
    return count;
}

bool MustStore(const std::vector<StackItem>& wanted, bool canWork) {
    constexpr int kCramped = 10;
    constexpr size_t kWorthTheWay = 2;
    const size_t finished = FinishedGoods(wanted).size();
    const bool isWorthIt = FreeSlots() < 3 || (FreeSlots() < kCramped && finished >= kWorthTheWay);
    bool& stores = Guide::Now().m_Supplies.m_bStores;
    // Starting takes cramped room and no work left; with 5 free slots that means two finished
    // stacks, with 2 one is enough. Once begun, it goes on until no finished stack is left, even
    // if he could work again. Without a keeper it ends.
    stores = finished > 0 && (stores || (isWorthIt && !canWork)) &&
             Match::Instance()->FindCharacter(ECharacterType::MedievalMonk);
    return stores;
}

Step StepToStore(const std::vector<StackItem>& wanted) {
    Unit* keeper = Match::Instance()->FindCharacter(ECharacterType::MedievalMonk);
    const UIManager& ui = *UIManager::Instance();
    auto* backpack = ui.GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    if (!backpack || !ui.UIBaseIsActive(PanelType::DepositoryPanel)) return {keeper, HowToChoose(keeper)};
    // There must be a finished stack here, so ask MustStore first with the same order.
    const StackItem* goods = FinishedGoods(wanted).front();
    StackItemCell* cell = backpack->Reveal(*goods);
    if (!cell) return {keeper};
    const bool isShown = StackItemContainer::m_pSelectedStackItem == goods;
    Transform* deposit = backpack->GetTransform().Find("ItemDetail/Actions/Deposit");
    // It takes two clicks: the first selects the cell, and once these goods are shown the second
    // deposits them.
    return {keeper, isShown && deposit && deposit->GetObject().IsActive() ? deposit : &cell->GetTransform()};
}

}  // namespace brakken
