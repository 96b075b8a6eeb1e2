// Where a thing stands, as scenes write it.
#pragma once

#include "engine/math/Math.h"

#include <optional>

namespace brakken {

class Value;

Vec2 ReadPlace(const Value& value);  // x and z

// x, z, and as need be where it looks, and its height if it isn't on the land.
struct ThingPlace {
    Vec2 m_vPlace{0};
    float m_fYaw = 0;
    std::optional<float> m_fHeight;
};
ThingPlace ReadThingPlace(const Value& value);

}  // namespace brakken
