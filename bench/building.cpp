// A town that is built over: 2,000 buildings, of which 500 work and 300 are belts.
#include "bench/Game.h"
#include "engine/platform/Parallel.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/Placement.h"
#include "game/kinds/building/Stations.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <filesystem>

#include <benchmark/benchmark.h>
#include <unistd.h>

namespace brakken {
namespace {

using enum EItemType;

// In rows, the first ones around the player.
void Stand(EItemType type, int place, float x = 0, float z = 0) {
    constexpr int kRow = 45;
    // Rows alternate around the first one: row 0, 1, 2, 3, 4 gives away 0, 1, -1, 2, -2. Place 100
    // is in row 2, column 10, so it stands at x = 30 - 66 = -36 and z = -3 - 18 = -21.
    const int row = place / kRow, away = row % 2 == 0 ? -row / 2 : row / 2 + 1;
    const Vec3 at(3.0f * static_cast<float>(place % kRow) - 66 + x, 0, 3.0f * static_cast<float>(away) - 18 + z);
    Erect(type, at, kNoRotation, FrameTime::m_fPlayedTime);
}

// Home, with so many tenths of the town.
void Settle(int tenths) {
    StartGame();
    // The same seed for each town keeps the runs comparable.
    Random::Seed(1);
    SetThreadCount(1);
    GameManager::Instance->m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
    GameManager::SetSceneData("Shelter_4", ETown::None);
    GameManager::Instance->m_iSceneNumberName = 4;
    World::Load("Shelter_4");
    // The match may not exist yet after these frames, so the loop below tests for null before it
    // reads the state, and plays on until the match is in Start.
    Run(10);
    while (!Match::Instance() || Match::Instance()->m_eMatchState != EMatchState::Start) Run(1);
    // With ten tenths this gives 150 crates, 300 belts, 200 dynamos, 100 PotatoMaturity and 200
    // furnaces, 950 in all. Walls then fill up the list to 2,000, and buildings that the scene
    // itself brings count towards that. With zero tenths nothing is added.
    int place = 0;
    for (int i = 0; i < 15 * tenths; ++i, place += 2) {  // crate, belts, crate
        Stand(WoodenCrate, place);
        Stand(ConveyorBelt, place, 0, 2);
        Stand(ConveyorBelt, place, 0, 4);
        // This counts on All<Build>() keeping the order of creation: after two belts, the crate is
        // third from the end. A further Stand in this loop would shift the index.
        AddToList(All<Build>()[All<Build>().size() - 3]->m_pStackItemList, Coal, 500);
    }
    for (int i = 0; i < 20 * tenths; ++i) Stand(Dynamo, place++);
    for (int i = 0; i < 10 * tenths; ++i) Stand(PotatoMaturity, place++);
    for (int i = 0; i < 20 * tenths; ++i) {
        Stand(Furnace, place++);
        // The furnace was just erected, so it is the last in the list.
        Build& furnace = *All<Build>().back();
        AddToList(furnace.m_pStackItemList, BronzeMineral, 300);
        Object::As<Compositor>(&furnace)->SetProductType(BronzeBullion);
    }
    while (static_cast<int>(All<Build>().size()) < 200 * tenths) Stand(LogWall1A1, place++);
    // Gives belts and furnaces time to get going before a benchmark starts its clock.
    Run(300);
}

// What the buildings add to a frame: the difference between none and 2,000.
void OneFrame(benchmark::State& state) {
    Settle(static_cast<int>(state.range(0)));
    for (auto _ : state) World::RunFrame(0);
    state.counters["buildings"] = static_cast<double>(All<Build>().size());
    // Counts ownerless items that lie on a belt after the last frame, which shows whether the
    // belts were really carrying something.
    state.counters["on belts"] = static_cast<double>(std::ranges::count_if(
        Match::Instance()->m_pAllNoOwnerItemHashSet, [](const Item* item) { return bool(item->m_pConveyorBelt); }));
}
// The town goes on living with each frame, so a fixed number of frames makes each run measure the
// same stretch of it.
BENCHMARK(OneFrame)->Arg(0)->Arg(10)->Unit(benchmark::kMillisecond)->Iterations(600);

void Place(benchmark::State& state) {
    Settle(static_cast<int>(state.range(0)));
    Role& player = *Player();
    if (player.m_pAcitveItem) player.SwitchItem();
    StackItem& stack = *AddToList(player.m_pBackPackDataList, LogWall1A1, 1);
    // The slot has to be chosen before SwitchItem, because held is read from the active item right
    // after it and must be the wall.
    player.m_iDesireSlotIndex = stack.m_iIndex;
    player.SwitchItem();
    const Build& held = *Object::As<Build>(player.m_pAcitveItem.Get());
    for (auto _ : state) {
        // The second point lies 3 along the world's z axis and 1 below the head, whichever way the
        // player faces.
        const BuildSpot place = FindSpot(held, player.OffsetHeadPos(), player.OffsetHeadPos() + Vec3(0, -1, 3));
        // Erect and Collect both lie within the measured time, together with the search for the
        // spot.
        Erect(LogWall1A1, place.m_vPosition, place.m_qRotation, 0).Collect();
    }
}
BENCHMARK(Place)->Arg(3)->Arg(10)->Unit(benchmark::kMicrosecond);

void Save(benchmark::State& state) {
    Settle(static_cast<int>(state.range(0)));
    // This must come after Settle, which sets the count to 1.
    SetThreadCount(4);  // as many fast cores as a phone has
    for (auto _ : state) {
        PersistManager::Instance()->SaveAll(false);
        Preferences::HandOver();
        state.PauseTiming();
        // Finish waits for the background write with the clock stopped, so a save never begins
        // while the one before is still being written.
        Preferences::Finish();
        state.ResumeTiming();
    }
}
BENCHMARK(Save)->Arg(0)->Arg(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace brakken
