/*
 * Feeds scrolling lists and keeps the icons and colours of their rows up to date. A panel ties
 * itself to its scroller in OnCreate and then hands over a way to count its things; the scroller
 * asks it for the number and height of rows, and the panel's own GetCellView fills them. The views
 * note which grade or type they showed last and leave their widgets alone when it comes again,
 * which holds only while nobody else changes those widgets.
 */
#include "game/player/ui/ListPanels.h"

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

struct GradeColors {
    Color m_Frame, m_BackGround;
};
// Indexed by the number of a QualityGrade, so the order must follow that enum. Entry 0 also serves
// for values beyond the table.
constexpr GradeColors kGradeColors[] = {
    {{}, StaticInfo::GradeBackGroundColorNone},
    {StaticInfo::GradeColorGray, StaticInfo::GradeBackGroundColorGray},
    {StaticInfo::GradeColorWhite, StaticInfo::GradeBackGroundColorWhite},
    {StaticInfo::GradeColorGreen, StaticInfo::GradeBackGroundColorGreen},
    {StaticInfo::GradeColorBlue, StaticInfo::GradeBackGroundColorBlue},
    {StaticInfo::GradeColorPurple, StaticInfo::GradeBackGroundColorPurple},
    {StaticInfo::GradeColorRed, StaticInfo::GradeBackGroundColorRed},
    {StaticInfo::GradeColorYellow, StaticInfo::GradeBackGroundColorYellow},
};

// `shown` is the view's own note of what its image holds. The picture is looked up by the caller
// beforehand, so the early return spares the change of the widget, not the lookup.
template <class Type>
void ShowIcon(Image& image, Type& shown, Type wanted, const Picture& picture) {
    if (shown == wanted) return;
    shown = wanted;
    image.SetPicture(picture);
}

}  // namespace

void ScrollViewUIBase::Describe(Fields& f) {
    UIBase::Describe(f);
    f("Scroller", &ScrollViewUIBase::m_pScroller);
    f("ScrollerCellView", &ScrollViewUIBase::m_pScrollerCellView);
}

// The row in the template serves as an original only. Padding and spacing of the group around it hold for the list.
void ScrollViewUIBase::OnCreate() {
    UIBase::OnCreate();
    // Either one may be left unset; the panel then opens without a list.
    if (!m_pScroller || !m_pScrollerCellView) return;
    m_pScroller->SetSource(this);
    m_pScrollerCellView->GetTransform().SetParent(&m_pScroller->GetTransform(), false);
    m_pScrollerCellView->GetObject().SetActive(false);
}

void ScrollViewUIBase::SetScrollSource(std::function<size_t()> count, int cellsPerRow) {
    m_iNumberOfCellsPerRow = cellsPerRow;
    // Needs the row, with a LayoutElement on it. Its height is read once here and then holds for
    // all rows.
    m_fCellViewSize = m_pScrollerCellView->GetObject().GetComponent<LayoutElement>()->MinHeight();
    // What is kept is the function, not a number, so each count follows the list as it grows or
    // shrinks.
    m_pDataCollection = std::move(count);
}

int ScrollViewUIBase::GetNumberOfCells(ListView&) {
    if (!m_pDataCollection) return 0;
    // Rounds up, so that a last row that is only partly filled counts too: 7 things at 3 a row
    // give (7 + 2) / 3 = 3 rows, and no things give 0. There must be at least one cell per row.
    return (static_cast<int>(m_pDataCollection()) + m_iNumberOfCellsPerRow - 1) / m_iNumberOfCellsPerRow;
}

float ScrollViewUIBase::GetCellViewSize(ListView&, int) {
    return m_fCellViewSize;
}

void IndexActiveRowView::SetActiveGO(bool active) {
    GetObject().SetActive(active);
}

Color FrameColorOf(QualityGrade grade) {
    const auto index = static_cast<size_t>(grade);
    // The cast to an unsigned type makes a negative grade huge, so one comparison catches both
    // ends.
    return kGradeColors[index < std::size(kGradeColors) ? index : 0].m_Frame;
}

void GradeView::SetGrade(QualityGrade grade) {
    // A new view stands at None, so a first call with None returns here and leaves the colours as
    // the template has them.
    if (grade == m_eGrade) return;
    m_eGrade = grade;
    const auto index = static_cast<size_t>(grade);
    const bool isGrade = index > 0 && index < std::size(kGradeColors);
    const GradeColors& colors = kGradeColors[isGrade ? index : 0];
    // Without a grade only the background changes and the frame keeps its last colour;
    // SetActiveGradeImageGO is there to hide it.
    if (isGrade && m_pGradeImage) m_pGradeImage->SetColor(colors.m_Frame);
    if (m_pBackGroundImage) m_pBackGroundImage->SetColor(colors.m_BackGround);
}

void GradeView::SetActiveGradeImageGO(bool active) {
    if (m_pGradeImage) m_pGradeImage->GetObject().SetActive(active);
}

void IndexGradeActiveRowView::Describe(Fields& f) {
    using Widget = Ref<Image> IndexGradeActiveRowView::*;
    // The images belong to the second base, GradeView, so the pointers to them are cast to members
    // of the row itself.
    f("GradeImage", static_cast<Widget>(&GradeView::m_pGradeImage));
    f("IconBGImage", static_cast<Widget>(&GradeView::m_pBackGroundImage));
    f("IconImage", static_cast<Widget>(&GradeView::m_pIconImage));
}

void IndexGradeCellView::Describe(Fields& f) {
    using Widget = Ref<Image> IndexGradeCellView::*;
    f("GradeImage", static_cast<Widget>(&GradeView::m_pGradeImage));
    f("BackGroundImage", static_cast<Widget>(&GradeView::m_pBackGroundImage));
    f("IconImage", static_cast<Widget>(&GradeView::m_pIconImage));
}

template <class View>
void ItemView<View>::SetIconImageInfo() {
    // The record must be set first. Types are compared, not records, so another record of the same
    // type changes nothing.
    const EItemType type = m_pItemInitial->m_eAssetItemType;
    ShowIcon(*this->m_pIconImage, m_eIconItemType, type, UIManager::Instance()->GetItemSprite(type));
}
// The bodies of the template are seen only here, so a further kind of view has to be added to
// these lines, or it won't link.
template class ItemView<IndexGradeActiveRowView>;
template class ItemView<IndexGradeCellView>;

template <class View>
void CharacterView<View>::SetIconImageInfo() {
    const ECharacterType type = m_pCharacterInitial->m_eAssetCharacterType;
    ShowIcon(*this->m_pIconImage, m_eIconCharacterType, type, UIManager::Instance()->GetCharacterSprite(type));
}
template class CharacterView<IndexGradeActiveRowView>;
template class CharacterView<IndexGradeCellView>;

void IndexGradeStackItemCellView::SetIconImageInfo() {
    // Both the slot and its item record must be there.
    const EItemType type = m_pStackItem->m_pItemInitial->m_eAssetItemType;
    ShowIcon(*m_pIconImage, m_eIconItemType, type, UIManager::Instance()->GetItemSprite(type));
}

}  // namespace brakken
