// Aiming, reaching, standing on slopes, falling and getting up.
#include "engine/animation/Animator.h"
#include "engine/animation/NameHash.h"
#include "engine/animation/Ragdoll.h"
#include "engine/animation/Solvers.h"
#include "tests/engine/PhysicsWorld.h"

namespace brakken {
namespace {

// Gives each test a figure with the Human rig at the origin and an Animator that poses its bones,
// so that the solvers have a pose to correct.
class SolverTest : public PhysicsTest {
protected:
    static void SetUpTestSuite() {
        PhysicsTest::SetUpTestSuite();
        // gtest may call this more than once in a process, for example with repeated runs, and the
        // static lets the animation start only the first time.
        static const bool started = [] {
            StartAnimation();
            return true;
        }();
        (void)started;
    }
    void SetUp() override {
        PhysicsTest::SetUp();
        m_pModel = Put(Vec3(0));
        BuildBones(Rig::Get("Human"), m_pModel->GetTransform());
        m_pAnimator = m_pModel->AddComponent<Animator>();
        m_pAnimator->SetClips(&ClipSet::Get("Human"));
        m_pAnimator->SetMachine(&StateMachine::Get("Character"));
    }
    Transform& Bone(const char* name) const {
        // The Animator's bones stand in the order of the rig, so the rig's index serves for both.
        // It goes in unchecked: the name has to be in the rig.
        return *m_pAnimator->Bones()[static_cast<size_t>(Rig::Get("Human").Find(name))];
    }
    Ragdoll* PutOnLevelGround() {  // who can get up from either side
        PutBox({0, -0.5f, 0}, {40, 1, 40}, kGroundLayer);
        auto* ragdoll = Put(Vec3(0), 0, &m_pModel->GetTransform())->AddComponent<Ragdoll>();
        ragdoll->m_Ground = OnLayer(kGroundLayer);
        ragdoll->m_iGetUpProne = NameHash("GetUpProne");
        ragdoll->m_iGetUpSupine = NameHash("GetUpSupine");
        return ragdoll;
    }
    Object* m_pModel = nullptr;
    Animator* m_pAnimator = nullptr;
};

TEST_F(SolverTest, TheTrunkTurnsUntilTheWeaponPointsAtTheTarget) {
    Object* weapon = Put(Vec3(0), 0, &Bone("HandR"));
    weapon->GetTransform().SetLocalPose({0, -0.065f, 0.01f}, kNoRotation);
    auto* aim = m_pModel->AddComponent<AimSolver>();
    aim->m_pAimed = &weapon->GetTransform();
    aim->m_vTarget = {3, 1.5f, 5};
    // With a clamp of 0 the trunk may turn all the way to the target, about 31 degrees to the
    // side. With 1 it is held back so far that more than 20 degrees of error remain.
    aim->m_fClamp = 0;
    aim->m_iIterations = 4;
    const auto error = [&] {
        return Angle(weapon->GetTransform().Forward(), aim->m_vTarget - weapon->GetTransform().Position());
    };
    Run(0.1f);
    EXPECT_LT(error(), 1);
    aim->m_fClamp = 1;
    Run(0.1f);
    EXPECT_GT(error(), 20);
}

TEST_F(SolverTest, AHandReachesItsTarget) {
    auto* body = m_pModel->AddComponent<BodySolver>();
    Object* target = Put({0.1f, 1.15f, 0.35f});
    body->m_Left = {&target->GetTransform(), 1, 0};
    Run(0.1f);
    // What has to reach the target is the grip, a point in the hand's own space, not the origin of
    // the bone.
    const Vec3 grip = Bone("HandL").ToWorld(Rig::Get("Human").m_vGrip);
    EXPECT_LT(glm::length(grip - target->GetTransform().Position()), 0.01f);
    target->GetTransform().SetPosition({0, 1.2f, 0.75f});  // too far for the arm alone
    Run(0.1f);
    // The distance with no pull, kept to show that the pull brings the hand more than 5 cm nearer.
    const float without = glm::length(Bone("HandL").Position() - target->GetTransform().Position());
    body->m_Left.m_fPull = 0.5f;
    Run(0.1f);
    EXPECT_LT(glm::length(Bone("HandL").Position() - target->GetTransform().Position()), without - 0.05f);
}

TEST_F(SolverTest, EachFootStandsOnItsOwnStep) {
    PutBox({0, -0.5f, 0}, {10, 1, 10}, kGroundLayer);
    PutBox({-1, 0.1f, 0}, {2, 0.2f, 4}, kGroundLayer);  // a step of 20 cm under the left foot
    auto* grounder = m_pModel->AddComponent<FootGrounder>();
    grounder->m_Ground = OnLayer(kGroundLayer);
    Run(0.1f);
    // The right foot is the measure, as the bone of a foot need not be at y 0 even on level
    // ground.
    const float level = Bone("FootR").Position().y;
    EXPECT_NEAR(Bone("FootL").Position().y - level, 0.2f, 0.03f);
}

TEST_F(SolverTest, WhoIsKnockedDownFallsAndGetsUpWhereHeLies) {
    Ragdoll* ragdoll = PutOnLevelGround();
    std::string events;
    ragdoll->m_pOnLoseBalance = [&] {
        events += "falls ";
        // Pins him again as soon as he falls, undoing the 0 set below.
        ragdoll->m_fPin = 1;
    };
    ragdoll->m_pOnRegainBalance = [&] { events += "stands "; };
    Run(0.2f);
    ragdoll->SetMode(ERagdollMode::Active);
    Run(0.2f);
    EXPECT_EQ(events, "");
    ragdoll->m_fPin = 0;
    ragdoll->FindMuscle(&Bone("HandR"))->Hit(1, {0, 3000, 9000}, Bone("HandR").Position());
    Run(1);
    EXPECT_EQ(events, "falls ");
    EXPECT_LT(Bone("Head").Position().y, 0.7f);
    EXPECT_GT(Bone("Hips").Position().y, 0);
    Run(5);
    EXPECT_EQ(events, "falls stands ");
    EXPECT_GT(Bone("Head").Position().y, 1.2f);
    // He gets up where the blow threw him: the model itself has moved forward with the body
    // instead of staying at the origin, and y near 0 shows that it stands on the ground.
    EXPECT_GT(m_pModel->GetTransform().Position().z, 0.3f);
    EXPECT_NEAR(m_pModel->GetTransform().Position().y, 0, 0.02f);
    EXPECT_FALSE(ragdoll->IsFallen());
}

TEST_F(SolverTest, TheDeadStayDownUntilTheyAreSwitchedOff) {
    PutBox({0, -0.5f, 0}, {40, 1, 40}, kGroundLayer);
    auto* ragdoll = m_pModel->AddComponent<Ragdoll>();
    // Nothing hits him, and six seconds, in which the living one above was up again, have to leave
    // him lying.
    ragdoll->SetDead(true);
    ragdoll->SetMode(ERagdollMode::Active);
    Run(6);
    EXPECT_TRUE(ragdoll->IsFallen());
    EXPECT_LT(Bone("Head").Position().y, 0.5f);
    ragdoll->SetDead(false);
    ragdoll->SetMode(ERagdollMode::Disabled);
    Run(0.5f);
    EXPECT_GT(Bone("Head").Position().y, 1.2f);
}

TEST_F(SolverTest, WhoDiesWhileHeGetsUpFallsAgain) {
    Ragdoll* ragdoll = PutOnLevelGround();
    ragdoll->m_fPin = 0;
    ragdoll->SetMode(ERagdollMode::Active);
    // Waits up to 5 seconds in steps of 0.1 and stops while the switch is still going on, since
    // that is the moment at which death has to strike.
    for (int i = 0; i < 50 && !ragdoll->IsSwitching(); ++i) Run(0.1f);
    ASSERT_TRUE(ragdoll->IsSwitching());
    ragdoll->SetDead(true);
    Run(0.1f);
    EXPECT_TRUE(ragdoll->IsFallen());
}

}  // namespace
}  // namespace brakken
