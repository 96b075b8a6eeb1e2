// What decides which talk a character opens.
#include "engine/scene/Random.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/RecruitOffer.h"
#include "game/player/talk/Register.h"
#include "game/tables/data/TalkConditions.h"

namespace brakken {

namespace {

// The role the current question is about. It may be null, so each question below tests it before
// reading a member.
const Role* Asked() {
    return TalkQuestion::About();
}

// A question that isn't serious gets a yes at once, before the draw, so it neither depends on luck
// nor uses up a random number.
bool OneIn(int n) {
    return !TalkQuestion::IsSerious() || Random::Range(0, n) == 0;
}

// The player and his army.
bool IsHeroGlamourTooHigh(int glamour) {
    // Strictly less: with a best glamour of 12 in the team, a hero of 12 is not too high, one of
    // 13 is.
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
// He attacks the player. Whoever is fighting somebody else has no quarrel with him.
bool IsTalkRoleInCombatAction() {
    // Needs a clock that exists and still runs. The tests stand in this order because the clock
    // may be unset, and without a role there is none to read.
    return Asked() && Asked()->m_pCombatActionClock && !Asked()->m_pCombatActionClock->IsOver() &&
           Asked()->m_eStatetInfo != ETownStateInfo::Combat;
}
bool IsTalkRoleOnPlayerTeam() {
    return Asked() && Asked()->m_eTeam == Match::Instance()->m_ePlayerTeam;
}

}  // namespace

// Outside the unnamed namespace, unlike its neighbours, so other files can ask it too. A player
// team without a country entry counts as being at peace; find() is used so that asking doesn't add
// an entry.
bool IsAtWarWithTown() {
    PersistManager& saved = *PersistManager::Instance();
    const auto country = saved.m_pCountryPersistDict.find(Match::Instance()->m_ePlayerTeam);
    return country != saved.m_pCountryPersistDict.end() && country->second.IsAtWar(saved.FindCurrentTownPersist().Tm);
}

void RegisterTalkQuestions() {
    RegisterTalkCondition("OneIn", OneIn);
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
