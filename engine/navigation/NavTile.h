// One square of the walkable mesh, made from the triangles around it. No object is touched, so any thread may build.
#pragma once

#include "engine/physics/Surface.h"

#include <vector>

namespace brakken {

struct NavConnection {
    Vec3 m_vStart, m_vEnd;
    int m_iArea = 0;
    bool m_bBothWays = true;
};

// Nobody walks inside: behind all of these planes (normal and distance).
struct NavBlock {
    Box m_Bounds;
    std::vector<Vec4> m_vPlanes;
};

struct NavTileInput {
    int m_iX = 0, m_iZ = 0;
    std::vector<Triangle> m_Triangles;
    std::vector<NavBlock> m_Blocks;
    std::vector<NavConnection> m_Connections;
    uint64_t Stamp() const;  // the same for the same input
};

struct NavGrid {
    Vec3 m_vOrigin{0};
    int m_iCells = 64;       // a side of a tile
    float m_fCell = 0.2f;    // coarser cells or a wider agent shut doors; larger tiles take longer for nothing
    int m_iRadius = 1;       // cells
    float m_fSteepest = 46;  // degrees
    int Border() const { return m_iRadius + 3; }  // cells around a tile that make its edges fit those of its neighbours
    Int2 m_vTiles{0};
    float TileSize() const;
    Box BoundsOf(int x, int z) const;  // with the rim that neighbours share
    size_t IndexOf(int x, int z) const { return static_cast<size_t>(z * m_vTiles.x + x); }
};

// Empty where nothing can be walked on.
std::vector<unsigned char> BuildNavTile(const NavGrid& grid, const NavTileInput& input);

inline constexpr float kNavLift = 0.3f;  // how far the mesh lies above the ground, by and large
inline constexpr int kNavLadder = 32;    // area of links that go straight up from their lower end
inline constexpr int kNavJump = 29;      // and of those over low walls
// Of ways off the mesh, which not everybody takes: ladders even fewer.
inline constexpr unsigned short kNavLinkFlag = 2, kNavLadderFlag = 4;
constexpr unsigned short NavFlagOfLink(int area) {
    return area == kNavLadder ? kNavLadderFlag : kNavLinkFlag;
}
inline constexpr float kNavClimb = 0.4f;   // metres that are stepped up without a jump
inline constexpr float kNavHeight = 1.8f;  // of those who walk; doors have to be 0.4 m higher

}  // namespace brakken
