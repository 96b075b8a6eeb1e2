#pragma once

#include "engine/math/Math.h"

namespace brakken {

bool LookAt(const Vec3& place);  // drags the view on until it shows the place in its middle

void RegisterPlayPlaces();  // verbs and values for what one does in towns and
                            // woods

}  // namespace brakken
