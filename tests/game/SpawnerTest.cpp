// When spawners produce, what, and when they are gone.
#include "engine/physics/Surface.h"
#include "engine/render/Rendering.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/match/CharacterGenerator.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/tables/data/CharacterList.h"
#include "game/world/rounds/Register.h"
#include "game/world/rounds/Round.h"
#include "tests/game/CharacterScene.h"

using namespace brakken;

namespace {

class SpawnerTest : public MatchScene {
protected:
    void SetUp() override {
        MatchScene::SetUp();
        RegisterMatchComponents();
        Game().m_iSceneNumberName = 155;
        World::Create("Match")->AddComponent<Round>()->SetEnabled(false);
        World::RunFrame(0);
    }
    // Builds a spawner from the given fields, with equal weights for the types named between
    // spaces. The place is the same in each call, so all these spawners share one id; the tests of
    // Singleton and of remembered kills rely on that.
    static Object* Make(const std::string& fields, const std::string& types = "SwordmanA") {
        std::string weights;
        for (const std::string_view type : SplitBy(types, " ")) {
            weights += "{Type: " + std::string(type) + ", Weight: 1}, ";
        }
        const std::string yaml = "name: Spawner\nposition: [10.7, -0.5, -3.9]\nCharacterGenerator: {Characters: [" +
                                 weights + "], " + fields + "}";
        return SceneFiles::Build(Value::Parse(yaml, "test"), nullptr, false).front();
    }
    // Turns seconds into frames at 60 a second. The added half rounds to the nearest frame, so 0.9
    // s gives 54 even if the product falls just short.
    static void Run(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5f); ++i) World::RunFrame(0);
    }
    static size_t Alive() { return Match::Instance()->m_pAllCharacterDict[Team::None].size(); }
};

TEST_F(SpawnerTest, TheNextOneWaitsForTheLast) {
    Unit* spawner = Make("FirstGenerateTime: 1, MimGenerateTime: 2, MaxGenerateTime: 2")->GetComponent<Unit>();
    // The id is the sum of the coordinates, each cut towards zero: 10.7 gives 10, -0.5 gives 0 and
    // -3.9 gives -3, in all 7.
    EXPECT_EQ(spawner->m_iId, 10 + 0 - 3);
    Run(0.9f);
    EXPECT_EQ(Alive(), 0u);
    // At 5.9 s the pause of 2 s has long passed, but the first character still belongs to the
    // spawner and holds up the next. The pause starts when he leaves: nobody after 1.9 s, the
    // second by 2.2 s.
    Run(5);
    ASSERT_EQ(Alive(), 1u);
    LeaveGenerator(*Match::Instance()->m_pAllCharacterDict[Team::None][0]);
    Run(1.9f);
    EXPECT_EQ(Alive(), 1u);
    Run(0.3f);
    EXPECT_EQ(Alive(), 2u);
}

// With two types and a count of three, the order wraps around to the first type. No time between
// them and no waiting lets all three come within the second.
TEST_F(SpawnerTest, TypesTakeTurnsUpToACount) {
    Make("OrderedArrange: true, WaitBeforeCollected: false, MaxGenerateTime: 0, MaxGenerateCount: 3",
         "SwordmanA Horse");
    Run(1);
    ASSERT_EQ(Alive(), 3u);
    const auto& characters = Match::Instance()->m_pAllCharacterDict[Team::None];
    EXPECT_EQ(characters[0]->m_eCharacterType, ECharacterType::SwordmanA);
    EXPECT_EQ(characters[1]->m_eCharacterType, ECharacterType::Horse);
    EXPECT_EQ(characters[2]->m_eCharacterType, ECharacterType::SwordmanA);
}

TEST_F(SpawnerTest, ASingletonComesOnceAMatch) {
    for (int i = 0; i < 2; ++i) Make("Singleton: true, WaitBeforeCollected: false, MaxGenerateTime: 0");
    Run(0.5f);
    EXPECT_EQ(Alive(), 1u);
}

// On the map, where spawners hang at one height, nobody would find him below the ground.
TEST_F(SpawnerTest, WhoeverAppearsOnTheMapStandsOnItsGround) {
    Game().m_iSceneNumberName = 3;
    // The ground is flat at 1.5 while the spawner hangs at -0.5, so the height can only have come
    // from the ground.
    Rendering::SetGround(HeightGrid::Make({-20, -20}, {40, 40}, 1, [](float, float) { return 1.5f; }));
    Make("MaxGenerateTime: 0");
    Run(0.5f);
    // The ground is shared by the whole program and is taken away before the assertion, which
    // could end the test early.
    Rendering::SetGround(nullptr);
    ASSERT_EQ(Alive(), 1u);
    EXPECT_FLOAT_EQ(Match::Instance()->m_pAllCharacterDict[Team::None][0]->LocalPosCache().y, 1.5f);
}

class VehicleSpawnerTest : public CharacterScene {};

TEST_F(VehicleSpawnerTest, VehiclesComeReadyToDrive) {
    SceneFiles::Build(Value::Parse("VehicleGenerator: {Vehicles: [{Type: Tank, Weight: 1}]}", "test"), nullptr, false);
    Run(30);
    const std::vector<Vehicle*> vehicles = World::FindAll<Vehicle>();
    ASSERT_EQ(vehicles.size(), 1u);  // the next waits until it is gone
    EXPECT_GT(vehicles[0]->m_iId, 20000);
    EXPECT_EQ(vehicles[0]->m_pCurrentData.m_fHealth, 900);
    EXPECT_TRUE(vehicles[0]->IsUsable());
}

TEST_F(SpawnerTest, WhatWasKilledForGoodStaysAway) {
    const auto* first = Make("Condition: KillWriteToPrefs")->GetComponent<CharacterGenerator>();
    // The key is made from the first spawner, yet it stops the second, as both have the same id.
    // Condition None doesn't look at what was stored.
    Preferences::SetBool(first->PrefsKey('C'), true);  // as its dying character does
    EXPECT_FALSE(Make("Condition: KillWriteToPrefs")->IsAlive());
    EXPECT_TRUE(Make("Condition: None")->IsAlive());

    // The entry is the time until which the id stays away, here 1 s ahead. After 1.1 s a new
    // spawner of that id remains.
    Game().m_pGenerateIdTimeDict[first->m_iId] = FrameTime::m_fTime + 1;
    EXPECT_FALSE(Make("Condition: Kill")->IsAlive());
    Run(1.1f);
    EXPECT_TRUE(Make("Condition: Kill")->IsAlive());
}

TEST_F(SpawnerTest, NobodyIsBornInABattle) {
    Game().m_bCombat = true;
    Make("WaitBeforeCollected: false, MaxGenerateTime: 0");
    Run(0.5f);
    EXPECT_EQ(Alive(), 0u);
}

TEST_F(SpawnerTest, AtTheEndOfItsTimeItTakesBackWhoIsUnseen) {
    Object* spawner = Make("MaxDestoryTime: 1, WaitBeforeCollected: false, MaxGenerateTime: 0, MaxGenerateCount: 3");
    Run(0.5f);
    ASSERT_EQ(Alive(), 3u);
    // One visible character is enough to keep the spawner beyond its 1 s, here until 1.5 s. Once
    // he is unseen too, it is gone within 0.1 s.
    Match::Instance()->m_pAllCharacterDict[Team::None][1]->m_bIsVisable = true;
    Run(1);
    EXPECT_TRUE(spawner->IsAlive());
    Match::Instance()->m_pAllCharacterDict[Team::None][1]->m_bIsVisable = false;
    Run(0.1f);
    EXPECT_FALSE(spawner->IsAlive());
}

}  // namespace
