// Questions about the running game that decide which talk opens. The character catalog names them, the rooms that know
// the answer register them:
//
//     bool IsTownNotPlayers();
//     RegisterTalkCondition("IsTownNotPlayers", IsTownNotPlayers);
//
// A question that nobody has registered is answered with no, so that the catalog stands without a game.
#pragma once

#include "game/tables/data/BoundCall.h"
#include "game/tables/data/NamedCalls.h"

#include <string>
#include <vector>

namespace brakken {

NamedCalls<bool>& TalkConditions();
template <class... Args>
void RegisterTalkCondition(std::string name, bool (*question)(Args...)) {
    TalkConditions().Add(std::move(name), question);
}

BoundFunc<bool> AskTalkCondition(std::string text);  // "QuestInList MainQuest9"
std::vector<std::string> CheckTalkConditions();      // what is wrong with those asked for so far

}  // namespace brakken
