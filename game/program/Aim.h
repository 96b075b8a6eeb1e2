// Where the player looks, for verbs that turn him with a finger.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

constexpr float kUnitsOfDegree = 4;  // that a finger drags

Vec3 NextCorner(const Vec3& from, const Vec3& place);  // where to run next on the way there, round what stands between
float AngleTo(const Vec3& place);                      // degrees to the right, from where the camera looks
bool AimAt(const Vec3& place);                         // drags the view on until it shows the place in its middle

}  // namespace brakken
