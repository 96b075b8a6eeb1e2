// What quests of any kind ask for and bring, as far as others need it too. All are also known by name: QuestSteps.h.
#pragma once

#include "game/player/ui/PanelType.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/QuestTypes.h"

namespace brakken {

struct Quest;

// Conditions that search the scene do it only now: for the quest that the player follows, in every eighth frame.
bool IsRefreshFrame(const Quest& quest);

namespace QuestConditions {

EQuestState MarkCharacter(Quest& quest, ECharacterType type);
EQuestState MarkCharacterByAsset(Quest& quest, ECharacterType type);
EQuestState Countdown(Quest& quest, float seconds);
EQuestState PanelIsActive(PanelType panel);
EQuestState PlayerSpeedCompare(float speed, bool above);
EQuestState NearestCharacterInRange(float minSqrDistance, float maxSqrDistance, bool mate);
EQuestState MatchWon();
EQuestState NearTransmitTrigger(Quest& quest);
EQuestState UIClickStep(Quest& quest);

}  // namespace QuestConditions
}  // namespace brakken
