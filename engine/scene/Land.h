// The ground of a scene: heights on a grid of squares, each of two triangles. Picture, collider and navigation mesh are
// made of the same triangles, so that feet stand on what is seen.
#pragma once

#include "engine/math/Math.h"

#include <functional>
#include <memory>
#include <vector>

namespace brakken {

class Land {
public:
    using HeightRule = std::function<float(float x, float z)>;

    // Asks the rule once for each corner of the grid, on all cores: it must not keep anything between calls.
    Land(const Vec2& from, const Vec2& to, float cell, const HeightRule& height);

    float HeightAt(float x, float z) const;  // on the triangles; beyond the edge, that of the nearest point
    Vec3 NormalAt(float x, float z) const;   // smooth

    // The grid. A square is cut from its corner (i, j) to (i + 1, j + 1).
    const Vec2& From() const { return m_vFrom; }
    float Cell() const { return m_fCell; }
    const Int2& Corners() const { return m_vCorners; }
    float Height(int i, int j) const { return m_fHeights[static_cast<size_t>(j * m_vCorners.x + i)]; }
    const std::vector<float>& Heights() const { return m_fHeights; }  // row after row along z

    // That of the scene; none where there is only built ground.
    static const std::shared_ptr<const Land>& Current();
    static void SetCurrent(std::shared_ptr<const Land> land);

private:
    Vec2 m_vFrom;
    float m_fCell;
    Int2 m_vCorners;
    std::vector<float> m_fHeights;
};

}  // namespace brakken
