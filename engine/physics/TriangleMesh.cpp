/*
 * Keeps triangles in a tree of boxes, so that rays and box queries look at few of them. The
 * constructor reorders the corners while it builds the tree, which makes a leaf a plain run of
 * neighbouring triangles. Both queries then walk the nodes with a small stack and skip what lies
 * under a box they miss. A convex hull is derived from the points when first asked for, and a
 * drawn mesh gets a solid twin that is shared for as long as somebody holds it.
 */
#include "engine/physics/Surface.h"
#include "engine/render/Mesh.h"

#include <algorithm>
#include <array>
#include <map>
#include <numeric>

#include <LinearMath/btConvexHullComputer.h>

namespace brakken {

namespace {

// Splitting starts at 5 triangles, which become 2 and 3, so no split leaves a leaf with fewer than
// 2.
constexpr uint32_t kLeafSize = 4;

// Whether the line enters the box before `share`. `inverse` may hold infinities: a line along a face counts as inside.
bool Enters(const Box& box, const Vec3& from, const Vec3& inverse, float share) {
    // The stretch of the line that is inside the box on the axes seen so far. From x = 0 along x =
    // 10, a box from 2 to 4 leaves 0.2 to 0.4; once `near` passes `far` the line misses.
    float near = 0, far = share;
    for (int axis = 0; axis < 3; ++axis) {
        float first = (box.m_vMin[axis] - from[axis]) * inverse[axis];
        float second = (box.m_vMax[axis] - from[axis]) * inverse[axis];
        if (first > second) std::swap(first, second);
        // Zero times infinity is NaN, which fails both comparisons and so moves neither limit.
        // Keep them in this form, as a min or max could let the NaN through.
        if (first > near) near = first;
        if (second < far) far = second;
    }
    return near <= far;
}

bool HitsFront(const Triangle& t, const Vec3& from, const Vec3& along, float& share, Vec3& normal) {
    const Vec3 side1 = t.c - t.a, side2 = t.b - t.a;
    const Vec3 face = glm::cross(side1, side2);
    // How fast the line sinks towards the front, scaled by the length of `face`. Zero or less
    // means it runs along the triangle or comes from behind; a triangle without area ends here
    // too.
    const float slant = -glm::dot(along, face);
    if (slant <= 0) return false;
    const Vec3 offset = from - t.a;
    const float at = glm::dot(offset, face);
    // The hit lies at `at / slant`, compared without dividing: 3 above the plane and sinking 10
    // gives 0.3. A hit exactly at `share` is refused, so the earlier of two equal ones stays.
    if (at < 0 || at >= share * slant) return false;
    const Vec3 twist = glm::cross(offset, along);
    // Weights of the corners b and c, also scaled by `slant`. Inside, both are at least 0 and
    // their sum at most `slant`; the edges count as hit.
    const float v = glm::dot(side2, twist), w = -glm::dot(side1, twist);
    if (v < 0 || w < 0 || v + w > slant) return false;
    share = at / slant;
    normal = Normalized(face);
    return true;
}

}  // namespace

TriangleMesh::TriangleMesh(std::vector<Vec3> points, std::vector<uint32_t> corners)
    : m_vPoints(std::move(points)), m_iCorners(std::move(corners)) {
    for (const Vec3& point : m_vPoints) m_Bounds.Add(point);
    const auto count = static_cast<uint32_t>(m_iCorners.size() / 3);
    // Without triangles there are no nodes, which both queries check before they touch the root.
    if (count == 0) return;
    std::vector<Vec3> centers(count);
    for (uint32_t i = 0; i < count; ++i) {
        const Triangle triangle = At(i);
        centers[i] = (triangle.a + triangle.b + triangle.c) / 3.0f;
    }
    // Enough for the whole tree: leaves of 2 or more make fewer nodes than triangles, and a mesh
    // of up to 4 has just one.
    m_Nodes.reserve(count);
    Build(0, count, centers);
}

// Halves the triangles along the longest side until few are left. They are put in order as it goes.
void TriangleMesh::Build(uint32_t first, uint32_t count, std::vector<Vec3>& centers) {
    // An index rather than a reference, because the calls below add nodes and may move the vector.
    const size_t node = m_Nodes.size();
    m_Nodes.emplace_back();
    Box bounds, spread;
    for (uint32_t i = first; i < first + count; ++i) {
        const Triangle triangle = At(i);
        bounds.Add(triangle.a);
        bounds.Add(triangle.b);
        bounds.Add(triangle.c);
        spread.Add(centers[i]);
    }
    m_Nodes[node].m_Bounds = bounds;
    if (count <= kLeafSize) {
        m_Nodes[node].m_iFirst = first;
        m_Nodes[node].m_iCount = count;
        return;
    }
    // Measured over the centers, not the bounds, so one huge triangle does not decide the axis.
    const Vec3 size = spread.Size();
    const int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    std::vector<uint32_t> order(count);
    std::iota(order.begin(), order.end(), first);
    // Split by number, not by position: even triangles with the same center are halved, so the
    // recursion ends and the tree stays shallow.
    const uint32_t half = count / 2;
    std::nth_element(order.begin(), order.begin() + half, order.end(),
                     [&](uint32_t a, uint32_t b) { return centers[a][axis] < centers[b][axis]; });
    // Copied aside first, since `order` points into the very range that is overwritten. Centers
    // move along with their triangles. Corners() therefore gives the triangles in tree order, not
    // as they were passed in.
    std::vector<std::array<uint32_t, 3>> corners(count);
    std::vector<Vec3> moved(count);
    for (uint32_t i = 0; i < count; ++i) {
        std::copy_n(&m_iCorners[order[i] * 3], 3, corners[i].begin());
        moved[i] = centers[order[i]];
    }
    for (uint32_t i = 0; i < count; ++i) {
        std::copy_n(corners[i].begin(), 3, &m_iCorners[(first + i) * 3]);
        centers[first + i] = moved[i];
    }
    // The first half has to be built right away, because queries find it at the parent's index +
    // 1. Where the second begins is known only after that whole subtree is in place.
    Build(first, half, centers);
    m_Nodes[node].m_iFirst = static_cast<uint32_t>(m_Nodes.size());
    Build(first + half, count - half, centers);
}

bool TriangleMesh::Raycast(const Vec3& from, const Vec3& along, float& share, Vec3& normal) const {
    if (m_Nodes.empty()) return false;
    // A zero in `along` becomes an infinity, which Enters expects.
    const Vec3 inverse = 1.0f / along;
    bool hit = false;
    // Each level leaves at most one more entry waiting, and halving 32-bit counts gives about 32
    // levels at most, so 64 is enough.
    std::array<uint32_t, 64> stack;
    size_t depth = 0;
    stack[depth++] = 0;
    while (depth > 0) {
        const uint32_t index = stack[--depth];
        const Node& node = m_Nodes[index];
        if (!Enters(node.m_Bounds, from, inverse, share)) continue;
        // Each hit shortens `share`, so later triangles and boxes must lie nearer to count. On a
        // miss `share` and `normal` stay as they were.
        for (uint32_t i = 0; i < node.m_iCount; ++i)
            hit |= HitsFront(At(node.m_iFirst + i), from, along, share, normal);
        if (node.m_iCount > 0) continue;
        // The child that lies nearer along the line goes on top.
        const Vec3 apart = m_Nodes[node.m_iFirst].m_Bounds.Center() - m_Nodes[index + 1].m_Bounds.Center();
        const bool firstIsNearer = glm::dot(apart, along) >= 0;
        // The farther child is pushed first and popped last. By then a hit in the nearer one has
        // often shortened `share` enough to skip it.
        stack[depth++] = firstIsNearer ? node.m_iFirst : index + 1;
        stack[depth++] = firstIsNearer ? index + 1 : node.m_iFirst;
    }
    return hit;
}

void TriangleMesh::Collect(const Box& box, std::vector<Triangle>& result) const {
    if (m_Nodes.empty()) return;
    std::array<uint32_t, 64> stack;
    size_t depth = 0;
    stack[depth++] = 0;
    while (depth > 0) {
        const uint32_t index = stack[--depth];
        const Node& node = m_Nodes[index];
        if (!node.m_Bounds.Overlaps(box)) continue;
        for (uint32_t i = 0; i < node.m_iCount; ++i) {
            const Triangle triangle = At(node.m_iFirst + i);
            // A leaf's box spans up to four triangles, so each is tested by its own bounds as
            // well.
            Box bounds;
            bounds.Add(triangle.a);
            bounds.Add(triangle.b);
            bounds.Add(triangle.c);
            if (bounds.Overlaps(box)) result.push_back(triangle);
        }
        if (node.m_iCount > 0) continue;
        stack[depth++] = node.m_iFirst;
        stack[depth++] = index + 1;
    }
}

const TriangleMesh& TriangleMesh::Hull() const {
    // Threads that ask at the same time wait for the first to finish. The hull belongs to this
    // mesh, so the reference is good only as long as the mesh lives.
    std::call_once(m_HullMade, [this] { m_pHull = MakeHull(); });
    return *m_pHull;
}

std::unique_ptr<const TriangleMesh> TriangleMesh::MakeHull() const {
    btConvexHullComputer hull;
    // Reads the points as rows of three floats, sizeof(Vec3) apart. The two zeros ask for no
    // shrinking.
    hull.compute(&m_vPoints.data()->x, sizeof(Vec3), static_cast<int>(m_vPoints.size()), 0, 0);
    std::vector<Vec3> points;
    for (int i = 0; i < hull.vertices.size(); ++i) {
        points.emplace_back(hull.vertices[i].x(), hull.vertices[i].y(), hull.vertices[i].z());
    }
    // The mean of the hull's corners lies inside it, which tells outside from inside below.
    const Vec3 middle = std::accumulate(points.begin(), points.end(), Vec3(0)) / static_cast<float>(points.size());
    std::vector<uint32_t> corners;
    for (int i = 0; i < hull.faces.size(); ++i) {
        const btConvexHullComputer::Edge* start = &hull.edges[hull.faces[i]];
        const auto a = static_cast<uint32_t>(start->getSourceVertex());
        // Fans out each face from its first corner a. A face a, p, q, r gives a-p-q and a-q-r, and
        // stops at the edge that leads back to a.
        for (const auto* edge = start->getNextEdgeOfFace(); edge->getTargetVertex() != static_cast<int>(a);
             edge = edge->getNextEdgeOfFace()) {
            auto b = static_cast<uint32_t>(edge->getSourceVertex()), c = static_cast<uint32_t>(edge->getTargetVertex());
            const Triangle triangle{points[a], points[b], points[c]};
            // Same order of the cross product as in HitsFront. A negative result means the front
            // looks towards the middle, so two corners are swapped; otherwise rays from outside
            // would pass through.
            if (glm::dot(glm::cross(triangle.c - triangle.a, triangle.b - triangle.a), triangle.a - middle) < 0) {
                std::swap(b, c);
            }
            corners.insert(corners.end(), {a, b, c});
        }
    }
    return std::make_unique<TriangleMesh>(std::move(points), std::move(corners));
}

std::shared_ptr<const TriangleMesh> TriangleMesh::Of(const std::shared_ptr<const Mesh>& drawn) {
    // Ordered by owner, so a key keeps its place after its mesh is gone, and a new mesh at the
    // same address is not mistaken for it. Both sides are weak: the map keeps nothing alive.
    static std::map<std::weak_ptr<const Mesh>, std::weak_ptr<const TriangleMesh>, std::owner_less<>> made;
    if (!drawn) return nullptr;
    if (const auto known = made.find(drawn); known != made.end()) {
        if (auto solid = known->second.lock()) return solid;
    }
    // Clears out solids nobody holds any more, so the map does not grow with every mesh ever asked
    // for.
    std::erase_if(made, [](const auto& entry) { return entry.second.expired(); });
    const Mesh& plain = drawn->m_pFar ? *drawn->m_pFar : *drawn;  // beams and shutters stop nobody
    std::vector<Vec3> points;
    // Every vertex is taken in order, doubles included, so that the drawn indices fit unchanged.
    for (const Vertex& vertex : plain.m_pVertices) points.push_back(vertex.m_vPosition);
    auto solid = std::make_shared<const TriangleMesh>(std::move(points), plain.m_pIndices);
    made[drawn] = solid;
    return solid;
}

std::shared_ptr<const TriangleMesh> TriangleMesh::Find(std::string_view name) {
    // When the lookup gives null, so does this.
    return Of(Meshes::Find(name));
}

}  // namespace brakken
