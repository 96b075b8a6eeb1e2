// What decides which talk a character opens.
#include "engine/scene/Random.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/RecruitOffer.h"
#include "game/player/talk/Register.h"
#include "game/tables/data/TalkConditions.h"

namespace brakken {

namespace {

const Role* Asked() {
    return TalkQuestion::About();
}

bool OneIn(int n) {
    return !TalkQuestion::IsSerious() || Random::Range(0, n) == 0;
}

// Quests. Whoever hears the report completes the quest with it.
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
bool ReportQuest(EQuestType type) {
    Quest* quest = QuestManager::Instance()->FindListed(type);
    if (!quest || quest->m_eState != EQuestState::WaitingReport) return false;
    if (TalkQuestion::IsSerious()) quest->m_bForceComplete = true;
    return true;
}

// The player and his army.
bool IsHeroGlamourTooHigh(int glamour) {
    return Match::Instance()->MaxGlamourInTeam() < glamour;
}

// The town.
bool IsMercenaryCoolingDown() {
    return IsHiringPaused(kTroops, GameManager::Instance->m_eTown);
}
bool IsBulkRecruitCoolingDown() {
    return IsHiringPaused(kVillagers, GameManager::Instance->m_eTown);
}
bool IsTownNotPlayers() {
    return PersistManager::Instance()->FindCurrentTownPersist().Tm != Match::Instance()->m_ePlayerTeam;
}

// Whom he talks to.
bool IsIdlePartnerTalk() {
    return !GameManager::Instance->m_bCombat && Asked() && Asked()->m_iId < 0;
}
bool IsTalkRoleInCombatAction() {
    return Asked() && Asked()->m_pCombatActionClock && !Asked()->m_pCombatActionClock->IsOver();
}
bool IsTalkRoleOnPlayerTeam() {
    return Asked() && Asked()->m_eTeam == Match::Instance()->m_ePlayerTeam;
}

}  // namespace

bool IsAtWarWithTown() {
    PersistManager& saved = *PersistManager::Instance();
    const auto country = saved.m_pCountryPersistDict.find(Match::Instance()->m_ePlayerTeam);
    return country != saved.m_pCountryPersistDict.end() && country->second.IsAtWar(saved.FindCurrentTownPersist().Tm);
}

void RegisterTalkQuestions() {
    RegisterTalkCondition("OneIn", OneIn);
    RegisterTalkCondition("QuestInList", QuestInList);
    RegisterTalkCondition("QuestRunning", QuestRunning);
    RegisterTalkCondition("QuestIsCurrent", QuestIsCurrent);
    RegisterTalkCondition("ReportQuest", ReportQuest);
    RegisterTalkCondition("IsArmyOverGlamourLimit", IsArmyOverGlamourLimit);
    RegisterTalkCondition("IsHeroGlamourTooHigh", IsHeroGlamourTooHigh);
    RegisterTalkCondition("IsMercenaryCoolingDown", IsMercenaryCoolingDown);
    RegisterTalkCondition("IsBulkRecruitCoolingDown", IsBulkRecruitCoolingDown);
    RegisterTalkCondition("IsTownNotPlayers", IsTownNotPlayers);
    RegisterTalkCondition("IsAtWarWithTown", IsAtWarWithTown);
    RegisterTalkCondition("IsIdlePartnerTalk", IsIdlePartnerTalk);
    RegisterTalkCondition("IsTalkRoleInCombatAction", IsTalkRoleInCombatAction);
    RegisterTalkCondition("IsTalkRoleOnPlayerTeam", IsTalkRoleOnPlayerTeam);
}

}  // namespace brakken
