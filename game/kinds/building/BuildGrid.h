// Who of all that is built stands near a place. The answer takes as long in a large town as in an empty one.
#pragma once

#include "engine/math/Math.h"

#include <functional>

namespace brakken {

class Build;

struct BuildGrid {
    static void Enter(Build& build);
    static void Leave(const Build& build);

    // All whose foot is within the radius, and some that are a little farther.
    static void Visit(const Vec3& at, float radius, const std::function<void(Build&)>& visitor);
    // The nearest that passes, strictly within the radius; of equal ones the older.
    static Build* Nearest(const Vec3& at, float radius, const std::function<bool(const Build&)>& passes);
};

// Close enough for hands. What stands on a rock or a step is used from below.
bool IsWithinReach(const Build& build, const Vec3& at);

}  // namespace brakken
