/*
 * Drives an Animator through a tiny rig, a few clips and a state machine that are written as YAML
 * into a temporary folder. The suite points the asset folder there before a test asks for content,
 * and puts the old one back at the end. A Tracer on each state and a Listener for clip events
 * append to one shared string. Run empties it, advances the animator and returns what was added,
 * so a test compares the whole order of exits, entries and events at once. Calls made outside Run
 * leave their notes in the string directly.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/NameHash.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"

#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

namespace brakken {
namespace {

std::string s_sTrace;  // what game code was told, in order

class Tracer : public StateReceiver {
public:
    explicit Tracer(std::string name) : m_sName(std::move(name)) {}
    void OnEnter(Animator& animator, int layer) override { Note("+", animator, layer); }
    void OnExit(Animator& animator, int layer) override { Note("-", animator, layer); }

private:
    // Also checks when the call comes: on exit the animator must no longer report the state being
    // left, and on entry it must report some state.
    void Note(const char* what, Animator& animator, int layer) const {
        EXPECT_NE(animator.State(layer), *what == '-' ? NameHash(m_sName) : 0);
        s_sTrace += what + m_sName + ' ';
    }
    std::string m_sName;
};

class Listener : public Component, public AnimationListener {
public:
    // The value is noted before the callback runs, so it stands in the trace ahead of whatever the
    // callback sets off, and even if the callback throws.
    void OnClipEvent(int value) override {
        s_sTrace += std::to_string(value) + ' ';
        if (m_pOnEvent) m_pOnEvent(value);
    }
    std::function<void(int)> m_pOnEvent;
};

// A figure of one bone with an attack of one second.
class AnimatorTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        const std::string folder = testing::TempDir() + "animator";
        // The folders are made first because a file stream does not create them. The stream is a
        // temporary, so the text is on disk once the statement ends.
        const auto write = [&](const std::string& path, const char* text) {
            std::filesystem::create_directories(std::filesystem::path(folder + path).parent_path());
            std::ofstream(folder + path) << text;
        };
        write("/clips/Stick/Rig.yaml", "bones: {Hips: {at: 0/100/0}}\nground: [Hips 0/-10/0]");
        write("/clips/Stick/Idle.yaml", "cycle: 1\nkeys: {0: Hips 0}");
        // Lasts 1 second, so times in seconds and normalized times are the same numbers. Many
        // expectations below rest on this.
        write("/clips/Stick/Strike.yaml", "keys: {0: Hips 0, 1: Hips 90}\nevents: {0.2: 16, 0.4: 4, 0.8: 6}");
        write("/clips/Stick/Chop.yaml", "keys: {0: Hips 0, 2: Hips 0}\nevents: {1: 9}");
        write("/clips/Stick/Beat.yaml", "cycle: 0.5\nkeys: {0: Hips 0}\nevents: {0: 1, 0.25: 2}");
        // Axe takes over what Bare has but puts the 2 second Chop into the slot Strike, which
        // shows in the trace as 9 instead of 16 4 6.
        write("/animators/ClipSets.yaml", "Bare: {rig: Stick}\nAxe: {like: Bare, clips: {Strike: Chop}}");
        // Recoil plays the clip of Strike backwards, and Nothing names a clip that does not exist.
        // Of the two flags, Dance breaks into an action while Fall waits for its end.
        write("/animators/Fighter.yaml", R"(
floats: {Press: 1}
bools: {Dance: false, Grounded: true}
layers:
  - name: All
    rest: Idle
    states: {Idle: Idle, Dance: Beat, Fall: Idle}
    actions:
      Strike: {clip: Strike, speedBy: Press}
      Recoil: {clip: Strike, speed: -1}
      Nothing: NoSuchClip
    triggers: [IdleToStrike, StrikeToIdle, AnyStateToRecoil, IdleToNothing]
    while: [{is: Dance, play: Dance}, {isNot: Grounded, play: Fall, waits: true}]
)");
        // The old folder has to be read before it is replaced, or the suite could not restore it.
        s_sOldFolder = AssetFolder();
        SetAssetFolder(folder);
    }
    static void TearDownTestSuite() { SetAssetFolder(s_sOldFolder); }

    void SetUp() override {
        Object* object = World::Create("model");
        BuildBones(Rig::Get("Stick"), object->GetTransform());
        m_pListener = object->AddComponent<Listener>();
        m_pAnimator = object->AddComponent<Animator>();
        m_pAnimator->SetClips(&ClipSet::Get("Bare"));
        m_pAnimator->SetMachine(&StateMachine::Get("Fighter"));
        for (const char* state : {"Idle", "Dance", "Fall", "Strike", "Recoil", "Nothing"}) {
            m_pAnimator->Attach(0, NameHash(state), std::make_unique<Tracer>(state));
        }
        // Whatever the preparation noted is dropped, so a test starts with an empty trace.
        s_sTrace.clear();
    }
    void TearDown() override { World::UnloadAll(); }

    std::string Run(float seconds) {
        s_sTrace.clear();
        m_pAnimator->Run(seconds);
        return s_sTrace;
    }
    bool Is(const char* state) const { return m_pAnimator->State(0) == NameHash(state); }

    inline static std::string s_sOldFolder;
    Animator* m_pAnimator = nullptr;
    Listener* m_pListener = nullptr;
};

TEST_F(AnimatorTest, EventsComeInOrderAndBeforeTheStateIsLeftAtAnyFrameRate) {
    for (const float frame : {0.01f, 0.07f, 0.3f, 0.61f, 5.0f}) {
        std::string all;
        m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
        // The trigger is acted on within Run, so the state is still Idle before the first step and
        // the loop has to run once before it asks. At 5 seconds that single step enters, plays and
        // leaves the state.
        do all += Run(frame);
        while (Is("Strike"));
        EXPECT_EQ(all, "-Idle +Strike 16 4 6 -Strike +Idle ") << frame;
    }
}

TEST_F(AnimatorTest, ACycleRepeatsItsEventsEachPass) {
    m_pAnimator->SetBool(NameHash("Dance"), true);
    EXPECT_EQ(Run(0.1f), "-Idle +Dance 1 ");
    // From 0.1 to 1.1 seconds the clip passes 0.25, 0.5, 0.75 and 1.0, hence 2 1 2 1. One pass
    // takes 0.5 seconds, so the normalized time is 1.1 / 0.5 = 2.2.
    EXPECT_EQ(Run(1.0f), "2 1 2 1 ");
    EXPECT_NEAR(m_pAnimator->CurrentState(0).m_fNormalizedTime, 2.2f, 1e-4f);
}

TEST_F(AnimatorTest, SpeedZeroHoldsTheClipAtTheEventThatAsksForIt) {
    m_pListener->m_pOnEvent = [&](int value) {
        if (value == 4) m_pAnimator->SetFloat(NameHash("Press"), 0);
    };
    m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
    EXPECT_EQ(Run(3), "-Idle +Strike 16 4 ");  // one long frame must not run past the hold
    EXPECT_EQ(Run(3), "");
    EXPECT_NEAR(m_pAnimator->CurrentState(0).m_fNormalizedTime, 0.4f, 1e-4f);
    // Double speed halves the length to 0.5. A quarter second then moves the clip from 0.4 to 0.9,
    // past the event at 0.8, and the next one takes it over the end.
    m_pAnimator->SetFloat(NameHash("Press"), 2);
    EXPECT_FLOAT_EQ(m_pAnimator->CurrentState(0).m_fLength, 0.5f);
    EXPECT_EQ(Run(0.25f), "6 ");
    EXPECT_EQ(Run(0.25f), "-Strike +Idle ");
}

TEST_F(AnimatorTest, ATriggerStaysSetUntilItsStateComesOrItIsReset) {
    const int strike = NameHash("IdleToStrike");
    m_pAnimator->SetBool(NameHash("Dance"), true);
    Run(0.1f);
    m_pAnimator->SetTrigger(strike);
    Run(0.1f);
    EXPECT_TRUE(Is("Dance"));
    // No trigger leads from Dance to Strike, so this one is kept. Once Dance ends, the same Run
    // goes through Idle and on into Strike, which uses the trigger up.
    EXPECT_TRUE(m_pAnimator->GetBool(strike));
    m_pAnimator->SetBool(NameHash("Dance"), false);
    EXPECT_EQ(Run(0.1f), "-Dance +Idle -Idle +Strike ");
    EXPECT_FALSE(m_pAnimator->GetBool(strike));
    Run(2);
    m_pAnimator->SetTrigger(strike);
    m_pAnimator->ResetTrigger(strike);
    EXPECT_EQ(Run(0.1f), "");
}

TEST_F(AnimatorTest, AnActionGoesOnUntilAFlagCutsItShort) {
    m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
    Run(0.1f);
    m_pAnimator->SetBool(NameHash("Grounded"), false);
    // Fall waits: the blow goes on from 0.1 to 0.3 and gives its first event, and Fall comes after
    // the blow has ended. Dance below does not wait and cuts in within 0.01 seconds.
    EXPECT_EQ(Run(0.2f), "16 ");
    EXPECT_EQ(Run(1), "4 6 -Strike +Idle -Idle +Fall ");
    m_pAnimator->SetBool(NameHash("Grounded"), true);
    Run(0.1f);
    m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
    Run(0.1f);
    m_pAnimator->SetBool(NameHash("Dance"), true);
    EXPECT_EQ(Run(0.01f), "-Strike +Dance 1 ");
}

TEST_F(AnimatorTest, ABlowPlayedBackIsSilentAndEndsAtItsBeginning) {
    m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
    Run(0.6f);
    s_sTrace.clear();
    // At 0.6 of the blow, Recoil starts at 1 - 0.6 = 0.4 of its own way, which is the same pose
    // seen backwards. It has 0.6 seconds left, so 0.5 do not end it and 0.2 more do. The events at
    // 0.4 and 0.2 are crossed without being told.
    m_pAnimator->Play(NameHash("Recoil"), 0, 1 - m_pAnimator->CurrentState(0).m_fNormalizedTime);
    EXPECT_EQ(s_sTrace, "-Strike +Recoil ");
    EXPECT_EQ(Run(0.5f), "");
    EXPECT_EQ(Run(0.2f), "-Recoil +Idle ");
}

TEST_F(AnimatorTest, AnActionWithoutClipIsPassedThroughAtOnce) {
    m_pAnimator->SetTrigger(NameHash("IdleToNothing"));
    EXPECT_EQ(Run(0.01f), "-Idle +Nothing -Nothing +Idle ");
}

TEST_F(AnimatorTest, AnotherClipSetBeginsAnew) {
    m_pAnimator->SetFloat(NameHash("Press"), 0.5f);
    m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
    Run(0.1f);
    s_sTrace.clear();
    m_pAnimator->SetClips(&ClipSet::Get("Axe"));
    // SetClips leaves the action at once, without a Run, and puts the floats back to their
    // defaults.
    EXPECT_EQ(s_sTrace, "-Strike +Idle ");
    EXPECT_TRUE(Is("Idle"));
    EXPECT_EQ(m_pAnimator->GetFloat(NameHash("Press")), 1);
    m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
    // At the default speed 1.5 seconds pass the event at 1 but not the end at 2. Had Press stayed
    // at 0.5, the clip would have come to 0.75 and 9 would not appear.
    EXPECT_EQ(Run(1.5f), "-Idle +Strike 9 ");
}

// Taking the next weapon into the hand happens within an event, and replaces the clips that are playing.
TEST_F(AnimatorTest, AnEventMayChangeTheClipSet) {
    m_pListener->m_pOnEvent = [&](int value) {
        if (value == 4) m_pAnimator->SetClips(&ClipSet::Get("Axe"));
    };
    m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
    // The rest of the long frame must not go on with the replaced clip, so its 6 does not come.
    EXPECT_EQ(Run(3), "-Idle +Strike 16 4 -Strike +Idle ");
    EXPECT_EQ(Run(3), "");
}

TEST_F(AnimatorTest, AnErrorInGameCodeStopsNothingElse) {
    m_pListener->m_pOnEvent = [](int value) {
        if (value == 16) throw std::runtime_error("expected by a test");
    };
    m_pAnimator->SetTrigger(NameHash("IdleToStrike"));
    EXPECT_EQ(Run(3), "-Idle +Strike 16 4 6 -Strike +Idle ");
}

TEST_F(AnimatorTest, BonesBlendIntoTheNewPoseAndStandOnTheGround) {
    const Transform* hips = m_pAnimator->Bones()[0];
    Run(0.1f);
    // The ground point lies 10 below the hips. Standing it at height 0 leaves the hips at 0.1,
    // although the rig places them at 100.
    EXPECT_NEAR(hips->LocalPosition().y, 0.1f, 1e-4f);
    m_pAnimator->Play(NameHash("Recoil"));  // begins leaning forward by 90 degrees
    EXPECT_TRUE(m_pAnimator->IsBlending(0));
    Run(0.06f);
    const float halfway = hips->LocalEuler().x;
    EXPECT_GT(halfway, 20);
    EXPECT_LT(halfway, 70);
    Run(0.07f);
    EXPECT_FALSE(m_pAnimator->IsBlending(0));
    // The blend is over after 0.13 seconds. By then an even turn back from 90 degrees would have
    // reached 78.3, so this also needs the motion to start slowly.
    EXPECT_GT(hips->LocalEuler().x, 85);
}

TEST_F(AnimatorTest, ContentWithUnknownNamesIsRefused) {
    // Each case overwrites the same file and asks for the same name, so a refused machine must not
    // be remembered by Get. The message need only contain the given part.
    const auto refuses = [](const char* text, const char* message) {
        const std::string path = AssetFolder() + "/animators/Wrong.yaml";
        std::ofstream(path) << text;
        try {
            StateMachine::Get("Wrong");
            ADD_FAILURE() << text;
        } catch (const ContentError& error) {
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    };
    refuses("layers: [{name: A, rest: B, states: {B: }, triggers: [BToC]}]", "Wrong.yaml:1: layer A has no state 'C'");
    // Trigger names are split at To, so a state with To in its own name could not be told apart.
    refuses("layers: [{name: A, rest: GoToBed, states: {GoToBed: }}]", "'To'");
    refuses("layers: [{name: A, rest: B, states: {B: {choose: Mood, of: {0: X}}}}]", "no parameter 'Mood'");
    refuses("layers: [{name: A, rest: B, state: {B: }}]", "unknown field 'state'");
}

}  // namespace
}  // namespace brakken
