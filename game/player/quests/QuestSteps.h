// What quests are made of: conditions and actions that the catalog of quests (assets/quests) names. Each room registers
// those about its own things:
//
//     EQuestState HaveCoin(int coins);                   // Running as long as it does not hold
//     RegisterQuestCondition("HaveCoin", HaveCoin);      // in a quest: HaveCoin 5000
//
// A first argument of type Quest& is the quest itself. Conditions are asked in every frame while the quest runs.
#pragma once

#include "game/tables/data/NamedCalls.h"
#include "game/tables/data/QuestTypes.h"

namespace brakken {

NamedCalls<EQuestState>& QuestConditionNames();
NamedCalls<void>& QuestActionNames();

template <class... Args>
void RegisterQuestCondition(std::string name, EQuestState (*condition)(Args...)) {
    QuestConditionNames().Add(std::move(name), condition);
}
template <class... Args>
void RegisterQuestAction(std::string name, void (*action)(Args...)) {
    QuestActionNames().Add(std::move(name), action);
}

}  // namespace brakken
