// What talks have to do with quests: they ask about them, give them, hear reports, and teach their answers.
#include "engine/scene/Object.h"
#include "game/base/save/PersistManager.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/Register.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/TalkActions.h"
#include "game/player/talk/TalkPanel.h"
#include "game/tables/data/TalkConditions.h"

namespace brakken {

namespace {

bool QuestInList(EQuestType type) {
    return QuestManager::Instance()->FindListed(type) != nullptr;
}
bool QuestRunning(EQuestType type) {
    const Quest* quest = QuestManager::Instance()->FindListed(type);
    return quest && quest->m_eState == EQuestState::Running;
}
bool QuestIsCurrent(EQuestType type) {
    return QuestManager::Instance()->IsCurrentQuest(type);
}
// Whoever hears the report completes the quest with it.
bool ReportQuest(EQuestType type) {
    Quest* quest = QuestManager::Instance()->FindListed(type);
    if (!quest || quest->m_eState != EQuestState::WaitingReport) return false;
    if (TalkQuestion::IsSerious()) quest->m_bForceComplete = true;
    return true;
}

void GiveQuest(const std::string& name) {
    const auto quest = FindQuestType(name);
    if (!quest) return;
    QuestManager::Instance()->AddQuest(*quest);
    PersistManager::Instance()->SaveAll(true);
}

// Fights begin with the second answer; a companion opens his backpack with the first. Later in a talk the same buttons
// mean something else.
void TeachAnswers(const DialogueContainer& talk, std::span<Object* const, TalkPanel::kChoices> answers) {
    const auto teach = [&](EQuestType quest, size_t answer) {
        if (!answers[answer]) return QuestManager::ForgetUIClicks(quest);
        QuestManager::AddUIClickQuestListener(quest, answers[answer], 1);
    };
    for (const EQuestType quest : {EQuestType::MainQuest3, EQuestType::MainQuest17, EQuestType::MainQuest20}) {
        teach(quest, 1);
    }
    if (&talk == DialogueContainer::Find("Partner").get()) teach(EQuestType::MainQuest16, 0);
}

}  // namespace

void RegisterQuestTalks() {
    RegisterTalkCondition("QuestInList", QuestInList);
    RegisterTalkCondition("QuestRunning", QuestRunning);
    RegisterTalkCondition("QuestIsCurrent", QuestIsCurrent);
    RegisterTalkCondition("ReportQuest", ReportQuest);
    RegisterTalkAction("Q", GiveQuest);
    RegisterTalkAction("ActiveQuestGameObject", QuestManager::ActiveQuestActiveGameObject);
    DialogueManager::m_pGiveQuest = GiveQuest;
    TalkPanel::m_pOnAnswers = TeachAnswers;
}

}  // namespace brakken
