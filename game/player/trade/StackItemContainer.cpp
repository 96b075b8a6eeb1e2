/*
 * Draws a list of stacks as a scrolling grid of four cells a row and moves stacks by two taps. The
 * scroller asks GetCellView for a row, the row hands each cell the address of its slot, and a
 * tapped cell reports back to OnCellClicked. The selected slot and its grid are static, so the
 * panels of this class share one selection and a second tap can land in another grid. The list
 * belongs to its owner; cells and selection hold bare addresses into it, and RefreshUI fills the
 * cells anew after a change.
 */
#include "game/player/trade/StackItemContainer.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Match.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>

namespace brakken {

namespace {

// The grids between which things move, as far as they are open.
std::vector<StackItemContainer*> OpenGrids() {
    std::vector<StackItemContainer*> result;
    for (const PanelType type :
         {PanelType::BackPackPanel, PanelType::DepositoryPanel, PanelType::PartnerBackPackPanel}) {
        if (auto* panel = UIManager::Instance()->GetActiveUIBase<StackItemContainer>(type)) result.push_back(panel);
    }
    return result;
}

// Exchange swaps what lies in the two slots, so afterwards `clicked` holds the item that came from
// `from`. Each side's owner may then put on what he has received, which is why the wearing comes
// after the exchange.
void MoveAcross(StackItemContainer& from, StackItem& selected, StackItemContainer& to, StackItem& clicked) {
    Exchange(*from.m_pStackItemList, selected, *to.m_pStackItemList, clicked);
    WearIfBetter(*to.m_pStackItemList, clicked, to.Owner());
    WearIfBetter(*from.m_pStackItemList, selected, from.Owner());
}

}  // namespace

void StackItemCell::Describe(Fields& f) {
    IndexGradeStackItemCellView::Describe(f);
    f("NameText", &StackItemCell::m_pNameText);
    f("CountText", &StackItemCell::m_pCountText);
    f("EquipTypeText", &StackItemCell::m_pEquipTypeText);
    f("Container", &StackItemCell::m_pContainer);
    f("BackGroundGo", &StackItemCell::m_pBackGroundGo);
    f("SelectedImageGo", &StackItemCell::m_pSelectedImageGo);
    f("WarnningImage", &StackItemCell::m_pWarnningImage);
}

// Sets the slot and its grid before anything is drawn, since RefreshSelected and ShowContent read
// them. An empty slot keeps its background; a null one, past the end of the list, loses that too.
void StackItemCell::SetInfo(int index, StackItem* slot, StackItemContainer& container) {
    m_iCellIndex = index;
    m_pStackItemContainer = &container;
    m_pSlot = slot;
    m_pStackItem = slot;
    m_pBackGroundGo->SetActive(slot != nullptr);
    RefreshSelected();
    const bool hasContent = slot && slot->m_iCount > 0;
    m_pContainer->SetActive(hasContent);
    if (hasContent) {
        ShowContent(*slot);
    } else {
        SetGrade(QualityGrade::None);
    }
}

void StackItemCell::ShowContent(StackItem& slot) {
    const ItemInitial& record = *slot.m_pItemInitial;
    SetGrade(record.m_eGrade);
    const int most = slot.MaxEndure();
    // Shows endurance as a part of the frame: 30 of 120 fills 0.25. Things whose maximum is 0 get
    // a full frame instead of a division by zero.
    m_pGradeImage->SetFillAmount(most != 0 ? static_cast<float>(slot.m_iEndure) / static_cast<float>(most) : 1);
    m_pCountText->GetObject().SetActive(slot.m_iCount > 1);
    if (slot.m_iCount > 1) m_pCountText->SetText(Format("x{0}", slot.m_iCount));
    if (m_pStackItemContainer->Owner().IsNobody()) slot.m_bEquip = false;  // in a chest nothing is worn
    if (m_pEquipTypeText) {
        m_pEquipTypeText->GetObject().SetActive(slot.m_bEquip);
        const auto place = static_cast<size_t>(record.m_eEquipType);
        // The names start with the place numbered 1, as 0 has no name; place 3 reads entry 2.
        if (slot.m_bEquip && place > 0) m_pEquipTypeText->SetText(TextTable::EquipSlotNames[place - 1]);
    }
    SetText(m_pNameText, record.m_sName);
    SetIconImageInfo();
}

void StackItemCell::RefreshSelected() {
    // Without the first test a cell with no slot would match an empty selection, null with null,
    // and light up.
    m_pSelectedImageGo->SetActive(m_pSlot && m_pSlot == StackItemContainer::m_pSelectedStackItem);
}

void StackItemCell::ShowWarning(float alpha) {
    if (!m_pWarnningImage) return;
    m_pWarnningImage->GetObject().SetActive(alpha > 0);
    m_pWarnningImage->SetColor({1, 0, 0, alpha});
}

void StackItemCell::OnClick() {
    if (m_pStackItemContainer && m_pSlot) m_pStackItemContainer->OnCellClicked(m_iCellIndex, *m_pSlot);
}

void StackItemRow::Describe(Fields& f) {
    f("StackItemCellArray", &StackItemRow::m_pStackItemCellArray);
}

void StackItemRow::SetInfo(int firstIndex, StackList& list, StackItemContainer& container) {
    SetActiveGO(true);
    for (size_t i = 0; i < m_pStackItemCellArray.size(); ++i) {
        const size_t index = static_cast<size_t>(firstIndex) + i;
        // With 10 slots the row that starts at 8 gives its first two cells slots 8 and 9, and null
        // to the others.
        m_pStackItemCellArray[i]->SetInfo(static_cast<int>(index), index < list.size() ? &list[index] : nullptr,
                                          container);
    }
}

void StackItemContainer::Describe(Fields& f) {
    ScrollViewUIBase::Describe(f);
    f("ItemDetailSubPanel", &StackItemContainer::m_pItemDetailSubPanel);
    f("CoinText", &StackItemContainer::m_pCoinText);
    f("ArrangementText", &StackItemContainer::m_pArrangementText);
}

void StackItemContainer::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    // The selection is shared, so opening one grid drops what was selected in another.
    Deselect();
    SetText(m_pArrangementText, TextTable::ArrangeItems);
    HideDetail();
    m_pStackItemList = args.Get<StackList*>(0);
    SetScrollSource([this] { return m_pStackItemList ? m_pStackItemList->size() : 0; }, kCellsPerRow);
    UIManager::Instance()->ActiveAllBGPanel(false);
    RefreshUI();
}

void StackItemContainer::RefreshUI() {
    SetText(m_pCoinText, std::to_string(PlayerProfile::Instance().GetCoin()));
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
}

ListRow* StackItemContainer::GetCellView(ListView& list, int dataIndex, int) {
    auto* row = static_cast<StackItemRow*>(list.TakeRow(*m_pScrollerCellView));
    row->SetInfo(dataIndex * m_iNumberOfCellsPerRow, *m_pStackItemList, *this);
    return row;
}

void StackItemContainer::DisablePanel() {
    UIBase::DisablePanel();
    // When Return opens the chooser again, the world stays covered.
    if (!Trader::Return()) ShowWorldBehindPanels();
}

// What it showed may be gone before it opens again.
void StackItemContainer::OnDisabled() {
    if (m_pSelectedContainer == this) Deselect();
}

void StackItemContainer::HideDetail() {
    if (m_pItemDetailSubPanel) m_pItemDetailSubPanel->GetObject().SetActive(false);
}

void StackItemContainer::OnCellClicked(int index, StackItem& slot) {
    if (!IsInventoryUsable()) return;
    StackItemContainer* from = m_pSelectedContainer.Get();
    StackItem* selected = m_pSelectedStackItem;
    // Has only compares addresses and must come first: a selected slot whose list has since
    // changed is not read unless it is still there. A slot emptied meanwhile counts as not
    // selected, so this tap selects anew.
    const bool wasSelected = from && from->Has(selected) && !selected->IsEmpty();
    if (wasSelected && from != this) {
        // Both directions are checked before anything moves, since the exchange takes the clicked
        // item out of this grid as well. A refusal leaves the selection as it was.
        if (!CanLeave(*m_pStackItemList, slot)) return RefuseFullBag(slot);
        if (!CanLeave(*from->m_pStackItemList, *selected)) return from->RefuseFullBag(*selected);
        MoveAcross(*from, *selected, *this, slot);
        SaveExchange();
    } else if (wasSelected && selected != &slot) {
        // Tapping the selected slot again skips the swap and just ends the selection below.
        Swap(*selected, slot);
    }
    const bool isSelected = !wasSelected && !slot.IsEmpty();
    if (isSelected) {
        Select(&slot, this);
    } else {
        Deselect();
    }
    for (StackItemContainer* grid : OpenGrids()) {
        if (wasSelected) grid->HideDetail();
        grid->RefreshUI();
    }
    if (isSelected) {
        m_pItemDetailSubPanel->SetInfo(index, *this, slot);
    } else {
        HideDetail();
    }
}

void StackItemContainer::RefuseFullBag(const StackItem& bag) {
    ShowWarnningCell(bag);
    News::Tell(TextTable::SlotIsTaken);
}

bool StackItemContainer::Has(const StackItem* slot) const {
    return m_pStackItemList &&
           std::ranges::any_of(*m_pStackItemList, [slot](const StackItem& own) { return &own == slot; });
}

void StackItemContainer::Select(StackItem* slot, StackItemContainer* container) {
    m_pSelectedStackItem = slot;
    m_pSelectedContainer = container;
}

void StackItemContainer::SaveExchange() {
    if (Match::Instance()) PersistManager::Instance()->SaveAll(false);
}

void StackItemContainer::OnSwap() {
    if (!IsInventoryUsable()) return;
    if (!m_pSelectedStackItem) return News::Tell(TextTable::SelectItemFirst);
    for (StackItemContainer* grid : OpenGrids()) SetText(grid->m_pArrangementText, TextTable::TapAnySlot);
}

void StackItemContainer::OnArrangement() {
    if (!m_pStackItemList || !IsInventoryUsable()) return;
    // Arranging puts other items in the slots, so an address selected before would mean another
    // thing.
    Deselect();
    HideDetail();
    Arrange(*m_pStackItemList, KeptSlots());
    RefreshUI();
}

}  // namespace brakken
