// Whole frames of matches in a real place, on one core.
#include "game/bodies/match/Match.h"

#include "bench/Game.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/Random.h"
#include "engine/scene/World.h"
#include "game/base/core/GameManager.h"
#include "game/tables/data/StaticInfo.h"

#include <filesystem>

#include <benchmark/benchmark.h>
#include <unistd.h>

namespace brakken {
namespace {

// Ends when the fighters begin to walk.
void BeginBattle(int fighters) {
    StartGame();
    Random::Seed(1);
    GameManager& game = *GameManager::Instance;
    game.m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
    game.m_sSceneNameForShow = "Plains_154";
    // Each side gets half, so 134 fighters make 67 against 67. The number should be even: the
    // division drops a remainder, but MaxPlayerCount below takes the full number.
    game.m_iLevelSelectTeamACount = game.m_iLevelSelectTeamBCount = fighters / 2;
    StaticInfo::MaxPlayerCount = fighters;
    SetThreadCount(1);
    GameManager::LoadScene("");
    // The match may come into being only some frames after the load. The loop below therefore
    // tests the instance for null first and plays until the state is Start.
    Run(10);
    while (!Match::Instance() || Match::Instance()->m_eMatchState != EMatchState::Start) Run(1);
    Run(60);
}

void Walking(benchmark::State& state) {
    BeginBattle(static_cast<int>(state.range(0)));
    for (auto _ : state) World::RunFrame(0);
}
// The battle moves on with each frame, so a fixed count keeps the measured stretch the same from
// run to run.
BENCHMARK(Walking)->Arg(134)->Arg(600)->Unit(benchmark::kMillisecond)->Iterations(240);

void Fighting(benchmark::State& state) {
    BeginBattle(static_cast<int>(state.range(0)));
    // Plays 600 more frames, untimed, so that the armies have left the walking phase that the
    // benchmark above measures.
    Run(10 * 60);
    for (auto _ : state) World::RunFrame(0);
}
BENCHMARK(Fighting)->Arg(100)->Unit(benchmark::kMillisecond)->Iterations(1200);

}  // namespace
}  // namespace brakken
