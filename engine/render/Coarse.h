// What is left of things that are a few pixels large: their big faces, in their own colours.
#pragma once

#include "engine/render/Mesh.h"

namespace brakken {

// What to draw in place of a mesh that has so many pixels' width for each of its radius: from far away it looks the
// same. `distance` is in times of that radius.
const Mesh& CoarseAt(const Mesh& mesh, float distance);

}  // namespace brakken
