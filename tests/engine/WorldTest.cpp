/*
 * Checks the life of objects and components: the order of their steps, copying, removal, look-ups,
 * places in a hierarchy, routines, loading from text and random numbers. Tracer components write a
 * letter for each step into one shared string. Building leaves the trace as it is, so that
 * creation can be checked, while Frame() clears it first and returns only what that frame added.
 * The world is shared too, and is unloaded after each test.
 */
#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

std::string s_sWorldTrace;  // what ran, in order

class WorldTracer : public Component {
public:
    static void Describe(Fields& f) {
        f("Name", &WorldTracer::m_sName);
        f("Friend", &WorldTracer::m_pFriend);
        f("HidesItself", &WorldTracer::m_bHidesItself);
        f("Friends", &WorldTracer::m_pFriends);
    }
    void OnCreate() override {
        Note('c');
        // Settings from the file are already filled in when this runs, otherwise the flag could
        // not be seen here.
        if (m_bHidesItself) GetObject().SetActive(false);
    }
    void OnEnabled() override { Note('e'); }
    void OnDisabled() override { Note('d'); }
    void OnFirstFrame() override { Note('f'); }
    void Update() override { Note('u'); }
    void LateUpdate() override { Note('l'); }
    void OnDestroy() override { Note('x'); }
    // Writes the name and one letter, so "ac" is the creation of a.
    void Note(char what) { s_sWorldTrace += m_sName + what + ' '; }

    std::string m_sName;
    Ref<WorldTracer> m_pFriend;
    std::vector<Ref<Object>> m_pFriends;
    bool m_bHidesItself = false;
};

// Behaves like its base; it differs only in the -10 it is registered with, which puts it before
// the plain tracers in every step.
class EarlyTracer : public WorldTracer {};

// Deliberately no Component, to show that look-ups also go by interface.
struct Pushable {
    virtual ~Pushable() = default;
    virtual int Push() = 0;
};
class Cart : public Component, public Pushable {
public:
    int Push() override { return 7; }
};

class Thrower : public Component {
public:
    void Update() override {
        // Counted before the error, so the number tells how often the call was begun.
        ++m_iRuns;
        // Nothing is ever assigned to this reference, so using it throws.
        m_pNobody->GetObject();
    }
    Ref<Component> m_pNobody;
    int m_iRuns = 0;
};

class WorldTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        RegisterComponent<WorldTracer>("WorldTracer");
        RegisterComponent<EarlyTracer>("EarlyTracer", -10);
        Time::UseFixedFrames();
    }
    // Also drops what the unloading after the previous test may have written.
    void SetUp() override { s_sWorldTrace.clear(); }
    void TearDown() override { World::UnloadAll(); }

    static std::vector<Object*> Build(const char* yaml) {
        return SceneFiles::Build(Value::Parse(yaml, "test.yaml"), nullptr, false);
    }
    static std::string Frame() {
        s_sWorldTrace.clear();
        World::RunFrame(0);
        return s_sWorldTrace;
    }
};

TEST_F(WorldTest, StepsRunInTheOrderOfALife) {
    const auto objects = Build("[{name: A, WorldTracer: {Name: a}}, {name: B, EarlyTracer: {Name: b}}]");
    // B stands second in the file but goes first. Each is created and enabled before the next
    // one's turn.
    EXPECT_EQ(s_sWorldTrace, "bc be ac ae ");
    // A step is done for all before the next step begins.
    EXPECT_EQ(Frame(), "bf af bu au bl al ");
    objects[0]->SetActive(false);
    // Disabling is told at once, without waiting for a frame.
    EXPECT_EQ(s_sWorldTrace, "bf af bu au bl al ad ");
    EXPECT_EQ(Frame(), "bu bl ");
    objects[0]->SetActive(true);
    // No second f: the first frame comes once in a life, however often the object is switched off
    // and on.
    EXPECT_EQ(Frame(), "bu au bl al ");
    World::Remove(objects[0]);
    // After the removal there are no more updates, but the destruction waits for the end of the
    // frame.
    EXPECT_EQ(Frame(), "bu bl ax ");
}

TEST_F(WorldTest, ADisabledComponentIsCreatedButTakesNoStep) {
    const auto objects = Build("[{name: A, WorldTracer: {Name: a, enabled: false}}]");
    EXPECT_EQ(s_sWorldTrace, "ac ");
    EXPECT_EQ(Frame(), "");
    WorldTracer* tracer = objects[0]->GetComponent<WorldTracer>();
    tracer->SetEnabled(true);
    tracer->SetEnabled(false);
    tracer->SetEnabled(true);
    // Switching back and forth before the first frame still gives a single f.
    EXPECT_EQ(Frame(), "af au al ");
}

TEST_F(WorldTest, WhatHidesItselfAtItsCreationWaitsForItsFirstActivation) {
    const auto objects =
        Build("[{name: A, WorldTracer: {Name: a, HidesItself: true}, children: [{name: B, WorldTracer: {Name: b}}]}]");
    // No e, as it was hidden before it could be enabled. The child inside is not even created
    // until its parent is shown.
    EXPECT_EQ(s_sWorldTrace, "ac ");
    EXPECT_EQ(Frame(), "");
    objects[0]->SetActive(true);
    EXPECT_EQ(Frame(), "af bf au bu al bl ");
}

TEST_F(WorldTest, CopiesPointIntoThemselves) {
    const auto objects = Build(R"(
- name: Top
  WorldTracer: {Name: t, Friend: Top/Below, Friends: [Top/Below, Other]}
  children: [{name: Below, WorldTracer: {Name: b}}]
- name: Other
)");
    WorldTracer* original = objects[0]->GetComponent<WorldTracer>();
    WorldTracer* copy = World::Copy(*objects[0])->GetComponent<WorldTracer>();
    EXPECT_EQ(copy->m_sName, "t");
    // A reference into the copied tree leads to the matching part of the copy.
    EXPECT_EQ(copy->m_pFriend.Get(), copy->GetTransform().Child(0)->GetObject().GetComponent<WorldTracer>());
    EXPECT_NE(copy->m_pFriend.Get(), original->m_pFriend.Get());
    // One that leads out of the tree still means the same object as before.
    EXPECT_EQ(copy->m_pFriends[1].Get(), objects[1]);
}

TEST_F(WorldTest, RemovedThingsReadAsNoneButStayReadable) {
    Object* object = World::Create("Thing");
    const Ref<WorldTracer> tracer = object->AddComponent<WorldTracer>();
    tracer->m_sName = "still here";
    World::Remove(object);
    // Reads as none right after the removal, before any frame has run.
    EXPECT_FALSE(tracer);
    EXPECT_THROW(tracer->Note('?'), NothingThere);
    World::RunFrame(0);
    // Peek() goes past that check. The memory is kept while a reference exists, even after the
    // frame that destroys the object.
    EXPECT_EQ(tracer.Peek()->m_sName, "still here");
}

TEST_F(WorldTest, LookUpsFindInterfacesAndDerivedTypes) {
    Object* object = World::Create("Thing");
    object->AddComponent<EarlyTracer>();
    object->AddComponent<Cart>();
    EXPECT_EQ(object->GetComponent<Pushable>()->Push(), 7);
    EXPECT_TRUE(object->GetComponent<WorldTracer>());
    // A reference can hold an interface as well and still reach the component behind it.
    EXPECT_EQ(Ref<Pushable>(object->GetComponent<Pushable>())->Push(), 7);
}

TEST_F(WorldTest, AnErrorEndsOneCallOnly) {
    std::vector<Thrower*> throwers;
    for (int i = 0; i < 3; ++i) throwers.push_back(World::Create("T")->AddComponent<Thrower>());
    World::RunFrame(0);
    World::RunFrame(0);
    // Each threw in both frames, yet kept neither the others nor its own next call from running.
    for (const Thrower* thrower : throwers) EXPECT_EQ(thrower->m_iRuns, 2);
}

TEST_F(WorldTest, ParentsMoveTheirChildren) {
    Transform& parent = World::Create("P")->GetTransform();
    Transform& child = World::Create("C")->GetTransform();
    child.SetPosition({0, 0, 5});
    child.SetParent(&parent);
    parent.SetPose({10, 0, 0}, FromEuler({0, 90, 0}));
    // A quarter turn about y carries 0, 0, 5 to 5, 0, 0, and the parent's 10 makes 15.
    EXPECT_LT(glm::length(child.Position() - Vec3(15, 0, 0)), 1e-4f);
    child.SetParent(nullptr);
    // Let go of, the child stays where it was in the world, so its local place becomes the former
    // world place.
    EXPECT_LT(glm::length(child.LocalPosition() - Vec3(15, 0, 0)), 1e-4f);
    EXPECT_LT(glm::length(child.ToLocal(child.ToWorld({1, 2, 3})) - Vec3(1, 2, 3)), 1e-4f);
}

// Whoever is read, moved and hung elsewhere in whatever order: each stands where the chain above him puts him.
TEST_F(WorldTest, PlacesAreTrueHoweverTheyAreAskedFor) {
    // A fixed seed repeats the same moves, so a failure can be found again by its number i.
    Random::Seed(7);
    std::vector<Transform*> all;
    for (int i = 0; i < 30; ++i)
        all.push_back(&World::Create("T", i % 7 ? all[all.size() / 2] : nullptr)->GetTransform());
    const auto any = [&] { return all[static_cast<size_t>(Random::Range(0, 30))]; };
    // The plain way to compute it: from the object up to the root, applying each local pose in
    // turn. It keeps nothing between calls, so it can judge whatever the transforms remember.
    const auto place = [](Vec3 point, const Transform* at) {
        for (; at; at = at->Parent()) point = at->LocalPosition() + at->LocalRotation() * point;
        return point;
    };
    for (int i = 0; i < 3000; ++i) {
        Transform* one = any();
        const int what = Random::Range(0, 8);
        if (what < 3) one->SetLocalPose({Random::Value(), Random::Value(), Random::Value()}, Random::Rotation());
        // The parent drawn may be the object itself or one below it. SetParent() must not let such
        // a ring come about, or place() would never end.
        if (what == 3) one->SetParent(Random::Value() < 0.2f ? nullptr : any(), Random::Value() < 0.5f);
        // Usually not the one just changed, so changes also have to reach objects further down
        // that were read before.
        const Transform* other = any();
        ASSERT_LT(glm::length(other->ToWorld({1, 0, 0}) - place({1, 0, 0}, other)), 1e-2f) << i;
    }
}

// Keeps a reference across its waits, so the counted variable has to outlive the routine.
Routine Count(int& count) {
    ++count;
    co_await Seconds(0.05f);
    ++count;
    co_await NextFrame();
    ++count;
}

TEST_F(WorldTest, RoutinesRunAtOnceThenWaitAndEndWithTheirObject) {
    Object* object = World::Create("Thing");
    WorldTracer* tracer = object->AddComponent<WorldTracer>();
    int finished = 0, cut = 0;
    const RoutineHandle handle = tracer->Launch(Count(finished));
    // Launching runs it up to its first wait at once.
    EXPECT_EQ(finished, 1);
    Time::Hold(this);
    for (int i = 0; i < 10; ++i) World::RunFrame(0);
    EXPECT_EQ(finished, 1) << "game time stands still";
    Time::Release(this);
    // Three frames for 0.05 s and one for NextFrame(), with one to spare.
    for (int i = 0; i < 5; ++i) World::RunFrame(0);
    EXPECT_EQ(finished, 3);
    EXPECT_FALSE(handle.IsRunning());
    tracer->Launch(Count(cut));
    // Switching the object off ends its routine for good; switching it on again does not resume
    // it.
    object->SetActive(false);
    object->SetActive(true);
    for (int i = 0; i < 10; ++i) World::RunFrame(0);
    EXPECT_EQ(cut, 1);
}

TEST_F(WorldTest, WrongContentIsRefusedWithPlaceAndName) {
    const struct {
        const char* yaml;
        const char* error;
    } cases[] = {
        {"- name: A\n  Tracre: {}", "test.yaml:2: unknown component or property 'Tracre'"},
        {"- name: A\n  WorldTracer:\n    Nmae: a", "test.yaml:3: unknown field 'Nmae' of WorldTracer"},
        {"- name: A\n  WorldTracer: {HidesItself: maybe}", "test.yaml:2: 'maybe' is neither true nor false"},
        {"- name: A\n  WorldTracer: {Friend: B}", "test.yaml:2: there is no object 'B'"},
        {"- name: A\n  template: Nothing", "test.yaml:2: there is no template 'Nothing'"},
        {"- name: A\n  position: [1, 2]", "test.yaml:2: expected 3 numbers"},
        {"- make: {Nobody: {a: 1}}", "test.yaml:1: nothing makes 'Nobody'"},
    };
    for (const auto& [yaml, error] : cases) {
        try {
            Build(yaml);
            ADD_FAILURE() << yaml << " was accepted";
        } catch (const ContentError& refused) {
            // The whole message is compared, so a change of wording has to be made here too.
            EXPECT_STREQ(refused.what(), error);
        }
    }
}

TEST_F(WorldTest, RandomIntegersLeaveOutTheUpperEnd) {
    Random::Seed(1);
    bool low = false, high = false;
    for (int i = 0; i < 1000; ++i) {
        const int drawn = Random::Range(-2, 3);
        ASSERT_TRUE(drawn >= -2 && drawn < 3);
        // Five numbers are possible, and in 1000 draws both outer ones have to turn up.
        low = low || drawn == -2;
        high = high || drawn == 2;
    }
    EXPECT_TRUE(low && high);
    // An empty range gives its lower end instead of failing.
    EXPECT_EQ(Random::Range(5, 5), 5);
}

}  // namespace
}  // namespace brakken
