/*
 * Moves props and searches on at each call, but exits, doors and save points only when the frame
 * remainder is 0.
 */
#include "game/base/core/FrameTime.h"
#include "game/world/items/Searched.h"
#include "game/world/places/Doors.h"
#include "game/world/places/Prop.h"
#include "game/world/places/Register.h"
#include "game/world/places/ScenePoints.h"
#include "game/world/places/Triggers.h"

namespace brakken {

void TickPlaces() {
    TickProps();
    Searched::GoOn();
    if (FrameTime::m_iTimeframeCountRemainder6 != 0) return;
    TickExits();
    TickDoors();
    TickSavePoints();
}

}  // namespace brakken
