/*
 * Fills the ability pattern of item descriptions and derives both talk keys of a quest from its
 * enumerator's name, so renaming a quest changes its keys.
 */
#include "game/tables/text/Phrases.h"

#include "engine/text/Format.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

std::string AbilityRequirementText(int stamina, int concentration, int intellect, int glamour, int fortune) {
    // The order must match {0} to {4} of the pattern.
    return Format(TextTable::AbilityRequirement, stamina, concentration, intellect, glamour, fortune);
}

std::string QuestTalkKeyA(EQuestType quest) {
    return std::string(EnumName(quest)) + "_A";
}

std::string QuestTalkKeyF(EQuestType quest) {
    return std::string(EnumName(quest)) + "_F";
}

}  // namespace brakken
