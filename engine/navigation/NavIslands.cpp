// Pieces of the mesh from which no way leads on: the top of a rock, the floors and the roof of a house without a way
// in. Whoever was pushed there would stand for good, so they do not count as ground to walk on. What is closed in
// later, by walls that somebody has built, stays ground for those who are inside.
#include "engine/navigation/NavigationState.h"

#include <algorithm>
#include <cmath>

#include <DetourNavMesh.h>

namespace brakken {

namespace {

constexpr float kSmallestIsland = 6;     // square metres
constexpr float kSmallestShare = 0.02f;  // of the largest piece
constexpr unsigned short kWalkable = 1;

float AreaOf(const dtMeshTile& tile, const dtPoly& polygon) {
    const auto corner = [&](int i) { return &tile.verts[polygon.verts[i] * 3]; };
    float twice = 0;
    for (int i = 2; i < polygon.vertCount; ++i) {
        const float *a = corner(0), *b = corner(i - 1), *c = corner(i);
        twice += std::abs((b[0] - a[0]) * (c[2] - a[2]) - (c[0] - a[0]) * (b[2] - a[2]));
    }
    return twice / 2;
}

}  // namespace

void Navigation::State::LeaveOutIslands() {
    m_bIslandsKnown = true;
    const dtNavMesh& mesh = *m_pMesh;
    std::vector<std::vector<bool>> seen(static_cast<size_t>(mesh.getMaxTiles()));
    const auto visit = [&](dtPolyRef polygon) {
        const unsigned tile = mesh.decodePolyIdTile(polygon), index = mesh.decodePolyIdPoly(polygon);
        if (seen[tile][index]) return false;
        seen[tile][index] = true;
        return true;
    };
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        const dtMeshTile* tile = mesh.getTile(i);
        if (tile->header) seen[static_cast<size_t>(i)].resize(static_cast<size_t>(tile->header->polyCount));
    }
    struct Island {
        std::vector<dtPolyRef> m_Polygons;
        float m_fArea = 0;
        bool m_bHasChanged = false;
    };
    std::vector<Island> islands;
    const auto hasChanged = [&](const dtMeshTile& tile) {
        const auto index = static_cast<size_t>(tile.header->y * m_Grid.m_vTiles.x + tile.header->x);
        return m_iStamps[index] != m_iFirstStamps[index];
    };
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        const dtMeshTile* first = mesh.getTile(i);
        for (int k = 0; first->header && k < first->header->polyCount; ++k) {
            const dtPolyRef start = mesh.getPolyRefBase(first) | static_cast<dtPolyRef>(k);
            if (!visit(start)) continue;
            Island& island = islands.emplace_back();
            island.m_Polygons.assign(1, start);
            for (size_t at = 0; at < island.m_Polygons.size(); ++at) {
                const dtMeshTile* tile = nullptr;
                const dtPoly* polygon = nullptr;
                mesh.getTileAndPolyByRefUnsafe(island.m_Polygons[at], &tile, &polygon);
                island.m_fArea += AreaOf(*tile, *polygon);
                island.m_bHasChanged |= hasChanged(*tile);
                for (unsigned link = polygon->firstLink; link != DT_NULL_LINK; link = tile->links[link].next) {
                    if (visit(tile->links[link].ref)) island.m_Polygons.push_back(tile->links[link].ref);
                }
            }
        }
    }
    float largest = 0;
    for (const Island& island : islands) largest = std::max(largest, island.m_fArea);
    for (const Island& island : islands) {
        const float smallest =
            island.m_bHasChanged ? kSmallestIsland : std::max(kSmallestIsland, kSmallestShare * largest);
        for (const dtPolyRef polygon : island.m_Polygons) {
            const dtMeshTile* tile = nullptr;
            const dtPoly* shape = nullptr;
            mesh.getTileAndPolyByRefUnsafe(polygon, &tile, &shape);
            const bool isLink = shape->getType() == DT_POLYTYPE_OFFMESH_CONNECTION;
            const unsigned short open = isLink ? NavFlagOfLink(shape->getArea()) : kWalkable;
            m_pMesh->setPolyFlags(polygon, island.m_fArea < smallest ? 0 : open);
        }
    }
}

}  // namespace brakken
