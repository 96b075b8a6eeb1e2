// What soldiers are worth in a fight. That is less than their might: a knight has that of twenty recruits, and holds
// out against two.
#pragma once

#include "game/tables/data/CharacterTypes.h"

#include <vector>

namespace brakken {

float StrengthOf(ECharacterType soldier);
float StrengthOf(const std::vector<ECharacterType>& soldiers);

}  // namespace brakken
