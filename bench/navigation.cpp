// Building the walkable mesh of a square kilometre, and a crowd that walks on it.
#include "engine/navigation/Navigation.h"

#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/Object.h"
#include "engine/scene/Random.h"
#include "engine/scene/World.h"

#include <cmath>
#include <filesystem>
#include <thread>

#include <benchmark/benchmark.h>

namespace brakken {
namespace {

// Times building a navigation mesh, reading it back from a cache, and searching and walking on it.
// HillHeight alone gives the shape of the ground: the collider is filled from it, and houses,
// agents and destinations are set at its height. PutLand makes the same land each time from a
// fixed seed and returns a mesh that is not built yet, so each benchmark calls Build itself.
// Threads are raised for building and set back to 1 afterwards.
float HillHeight(float x, float z) {
    return 6 * std::sin(x * 0.012f) * std::cos(z * 0.015f) + std::sin(x * 0.07f + z * 0.05f);
}

// x and z are drawn independently, so the places fill a square with sides of 2 * reach, not a
// circle.
Vec3 RandomPlace(float reach) {
    const float x = Random::Range(-reach, reach), z = Random::Range(-reach, reach);
    return {x, HillHeight(x, z), z};
}

// A square kilometre of hills with 200 houses, each of seven boxes.
NavMesh* PutLand() {
    // The engine parts are registered and started once per process; the land below is made anew
    // for each call.
    static const bool started = [] {
        RegisterPhysicsComponents();
        RegisterNavigationComponents();
        StartPhysics();
        StartNavigation();
        Time::UseFixedFrames();
        return true;
    }();
    (void)started;
    // The benchmarks here leave their world standing, so the land of the one before must go first.
    World::UnloadAll();
    Random::Seed(4);
    World::Create("Ground")->AddComponent<GroundCollider>()->SetHeights(
        HeightGrid::Make({-500, -500}, {1000, 1000}, 2, HillHeight));
    for (int i = 0; i < 200; ++i) {
        Object* house = World::Create("House");
        // A roof corner reaches about 6 m from the middle of a house, so with 480 each house stays
        // inside the ground, which ends at 500.
        house->GetTransform().SetPosition(RandomPlace(480));
        house->GetTransform().SetEuler({0, Random::Range(0.0f, 360.0f), 0});
        // Each pair is a centre and a full size. The walls reach from -2 to 4 in height, so they
        // sink into the slope and leave no gap below. On the side at z = -4 the two pieces end at
        // x = -1 and x = 1, and the box between them begins at 3.3 - 0.5 = 2.8, which leaves a
        // doorway 2 m wide and 2.8 m high.
        const Vec3 walls[][2] = {{{-4, 1, 0}, {0.2f, 6, 8}},     {{4, 1, 0}, {0.2f, 6, 8}},
                                 {{0, 1, 4}, {8, 6, 0.2f}},      {{-2.5f, 1, -4}, {3, 6, 0.2f}},
                                 {{2.5f, 1, -4}, {3, 6, 0.2f}},  {{0, 3.3f, -4}, {2, 1, 0.2f}},
                                 {{0, 4, 0}, {8.4f, 0.2f, 8.4f}}};
        for (const auto& [center, size] : walls) house->AddComponent<BoxCollider>()->SetBox(center, size);
    }
    auto* mesh = World::Create("Mesh")->AddComponent<NavMesh>();
    mesh->SetLayers(kAllLayers);
    return mesh;
}

void BuildLand(benchmark::State& state) {
    NavMesh* mesh = PutLand();
    SetThreadCount(static_cast<size_t>(state.range(0)));
    for (auto _ : state) mesh->Build();
    SetThreadCount(1);
}
// Real time is reported because the work is spread over threads, and the processor time of the
// main thread would leave out the others.
BENCHMARK(BuildLand)->Arg(1)->Arg(8)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();

void ReadLand(benchmark::State& state) {
    const std::string folder = (std::filesystem::temp_directory_path() / "brakken-bench-mesh").string();
    // What an earlier run left is removed, so the first Build below has to make the mesh and write
    // it.
    std::filesystem::remove_all(folder);
    Navigation::SetCacheFolder(folder);
    NavMesh* mesh = PutLand();
    SetThreadCount(8);
    mesh->Build();
    std::this_thread::sleep_for(std::chrono::seconds(1));  // it is written in the background
    // The land has not changed since the first Build, so these calls can take the mesh from the
    // cache folder.
    for (auto _ : state) mesh->Build();
    SetThreadCount(1);
    Navigation::SetCacheFolder("");
    std::filesystem::remove_all(folder);
}
BENCHMARK(ReadLand)->Unit(benchmark::kMillisecond)->UseRealTime();

// 600 agents on their way to places within so many metres, each with a new one now and then.
void CrowdWalks(benchmark::State& state) {
    NavMesh* mesh = PutLand();
    SetThreadCount(8);
    mesh->Build();
    SetThreadCount(1);
    Navigation::SetSearchSteps(1000);
    const auto reach = static_cast<float>(state.range(0));
    std::vector<NavAgent*> agents;
    for (int i = 0; i < 600; ++i) {
        Object* object = World::Create("Walker");
        object->GetTransform().SetPosition(RandomPlace(200));
        agents.push_back(object->AddComponent<NavAgent>());
    }
    const auto send = [&](NavAgent* agent) {
        // The factor drops the height of the random place, which belongs to another spot. Only x
        // and z are used as an offset from the agent, and the next line takes the height at the
        // target itself.
        Vec3 to = agent->GetTransform().Position() + RandomPlace(reach) * Vec3(1, 0, 1);
        to.y = HillHeight(to.x, to.z);
        agent->SetDestination(to);
    };
    for (NavAgent* agent : agents) send(agent);
    // All 600 have just asked for a path at once; these frames let that rush pass before the clock
    // starts.
    for (int i = 0; i < 60; ++i) World::RunFrame(0);
    size_t next = 0;
    double waiting = 0;
    for (auto _ : state) {
        // One agent gets a new destination per frame, in turn, so each is sent again after 600
        // frames.
        send(agents[next++ % agents.size()]);
        World::RunFrame(0);
        // Each pending path adds 1, so the sum divided by the iterations is the average number of
        // agents waiting in a frame.
        for (const NavAgent* agent : agents) waiting += agent->IsPathPending();
    }
    state.counters["waiting"] = waiting / static_cast<double>(state.iterations());
}
BENCHMARK(CrowdWalks)->Arg(70)->Arg(400)->Unit(benchmark::kMillisecond);

void PathsAtOnce(benchmark::State& state) {
    NavMesh* mesh = PutLand();
    SetThreadCount(8);
    mesh->Build();
    SetThreadCount(1);
    NavPath path;
    // Both ends are drawn anew for each search, so the result is an average over short and long
    // ways, with the drawing included.
    for (auto _ : state) Navigation::FindPath(RandomPlace(400), RandomPlace(400), path);
}
BENCHMARK(PathsAtOnce)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace brakken
