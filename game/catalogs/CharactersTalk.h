// What characters say when the player talks to them, and what it depends on.
#pragma once

#include "game/data/CharacterRecords.h"
#include "game/data/QuestTypes.h"

namespace brakken {

// Questions about the running game that decide which talk opens. The catalog is filled before there is a game to ask,
// so the rooms that know bind their answers here, before the first talk. A question without answer counts as false.
struct TalkPredicates {
    bool (*OneIn)(int n) = nullptr;  // drawn anew each time
    bool (*QuestInList)(EQuestType quest) = nullptr;
    bool (*QuestRunning)(EQuestType quest) = nullptr;
    bool (*QuestIsCurrent)(EQuestType quest) = nullptr;
    bool (*ReportQuest)(EQuestType quest) = nullptr;  // true also hands in the quest

    // The player and his army.
    bool (*IsArmyOverGlamourLimit)() = nullptr;
    bool (*IsHeroGlamourTooHigh)(int heroGlamour) = nullptr;
    // The town he is in.
    bool (*IsMercenaryCoolingDown)() = nullptr;
    bool (*IsBulkRecruitCoolingDown)() = nullptr;
    bool (*IsTownNotPlayers)() = nullptr;
    bool (*IsAtWarWithTown)() = nullptr;
    // Whom he talks to.
    bool (*IsIdlePartnerTalk)() = nullptr;
    bool (*IsTalkRoleInCombatAction)() = nullptr;
    bool (*IsTalkRoleOnPlayerTeam)() = nullptr;
};
void BindTalkPredicates(const TalkPredicates& predicates);

using TalkListRef = std::shared_ptr<const TalkList>;

// Who says what, the first option that fits.
struct CharacterTalks {
    // Shared by whole families.
    TalkListRef villager, recruit, weaponDealer, foodDealer, caravan, farmer, bandit, lord;
    // Of one character each.
    TalkListRef blacksmith, landlord, medievalMonk, cooker, priest, villageChief, armyPersonnel;
};
const CharacterTalks& Talks();
TalkListRef HeroTalks(int glamour);

}  // namespace brakken
