// A full save on the main thread; the file is written in the background.
#include "engine/platform/Preferences.h"
#include "engine/scene/World.h"
#include "game/base/save/PersistManager.h"
#include "game/tables/catalogs/Catalogs.h"

#include <filesystem>

#include <benchmark/benchmark.h>
#include <unistd.h>

using namespace brakken;

// Times the part of a save that the caller waits for, which is WriteToPrefs and the hand-over.
// Finish waits for the file with the clock stopped, so no iteration runs into the write of the one
// before.
static void FullSave(benchmark::State& state) {
    const std::string folder = std::filesystem::temp_directory_path() / ("bench-save-" + std::to_string(getpid()));
    Preferences::Open(folder);
    FillCatalogs();
    PersistManager& game = *World::Create("PersistManager")->AddComponent<PersistManager>();
    game.Init();
    for (auto _ : state) {
        game.WriteToPrefs();
        Preferences::HandOver();
        state.PauseTiming();
        Preferences::Finish();
        state.ResumeTiming();
    }
    // The text has to be read before Close; its size helps to compare times between saves of
    // different length.
    state.counters["bytes"] = static_cast<double>(Preferences::GetText("SaveDataBrakken").size());
    World::UnloadAll();
    Preferences::Close();
    std::filesystem::remove_all(folder);
}
BENCHMARK(FullSave)->Unit(benchmark::kMillisecond);

// Times reading a save back. One save is written before the loop, so that LoadSaveData has
// something to read, and each iteration then loads that same data into the same manager.
static void Load(benchmark::State& state) {
    const std::string folder = std::filesystem::temp_directory_path() / ("bench-load-" + std::to_string(getpid()));
    Preferences::Open(folder);
    FillCatalogs();
    PersistManager& game = *World::Create("PersistManager")->AddComponent<PersistManager>();
    game.Init();
    game.WriteToPrefs();
    for (auto _ : state) game.LoadSaveData();
    // The world goes before the preferences, and the folder only after both.
    World::UnloadAll();
    Preferences::Close();
    std::filesystem::remove_all(folder);
}
BENCHMARK(Load)->Unit(benchmark::kMillisecond);
