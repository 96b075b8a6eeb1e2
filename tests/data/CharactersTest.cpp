/*
 * Fills the skill and character tables once and compares chosen records with expected numbers,
 * names, equipment, wares and talks. Most tests only read the shared records. The talk test also
 * sets the global talk conditions, whose answers decide which option of a character's list opens,
 * and these are cleared after each test. Several tests pick records from the ends of a sequence,
 * where a shift anywhere before them would show.
 */
#include "game/tables/catalogs/Characters.h"
#include "game/tables/catalogs/WorldCatalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/TalkConditions.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

using A = ArmyType;
using C = ECharacterType;
using I = EItemType;
using M = MagicType;
using Q = EQuestType;
using R = CharacterInitial;

// The records are shared by all tests of the suite, while talk conditions are set up per test.
// Hence the two levels of clean-up: TearDownTestSuite resets the tables, TearDown the conditions.
class Characters : public testing::Test {
protected:
    static void SetUpTestSuite() {
        // FillCharacterCatalog throws when the table is already filled, so Init has to empty what
        // an earlier suite may have left. Skills are filled before characters because hero
        // descriptions repeat the skill texts.
        StaticInfo::Instance().Init();
        FillMagicCatalog();
        FillCharacterCatalog();
    }
    static void TearDownTestSuite() { StaticInfo::Instance().Init(); }
    // The conditions live in a global registry; left in place, the answers given by one test would
    // open other talks in the next.
    void TearDown() override { TalkConditions() = {}; }

    // The talk that opens, empty when the character has nothing to say.
    std::string TalkOf(C type) const {
        // Options are tried in list order and the first one that has no condition, or whose
        // condition holds, wins. An option without a condition therefore hides all that come after
        // it. A null list and a list with no open option both give an empty string.
        const auto& talks = m_records[type].m_pTalkList;
        if (!talks) return {};
        for (const auto& option : *talks) {
            if (!option->m_pCondition.IsSet() || option->m_pCondition.Invoke()) return option->m_sTalkName;
        }
        return {};
    }

    const decltype(StaticInfo::m_pCharacterInitialData)& m_records = StaticInfo::Instance().m_pCharacterInitialData;
};

TEST_F(Characters, EveryTypeHasOneRecord) {
    EXPECT_EQ(m_records.size(), 680);
    // The enum is walked by number, so the types from Horse up to End must follow one another
    // without gaps.
    for (C type = C::Horse; type < C::End; type = static_cast<C>(static_cast<int>(type) + 1)) {
        EXPECT_EQ(m_records[type].m_eCharacterType, type);
        // The model a character borrows must be a character with a record of its own.
        EXPECT_TRUE(m_records.Find(m_records[type].m_eAssetCharacterType)) << EnumName(type);
    }
    // Indexing throws for a type without a record, where Find gives a result that can be tested.
    EXPECT_THROW(m_records[C::None], std::out_of_range);
    EXPECT_THROW(m_records[C::End], std::out_of_range);
    // The tests that follow read these same tables, so a refused second fill must leave the
    // records as they are.
    EXPECT_THROW(FillCharacterCatalog(), std::logic_error);
}

TEST_F(Characters, Values) {
    struct Case {
        C type;
        // A pointer to a float member lets one table of cases check different fields with a single
        // comparison.
        float R::*member;
        float value;
    };
    for (const Case& c : {
             Case{C::Barbarian0, &R::m_fStamina, 8},
             {C::Barbarian0, &R::m_fCaptureRate, 0.5f},
             {C::MedievalMonk, &R::m_fMana, 200},
             {C::WeaponDealer7, &R::m_fMana, 100},
             {C::NoneDuke0, &R::m_fStamina, 423},
             {C::NoneDuke0, &R::m_fSpeed, 1.75f},
             {C::EnglandKing0, &R::m_fHealth, 1240},
             {C::GermanyKing4, &R::m_fHealth, 1320},
             {C::EnglandKnight3, &R::m_fMana, 110},
             {C::Hero28, &R::m_fAgility, 1.1535f},
             {C::EnglandKnight, &R::m_fHealth, 66},
             {C::EnglandKnight_Purple, &R::m_fMight, 60},
             {C::GermanySwordman_Green, &R::m_fHealth, 133},
             {C::GermanySwordman_Purple, &R::m_fHealth, 243},
             {C::GermanySwordman_Purple, &R::m_fSpeed, 2.5f},
             {C::FranceKnight, &R::m_fSpeed, 2.5f},
             {C::FranceKnight_Green, &R::m_fSpeed, 1.5f},
             {C::VikingArcher, &R::m_fSelfHeal, 3},
             {C::VikingArcher_Gray, &R::m_fSelfHeal, 0},
             {C::HorseBlack_Gray, &R::m_fHealth, 240},
             {C::HorseGray_Yellow, &R::m_fAttack, 75},
             {C::HorseGrizzle_Yellow, &R::m_fAngleSpeed, 192},
             {C::HorsePalomino, &R::m_fSpeed, 7.5f},
             {C::HorseWhite_Red, &R::m_fHealth, 250},
             {C::HorseWhite_Yellow, &R::m_fHealth, 480},
         }) {
        EXPECT_FLOAT_EQ(m_records[c.type].*c.member, c.value) << EnumName(c.type);
    }

    struct PriceCase {
        C type;
        QualityGrade grade;
        int exp, price;
    };
    // For the four knights the price is six times the experience: 38 * 6 = 228, 60 * 6 = 360, 29 *
    // 6 = 174 and 1 * 6 = 6. The others give no experience, so their prices cannot come from that
    // rule: 8000 for Hero50, 600 for EnglandDuke1 and 0 for Horse_Yellow.
    for (const PriceCase& c : {PriceCase{C::EnglandKnight, QualityGrade::White, 38, 228},
                               {C::EnglandKnight_Purple, QualityGrade::Purple, 60, 360},
                               {C::AragonKnight, QualityGrade::White, 29, 174},
                               {C::VikingKnight_Gray, QualityGrade::Gray, 1, 6},
                               {C::Hero50, QualityGrade::None, 0, 8000},
                               {C::EnglandDuke1, QualityGrade::Red, 0, 600},
                               {C::Horse_Yellow, QualityGrade::Yellow, 0, 0}}) {
        const R& record = m_records[c.type];
        EXPECT_EQ(record.m_eGrade, c.grade) << EnumName(c.type);
        EXPECT_EQ(record.m_iExp, c.exp) << EnumName(c.type);
        EXPECT_EQ(record.m_iPrice, c.price) << EnumName(c.type);
    }
}

TEST_F(Characters, NamesAndDescriptions) {
    // The expected text is taken from the skill table, so rewording a skill does not break this
    // test. Each skill ends with a line break, the last one too, and Kitsune has two of them
    // joined in the order of her skills.
    const auto skill = [](M type) { return RecordOf(type).m_sDescription + "\n"; };
    struct Case {
        C type;
        std::string name, description;
    };
    // A grade shows in some names only: Horse_Gray has a prefix before the name of Horse, while
    // HorseBlack_Gray and HorseBlack_Yellow are called the same.
    for (const Case& c : {Case{C::EnglandKing0, "埃尔弗里克国王", ""},
                          {C::AragonKing2, "迭戈可汗", ""},
                          {C::GermanyKnight44, "费利克斯骑士", ""},
                          {C::EnglandKnight_Purple, "贵族勃艮第骑士", ""},
                          {C::VikingKnight_Gray, "维京新兵", "晋升后将成为熟练维京先锋队"},
                          {C::Horse_Gray, "虚弱的马", ""},
                          {C::Horse, "马", ""},
                          {C::HorseBlack_Gray, "蒙古马", "升级后更强壮"},
                          {C::HorseBlack_Yellow, "蒙古马", "升级后更强壮"},
                          {C::Hero50, "杰别", skill(M::HealCircle)},
                          {C::Kitsune, "大已巴娘", skill(M::EnergyShield) + skill(M::TrackHeal)}}) {
        EXPECT_EQ(m_records[c.type].m_sName, c.name) << EnumName(c.type);
        EXPECT_EQ(m_records[c.type].m_sDescription, c.description) << EnumName(c.type);
    }
}

// What lords and bandits get is dealt out in turn: the last of them are right only when all before them are.
TEST_F(Characters, LordsGetTheirTurn) {
    // One row holds all that is dealt to a character, so a single slip in the dealing shows as
    // several mismatches under the same name. Adding or removing a lord in the middle shifts the
    // rows of those behind it.
    struct Case {
        C type, model;
        A army;
        std::vector<M> skills;
        I melee, ranged, shield;
    };
    for (const Case& c : {
             Case{C::NoneDuke0, C::Barbarian7, A::VikingLevel7, {}, I::BanditKnife, I::HeavyBow, I::BanditShield},
             {C::NoneKnight2, C::Barbarian13, A::VikingLevel1, {}, I::DoomHammer, I::SmallCrossbow, I::RomanShield},
             {C::EnglandKing0,
              C::KnightPlateBlue,
              A::EnglandLevel69,
              {M::HealCircle, M::StunKnife, M::EchoStomp, M::DashMove},
              I::DoubleEdgedAx,
              I::SkeletonMageStaff,
              I::RomanSquareShield},
             {C::AragonDuke11,
              C::Barbarian0,
              A::AragonLevel0,
              {M::ThunderRolling, M::StealCoin, M::RightKick},
              I::SergeantShortSpear,
              I::GemStaff,
              I::RoyalKnightShield},
             {C::GermanyKnight44,
              C::Lord4,
              A::GermanyLevel37,
              {M::Stealth},
              I::HeavyHammer,
              I::LightBow,
              I::RoyalKnightShield},
         }) {
        const R& record = m_records[c.type];
        EXPECT_EQ(record.m_eAssetCharacterType, c.model) << EnumName(c.type);
        EXPECT_EQ(record.m_eArmyType, c.army) << EnumName(c.type);
        EXPECT_EQ(record.m_pMagicList, c.skills) << EnumName(c.type);
        EXPECT_EQ(record.m_pItemXList, (std::vector{c.melee})) << EnumName(c.type);
        // Ranged weapon and shield each take one of four places, the other three being None, while
        // the melee list has a single entry. Whole lists are compared, so their length and the
        // place of the weapon count too.
        EXPECT_EQ(record.m_pItemZList, (std::vector{c.ranged, I::None, I::None, I::None})) << EnumName(c.type);
        EXPECT_EQ(record.m_pItemVList, (std::vector{c.shield, I::None, I::None, I::None})) << EnumName(c.type);
    }
    EXPECT_EQ(m_records[C::Farmer0].m_eArmyType, A::VikingLevel1);
    EXPECT_EQ(m_records[C::Farmer5].m_eArmyType, A::EnglandLevel0);
}

TEST_F(Characters, HeroesAskForGlamour) {
    // For these two the test accepts both 3 and 4, so it does not depend on which of them the fill
    // has chosen.
    for (C type : {C::Hero0, C::Hero14}) {
        EXPECT_GE(m_records[type].m_iGlamour, 3);
        EXPECT_LE(m_records[type].m_iGlamour, 4);
    }
    // Up to Hero31 the sampled glamour equals the number in the name. At Hero32 it drops to 5 and
    // counts on from there: 32 - 27 = 5 and 50 - 27 = 23.
    for (const auto& [type, glamour] :
         {std::pair{C::Hero15, 15}, {C::Hero30, 30}, {C::Hero31, 31}, {C::Hero32, 5}, {C::Hero50, 23}}) {
        EXPECT_EQ(m_records[type].m_iGlamour, glamour) << EnumName(type);
    }
}

TEST_F(Characters, CraftsmenKnowTheirWares) {
    const auto& smith = m_records[C::Blacksmith0].m_pWorkTableItemTypeList;
    // An ASSERT, because the lines below index into the list and would read past the end of a
    // shorter one.
    ASSERT_EQ(smith.size(), 1130);
    EXPECT_EQ(std::vector(smith.begin(), smith.begin() + 6),
              (std::vector{I::HeavyBag_Gray, I::LightBag_Gray, I::AmmoArrow, I::TalentPointResetBook, I::BellCrocodile,
                           I::AssaultGreatshield}));
    // Places 199 and 200 mark the seam in the list: AssaultGreatshield without a suffix stands at
    // place 5, its green grade opens the remaining 930 places, and DemonSword_Yellow closes them
    // at 1129. An item added before the seam moves both numbers and the total.
    EXPECT_EQ(smith[199], I::KryptonBullion);
    EXPECT_EQ(smith[200], I::AssaultGreatshield_Green);
    EXPECT_EQ(smith.back(), I::DemonSword_Yellow);

    const auto& cook = m_records[C::Cooker0].m_pWorkTableItemTypeList;
    ASSERT_EQ(cook.size(), 41);
    EXPECT_EQ(cook.front(), I::Baguette);
    EXPECT_EQ(cook.back(), I::Spinach);
}

TEST_F(Characters, DealersStartWithSomeOfTheirStock) {
    // `count` is the length of the dealer's whole stock and `place` an index into it from zero, so
    // place 14 of 15 and place 5 of 6 are last entries.
    struct Case {
        C dealer;
        size_t count, place;
        I good;
        float rate;
        int maxCount;
    };
    for (const Case& c : {Case{C::WeaponDealer0, 15, 0, I::AssaultGreatshield, 0.5f, 1},
                          {C::WeaponDealer0, 15, 9, I::ThreePhaseStaff, 0.25f, 1},
                          {C::WeaponDealer0, 15, 14, I::Javelin, 0.5f, 3},
                          {C::WeaponDealer39, 12, 7, I::BellHorse, 0.5f, 1},
                          {C::FoodDealer0, 13, 0, I::BronzeBullion, 0.9f, 99},
                          {C::FoodDealer17, 8, 0, I::Amethyst, 0.8f, 10},
                          {C::FoodDealer56, 6, 5, I::PumpkinSeed, 0.9f, 30}}) {
        const ShopGoods& goods = *m_records[c.dealer].m_pShopItemDataList;
        // The size must match before goods are read by place, so a shorter stock ends the test
        // instead of reading past its end.
        ASSERT_EQ(goods.size(), c.count) << EnumName(c.dealer);
        EXPECT_EQ(goods[c.place]->m_eItemType, c.good);
        EXPECT_FLOAT_EQ(goods[c.place]->m_fRate, c.rate) << EnumName(c.good);
        EXPECT_EQ(goods[c.place]->m_iMaxCount, c.maxCount) << EnumName(c.good);
    }
    for (const R& record : m_records) {
        if (!record.m_pShopItemDataList) continue;
        for (const auto& good : *record.m_pShopItemDataList) {
            // The opening count may differ from run to run, so only its bounds are checked. At
            // least one piece is there, and the maximum is not reached unless it is 1: a maximum
            // of 99 allows 1 to 98, 3 allows 1 or 2, and 1 allows just 1.
            EXPECT_GE(good->m_iCurrentCount, 1);
            EXPECT_LE(good->m_iCurrentCount, std::max(1, good->m_iMaxCount - 1));
        }
    }
}

TEST_F(Characters, TalksDependOnTheGame) {
    struct Case {
        C type;
        std::string talk;
    };
    // The trace adds the state of the game to each failure, since the same character appears in
    // several groups with different talks.
    const auto expectTalks = [&](const char* game, std::initializer_list<Case> cases) {
        SCOPED_TRACE(game);
        for (const Case& c : cases) EXPECT_EQ(TalkOf(c.type), c.talk) << EnumName(c.type);
    };

    // No condition has been registered yet, and a talk that depends on one stays shut:
    // VillageChief is silent here but speaks below, once QuestRunning gets an answer.
    expectTalks("nothing special", {{C::Blacksmith0, "Blacksmith0"},
                                    {C::Landlord0, "Landlord0"},
                                    {C::WeaponDealer3, "Trader0"},
                                    {C::FoodDealer3, "Trader0"},
                                    {C::Priest0, "BulkRecruit"},
                                    {C::VillageChief, ""},
                                    {C::ArmyPersonnel, "DeployArmy"},
                                    {C::Caravan0, "LargeMapTalk"},
                                    {C::Farmer0, "LargeMapFarmerTalk"},
                                    {C::NoneDuke0, "LargeMapTalk"},
                                    {C::Hero20, "HeroRecruit"},
                                    {C::EnglandKnight_Gray, "NormalRecruit"},
                                    {C::Kitsune, ""}});

    // Registers a plain yes for questions that take no argument. The unary plus turns each lambda
    // into an ordinary function pointer, which is possible because it captures nothing.
    const auto yes = [](std::initializer_list<const char*> questions) {
        for (const char* question : questions)
            RegisterTalkCondition(
                question, +[] { return true; });
    };
    RegisterTalkCondition(
        "OneIn", +[](int n) { return n == 1; });
    // Answering yes for one quest only shows that the option passes its own quest on: FoodDealer3
    // must open with MainQuest9_F.
    RegisterTalkCondition(
        "QuestInList", +[](Q quest) { return quest == Q::MainQuest9; });
    RegisterTalkCondition(
        "QuestRunning", +[](Q quest) { return quest == Q::MainQuest2_1; });
    // The limit lies between two neighbours: Hero20 can still be recruited, and Hero21 answers
    // with HeroRecruitFailGlamour.
    RegisterTalkCondition(
        "IsHeroGlamourTooHigh", +[](int glamour) { return glamour > 20; });
    yes({"IsMercenaryCoolingDown", "IsAtWarWithTown", "IsTalkRoleInCombatAction", "IsTalkRoleOnPlayerTeam"});
    expectTalks("at war", {{C::Child0, "TownTalk10"},
                           {C::FoodDealer3, "MainQuest9_F"},
                           {C::VillageChief, "MainQuest2_1_A"},
                           {C::Hero20, "HeroRecruit"},
                           {C::Hero21, "HeroRecruitFailGlamour"},
                           {C::GermanyArcher_Blue, "Mercenary"},
                           {C::Priest0, "BulkFailInWar"},
                           {C::NoneDuke0, "TryToRob"},
                           {C::EnglandDuke1, "TryToCombat"},
                           {C::Farmer0, "LargeMapCaravanTalk"}});

    // The answers of the war must go first, since the first open option wins and an old yes could
    // hide a quest report.
    TalkConditions() = {};
    RegisterTalkCondition(
        "QuestIsCurrent", +[](Q quest) { return quest == Q::MainQuest13; });
    // Reports are accepted for any quest, so what opens depends on the quests in each list and
    // their order. FoodDealer3 now gives MainQuest5_F, where MainQuest9_F opened before.
    RegisterTalkCondition(
        "ReportQuest", +[](Q) { return true; });
    expectTalks("quests to report", {{C::Landlord0, "MainQuest11_F"},
                                     {C::FoodDealer3, "MainQuest5_F"},
                                     {C::Priest0, "MainQuest10_F"},
                                     {C::VillageChief, "MainQuest2_F"},
                                     {C::Hero0, "MainQuest13_F"}});
}

}  // namespace
}  // namespace brakken
