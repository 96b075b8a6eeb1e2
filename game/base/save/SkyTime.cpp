/*
 * Sets the current sky to the stored date and time, with defaults for what is missing or out of
 * range; without a sky it does nothing.
 */
#include "game/base/save/SkyTime.h"

#include "engine/platform/Preferences.h"
#include "engine/render/Sky.h"

namespace brakken {

namespace {

// What no clock shows counts as not stored.
int Read(std::string_view key, int first, int count) {
    const int value = Preferences::GetInt(key, first);
    // The count itself is already too high: a stored hour of 24 gives 10, while 0 stays 0.
    return value >= 0 && value < count ? value : first;
}

}  // namespace

void RestoreSkyTime() {
    if (Sky* sky = Sky::Current()) {
        sky->SetTime(Preferences::GetInt("DogYear", 542), Read("DogDay", 1, Sky::kDaysPerYear), Read("DogHour", 10, 24),
                     Read("DogMinute", 1, 60), Read("DogSecond", 1, 60));
    }
}

}  // namespace brakken
