// Cobbled streets.
#pragma once

#include "engine/render/Renderer.h"

#include <vector>

namespace brakken {

// Cobbles along a line of points on the land, `half` to either side of it.
void PaveStreet(const std::vector<Vec3>& line, float half, Transform& parent);

}  // namespace brakken
