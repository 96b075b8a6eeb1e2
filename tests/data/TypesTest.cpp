/*
 * Guards the numbers and names of the game's enums and the grade rules built on them. Saves hold
 * enumerators as numbers, so samples of these are pinned, and names have to parse back to their
 * values. A grade shows in the suffix of a name, and the later tests find base items, step through
 * families, list series and sort by grade. Items and characters answer differently when a grade is
 * missing.
 */
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/PropTypes.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/TownTypes.h"

#include <map>

#include <gtest/gtest.h>

namespace brakken {
namespace {

TEST(Types, NumbersStayWhatSavesHold) {
    // New ones come last.
    EXPECT_GE(kItemTypeCount, 2477);
    EXPECT_GE(kCharacterTypeCount, 682);
    EXPECT_GE(kTownCount, 198);
    EXPECT_GE(kQuestTypeCount, 65);
    EXPECT_GE(kPropTypeCount, 66);

    // Grades of a family need not be neighbours: WoodWindow2A2 is 1756, its Yellow grade 2444.
    // Inserting an enumerator ahead of a sample shifts the sample's number and fails here.
    const std::map<EItemType, int> items{{EItemType::Bow_Gray, 30},
                                         {EItemType::AmmoArrow, 143},
                                         {EItemType::Chipotle, 277},
                                         {EItemType::BellHorse, 286},
                                         {EItemType::SmallCrossbow, 1462},
                                         {EItemType::TalentPointResetBook, 1468},
                                         {EItemType::ThreePhaseStaff, 1621},
                                         {EItemType::WoodWindow2A2, 1756},
                                         {EItemType::Wilt, 1858},
                                         {EItemType::ConveyorBelt, 1895},
                                         {EItemType::AdvancedWoodWall1A1_Green, 2050},
                                         {EItemType::WoodWindow2A2_Yellow, 2444},
                                         {EItemType::Wire, 2467},
                                         {EItemType::DemonSword, 2470}};
    for (const auto& [type, number] : items) EXPECT_EQ(static_cast<int>(type), number) << EnumName(type);

    const std::map<ECharacterType, int> characters{{ECharacterType::LostPerson, 34},
                                                   {ECharacterType::NoneKnight2, 82},
                                                   {ECharacterType::AragonDuke11, 178},
                                                   {ECharacterType::GermanyKnight44, 270},
                                                   {ECharacterType::GermanyCrossbowman_Purple, 420},
                                                   {ECharacterType::WeaponDealer39, 491},
                                                   {ECharacterType::ArmyPersonnel, 558},
                                                   {ECharacterType::Horse_Green, 594},
                                                   {ECharacterType::HorseWhite_Yellow, 633},
                                                   {ECharacterType::HorseWhiteHumanoid, 680}};
    for (const auto& [type, number] : characters) EXPECT_EQ(static_cast<int>(type), number) << EnumName(type);

    EXPECT_EQ(static_cast<int>(MagicType::HealCircle_Gray), 33);
    EXPECT_EQ(static_cast<int>(MagicType::BloodFrenzy), 545);
    EXPECT_EQ(static_cast<int>(ETown::Town179), 196);
    EXPECT_EQ(static_cast<int>(ArmyType::GermanyLevel0), 285);
    EXPECT_EQ(static_cast<int>(EQuestType::FactoryQuest26), 63);
    EXPECT_EQ(static_cast<int>(SkillVAnimation::RightKick), 32);
}

template <class E>
void ExpectNamesComeBack() {
    // E{} only selects the enum. The check compares values and not names, since two names can
    // share one number.
    for (const EnumEntry& entry : EnumEntriesOf(E{})) {
        EXPECT_EQ(ParseEnum<E>(entry.name), static_cast<E>(entry.value)) << entry.name;
    }
}

TEST(Types, NamesComeBack) {
    ExpectNamesComeBack<EItemType>();
    ExpectNamesComeBack<ECharacterType>();
    ExpectNamesComeBack<MagicType>();
    ExpectNamesComeBack<EPropType>();
    EXPECT_EQ(EnumName(EItemType::LightBag_Purple), "LightBag_Purple");
    // SkillA3 and SkillD3 are the same number, which is shown as SkillD3; parsing accepts either
    // name.
    EXPECT_EQ(EnumName(MagicType::SkillA3), "SkillD3");
    EXPECT_EQ(ParseEnum<MagicType>("SkillA3"), MagicType::SkillD3);
    EXPECT_EQ(EnumEntriesOf(SwingDirection{}).size(), 5u);  // gaps between flags have no names
}

TEST(Grades, AreReadFromNames) {
    EXPECT_EQ(GradeOfName("LightBag"), QualityGrade::White);
    EXPECT_EQ(GradeOfName("LightBag_Red"), QualityGrade::Red);
    // Two underscores mean that no suffix is read, so A_B_Red counts as ungraded and is its own
    // base. A single suffix that is no grade, as in MainQuest0_1, throws.
    EXPECT_EQ(GradeOfName("A_B_Red"), QualityGrade::White);
    EXPECT_THROW(GradeOfName("MainQuest0_1"), std::invalid_argument);
    EXPECT_EQ(BaseNameOf("LightBag_Red"), "LightBag");
    EXPECT_EQ(BaseNameOf("A_B_Red"), "A_B_Red");
    // GetBaseType drops a single suffix even when it is not a grade.
    EXPECT_EQ(GetBaseType(EQuestType::MainQuest2_1), EQuestType::MainQuest2);
    EXPECT_EQ(GetBaseType(EPropType::TavernCenter_Pottery_1A2), EPropType::TavernCenter_Pottery_1A2);
}

TEST(Grades, StepThroughFamiliesThatLieApart) {
    using enum EItemType;
    const std::vector<std::vector<EItemType>> families{
        {LightBag_Gray, LightBag, LightBag_Green, LightBag_Blue, LightBag_Purple, LightBag_Red, LightBag_Yellow},
        {Bow_Gray, Bow, Bow_Green, Bow_Blue, Bow_Purple, Bow_Red, Bow_Yellow},
        {Log1A1_Gray, Log1A1, Log1A1_Green, Log1A1_Blue, Log1A1_Purple, Log1A1_Red, Log1A1_Yellow}};
    for (const auto& family : families) {
        // Levels count from 0 for Gray but QualityGrade from 1, hence level + 1 below. The base
        // item is the White one at level 1.
        for (size_t level = 0; level < family.size(); ++level) {
            const EItemType type = family[level];
            EXPECT_EQ(GetBaseType(type), family[1]);
            EXPECT_EQ(GradeOf(type), static_cast<QualityGrade>(level + 1));
            EXPECT_EQ(ItemOfLevel(family[1], static_cast<int>(level)), type);
            // WithGrade can start from another grade, here the Red one, while ItemOfLevel wants
            // the base item.
            EXPECT_EQ(WithGrade(family[5], static_cast<QualityGrade>(level + 1)), type);
            // Yellow has nothing above it and Gray nothing below, so each returns itself. The test
            // for 0 on the next line keeps the unsigned level from wrapping.
            EXPECT_EQ(HigherGradeItem(type), family[std::min<size_t>(level + 1, 6)]);
            EXPECT_EQ(LowerGradeItem(type), family[level == 0 ? 0 : level - 1]);
        }
    }
    EXPECT_EQ(MagicOfLevel(MagicType::HealCircle, 3), MagicType::HealCircle_Blue);
    EXPECT_EQ(GetBaseType(MagicType::None), MagicType::None);
}

TEST(Grades, MissingOnesFailForItemsOnly) {
    // Violet has no graded relatives, so a step up or down fails. Level 1 is still Violet itself,
    // and WithGrade returns it unchanged.
    EXPECT_THROW(LowerGradeItem(EItemType::Violet), std::invalid_argument);
    EXPECT_THROW(HigherGradeItem(EItemType::Violet), std::invalid_argument);
    // Bow_Green is not a base item, and levels end at 6.
    EXPECT_THROW(ItemOfLevel(EItemType::Bow_Green, 2), std::invalid_argument);
    EXPECT_THROW(ItemOfLevel(EItemType::Bow, 7), std::invalid_argument);
    EXPECT_EQ(ItemOfLevel(EItemType::Violet, 1), EItemType::Violet);
    EXPECT_EQ(WithGrade(EItemType::Violet, QualityGrade::Red), EItemType::Violet);

    using enum ECharacterType;
    EXPECT_EQ(HigherGradeCharacter(EnglandKnight_Gray), EnglandKnight);
    EXPECT_EQ(HigherGradeCharacter(EnglandKnight), EnglandKnight_Green);
    // Characters stay as they are when there is no next grade, and promotion ends at Purple.
    EXPECT_EQ(HigherGradeCharacter(EnglandKnight_Purple), EnglandKnight_Purple);
    EXPECT_EQ(HigherGradeCharacter(Horse_Purple), Horse_Purple);  // Red horses are not reached by promotion
    EXPECT_EQ(LowerGradeCharacter(Horse), Horse_Gray);
    EXPECT_EQ(LowerGradeCharacter(Hero3), Hero3);
    EXPECT_EQ(HigherGradeCharacter(Hero3), Hero3);
}

TEST(Grades, Series) {
    using enum EItemType;
    std::vector<EItemType> list;
    // The range is half open: levels 2 and 3 are added, 4 is not. New items go to the end of the
    // list, an empty range adds nothing, and 6 to 10 stops after Yellow.
    AddGradeSeries(list, Bow, 2, 4);
    EXPECT_EQ(list, (std::vector{Bow_Green, Bow_Blue}));
    AddGradeSeries(list, Bow, 0, 0);
    AddGradeSeries(list, Bow, 6, 10);
    EXPECT_EQ(list, (std::vector{Bow_Green, Bow_Blue, Bow_Yellow}));

    std::vector<EItemType> mixed{Bow_Blue, Violet, Axe_Gray, Axe_Blue};
    // Equal grades keep their order, so Bow_Blue stays ahead of Axe_Blue. Violet sorts as White.
    SortByGrade(mixed);
    EXPECT_EQ(mixed, (std::vector{Axe_Gray, Violet, Bow_Blue, Axe_Blue}));
}

TEST(Grades, WhatComesWithThem) {
    // 12 * 6000 = 72000, and 72000 - 65536 = 6464.
    EXPECT_EQ(GradeMultiple(QualityGrade::Yellow, 6000), 6464);  // kept to 16 bits
    EXPECT_EQ(GradeMultiple(QualityGrade::Gray, 5), 5);
    EXPECT_EQ(GradeMultiple(QualityGrade::Blue, 5), 30);
    EXPECT_EQ(BullionForGrade(EItemType::Bow), EItemType::IronBullion);
    EXPECT_EQ(BullionForGrade(EItemType::Bow_Yellow), EItemType::KryptonBullion);
    EXPECT_EQ(QualityGradeName("弓", 0), "粗糙的弓");
    // For a level outside the range a quality name gets no prefix, but a rank name still receives
    // one.
    EXPECT_EQ(QualityGradeName("弓", 9), "弓");
    EXPECT_EQ(RankGradeName("骑士", 9), "熟练骑士");
    EXPECT_EQ(PhysiqueGradeName("马", 6), "神之马");
}

}  // namespace
}  // namespace brakken
