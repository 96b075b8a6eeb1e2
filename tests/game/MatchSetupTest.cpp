// Who is in a match when it begins, and where.
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/tables/data/CharacterList.h"
#include "game/world/rounds/Round.h"
#include "tests/game/MatchScene.h"

using namespace brakken;

namespace {

// Checks who takes part when a match begins and which places they get, for custom battles, for a
// visit with mates and for sieges. Each test prepares the game manager or the save, lets one frame
// run, and reads the lists of the teams. The recruits keep the position they were created with, so
// SideOf and the coordinates tell which points were used.
class MatchSetupTest : public MatchScene {
protected:
    static const std::vector<Character*>& Of(Team team) { return Match::Instance()->m_pAllCharacterDict[team]; }
    // Undoes the layout of Begin: the points of team n stand at x = 100 n, so 200 gives 2.
    static int SideOf(const Character& character) { return static_cast<int>(character.QuietPosCache().x / 100); }
};

TEST_F(MatchSetupTest, ACustomBattleFillsBothSides) {
    Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
    Game().m_iSceneNumberName = 158;
    Game().m_eLevelSelectTeamBCharacterType = ECharacterType::VikingSwordman;
    Begin();
    ASSERT_EQ(Of(Team::TeamA).size(), 50u);
    ASSERT_EQ(Of(Team::TeamB).size(), 50u);
    // The player comes first in his team, and the fighters made up for the battle are numbered
    // from 20001.
    EXPECT_EQ(Of(Team::TeamA)[0]->m_iId, StaticInfo::PlayerId);
    EXPECT_EQ(Of(Team::TeamA)[1]->m_iId, 20001);
    for (const Character* fighter : Of(Team::TeamB)) {
        EXPECT_EQ(fighter->m_eCharacterType, ECharacterType::VikingSwordman);
        // The sides may be placed at the points of other teams, but not both at the same ones.
        EXPECT_NE(SideOf(*fighter), SideOf(*Of(Team::TeamA)[0]));
    }
    EXPECT_TRUE(Game().m_bCombat);
    EXPECT_FALSE(Game().m_bSiege);
    // Nothing is left for the next match.
    EXPECT_EQ(Game().m_eLevelSelectTeamBCharacterType, ECharacterType::None);
}

TEST_F(MatchSetupTest, AnyChosenSizeMakesABattle) {
    // -1 means no choice and gives the full 50. A choice of 0 still gives one fighter a side, and
    // in team A the player is among those counted.
    for (const auto& [chosen, fighters] : {std::pair{-1, 50u}, {0, 1u}, {1, 1u}, {7, 7u}}) {
        Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
        Game().m_iLevelSelectTeamACount = Game().m_iLevelSelectTeamBCount = chosen;
        Begin();
        EXPECT_EQ(Of(Team::TeamA).size(), fighters) << chosen;
        EXPECT_EQ(Of(Team::TeamB).size(), fighters) << chosen;
        // The match takes the choice and puts it back to -1, so each pass has to set it anew.
        EXPECT_EQ(Game().m_iLevelSelectTeamACount, -1);
        // Both are reached through Instance, so they have to go before the next pass creates its
        // own.
        World::RemoveNow(&Match::Instance()->GetObject());
        World::RemoveNow(&SceneData::Instance()->GetObject());
    }
}

TEST_F(MatchSetupTest, PointsAreTakenInTurn) {
    Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
    Game().m_iLevelSelectTeamACount = 7;
    Begin(3);
    // With 3 points the 7 fighters stand at z = 0, 1, 2, 0, 1, 2, 0.
    for (int i = 0; i < 7; ++i) EXPECT_NEAR(Of(Team::TeamA)[static_cast<size_t>(i)]->QuietPosCache().z, i % 3, 0.01);
}

TEST_F(MatchSetupTest, MatesStandInRows) {
    auto& records = PersistManager::Instance()->m_pCharacterPersistList;
    // The player has id 0 and his mates the ids below it. No battle is set up in the game manager,
    // so the match is filled from these records.
    for (int id = 0; id >= -4; --id) {
        records.push_back(std::make_shared<CharacterPersist>(id, ECharacterType::LostPerson, Team::TeamA));
    }
    records.push_back(std::make_shared<CharacterPersist>(3, ECharacterType::EnglandKing0, Team::TeamB));  // elsewhere
    Object* first = World::Create("First");
    first->SetActive(false);
    first->GetTransform().SetLocalPosition({10, 1, 20});
    first->AddComponent<FirstPoint>();
    // Begin is not used here, because the group gathers at a first point and not at the points of
    // teams.
    World::Create("Match")->AddComponent<Round>();
    World::Create("Scene")->AddComponent<SceneData>();
    first->SetActive(true);
    World::RunFrame(0);
    ASSERT_EQ(Of(Team::TeamA).size(), 5u);
    // The player stands on the point itself. Behind the first 3 m of z his mates form rows of two,
    // 3 m apart: the fourth mate is second in the second row, at x = 10 + 3 and z = 20 + 6.
    const Vec3 places[] = {{10, 1, 20}, {10, 1, 23}, {13, 1, 23}, {10, 1, 26}, {13, 1, 26}};
    for (size_t i = 0; i < 5; ++i) EXPECT_EQ(Of(Team::TeamA)[i]->QuietPosCache(), places[i]) << i;
    EXPECT_TRUE(Of(Team::TeamB).empty());
}

// In a siege the defenders of a town of the player's stand where its walls are: at the points of the other side.
TEST_F(MatchSetupTest, ASiegeHasLeadersSoldiersMatesAndALord) {
    PersistManager& save = *PersistManager::Instance();
    const auto player = std::make_shared<CharacterPersist>(0, ECharacterType::LostPerson, Team::TeamA);
    save.m_pCharacterPersistList = {player,
                                    std::make_shared<CharacterPersist>(-1, ECharacterType::LostPerson, Team::TeamA)};
    // Ten towns with different numbers, from 1000 in town 20 down to 991 in town 29. The two that
    // are attacked are the first and the last of them, and each is expected to bring its own lord.
    for (int town = 0; town < 10; ++town) save.m_pTownPersistDict[town + 20].Pop = 1000 - town;
    save.m_pTownPersistDict[20].Tm = Team::TeamB;
    save.m_pTownPersistDict[29].Tm = Team::TeamB;

    for (const auto& [town, lord] :
         {std::pair{20, ECharacterType::EnglandKing0}, {29, static_cast<ECharacterType>(83 + 41)}}) {
        Game().m_eTown = static_cast<ETown>(town);
        Game().m_bCombat = Game().m_bSiege = true;
        // Both requests are built anew for each town, so neither pass sees what the other did to
        // them.
        Game().m_pCombatDataA = std::make_shared<ArmyDeployRequest>();
        Game().m_pCombatDataA->m_iId = 0;
        Game().m_pCombatDataA->m_eCharacterType = player->m_eCharacterType;
        Game().m_pCombatDataA->m_pCharacterPersist = player;
        Game().m_pCombatDataA->m_pCharacterTypeList = {ECharacterType::EnglandArcher, ECharacterType::EnglandKnight};
        Game().m_pCombatDataB = std::make_shared<ArmyDeployRequest>();
        Game().m_pCombatDataB->m_pCharacterTypeList = {ECharacterType::FranceArcher};
        Game().m_pCombatDataB->m_pReinforcementList = {ECharacterType::FranceKnight};
        Begin();
        // The player, two soldiers and one mate. The soldiers are taken from the end of their
        // list, which puts the knight before the archer.
        ASSERT_EQ(Of(Team::TeamA).size(), 4u);
        EXPECT_EQ(Of(Team::TeamA)[0]->m_iId, 0);
        EXPECT_EQ(Of(Team::TeamA)[1]->m_eCharacterType, ECharacterType::EnglandKnight);
        EXPECT_EQ(Of(Team::TeamA)[3]->m_iId, -1);
        // This side has no leader of its own: one soldier, one from the reinforcements, and the
        // lord of the town as the last.
        ASSERT_EQ(Of(Team::TeamB).size(), 3u);
        EXPECT_EQ(Of(Team::TeamB)[2]->m_eCharacterType, lord);
        EXPECT_EQ(Game().m_pCombatDataA->m_pCharacterTypeList.size(), 2u);  // the army itself is not touched
        World::RemoveNow(&Match::Instance()->GetObject());
        World::RemoveNow(&SceneData::Instance()->GetObject());
    }
}

}  // namespace
