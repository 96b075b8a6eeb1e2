// Whoever was robbed of his goods and gave his last coins for peace can neither buy nor sell. Nobody is left like that.
#pragma once

#include "game/tables/data/ItemRecords.h"

#include <vector>

namespace brakken {

struct Quest;

// True as long as he has nothing to begin with; then the quest waits, and the hand points at the coins on offer. What
// he needs himself (`kept`) is nothing to sell.
bool FillsPurseFirst(Quest& quest, const std::vector<StackItem>& kept = {});

}  // namespace brakken
