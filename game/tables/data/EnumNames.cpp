// The names of all enumerations of the game's data.
#include "engine/text/DeclaredNames.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/PropTypes.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

// Last must be the highest value that should have a name. A value declared after it stays out of
// the table until the bound given below is moved, and E needs a member None to start from.
template <class E, E Last>
static std::span<const EnumEntry> UpTo() {
    return DeclaredEntries<E, E::None, Last>();
}

std::span<const EnumEntry> EnumEntriesOf(QualityGrade) {
    // A grade beyond Yellow needs more than a new bound here: FamilyTable keeps eight slots per
    // family, for grades 0 to 7, and its Member rejects anything above Yellow.
    return UpTo<QualityGrade, QualityGrade::Yellow>();
}
std::span<const EnumEntry> EnumEntriesOf(EItemType) {
    // End is itself the last member, so item types added before it are covered without a change
    // here.
    return UpTo<EItemType, EItemType::End>();
}
std::span<const EnumEntry> EnumEntriesOf(ERootItemType) {
    return UpTo<ERootItemType, ERootItemType::ManaPotion>();
}
std::span<const EnumEntry> EnumEntriesOf(ETrunkItemType) {
    return UpTo<ETrunkItemType, ETrunkItemType::CavalryOnly>();
}
std::span<const EnumEntry> EnumEntriesOf(EEquipType) {
    return UpTo<EEquipType, EEquipType::Bag>();
}

std::span<const EnumEntry> EnumEntriesOf(ECharacterType) {
    // Needs the full list from CharacterList.h; CharacterTypes.h declares the enumeration without
    // its values.
    return UpTo<ECharacterType, ECharacterType::End>();
}
std::span<const EnumEntry> EnumEntriesOf(SpecialCharacterKind) {
    return UpTo<SpecialCharacterKind, SpecialCharacterKind::All>();
}
std::span<const EnumEntry> EnumEntriesOf(TalentAttribute) {
    return UpTo<TalentAttribute, TalentAttribute::Fortune>();
}

std::span<const EnumEntry> EnumEntriesOf(MagicType) {
    // Built once, on the first call. It must be static because the returned span only points into
    // it.
    static const std::vector<EnumEntry> entries = [] {
        const auto declared = UpTo<MagicType, MagicType::End>();
        // The declared entries go first, so the front entry is still the one for None, which
        // FamilyTable takes as its lowest value.
        std::vector<EnumEntry> all(declared.begin(), declared.end());
        // A declaration shows one name for each value only.
        const char* others[] = {"SkillA0", "SkillA1", "SkillA2", "SkillA3", "SkillA4", "SkillA5", "SkillA6", "SkillA7"};
        // Gives the values 0 to 7 a further name, so that 3 is also SkillA3. The list is then no
        // longer in rising order, and its last entry is not its highest value.
        for (int i = 0; i < 8; ++i) all.push_back({i, others[i]});
        return all;
    }();
    return entries;
}
std::span<const EnumEntry> EnumEntriesOf(SkillVAnimation) {
    return UpTo<SkillVAnimation, SkillVAnimation::End>();
}
std::span<const EnumEntry> EnumEntriesOf(BuffType) {
    return UpTo<BuffType, BuffType::DecelerationAreaBuff>();
}
std::span<const EnumEntry> EnumEntriesOf(BodyPart) {
    return UpTo<BodyPart, BodyPart::LeftDualItem>();
}
std::span<const EnumEntry> EnumEntriesOf(ForceType) {
    return UpTo<ForceType, ForceType::AnimationCurve>();
}
std::span<const EnumEntry> EnumEntriesOf(SwingDirection) {
    return UpTo<SwingDirection, SwingDirection::Thrust>();
}

std::span<const EnumEntry> EnumEntriesOf(Team) {
    return UpTo<Team, Team::End>();
}
std::span<const EnumEntry> EnumEntriesOf(ETown) {
    return UpTo<ETown, ETown::End>();
}
std::span<const EnumEntry> EnumEntriesOf(ArmyType) {
    // Bounded by a real member, not an end marker: an army type declared after this one needs the
    // bound moved. The same holds for the other tables here that do not stop at End.
    return UpTo<ArmyType, ArmyType::GolemRockRune>();
}
std::span<const EnumEntry> EnumEntriesOf(ESceneName) {
    return UpTo<ESceneName, ESceneName::RockyHillsWinter_162>();
}

std::span<const EnumEntry> EnumEntriesOf(CurveAxis) {
    // Written by hand because the values are bits, not a run: X 1, Y 2 and Z 4 together make XYZ
    // 7. Pairs such as X with Y, 3, have no entry. Static storage keeps the returned span valid.
    static constexpr EnumEntry entries[] = {{0, "None"}, {1, "X"}, {2, "Y"}, {4, "Z"}, {7, "XYZ"}};
    return entries;
}

std::span<const EnumEntry> EnumEntriesOf(EPropType) {
    return UpTo<EPropType, EPropType::End>();
}
std::span<const EnumEntry> EnumEntriesOf(EPropInteractType) {
    return UpTo<EPropInteractType, EPropInteractType::Search>();
}
std::span<const EnumEntry> EnumEntriesOf(VehicleType) {
    return UpTo<VehicleType, VehicleType::Helicopter>();
}

std::span<const EnumEntry> EnumEntriesOf(EQuestType) {
    return UpTo<EQuestType, EQuestType::End>();
}
std::span<const EnumEntry> EnumEntriesOf(EQuestState) {
    return UpTo<EQuestState, EQuestState::Failure>();
}

}  // namespace brakken
