/*
 * Announces at startup what scenes may use of places: components, makers for `make:` and a content
 * check. RegisterPlaces mostly calls the function each part brings along and registers a few plain
 * components itself.
 */
#include "game/places/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/core/ContentCheck.h"
#include "game/core/SceneFacts.h"
#include "game/places/Doors.h"
#include "game/places/Dust.h"
#include "game/places/Flag.h"
#include "game/places/Points.h"
#include "game/places/Prop.h"
#include "game/places/SceneData.h"
#include "game/places/SceneHelpers.h"
#include "game/places/ScenePoints.h"
#include "game/places/Seats.h"
#include "game/places/Toggles.h"
#include "game/places/TreasureChest.h"
#include "game/places/Triggers.h"

namespace brakken {

void RegisterPlaces() {
    // What doesn't belong to this match never begins.
    constexpr int kToggleOrder = -40;
    RegisterToggles(kToggleOrder);

    RegisterSceneHelpers();
    // Not a component: RegisterGrove, like RegisterHomes and RegisterWayMakers below, adds
    // expanders that turn a `make:` entry into ordinary scene objects.
    RegisterGrove();
    RegisterFlocks();
    RegisterFowl();
    RegisterTownspeople();
    // The string is given apart from the class name, so renaming the class doesn't change it by
    // itself.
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
    // Only handed over here, not run.
    AddContentChecker("scenes", CheckSceneFacts);
}

}  // namespace brakken
