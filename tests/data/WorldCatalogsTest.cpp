/*
 * Checks the filled catalogs of skills, towns and vehicles against chosen records. The three fill
 * functions run once for the whole suite, and the tests read the shared tables through a const
 * reference, so they do not disturb one another. Init empties the singleton before the filling,
 * because other suites write to it too, and once more at the end. The expected values stand in
 * small tables that a loop compares with the records.
 */
#include "game/tables/catalogs/WorldCatalogs.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

class WorldCatalogs : public testing::Test {
protected:
    static void SetUpTestSuite() {
        StaticInfo::Instance().Init();
        FillMagicCatalog();
        FillVehicleCatalog();
        FillTownCatalog();
    }
    static void TearDownTestSuite() { StaticInfo::Instance().Init(); }

    const StaticInfo& m_info = StaticInfo::Instance();
};

TEST_F(WorldCatalogs, SkillsScaleWithTheirGrade) {
    const auto& skills = m_info.m_pMagicInitialData;
    struct Case {
        MagicType skill;
        // A pointer to member lets one loop compare different fields.
        float Magic::*member;
        float value;
    };
    // The cooldown of StunKnife falls by 0.25 squared for each level above White: 27 * (1 - 5 *
    // 0.0625) = 18.5625 for Yellow. Gray lies one step below and gets 27 * 1.0625 = 28.6875.
    for (const Case& c : {Case{MagicType::StunKnife_Gray, &Magic::m_fCD, 28.6875f},
                          {MagicType::StunKnife, &Magic::m_fCD, 27},
                          {MagicType::StunKnife_Yellow, &Magic::m_fCD, 18.5625f},
                          {MagicType::HealCircle_Gray, &Magic::m_fHeal, 2.4f},
                          {MagicType::HealCircle_Yellow, &Magic::m_fHeal, 7.2f},
                          {MagicType::HealCircle_Yellow, &Magic::m_fCD, 45},
                          {MagicType::EchoStomp_Yellow, &Magic::m_fAttack, 112.5f},
                          {MagicType::FasterAttack_Green, &Magic::m_fAttack, 1.313f},
                          {MagicType::FasterAttack, &Magic::m_fCD, INFINITY}}) {
        EXPECT_FLOAT_EQ(skills[c.skill].*c.member, c.value) << EnumName(c.skill);
    }
    const auto unitCaps = [&](MagicType gray) {
        std::vector<int> caps;
        for (int i = 0; i < 7; ++i) {
            // Steps by number, which only works where the seven grades follow one another from
            // Gray.
            caps.push_back(skills[static_cast<MagicType>(static_cast<int>(gray) + i)].m_iMaxUnitCount);
        }
        return caps;
    };
    EXPECT_EQ(unitCaps(MagicType::SummonChupacabra_Gray), (std::vector{8, 10, 12, 14, 16, 18, 20}));
    // The cap equals the level, except that Gray has 1 and not 0. For Chupacabra it is 8 + 2 *
    // level.
    EXPECT_EQ(unitCaps(MagicType::SummonRoshi_Gray), (std::vector{1, 1, 2, 3, 4, 5, 6}));
    EXPECT_EQ(unitCaps(MagicType::Jet_Gray), std::vector(7, 0));
}

TEST_F(WorldCatalogs, SkillsShowTheirTexts) {
    struct Case {
        MagicType skill;
        std::string name, description;
    };
    // JumpLeft has a record all the same, with both texts empty.
    for (const Case& c : {Case{MagicType::DashMove_Yellow, "俯身突进", "俯身突进：迅速向前突进"},
                          {MagicType::SummonRoshi, "召唤罗士", "罗士：石头做成的战士，无比坚硬"},
                          {MagicType::DeathSpin, "俯身突进", "沉默：沉默附近的对手20秒"},
                          {MagicType::JumpLeft, "", ""}}) {
        EXPECT_EQ(m_info.m_pMagicInitialData[c.skill].m_sName, c.name);
        EXPECT_EQ(m_info.m_pMagicInitialData[c.skill].m_sDescription, c.description);
    }
}

TEST_F(WorldCatalogs, CastsMoveTheCaster) {
    const auto& skills = m_info.m_pMagicInitialData;
    // Not every skill has a complex parameter: the one of Jet is null, so test the pointer before
    // using it.
    EXPECT_EQ(skills[MagicType::Jet].m_pComplexParam, nullptr);
    EXPECT_FLOAT_EQ(skills[MagicType::Pounce_Gray].m_pComplexParam->m_fAttackRate, 3);
    EXPECT_FLOAT_EQ(skills[MagicType::Pounce_Yellow].m_pComplexParam->m_fAttackRate, 9);
    std::vector<float> delays;
    for (const ForceParam& push : skills[MagicType::KangarooJump_Red].m_pComplexParam->m_pForceParamList) {
        delays.push_back(push.m_fDelay);
    }
    // The pushes are not sorted by delay, and their order is part of the check.
    EXPECT_EQ(delays, (std::vector{0.1f, 0.5f, 1.1f, 0.5f, 1.1f, 0.5f}));
}

TEST_F(WorldCatalogs, TownsTakeTheirValuesInTurn) {
    EXPECT_EQ(m_info.m_pTownInitialData.size(), 180);
    // This enumerator exists but has no record.
    EXPECT_EQ(m_info.m_pTownInitialData.Find(ETown::TownCommn), nullptr);
    struct Case {
        ETown town;
        std::string name;
        Team team;
        ArmyType army;
        int population;
    };
    // Army levels start again with each country: Town39 has EnglandLevel39, Town40 has
    // FranceLevel0. Populations can recur, as Town0 and Town116 show.
    for (const Case& c : {Case{ETown::Town0, "阿尔德里奇", Team::TeamB, ArmyType::EnglandLevel0, 41540},
                          {ETown::Town39, "彼得伯勒", Team::TeamB, ArmyType::EnglandLevel39, 19124},
                          {ETown::Town40, "亚眠", Team::TeamC, ArmyType::FranceLevel0, 15475},
                          {ETown::Town105, "博尔哈", Team::TeamD, ArmyType::AragonLevel25, 26094},
                          {ETown::Town116, "阿格纳菲特", Team::TeamE, ArmyType::VikingLevel10, 41540},
                          {ETown::Town179, "开姆尼斯", Team::TeamF, ArmyType::GermanyLevel38, 37196}}) {
        const TownInitial& town = m_info.m_pTownInitialData[c.town];
        EXPECT_EQ(town.m_sName, c.name);
        EXPECT_EQ(town.m_eTeam, c.team);
        EXPECT_EQ(town.m_eArmyType, c.army);
        EXPECT_EQ(town.m_iPopulation, c.population);
    }

    struct Rate {
        ETown town;
        EItemType type;
        float rate;
    };
    for (const Rate& c : {Rate{ETown::Town0, EItemType::BronzeBullion, 0.388964f},
                          {ETown::Town0, EItemType::Chipotle, 0.6693769f},
                          {ETown::Town3, EItemType::SunFlower, 0.1396416f},
                          {ETown::Town3, EItemType::Tulipa, 0.388964f},
                          {ETown::Town179, EItemType::Chipotle, 1.783513f},
                          {ETown::Town179, EItemType::Salad, 0}}) {
        // Find gives the rate itself here, not a pointer as it does for the tables. EXPECT_EQ
        // wants the exact float, so the expected rates need all their digits.
        EXPECT_EQ(m_info.m_pTownInitialData[c.town].m_pSaleRateDict.Find(c.type), c.rate) << EnumName(c.type);
    }
    EXPECT_EQ(m_info.m_pTownInitialData[ETown::Town179].m_pSaleRateDict.Count(), 133);
}

TEST_F(WorldCatalogs, VehiclesHaveRecords) {
    EXPECT_EQ(m_info.m_pVehicleInitialData.size(), 2);
    EXPECT_EQ(m_info.m_pVehicleInitialData[VehicleType::Tank].m_fHealth, 900);
    EXPECT_EQ(m_info.m_pVehicleInitialData[VehicleType::Helicopter].m_sName, "直升飞机");
}

}  // namespace
}  // namespace brakken
