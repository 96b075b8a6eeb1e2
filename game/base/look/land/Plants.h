// Trees, bushes, grass and rocks: "Plant/Oak0" to "Plant/Oak4", Pine, Poplar, SnowPine, BareTree, Palm, Cactus, Bush,
// Grass, Flower, Rock.
#pragma once

#include "engine/render/Mesh.h"

#include <string_view>
#include <vector>

namespace brakken {

void RegisterPlants();
int PlantKinds(std::string_view name);
std::vector<std::string_view> PlantNames();
MeshPtr FindPlant(std::string_view name, int kind);  // any number will do

}  // namespace brakken
