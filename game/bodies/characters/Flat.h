// Ways over the ground, whatever its height.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

inline Vec3 Flat(const Vec3& v) {
    return {v.x, 0, v.z};
}

}  // namespace brakken
