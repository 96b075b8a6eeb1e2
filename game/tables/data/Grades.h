// Families of types that come in grades, read from their names: LightBag_Purple is the Purple grade of LightBag, which
// is itself the White one.
//
// A grade is a QualityGrade (Gray 1 .. Yellow 7); a level counts from Gray 0, so the base is level 1.
#pragma once

#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/MagicTypes.h"

#include <array>
#include <stdexcept>
#include <string>
#include <vector>

namespace brakken {

// Of a name: with exactly one "_" it is a base and a grade, else a White base. Fails on a suffix that is no grade.
QualityGrade GradeOfName(std::string_view name);
std::string_view BaseNameOf(std::string_view name);

// Place of every value of one enumeration in its family; built on first use.
class FamilyTable {
public:
    explicit FamilyTable(std::span<const EnumEntry> entries);

    struct Family {
        int m_iBase = 0;
        QualityGrade m_eGrade = QualityGrade::White;
    };
    const Family& Of(int value) const { return m_pFamilies.at(static_cast<size_t>(value - m_iFirst)); }
    // The member of another grade, or -1.
    int Member(int base, int grade) const;

private:
    int m_iFirst;
    std::vector<Family> m_pFamilies;
    std::vector<std::array<int, 8>> m_pMembers;  // by grade
};

template <class E>
const FamilyTable& FamiliesOf() {
    static const FamilyTable table(EnumEntriesOf(E{}));
    return table;
}

template <class E>
QualityGrade GradeOf(E type) {
    return FamiliesOf<E>().Of(static_cast<int>(type)).m_eGrade;
}

// The type without its suffix; the type itself when it has none.
template <class E>
E GetBaseType(E type) {
    return static_cast<E>(FamiliesOf<E>().Of(static_cast<int>(type)).m_iBase);
}

// Steps fail where an item has no such grade, and stop at Gray and Yellow.
EItemType WithGrade(EItemType type, QualityGrade grade);  // the type itself when there is no such grade
EItemType LowerGradeItem(EItemType type);
EItemType HigherGradeItem(EItemType type);
// These stop at Gray and Purple, and where there is no further grade.
ECharacterType LowerGradeCharacter(ECharacterType type);
ECharacterType HigherGradeCharacter(ECharacterType type);

// The level of a family, given its base; fails when there is none.
EItemType ItemOfLevel(EItemType base, int level);
MagicType MagicOfLevel(MagicType base, int level);

// Appends the levels from `skip` up to `end`, `end` excluded.
void AddGradeSeries(std::vector<EItemType>& list, EItemType base, int skip, int end);
void SortByGrade(std::vector<EItemType>& list);  // keeps the order within a grade

int GradeMultiple(QualityGrade grade, uint16_t count);  // soldiers that a leader of a grade brings
EItemType BullionForGrade(EItemType type);

// Names with a word for their level: beasts, soldiers, things.
std::string PhysiqueGradeName(std::string_view name, int level);
std::string RankGradeName(std::string_view name, int level);
std::string QualityGradeName(std::string_view name, int level);

}  // namespace brakken
