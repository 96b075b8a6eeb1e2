// Who fights whom, and where, when the player storms a town of the large map.
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Town.h"
#include "game/tables/data/CharacterList.h"
#include "game/world/campaign/TownVisits.h"
#include "game/world/campaign/WildPoint.h"
#include "game/world/rounds/Round.h"
#include "tests/game/MatchScene.h"

namespace brakken {

namespace {

constexpr ECharacterType kVisitor = ECharacterType::EnglandArcher;

// One town, one place in the wild and the player, with which StormTown can be tried again and
// again. The town's scene is the part of its object name after the hash mark; the wild point names
// its own.
class TownVisitsTest : public MatchScene {
protected:
    void SetUp() override {
        MatchScene::SetUp();
        World::SetBuildList({"Loading", "Lobby", "World"});
        auto& records = PersistManager::Instance()->m_pCharacterPersistList;
        records.clear();
        records.push_back(
            std::make_shared<CharacterPersist>(StaticInfo::PlayerId, ECharacterType::LostPerson, Team::TeamA));
        World::Create("Match")->AddComponent<Round>()->SetEnabled(false);
        m_pTown = World::Create("Town3#Stronghold_153")->AddComponent<Town>();
        World::Create("Wild")->AddComponent<WildPoint>()->m_sSceneName = "Plains_154";
        World::RunFrame(0);
    }
    // A reference into the town's own record, so what a test assigns here is what StormTown finds.
    std::vector<ECharacterType>& Garrison() const { return m_pTown->m_pTownPersist->FlLi; }
    Town* m_pTown = nullptr;
};

TEST_F(TownVisitsTest, OnlyLargeGarrisonsComeOut) {
    for (const size_t soldiers : {99u, 101u}) {
        int sallies = 0;
        for (int i = 0; i < 60; ++i) {
            // Refilled on each round, because a sally that is won takes 50 men out of the list
            // below.
            Garrison().assign(soldiers, kVisitor);
            StormTown(*m_pTown, *m_pTown);
            const ArmyDeployRequest& defenders = *Game().m_pCombatDataB;
            ASSERT_TRUE(Game().m_bCombat);
            EXPECT_EQ(Garrison().size(), soldiers);  // until they are beaten
            if (Game().m_bSiege) {
                EXPECT_EQ(Game().m_sSceneName, "Stronghold_153");
                EXPECT_EQ(defenders.m_pCharacterTypeList.size(), soldiers);
                continue;
            }
            ++sallies;
            EXPECT_EQ(Game().m_sSceneName, "Plains_154");
            // A sally brings 50 men and no town record; the 101 soldiers drop to 51 only when the
            // removal action runs.
            EXPECT_EQ(defenders.m_pCharacterTypeList.size(), 50u);
            EXPECT_EQ(defenders.m_pTownPersist, nullptr);
            Game().m_pDefendingSoldiersRemoveAction.Invoke();
            EXPECT_EQ(Garrison().size(), 51u);
        }
        // Compares two truths: 101 men must come out at least once in 60 tries, 99 not once.
        EXPECT_EQ(sallies > 0, soldiers > 100) << soldiers;
        EXPECT_LT(sallies, 30) << soldiers;
    }
}

TEST_F(TownVisitsTest, WhoLeavesTheFieldHasBeatenNobody) {
    Garrison().assign(100, kVisitor);
    // Whether they come out is left to chance, so the town is stormed until they do. The loop can
    // end only if 100 men are enough for a sally.
    do {
        StormTown(*m_pTown, *m_pTown);
    } while (Game().m_bSiege);
    // Loading another scene has to drop the pending removal; otherwise the call below would take
    // 50 of the 100 men.
    GameManager::LoadScene("Stronghold_153", ETown::Town5);
    Game().m_pDefendingSoldiersRemoveAction.Invoke();  // he wins elsewhere
    EXPECT_EQ(Garrison().size(), 100u);
}

TEST_F(TownVisitsTest, TheLordBeforeHisTownHelps) {
    Garrison().assign(200, kVisitor);
    auto lord = std::make_shared<CharacterPersist>(7, ECharacterType::EnglandDuke1, m_pTown->m_eTeam);
    lord->FlLi.assign(12, kVisitor);
    // He is of the town's team and stands close to it. With his 12 men at hand each attack has to
    // be a siege, though 200 soldiers could otherwise sally.
    Character* helper =
        Match::Instance()->CreateCharacter({7, lord->m_eCharacterType, lord->Tm, {3, 0, 3}, kNoRotation});
    helper->m_pCharacterPersist = lord;
    for (int i = 0; i < 20; ++i) {
        StormTown(*m_pTown, *m_pTown);
        EXPECT_TRUE(Game().m_bSiege);
        EXPECT_EQ(Game().m_pCombatDataB->m_pReinforcementList.size(), 12u);
    }
    // The helper shares this record, so he is still there but has nobody to bring, and sallies
    // become possible again.
    lord->FlLi.clear();  // beaten elsewhere, he waits there for new men
    int sallies = 0;
    for (int i = 0; i < 60; ++i) {
        StormTown(*m_pTown, *m_pTown);
        sallies += !Game().m_bSiege;
    }
    EXPECT_GT(sallies, 0) << "nobody has joined";
}

}  // namespace

}  // namespace brakken
