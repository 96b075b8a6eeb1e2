/*
 * Gathers the registration of all that stands or lives in a scene into one call. Larger groups,
 * such as doors, seats and triggers, have functions of their own; single components are entered
 * here by name. It also adds a check of the scene facts to the content checks.
 */
#include "game/world/places/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/base/core/ContentCheck.h"
#include "game/base/core/SceneFacts.h"
#include "game/world/places/Doors.h"
#include "game/world/places/Dust.h"
#include "game/world/places/Flag.h"
#include "game/world/places/Points.h"
#include "game/world/places/Prop.h"
#include "game/world/places/SceneData.h"
#include "game/world/places/SceneHelpers.h"
#include "game/world/places/ScenePoints.h"
#include "game/world/places/Seats.h"
#include "game/world/places/Toggles.h"
#include "game/world/places/TreasureChest.h"
#include "game/world/places/Triggers.h"

namespace brakken {

void RegisterPlaces() {
    // What doesn't belong to this match never begins.
    constexpr int kToggleOrder = -40;
    // The only group here that is given an order; the rule above rests on this number, so keep it
    // in mind when another component gets one.
    RegisterToggles(kToggleOrder);

    RegisterSceneHelpers();
    RegisterGrove();
    RegisterFlocks();
    RegisterFowl();
    RegisterTownspeople();
    RegisterComponent<SceneData>("SceneData");
    RegisterComponent<SceneDataManager>("SceneDataManager");
    RegisterComponent<TeamPoint>("TeamPoint");
    RegisterComponent<FirstPoint>("FirstPoint");
    RegisterComponent<Flag>("Flag");
    RegisterComponent<Dust>("Dust");
    RegisterPropComponents();
    RegisterPropMaker();
    RegisterChests();
    RegisterDoors();
    RegisterSeats();
    RegisterHomes();
    RegisterStorehouse();
    RegisterCounters();
    RegisterWayMakers();
    RegisterTriggers();
    RegisterScenePoints();
    RegisterMarks();
    // The function itself is handed over, under the name "scenes"; nothing is checked during
    // registration.
    AddContentChecker("scenes", CheckSceneFacts);
}

}  // namespace brakken
