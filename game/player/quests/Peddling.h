// For whoever needs coins: what to buy here and where to sell it.
#pragma once

#include "game/player/quests/Supplies.h"

namespace brakken {

class ShopPanel;

// On the map to the best market for what he carries; there to the dealer: first what is wanted here is sold, then what
// is cheap here is bought, then he goes on. What the quest needs (`kept`) is no cargo.
Step StepToPeddle(const std::vector<StackItem>& kept = {});

bool IsBoughtHere(EItemType type);  // the same dealer gives next to nothing for it
// Of the tour that was planned last: nobody runs from town to town for a handful of coins.
bool IsTradeThin();
bool CarriesGoods(const std::vector<StackItem>& kept);

// In the open shop: first the row, then how many, then the button that buys them.
Transform* HowToBuy(const ShopPanel& shop, const ItemInitial& good, int count);

}  // namespace brakken
