// Where the game is, as far as rules differ there.
#pragma once

#include "game/core/GameManager.h"

namespace brakken {

inline bool IsOnLargeMap() {
    return GameManager::Instance && GameManager::Instance->m_iSceneNumberName == 3;
}
inline bool IsInShelter() {
    return GameManager::Instance && GameManager::Instance->m_iSceneNumberName == 4;
}

}  // namespace brakken
