/*
 * Samples a height rule once into a grid of corners, then answers heights and normals from the
 * stored values. NormalAt builds on HeightAt, so neither runs the rule again. The current land is
 * one shared pointer that SetCurrent replaces.
 */
#include "engine/scene/Land.h"

#include "engine/platform/Parallel.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
std::shared_ptr<const Land> s_pCurrent;
}

const std::shared_ptr<const Land>& Land::Current() {
    return s_pCurrent;
}
void Land::SetCurrent(std::shared_ptr<const Land> land) {
    s_pCurrent = std::move(land);
}

// The size is rounded to whole squares: 11 units with a cell of 4 give 2.75, so 3 squares, 4
// corners and a reach of 12. The minimum of 2 corners leaves HeightAt a square to read.
Land::Land(const Vec2& from, const Vec2& to, float cell, const HeightRule& height)
    : m_vFrom(from),
      m_fCell(cell),
      m_vCorners(std::max(2, RoundToInt((to.x - from.x) / cell) + 1),
                 std::max(2, RoundToInt((to.y - from.y) / cell) + 1)),
      m_fHeights(static_cast<size_t>(m_vCorners.x) * static_cast<size_t>(m_vCorners.y)) {
    const auto width = static_cast<size_t>(m_vCorners.x);
    ParallelFor(static_cast<size_t>(m_vCorners.y), 8, [&](size_t begin, size_t end) {
        for (size_t j = begin; j < end; ++j) {
            for (size_t i = 0; i < width; ++i) {
                m_fHeights[j * width + i] =
                    height(from.x + static_cast<float>(i) * cell, from.y + static_cast<float>(j) * cell);
            }
        }
    });
}

float Land::HeightAt(float x, float z) const {
    const float u = std::clamp((x - m_vFrom.x) / m_fCell, 0.0f, static_cast<float>(m_vCorners.x - 1));
    const float v = std::clamp((z - m_vFrom.y) / m_fCell, 0.0f, static_cast<float>(m_vCorners.y - 1));
    // The cap keeps i + 1 and j + 1 on the grid: on the far edge s or t becomes 1 in the last
    // square.
    const int i = std::min(static_cast<int>(u), m_vCorners.x - 2), j = std::min(static_cast<int>(v), m_vCorners.y - 2);
    const float s = u - static_cast<float>(i), t = v - static_cast<float>(j);
    const float near = Height(i, j), far = Height(i + 1, j + 1);
    // The cut runs from near to far. With near 0, side 2, far 3, s 0.75 and t 0.25 the height is 0
    // + 1.5 + 0.25 = 1.75.
    if (s > t) {
        const float side = Height(i + 1, j);
        return near + (side - near) * s + (far - side) * t;
    }
    const float side = Height(i, j + 1);
    return near + (side - near) * t + (far - side) * s;
}

Vec3 Land::NormalAt(float x, float z) const {
    const float e = m_fCell * 0.5f;
    return glm::normalize(
        Vec3(HeightAt(x - e, z) - HeightAt(x + e, z), 2 * e, HeightAt(x, z - e) - HeightAt(x, z + e)));
}

}  // namespace brakken
