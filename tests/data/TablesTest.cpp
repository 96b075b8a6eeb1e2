/*
 * Checks the tables held by the StaticInfo singleton, the pick lists made from weights, the save
 * records and the curves. The fill functions write into the singleton and the tests then look up
 * records by type. The fixture empties it with Init before and after each test, so records do not
 * leak from one to the next. Save records are checked by a round trip through JSON.
 */
#include "engine/text/Json.h"
#include "game/tables/data/ArmyTable.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/PropTable.h"
#include "game/tables/data/SaveRecords.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/Vector3Curve.h"

#include <algorithm>

#include <gtest/gtest.h>

namespace brakken {
namespace {

class Tables : public testing::Test {
protected:
    void SetUp() override { m_Info.Init(); }
    void TearDown() override { m_Info.Init(); }
    StaticInfo& m_Info = StaticInfo::Instance();
};

TEST_F(Tables, KnowTheirRecords) {
    auto& vehicles = m_Info.m_pVehicleInitialData;
    const VehicleData& tank = vehicles.Add(VehicleType::Tank, {VehicleType::Tank, "tank"});
    EXPECT_EQ(vehicles.Find(VehicleType::Tank), &tank);
    // Find reports a missing record with null, while the index operator throws.
    EXPECT_EQ(vehicles.Find(VehicleType::Helicopter), nullptr);
    EXPECT_THROW(vehicles[VehicleType::Helicopter], std::out_of_range);
    EXPECT_THROW(vehicles.Add(VehicleType::Tank, {}), std::logic_error);
    EXPECT_EQ(m_Info.m_pMagicInitialData.Find(kNoMagic), nullptr);
    // Init empties the table but leaves the object in place, so vehicles stays usable; tank must
    // not be read from here on.
    m_Info.Init();
    EXPECT_EQ(vehicles.Find(VehicleType::Tank), nullptr);
}

TEST(Weights, BecomePickLists) {
    using enum ECharacterType;
    std::vector<ECharacterType> types;
    // Weights are rounded up to a number of entries: 0.5 gives one, 1.25 gives two, and 0 or less
    // gives none.
    Expand({{Hero0, 0.5f, {}}, {Hero1, 1.25f, {}}, {Hero2, 0, {}}, {Hero3, -1, {}}}, types);
    EXPECT_EQ(types, (std::vector{Hero0, Hero1, Hero1}));

    // The word overrides the type beside it, and its case matters: "Tank" is found, while "tank"
    // ends as None even next to Helicopter.
    std::vector<VehicleWeight> authored{{VehicleType::None, 2, "Tank"}, {VehicleType::Helicopter, 2, "tank"}};
    std::vector<VehicleType> vehicles;
    ParseAndExpand(authored, vehicles);
    EXPECT_EQ(vehicles, (std::vector{VehicleType::Tank, VehicleType::None}));

    // None is not handed out, so the result can be shorter than the count asked for.
    EXPECT_TRUE(RandomPick({None}, 5).empty());
    EXPECT_TRUE(RandomPick({}, 5).empty());
    EXPECT_EQ(RandomPick({Hero4}, 5), std::vector(5, Hero4));
}

TEST_F(Tables, ArmiesGrowWithTheirLevel) {
    FillArmyTable();
    const auto& armies = m_Info.m_pArmyInitialData;
    EXPECT_EQ(armies.size(), 356u);

    using enum ECharacterType;
    const std::pair<ArmyType, ECharacterType> mainTroops[] = {
        {ArmyType::EnglandLevel3, EnglandKnight},           {ArmyType::EnglandLevel8, EnglandCrossbowman},
        {ArmyType::EnglandLevel9, EnglandKnight_Green},     {ArmyType::EnglandLevel26, EnglandCrossbowman_Purple},
        {ArmyType::GermanyLevel70, GermanySpearman_Purple}, {ArmyType::VikingLevel27, VikingKnight}};
    for (const auto& [army, troop] : mainTroops) {
        // The first weight belongs to the main troop. Its grade does not follow from the level
        // alone: England has Green knights at level 9, the Vikings still plain ones at 27.
        EXPECT_EQ(armies[army].m_pCharacterWeightList[0].m_eCharacterType, troop) << EnumName(army);
    }

    const auto countOf = [](const ArmyComposition& army, ECharacterType type) {
        return std::count(army.m_pCharacterTypeList.begin(), army.m_pCharacterTypeList.end(), type);
    };
    const ArmyComposition& weakest = armies[ArmyType::FranceLevel2];
    // The list is there to draw from and does not name every soldier: a count of 30 goes with 7
    // entries.
    EXPECT_EQ(weakest.m_ustCharacterCount, 30);
    EXPECT_EQ(weakest.m_pCharacterTypeList.size(), 7u);
    const ArmyComposition& strongest = armies[ArmyType::GermanyLevel70];
    EXPECT_EQ(strongest.m_pCharacterTypeList.size(), 25u);
    EXPECT_EQ(countOf(strongest, GermanyBowKnight), 8);
    EXPECT_EQ(countOf(strongest, None), 1);

    for (const ArmyComposition& army : armies) {
        EXPECT_EQ(army.m_ustItemCount, 1);
        // Armies with a character count of 0 carry the longer item list.
        EXPECT_EQ(army.m_pItemTypeList.size(), army.m_ustCharacterCount ? 18u : 35u);
    }
    EXPECT_TRUE(armies[ArmyType::GolemRockRune].m_pCharacterTypeList.empty());
    EXPECT_EQ(armies[ArmyType::GolemRockRune].m_pItemTypeList[0], EItemType::DemonSword_Gray);
}

TEST_F(Tables, PropsReactByKind) {
    FillPropTable();
    const auto& props = m_Info.m_pPropInitialData;
    EXPECT_EQ(props.Find(EPropType::None), nullptr);
    EXPECT_EQ(props.Find(EPropType::End), nullptr);
    // None is the first value and End the last, and neither has a record, hence the bounds.
    for (int i = 1; i < kPropTypeCount - 1; ++i) EXPECT_TRUE(props.Find(static_cast<EPropType>(i))) << i;

    // Compares addresses: both types share one record.
    EXPECT_EQ(&props[EPropType::Lamp_01A_LOD2], &props[EPropType::Gravestone_1A3]);
    EXPECT_EQ(props[EPropType::BridgeVillage_Pottery_1A2].m_eInteractType, EPropInteractType::Pushable);
    EXPECT_LT(props[EPropType::BridgeVillage_Pottery_1A2].m_fInteractTime, 0);
    EXPECT_EQ(props[EPropType::TavernCenter_Pumpkin_Group_1A2].m_pItemTypeList, std::vector{EItemType::Pumpkin});
    EXPECT_EQ(props[EPropType::Tree3].m_fMaxHealth, 200);
    EXPECT_EQ(props[EPropType::Tree3].m_pItemTypeList, (std::vector{EItemType::None, EItemType::Wood}));
    EXPECT_EQ(props[EPropType::KryptonQuarry].m_pItemTypeList, std::vector{EItemType::KryptonMineral});
}

TEST_F(Tables, NewTownsDrawTheirGarrison) {
    // With a single type to draw from, the random garrison is predictable. The army must be in the
    // table before TownPersist is built.
    m_Info.m_pArmyInitialData.Add(ArmyType::EnglandLevel0, {}).m_pCharacterTypeList = {ECharacterType::Hero1};
    TownInitial town;
    town.m_eArmyType = ArmyType::EnglandLevel0;
    town.m_eTeam = Team::TeamB;
    town.m_iPopulation = 599;
    const TownPersist state(town);
    // One fighter for each full hundred people: 599 gives 5, not 6.
    EXPECT_EQ(state.FlLi, std::vector(5, ECharacterType::Hero1));
    EXPECT_EQ(state.Tm, Team::TeamB);
    EXPECT_EQ(state.Pop, 599);
}

TEST(SaveRecords, KeepWhatIsStored) {
    PersistDataList data;
    auto player = std::make_shared<CharacterPersist>();
    player->Hl = 42.5f;
    player->FlLi = {ECharacterType::EnglandKnight};
    player->m_pBackPackDataList.emplace_back(EItemType::Apple, 3);
    data.m_pCharacterPersistList.push_back(player);
    data.m_pCountryPersistDict[Team::TeamB].SetAtWar(Team::TeamG, true);
    data.m_pTownPersistDict[17].m_fMight = 9;

    const auto copy = FromJson<PersistDataList>(ToJson(data));
    EXPECT_EQ(copy.m_pCharacterPersistList[0]->Hl, 42.5f);
    EXPECT_EQ(copy.m_pCharacterPersistList[0]->FlLi, player->FlLi);
    EXPECT_EQ(copy.m_pCharacterPersistList[0]->m_pBackPackDataList[0].m_iCount, 3);
    EXPECT_TRUE(copy.m_pCountryPersistDict.at(Team::TeamB).IsAtWar(Team::TeamG));
    EXPECT_FALSE(copy.m_pCountryPersistDict.at(Team::TeamB).IsAtWar(Team::TeamB));
    // m_fMight does not survive the save, so the 9 set above comes back as 0.
    EXPECT_EQ(copy.m_pTownPersistDict.at(17).m_fMight, 0);

    // Enums are stored as numbers, and the slot index is left out.
    EXPECT_EQ(ToJson(StackItem(EItemType::Apple, 3)), R"({"m_eItemType":)" +
                                                          std::to_string(static_cast<int>(EItemType::Apple)) +
                                                          R"(,"m_iCount":3,"m_iEndure":0,"m_bEquip":false})");
}

TEST(Vector3Curve, MovesAlongItsAxesOnly) {
    Vector3Curve curve;
    curve.x.m_pKeys = {{0, 1}, {5, 1}};
    curve.z.m_pKeys = {{0, 2}, {1, 2}};
    EXPECT_EQ(curve.Evaluate(0.5f), Vec3(0, 0, 2));
    // The axis that ends last decides: x has its last key at 5, z at 1. Without any keys the
    // duration is 0.
    EXPECT_EQ(LongestDuration(curve), 5);
    EXPECT_EQ(LongestDuration({}), 0);
}

}  // namespace
}  // namespace brakken
