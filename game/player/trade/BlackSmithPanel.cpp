/*
 * Builds the smith's list from fixed base types, swapping each for the upgraded type that the
 * saved dictionary holds for it. InitArgs prepares the widgets and ends in RefreshUI, which makes
 * the list of offers that GetCellView hands to the rows. A click on a row passes its record to the
 * detail panel beside the list; an upgrade there changes the dictionary, and the next RefreshUI
 * picks up the new type.
 */
#include "game/player/trade/BlackSmithPanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"

namespace brakken {

void BlackSmithRow::Describe(Fields& f) {
    GoodsRow::Describe(f);
    f("NameText", &BlackSmithRow::m_pNameText);
    f("PriceText", &BlackSmithRow::m_pPriceText);
}

void BlackSmithRow::SetInfo(int index, EItemType type, BlackSmithPanel& panel) {
    m_iCellIndex = index;
    m_pBlackSmithPanel = &panel;
    // GoodsRow::Update compares this panel's item with m_pItemInitial to draw the frame, so both
    // must be set for each row that is filled.
    m_pItemDetailSubPanel = panel.m_pItemDetailSubPanel;
    SetActiveGO(true);
    m_pItemInitial = &RecordOf(type);
    SetGrade(m_pItemInitial->m_eGrade);
    m_pNameText->SetText(m_pItemInitial->m_sName);
    m_pPriceText->SetText(std::to_string(m_pItemInitial->m_iPrice));
    SetIconImageInfo();
}

void BlackSmithRow::OnClick() {
    m_pItemDetailSubPanel->SetInfo(m_iCellIndex, *m_pBlackSmithPanel, *m_pItemInitial);
}

void BlackSmithPanel::Describe(Fields& f) {
    ScrollViewUIBase::Describe(f);
    f("ItemTypeList", &BlackSmithPanel::m_pItemTypeList);
    f("ItemDetailSubPanel", &BlackSmithPanel::m_pItemDetailSubPanel);
    f("TitleNameText", &BlackSmithPanel::m_pTitleNameText);
    f("CoinText", &BlackSmithPanel::m_pCoinText);
}

void BlackSmithPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    SetText(m_pTitleNameText, TextTable::Shop);
    m_pItemDetailSubPanel->GetObject().SetActive(false);
    SetScrollData(m_pShownTypeList, 1);
    UIManager::Instance()->ActiveAllBGPanel(false);
    RefreshUI();
}

void BlackSmithPanel::RefreshUI() {
    SetText(m_pCoinText, std::to_string(PlayerProfile::Instance().GetCoin()));
    const auto& upgraded = PersistManager::Instance()->m_pBlackSmithPersistDict;
    // Starts from the base types each time, because the dictionary is keyed by them. Looking up a
    // type that was already swapped would miss its entry.
    m_pShownTypeList = m_pItemTypeList;
    for (EItemType& type : m_pShownTypeList) {
        if (const auto found = upgraded.find(type); found != upgraded.end()) type = found->second;
    }
    // Reloads at the present position, so that the list doesn't jump away from the item that was
    // just upgraded.
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
}

ListRow* BlackSmithPanel::GetCellView(ListView& list, int dataIndex, int) {
    auto* row = static_cast<BlackSmithRow*>(list.TakeRow(*m_pScrollerCellView));
    row->SetInfo(dataIndex, m_pShownTypeList[static_cast<size_t>(dataIndex)], *this);
    return row;
}

void BlackSmithPanel::DisablePanel() {
    ScrollViewUIBase::DisablePanel();
    ShowWorldBehindPanels();
}

}  // namespace brakken
