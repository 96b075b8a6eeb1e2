/*
 * Makes the quest part known through a single call: two components are registered here under their
 * names, and the conditions, steps, panel and the rest by functions of their own.
 */
#include "game/quests/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/quests/HandClickImage.h"
#include "game/quests/QuestManager.h"
#include "game/quests/QuestPanel.h"

namespace brakken {

void RegisterQuests() {
    RegisterComponent<QuestManager>("QuestManager");
    RegisterComponent<HandClickImage>("HandClickImage");
    RegisterQuestConditions();
    RegisterDeliveries();
    RegisterMainQuestSteps();
    RegisterQuestPlaces();
    RegisterQuestScene();
    RegisterQuestPanel();
    RegisterQuestCatalog();
    RegisterQuestBlip();
}

}  // namespace brakken
