// The clips, clip sets and state machines that the game is shipped with.
#include "engine/animation/Animator.h"
#include "engine/animation/NameHash.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include <gtest/gtest.h>

namespace brakken {
namespace {

bool Has(const Clip& clip, int event) {
    return std::ranges::any_of(clip.m_pEvents, [&](const ClipEvent& e) { return e.m_iValue == event; });
}

// Clip names are the file names without their extension. Directory order is unspecified, so they
// are sorted to make failures come out in the same order everywhere. A folder that does not exist
// throws.
std::vector<std::string> ClipsOf(const std::string& rig) {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(AssetFolder() + "/clips/" + rig)) {
        const std::string name = file.path().stem();
        if (name != "Rig" && name != "Poses") names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
}

// The machines that count as users of clips and slots. A clip or slot that only a further machine
// uses fails the tests below until that machine is added here.
constexpr const char* kMachines[] = {"Character", "Resting"};

// Resolves each machine against each clip set and gathers the clips by address, then looks for the
// clip of each file among them. This rests on FindClip and For handing out the same object for the
// same clip; an equal copy would count as unplayed.
TEST(AnimationContent, EveryClipLoadsAndIsPlayedBySomebody) {
    std::set<const Clip*> played;
    for (const std::string& set : ClipSet::Names()) {
        for (const char* machine : kMachines) {
            const auto& clips = StateMachine::Get(machine).For(ClipSet::Get(set)).m_pClips;
            played.insert(clips.begin(), clips.end());
        }
    }
    for (const auto& rig : std::filesystem::directory_iterator(AssetFolder() + "/clips")) {
        for (const std::string& name : ClipsOf(rig.path().filename())) {
            EXPECT_TRUE(played.contains(FindClip(Rig::Get(rig.path().filename()), name))) << name;
        }
    }
}

TEST(AnimationContent, AClipSetChangesOnlyWhatTheMachineKnows) {
    const auto isKnown = [](const std::string& slot) {
        return std::ranges::any_of(kMachines, [&](const char* machine) {
            const auto& names = StateMachine::Get(machine).m_pClipNames;
            return std::ranges::find(names, slot) != names.end();
        });
    };
    for (const std::string& set : ClipSet::Names()) {
        for (const auto& [slot, clip] : ClipSet::Get(set).m_pClips) {
            EXPECT_TRUE(isKnown(slot)) << set << ": " << slot;
        }
    }
}

// A blow without its hit frame never lands, one without its end leaves the fighter stuck, a cast must release its
// skill.
TEST(AnimationContent, BlowsAndCastsCarryTheEventsThatTheGameWaitsFor) {
    const StateMachine& machine = StateMachine::Get("Character");
    for (const std::string& set : ClipSet::Names()) {
        const auto& clips = machine.For(ClipSet::Get(set)).m_pClips;
        for (size_t i = 0; i < clips.size(); ++i) {
            // The clips run parallel to m_pClipNames, so one index serves both. A null entry is a
            // slot that this set leaves without a clip.
            if (!clips[i]) continue;
            const std::string& slot = machine.m_pClipNames[i];
            const std::string where = set + ": " + slot + " is " + clips[i]->m_sName;
            if (slot.starts_with("Skill")) {
                EXPECT_TRUE(Has(*clips[i], 6)) << where;
                EXPECT_TRUE(Has(*clips[i], 4) || Has(*clips[i], 15)) << where;
            }
            EXPECT_TRUE(!slot.starts_with("Cast") || Has(*clips[i], 17)) << where;
            EXPECT_TRUE(!slot.starts_with("Switch") || Has(*clips[i], 9)) << where;
        }
    }
}

// The game reads which trigger leads from where to where out of the parameters' names.
TEST(AnimationContent, EveryActionCanBeLeftByATrigger) {
    const StateMachine& machine = StateMachine::Get("Character");
    for (const StateMachine::Layer& layer : machine.m_pLayers) {
        for (const StateMachine::State& state : layer.m_pStates) {
            const bool byNameOnly = state.m_sName.starts_with("GetUp");
            if (state.m_iThen < 0 || byNameOnly) continue;
            // A state SkillA in a layer that rests in Idle asks for the parameter SkillAToIdle. A
            // negative index means that the machine has no parameter of that name.
            const int back = machine.FindParameter(
                NameHash(state.m_sName + "To" + layer.m_pStates[static_cast<size_t>(layer.m_iRest)].m_sName));
            EXPECT_GE(back, 0) << state.m_sName;
        }
    }
}

TEST(AnimationContent, FeetStayOnTheGroundWhileWalkingAndFighting) {
    Object* object = World::Create("model");
    BuildBones(Rig::Get("Human"), object->GetTransform());
    auto* animator = object->AddComponent<Animator>();
    animator->SetClips(&ClipSet::Get("Human"));
    animator->SetMachine(&StateMachine::Get("Character"));
    // Takes the lower of two points of the sole, one at either end and both 0.09 below the bone,
    // so a foot tilted onto one end still counts as touching the ground.
    const auto soleHeight = [&](const char* foot) {
        const Transform* bone = animator->Bones()[static_cast<size_t>(Rig::Get("Human").Find(foot))];
        return std::min(bone->ToWorld({0, -0.09f, -0.06f}).y, bone->ToWorld({0, -0.09f, 0.15f}).y);
    };
    for (int frame = 0; frame < 200; ++frame) {
        // Integer division holds the value for 50 frames at a time: 0, 1, 2, then 3. The trigger
        // falls on frames 20, 90 and 160, so the blow is asked for at 0, 1 and 3.
        animator->SetFloat(NameHash("MovementZ"), static_cast<float>(frame / 50));
        if (frame % 70 == 20) animator->SetTrigger(NameHash("IdleToSkillA"));
        animator->Run(1.0f / 30);
        EXPECT_NEAR(std::min(soleHeight("FootL"), soleHeight("FootR")), 0, 1e-3f) << frame;
    }
    World::UnloadAll();
}

// Whoever walks does not skate: the foot that carries him stays where it is.
TEST(AnimationContent, FeetStandStillWhileTheBodyPassesOverThem) {
    Object* object = World::Create("model");
    BuildBones(Rig::Get("Human"), object->GetTransform());
    auto* animator = object->AddComponent<Animator>();
    animator->SetClips(&ClipSet::Get("OneHand"));
    animator->SetMachine(&StateMachine::Get("Character"));
    struct Walk {
        float m_fAside, m_fForward, m_fSpeed;
        bool m_bCrouches = false;
    };
    // The second and third walk differ in speed alone, 1.7 against 1.3, so the legs have to follow
    // GroundSpeed and not just the direction.
    constexpr Walk walks[] = {{0, 0.2f, 0.6f}, {0, 0.6f, 1.7f},  {0, 0.6f, 1.3f},        {0, -0.25f, 0.65f},
                              {0.6f, 0, 1.5f}, {-0.6f, 0, 1.5f}, {0, 0.42f, 1.1f, true}, {0.42f, 0, 1.1f, true}};
    for (const Walk& walk : walks) {
        animator->SetFloat(NameHash("MovementX"), walk.m_fAside);
        animator->SetFloat(NameHash("MovementZ"), walk.m_fForward);
        animator->SetFloat(NameHash("GroundSpeed"), walk.m_fSpeed);
        animator->SetBool(NameHash("Crouch"), walk.m_bCrouches);
        // Two seconds let the blend from the previous walk pass before anything is measured.
        for (int frame = 0; frame < 120; ++frame) animator->Run(1.0f / 60);
        // How far the body would travel in one frame. The model itself stays in place, so the foot
        // that carries it should move back by this much: about 0.028 at a speed of 1.7.
        const Vec3 step = Normalized(Vec3(walk.m_fAside, 0, walk.m_fForward)) * (walk.m_fSpeed / 60);
        const auto place = [&](const char* foot) {
            return animator->Bones()[static_cast<size_t>(Rig::Get("Human").Find(foot))]->Position();
        };
        float slid = 0;
        for (int frame = 0; frame < 240; ++frame) {
            // Chosen before the frame and kept for it, since comparing two different feet would
            // count the gap between them as sliding.
            const char* standing = place("FootL").y < place("FootR").y ? "FootL" : "FootR";
            const Vec3 before = place(standing);
            animator->Run(1.0f / 60);
            const Vec3 way = place(standing) - before + step;
            slid += glm::length(Vec2(way.x, way.z));
        }
        // 240 frames are 4 seconds, so this is the mean sliding speed. A walk at 1.7 has to stay
        // below 0.51.
        EXPECT_LT(slid / 4, walk.m_fSpeed * 0.3f) << walk.m_fAside << " " << walk.m_fForward << " " << walk.m_bCrouches;
    }
    World::UnloadAll();
}

}  // namespace
}  // namespace brakken
