// What stands in towns, as meshes by name: "Town/House0" to "Town/House11", "Town/Wall0", "Town/Gate2" (of a nation),
// "Town/Stall1". The number chooses among kinds.
#pragma once

#include "engine/render/Mesh.h"

#include <string_view>
#include <vector>

namespace brakken {

void RegisterBuildings();
int BuildingKinds(std::string_view name);  // 0 for an unknown one
std::vector<std::string_view> BuildingNames();

inline constexpr float kWallPiece = 10;   // metres of "Town/Wall0"; it begins at its origin and runs along x
inline constexpr float kBorderPiece = 4;  // the same of hedges, fences and low walls

// "Town/Cottage0" and its like can be entered. "Town/Door0" fits their gap: put it at kCottageHinge, it closes to the
// left of the hinge, seen from outside.
inline constexpr float kDoorWidth = 1.25f, kDoorHeight = 2.2f;
inline constexpr Vec3 kCottageHinge{-kDoorWidth / 2, 0.08f, 2.9f};

}  // namespace brakken
