/*
 * Sets the current sky to the stored year, day, hour, minute and second, with a default for each,
 * and does nothing without a sky.
 */
#include "game/save/SkyTime.h"

#include "engine/platform/Preferences.h"
#include "engine/render/Sky.h"

namespace brakken {

void RestoreSkyTime() {
    if (Sky* sky = Sky::Current()) {
        sky->SetTime(Preferences::GetInt("DogYear", 542), Preferences::GetInt("DogDay", 1),
                     Preferences::GetInt("DogHour", 10), Preferences::GetInt("DogMinute", 1),
                     Preferences::GetInt("DogSecond", 1));
    }
}

}  // namespace brakken
