// Where a building in hand would stand: where its owner looks, joined to what stands there already.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

class Build;

struct BuildSpot {
    Vec3 m_vPosition{0};
    Quat m_qRotation = kNoRotation;
};

BuildSpot FindSpot(const Build& held, const Vec3& eye, const Vec3& lookAt);

// Whoever stands where it was built steps aside, or he could never leave it.
void MakeRoom(const Build& built);

}  // namespace brakken
