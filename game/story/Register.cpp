#include "game/story/Register.h"

#include "engine/ui/Operation.h"
#include "game/story/Minimap.h"
#include "game/story/QuestManager.h"
#include "game/story/Town.h"

namespace brakken {

void RegisterStoryComponents() {
    // The match fills its scene in its first frame: towns are known by then, and the map shows an empty land.
    constexpr int kBeforeMatch = -60;
    RegisterComponent<Town>("Town", kBeforeMatch);
    RegisterComponent<MinimapCamera>("MinimapCamera", kBeforeMatch);
    RegisterComponent<MinimapUi>("MinimapUi");
    RegisterComponent<CharacterBlip>("CharacterBlip");
    RegisterComponent<UnitTextBlip>("UnitTextBlip");
    RegisterComponent<FlagBlip>("FlagBlip");
    RegisterComponent<QuestManager>("QuestManager");
    RegisterOperation("OnClickMiniMap", &MinimapUi::OnClickMiniMap);
}

}  // namespace brakken
