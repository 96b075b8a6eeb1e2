// Trees, bushes, grass and rocks: "Plant/Oak0" to "Plant/Oak4", Pine, Poplar, SnowPine, BareTree, Palm, Cactus, Bush,
// Grass, Flower, Rock, Pebble.
#pragma once

#include "engine/render/Mesh.h"

#include <string_view>

namespace brakken {

void RegisterPlants();
int PlantKinds(std::string_view name);
MeshPtr FindPlant(std::string_view name, int kind);  // any number will do

}  // namespace brakken
