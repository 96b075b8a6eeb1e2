/*
 * Drives the places of a scene: props and searches on each call, exits, doors and save points just
 * when the frame remainder is 0.
 */
#include "game/base/core/FrameTime.h"
#include "game/bodies/items/Searched.h"
#include "game/kinds/places/Doors.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/Register.h"
#include "game/kinds/places/ScenePoints.h"
#include "game/kinds/places/Triggers.h"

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
