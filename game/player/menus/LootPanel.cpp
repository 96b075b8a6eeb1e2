/*
 * Shows a RewardList as a scrolling grid and sizes the frame around it to what there is. Show
 * stores the list and reloads the scroller, which asks GetCellView for rows; a row hands each cell
 * its entry, or null beyond the end. Panel and message differ in their frame and in how they end.
 * Both must call Show before they fit their size, as that is reckoned from the stored list and its
 * rows.
 */
#include "game/player/menus/LootPanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr int kLootPerRow = 7;
constexpr float kTopY = -80, kBottomY = -280;

}  // namespace

void LootCell::Describe(Fields& f) {
    IndexGradeCellView::Describe(f);
    f("NameText", &LootCell::m_pNameText);
    f("CountText", &LootCell::m_pCountText);
    f("Container", &LootCell::m_pContainer);
    f("BackGroundGo", &LootCell::m_pBackGroundGo);
    f("FallenGo", &LootCell::m_pFallenGo);
}

// Three cases: no entry hides the whole slot, an entry with count 0 shows the bare slot, and one
// with a count shows everything. Of nine entries the second row holds 7 and 8, and its other five
// cells get none.
void LootCell::SetInfo(int index, const StackUnitBase* entry) {
    m_iCellIndex = index;
    m_pStackUnitBase = entry ? std::optional(*entry) : std::nullopt;
    const bool hasContent = entry && entry->m_iCount > 0;
    m_pBackGroundGo->SetActive(entry != nullptr);
    m_pContainer->SetActive(hasContent);
    m_pNameText->GetObject().SetActive(hasContent);
    if (hasContent) {
        ShowContent(*entry);
    } else {
        // Cells are used again for other entries, so the grade of the last one has to go.
        SetGrade(QualityGrade::None);
    }
}

void LootCell::ShowContent(const StackUnitBase& entry) {
    const bool isPerson = entry.m_eKind == RewardKind::Character;
    // The kind decides which record may be read; for other kinds neither is touched.
    SetGrade(isPerson                            ? entry.m_pCharacterInitial->m_eGrade
             : entry.m_eKind == RewardKind::Item ? entry.m_pItemInitial->m_eGrade
                                                 : QualityGrade::None);
    SetActiveGradeImageGO(Grade() != QualityGrade::None);
    m_pCountText->SetText(std::to_string(entry.m_iCount));
    m_pNameText->SetText(entry.GetDisplayName());
    m_pIconImage->SetPicture(entry.GetIcon());
    m_pIconImage->GetTransform().SetLocalScale(Vec3(entry.m_fIconScale));
    m_pIconImage->SetColor(Color{1, 1, 1, isPerson || entry.m_bIsLoss ? 0.5f : 1});
    if (m_pFallenGo) m_pFallenGo->SetActive(isPerson);
}

void LootRow::Describe(Fields& f) {
    f("LootCellArray", &LootRow::m_pLootCellArray);
}

void LootRow::SetInfo(int firstIndex, const RewardList& list) {
    SetActiveGO(true);
    for (size_t i = 0; i < m_pLootCellArray.size(); ++i) {
        const size_t index = static_cast<size_t>(firstIndex) + i;
        m_pLootCellArray[i]->SetInfo(static_cast<int>(index), index < list.size() ? &list[index] : nullptr);
    }
}

void LootList::Describe(Fields& f) {
    ScrollViewUIBase::Describe(f);
    f("TitleNameText", &LootList::m_pTitleNameText);
}

void LootList::Show(const PanelArgs& args, std::string_view title) {
    // Stored before the reload, since GetCellView fills the rows from it.
    m_pStackUnitBaseList = args.Get<RewardList>(0);
    m_pTitleNameText->SetText(title);
    SetScrollData(m_pStackUnitBaseList, kLootPerRow);
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
}

ListRow* LootList::GetCellView(ListView& list, int dataIndex, int) {
    auto* row = static_cast<LootRow*>(list.TakeRow(*m_pScrollerCellView));
    // dataIndex counts rows: at seven to a row, row 2 begins with entry 14.
    row->SetInfo(dataIndex * m_iNumberOfCellsPerRow, m_pStackUnitBaseList);
    return row;
}

void LootPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    Show(args, TextTable::Loot);
    FitCard();
}

// Little loot leaves the picture to who has won it.
void LootPanel::FitCard() {
    constexpr float kFrame = 210, kRow = 163, kEdges = 32;
    Rectangle& card = Rectangle::Of(GetTransform().Find("Card")->GetObject());
    // Two rows make 210 + 2 * 163 = 536. On a screen 720 high the limit is 688, so three rows,
    // 699, are already cut and the rest is scrolled to.
    const float wanted = kFrame + kRow * static_cast<float>(GetNumberOfCells(*m_pScroller));
    card.SetSizeDelta({card.SizeDelta().x, std::min(wanted, Canvas::ScreenSize().y - kEdges)});
}

void LootPanel::DisablePanel() {
    UIBase::DisablePanel();
    if (m_pCallBackAction) m_pCallBackAction();
}

void LootMessage::Describe(Fields& f) {
    LootList::Describe(f);
    f("ScrollViewRectTransform", &LootMessage::m_pScrollViewRectTransform);
}

void LootMessage::InitArgs(const PanelArgs& args) {
    const bool isLow = args.Get<LootMessageAnchor>(1) == LootMessageAnchor::Bottom;
    m_pScrollViewRectTransform->SetAnchoredPosition({0, isLow ? kBottomY : kTopY});
    Show(args, TextTable::Gained);
    FitGlass();
    m_pClock.Restart();
    GetTransform().MoveToEnd();
}

// As large as what it tells: nobody who fells a tree wants a wall before his eyes at each blow. The heart of a deposit
// fills two rows.
void LootMessage::FitGlass() {
    constexpr float kSlot = 110, kGap = 8, kMargin = 12, kFrame = 54, kRow = 162;
    const size_t slots = std::clamp<size_t>(m_pStackUnitBaseList.size(), 1, kLootPerRow);
    // Slots have a gap between them but none after the last: three entries give 3 * 118 - 8 + 24 =
    // 370, seven or more give 842.
    const float width = static_cast<float>(slots) * (kSlot + kGap) - kGap + 2 * kMargin;
    const int rows = std::clamp(GetNumberOfCells(*m_pScroller), 1, 2);
    m_pScrollViewRectTransform->SetSizeDelta({width, kFrame + kRow * static_cast<float>(rows)});
    // Show has filled the rows at the old size, so they are laid out again, from the top.
    m_pScroller->ReloadData(0);
}

// While somebody talks time stands still: it would stay over that. Machines work on, and it stands above their words.
void LootMessage::Update() {
    UIManager& panels = *UIManager::Instance();
    // The inner view is switched, not the panel, whose own Update has to bring it back.
    m_pScrollViewRectTransform->GetObject().SetActive(Time::Scale() > 0);
    if (panels.UIBaseIsActive(PanelType::TalkPanel)) m_pScrollViewRectTransform->SetAnchoredPosition({0, kTopY});
    if (m_pClock.CheckFire()) panels.HideSurface(m_eUIType);
}

}  // namespace brakken
