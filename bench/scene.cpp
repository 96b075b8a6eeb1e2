// Objects, steps and checked references.
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

namespace brakken {
namespace {

// Times two basic costs of the scene: a frame with 3,000 components on 1,000 objects, and a pass
// over 5,000 checked references. Ticker serves both, as its sum gives Update some work and the
// reader a value to fetch. Both benchmarks unload their objects at the end, so they leave no
// components to slow down later ones.
class Ticker : public Component {
public:
    void Update() override { m_fSum += Time::Delta(); }
    float m_fSum = 0;
};

void UpdateComponents(benchmark::State& state) {
    Time::UseFixedFrames();
    for (int i = 0; i < 1000; ++i) {
        Object* object = World::Create("Thing");
        for (int k = 0; k < 3; ++k) object->AddComponent<Ticker>();
    }
    for (auto _ : state) World::RunFrame(0);
    World::UnloadAll();
}
BENCHMARK(UpdateComponents)->Unit(benchmark::kMicrosecond);

void ReadReferences(benchmark::State& state) {
    std::vector<Ref<Ticker>> references;
    for (int i = 0; i < 5000; ++i) references.emplace_back(World::Create("Thing")->AddComponent<Ticker>());
    float sum = 0;
    for (auto _ : state) {
        for (const Ref<Ticker>& reference : references) {
            // Get is called anew in each pass, because the check is what is measured. No frame is
            // played here, so every sum read is still 0.
            if (const Ticker* ticker = reference.Get()) sum += ticker->m_fSum;
        }
        benchmark::DoNotOptimize(sum);
    }
    World::UnloadAll();
}
BENCHMARK(ReadReferences)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace brakken
