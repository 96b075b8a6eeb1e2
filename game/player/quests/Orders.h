// What an order still takes, when all is counted that he carries, that lies in his store and that is in work.
#pragma once

#include "game/player/trade/Crafting.h"

#include <vector>

namespace brakken {

class Build;

MakingPlan PlanFor(const std::vector<StackItem>& wanted);

// A large order is made one kind after the other, and of a hundred frames a few at a time, or plates would fill his
// bags before the first screw is made. The next kind begins while the one before is in work.
std::vector<StackItem> NextPortion(const std::vector<StackItem>& wanted);

// Machines that work on their own give only what they have made.
bool Gives(const Build& build, const StackItem& slot);
int Promised(const Build& build);  // how many it will make of what was put into it
// Machines and stations give a whole stack or nothing.
StackItem LargestReady(const std::vector<EItemType>& types);

}  // namespace brakken
