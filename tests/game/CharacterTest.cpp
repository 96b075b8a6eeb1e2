// What holds for everybody who walks and fights.
#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/physics/Body.h"
#include "game/base/core/Pools.h"
#include "game/bodies/items/Item.h"
#include "tests/game/CharacterScene.h"

#include <malloc.h>

using namespace brakken;

namespace {

// Takes everything from CharacterScene and only gives these tests a suite name. Characters come
// from the match's own CreateCharacter and do nothing unasked, so each test moves, strikes or
// throws them itself and then runs frames to see what follows.
class CharacterTest : public CharacterScene {};

TEST_F(CharacterTest, EveryModelHasABody) {
    int count = 0;
    for (const CharacterInitial& record : StaticInfo::Instance().m_pCharacterInitialData) {
        // Records that borrow the model of another type are passed over, so each model is looked
        // at under its own type.
        if (record.m_eAssetCharacterType != record.m_eCharacterType) continue;
        const std::string path = Pools::PathOf(record.m_eCharacterType);
        // The template itself is examined; no character has to be created for it.
        const Object* original = Templates::Find(path);
        ASSERT_TRUE(original) << path;
        const Role* role = original->GetComponent<Role>();
        ASSERT_TRUE(role) << path;
        EXPECT_TRUE(role->m_pRightHand && role->m_pLeftHand && role->m_pBackPack0 && role->m_pHead) << path;
        EXPECT_GE(role->m_pBodyColliders.size(), 10u) << path;
        ++count;
    }
    // Guards against an empty or shortened table, with which the loop would pass without checking
    // much.
    EXPECT_GE(count, 100);
}

TEST_F(CharacterTest, BlowsCostWhatTheyMeet) {
    Role& victim = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& attacker = Add(kSoldier, Team::TeamB, {0, 0, 2});
    const struct {
        int m_iLayer;
        float m_fLoss;
        bool m_bHead;
    } cases[] = {{StaticInfo::LimbTeamALayer, 7, false},
                 {StaticInfo::HeadTeamALayer, 15, true},
                 {StaticInfo::SpineTeamALayer, 10, false}};
    // The same blow of 10 costs 7 on a limb, 15 on the head and 10 on the spine. The layers are
    // those of team A, the victim's own, and BeHit answers true only for the head.
    for (const auto& blow : cases) {
        victim.m_pCurrentData.m_fHealth = 100;
        EXPECT_EQ(victim.BeHit(attacker, 10, blow.m_iLayer, QualityGrade::None), blow.m_bHead);
        EXPECT_FLOAT_EQ(victim.m_pCurrentData.m_fHealth, 100 - blow.m_fLoss);
    }
    EXPECT_TRUE(victim.m_pRivalHostility == &attacker);

    victim.BeHit(attacker, 1000, StaticInfo::SpineTeamALayer, QualityGrade::None);
    victim.BeHit(attacker, 1000, StaticInfo::SpineTeamALayer, QualityGrade::None);  // only one of them kills
    // He had 90 left after the last case, so 1000 would take him to -910; health stops at 0. The
    // second blow meets a dead man and adds no kill.
    EXPECT_EQ(victim.m_pCurrentData.m_fHealth, 0);
    EXPECT_EQ(Game().m_pMatchSettleDataDict.at(attacker.m_iId).m_iEnemyKillCount, 1);
}

// Near the camera his body leads, far from it his agent. Nothing shows of the change.
TEST_F(CharacterTest, TwoMastersMoveHimAsOne) {
    Role& walker = Add(kSoldier, Team::TeamA, {0, 0, 0});
    // The way leads over both kinds of ground: flat up to z = 40, then up the slope to a height of
    // 20 / 3, about 6.67.
    const Vec3 goal(3, Height(0, 60), 60);
    walker.m_pBehaviourTree = nullptr;  // the test leads him
    walker.m_bHyper = walker.m_bIsVisable = true;
    Run(5);
    Vec3 last = walker.m_pTransform->Position();
    int byBody = 0, byAgent = 0;
    for (int frame = 0; frame < 2400; ++frame) {
        walker.m_vAIDestination = walker.m_vAIFocusPos = goal;
        // The squared distance to the camera changes sides every 45 frames: frames 0 to 44 are
        // near, 45 to 89 far, and so on. That makes 53 changes in 2400 frames, on the flat as well
        // as on the slope.
        walker.m_fCameraSqrDistance = frame / 45 % 2 == 0 ? 10.0f : 1000.0f;
        Run(1);
        const Vec3 now = walker.m_pTransform->Position();
        // A kinematic controller means that the agent is leading.
        ++(walker.m_pCharacterController->IsKinematic() ? byAgent : byBody);
        ASSERT_NEAR(now.y, Height(now.x, now.z), 0.12f) << "frame " << frame;
        // At sixty frames a second this allows 12 units a second, so walking passes and a jump at
        // a change of masters does not.
        ASSERT_LT(glm::length(now - last), 0.2f) << "frame " << frame;
        last = now;
    }
    // Both must have led for a good part of the way, or the smooth walk would prove nothing about
    // the changes.
    EXPECT_GT(byBody, 500);
    EXPECT_GT(byAgent, 500);
    EXPECT_LT(glm::length(last - goal), 1);
}

TEST_F(CharacterTest, WhoIsThrownDownGetsUpWhereHeLies) {
    Role& fallen = Add(kSoldier, Team::TeamA, {0, 0, 0});
    fallen.m_bIsVisable = true;
    Run(10);
    fallen.UseRagdoll(true);
    fallen.m_pRagdoll->m_fPin = 0;
    fallen.RagdollWholeBodyAddForce({0, 2000, 30000}, 0.05f, nullptr);
    Run(40);
    EXPECT_TRUE(fallen.m_bLoseBalance);
    EXPECT_TRUE(fallen.LoseControl());
    EXPECT_LT(fallen.m_pHip->Position().y, 0.6f);
    // He has to have been carried away from z = 0. The same bound is set for his transform once he
    // stands, so that he does not rise at the spot where he was struck.
    EXPECT_GT(fallen.m_pHip->Position().z, 0.3f);
    Run(400);
    EXPECT_FALSE(fallen.LoseControl());
    EXPECT_FALSE(fallen.m_pRagdoll->GetObject().IsActive());
    EXPECT_GT(fallen.m_pHip->Position().y, 0.7f);
    EXPECT_GT(fallen.m_pTransform->Position().z, 0.3f);
    EXPECT_NEAR(fallen.m_pTransform->Position().y, 0, 0.1f);
    const Vec3 up = fallen.m_pTransform->Position();
    Run(60);
    EXPECT_LT(glm::length(fallen.m_pTransform->Position() - up), 0.05f);  // and stays there
}

// The next life of a pooled soldier begins as if there had been none before.
TEST_F(CharacterTest, NothingIsLeftOfAnEarlierLife) {
    Role& first = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& enemy = Add(kSoldier, Team::TeamB, {0, 0, 5});
    Run(5);
    // From here on as much state as possible is left dirty: orders, pressed keys, clocks with 100
    // seconds to run, a callback that fails the test if it is ever called, a buff and a stealth
    // state.
    first.SetCommand(CommandKind::FollowMe, true);
    first.m_pLeaderCharacter = &enemy;
    first.m_bPressA = first.m_bIsBehaviorRunning = true;
    first.m_pLoseControlClock.Restart(100);
    first.m_pTemporaryAnimationSpeedClock.SetTemporary(100, 3);
    first.m_pCalculateMovePos = [] { FAIL() << "a callback of an earlier life"; };
    first.m_pPlayingBuffHashSet.insert(BuffType::Poison);
    first.SynchronizeBooleanToOthers(StaticInfo::DieHash, true);
    first.SetStealthState(StealthState::Translucent);
    first.BeHit(enemy, 10000, StaticInfo::SpineTeamALayer, QualityGrade::None);
    const LivingRef<Role> remembered = &first;
    Run(2);  // nobody saw him: he is gone at once
    EXPECT_FALSE(remembered);
    EXPECT_FALSE(first.GetObject().IsActive());

    Role& second = Add(kSoldier, Team::TeamB, {4, 0, 0});
    // The pool must hand out the very same object, or the checks below would look at a soldier who
    // never had an earlier life.
    ASSERT_EQ(&second, &first);
    Run(30);
    EXPECT_FALSE(second.IsDie());
    EXPECT_FALSE(second.LoseControl());
    EXPECT_FALSE(second.m_bPressA || second.m_bIsBehaviorRunning);
    EXPECT_EQ(second.m_iCommand, 0);
    EXPECT_FALSE(second.m_pRivalHostility);
    EXPECT_TRUE(second.m_pPlayingBuffHashSet.empty());
    EXPECT_EQ(second.m_eStealthState, StealthState::None);
    EXPECT_EQ(second.CurrentState(kBaseLayer), AnimatorAction::Move);
    EXPECT_FLOAT_EQ(second.m_pTemporaryAnimationSpeedClock.Value(), 1);
    // He has changed from team A to team B, and his colliders must have changed their layers with
    // him, since blows are judged by layer.
    EXPECT_EQ(second.m_pBodyColliders.back()->GetObject().Layer(), StaticInfo::HeadTeamBLayer);
    EXPECT_EQ(second.m_pBackPackDataList.size(), static_cast<size_t>(second.m_pInitialData->m_iBackPackCount));
}

TEST_F(CharacterTest, LivesLeaveNoMemoryBehind) {
    Game().m_bCombat = true;  // armed
    size_t before = 0;
    for (int round = 0; round < 150; ++round) {
        // The first fifty rounds may fill pools and caches. Only the hundred rounds after them are
        // measured.
        if (round == 50) before = mallinfo2().uordblks;
        std::vector<Character*> fighters;
        for (int i = 0; i < 10; ++i) fighters.push_back(&Add(kSoldier, i % 2 ? Team::TeamA : Team::TeamB, {i, 0, 0}));
        Run(2);
        for (Character* fighter : fighters) fighter->Collect();
        Game().m_pMatchSettleDataDict.clear();  // results are kept on purpose
    }
    // A thousand lives may add 64 KiB in all, about 65 bytes each, so even a small leak in every
    // life shows.
    EXPECT_LT(mallinfo2().uordblks, before + 64 * 1024);
}

}  // namespace
