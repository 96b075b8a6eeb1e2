// A jointed thing as one mesh: a whole army of those who look alike takes a single call.
#pragma once

#include "engine/render/Renderer.h"

namespace brakken {

// Made on first sight. Each corner lies within its bone, whose number is its slot, counted from kOwnColor.
const Mesh& WholeOf(const ModelPtr& model);

}  // namespace brakken
