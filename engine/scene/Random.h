// The one generator that the game draws from; seeded for repeatable runs.
#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <iterator>
#include <stdexcept>

namespace brakken {

struct Random {
    static void Seed(uint32_t seed);
    static int Range(int from, int before);    // `before` excluded; an empty range gives `from`
    static float Range(float from, float to);  // both included
    static float Value() { return Range(0.0f, 1.0f); }
    // One of a list; fails when there is none.
    template <class List>
    static auto& OneOf(const List& list) {
        if (std::empty(list)) throw std::out_of_range("one of an empty list was drawn");
        return list[static_cast<size_t>(Range(0, static_cast<int>(std::size(list))))];
    }
    static Vec2 InsideUnitCircle();
    static Quat Rotation();
};

}  // namespace brakken
