// A jointed thing as one mesh: a whole army of those who look alike takes a single call.
#pragma once

#include "engine/render/Renderer.h"

namespace brakken {

// Adds the near or the far mesh of a part to another, as it stands on its bone and in its own colours.
void AddPart(Mesh& whole, const ModelPart& part, const Mesh& mesh, int slot = kOwnColor);

// Made on first sight. Each corner lies within its bone, whose number is its slot, counted from kOwnColor.
const Mesh& WholeOf(const ModelPtr& model);

}  // namespace brakken
