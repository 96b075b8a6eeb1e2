/*
 * Makes the quest components and the parts of the quest code known to their registries and hooks
 * into saving, so that the counts of listed quests get into the record beforehand.
 */
#include "game/player/quests/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/base/save/SaveHooks.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestActiveGo.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/QuestPanel.h"
#include "game/tables/data/SaveRecords.h"

namespace brakken {

namespace {

// How far the player is with quests that go on where they stopped.
void KeepQuestCounts(PersistDataList& record) {
    const QuestManager* quests = QuestManager::Instance();
    // Without a manager the record keeps the counts it has.
    if (!quests) return;
    for (const auto& quest : quests->m_pPlayerQuestList) {
        // A count that is not initialized yet would overwrite the saved one with a value that
        // means nothing.
        if (!quest->m_bPersistCount || !quest->m_bCountInitialized) continue;
        record.m_pQuestPersistDict[quest->m_eQuestType] = {quest->m_iCount, quest->m_fCount};
    }
}

}  // namespace

void RegisterQuests() {
    RegisterComponent<QuestManager>("QuestManager");
    RegisterComponent<HandClickImage>("HandClickImage");
    RegisterComponent<QuestActiveGo>("QuestActiveGo");
    RegisterQuestConditions();
    RegisterDeliveries();
    RegisterMainQuestSteps();
    RegisterQuestScene();
    RegisterQuestPanel();
    RegisterQuestCatalog();
    RegisterQuestTalks();
    SaveHooks::BeforeSave(KeepQuestCounts);
}

}  // namespace brakken
