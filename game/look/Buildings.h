// What stands in towns, as meshes by name: "Town/House0" to "Town/House11", "Town/Wall0", "Town/Gate2" (of a nation),
// "Town/Stall1". The number chooses among kinds.
#pragma once

#include "engine/render/Mesh.h"

#include <string_view>

namespace brakken {

void RegisterBuildings();
int BuildingKinds(std::string_view name);  // 0 for an unknown one

inline constexpr float kWallPiece = 10;  // metres of "Town/Wall0"; it begins at its origin and runs along x

}  // namespace brakken
