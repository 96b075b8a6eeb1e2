// What a frame costs before the graphics card is asked: culling, sorting and filling instance data.
#include "engine/render/DrawList.h"
#include "engine/scene/World.h"
#include "game/base/look/figures/Figures.h"
#include "game/base/look/figures/Parts.h"

#include <benchmark/benchmark.h>
#include <glm/gtc/matrix_transform.hpp>

using namespace brakken;

namespace {

// Ranks of soldiers of all nations in front of a camera, as in the thick of a battle.
void Muster(int count) {
    // Muster is called for each size of the crowd, but the parts and figures are registered just
    // once per process.
    static const bool isReady = [] {
        RegisterParts();
        RegisterFigures();
        return true;
    }();
    (void)isReady;
    const char* const models[] = {"Guard0",     "Guard4",      "Guard7",      "Lord0",
                                  "Barbarian5", "Barbarian12", "KnightTeamA", "Guard1"};
    for (int i = 0; i < count; ++i) {
        Object& soldier = *World::Create("Soldier");
        // Twelve stand side by side, from x = -9 to 7.5. The division for z is done in floats, so
        // the ranks run at a slant: soldier 13 stands at x = -7.5 and z = 13 / 12 * 1.5 + 3 =
        // 4.625.
        soldier.GetTransform().SetPosition(
            {static_cast<float>(i % 12) * 1.5f - 9, 0, static_cast<float>(i) / 12 * 1.5f + 3});
        soldier.AddComponent<ModelRenderer>()->SetModel(Models::Find(models[i % 8]));
    }
}

void CullSortFill(benchmark::State& state) {
    Muster(static_cast<int>(state.range(0)));
    const Vec3 eye(0, 2.5f, -4);
    const Mat4 view = glm::lookAtLH(eye, Vec3(0, 1.4f, 6), Vec3(0, 1, 0));
    // The view is applied first and the projection second, so the region is the camera's frustum
    // in world space, and soldiers can be tested against it where they stand.
    const Region seen = Region::Of(glm::perspectiveLH_NO(50 * kDegToRad, 16.0f / 9, 0.15f, 1500.0f) * view);
    // One shadow region: a box 84 wide and high and 400 deep around the origin, turned along the
    // direction of the light. It is an array because Begin takes a list of them.
    const Region shadows[] = {Region::Of(glm::orthoLH_NO(-42.0f, 42.0f, -42.0f, 42.0f, -200.0f, 200.0f) *
                                         glm::lookAtLH(Vec3(0), Vec3(0.7f, -0.5f, -0.4f), Vec3(0, 1, 0)))};
    DrawList list;
    size_t calls = 0;
    float step = 0.01f;
    for (auto _ : state) {
        state.PauseTiming();
        // The sign changes in each iteration, so the crowd sways by 0.01 around its place. Each
        // transform changes, but nobody drifts out of view and the counts stay comparable.
        step = -step;  // everybody has moved since the last frame
        World::VisitRoots(
            [&](Object& root) { root.GetTransform().SetPosition(root.GetTransform().Position() + Vec3(step, 0, 0)); });
        state.ResumeTiming();
        // The order matters: Begin sets the eye and the regions that CollectAll culls against, and
        // Sort works on what was collected.
        list.Begin(eye, seen, shadows);
        list.CollectAll();
        list.Sort();
        calls = 0;
        // A batch counts as 0, 1 or 2 calls, one if anything in it is seen and one if anything
        // throws a shadow. The total starts at 0 in each iteration, so the counter shows the last
        // frame alone.
        for (const Batch* batch : list.Batches()) calls += !batch->m_pSeen.empty() + !batch->m_pShadows.empty();
        // Uses the result, so that the compiler cannot drop the counting.
        benchmark::DoNotOptimize(calls);
    }
    state.counters["calls"] = static_cast<double>(calls);
    state.counters["instances"] = static_cast<double>(list.InstanceCount());
    World::UnloadAll();
}
BENCHMARK(CullSortFill)->Arg(100)->Arg(600)->Unit(benchmark::kMillisecond);

}  // namespace
