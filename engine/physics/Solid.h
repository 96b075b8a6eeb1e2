// Forms where they stand in the world, and the exact tests between them. No object is touched here, so any thread may
// test.
#pragma once

#include "engine/physics/Surface.h"

#include <span>

namespace brakken {

class Transform;

// A box, or a few points, thickened by a radius: that covers boxes, spheres, capsules, triangles and convex meshes.
struct Convex {
    Vec3 m_vCenter{0};
    Mat3 m_Axes{1};
    Vec3 m_vHalf{0};  // half extents; the scale of the points when there are any
    float m_fRadius = 0;
    std::span<const Vec3> m_vPoints;

    static Convex Sphere(const Vec3& center, float radius) { return {center, Mat3(1), Vec3(0), radius, {}}; }
    Vec3 Farthest(const Vec3& direction) const;  // point of what the radius thickens
    Box Bounds() const;
};

struct Gap {
    float m_fDistance =
        3.4028235e38f;  // 0 or less when they touch; how deep they reach into each other is not measured
    Vec3 m_vNormal{0};  // from the second to the first; zero when they overlap without their radii
    Vec3 m_vPoint{0};   // nearest point on the second
};
Gap Distance(const Convex& a, const Convex& b);

// What a collider is made of: a convex form, or the skin of a surface.
struct Solid {
    Convex m_Convex;                      // for a surface its pose, and its scale as half extents
    const Surface* m_pSurface = nullptr;  // also of a convex mesh: rays ask it
    bool m_bIsSkin = false;               // nothing is inside
    Box m_Bounds;

    static Solid MakeBox(const Transform& place, const Vec3& center, const Vec3& size);

    // Nearest entry along `direction` (of length 1) before `distance`, which it shortens. None from inside.
    bool Raycast(const Vec3& origin, const Vec3& direction, float& distance, Vec3& normal) const;
    // The same for a moving form; what it touches at its start is met at distance 0.
    bool Sweep(const Convex& form, const Vec3& direction, float& distance, Vec3& point, Vec3& normal) const;
    // Of a skin only the triangles within `reach` count.
    Gap DistanceTo(const Convex& form, float reach = 0) const;
    // Appends the triangles near the box, or all of a convex form; round ones become prisms.
    void Collect(const Box& box, std::vector<Triangle>& result) const;

private:
    Box ToLocal(const Box& box) const;
    template <class Visit>
    void VisitTriangles(const Box& box, const Visit& visit) const;
};

Gap Distance(const Solid& a, const Solid& b);  // far apart for two skins

}  // namespace brakken
