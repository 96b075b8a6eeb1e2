/*
 * Turns the triangles, blocks and connections collected for one tile into the packed bytes that
 * Detour loads as a tile. BuildNavTile has MakePolygons rasterise the triangles into cells, close
 * the blocks, shrink the walkable area and trace it into polygons, then packs these with the
 * connections. No ground and a failed step both come out as an empty vector. NavGrid supplies the
 * measures for all of this, and Stamp condenses the same input into one number without building
 * anything.
 */
#include "engine/navigation/NavTile.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>

#include <DetourAlloc.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>

namespace brakken {

namespace {

constexpr float kCellHeight = 0.2f;
// Counted in cells, so the real size depends on the grid: at 0.4 m a cell, 40 cells are 6.4 square
// metres and 400 are 64. Regions below the first are dropped, and those below the second are
// joined to a neighbour where possible.
constexpr int kSmallestRegion = 40, kMergedRegion = 400;  // cells
constexpr float kDetailDistance = 12;                     // cells; 0 would never end
// Detour takes no more than six corners for a polygon.
constexpr int kMostCorners = 6;                           // of a polygon

// What Recast allocates must go back through its own free functions. Another type used with Owned
// needs a line here: without one it would still compile, but nothing would be freed.
template <class T>
struct Free {
    void operator()(T* p) const {
        if constexpr (std::is_same_v<T, rcHeightfield>) rcFreeHeightField(p);
        if constexpr (std::is_same_v<T, rcCompactHeightfield>) rcFreeCompactHeightfield(p);
        if constexpr (std::is_same_v<T, rcContourSet>) rcFreeContourSet(p);
        if constexpr (std::is_same_v<T, rcPolyMesh>) rcFreePolyMesh(p);
        if constexpr (std::is_same_v<T, rcPolyMeshDetail>) rcFreePolyMeshDetail(p);
    }
};
template <class T>
using Owned = std::unique_ptr<T, Free<T>>;

uint64_t Mix(uint64_t stamp, const void* data, size_t size) {
    const auto* bytes = static_cast<const unsigned char*>(data);
    for (; size >= 8; size -= 8, bytes += 8) {
        uint64_t word;
        std::memcpy(&word, bytes, 8);
        // Multiplying carries bits only upwards; the shift below brings the high ones down again,
        // so that they count in the next round.
        stamp = (stamp ^ word) * 0x9e3779b97f4a7c15ull;
        stamp ^= stamp >> 32;
    }
    for (; size > 0; --size, ++bytes) stamp = (stamp ^ *bytes) * 0x100000001b3ull;
    return stamp;
}

// Coarse cells are closed as soon as it reaches into them, or a trunk would slip through between their middles.
void CloseBlock(rcCompactHeightfield& field, const NavBlock& block) {
    constexpr float kFine = 0.2f;
    // Widens every plane by a share of what the cell exceeds the fine one: 0.15 m for cells of 0.4
    // m, nothing for cells of 0.2 m.
    const float reach = 0.75f * (field.cs - kFine);
    const auto cell = [&field](float value, int axis, int last) {
        return std::clamp(static_cast<int>(std::floor((value - field.bmin[axis]) / field.cs)), 0, last);
    };
    const int lastX = cell(block.m_Bounds.m_vMax.x, 0, field.width - 1);
    const int lastZ = cell(block.m_Bounds.m_vMax.z, 2, field.height - 1);
    for (int z = cell(block.m_Bounds.m_vMin.z, 2, field.height - 1); z <= lastZ; ++z) {
        for (int x = cell(block.m_Bounds.m_vMin.x, 0, field.width - 1); x <= lastX; ++x) {
            const rcCompactCell& column = field.cells[x + z * field.width];
            for (unsigned i = column.index, end = i + column.count; i < end; ++i) {
                // The middle of the cell, just above the floor of the span, so that a block
                // standing on that floor contains the point.
                const Vec3 point(field.bmin[0] + (static_cast<float>(x) + 0.5f) * field.cs,
                                 field.bmin[1] + static_cast<float>(field.spans[i].y) * field.ch + 0.05f,
                                 field.bmin[2] + (static_cast<float>(z) + 0.5f) * field.cs);
                const bool inside = std::ranges::all_of(
                    block.m_vPlanes, [&](const Vec4& plane) { return glm::dot(Vec3(plane), point) < plane.w + reach; });
                if (inside) field.areas[i] = RC_NULL_AREA;
            }
        }
    }
}

// Recast's steps up to polygons; none where nothing can be walked on.
bool MakePolygons(const NavGrid& grid, const NavTileInput& input, Owned<rcPolyMesh>& mesh,
                  Owned<rcPolyMeshDetail>& detail) {
    rcContext log(false);
    const Box bounds = grid.BoundsOf(input.m_iX, input.m_iZ);
    // These need at least one triangle, which the caller checks; otherwise the bounds below would
    // be nonsense.
    float low = 3.4e38f, high = -3.4e38f;
    std::vector<float> points;
    std::vector<int> corners;
    points.reserve(input.m_Triangles.size() * 9);
    for (const Triangle& triangle : input.m_Triangles) {
        for (const Vec3& point : {triangle.a, triangle.c, triangle.b}) {  // it winds its triangles the other way
            corners.push_back(static_cast<int>(corners.size()));
            points.insert(points.end(), {point.x, point.y, point.z});
            low = std::min(low, point.y);
            high = std::max(high, point.y);
        }
    }
    const auto count = static_cast<int>(input.m_Triangles.size());
    // The bottom lies on a whole step of height, so that tiles with different lowest points still
    // round heights alike. A lowest point of 1.07 gives step 5, less one, hence 0.8.
    const float from[3] = {bounds.m_vMin.x, (std::floor(low / kCellHeight) - 1) * kCellHeight, bounds.m_vMin.z};
    const float to[3] = {bounds.m_vMax.x, high + kNavHeight, bounds.m_vMax.z};
    // Has to match the width of BoundsOf, which also adds the border on both sides.
    const int side = grid.m_iCells + 2 * grid.Border();
    // Climb is rounded down and height up, both to the cautious side. The hundredth absorbs float
    // error: 2.9999 still counts as 3 steps, and a height of 9.0001 as 9 instead of 10.
    const auto climb = static_cast<int>(std::floor(kNavClimb / kCellHeight + 0.01f));
    const auto height = static_cast<int>(std::ceil(kNavHeight / kCellHeight - 0.01f));

    const Owned<rcHeightfield> spans(rcAllocHeightfield());
    if (!rcCreateHeightfield(&log, *spans, side, side, from, to, grid.m_fCell, kCellHeight)) return false;
    std::vector<unsigned char> areas(input.m_Triangles.size(), 0);
    // Triangles that are too steep keep area 0. They are still rasterised, and so stand in the way
    // as obstacles.
    rcMarkWalkableTriangles(&log, grid.m_fSteepest, points.data(), count * 3, corners.data(), count, areas.data());
    if (!rcRasterizeTriangles(&log, points.data(), count * 3, corners.data(), areas.data(), count, *spans, climb)) {
        return false;
    }
    // Its filter for ledges is left out: it would take slopes away.
    rcFilterLowHangingWalkableObstacles(&log, climb, *spans);
    // Comes after the filter above, which can make low obstacles walkable again; those without
    // headroom are removed here.
    rcFilterWalkableLowHeightSpans(&log, height, *spans);

    const Owned<rcCompactHeightfield> field(rcAllocCompactHeightfield());
    if (!rcBuildCompactHeightfield(&log, height, climb, *spans, *field)) return false;
    for (const NavBlock& block : input.m_Blocks) CloseBlock(*field, block);
    // Blocks must be closed before this, so that the agent's radius is kept clear of them as it is
    // of walls.
    if (!rcErodeWalkableArea(&log, grid.m_iRadius, *field)) return false;
    // Cells in the border influence the result but get no polygons, so the mesh ends at the tile's
    // edge.
    if (!rcBuildRegionsMonotone(&log, *field, grid.Border(), kSmallestRegion, kMergedRegion)) return false;

    const Owned<rcContourSet> contours(rcAllocContourSet());
    if (!rcBuildContours(&log, *field, 1.3f, 60, *contours) || contours->nconts == 0) return false;
    mesh.reset(rcAllocPolyMesh());
    if (!rcBuildPolyMesh(&log, *contours, kMostCorners, *mesh) || mesh->npolys == 0) return false;
    detail.reset(rcAllocPolyMeshDetail());
    return rcBuildPolyMeshDetail(&log, *mesh, *field, kDetailDistance * grid.m_fCell, kCellHeight, *detail);
}

}  // namespace

float NavGrid::TileSize() const {
    return static_cast<float>(m_iCells) * m_fCell;
}

// Includes the rim shared with the neighbours: with tiles of 20 m and a rim of 2 m, tile 2 reaches
// from 38 to 62 m past the origin. Height is practically unlimited.
Box NavGrid::BoundsOf(int x, int z) const {
    const float size = TileSize(), rim = static_cast<float>(Border()) * m_fCell;
    const Vec3 corner = m_vOrigin + Vec3(static_cast<float>(x) * size, 0, static_cast<float>(z) * size);
    return {Vec3(corner.x - rim, -1e5f, corner.z - rim), Vec3(corner.x + size + rim, 1e5f, corner.z + size + rim)};
}

uint64_t NavTileInput::Stamp() const {
    uint64_t stamp = 1;
    // In any order: colliders are found as the trees hold them.
    for (const Triangle& triangle : m_Triangles) stamp += Mix(2, &triangle, sizeof triangle);
    // Each kind has its own seed, so equal bytes of different kinds give different sums. Adding
    // also lets duplicates count, where an exclusive or would cancel them.
    for (const NavBlock& block : m_Blocks)
        stamp += Mix(3, block.m_vPlanes.data(), block.m_vPlanes.size() * sizeof(Vec4));
    for (const NavConnection& link : m_Connections) {
        const float parts[] = {link.m_vStart.x,
                               link.m_vStart.y,
                               link.m_vStart.z,
                               link.m_vEnd.x,
                               link.m_vEnd.y,
                               link.m_vEnd.z,
                               static_cast<float>(link.m_iArea),
                               link.m_bBothWays ? 1.0f : 0.0f};
        stamp += Mix(4, parts, sizeof parts);
    }
    return stamp;
}

std::vector<unsigned char> BuildNavTile(const NavGrid& grid, const NavTileInput& input) {
    Owned<rcPolyMesh> mesh;
    Owned<rcPolyMeshDetail> detail;
    if (input.m_Triangles.empty() || !MakePolygons(grid, input, mesh, detail)) return {};
    // A query filter passes only polygons that share a flag with it, and Recast leaves the flags
    // at 0. LeaveOutIslands later sets them anew with the same bit.
    std::fill_n(mesh->flags, mesh->npolys, static_cast<unsigned short>(1));
    std::fill_n(mesh->areas, mesh->npolys, static_cast<unsigned char>(0));

    std::vector<float> ends, radii;
    std::vector<unsigned short> flags;
    std::vector<unsigned char> areas, directions;
    std::vector<unsigned> ids;
    for (const NavConnection& link : input.m_Connections) {
        // The lists run in parallel: six floats here for each connection, one entry in each of the
        // others.
        for (const Vec3& end : {link.m_vStart, link.m_vEnd}) ends.insert(ends.end(), {end.x, end.y + kNavLift, end.z});
        radii.push_back(0.6f);
        flags.push_back(NavFlagOfLink(link.m_iArea));
        // Detour keeps six bits for the area, so it must stay below 64. LeaveOutIslands reads it
        // back to find the link's flag.
        areas.push_back(static_cast<unsigned char>(link.m_iArea));
        directions.push_back(link.m_bBothWays ? DT_OFFMESH_CON_BIDIR : 0);
        // The id is the connection's index in the input.
        ids.push_back(static_cast<unsigned>(ids.size()));
    }

    // Holds only pointers into the mesh and the lists, which must therefore outlive the call that
    // packs them.
    dtNavMeshCreateParams params{};
    params.verts = mesh->verts;
    params.vertCount = mesh->nverts;
    params.polys = mesh->polys;
    params.polyAreas = mesh->areas;
    params.polyFlags = mesh->flags;
    params.polyCount = mesh->npolys;
    params.nvp = mesh->nvp;
    params.detailMeshes = detail->meshes;
    params.detailVerts = detail->verts;
    params.detailVertsCount = detail->nverts;
    params.detailTris = detail->tris;
    params.detailTriCount = detail->ntris;
    params.offMeshConVerts = ends.data();
    params.offMeshConRad = radii.data();
    params.offMeshConFlags = flags.data();
    params.offMeshConAreas = areas.data();
    params.offMeshConDir = directions.data();
    params.offMeshConUserID = ids.data();
    params.offMeshConCount = static_cast<int>(ids.size());
    // Detour wants these three in world units, whereas Recast was given cells.
    params.walkableHeight = kNavHeight;
    params.walkableRadius = static_cast<float>(grid.m_iRadius) * grid.m_fCell;
    params.walkableClimb = kNavClimb;
    params.tileX = input.m_iX;
    params.tileY = input.m_iZ;
    // Recast has already taken the border off these bounds, so BoundsOf would be too wide here.
    std::copy_n(mesh->bmin, 3, params.bmin);
    std::copy_n(mesh->bmax, 3, params.bmax);
    params.cs = grid.m_fCell;
    params.ch = kCellHeight;
    params.buildBvTree = true;
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&params, &data, &size)) return {};
    // The buffer belongs to Detour's allocator, hence the copy and dtFree.
    std::vector<unsigned char> result(data, data + size);
    dtFree(data);
    return result;
}

}  // namespace brakken
