/*
 * Plays small timelines built from text and compares what their clips report. A clip asset read
 * from the file makes a behaviour for the director, and the behaviour writes each of its calls
 * into one shared trace string. The fixture registers the types before anything is built, clears
 * the trace after building and again before each run of frames, and unloads the world after each
 * test. An expected string thus holds just what happened since the last clearing, in order.
 */
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/timeline/Timeline.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

// Marks after a clip's name: + for OnPlay, a number for PrepareFrame, - for OnPause, x for
// OnGraphStop. "end" comes from the listener.
std::string s_sCutSceneTrace;

struct NoteBehavior : ClipBehavior {
    std::string m_sName;
    TimelineDirector* m_pGraph = nullptr;
    Ref<Transform> m_pTarget;
    bool m_bStops = false;

    void OnPlay(const ClipTime&) override {
        s_sCutSceneTrace += m_sName + "+ ";
        // Stops the director from within its own callback, while it is still busy starting clips.
        if (m_bStops) m_pGraph->Stop();
    }
    void PrepareFrame(const ClipTime& time) override {
        // The share of the clip that has passed, in percent. Adding 0.5 before the cast rounds to
        // the nearest: 1 of 6 is 16.67 and is written as 17.
        s_sCutSceneTrace +=
            m_sName + std::to_string(static_cast<int>(time.m_fTime / time.m_fDuration * 100 + 0.5)) + ' ';
    }
    void ProcessFrame(const ClipTime&, Object* bound) override {
        // Both may be missing: a clip without a Target leaves the bound object where it is.
        if (bound && m_pTarget) bound->GetTransform().SetPosition(m_pTarget->Position());
    }
    void OnPause() override { s_sCutSceneTrace += m_sName + "- "; }
    void OnGraphStop() override { s_sCutSceneTrace += m_sName + "x "; }
};

struct NoteClip : ClipAsset {
    std::string m_sName;
    Ref<Transform> m_pTarget;
    bool m_bStops = false;
    static void Describe(Fields& f) {
        f("Name", &NoteClip::m_sName);
        f("Target", &NoteClip::m_pTarget);
        f("Stops", &NoteClip::m_bStops);
    }
    // The behaviour gets copies of the settings, but only a bare pointer to the director, so it
    // must not be used after the director is gone.
    std::unique_ptr<ClipBehavior> CreatePlayable(TimelineDirector& graph) override {
        auto behavior = std::make_unique<NoteBehavior>();
        behavior->m_sName = m_sName;
        behavior->m_pGraph = &graph;
        behavior->m_pTarget = m_pTarget;
        behavior->m_bStops = m_bStops;
        return behavior;
    }
};

class Ending : public Component, public TimelineListener {
public:
    void OnTimelineFinished() override { s_sCutSceneTrace += "end "; }
};

class TimelineTest : public testing::Test {
protected:
    // Names in the files are looked up among the registered types, so this has to come before the
    // first Build().
    static void SetUpTestSuite() {
        RegisterTimelineComponents();
        RegisterClipAsset<NoteClip>("NoteClip");
        RegisterComponent<Ending>("Ending");
        StartTimelines();
        Time::UseFixedFrames();
    }
    void TearDown() override {
        // The time scale outlives a test. One that ended early while time stood still would
        // otherwise halt the next.
        Time::SetScale(1);
        World::UnloadAll();
    }
    // Frames last 1/60 s: times in the file are written in frames.
    static TimelineDirector* Build(const std::string& clips) {
        // The clips are pasted into the only track, which is bound to Hero. Story comes first in
        // the list, so objects[0] carries the director, and being named as Finish it also hears of
        // the end through its Ending.
        const auto objects = SceneFiles::Build(Value::Parse(R"(
- name: Story
  Ending:
  TimelineDirector: {Finish: Story, Speed: 60, Tracks: [{Kind: Walk, Binding: Hero, Clips: [)" +
                                                                clips + R"(]}]}
- name: Hero
- {name: Gate, position: [3, 0, 0]}
)",
                                                            "test.yaml"),
                                               nullptr, false);
        s_sCutSceneTrace.clear();
        return objects[0]->GetComponent<TimelineDirector>();
    }
    static std::string Frames(int count) {
        s_sCutSceneTrace.clear();
        for (int i = 0; i < count; ++i) World::RunFrame(0);
        return s_sCutSceneTrace;
    }
};

TEST_F(TimelineTest, ClipsStartRunAndStopInOrder) {
    Build("{Start: 1, Duration: 2, NoteClip: {Name: a, Target: Gate}}, {Start: 2, Duration: 2, NoteClip: {Name: b}}");
    // Speed 60 at 1/60 s makes one unit a frame. At time 2 the first clip is half through and the
    // second begins; at 3 the first is complete and pauses; at 4 the second follows, then both are
    // stopped and the end is told.
    EXPECT_EQ(Frames(4), "a+ a0 a50 b+ b0 a100 a- b50 b100 b- ax bx end ");
    EXPECT_EQ(World::Find("Hero")->GetTransform().Position().x, 3);
    EXPECT_EQ(Frames(3), "");
}

TEST_F(TimelineTest, NothingIsLostInALongFrame) {
    TimelineDirector* director =
        Build("{Start: 1, Duration: 2, NoteClip: {Name: a}}, {Start: 4, Duration: 6, NoteClip: {Name: b}}");
    // Five units a frame. The first frame goes from 0 to 5 and passes the whole of a, which still
    // gets its start, its last state and its pause; b stands at (5 - 4) / 6.
    director->m_fSpeed = 300;
    EXPECT_EQ(Frames(2), "a+ a100 a- b+ b17 b100 b- ax bx end ");
}

TEST_F(TimelineTest, PausingStopsClipsButStandingStillDoesNot) {
    TimelineDirector* director = Build("{Start: 0, Duration: 4, NoteClip: {Name: a}}");
    Frames(1);
    Time::SetScale(0);
    // With time standing still the clip is prepared again at the same place, without a pause or a
    // new start.
    EXPECT_EQ(Frames(2), "a25 a25 ");
    Time::SetScale(1);
    director->Pause();
    // Whatever Pause() itself traces is gone by now, since Frames() clears first.
    EXPECT_EQ(Frames(2), "");
    director->Play();
    EXPECT_EQ(Frames(1), "a+ a50 ");
}

TEST_F(TimelineTest, PlaysBackwardsAndScrubs) {
    TimelineDirector* director = Build("{Start: 0, Duration: 4, NoteClip: {Name: a}}");
    // Takes effect at once, without a frame.
    director->SetTime(3);
    EXPECT_EQ(s_sCutSceneTrace, "a+ a75 ");
    director->m_fSpeed = -60;
    // Backwards the timeline is over when it reaches 0, and its end is told just as at the other
    // side.
    EXPECT_EQ(Frames(3), "a50 a25 a0 a- ax end ");
}

TEST_F(TimelineTest, AClipMayStopItsOwnTimeline) {
    Build("{Start: 0, Duration: 4, NoteClip: {Name: a, Stops: true}}, {Start: 0, Duration: 4, NoteClip: {Name: b}}");
    // b was never started, so it gets no pause, yet it is stopped like a. A timeline that is
    // stopped does not tell its end.
    EXPECT_EQ(Frames(3), "a+ a- ax bx ");
}

TEST_F(TimelineTest, ACopyHasClipsOfItsOwn) {
    TimelineDirector* director = Build("{Start: 0, Duration: 4, NoteClip: {Name: a}}");
    const TimelineDirector* copy = World::Copy(director->GetObject())->GetComponent<TimelineDirector>();
    // Different ids show that the copy has an asset of its own, the next check that its settings
    // came along.
    EXPECT_NE(copy->Tracks()[0].m_pClips[0].m_pAsset->Id(), director->Tracks()[0].m_pClips[0].m_pAsset->Id());
    EXPECT_EQ(static_cast<const NoteClip&>(*copy->Tracks()[0].m_pClips[0].m_pAsset).m_sName, "a");
}

TEST_F(TimelineTest, AnUnknownKindOfClipIsRefused) {
    EXPECT_THROW(Build("{Start: 0, Duration: 4, DanceClip: {}}"), ContentError);
}

}  // namespace
}  // namespace brakken
