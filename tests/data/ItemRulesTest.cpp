/*
 * Pins down the item rules with worked values: masks and their words, level formulas, recipes,
 * stack lists and unit ids. Recipes read the static tier ladder, stack lists read item records
 * from the StaticInfo singleton, and ids come from global counters. Tests that use such shared
 * state set it up first, and the ladder and the records are cleared again afterwards.
 */
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Recipes.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

using enum EItemType;

// A text that is not empty starts with a line break and joins its words with 、. Of two competing
// bits only one is told: Sniper wins over Shotgun, InfantryOnly over CavalryOnly.
TEST(ItemClasses, InWords) {
    using enum ETrunkItemType;
    const std::vector<std::pair<int, std::string>> cases{
        {TrunkItemTypeMask({ETrunkItemType::Sword, Pole, CavalryOnly}), "\n剑、长柄、骑兵专用"},
        {TrunkItemTypeMask({TwoHanded}), "\n双手武器"},
        {TrunkItemTypeMask({Shotgun, Sniper}), "\n狙击枪"},
        {TrunkItemTypeMask({InfantryOnly, CavalryOnly}), "\n步兵专用"},
        {TrunkItemTypeMask({DualHanded, Paw}), ""}};
    for (const auto& [mask, text] : cases) EXPECT_EQ(TrunkItemTypeText(mask), text);
}

TEST(ItemClasses, Masks) {
    // As sums of flags, 304 is 256 + 32 + 16, 18 is 16 + 2 and 30 is 16 + 8 + 4 + 2. -513 is ~512,
    // which has every bit set but 512.
    EXPECT_EQ(StaticInfo::AmmoShieldThrowMask, 304);
    EXPECT_EQ(StaticInfo::PrimaryThrowMask, 18);
    EXPECT_EQ(StaticInfo::PrimarySecondaryMeleeThrowMask, 30);
    EXPECT_EQ(StaticInfo::TrunkItemTypeRemovePoleLayer, -513);
    ItemInitial item;
    SetAllowedSwingDirections(item, true, false, true);
    EXPECT_EQ(item.m_iAllowedAttackDirection, 9);
    EXPECT_TRUE(AllowsSwingDirection(item.m_iAllowedAttackDirection, SwingDirection::Thrust));
    EXPECT_FALSE(AllowsSwingDirection(item.m_iAllowedAttackDirection, SwingDirection::Horizontal));
}

TEST(Layers, SetsHoldWhatTheirNamesSay) {
    constexpr LayerMask mask = StaticInfo::GroundCharacterIgnoreLimbTeamAItemVehicleObstaclePropBulletBlockLayerMask;
    EXPECT_FALSE(mask.Has(StaticInfo::LimbTeamALayer));
    EXPECT_TRUE(mask.Has(StaticInfo::LimbTeamBLayer));
    EXPECT_TRUE(StaticInfo::GroundCharacterHeadObstaclePropLayerMask.Has(StaticInfo::SpineTeamALayer));
    EXPECT_FALSE(StaticInfo::WholeBodyItemVehicleObstaclePropLayerMask.Has(LayerOf("Ground")));
}

TEST(Formulas, ByLevel) {
    // The rate is squared and counted once for each level above 1: 100 * (1 + 2 * 0.01) = 102.
    // Level 0 lies one step below, so scaling down gives a rise there: 9 * (1 + 0.0625) = 9.5625.
    EXPECT_FLOAT_EQ(ScaleUpBySquare(100, 3, 0.1f), 102);
    EXPECT_FLOAT_EQ(ScaleDownBySquare(9, 0, 0.25f), 9.5625f);
    EXPECT_FLOAT_EQ(ScaleByFifth(10, 1), 12);
    EXPECT_FLOAT_EQ(ScaleByQuarter(30, 7), 75);
    EXPECT_FLOAT_EQ(AddHalfPerLevel(7, 7), 10);
    EXPECT_EQ(ScaleIntBySquare(50, 2, 0.1f), 50);  // halves go to the even neighbour
    EXPECT_EQ(ScaleIntBySquare(150, 2, 0.1f), 152);
    // 7.5 loses its fraction here, unlike in ScaleIntBySquare, which rounds.
    EXPECT_EQ(ScaleIntByHalf(5, 2), 7);
    EXPECT_EQ(ScalePriceByLevel(7, 3), 9);
    EXPECT_EQ(ScalePriceByLevel(7, 0), 3);
    // Level 0 counts as a half, not as nothing: 2.5 ends as 2.
    EXPECT_EQ(MultiplyByLevel(5, 0), 2);
    EXPECT_EQ(MultiplyByLevel(5, 4), 20);
}

TEST(Formulas, PricesOfArmour) {
    // Armour 0.1 and boots of speed 0.9, from Gray to Yellow.
    const int armour[] = {303, 732, 1092, 1554, 2135, 2856, 3735};
    const int boots[] = {130, 328, 508, 750, 1060, 1464, 1964};
    for (int level = 0; level < 7; ++level) {
        // The level counts twice: it first raises the armour or speed, then scales the price that
        // follows from it.
        EXPECT_EQ(ScalePriceByLevel(PriceBase(AddFivePercentPerLevel(0.1f, level), 12, 1), level), armour[level]);
        EXPECT_EQ(ScalePriceByLevel(PriceBase(0, 12, AddFivePercentPerLevel(0.9f, level)), level), boots[level]);
    }
    EXPECT_EQ(PriceBase(0, 3, 2), 8000);
    EXPECT_EQ(QuarterSquared(10), 6);
}

TEST(Formulas, Draws) {
    for (int i = 0; i < 100; ++i) {
        const float push = DeathPushForce(StaticInfo::SpineTeamBLayer, 10);
        EXPECT_GE(push, 900);
        EXPECT_LE(push, 1200);
        EXPECT_GE(DeathPushForce(StaticInfo::HeadTeamALayer, 100), 2700);
        EXPECT_LE(AverageRandom(0, 1, 2), 1);
    }
    // The result is the highest step strictly below the value, so 2430 gives 810 and not itself.
    const std::pair<int, int> steps[] = {{10, 0}, {11, 10}, {2430, 810}, {5000, 2430}};
    for (const auto& [value, step] : steps) EXPECT_EQ(ShopTierStep(value), step);
}

std::vector<std::pair<EItemType, int>> Materials(const Recipe& recipe) {
    std::vector<std::pair<EItemType, int>> result;
    for (const StackItem& item : recipe) result.emplace_back(item.m_eItemType, item.m_iCount);
    return result;
}

TEST(Recipes, ByGradeAndTier) {
    using M = std::vector<std::pair<EItemType, int>>;
    EXPECT_EQ(Materials(TierRecipe(Bow_Gray)), (M{{BronzeBullion, 3}, {Violet, 1}, {Violet, 1}}));
    // The bullion count scales with the factor: 90 * 0.5 = 45 and 180 * 1.25 = 225. The other
    // ingredient is the same item one grade lower.
    EXPECT_EQ(Materials(UpgradeRecipe(Bow_Blue, 0.5f)), (M{{SilverBullion, 45}, {Bow_Green, 1}}));
    EXPECT_EQ(Materials(UpgradeRecipe(Bow_Yellow, 1.25f)), (M{{KryptonBullion, 225}, {Bow_Red, 1}}));
    EXPECT_EQ(Materials(MergeRecipe(Bow)), (M{{Bow_Gray, 1}, {Bow_Gray, 1}}));

    ItemTierLadder::m_pTierList = {Axe, Bow, Sword, Spear, Knife, Katana};
    EXPECT_EQ(Materials(TierRecipe(Bow_Gray)), (M{{IronBullion, 3}, {Eupatorium, 1}, {Eupatorium, 1}}));
    EXPECT_EQ(Materials(TierRecipe(Katana)), (M{{ThoriumBullion, 3}, {Diamond, 1}, {Diamond, 1}}));
    // The ladder is static and would otherwise shape the recipes of later tests. A failed EXPECT
    // does not end the test, so this line still runs.
    ItemTierLadder::m_pTierList.clear();
}

// Gives each test four slots, numbered 0 to 3, and a few item records. Init comes first so that
// the records go into empty tables.
class StackLists : public testing::Test {
protected:
    void SetUp() override {
        StaticInfo::Instance().Init();
        AddItem(Apple, 10, 0);
        AddItem(Bow, 1, 80);
        for (EItemType type : {LeatherArmor, LeatherArmor_Green, IronArmor_Blue}) {
            AddItem(type, 1, 0).m_eEquipType = EEquipType::Chest;
        }
        AddItem(HeavyBag_Gray, 1, 0).m_eEquipType = EEquipType::Bag;
        StaticInfo::Instance().m_pItemInitialData.Change(HeavyBag_Gray).m_iSpace = 8;
        AddItem(HeavyBag_Red, 1, 0).m_eEquipType = EEquipType::Bag;
        for (int i = 0; i < 4; ++i) m_Slots.emplace_back(i);
    }
    void TearDown() override { StaticInfo::Instance().Init(); }

    static ItemInitial& AddItem(EItemType type, int limit, int endure) {
        ItemInitial& item = StaticInfo::Instance().m_pItemInitialData.Add(type, {});
        item.m_eItemType = type;
        item.m_eGrade = GradeOf(type);
        item.m_iStackLimit = limit;
        item.m_iEndure = endure;
        return item;
    }

    StackList m_Slots;
};

TEST_F(StackLists, TakeWhatFitsInSlotOrder) {
    EXPECT_EQ(AddToList(m_Slots, Bow, 1)->m_iEndure, 80);
    EXPECT_EQ(AddToList(m_Slots, Apple, 7), &m_Slots[1]);
    // Slot 1 takes 3 of the 5 apples to reach its limit of 10, slot 2 the other 2. The slot filled
    // last is returned.
    EXPECT_EQ(AddToList(m_Slots, Apple, 5), &m_Slots[2]);
    EXPECT_EQ(m_Slots[1].m_iCount, 10);
    EXPECT_EQ(m_Slots[2].m_iCount, 2);

    AddToList(m_Slots, Bow, 1, 33);
    // All slots are in use now, so the only room is what slot 2 lacks: 10 - 2 = 8 apples.
    EXPECT_TRUE(HasRoomFor(m_Slots, Apple, 8));
    EXPECT_FALSE(HasRoomFor(m_Slots, Apple, 9));
    EXPECT_FALSE(HasRoomFor(m_Slots, Bow));
    EXPECT_EQ(AddToList(m_Slots, Apple, 9), nullptr);  // stored as far as possible
    EXPECT_EQ(m_Slots[2].m_iCount, 10);
    EXPECT_EQ(m_Slots[3].m_iEndure, 33);
}

TEST_F(StackLists, OverfullSlotsLoseNothing) {
    AddToList(m_Slots, Apple, 25);  // an empty slot takes any number
    // The bows take the other slots, which leaves only the overfull one. Its room would be 10 - 25
    // = -15, and that must not lower the count.
    for (int i = 0; i < 3; ++i) AddToList(m_Slots, Bow, 1);
    EXPECT_EQ(AddToList(m_Slots, Apple, 1), nullptr);
    EXPECT_EQ(m_Slots[0].m_iCount, 25);
}

TEST_F(StackLists, CopiesAreUsedUp) {
    const Recipe recipe{{Apple, 2}, {Bow, 1}};
    StackList copy;
    CopyStackItems(recipe, copy);
    EXPECT_EQ(copy[1].m_iEndure, 80);
    EXPECT_EQ(copy[1].m_iIndex, 1);
    // The first call lowers the count to 1, the second removes the entry. After that FindStackItem
    // returns null and must not be dereferenced.
    ConsumeOne(copy, *FindStackItem(copy, Apple));
    EXPECT_EQ(copy.size(), 2u);
    ConsumeOne(copy, *FindStackItem(copy, Apple));
    EXPECT_EQ(FindStackItem(copy, Apple), nullptr);
    EXPECT_EQ(copy.size(), 1u);
}

TEST_F(StackLists, WhatIsPutOnByItself) {
    const auto wears = [&](EItemType worn, EItemType received, bool sameKindOnly) {
        m_Slots = {StackItem(0, worn, 1, 0), StackItem(1, received, 1, 0)};
        m_Slots[0].m_bEquip = true;
        return ShouldAutoEquip(m_Slots, m_Slots[1], sameKindOnly);
    };
    // The newcomer needs a higher grade, and with sameKindOnly also the same base item.
    EXPECT_TRUE(wears(LeatherArmor, LeatherArmor_Green, true));
    EXPECT_FALSE(wears(LeatherArmor_Green, LeatherArmor, false));
    EXPECT_TRUE(wears(LeatherArmor, IronArmor_Blue, false));
    EXPECT_FALSE(wears(LeatherArmor, IronArmor_Blue, true));
    EXPECT_FALSE(wears(HeavyBag_Gray, HeavyBag_Red, false));  // what is in the bag would fall out
    EXPECT_FALSE(wears(LeatherArmor, Apple, false));
}

TEST(UnitIds, CountFromEachMatch) {
    ResetUnitIds();
    EXPECT_EQ(NextUnitId(), 20001);
    EXPECT_EQ(NextUnitId(), 20002);
    ResetFrameSlots();
    for (int i = 1; i < 31; ++i) EXPECT_EQ(NextFrameSlot(31), i);
    EXPECT_EQ(NextFrameSlot(31), 0);
    EXPECT_EQ(PositionId({1.9f, -1.9f, 2.5f}), 2);

    // The cursor is changed by each call; starting at -1 makes 0 the first result.
    int cursor = -1;
    for (int expected : {0, 1, 2, 0}) EXPECT_EQ(AdvanceCyclicIndex(cursor, 3), expected);
    EXPECT_EQ(NextCyclicIndex(5, 0), 0);
    // 0 is the player, mates lie between 0 and -20000 with both ends excluded, and reserves lie
    // below -20000.
    EXPECT_FALSE(IsMateId(0) || IsMateId(-20000) || IsReserveId(-20000));
    EXPECT_TRUE(IsMateId(-19999) && IsPlayerOrMateId(0) && IsReserveId(-20001));
}

}  // namespace
}  // namespace brakken
