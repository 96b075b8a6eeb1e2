/*
 * Each table is built on first use, so registering early finds it ready.
 */
#include "game/player/quests/QuestSteps.h"

namespace brakken {

NamedCalls<EQuestState>& QuestConditionNames() {
    static NamedCalls<EQuestState> names;
    return names;
}

NamedCalls<void>& QuestActionNames() {
    static NamedCalls<void> names;
    return names;
}

}  // namespace brakken
