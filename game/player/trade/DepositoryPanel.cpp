/*
 * Shows a list of slots that lies outside the backpack and closes by itself when the keeper of
 * that list goes. ShowDepositoryPanel hands the list over through Trader, InitArgs picks title and
 * buttons by the kind of list, and Update watches the keeper and the contents. The player's own
 * depository can also be enlarged for coins: OnDepositoryCapacity asks, and Enlarge pays and adds
 * the slot.
 */
#include "game/player/trade/DepositoryPanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/match/Match.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>
#include <utility>

namespace brakken {

void DepositoryPanel::ShowDepositoryPanel(StackList& list, Unit* keeper, bool isRaw) {
    // The keeper is held as a Ref beside a separate flag, so that the callback can tell a list
    // that never had a keeper from one whose keeper has gone since.
    const auto open = [list = &list, keeper = Ref<Unit>(keeper), isKept = keeper != nullptr, isRaw] {
        if (isKept && !keeper) return;  // it went while the player chose
        UIManager::Instance()->ShowSurface(PanelType::DepositoryPanel, {list, isRaw, keeper});
    };
    isRaw ? Trader::BeginAlone(open) : Trader::Begin(open);
}

void DepositoryPanel::Describe(Fields& f) {
    StackItemContainer::Describe(f);
    f("TitleNameText", &DepositoryPanel::m_pTitleNameText);
    f("DepositoryCapacityText", &DepositoryPanel::m_pDepositoryCapacityText);
    f("DepositoryCapacityGo", &DepositoryPanel::m_pDepositoryCapacityGo);
}

void DepositoryPanel::InitArgs(const PanelArgs& args) {
    m_pKeeper = args.Get<Ref<Unit>>(2);
    // Remembers that there was a keeper, which the Ref alone can't tell once it is empty.
    m_bHasKeeper = static_cast<bool>(m_pKeeper);
    StackItemContainer::InitArgs(args);
    m_pScroller->ReloadData();  // from its top, where things go
    const bool isRaw = args.Get<bool>(1);
    // Compared by address: only the saved depository itself gets its title and the button to
    // enlarge it, whatever another list contains.
    const bool isDepository = !isRaw && m_pStackItemList == &PersistManager::Instance()->m_pDepositoryPersistList;
    SetText(m_pTitleNameText, isRaw          ? TextTable::RawMaterials
                              : isDepository ? TextTable::Depository
                                             : TextTable::Crate);
    SetText(m_pDepositoryCapacityText, TextTable::Enlarge);
    m_pDepositoryCapacityGo->SetActive(isDepository);
}

void DepositoryPanel::Update() {
    if (!m_bHasKeeper) return;
    if (m_pKeeper && m_pKeeper->GetObject().IsActive()) return ShowWork();
    // Cleared first, so that closing happens once and later updates return at the top.
    m_bHasKeeper = false;
    // The list belongs to the keeper that has gone, so the pointer is dropped before the panels
    // close.
    m_pStackItemList = nullptr;
    Trader::Reset();  // nothing to come back to
    UIManager::Instance()->CloseActiveUIBase(PanelType::BackPackPanel);
    OnClose();
}

// A machine uses up what lies in it, and belts bring more, while he looks on.
void DepositoryPanel::ShowWork() {
    int count = 0;
    for (const StackItem& slot : *m_pStackItemList) count += slot.IsEmpty() ? 0 : slot.m_iCount;
    // Compares the total with that of the last update, so the grid is only rebuilt when the number
    // of things has changed.
    if (std::exchange(m_iShownCount, count) != count) RefreshUI();
}

void DepositoryPanel::DisablePanel() {
    StackItemContainer::DisablePanel();
    PersistManager::Instance()->SaveAll(true);
}

int DepositoryPanel::PriceOfSlot(size_t slots) {
    // Up to 49 slots the next one costs nothing, as 49 * 500 - 24500 is 0. With 50 slots it costs
    // 500, with 60 it costs 5500.
    return std::max(static_cast<int>(slots) * 500 - 24500, 0);
}

void DepositoryPanel::OnDepositoryCapacity() {
    const int price = PriceOfSlot(m_pStackItemList->size());
    News::Ask(
        Format(TextTable::EnlargeDepository, price),
        [panel = Ref<DepositoryPanel>(this), price] { panel->Enlarge(price); }, [] { News::EndQuestion(); });
}

void DepositoryPanel::Enlarge(int price) {
    PlayerProfile& profile = PlayerProfile::Instance();
    if (profile.GetCoin() < price) return News::Tell(TextTable::NotEnoughCoins);
    profile.AddCoins(-price);
    // The new slot's index is the size before it is added, which is its place in the list.
    m_pStackItemList->emplace_back(static_cast<int>(m_pStackItemList->size()));
    // In a match with the backpack: goods may just have moved between them.
    PersistManager& persist = *PersistManager::Instance();
    Match::Instance() ? persist.SaveAll(false) : persist.WriteToPrefs();
    News::Tell(TextTable::DepositoryEnlarged);
    News::EndQuestion();
    RefreshUI();
    UIManager::Instance()->RefreshUIBase(PanelType::BackPackPanel);
}

}  // namespace brakken
