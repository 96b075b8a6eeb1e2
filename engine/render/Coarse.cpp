/*
 * Makes simpler copies of a mesh by merging its corners on a grid, and picks one by distance. A
 * copy is made when it is first asked for and then kept in the mesh's UploadedMesh, so later calls
 * only look it up. Trees, small meshes and near ones come back unchanged.
 */
#include "engine/render/Coarse.h"

#include "engine/render/DrawList.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace brakken {

namespace {
// Corners that lie together become one; faces between fewer than three of them are gone.
std::shared_ptr<const Mesh> Simplify(const Mesh& mesh, float cell) {
    struct Heap {
        Vec3 m_vSum{0};
        int m_iCount = 0;
    };
    // A map never moves its entries, so the pointers in heapOf stay valid while it grows.
    std::map<std::tuple<int, int, int, int>, Heap> heaps;
    std::vector<Heap*> heapOf;
    for (const Vertex& vertex : mesh.m_pVertices) {
        const Int2 flat(glm::round(Vec2(vertex.m_vPosition.x, vertex.m_vPosition.z) / cell));
        // Corners of different slots never merge, even in the same cell, as a shared one could
        // follow only one of them. Slots up to kOwnColor count as one.
        const int bone = std::max<int>(vertex.m_iSlot, kOwnColor);  // those of a model lie apart
        Heap& heap = heaps[{bone, flat.x, static_cast<int>(std::lround(vertex.m_vPosition.y / cell)), flat.y}];
        heap.m_vSum += vertex.m_vPosition;
        ++heap.m_iCount;
        heapOf.push_back(&heap);
    }
    constexpr float kLong = 4;  // poles stay, however thin
    auto coarse = std::make_shared<Mesh>();
    std::map<uint32_t, uint32_t> kept;
    for (size_t i = 0; i + 2 < mesh.m_pIndices.size(); i += 3) {
        const uint32_t* face = &mesh.m_pIndices[i];
        const Heap *a = heapOf[face[0]], *b = heapOf[face[1]], *c = heapOf[face[2]];
        const bool isThin = a == b || b == c || c == a;
        // Two corners in one cell leave a face without area. It goes, unless its bounds measure at
        // least four cells across; then it keeps its own corners, since the merged ones would
        // flatten it.
        if (isThin) {
            Box box;
            for (int corner = 0; corner < 3; ++corner) box.Add(mesh.m_pVertices[face[corner]].m_vPosition);
            if (glm::length(box.Size()) < kLong * cell) continue;
        }
        for (int corner = 0; corner < 3; ++corner) {
            const auto [known, isNew] =
                kept.try_emplace(face[corner], static_cast<uint32_t>(coarse->m_pVertices.size()));
            if (isNew) {
                const Heap& heap = *heapOf[face[corner]];
                coarse->m_pVertices.push_back(mesh.m_pVertices[face[corner]]);
                if (!isThin) coarse->m_pVertices.back().m_vPosition = heap.m_vSum / static_cast<float>(heap.m_iCount);
            }
            coarse->m_pIndices.push_back(known->second);
        }
    }
    coarse->UpdateBounds();
    return coarse;
}
}  // namespace

const Mesh& CoarseAt(const Mesh& mesh, float distance) {
    constexpr struct {
        float m_fFrom, m_fSmallest;  // times the radius; share of the width
    } kLevels[UploadedMesh::kCoarseLevels] = {{35, 0.05f}, {60, 0.1f}, {120, 0.2f}, {170, 0.35f}};
    // Counts down to the last level whose border is reached: 70 stops at level 2, as it is below
    // 120 but not below 60. Level 0 is the mesh itself.
    size_t level = std::size(kLevels);
    while (level > 0 && distance < kLevels[level - 1].m_fFrom) --level;
    constexpr size_t kFew = 40, kFewest = 8;     // triangles
    const bool isTree = mesh.m_pFar != nullptr;  // has specks
    if (isTree || mesh.Triangles() < kFew) return mesh;
    if (level > 0 && !mesh.m_pUploaded) mesh.m_pUploaded = std::make_shared<UploadedMesh>();
    // A figure is of small parts, of which too coarse a view leaves nothing.
    for (; level > 0; --level) {
        // When fewer than kFewest triangles are left, the next finer level is tried, and at last
        // the whole mesh.
        std::shared_ptr<const Mesh>& coarse = mesh.m_pUploaded->m_pCoarse[level - 1];
        if (!coarse) {
            const Vec3 size = mesh.m_Bounds.Size();
            // The floor of 0.01 keeps the cell above zero for a mesh without extent.
            coarse = Simplify(mesh, std::max({size.x, size.y, size.z, 0.01f}) * kLevels[level - 1].m_fSmallest);
        }
        if (coarse->Triangles() >= kFewest) return *coarse;
    }
    return mesh;
}

}  // namespace brakken
