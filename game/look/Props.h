// What in towns and woods answers to blows: "Prop/Tree2", "Prop/IronQuarry", "Prop/Street_Lantern_1A1" and so on, each
// standing on its origin, but for the lantern of houses, which hangs on a wall there. What is left of it is
// "Prop/IronQuarryBroken"; of trees there are "Prop/Tree2Stump" and "Prop/Tree2Log".
#pragma once

#include <string_view>
#include <vector>

namespace brakken {

void RegisterProps();
std::vector<std::string_view> PropNames();  // in the order of their types

}  // namespace brakken
