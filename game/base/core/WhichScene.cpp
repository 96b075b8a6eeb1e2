/*
 * Answers by the scene number and the lobby pointer that GameManager holds; while there is no
 * GameManager instance, each answer is no.
 */
#include "game/base/core/WhichScene.h"

#include "game/base/core/GameManager.h"

namespace brakken {

namespace {
constexpr int kLargeMap = 3, kShelter = 4;

bool IsScene(int number) {
    return GameManager::Instance && GameManager::Instance->m_iSceneNumberName == number;
}
}  // namespace

bool IsOnLargeMap() {
    return IsScene(kLargeMap);
}
bool IsInShelter() {
    return IsScene(kShelter);
}
bool IsInLobby() {
    return GameManager::Instance && GameManager::Instance->m_pLobby;
}

}  // namespace brakken
