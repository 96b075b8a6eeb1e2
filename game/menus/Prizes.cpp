/*
 * Finds the backpack that receives gifts: in a match the player's own, elsewhere the saved one. In
 * a match without a player the answer is null, not the saved backpack.
 */
#include "game/menus/Prizes.h"

#include "game/characters/Role.h"
#include "game/match/Match.h"
#include "game/save/PersistManager.h"

namespace brakken {

StackList* BackPackForPrizes() {
    if (const Match* match = Match::Instance()) {
        Role* player = match->m_pPlayer.Get();
        return player ? &player->m_pBackPackDataList : nullptr;
    }
    const auto player = PersistManager::Instance()->FindPlayerPersist();
    return player ? &player->m_pBackPackDataList : nullptr;
}

}  // namespace brakken
