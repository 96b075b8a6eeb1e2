/*
 * Offers one registration call and the hinge point of a chest.
 */
#pragma once

#include "engine/math/Math.h"

namespace brakken {

void RegisterFittings();
inline constexpr Vec3 kChestHinge{0, 0.42f, -0.27f};

}  // namespace brakken
