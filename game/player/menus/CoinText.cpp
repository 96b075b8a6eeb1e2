/*
 * Writes the coins of the profile into the Text on the same object, only when their number
 * changed. OnEnabled sets m_iShown to -1 to force a first writing.
 */
#include "game/player/menus/CoinText.h"

#include "engine/scene/Object.h"
#include "engine/ui/Text.h"
#include "game/base/save/Profile.h"

#include <string>

namespace brakken {

void CoinText::OnEnabled() {
    m_iShown = -1;
    Update();
}

void CoinText::Update() {
    const int coins = PlayerProfile::Instance().GetCoin();
    if (coins == m_iShown) return;
    m_iShown = coins;
    GetObject().GetComponent<Text>()->SetText(std::to_string(coins));
}

}  // namespace brakken
