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
#include <string_view>

namespace brakken {

NamedCalls<void>& TalkActionNames();

template <class... Args>
void RegisterTalkAction(std::string name, void (*action)(Args...)) {
    TalkActionNames().Add(std::move(name), action);
}

// What it costs, for who has to be told that he can't pay: his partner then says what stands behind `poor`.
void RegisterTalkPrice(std::string action, int (*price)());
bool HasTalkPrice(std::string_view endAction);
int PriceOfTalkEnd(std::string_view endAction);  // 0: nothing

}  // namespace brakken
