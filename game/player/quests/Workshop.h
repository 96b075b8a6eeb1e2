// Leads the player through his workshop: to what is missing, to where it is made or stands well, and from button to
// button.
#pragma once

#include "game/tables/data/ItemRecords.h"

#include <string_view>
#include <vector>

namespace brakken {

struct Quest;

// The mark leads to the next thing to do for these goods, and in the list of what can be made the hand points at what
// is needed. `byHand`: it shows every step, as it does for whoever has no workbench here.
void LeadToGoods(Quest& quest, const std::vector<StackItem>& wanted, bool byHand);
// The same for something that is to stand here.
void LeadToBuilding(Quest& quest, EItemType type);
// To cheap goods, and to those who pay well for them.
void LeadToCoins(Quest& quest);
// To where it is dug.
void LeadToOre(Quest& quest, EItemType ore);

// How many of a product are wanted now, for whoever goes on making it; without a quest about it, any number.
int MostToMake(EItemType product);

}  // namespace brakken
