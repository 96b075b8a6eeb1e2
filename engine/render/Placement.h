// Where a drawn thing stands, and its colours, in the form in which the graphics card takes them.
#pragma once

#include "engine/math/Math.h"

#include <cstdint>

namespace brakken {

class Transform;

// A matrix without its last row.
struct Placement {
    Vec4 m_vRows[3] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}};
    static Placement Of(const Mat4& matrix);
    static Placement Of(const Transform& transform);
    Placement operator*(const Placement& inner) const;
    Vec3 operator*(const Vec3& point) const;
    float LargestScale() const;
};

uint32_t PackColor(const Color& color);

}  // namespace brakken
