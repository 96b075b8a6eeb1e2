/*
 * Appends one line per event, ticks then name, to a file that stays open; each line is flushed at
 * once.
 */
#include "game/base/services/Analytics.h"

#include "engine/platform/Preferences.h"
#include "engine/scene/Time.h"

#include <fstream>

namespace brakken {

namespace {
std::ofstream s_File;
}

void Analytics::Start() {
    if (!s_File.is_open()) s_File.open(Preferences::Folder() + "/analytics.txt", std::ios::app);
}

void Analytics::SendEvent(std::string_view event) {
    if (s_File) s_File << Time::DateTicks() << ' ' << event << std::endl;
}

}  // namespace brakken
