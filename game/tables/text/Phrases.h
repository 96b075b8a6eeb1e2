// Texts and keys that are put together for many records.
#pragma once

#include "game/tables/data/QuestTypes.h"

#include <string>

namespace brakken {

// The last lines of an item's description: the points that its user needs.
std::string AbilityRequirementText(int stamina, int concentration, int intellect, int glamour, int fortune);

// Names of the talks in which a quest is given and reported: "MainQuest2_1_A", "MainQuest2_1_F".
std::string QuestTalkKeyA(EQuestType quest);
std::string QuestTalkKeyF(EQuestType quest);

}  // namespace brakken
