#include "game/kinds/places/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/base/core/ContentCheck.h"
#include "game/base/core/SceneFacts.h"
#include "game/bodies/match/Flag.h"
#include "game/kinds/places/Doors.h"
#include "game/kinds/places/Interact.h"
#include "game/kinds/places/PickUps.h"
#include "game/kinds/places/Points.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/SceneData.h"
#include "game/kinds/places/SceneHelpers.h"
#include "game/kinds/places/ScenePoints.h"
#include "game/kinds/places/Seats.h"
#include "game/kinds/places/SimpleVehicle.h"
#include "game/kinds/places/Toggles.h"
#include "game/kinds/places/TreasureChest.h"
#include "game/kinds/places/Triggers.h"

namespace brakken {

void RegisterPlaces() {
    // What doesn't belong to this match never begins.
    constexpr int kToggleOrder = -40;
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
    RegisterMapPlaces();
    RegisterPickUps();
    RegisterCompass();
    RegisterComponent<SimpleVehicle>("SimpleVehicle");
    RegisterMarks();
    RegisterModeObjects();
    AddContentChecker("scenes", CheckSceneFacts);
}

}  // namespace brakken
