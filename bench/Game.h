// The whole game, started once for the benchmarks that play it.
#pragma once

#include "engine/platform/Preferences.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "game/player/menus/Loading.h"
#include "game/program/Rooms.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/StaticInfo.h"

#include <filesystem>
#include <string>

#include <unistd.h>

namespace brakken {

// Starts the whole game once per process and plays frames of it for the benchmarks. StartGame does
// its setup inside a function-local static, so later calls return at once and all benchmarks of a
// process share one running game. Run then plays frames that nobody times.
inline void Run(int frames) {
    for (int i = 0; i < frames; ++i) World::RunFrame(0);
}

inline void StartGame() {
    static const bool started = [] {
        NameLayers(kLayerNames);
        Time::UseFixedFrames();
        RegisterRooms();
        // The process id in the folder name keeps two runs at the same time out of each other's
        // preferences.
        Preferences::Open(std::filesystem::temp_directory_path() / ("bench-" + std::to_string(getpid())));
        StartEngine(true);
        FillCatalogs();
        Loading::m_pStartElsewhere = [] {};
        World::Load(0);
        Run(10);
        return true;
    }();
    (void)started;
}

}  // namespace brakken
