/*
 * Shows the contents of a searched unit and uncovers them slot by slot as the search goes on.
 * Update compares the unit's search index with the one last drawn and reloads the grid when they
 * differ. Cells from that index on stay covered, and a tap on an open one goes to the player's
 * Role to pick the thing up, not through the shared selection of the other grids.
 */
#include "game/player/trade/TreasureBoxPanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/items/Searched.h"
#include "game/bodies/match/Player.h"

namespace brakken {

// Cells.

void TreasureBoxCell::Describe(Fields& f) {
    StackItemCell::Describe(f);
    f("SearchBGImageGo", &TreasureBoxCell::m_pSearchBGImageGo);
    f("SearchImageGo", &TreasureBoxCell::m_pSearchImageGo);
}

void TreasureBoxCell::SetInfo(int index, StackItem* slot, StackItemContainer& container) {
    StackItemCell::SetInfo(index, slot, container);
    const auto* panel = dynamic_cast<const TreasureBoxPanel*>(&container);
    // In another kind of panel, one more than its own index leaves the cell uncovered.
    ShowSearch(panel ? panel->SearchIndex() : index + 1);
}

void TreasureBoxCell::ShowSearch(int searched) {
    // With 2 searched, cells 0 and 1 are open, 2 is covered and bears the search picture, and 3
    // onwards are only covered. At -1, without a source, every cell is covered and none bears it.
    const bool isHidden = m_iCellIndex >= searched;
    m_pSearchBGImageGo->SetActive(isHidden);
    m_pSearchImageGo->SetActive(m_iCellIndex == searched);
    SetActiveGradeImageGO(!isHidden);
}

void TreasureBoxCell::OnClick() {
    Role* player = Player();
    const bool isFound = m_pSlot && !m_pSlot->IsEmpty() && !m_pSearchBGImageGo->IsActive();
    if (player && isFound && IsInventoryUsable()) player->OnTouchDownPickCell(*m_pSlot);
}

// The panel.

void TreasureBoxPanel::Describe(Fields& f) {
    StackItemContainer::Describe(f);
    f("PickOnGo", &TreasureBoxPanel::m_pPickOnGo);
    f("PickOffGo", &TreasureBoxPanel::m_pPickOffGo);
    f("ScrollViewGo", &TreasureBoxPanel::m_pScrollViewGo);
    f("AddAllToSpaceSlotButtonGo", &TreasureBoxPanel::m_pAddAllToSpaceSlotButtonGo);
    f("TreasureBoxPanelImage", &TreasureBoxPanel::m_pTreasureBoxPanelImage);
}

// The player stays in the world: neither what was selected elsewhere nor his buttons change.
void TreasureBoxPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pSource = args.Get<Ref<Unit>>(0);
    const auto slots = [this]() -> size_t { return Source() ? Source()->m_pStackItemList.size() : 0; };
    SetScrollSource(slots, kCellsPerRow);
    RefreshUI();
    m_pScroller->ReloadData();  // from its top, wherever the last one was left
}

Searched* TreasureBoxPanel::Source() const {
    // Gives null both when the unit is gone and when it cannot be searched, so callers need one
    // test.
    return dynamic_cast<Searched*>(m_pSource.Get());
}

int TreasureBoxPanel::SearchIndex() const {
    return Source() ? Source()->m_iSearchIndex : -1;
}

void TreasureBoxPanel::RefreshUI() {
    // A vanished unit turns the index to -1, so Update comes here and drops the address of its
    // list.
    m_pStackItemList = Source() ? &Source()->m_pStackItemList : nullptr;
    m_iShownIndex = SearchIndex();
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
}

void TreasureBoxPanel::Update() {
    if (SearchIndex() != m_iShownIndex) RefreshUI();
}

void TreasureBoxPanel::OnPickOnOrOff() {
    const bool opens = !m_pPickOffGo->IsActive();
    for (const Ref<Object>& part : {m_pPickOffGo, m_pScrollViewGo, m_pAddAllToSpaceSlotButtonGo})
        part->SetActive(opens);
    m_pPickOnGo->SetActive(!opens);
    m_pTreasureBoxPanelImage->SetEnabled(opens);
}

void TreasureBoxPanel::OnAddAllToSpaceSlot() {
    Role* player = Player();
    if (player && IsInventoryUsable()) player->OnTouchDownPickAllOrCell();
}

}  // namespace brakken
