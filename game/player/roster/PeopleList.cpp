/*
 * Draws a scrolling list of people and the details of one of them. A tap goes from PersonRow
 * through OnPerson to the details' Toggle; derived panels supply the people, the extras of a row
 * and, through RefreshDetail, the price and buttons. Who is chosen isn't stored apart:
 * ShownIndex() reads it from the details while they are visible, and the selected row and the
 * refreshes follow it.
 */
#include "game/player/roster/PeopleList.h"

#include "engine/scene/Object.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/base/save/Profile.h"
#include "game/player/ui/CoinTypeImage.h"
#include "game/player/ui/Means.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"
#include "game/tables/text/Readable.h"

namespace brakken {

namespace {

// By EAction; empty where it changes.
constexpr std::string_view kLabels[] = {{},
                                        TextTable::Promote,
                                        TextTable::PromoteAll,
                                        TextTable::ChangePost,
                                        TextTable::ChangePostOfAll,
                                        TextTable::Disband,
                                        {},
                                        {}};

}  // namespace

void PersonRow::Describe(Fields& f) {
    IndexGradeActiveCharacterRowView::Describe(f);
    f("NameText", &PersonRow::m_pNameText);
    f("StateText", &PersonRow::m_pStateText);
    f("PriceText", &PersonRow::m_pPriceText);
    f("CoinGo", &PersonRow::m_pCoinGo);
    f("CoinTypeImage", &PersonRow::m_pCoinTypeImage);
}

void PersonRow::OnClick() {
    GetObject().GetInParents<PeopleList>()->OnPerson(m_iCellIndex);
}

void PersonRow::ShowPerson(int index, ECharacterType type) {
    m_iCellIndex = index;
    m_pCharacterInitial = &RecordOf(type);
    SetActiveGO(true);
    SetGrade(m_pCharacterInitial->m_eGrade);
    // Rows are reused, so the name text is written only if the type differs from the last one
    // shown.
    if (m_eNameCharacterType != type) {
        m_eNameCharacterType = type;
        m_pNameText->SetText(m_pCharacterInitial->m_sName);
    }
    SetIconImageInfo();
}

void PersonRow::ShowState(std::string_view state) {
    SetText(m_pStateText, state);
}

void PersonRow::ShowPrice(RewardKind kind, std::string_view price) {
    m_pPriceText->SetText(price);
    m_pCoinGo->SetActive(kind != RewardKind::None);
    if (kind != RewardKind::None) m_pCoinTypeImage->SetBaseType(kind);
}

void CharacterDetailSubPanel::Describe(Fields& f) {
    IndexGradeCharacterCellView::Describe(f);
    f("NameText", &CharacterDetailSubPanel::m_pNameText);
    f("DescriptionText", &CharacterDetailSubPanel::m_pDescriptionText);
    f("TotalPriceText", &CharacterDetailSubPanel::m_pTotalPriceText);
    f("CoinTypeImage", &CharacterDetailSubPanel::m_pCoinTypeImage);
    f("Actions", &CharacterDetailSubPanel::m_pActions);
}

void CharacterDetailSubPanel::OnCreate() {
    for (size_t i = 0; i < std::size(kLabels); ++i) {
        // The empty labels belong to kBuyOrSale, kTakeFieldHero and kSelectHero, whose words are
        // left to SetLabel.
        if (!kLabels[i].empty()) SetLabel(static_cast<EAction>(i), kLabels[i]);
    }
}

void CharacterDetailSubPanel::Toggle(int index, ECharacterType type) {
    // Read first, because ShowCharacterInfo opens the panel and overwrites the index. With row 4
    // open, a tap on 4 closes it, while a tap on 6 switches to 6.
    const bool isShown = IsShown() && index == m_iCellIndex;
    ShowCharacterInfo(index, type);
    if (isShown) Hide();
}

void CharacterDetailSubPanel::ShowCharacterInfo(int index, ECharacterType type) {
    m_iCellIndex = index;
    m_pCharacterInitial = &RecordOf(type);
    GetObject().SetActive(true);
    SetGrade(m_pCharacterInitial->m_eGrade);
    if (m_eNameCharacterType != type) {
        m_eNameCharacterType = type;
        m_pNameText->SetText(m_pCharacterInitial->m_sName);
        m_pDescriptionText->SetText(Readable(m_pCharacterInitial->m_sDescription));
    }
    SetIconImageInfo();
}

void CharacterDetailSubPanel::ShowPrice(RewardKind kind, std::string_view price) {
    m_pCoinTypeImage->SetBaseType(kind);
    m_pTotalPriceText->SetText(price);
}

void CharacterDetailSubPanel::ShowActions(std::initializer_list<EAction> actions) {
    for (size_t i = 0; i < m_pActions.size(); ++i) {
        // A button's position in m_pActions is its EAction value, so the layout has to keep the
        // order of the enum.
        m_pActions[i]->SetActive(Contains(actions, static_cast<EAction>(i)));
    }
}

void CharacterDetailSubPanel::SetLabel(EAction action, std::string_view label) {
    m_pActions.at(action)->GetComponent<Text>()->SetText(label);
}

void CharacterDetailSubPanel::ShowMeansFor(EAction action, bool isEnough) {
    const Object& button = *m_pActions.at(action);
    // For kBuyOrSale the price is the text that goes with the means; the other actions use the
    // text of their own button.
    ShowMeans(button, action == kBuyOrSale ? *m_pTotalPriceText : *button.GetComponent<Text>(), isEnough);
}

bool CharacterDetailSubPanel::IsShown() const {
    return GetObject().IsActiveSelf();
}

void CharacterDetailSubPanel::Hide() {
    GetObject().SetActive(false);
}

void PeopleList::Describe(Fields& f) {
    ScrollViewUIBase::Describe(f);
    f("CharacterDetailSubPanel", &PeopleList::m_pCharacterDetailSubPanel);
    f("CoinText", &PeopleList::m_pCoinText);
    f("TitleNameText", &PeopleList::m_pTitleNameText);
}

void PeopleList::OnCreate() {
    ScrollViewUIBase::OnCreate();
    SetText(m_pTitleNameText, Title());
}

void PeopleList::RefreshUI() {
    SetText(m_pCoinText, std::to_string(PlayerProfile::Instance().GetCoin()));
    // After a removal the shown index can lie past the end: with 4 people left, 4 is no longer
    // valid and the details close. With nobody shown it is -1, and the details are left alone.
    const int shown = ShownIndex();
    if (shown >= CountOfPeople()) {
        Detail().Hide();
    } else if (shown >= 0) {
        Detail().ShowCharacterInfo(shown, PersonAt(shown));
        RefreshDetail();
    }
    // Reloaded last, because GetCellView marks the row that ShownIndex() names. Passing the
    // relative position keeps the list where it stood.
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
}

ListRow* PeopleList::GetCellView(ListView& list, int dataIndex, int) {
    auto* row = static_cast<PersonRow*>(list.TakeRow(*m_pScrollerCellView));
    row->ShowPerson(dataIndex, PersonAt(dataIndex));
    row->GetObject().GetComponent<Button>()->SetSelected(dataIndex == ShownIndex());
    // The derived panel comes last, so it can override what ShowPerson has set.
    FillRow(*row, dataIndex);
    return row;
}

void PeopleList::OnPerson(int index) {
    Detail().Toggle(index, PersonAt(index));
    // The tap may just have closed the details, and then there is nobody to set a price and
    // buttons for.
    if (Detail().IsShown()) RefreshDetail();
    m_pScroller->RefreshRows();
}

int PeopleList::ShownIndex() const {
    // A layout without details counts as nobody shown, so RefreshUI never reaches for the absent
    // panel.
    return m_pCharacterDetailSubPanel && m_pCharacterDetailSubPanel->IsShown()
               ? m_pCharacterDetailSubPanel->m_iCellIndex
               : -1;
}

}  // namespace brakken
