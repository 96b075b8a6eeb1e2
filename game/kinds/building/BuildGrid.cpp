/*
 * Sorts buildings by their foot into square cells on the ground plane, kept in one hash map, so
 * that a search opens just the cells around a place. Enter and Leave both work out the cell from
 * Foot(), so a foot must not move between the two calls. Nearest builds on Visit, while
 * IsWithinReach measures a single building without the map.
 */
#include "game/kinds/building/BuildGrid.h"

#include "game/kinds/building/Build.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace brakken {

namespace {

constexpr float kCell = 4;

std::unordered_map<int64_t, std::vector<Build*>>& Cells() {
    static auto* cells = new std::unordered_map<int64_t, std::vector<Build*>>;  // things leave until the very end
    return *cells;
}

// Rounds down, not towards zero: -0.5 falls into cell -1, where a plain cast would widen cell 0 to
// both sides.
int CellOf(float along) {
    return static_cast<int>(std::floor(along / kCell));
}
int64_t KeyOf(int x, int z) {
    return static_cast<int64_t>(x) * 0x100000000 + z;
}

}  // namespace

void BuildGrid::Enter(Build& build) {
    Cells()[KeyOf(CellOf(build.Foot().x), CellOf(build.Foot().z))].push_back(&build);
}

void BuildGrid::Leave(const Build& build) {
    const auto cell = Cells().find(KeyOf(CellOf(build.Foot().x), CellOf(build.Foot().z)));
    if (cell == Cells().end()) return;
    std::erase(cell->second, &build);
    if (cell->second.empty()) Cells().erase(cell);
}

void BuildGrid::Visit(const Vec3& at, float radius, const std::function<void(Build&)>& visitor) {
    for (int z = CellOf(at.z - radius); z <= CellOf(at.z + radius); ++z) {
        for (int x = CellOf(at.x - radius); x <= CellOf(at.x + radius); ++x) {
            const auto cell = Cells().find(KeyOf(x, z));
            if (cell == Cells().end()) continue;
            // The cell's own list is walked here, so a visitor must not add buildings to it or
            // remove them.
            for (Build* build : cell->second) visitor(*build);
        }
    }
}

Build* BuildGrid::Nearest(const Vec3& at, float radius, const std::function<bool(const Build&)>& passes) {
    Build* best = nullptr;
    float lowest = radius * radius;
    Visit(at, radius, [&](Build& build) {
        const float distance = SqrLength(build.Foot() - at);
        // Until something has passed, a foot exactly at the radius is refused.
        const bool isNearer = distance < lowest || (best && distance == lowest && build.m_iId < best->m_iId);
        if (!isNearer || !passes(build)) return;
        best = &build;
        lowest = distance;
    });
    return best;
}

bool IsWithinReach(const Build& build, const Vec3& at) {
    constexpr float kHandHeight = 2.6f;
    const Vec3 way = build.Foot() - at;
    return way.x * way.x + way.z * way.z < build.m_fSqrRadius && std::abs(way.y) < kHandHeight;
}

}  // namespace brakken
