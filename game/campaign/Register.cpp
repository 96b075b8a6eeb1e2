/*
 * Makes the campaign known to the engine under text names: its components, the makers for the
 * map's short form and the operations of the town buttons. It has to run before scenes or panels
 * that use these names are loaded.
 */
#include "game/campaign/Register.h"

#include "engine/scene/ComponentType.h"
#include "engine/ui/Operation.h"
#include "game/campaign/Chronicle.h"
#include "game/campaign/FirstTown.h"
#include "game/campaign/March.h"
#include "game/campaign/Retinues.h"
#include "game/campaign/Town.h"
#include "game/campaign/TownInfoPanel.h"
#include "game/campaign/TownVisits.h"
#include "game/campaign/WallGuard.h"
#include "game/campaign/WildPoint.h"

namespace brakken {

void RegisterCampaign() {
    // The match fills its scene in its first frame: towns are known by then.
    constexpr int kBeforeMatch = -60;
    // The only component here with an order of its own; the others take the default.
    RegisterComponent<Town>("Town", kBeforeMatch);
    RegisterComponent<Chronicle>("Chronicle");
    RegisterComponent<FirstTown>("FirstTown");
    RegisterComponent<March>("March");
    RegisterComponent<Retinues>("Retinues");
    RegisterComponent<WallGuard>("WallGuard");
    RegisterComponent<WildPoint>("WildPoint");
    RegisterComponent<TownButtons>("TownButtons");
    RegisterComponent<TownInfoPanel>("TownInfoPanel");
    RegisterMapMakers();

    // Operations are looked up by these texts, so renaming a method is harmless but changing a
    // text cuts off whatever refers to it.
    RegisterOperation("ShowEnterCity", &TownButtons::ShowEnterCity);
    RegisterOperation("ShowLeave", &TownButtons::ShowLeave);
    RegisterOperation("OnCombat", &TownButtons::OnCombat);
    RegisterOperation("ShowCityInfoPanel", &TownButtons::ShowCityInfoPanel);
}

}  // namespace brakken
