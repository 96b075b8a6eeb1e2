// How a battle goes on and ends.
#include "engine/sound/AudioSource.h"
#include "engine/ui/Interface.h"
#include "game/base/core/FrameTime.h"
#include "game/base/services/Ads.h"
#include "game/player/menus/Register.h"
#include "game/player/ui/Register.h"
#include "game/player/ui/UIManager.h"
#include "tests/game/MatchScene.h"

using namespace brakken;

namespace {

// Plays a battle of two sides of 33 with at most 20 fighters of a side at a time, and checks when
// waves come in and when the round ends. SetUp lowers the limit, registers what the end of a round
// shows, and only then begins the match. The tests remove fighters with Kill, run frames up to the
// next check of the match with RunToCheck, and give a wave time to arrive with RunToArrival.
class MatchRoundTest : public MatchScene {
protected:
    void SetUp() override {
        MatchScene::SetUp();
        StaticInfo::MaxPlayerCount = 20;
        RegisterInterfaceComponents();  // the end is shown
        RegisterSoundComponents();
        RegisterUIComponents();
        RegisterMenuComponents();
        World::SetBuildList({"Loading", "Lobby", "World"});
        World::Create("Interface")->AddComponent<UIManager>();
        World::Create("Ads")->AddComponent<AdManager>();
        World::Create("Names")->AddComponent<SceneDataManager>()->Init();
        Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
        // The choices have to stand before Begin, which runs the first frame of the match and uses
        // them up.
        Game().m_iLevelSelectTeamACount = Game().m_iLevelSelectTeamBCount = 33;
        m_pMatch = &Begin();
    }
    void TearDown() override {
        // The limit is static, and other suites count on sides of 50.
        StaticInfo::MaxPlayerCount = 50;
        MatchScene::TearDown();
    }
    size_t Alive(Team team) const { return m_pMatch->m_pAllCharacterDict[team].size(); }
    // Takes fighters from the back of the list. Fall erases the fighter from that same list, so
    // back() is another one on each turn. The count must not be larger than the side.
    void Kill(Team team, size_t count) {
        while (count-- > 0) static_cast<Recruit*>(m_pMatch->m_pAllCharacterDict[team].back())->Fall();
    }
    // Runs at least one frame, so a call made right at a check goes on to the next: from 280 to
    // 560, and from 300 to 560 as well.
    static void RunToCheck() {
        do World::RunFrame(0);
        while (FrameTime::m_iTimeframeCount % 280 != 0);
    }
    // Half the time between two checks: long enough for the waves here, and no further check falls
    // into it.
    static void RunToArrival() {  // a wave comes one by one
        for (int frame = 0; frame < 140; ++frame) World::RunFrame(0);
    }

    Match* m_pMatch = nullptr;
};

TEST_F(MatchRoundTest, WavesFollowUntilASideIsBeaten) {
    EXPECT_EQ(Alive(Team::TeamA), 21u);  // with the player
    EXPECT_EQ(Alive(Team::TeamB), 20u);
    Kill(Team::TeamB, 10);
    RunToCheck();
    EXPECT_EQ(Alive(Team::TeamB), 10u);  // half a side is enough
    // The eleventh loss leaves 9, less than half of 20, so the next check calls 11 more and 2
    // remain waiting.
    Kill(Team::TeamB, 1);
    RunToCheck();
    RunToArrival();
    EXPECT_EQ(Alive(Team::TeamB), 20u);  // 11 of the 13 that waited
    Kill(Team::TeamB, 20);
    RunToCheck();
    RunToArrival();
    EXPECT_EQ(Alive(Team::TeamB), 2u);
    // At that check the side had nobody on the field, but 2 were still waiting, so the round goes
    // on. It ends once both the field and the reserve are empty.
    EXPECT_EQ(m_pMatch->m_eMatchState, EMatchState::Start);
    Kill(Team::TeamB, 2);
    RunToCheck();
    EXPECT_EQ(m_pMatch->m_eMatchState, EMatchState::RoundEnd);
}

TEST_F(MatchRoundTest, AfterTheEndNobodyThinks) {
    Character& fighter = *m_pMatch->m_pAllCharacterDict[Team::TeamB].front();
    // Switched on by hand, so that the end of the round has something to switch off.
    fighter.m_bIsBehaviorRunning = true;
    m_pMatch->RoundEnd(Team::TeamA);
    EXPECT_FALSE(fighter.m_bIsBehaviorRunning);
    EXPECT_GT(fighter.m_iAITick, 9999);
    // 13 of this side are still waiting, and before the end an empty side would have been filled
    // from them.
    Kill(Team::TeamB, 20);
    RunToCheck();
    EXPECT_EQ(Alive(Team::TeamB), 0u);  // no wave comes any more
}

}  // namespace
