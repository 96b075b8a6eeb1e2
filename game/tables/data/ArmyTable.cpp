/*
 * Builds the armies of five nations for every level, and one golem army, and stores them in the
 * shared army table. Soldiers picks troop types and weights by level, then AddLoot draws the items
 * into the record already stored. The troops are found by arithmetic on ECharacterType, so this
 * code relies on the order of names in that enum. Part of the result is random, so two runs may
 * give different armies.
 */
#include "game/tables/data/ArmyTable.h"

#include "engine/scene/Random.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

#include <iterator>

namespace brakken {

namespace {

// The order must match that of the troop families in ECharacterType, since Troop uses the value as
// an index.
enum EFamily { Knight, BowKnight, Spearman, Swordman, Archer, Crossbowman, kFamilyCount };

// A nation's families stand in this order, each from its Gray grade to its Purple one.
struct Nation {
    ECharacterType first;
    ArmyType weakest;
};
// Each `first` must be the Gray knight, the lowest number of its nation's troops.
constexpr Nation kNations[] = {{ECharacterType::EnglandKnight_Gray, ArmyType::EnglandLevel0},
                               {ECharacterType::FranceKnight_Gray, ArmyType::FranceLevel0},
                               {ECharacterType::AragonKnight_Gray, ArmyType::AragonLevel0},
                               {ECharacterType::VikingKnight_Gray, ArmyType::VikingLevel0},
                               {ECharacterType::GermanyKnight_Gray, ArmyType::GermanyLevel0}};
constexpr int kGradesOfTroops = 5;

// Levels from kFirstMixedLevel on go round these; the first family is graded, all stand equal in number.
constexpr int kFirstMixedLevel = 27;
// Levels 0 to 2 are Gray armies; 3 to 26 have one main family, six families to a grade over four
// grades.
constexpr int kFirstMainLevel = 3;
// Vectors are built at run time, so nothing may call FillArmyTable while static objects of other
// files are still being initialised.
const std::vector<EFamily> kMixedArmies[] = {{Knight, Spearman},
                                             {Knight, Archer},
                                             {Knight, Swordman},
                                             {Spearman, Archer},
                                             {Spearman, Swordman},
                                             {Spearman, Crossbowman},
                                             {Swordman, Crossbowman},
                                             {Archer, Crossbowman},
                                             {Archer, Crossbowman, Swordman},
                                             {Archer, Knight, Swordman},
                                             {Spearman, BowKnight, Knight}};

// The 1 steps from Gray to White. For French crossbowmen: 301 + 5 * 5 + 1 = 327, which is
// FranceCrossbowman; Member then goes to the wanted grade.
ECharacterType Troop(const Nation& nation, int family, QualityGrade grade) {
    const int white = static_cast<int>(nation.first) + family * kGradesOfTroops + 1;
    return static_cast<ECharacterType>(FamiliesOf<ECharacterType>().Member(white, static_cast<int>(grade)));
}

ArmyComposition Soldiers(const Nation& nation, int level) {
    using enum QualityGrade;
    ArmyComposition army;
    auto& weights = army.m_pCharacterWeightList;
    if (level < kFirstMainLevel) {
        // Gives 10, 20 and 30 for levels 0, 1 and 2.
        army.m_ustCharacterCount = static_cast<uint16_t>(10 * (level + 1));
        for (int family = 0; family < kFamilyCount; ++family) weights.push_back({Troop(nation, family, Gray), 1, {}});
    } else if (level < kFirstMixedLevel) {
        // Level 10 gives step 7: 7 / 6 raises the grade by one, 7 % 6 picks BowKnight.
        const int step = level - kFirstMainLevel;
        const auto grade = static_cast<QualityGrade>(static_cast<int>(White) + step / kFamilyCount);
        army.m_ustCharacterCount = 20;
        weights.push_back({Troop(nation, step % kFamilyCount, grade), 4, {}});
        // The draw may hit the main family again.
        weights.push_back({Troop(nation, Random::Range(0, kFamilyCount), White), 1, {}});
    } else {
        // With eleven rows, level 38 is step 11: row 0 again, with its first family one grade
        // above White.
        const int step = level - kFirstMixedLevel, rows = static_cast<int>(std::size(kMixedArmies));
        auto grade = static_cast<QualityGrade>(static_cast<int>(White) + step / rows);
        army.m_ustCharacterCount = 20;
        for (EFamily family : kMixedArmies[step % rows]) {
            weights.push_back({Troop(nation, family, grade), 8, {}});
            // Only the first family of a row keeps the raised grade.
            grade = White;
        }
    }
    // Has to come before Expand, which builds the type list from the weights.
    weights.push_back({ECharacterType::None, 1, {}});
    Expand(weights, army.m_pCharacterTypeList);
    return army;
}

// What is traded, and what is worn or carried: Gray equipment, weapons twice as often as the rest.
struct LootPools {
    std::vector<EItemType> goods;
    std::vector<EItemType> gear;

    LootPools() {
        using enum EItemType;
        AddRange(goods, BronzeBullion, Chipotle, [](EItemType) { return true; });
        gear = {HeavyBag_Gray, HeavyBag_Gray,        LightBag_Gray,        LightBag_Gray, AmmoArrow,
                BellHorse,     TalentPointResetBook, TalentPointResetBook, SleepBag};
        const auto isGray = [](EItemType type) { return GradeOf(type) == QualityGrade::Gray; };
        // Both ranges end at the same item, so whatever lies in both goes in twice.
        AddRange(gear, AssassinArmor_Gray, SmallCrossbow_Gray, isGray);
        AddRange(gear, RogueMace_Gray, SmallCrossbow_Gray, isGray);
    }

    template <class Filter>
    static void AddRange(std::vector<EItemType>& pool, EItemType from, EItemType to, Filter filter) {
        // Both ends are included; the range follows the numbers of EItemType.
        for (int i = static_cast<int>(from); i <= static_cast<int>(to); ++i) {
            if (filter(static_cast<EItemType>(i))) pool.push_back(static_cast<EItemType>(i));
        }
    }
};

void AddLoot(ArmyComposition& army, const LootPools& pools, bool withGear) {
    auto& weights = army.m_pItemWeightList;
    army.m_ustItemCount = 1;
    // Draws are independent, so one item can appear under several weights. They sum to 24; with
    // gear and None it is 38.
    for (float weight : {5.0f, 5.0f, 5.0f, 4.0f, 3.0f, 2.0f})
        weights.push_back({Random::OneOf(pools.goods), weight, {}});
    if (withGear) weights.push_back({Random::OneOf(pools.gear), 4, {}});
    weights.push_back({EItemType::None, 10, {}});
    ExpandByWeight(weights, army.m_pItemTypeList);
}

}  // namespace

void FillArmyTable() {
    auto& table = StaticInfo::Instance().m_pArmyInitialData;
    // Filled once and shared by all armies.
    const LootPools pools;
    for (const Nation& nation : kNations) {
        for (int level = 0; level < kArmyLevelCount; ++level) {
            const auto type = static_cast<ArmyType>(static_cast<int>(nation.weakest) + level);
            AddLoot(table.Add(type, Soldiers(nation, level)), pools, true);
        }
    }
    ArmyComposition& golem = table.Add(ArmyType::GolemRockRune, {});
    // Added before AddLoot, as that expands the weights at its end.
    golem.m_pItemWeightList.push_back({EItemType::DemonSword_Gray, 1, {}});
    AddLoot(golem, pools, false);
}

}  // namespace brakken
