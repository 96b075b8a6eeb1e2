// The one generator that the game draws from; seeded for repeatable runs.
#pragma once

#include "engine/math/Math.h"

#include <cstdint>

namespace brakken {

struct Random {
    static void Seed(uint32_t seed);
    static int Range(int from, int before);    // `before` excluded; an empty range gives `from`
    static float Range(float from, float to);  // both included
    static float Value() { return Range(0.0f, 1.0f); }
    static Vec2 InsideUnitCircle();
    static Quat Rotation();
};

}  // namespace brakken
