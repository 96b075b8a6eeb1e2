// Quests that want goods, and the recipes that they bring.
#pragma once

#include "game/tables/data/ItemTypes.h"

#include <string>
#include <vector>

namespace brakken {

std::string RewardUnlockText(const std::vector<EItemType>& recipes);

}  // namespace brakken
