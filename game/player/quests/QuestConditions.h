// What quests of any kind ask for and bring, as far as others need it too. All are also known by name: QuestSteps.h.
#pragma once

#include "game/player/ui/PanelType.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/TownTypes.h"

#include <string_view>

namespace brakken {

struct Narration;
struct Quest;

// Conditions that search the scene do it only now: for the quest that the player follows, in every eighth frame.
bool IsRefreshFrame(const Quest& quest);

namespace QuestConditions {

EQuestState MarkNearestTeamCharacter(Quest& quest, Team team);
EQuestState MarkCharacter(Quest& quest, ECharacterType type);
EQuestState MarkCharacterByAsset(Quest& quest, ECharacterType type);
EQuestState Countdown(Quest& quest, float seconds);
void TellWay(std::string_view narration);  // to where the mark leads, which stays meanwhile
EQuestState RepeatNarrat(Quest& quest, const Narration& narration, float seconds);
EQuestState HaveCoin(int coins);
EQuestState PanelIsActive(PanelType panel);
EQuestState PlayerSpeedCompare(float speed, bool above);
EQuestState NearestCharacterInRange(float minSqrDistance, float maxSqrDistance, bool mate);
EQuestState MatchWon();
EQuestState NearTransmitTrigger(Quest& quest);
EQuestState UIClickStep(Quest& quest);
bool WouldJoin(ECharacterType hero);  // the mightiest laugh at a newcomer

}  // namespace QuestConditions
}  // namespace brakken
