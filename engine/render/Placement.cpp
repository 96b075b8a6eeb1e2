/*
 * Builds and combines placements, three rows of a matrix whose last row is taken to be 0, 0, 0, 1,
 * and packs colours into 32 bits.
 */
#include "engine/render/Placement.h"

#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace brakken {

Placement Placement::Of(const Mat4& matrix) {
    // The matrix is stored by columns; transposing makes its rows addressable.
    const Mat4 rows = glm::transpose(matrix);
    return {{rows[0], rows[1], rows[2]}};
}

// Writes out rotation times scale without building a matrix. The rotation must have unit length.
// Each scale multiplies a column, so it acts before the turn.
Placement Placement::Of(const Transform& transform) {
    const Vec3& p = transform.Position();
    const Quat& q = transform.Rotation();
    const Vec3& s = transform.Scale();
    const float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
    const float xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z, wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
    return {{{(1 - 2 * (yy + zz)) * s.x, 2 * (xy - wz) * s.y, 2 * (xz + wy) * s.z, p.x},
             {2 * (xy + wz) * s.x, (1 - 2 * (xx + zz)) * s.y, 2 * (yz - wx) * s.z, p.y},
             {2 * (xz - wy) * s.x, 2 * (yz + wx) * s.y, (1 - 2 * (xx + yy)) * s.z, p.z}}};
}

Placement Placement::operator*(const Placement& inner) const {
    Placement result;
    for (int i = 0; i < 3; ++i) {
        const Vec4& row = m_vRows[i];
        result.m_vRows[i] = row.x * inner.m_vRows[0] + row.y * inner.m_vRows[1] + row.z * inner.m_vRows[2];
        // Stands in for the last row that inner doesn't store: its 1 carries this placement's own
        // offset.
        result.m_vRows[i].w += row.w;
    }
    return result;
}

Vec3 Placement::operator*(const Vec3& p) const {
    const auto at = [&](const Vec4& row) { return row.x * p.x + row.y * p.y + row.z * p.z + row.w; };
    return {at(m_vRows[0]), at(m_vRows[1]), at(m_vRows[2])};
}

float Placement::LargestScale() const {
    float largest = 0;
    for (int i = 0; i < 3; ++i) {
        // The length of each column is the scale along that axis; comparing squares leaves a
        // single root.
        largest = std::max(largest, SqrLength({m_vRows[0][i], m_vRows[1][i], m_vRows[2][i]}));
    }
    return std::sqrt(largest);
}

uint32_t PackColor(const Color& color) {
    const auto part = [](float value, int shift) {
        // Red takes the lowest byte. Adding 0.5 rounds to the nearest: 0.5 becomes 128.
        return static_cast<uint32_t>(Clamp01(value) * 255.0f + 0.5f) << shift;
    };
    return part(color.r, 0) | part(color.g, 8) | part(color.b, 16) | part(color.a, 24);
}

}  // namespace brakken
