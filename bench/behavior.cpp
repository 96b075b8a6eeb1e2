// A tick of a soldier's tree: 300 tasks, most of them conditions in front of branches that are not taken.
#include "engine/behavior/BehaviorTree.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"

#include <filesystem>
#include <fstream>

#include <benchmark/benchmark.h>

namespace brakken {
namespace {

// Times one tick of a behavior tree that is written as YAML to a temporary folder and then loaded
// by name. The task kinds are registered before SetTree, as the file refers to them by those
// names. IsNear fails for each Distance in the file, so no Sequence gets to its Walk, and the
// Selector goes through to the last Walk, which stays Running.
class IsNear : public Conditional {
public:
    static void Describe(Fields& f) { f("Distance", &IsNear::m_fDistance); }
    EStatus Update() override { return m_fDistance > 1000 ? EStatus::Success : EStatus::Failure; }
    float m_fDistance = 0;
};

class Walk : public Action {
    EStatus Update() override { return EStatus::Running; }
};

void TickTree(benchmark::State& state) {
    RegisterBehaviorComponents();
    RegisterTask<IsNear>("IsNear");
    RegisterTask<Walk>("Walk");
    const std::string folder = std::filesystem::temp_directory_path().string() + "/brakken-bench";
    std::filesystem::create_directories(folder + "/trees");
    std::ofstream file(folder + "/trees/Soldier.yaml");
    file << "root:\n  task: Selector\n  children:\n";
    // 74 branches of four tasks, the root and the last Walk make 298 tasks. LowerPriority goes to
    // branches 0, 4 and so on up to 72, which is 19 of them.
    for (int i = 0; i < 74; ++i) {
        file << "    - {task: Sequence, abort: " << (i % 4 == 0 ? "LowerPriority" : "None")
             << ", children: [{task: IsNear, Distance: " << i << "}, {task: IsNear}, {task: Walk}]}\n";
    }
    file << "    - {task: Walk}\n";
    // The text must be on disk before SetTree reads it; otherwise the stream would be flushed only
    // at the end of the function.
    file.close();
    SetAssetFolder(folder);
    BehaviorTree* tree = World::Create("Soldier")->AddComponent<BehaviorTree>();
    tree->SetTree("Soldier");
    for (auto _ : state) tree->Tick();
    World::UnloadAll();
}
BENCHMARK(TickTree)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace brakken
