/*
 * Does the places' share of a frame: props and Searched on each call, exits, doors and save points
 * only while m_iTimeframeCountRemainder6 is 0.
 */
#include "game/core/FrameTime.h"
#include "game/items/Searched.h"
#include "game/places/Doors.h"
#include "game/places/Prop.h"
#include "game/places/Register.h"
#include "game/places/ScenePoints.h"
#include "game/places/Triggers.h"

namespace brakken {

void TickPlaces() {
    TickProps();
    Searched::CloseWhenLeft();
    if (FrameTime::m_iTimeframeCountRemainder6 != 0) return;
    TickExits();
    TickDoors();
    TickSavePoints();
}

}  // namespace brakken
