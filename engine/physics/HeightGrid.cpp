/*
 * Holds a rectangular field of ground heights and answers questions about height, slope, rays and
 * boxes. Each cell is cut into two triangles along the diagonal from its low corner to its high
 * one; the height lookup, the ray test and the triangle output all rely on this same cut and must
 * change together. The constructor stores the lowest and highest point of each block of cells, so
 * that a ray walks over blocks first and looks at single cells only where it may meet the ground.
 * Two-dimensional vectors hold the world's x and z, so their y is z.
 */
#include "engine/physics/Surface.h"
#include "engine/platform/Parallel.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// Used both for building the ranges and for scaling the ray to blocks; the two have to agree.
constexpr int kBlock = 8;  // cells a side

// Visits the cells that the line crosses between the shares `begin` and `end`, in order, until told to stop.
// `from` and `along` are in cells.
template <class Visit>
void Walk(const Vec2& from, const Vec2& along, float begin, float end, const Int2& cells, const Visit& visit) {
    // A line that enters at the far edge starts exactly on the border, and rounding may put it
    // slightly outside. Clamping gives it the nearest cell: 16.0 with 16 cells becomes cell 15.
    const Vec2 start = from + along * begin;
    Int2 cell(std::clamp(static_cast<int>(std::floor(start.x)), 0, cells.x - 1),
              std::clamp(static_cast<int>(std::floor(start.y)), 0, cells.y - 1));
    Int2 step(0);
    // The huge value means never: along an axis in which the line does not move no border is
    // crossed. A line straight down thus visits one cell and ends.
    Vec2 next(3.4e38f), width(3.4e38f);  // share at which the next border is crossed, and between two borders
    for (int axis = 0; axis < 2; ++axis) {
        if (along[axis] == 0) continue;
        step[axis] = along[axis] > 0 ? 1 : -1;
        width[axis] = 1 / std::abs(along[axis]);
        // For example, from 2.5 with 4 cells along, starting in cell 2: the next border is 3,
        // reached at (3 - 2.5) / 4 = 0.125, and each further one 0.25 later.
        next[axis] = (static_cast<float>(cell[axis] + (along[axis] > 0 ? 1 : 0)) - from[axis]) / along[axis];
    }
    float at = begin;
    while (true) {
        const int axis = next.x < next.y ? 0 : 1;
        // Kept between `at` and `end`, so that a stretch never runs backwards, even where the
        // start cell was clamped.
        const float leave = std::max(std::min(next[axis], end), at);
        if (!visit(cell.x, cell.y, at, leave) || leave >= end) return;
        cell[axis] += step[axis];
        if (cell[axis] < 0 || cell[axis] >= cells[axis]) return;
        at = leave;
        next[axis] += width[axis];
    }
}

}  // namespace

HeightGrid::HeightGrid(const Vec2& corner, float cell, const Int2& points, std::vector<float> heights)
    : m_vCorner(corner), m_fCell(cell), m_vPoints(points), m_fHeights(std::move(heights)) {
    // Rounds the number of cells, which is points - 1, up to whole blocks: 17 points are 16 cells
    // and give 15 / 8 + 1 = 2 blocks, 18 points give 3. There must be at least two points a side.
    m_vBlocks = (points - 2) / kBlock + 1;
    m_Ranges.resize(static_cast<size_t>(m_vBlocks.x * m_vBlocks.y), {3.4e38f, -3.4e38f});
    for (int z = 0; z < points.y; ++z) {
        for (int x = 0; x < points.x; ++x) {
            const float height = At(x, z);
            // A point on a border belongs to the blocks on both sides.
            for (int bz = std::max(z - 1, 0) / kBlock; bz <= std::min(z / kBlock, m_vBlocks.y - 1); ++bz) {
                // With 17 points, point 8 goes into blocks 0 and 1, since 7 / 8 = 0 and 8 / 8 = 1,
                // while the last point, 16, goes into block 1 alone. If a block lacked its border
                // points, a ray could be ruled out over ground that rises there.
                for (int bx = std::max(x - 1, 0) / kBlock; bx <= std::min(x / kBlock, m_vBlocks.x - 1); ++bx) {
                    Range& range = m_Ranges[static_cast<size_t>(bz * m_vBlocks.x + bx)];
                    range.m_fLow = std::min(range.m_fLow, height);
                    range.m_fHigh = std::max(range.m_fHigh, height);
                }
            }
        }
    }
    const auto [low, high] = std::minmax_element(m_fHeights.begin(), m_fHeights.end());
    m_Bounds.Add(Vec3(corner.x, *low, corner.y));
    m_Bounds.Add(Vec3(corner.x + cell * static_cast<float>(points.x - 1), *high,
                      corner.y + cell * static_cast<float>(points.y - 1)));
}

std::shared_ptr<const HeightGrid> HeightGrid::Make(const Vec2& corner, const Vec2& size, float cell,
                                                   const std::function<float(float, float)>& height) {
    // Rounded up so that the whole size is covered: 10 with cells of 4 gives 3 cells and 4 points,
    // reaching to 12. Even a size of zero gets one cell, as the other methods need.
    const Int2 points(std::max(static_cast<int>(std::ceil(size.x / cell)), 1) + 1,
                      std::max(static_cast<int>(std::ceil(size.y / cell)), 1) + 1);
    std::vector<float> heights(static_cast<size_t>(points.x) * static_cast<size_t>(points.y));
    // Each share of the work writes only its own rows, so no lock is needed, but `height` has to
    // bear being called from several threads at once.
    ParallelFor(static_cast<size_t>(points.y), 16, [&](size_t begin, size_t end) {
        for (size_t z = begin; z < end; ++z) {
            for (size_t x = 0; x < static_cast<size_t>(points.x); ++x) {
                heights[z * static_cast<size_t>(points.x) + x] =
                    height(corner.x + cell * static_cast<float>(x), corner.y + cell * static_cast<float>(z));
            }
        }
    });
    return std::make_shared<HeightGrid>(corner, cell, points, std::move(heights));
}

float HeightGrid::Height(float x, float z, Vec2* slope) const {
    const Vec2 size(m_vPoints - 1);
    // A place outside the grid gets the height and slope of the nearest place on its edge.
    const Vec2 at = glm::clamp((Vec2(x, z) - m_vCorner) / m_fCell, Vec2(0), size);
    // On the last row or column the last cell is used with a share of 1, since no cell begins
    // there.
    const Int2 cell = glm::min(Int2(at), m_vPoints - 2);
    const Vec2 share = at - Vec2(cell);
    const float corner = At(cell.x, cell.y), opposite = At(cell.x + 1, cell.y + 1);
    const bool isFirstHalf = share.x >= share.y;
    const float side = isFirstHalf ? At(cell.x + 1, cell.y) : At(cell.x, cell.y + 1);
    // The rises follow the two cell sides of the triangle that holds the place. With corner 1,
    // side 3, opposite 4 and a share of (0.5, 0.25), the rise is (2, 1) and the height 1 + 1 +
    // 0.25 = 2.25.
    const Vec2 rise = isFirstHalf ? Vec2(side - corner, opposite - side) : Vec2(opposite - side, side - corner);
    if (slope) *slope = rise / m_fCell;
    return isFirstHalf ? corner + share.x * rise.x + share.y * rise.y : corner + share.y * rise.y + share.x * rise.x;
}

// Taken from heights half a cell to each side, so it turns gradually across the ground, unlike the
// flat triangle normal that Raycast gives. Where the ground rises by 1 per unit of x it points
// along (-1, 1, 0).
Vec3 HeightGrid::Normal(float x, float z) const {
    const float step = m_fCell * 0.5f;
    return Normalized(
        Vec3(Height(x - step, z) - Height(x + step, z), 2 * step, Height(x, z - step) - Height(x, z + step)));
}

// The first triangle is the half where x leads z within the cell, as in Height. Both go around in
// the same sense. The cell must have points on its far sides, so x and z end at points - 2.
void HeightGrid::Split(int x, int z, Triangle& first, Triangle& second) const {
    const auto point = [&](int px, int pz) {
        return Vec3(m_vCorner.x + m_fCell * static_cast<float>(px), At(px, pz),
                    m_vCorner.y + m_fCell * static_cast<float>(pz));
    };
    const Vec3 corner = point(x, z), opposite = point(x + 1, z + 1);
    first = {corner, point(x + 1, z), opposite};
    second = {corner, opposite, point(x, z + 1)};
}

// On entry `share` is how far along the line to look; it and `normal` are changed only by a hit.
// Only a passage from above the ground to below it counts, so a line coming up from underneath
// goes through.
bool HeightGrid::Raycast(const Vec3& from, const Vec3& along, float& share, Vec3& normal) const {
    // Only the part above the grid counts.
    float begin = 0, end = share;
    for (const int axis : {0, 2}) {
        // A line that does not move along this axis cannot be divided by it: it is either within
        // the grid all the way or misses it.
        if (along[axis] == 0) {
            if (from[axis] < m_Bounds.m_vMin[axis] || from[axis] > m_Bounds.m_vMax[axis]) return false;
            continue;
        }
        const float first = (m_Bounds.m_vMin[axis] - from[axis]) / along[axis];
        const float second = (m_Bounds.m_vMax[axis] - from[axis]) / along[axis];
        begin = std::max(begin, std::min(first, second));
        end = std::min(end, std::max(first, second));
    }
    if (begin > end) return false;

    // Only the places are scaled to cells, not the shares, so a share means the same to the caller
    // and to both walks.
    const Vec2 start = (Vec2(from.x, from.z) - m_vCorner) / m_fCell;
    const Vec2 slope = Vec2(along.x, along.z) / m_fCell;
    bool hit = false;
    constexpr auto kSide = static_cast<float>(kBlock);
    Walk(start / kSide, slope / kSide, begin, end, m_vBlocks, [&](int bx, int bz, float enter, float leave) {
        const float entry = from.y + along.y * enter, exit = from.y + along.y * leave;
        const Range& range = m_Ranges[static_cast<size_t>(bz * m_vBlocks.x + bx)];
        // The line is straight, so its heights at entry and exit bound the whole stretch. If that
        // lies entirely above or below the block, none of its cells need a look.
        if (std::min(entry, exit) > range.m_fHigh || std::max(entry, exit) < range.m_fLow) return true;
        Walk(start, slope, enter, leave, m_vPoints - 1, [&](int x, int z, float cellEnter, float cellLeave) {
            const float high = std::max(from.y + along.y * cellEnter, from.y + along.y * cellLeave);
            const float low = std::min(from.y + along.y * cellEnter, from.y + along.y * cellLeave);
            const float a = At(x, z), b = At(x + 1, z), c = At(x, z + 1), d = At(x + 1, z + 1);
            if (low > std::max(std::max(a, b), std::max(c, d)) || high < std::min(std::min(a, b), std::min(c, d))) {
                return true;
            }
            // The height above the ground changes evenly up to the cell's diagonal and from there on.
            const Vec2 local = start - Vec2(x, z);
            const auto above = [&](float at, bool firstHalf) {
                const float u = local.x + slope.x * at, v = local.y + slope.y * at;
                const float ground = firstHalf ? a + u * (b - a) + v * (d - b) : a + v * (c - a) + u * (d - c);
                return from.y + along.y * at - ground;
            };
            const float turn = slope.x - slope.y;
            // The diagonal is crossed where both local coordinates are equal: from (0, 0.5) along
            // (1, 0) that is at 0.5. A line parallel to it stays in one half, and a crossing
            // outside the cell is clamped, which leaves an empty piece to be skipped.
            const float middle = std::clamp(turn == 0 ? cellLeave : (local.y - local.x) / turn, cellEnter, cellLeave);
            float left = cellEnter;
            for (const float right : {middle, cellLeave}) {
                if (right <= left) continue;
                const float at = (left + right) * 0.5f;
                // Asked in the middle of the piece, because its ends may lie on the diagonal,
                // where rounding could pick the wrong half.
                const bool firstHalf = local.x + slope.x * at >= local.y + slope.y * at;
                const float before = above(left, firstHalf), after = above(right, firstHalf);
                if (before >= 0 && after < 0) {
                    // Both heights change evenly, so the crossing divides the piece by them: 2
                    // above at 0.4 and 1 below at 0.7 meet at 0.4 + 0.3 * 2 / 3 = 0.6.
                    share = left + (right - left) * before / (before - after);
                    Triangle first, second;
                    Split(x, z, first, second);
                    normal = (firstHalf ? first : second).Normal();
                    hit = true;
                    return false;
                }
                left = right;
            }
            return true;
        });
        // Ends the walk over the blocks as well. Blocks and cells come in order along the line, so
        // the first hit is the nearest.
        return !hit;
    });
    return hit;
}

// Adds to `result` without clearing it. Both triangles of a cell are given when the cell's range
// of heights meets the box, so single ones may still miss it.
void HeightGrid::Collect(const Box& box, std::vector<Triangle>& result) const {
    const auto cell = [&](float value, float corner, int points) {
        // The limits reach one past the cells on both sides, so that a box beside the grid gives
        // an empty loop instead of the cells on the edge.
        return std::clamp(static_cast<int>(std::floor((value - corner) / m_fCell)), -1, points - 1);
    };
    const int lastX = std::min(cell(box.m_vMax.x, m_vCorner.x, m_vPoints.x), m_vPoints.x - 2);
    const int lastZ = std::min(cell(box.m_vMax.z, m_vCorner.y, m_vPoints.y), m_vPoints.y - 2);
    for (int z = std::max(cell(box.m_vMin.z, m_vCorner.y, m_vPoints.y), 0); z <= lastZ; ++z) {
        for (int x = std::max(cell(box.m_vMin.x, m_vCorner.x, m_vPoints.x), 0); x <= lastX; ++x) {
            const float a = At(x, z), b = At(x + 1, z), c = At(x, z + 1), d = At(x + 1, z + 1);
            if (std::max(std::max(a, b), std::max(c, d)) < box.m_vMin.y) continue;
            if (std::min(std::min(a, b), std::min(c, d)) > box.m_vMax.y) continue;
            Triangle first, second;
            Split(x, z, first, second);
            result.push_back(first);
            result.push_back(second);
        }
    }
}

}  // namespace brakken
