/*
 * Sorts or shuffles the saved list of soldiers that a derived panel hands over through Soldiers(),
 * then has the rows rebuilt from it and drawn again. The four buttons differ only in the key they
 * pass to Sort, or in shuffling instead.
 */
#include "game/player/roster/CharacterContainer.h"

#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/core/News.h"
#include "game/player/roster/Soldiers.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>

namespace brakken {

void CharacterContainer::Describe(Fields& f) {
    PeopleList::Describe(f);
    f("TroopSortText", &CharacterContainer::m_pTroopSortText);
    f("GradeSortText", &CharacterContainer::m_pGradeSortText);
    f("NationalitySortText", &CharacterContainer::m_pNationalitySortText);
    f("RandomSortText", &CharacterContainer::m_pRandomSortText);
}

void CharacterContainer::OnCreate() {
    PeopleList::OnCreate();
    const auto label = [](const Ref<Text>& widget, std::string_view key) {
        SetText(widget, std::string(TextTable::SortMark).append(key));
    };
    label(m_pTroopSortText, TextTable::SortByTroop);
    label(m_pGradeSortText, TextTable::SortByGrade);
    label(m_pNationalitySortText, TextTable::SortByNation);
    label(m_pRandomSortText, TextTable::SortRandomly);
}

void CharacterContainer::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    // A detail left open would refer to a row by its index, which may be another soldier by now.
    if (ShownIndex() >= 0) Detail().Hide();
    Rebuild();
}

void CharacterContainer::Rebuild() {
    // The rows must be renewed before they are drawn.
    RebuildDataList();
    RefreshUI();
}

void CharacterContainer::OnTroopSort() {
    Sort(TextTable::SortByTroop, [](ECharacterType type) { return static_cast<int>(SpecialTroop(RecordOf(type))); });
}
void CharacterContainer::OnGradeSort() {
    Sort(TextTable::SortByGrade, [](ECharacterType type) { return static_cast<int>(RecordOf(type).m_eGrade); });
}
void CharacterContainer::OnNationalitySort() {
    Sort(TextTable::SortByNation, [](ECharacterType type) { return static_cast<int>(TeamNationality(type)); });
}

void CharacterContainer::OnRandomSort() {
    Shuffle(Soldiers());
    Rebuild();
}

// Those who are alike stand by type, in both directions.
void CharacterContainer::Sort(std::string_view key, const std::function<int(ECharacterType)>& keyOf) {
    std::ranges::sort(Soldiers(), [&](ECharacterType a, ECharacterType b) {
        // With direction -1, grades 3 and 1 give -(3 - 1) = -2, so the 3 stands first. Equal keys
        // fall back to the type, whose order doesn't turn with the direction.
        const int difference = m_iSortDirection * (keyOf(a) - keyOf(b));
        return difference != 0 ? difference < 0 : a < b;
    });
    const std::string_view direction = m_iSortDirection > 0 ? TextTable::Ascending : TextTable::Descending;
    News::Tell(Format("{0} {1} {2}", key, direction, TextTable::Arrange), 0.5f);
    // Turned after the message, which names the direction just used. As it starts at -1 the first
    // sort is descending, and the next one ascends even by another key.
    m_iSortDirection = -m_iSortDirection;
    Rebuild();
}

}  // namespace brakken
