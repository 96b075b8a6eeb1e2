// What a battle between two armies leaves behind: soldiers lost, loot, coins, prisoners, a town that changes hands.
#pragma once

#include "game/player/ui/StackUnitBase.h"
#include "game/tables/data/TownTypes.h"

#include <vector>

namespace brakken {

// Writes it all into the saved game, and tells what the player gained and lost.
RewardList SettleBattle(Team winner);

// Fortune helps, up to 30 points of it.
float FortuneFactor(int fortune);  // 0.1 to 1
int GetKillExp(const std::vector<ECharacterType>& fallen, int fortune);
// Takes out of the army whom it loses, the last first. With a list of the dead only those can be lost.
std::vector<ECharacterType> RollArmyLosses(int fortune, std::vector<ECharacterType>& army,
                                           std::vector<ECharacterType>* dead);

}  // namespace brakken
