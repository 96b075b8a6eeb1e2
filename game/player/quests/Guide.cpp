/*
 * Builds the one shared Guide at the first call to Now.
 */
#include "game/player/quests/Guide.h"

namespace brakken {

Guide& Guide::Now() {
    static Guide guide;
    return guide;
}

}  // namespace brakken
