// Solid surfaces made of triangles: meshes, and the ground's grid of heights. They never change once made, so
// colliders, pictures and the navigation mesh can share them, and any thread may ask them.
//
// Front faces run counter-clockwise for whoever looks at them; rays pass through the back of a triangle.
#pragma once

#include "engine/math/Math.h"

#include <functional>
#include <memory>
#include <mutex>
#include <string_view>
#include <vector>

namespace brakken {

struct Mesh;

struct Triangle {
    Vec3 a, b, c;
    Vec3 Normal() const { return Normalized(glm::cross(c - a, b - a)); }
};

class Surface {
public:
    virtual ~Surface() = default;
    const Box& Bounds() const { return m_Bounds; }

    // Moves `share` (how far along the line, 0 to 1) back to the nearest front face and sets its normal.
    virtual bool Raycast(const Vec3& from, const Vec3& along, float& share, Vec3& normal) const = 0;
    // Appends the triangles whose bounds touch the box.
    virtual void Collect(const Box& box, std::vector<Triangle>& result) const = 0;

protected:
    Box m_Bounds;
};

class TriangleMesh final : public Surface {
public:
    TriangleMesh(std::vector<Vec3> points, std::vector<uint32_t> corners);  // three corners a triangle

    const std::vector<Vec3>& Points() const { return m_vPoints; }
    const std::vector<uint32_t>& Corners() const { return m_iCorners; }
    const TriangleMesh& Hull() const;  // the smallest convex mesh around all points; made on first use

    bool Raycast(const Vec3& from, const Vec3& along, float& share, Vec3& normal) const override;
    void Collect(const Box& box, std::vector<Triangle>& result) const override;

    // The solid side of a mesh that is drawn, shared by all who ask for it; `Mesh: NAME` in content finds it by name.
    static std::shared_ptr<const TriangleMesh> Of(const std::shared_ptr<const Mesh>& drawn);
    static std::shared_ptr<const TriangleMesh> Find(std::string_view name);

private:
    struct Node {
        Box m_Bounds;
        uint32_t m_iFirst = 0;  // first triangle of a leaf, second child of a branch (the first follows it)
        uint32_t m_iCount = 0;  // 0 for a branch
    };
    Triangle At(uint32_t triangle) const {
        const uint32_t* corner = &m_iCorners[triangle * 3];
        return {m_vPoints[corner[0]], m_vPoints[corner[1]], m_vPoints[corner[2]]};
    }
    std::unique_ptr<const TriangleMesh> MakeHull() const;
    void Build(uint32_t first, uint32_t count, std::vector<Vec3>& centers);

    std::vector<Vec3> m_vPoints;
    std::vector<uint32_t> m_iCorners;
    std::vector<Node> m_Nodes;
    mutable std::once_flag m_HullMade;
    mutable std::unique_ptr<const TriangleMesh> m_pHull;
};

// The ground: heights on a square grid, two triangles a cell.
class HeightGrid final : public Surface {
public:
    // `heights` run along x first; `corner` is the one with the smallest x and z.
    HeightGrid(const Vec2& corner, float cell, const Int2& points, std::vector<float> heights);
    // Asks the function for every point, on all cores.
    static std::shared_ptr<const HeightGrid> Make(const Vec2& corner, const Vec2& size, float cell,
                                                  const std::function<float(float x, float z)>& height);

    float Height(float x, float z, Vec2* slope = nullptr) const;  // of the nearest edge outside
    Vec3 Normal(float x, float z) const;
    const Vec2& Corner() const { return m_vCorner; }
    float Cell() const { return m_fCell; }
    const Int2& Points() const { return m_vPoints; }
    const std::vector<float>& Heights() const { return m_fHeights; }

    bool Raycast(const Vec3& from, const Vec3& along, float& share, Vec3& normal) const override;
    void Collect(const Box& box, std::vector<Triangle>& result) const override;

private:
    struct Range {
        float m_fLow, m_fHigh;
    };
    float At(int x, int z) const {
        return m_fHeights[static_cast<size_t>(z) * static_cast<size_t>(m_vPoints.x) + static_cast<size_t>(x)];
    }
    void Split(int x, int z, Triangle& first, Triangle& second) const;

    Vec2 m_vCorner;
    float m_fCell;
    Int2 m_vPoints;
    std::vector<float> m_fHeights;
    Int2 m_vBlocks{0};  // rays skip blocks of cells that lie wholly above or below them
    std::vector<Range> m_Ranges;
};

}  // namespace brakken
