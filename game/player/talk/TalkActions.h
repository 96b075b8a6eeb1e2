// What talks do to the game: the last line of a way names an action, with its arguments behind underscores. Each room
// registers its own:
//
//     void GiveTree(const std::string& tree);
//     RegisterTalkAction("AI", GiveTree);            // in a talk: end: AI_Suicide
//
// Whom the player talks to is DialogueManager::m_pTalkRole. An action whose words don't fit does nothing; the content
// check tells of it.
#pragma once

#include "game/tables/data/NamedCalls.h"

#include <string>

namespace brakken {

NamedCalls<void>& TalkActionNames();

template <class... Args>
void RegisterTalkAction(std::string name, void (*action)(Args...)) {
    TalkActionNames().Add(std::move(name), action);
}

}  // namespace brakken
