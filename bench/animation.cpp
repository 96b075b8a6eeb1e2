// A crowd of animated figures.
#include "engine/animation/Animator.h"
#include "engine/animation/NameHash.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"

#include <filesystem>

#include <benchmark/benchmark.h>

namespace brakken {
namespace {

// 600 people: most walk or run, some fight, all at different moments.
void PoseCrowd(benchmark::State& state) {
    // If there is no asset folder at the path set so far, it is taken to lie two levels above the
    // working folder.
    if (!std::filesystem::exists(AssetFolder())) SetAssetFolder("../../assets");
    Time::UseFixedFrames();
    std::vector<Animator*> animators;
    for (int i = 0; i < 600; ++i) {
        Object* model = World::Create("model", &World::Create("Soldier")->GetTransform());
        BuildBones(Rig::Get("Human"), model->GetTransform());
        auto* animator = model->AddComponent<Animator>();
        // Every third figure (0, 3, 6 and so on) gets the Spear clips, the other 400 get Human.
        animator->SetClips(&ClipSet::Get(i % 3 ? "Human" : "Spear"));
        animator->SetMachine(&StateMachine::Get("Character"));
        animators.push_back(animator);
    }
    int frame = 0;
    for (auto _ : state) {
        state.PauseTiming();
        ++frame;
        for (int i = 0; i < 600; ++i) {
            Animator& animator = *animators[static_cast<size_t>(i)];
            // Each figure runs for 200 of 300 frames, shifted by its index: in frame 1, figures 0
            // to 198 run and 199 to 298 stand.
            const bool runs = (frame + i) % 300 < 200;
            animator.SetFloat(NameHash("MovementZ"), runs ? 2.0f : 0.0f);
            animator.SetFloat(NameHash("AttackDirection"), static_cast<float>(i % 3));
            // The indices are consecutive, so exactly 600 / 120 = 5 figures get the trigger in
            // each frame.
            if ((frame + i) % 120 == 0) animator.SetTrigger(NameHash("IdleToSkillA"));
            animator.GetTransform().SetLocalPosition({static_cast<float>(frame) * 0.01f, 0, 0});
        }
        // Only StepAnimators is timed; the inputs above are set while the clock stands.
        state.ResumeTiming();
        StepAnimators();
    }
    World::UnloadAll();
}
BENCHMARK(PoseCrowd)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace brakken
