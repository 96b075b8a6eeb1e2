/*
 * Sorts enumeration values into families by reading their names, then moves between the grades of
 * a family. FamilyTable does the reading once per enumeration and notes the base and grade of each
 * value and the members of each base. Steps and levels go from a type to its base and from there
 * to the wanted slot, so they do not depend on how the numbers are laid out. Levels are one less
 * than grades, and OfLevel makes that shift. Items throw when a step or level is missing, while
 * characters stay as they are.
 */
#include "game/tables/data/Grades.h"

#include "engine/text/Format.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

namespace {

// The place of the only "_" of a name, or npos.
size_t OnlyUnderscore(std::string_view name) {
    // Both searches agree when there is one underscore or none; with two or more they differ, so
    // A_B_C counts as a plain name without a grade.
    const size_t first = name.find('_');
    return first == name.rfind('_') ? first : std::string_view::npos;
}

// Does not return; the result type only lets it stand as a branch of a conditional expression.
template <class E>
E Fail(E type, std::string_view what) {
    throw std::invalid_argument(std::string(EnumName(type)) + " has no " + std::string(what));
}

// One grade up or down, `type` itself at `last`; -1 when the family lacks that grade.
template <class E>
int Step(E type, int direction, QualityGrade last) {
    // The stop at `last` comes before the lookup, so a type already there is returned and not
    // reported as lacking a grade. For a Blue type and direction 1 the lookup asks for grade 4 +
    // 1, Purple.
    const auto [base, grade] = FamiliesOf<E>().Of(static_cast<int>(type));
    if (grade == last) return static_cast<int>(type);
    return FamiliesOf<E>().Member(base, static_cast<int>(grade) + direction);
}

template <class E>
E OfLevel(E base, int level) {
    // Level 1 is the base itself and needs no lookup. Other levels become grades by adding one:
    // level 0 is Gray 1, level 4 is Purple 5. Level 7 would be grade 8, which Member answers with
    // -1, so it throws.
    if (level == 1) return base;
    const int member = FamiliesOf<E>().Member(static_cast<int>(base), level + 1);
    return member >= 0 ? static_cast<E>(member) : Fail(base, "level " + std::to_string(level));
}

std::string NameOfLevel(std::span<const TextTable::Text> patterns, std::string_view name, int level) {
    // A level outside the table takes pattern 1, that of the base level, so the tables need at
    // least two patterns.
    const bool isKnown = level >= 0 && level < static_cast<int>(patterns.size());
    return Format(patterns[isKnown ? static_cast<size_t>(level) : 1], name);
}

}  // namespace

QualityGrade GradeOfName(std::string_view name) {
    const size_t split = OnlyUnderscore(name);
    if (split == std::string_view::npos) return QualityGrade::White;
    const std::string_view suffix = name.substr(split + 1);
    // A name that ends in its only underscore gets None here and does not reach the failure below.
    if (suffix.empty()) return QualityGrade::None;
    const auto grade = ParseEnum<QualityGrade>(suffix);
    if (!grade) throw std::invalid_argument(std::string(suffix) + " is no grade");
    return *grade;
}

std::string_view BaseNameOf(std::string_view name) {
    // Without a single underscore the length is npos, and substr then gives the whole name.
    return name.substr(0, OnlyUnderscore(name));
}

FamilyTable::FamilyTable(std::span<const EnumEntry> entries) {
    const EnumIndex index(entries);
    // Takes the first entry as the lowest value; all places below are counted from it, so the
    // entries must not be empty.
    m_iFirst = entries.front().value;
    int last = m_iFirst;
    // Searches for the highest value because the entries need not be in order: those of MagicType
    // end with further names for low values.
    for (const EnumEntry& entry : entries) last = std::max(last, entry.value);
    m_pFamilies.resize(static_cast<size_t>(last - m_iFirst) + 1);
    m_pMembers.resize(m_pFamilies.size());
    // Marks each grade as lacking until a name proves it exists; the callers test for a negative
    // member.
    for (auto& members : m_pMembers) members.fill(-1);

    // Goes by value and not by entry, so a value with two names is placed once.
    for (int value = m_iFirst; value <= last; ++value) {
        const std::string_view name = index.Name(value);
        const size_t split = OnlyUnderscore(name);
        Family& family = m_pFamilies[static_cast<size_t>(value - m_iFirst)];
        family.m_iBase = value;
        if (split != std::string_view::npos) {
            // When the part before the underscore names no value, the base becomes 0.
            family.m_iBase = index.Value(name.substr(0, split)).value_or(0);
            const auto grade = ParseEnum<QualityGrade>(name.substr(split + 1));
            // Such a value keeps the default grade White but is not entered as a member, so the
            // White member of its base remains the base itself.
            if (!grade) continue;  // other suffixes make a family too, but no grades
            family.m_eGrade = *grade;
        }
        // The row is that of the base, not of the value: LightBag_Purple goes to slot 5 in the row
        // of LightBag, and LightBag to slot 2 of the same row.
        m_pMembers[static_cast<size_t>(family.m_iBase - m_iFirst)][static_cast<size_t>(family.m_eGrade)] = value;
    }
}

int FamilyTable::Member(int base, int grade) const {
    // Step relies on this check, as it may ask for a grade just outside the range.
    if (grade < 0 || grade > static_cast<int>(QualityGrade::Yellow)) return -1;
    return m_pMembers.at(static_cast<size_t>(base - m_iFirst))[static_cast<size_t>(grade)];
}

EItemType WithGrade(EItemType type, QualityGrade grade) {
    // Goes through the base first, so a type of any grade may be passed.
    const int member = FamiliesOf<EItemType>().Member(static_cast<int>(GetBaseType(type)), static_cast<int>(grade));
    return member >= 0 ? static_cast<EItemType>(member) : type;
}

EItemType LowerGradeItem(EItemType type) {
    // Gray comes back unchanged; a White type without a Gray one throws.
    const int lower = Step(type, -1, QualityGrade::Gray);
    return lower >= 0 ? static_cast<EItemType>(lower) : Fail(type, "lower grade");
}

EItemType HigherGradeItem(EItemType type) {
    const int higher = Step(type, 1, QualityGrade::Yellow);
    return higher >= 0 ? static_cast<EItemType>(higher) : Fail(type, "higher grade");
}

ECharacterType LowerGradeCharacter(ECharacterType type) {
    const int lower = Step(type, -1, QualityGrade::Gray);
    // A missing grade leaves the character as it is, where the item version throws.
    return lower >= 0 ? static_cast<ECharacterType>(lower) : type;
}

ECharacterType HigherGradeCharacter(ECharacterType type) {
    const int higher = Step(type, 1, QualityGrade::Purple);
    return higher >= 0 ? static_cast<ECharacterType>(higher) : type;
}

EItemType ItemOfLevel(EItemType base, int level) {
    // The base must be the plain type, as only its row holds the members. A graded type comes back
    // for level 1 and throws for the others.
    return OfLevel(base, level);
}
MagicType MagicOfLevel(MagicType base, int level) {
    return OfLevel(base, level);
}

void AddGradeSeries(std::vector<EItemType>& list, EItemType base, int skip, int end) {
    if (end <= 0) return;
    // Seven levels exist, 0 to 6, so a larger end is cut. Levels below `skip` are looked up too,
    // so the family must have them even though they are not added. With skip 2 and end 5 the list
    // gains Green, Blue and Purple.
    for (int level = 0; level < std::min(end, 7); ++level) {
        const EItemType type = ItemOfLevel(base, level);
        if (level >= skip) list.push_back(type);
    }
}

void SortByGrade(std::vector<EItemType>& list) {
    std::ranges::stable_sort(list, {}, GradeOf<EItemType>);
}

int GradeMultiple(QualityGrade grade, uint16_t count) {
    // White gives 2, Green 4, Blue 6 and so on to 12 for Yellow; Gray and None give 1. A count of
    // 3 at Blue becomes 18.
    const int factor =
        grade >= QualityGrade::White && grade <= QualityGrade::Yellow ? 2 * (static_cast<int>(grade) - 1) : 1;
    // The product is cut to 16 bits, the width of the count.
    return static_cast<uint16_t>(count * factor);
}

EItemType BullionForGrade(EItemType type) {
    switch (GradeOf(type)) {
        // Types without a grade in their name count as White and so give iron.
        case QualityGrade::Gray:
            return EItemType::BronzeBullion;
        case QualityGrade::White:
            return EItemType::IronBullion;
        case QualityGrade::Green:
            return EItemType::TitaniumBullion;
        case QualityGrade::Blue:
            return EItemType::SilverBullion;
        case QualityGrade::Purple:
            return EItemType::GoldBullion;
        case QualityGrade::Red:
            return EItemType::ThoriumBullion;
        // Yellow ends here, and so does None.
        default:
            return EItemType::KryptonBullion;
    }
}

std::string PhysiqueGradeName(std::string_view name, int level) {
    return NameOfLevel(TextTable::PhysiqueGradePatterns, name, level);
}

std::string RankGradeName(std::string_view name, int level) {
    return NameOfLevel(TextTable::RankGradePatterns, name, level);
}

std::string QualityGradeName(std::string_view name, int level) {
    return NameOfLevel(TextTable::QualityGradePatterns, name, level);
}

}  // namespace brakken
