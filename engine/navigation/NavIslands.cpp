// Small pieces of the mesh from which no way leads on, such as the top of a rock. Whoever was pushed there would stand
// for good, so they do not count as ground to walk on.
#include "engine/navigation/NavigationState.h"

#include <cmath>

#include <DetourNavMesh.h>

namespace brakken {

namespace {

constexpr float kSmallestIsland = 6;  // square metres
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
    std::vector<dtPolyRef> island;
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        const dtMeshTile* first = mesh.getTile(i);
        for (int k = 0; first->header && k < first->header->polyCount; ++k) {
            const dtPolyRef start = mesh.getPolyRefBase(first) | static_cast<dtPolyRef>(k);
            if (!visit(start)) continue;
            island.assign(1, start);
            float area = 0;
            for (size_t at = 0; at < island.size(); ++at) {
                const dtMeshTile* tile = nullptr;
                const dtPoly* polygon = nullptr;
                mesh.getTileAndPolyByRefUnsafe(island[at], &tile, &polygon);
                area += AreaOf(*tile, *polygon);
                for (unsigned link = polygon->firstLink; link != DT_NULL_LINK; link = tile->links[link].next) {
                    if (visit(tile->links[link].ref)) island.push_back(tile->links[link].ref);
                }
            }
            for (const dtPolyRef polygon : island) {
                m_pMesh->setPolyFlags(polygon, area < kSmallestIsland ? 0 : kWalkable);
            }
        }
    }
}

}  // namespace brakken
