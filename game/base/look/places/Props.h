// What in towns and woods answers to blows: "Prop/Tree2", "Prop/IronQuarry", "Prop/Street_Lantern_1A1" and so on, each
// standing on its origin, but for the lantern of houses, which hangs on a wall there. What is left of it is
// "Prop/IronQuarryBroken"; of trees there are "Prop/Tree2Stump" and "Prop/Tree2Log".
#pragma once

namespace brakken {

void RegisterProps();

}  // namespace brakken
