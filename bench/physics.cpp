// Hits among a crowd, ground rays and a step of the simulation.
#include "engine/physics/Physics.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/Object.h"
#include "engine/scene/Random.h"
#include "engine/scene/World.h"

#include <cmath>

#include <benchmark/benchmark.h>

namespace brakken {
namespace {

// Times lines, sweeps, ground rays and whole frames over a field with jointed figures. Each
// benchmark starts with Fill, which clears the world, goes back to one thread and seeds the random
// numbers, so the order of the benchmarks does not matter. Move shifts and poses the figures
// through their transforms, and the frame played after it takes the new places into the
// simulation. The layers let a query pick the ground alone and keep limbs out of contacts.
constexpr int kGroundLayer = 1, kLimbLayer = 2, kWalkerLayer = 3;

// These are plain pointers into the world. They die with World::UnloadAll, so walkers from one
// Fill must not be used after the next.
struct Walker {
    Transform* m_pModel;
    std::vector<Transform*> m_pBones;
};

// A field of 300 m with a crowd in a square of `side` metres, each with a capsule and 17 colliders on bones.
std::vector<Walker> Fill(int count, float side) {
    static const bool started = [] {
        RegisterPhysicsComponents();
        StartPhysics();
        Time::UseFixedFrames();
        // Limbs touch no layer at all, so 17 colliders per figure make no contacts among the crowd
        // and are there for lines and sweeps.
        Physics::SetTouching({1u << kLimbLayer}, kAllLayers, false);
        return true;
    }();
    (void)started;
    World::UnloadAll();
    SetThreadCount(1);
    Random::Seed(1);
    Object* ground = World::Create("Ground");
    ground->SetLayer(kGroundLayer);
    // GroundRays repeats this height formula to start its rays just above the ground, so the two
    // must be changed together.
    ground->AddComponent<GroundCollider>()->SetHeights(
        HeightGrid::Make({-190, -190}, {380, 380}, 1.5f,
                         [](float x, float z) { return 3 * std::sin(x * 0.05f) * std::cos(z * 0.04f); }));
    std::vector<Walker> walkers;
    for (int i = 0; i < count; ++i) {
        Object* root = World::Create("Role");
        Object* model = World::Create("Model", &root->GetTransform());
        model->SetLayer(kWalkerLayer);
        model->AddComponent<BodyColliders>();
        auto* capsule = model->AddComponent<CapsuleCollider>();
        capsule->SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
        capsule->SetTrigger(true);
        // A kinematic body is moved by code and not by forces, which is what Move counts on.
        model->AddComponent<Body>()->SetKinematic(true);
        Walker walker{&model->GetTransform(), {}};
        Transform* parent = walker.m_pModel;
        for (int bone = 0; bone < 17; ++bone) {
            // Every fourth bone hangs on the model and the others on the bone before them. That
            // makes four chains of four, 0 to 3 up to 12 to 15, and bone 16 alone.
            Object* object = World::Create("Bone", bone % 4 == 0 ? walker.m_pModel : parent);
            object->SetLayer(kLimbLayer);
            // A chain starts beside the middle of the model, higher for each chain: bone 8 is at x
            // = 0.1 * (2 - 1) = 0.1 and y = 0.4 + 0.64 = 1.04. The other bones are set off from
            // their parent by a fixed step.
            object->GetTransform().SetLocalPosition(bone % 4 == 0 ? Vec3(0.1f * static_cast<float>(bone % 3 - 1),
                                                                         0.4f + 0.08f * static_cast<float>(bone), 0)
                                                                  : Vec3(0.12f, 0.05f, 0));
            object->AddComponent<CapsuleCollider>()->SetCapsule({0, 0.1f, 0}, 0.07f, 0.3f);
            // Must come after the bone is created, as the next bone in the chain takes it as its
            // parent.
            parent = &object->GetTransform();
            walker.m_pBones.push_back(parent);
        }
        // Halving the range makes side the full width: 40 gives places from -20 to 20. The model
        // is moved, not its root, and the bones go with it as its children.
        walker.m_pModel->SetPosition({Random::Range(-side, side) / 2, 0, Random::Range(-side, side) / 2});
        walkers.push_back(std::move(walker));
    }
    // Lets the new colliders go through a frame before a benchmark sends queries among them.
    World::RunFrame(0);
    return walkers;
}

void Move(std::vector<Walker>& walkers) {
    for (Walker& walker : walkers) {
        walker.m_pModel->SetPosition(walker.m_pModel->Position() + Vec3(0.02f, 0, 0.01f));
        // New random angles in each call mean that no limb keeps its last pose, so none of the 17
        // can be skipped as unmoved.
        for (Transform* bone : walker.m_pBones) bone->SetLocalRotation(FromEuler({Random::Value() * 20, 0, 0}));
    }
}

// One frame of a battle: all have moved and are posed anew, then 2,000 lines are cast.
void LinesAmongCharacters(benchmark::State& state) {
    std::vector<Walker> walkers = Fill(150, 40);
    const auto length = static_cast<float>(state.range(0));
    int hits = 0;
    for (auto _ : state) {
        state.PauseTiming();
        Move(walkers);
        state.ResumeTiming();
        // This frame belongs to the measured time: the cost of bringing the moved colliders up to
        // date is paid here or in the first line.
        World::RunFrame(0);
        for (int i = 0; i < 2000; ++i) {
            // The starting points cover the same 40 m square as the crowd, 1.2 m up, and the lines
            // run level in any direction.
            const Vec3 from(Random::Range(-20.0f, 20.0f), 1.2f, Random::Range(-20.0f, 20.0f));
            const float angle = Random::Value() * 6.28f;
            // The comparison counts as 0 or 1, so the counter below is the average number of lines
            // per frame that hit something.
            hits += Physics::Linecast(from, from + Vec3(std::cos(angle), 0, std::sin(angle)) * length).m_pCollider !=
                    nullptr;
        }
    }
    state.counters["hits"] = static_cast<double>(hits) / static_cast<double>(state.iterations());
}
BENCHMARK(LinesAmongCharacters)->Arg(1)->Arg(40)->Unit(benchmark::kMillisecond);

void BladesAmongCharacters(benchmark::State& state) {
    // Nobody moves in this benchmark, so no frame is played in the loop and only the sweeps are
    // timed.
    Fill(150, 40);
    int hits = 0;
    for (auto _ : state) {
        for (int i = 0; i < 60; ++i) {
            const Vec3 from(Random::Range(-20.0f, 20.0f), 1.2f, Random::Range(-20.0f, 20.0f));
            // Two separate random rotations: the first turns the box, the second turns the z axis
            // into the direction of the sweep, so the box does not always travel along one of its
            // own axes.
            hits += Physics::BoxSweep(from, {0.03f, 0.5f, 0.03f}, Random::Rotation(),
                                      Random::Rotation() * Vec3(0, 0, 1), 0.4f)
                        .m_pCollider != nullptr;
        }
    }
    state.counters["hits"] = static_cast<double>(hits) / static_cast<double>(state.iterations());
}
BENCHMARK(BladesAmongCharacters)->Unit(benchmark::kMillisecond);

void CrowdFrame(benchmark::State& state) {
    std::vector<Walker> walkers = Fill(static_cast<int>(state.range(0)), 100);
    for (auto _ : state) {
        state.PauseTiming();
        Move(walkers);
        state.ResumeTiming();
        World::RunFrame(0);
    }
}
BENCHMARK(CrowdFrame)->Arg(150)->Arg(600)->Unit(benchmark::kMillisecond);

void GroundRays(benchmark::State& state) {
    Fill(0, 1);
    // Must follow Fill, which sets the count back to 1.
    SetThreadCount(static_cast<size_t>(state.range(0)));
    std::vector<Probe> rays;
    for (int i = 0; i < 2000; ++i) {
        const float x = Random::Range(-150.0f, 150.0f), z = Random::Range(-150.0f, 150.0f);
        // Each ray starts 0.18 above the computed height and goes straight down for 1, so it meets
        // the ground near its start. The places stay within 150 of the middle, while the ground
        // reaches to 190.
        rays.push_back({{x, 3 * std::sin(x * 0.05f) * std::cos(z * 0.04f) + 0.18f, z}, {0, -1, 0}, 1});
    }
    // Sized beforehand, with one place for the answer to each ray.
    std::vector<RayHit> hits(rays.size());
    for (auto _ : state) Physics::RaycastAll(rays, hits, {1u << kGroundLayer}, ETriggers::Ignore);
}
BENCHMARK(GroundRays)->Arg(1)->Arg(4)->Unit(benchmark::kMillisecond)->UseRealTime();

// 1,000 solid capsules that code moves over 130,000 triangles, and 500 boxes: in the air, landing, or at rest.
void PhysicsStep(benchmark::State& state) {
    std::vector<Walker> walkers = Fill(0, 1);
    std::vector<Transform*> movers;
    for (int i = 0; i < 1500; ++i) {
        Object* object = World::Create("Body");
        // The first argument is the height from which the boxes fall; the capsules start at 0.
        object->GetTransform().SetPosition(
            {Random::Range(-140.0f, 140.0f), i < 1000 ? 0 : state.range(0), Random::Range(-140.0f, 140.0f)});
        if (i < 1000) {
            object->AddComponent<CapsuleCollider>()->SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
            movers.push_back(&object->GetTransform());
        } else {
            object->AddComponent<BoxCollider>();
        }
        // The first 1,000 bodies are moved by code, the last 500 are left to the simulation.
        object->AddComponent<Body>()->SetKinematic(i < 1000);
    }
    // The second argument says how far the fall has gone when the clock starts: 10 frames from a
    // height of 100 is still in the air, 70 from a height of 5 is about the landing, and 600 is at
    // rest.
    for (int i = 0; i < state.range(1); ++i) World::RunFrame(0);
    Time::SetPhysicsStep(1.0f / 60);
    for (auto _ : state) {
        for (Transform* mover : movers) mover->SetPosition(mover->Position() + Vec3(0.01f, 0, 0));
        World::RunFrame(0);
    }
    // The step is a global setting that outlives this function, so it goes to 0.02 before other
    // benchmarks run.
    Time::SetPhysicsStep(0.02f);
}
// Only 100 frames are measured, so that the boxes stay in the phase chosen by the arguments. A
// free number of iterations would let them all come to rest.
BENCHMARK(PhysicsStep)->Args({100, 10})->Args({5, 70})->Args({5, 600})->Unit(benchmark::kMillisecond)->Iterations(100);

}  // namespace
}  // namespace brakken
