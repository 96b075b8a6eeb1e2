/*
 * Passes the registration of buildings on to that of map places.
 */
#include "game/building/Register.h"

#include "game/building/Interact.h"

namespace brakken {

void RegisterBuilding() {
    RegisterMapPlaces();
}

}  // namespace brakken
