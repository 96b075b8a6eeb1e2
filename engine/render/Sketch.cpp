/*
 * Builds meshes out of simple shapes drawn in code. The shape methods append to two lists, points
 * and faces; points pass through the current frame as they are added, and faces name their corners
 * by index and keep the slot, colour and flatness set at that moment. Rules such as Warp, Shade,
 * Cut and DropFaces start at a Mark, a position in both lists, so they change only what was drawn
 * since. Build reads the lists without changing them, works out normals and joins equal vertices.
 * MakeMesh runs one drawing twice, for a near mesh and a coarser far one.
 */
#include "engine/render/Sketch.h"

#include "engine/render/Speck.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include <glm/gtc/matrix_transform.hpp>

namespace brakken {

namespace {
// |value|^power with the sign of the value: squares a circle off.
float Rounded(float value, float power) {
    // With power 0.5 the cosine of 45 degrees goes from 0.71 to 0.84, so the diagonals bulge
    // outwards while the points on the axes stay; power 1 leaves the circle. The sign is put back
    // afterwards because std::pow gives NaN for a negative base with a broken power.
    return std::copysign(std::pow(std::fabs(value), power), value);
}

Vec3 Transformed(const Mat4& frame, const Vec3& point) {
    return Vec3(frame * Vec4(point, 1));
}
}  // namespace

// These matrices are multiplied into frames, and the rightmost acts first: At(p) * TurnY(90) turns
// a thing around its own origin and then moves it.
Mat4 At(const Vec3& position) {
    return glm::translate(Mat4(1), position);
}
Mat4 TurnX(float degrees) {
    return glm::rotate(Mat4(1), degrees * kDegToRad, Vec3(1, 0, 0));
}
// Positive degrees turn +z towards +x.
Mat4 TurnY(float degrees) {
    return glm::rotate(Mat4(1), degrees * kDegToRad, Vec3(0, 1, 0));
}
Mat4 TurnZ(float degrees) {
    return glm::rotate(Mat4(1), degrees * kDegToRad, Vec3(0, 0, 1));
}
Mat4 Sized(const Vec3& factors) {
    return glm::scale(Mat4(1), factors);
}

// Mirrors x on both sides of the matrix, so it does to mirrored points what the frame did to the
// plain ones. Only entries with exactly one index 0 change sign: a shift of (2, 3, 4) becomes (-2,
// 3, 4), turns around y and z run the other way, and turns around x stay.
Mat4 FromSketch(const Mat4& frame) {
    Mat4 mirrored = frame;
    for (int i = 1; i < 4; ++i) {
        mirrored[0][i] = -frame[0][i];
        mirrored[i][0] = -frame[i][0];
    }
    return mirrored;
}

// Holds for all faces added from now on, until the next Slot or Paint.
Sketch& Sketch::Slot(int slot) {
    m_iSlot = slot;
    return *this;
}

// The colour counts only together with kOwnColor, so a later Slot switches it off again.
Sketch& Sketch::Paint(const Color& color) {
    m_iSlot = kOwnColor;
    m_Color = color;
    return *this;
}

Sketch& Sketch::Flat(bool flat) {
    m_bFlat = flat;
    return *this;
}

// Unlike slot, colour and flatness this is not stored with the faces. Build reads it once, so the
// last value counts for the whole sketch.
Sketch& Sketch::Crease(float degrees) {
    m_fCrease = degrees;
    return *this;
}

// The frame is applied here and not kept, so changing it later does not move points that exist.
int Sketch::Add(const Vec3& point, float shade) {
    m_pPoints.push_back({Transformed(m_Frame, point), shade});
    return static_cast<int>(m_pPoints.size()) - 1;
}

// Seen from outside, the corners run counterclockwise: NormalOf takes the cross product of b - a
// and c - a.
void Sketch::Triangle(int a, int b, int c) {
    m_pFaces.push_back({{a, b, c}, m_iSlot, m_Color, m_bFlat});
}

// Splits along the line from a to c, which is where a quad that is not flat gets its fold.
void Sketch::Quad(int a, int b, int c, int d) {
    Triangle(a, b, c);
    Triangle(a, c, d);
}

// Joins rings of equally many points into a skin. There must be at least one ring. The corners are
// ordered so that faces look outward when the rings rise, so no TurnOutward is needed.
void Sketch::Loft(std::vector<Ring> rings, int sides, ECaps caps, float roundness, float phase) {
    if (m_bFar) {
        // Half a step of phase puts the corners of a four-sided far version at 45, 135, 225 and
        // 315 degrees, so its flat sides face along the axes.
        sides = sides <= 8 ? 4 : 6;
        if (phase == 0) phase = 0.5f;
    }
    // Rings given from top to bottom would turn the skin inside out. Only the two ends are
    // compared.
    if (rings.back().m_fY < rings.front().m_fY) std::ranges::reverse(rings);
    const int outerSlot = m_iSlot, first = static_cast<int>(m_pPoints.size());
    for (const Ring& ring : rings) {
        for (int i = 0; i < sides; ++i) {
            const float angle = (static_cast<float>(i) + phase) / static_cast<float>(sides) * 2 * kPi;
            Add({ring.m_fX + Rounded(std::cos(angle), roundness) * ring.m_fHalfWidth, ring.m_fY,
                 ring.m_fZ + Rounded(std::sin(angle), roundness) * ring.m_fHalfDepth},
                ring.m_fShade);
        }
    }
    // A ring with a slot colours the band above it and all that follow, until another ring names
    // one; a negative slot leaves the current one.
    const auto pick = [&](const Ring& ring) {
        if (ring.m_iSlot >= 0) m_iSlot = ring.m_iSlot;
    };
    if (caps == ECaps::Bottom || caps == ECaps::Both) {
        pick(rings.front());
        for (int i = 1; i < sides - 1; ++i) Triangle(first, first + i, first + i + 1);
    }
    for (size_t k = 0; k + 1 < rings.size(); ++k) {
        pick(rings[k]);
        const int low = first + static_cast<int>(k) * sides, high = low + sides;
        for (int i = 0; i < sides; ++i) {
            const int next = (i + 1) % sides;
            Quad(low + i, high + i, high + next, low + next);
        }
    }
    if (caps == ECaps::Top || caps == ECaps::Both) {
        pick(rings.back());
        const int top = first + static_cast<int>(rings.size() - 1) * sides;
        for (int i = 1; i < sides - 1; ++i) Triangle(top, top + i + 1, top + i);
    }
    // Slots picked by rings must not leak into the next shape.
    m_iSlot = outerSlot;
}

// Goes through Loft, so the far version loses sides here too, and an empty profile is not allowed.
void Sketch::Lathe(std::initializer_list<Vec2> profile, int sides, ECaps caps) {
    std::vector<Ring> rings;
    for (const Vec2& level : profile) rings.push_back({level.x, level.y, level.y});
    Loft(std::move(rings), sides, caps);
}

// In a corner's number bit 1 stands for x, bit 2 for z and bit 4 for y. `top` widens or narrows
// the upper four; with (0, 0) they meet in a point, and Build skips the faces that lose their
// area. The sides are written out facing outward, which holds for positive halves.
void Sketch::Box(const Vec3& center, const Vec3& half, const Vec2& top, float shadeBelow, float shadeAbove) {
    const int first = static_cast<int>(m_pPoints.size());
    for (int i = 0; i < 8; ++i) {
        const Vec3 side(i & 1 ? 1 : -1, i & 4 ? 1 : -1, i & 2 ? 1 : -1);
        const Vec2 stretch = i & 4 ? top : Vec2(1);
        Add(center + side * half * Vec3(stretch.x, 1, stretch.y), i & 4 ? shadeAbove : shadeBelow);
    }
    constexpr int kSides[6][4] = {{2, 3, 7, 6}, {1, 0, 4, 5}, {3, 1, 5, 7}, {0, 2, 6, 4}, {6, 7, 5, 4}, {0, 1, 3, 2}};
    for (const auto& side : kSides) Quad(first + side[0], first + side[1], first + side[2], first + side[3]);
}

// Makes 6 faces, 12 slanted edges and 8 corner triangles, 44 triangles in all. Here a corner's bit
// for an axis is 1 << axis, unlike in Box.
void Sketch::ChamferedBox(const Vec3& center, const Vec3& half, float chamfer, const Vec2& top) {
    // Each corner becomes three points, one on each of its faces.
    const Mark start = Here();
    const auto at = [&](int corner, int axis) { return static_cast<int>(start.m_iPoint) + corner * 3 + axis; };
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        const Vec2 stretch = side.y > 0 ? top : Vec2(1);
        const Vec3 reach = half * Vec3(stretch.x, 1, stretch.y);
        for (int axis = 0; axis < 3; ++axis) {
            Vec3 point = reach - Vec3(chamfer);
            // On its own axis the point keeps the full reach, on the other two it gives up the
            // chamfer. With half 1 and chamfer 0.1, the last corner becomes (1, 0.9, 0.9), (0.9,
            // 1, 0.9) and (0.9, 0.9, 1).
            point[axis] = reach[axis];
            Add(center + side * point);
        }
    }
    for (int axis = 0; axis < 3; ++axis) {
        const int along = 1 << axis, u = 1 << (axis + 1) % 3, v = 1 << (axis + 2) % 3;
        const int uAxis = (axis + 1) % 3, vAxis = (axis + 2) % 3;
        for (int side = 0; side < 2; ++side) {
            const int base = side ? along : 0;
            Quad(at(base, axis), at(base | u, axis), at(base | u | v, axis), at(base | v, axis));
        }
        // The four edges that run along this axis, each joining the points of its two neighbouring
        // faces.
        for (int edge = 0; edge < 4; ++edge) {
            const int from = (edge & 1 ? u : 0) | (edge & 2 ? v : 0), to = from | along;
            Quad(at(from, uAxis), at(to, uAxis), at(to, vAxis), at(from, vAxis));
        }
    }
    for (int corner = 0; corner < 8; ++corner) Triangle(at(corner, 0), at(corner, 1), at(corner, 2));
    // The loops above do not watch the order of corners. This puts it right, as every face of a
    // box looks away from the centre.
    TurnOutward(center, start);
}

// The outline lies in x and y. Four rings are added in turn: front rim, back rim, front and back.
// The rims are `edge` apart, the inner rings `thickness`, and an inset of 0.2 moves those a fifth
// of the way to the centre, which gives the slanted border.
void Sketch::Plate(const std::vector<Vec2>& outline, float thickness, float edge, float inset, const Vec2& center,
                   float shade) {
    const Mark start = Here();
    const int count = static_cast<int>(outline.size()), rimFront = static_cast<int>(start.m_iPoint);
    const int rimBack = rimFront + count, front = rimBack + count, back = front + count;
    for (const float z : {edge / 2, -edge / 2}) {
        for (const Vec2& p : outline) Add(Vec3(p, z), shade);
    }
    for (const float z : {thickness / 2, -thickness / 2}) {
        for (const Vec2& p : outline) Add(Vec3(glm::mix(p, center, inset), z), shade);
    }
    for (int i = 0; i < count; ++i) {
        const int next = (i + 1) % count;
        // With a sharp edge both rims fall together, and the band between them would have no area.
        if (edge > 0.0005f) Quad(rimFront + i, rimBack + i, rimBack + next, rimFront + next);
        Quad(rimFront + i, rimFront + next, front + next, front + i);
        Quad(rimBack + next, rimBack + i, back + i, back + next);
    }
    // Both faces are fans around the first point, so the whole outline has to be visible from
    // there.
    for (int i = 1; i < count - 1; ++i) {
        Triangle(front, front + i, front + i + 1);
        Triangle(back, back + i + 1, back + i);
    }
    TurnOutward(Vec3(center, 0), start);
}

// Needs a radius for every point, and points whose neighbours differ, as the direction comes from
// them. The far version is an open tube of three sides.
void Sketch::Tube(const std::vector<Vec3>& points, const std::vector<float>& radii, int sides, bool capped) {
    if (m_bFar) {
        sides = 3;
        capped = false;
    }
    const int first = static_cast<int>(m_pPoints.size()), last = static_cast<int>(points.size()) - 1;
    for (int k = 0; k <= last; ++k) {
        const auto at = [&](int i) { return points[static_cast<size_t>(std::clamp(i, 0, last))]; };
        // A ring stands across the line from the point before to the point after, which halves the
        // bend between two pieces. At the ends the index is clamped, and the single piece there
        // decides.
        const Vec3 along = glm::normalize(at(k + 1) - at(k - 1));
        // A tube that runs almost straight up would be nearly parallel to y, and the cross product
        // below would shrink towards zero.
        const Vec3 up = std::fabs(along.y) > 0.95f ? Vec3(0, 0, 1) : Vec3(0, 1, 0);
        const Vec3 x = glm::normalize(glm::cross(up, along)), y = glm::cross(along, x);
        for (int i = 0; i < sides; ++i) {
            const float angle = (static_cast<float>(i) + 0.5f) / static_cast<float>(sides) * 2 * kPi;
            Add(points[static_cast<size_t>(k)] +
                (x * std::cos(angle) + y * std::sin(angle)) * radii[static_cast<size_t>(k)]);
        }
    }
    for (int k = 0; k < last; ++k) {
        const int low = first + k * sides, high = low + sides;
        for (int i = 0; i < sides; ++i) {
            const int next = (i + 1) % sides;
            Quad(low + i, low + next, high + next, high + i);
        }
    }
    if (!capped) return;
    const int end = first + last * sides;
    for (int i = 1; i < sides - 1; ++i) {
        Triangle(first, first + i + 1, first + i);
        Triangle(end, end + i, end + i + 1);
    }
}

// Detail 0, 1 and 2 have 20, 80 and 320 faces; other values are clamped, and the far version takes
// 0.
void Sketch::Ball(const Vec3& center, const Vec3& radii, int detail, const PointRule& warp, const ShadeRule& shade) {
    if (m_bFar) detail = 0;
    using Corners = std::array<int, 3>;
    struct Sphere {
        std::vector<Vec3> m_pPoints;
        std::vector<Corners> m_pFaces;
    };
    // Worked out once, at the first ball, and shared by all later ones. Each level is stored
    // before the sphere is divided further.
    static const std::array<Sphere, 3> spheres = [] {
        const float t = (1 + std::sqrt(5.0f)) / 2;
        Sphere sphere{{{-1, t, 0},
                       {1, t, 0},
                       {-1, -t, 0},
                       {1, -t, 0},
                       {0, -1, t},
                       {0, 1, t},
                       {0, -1, -t},
                       {0, 1, -t},
                       {t, 0, -1},
                       {t, 0, 1},
                       {-t, 0, -1},
                       {-t, 0, 1}},
                      {{0, 11, 5},  {0, 5, 1},  {0, 1, 7},  {0, 7, 10}, {0, 10, 11}, {1, 5, 9}, {5, 11, 4},
                       {11, 10, 2}, {10, 7, 6}, {7, 1, 8},  {3, 9, 4},  {3, 4, 2},   {3, 2, 6}, {3, 6, 8},
                       {3, 8, 9},   {4, 9, 5},  {2, 4, 11}, {6, 2, 10}, {8, 6, 7},   {9, 8, 1}}};
        for (Vec3& point : sphere.m_pPoints) point = glm::normalize(point);
        std::array<Sphere, 3> levels;
        for (Sphere& level : levels) {
            level = sphere;
            std::map<std::pair<int, int>, int> middles;
            const auto middle = [&](int a, int b) {
                // The smaller index goes first, so the two triangles at an edge find the same
                // middle and the sphere stays closed. The size passed in is the index that a new
                // point is about to get.
                const auto [place, isNew] =
                    middles.try_emplace(std::minmax(a, b), static_cast<int>(sphere.m_pPoints.size()));
                if (isNew) {
                    const Vec3 sum =
                        sphere.m_pPoints[static_cast<size_t>(a)] + sphere.m_pPoints[static_cast<size_t>(b)];
                    sphere.m_pPoints.push_back(glm::normalize(sum));
                }
                return place->second;
            };
            sphere.m_pFaces.clear();
            // Runs over the stored copy, since the sphere's own list has just been emptied to take
            // the smaller faces.
            for (const auto& [a, b, c] : level.m_pFaces) {
                const int ab = middle(a, b), bc = middle(b, c), ca = middle(c, a);
                sphere.m_pFaces.insert(sphere.m_pFaces.end(), {{a, ab, ca}, {b, bc, ab}, {c, ca, bc}, {ab, bc, ca}});
            }
        }
        return levels;
    }();
    const Sphere& sphere = spheres[static_cast<size_t>(std::clamp(detail, 0, 2))];
    const Mark start = Here();
    const int first = static_cast<int>(start.m_iPoint);
    for (const Vec3& point : sphere.m_pPoints) {
        // Both rules see the point on the unit sphere, before radii, centre and frame; the shade
        // does not know of the warp.
        Add(center + (warp ? warp(point) : point) * radii, shade ? shade(point) : 1);
    }
    for (const auto& [a, b, c] : sphere.m_pFaces) Triangle(first + a, first + b, first + c);
    TurnOutward(center, start);
}

// A fan with one visible side, given by the order of the outline. Nothing turns it round, and
// fewer than three points make no face.
void Sketch::Patch(const std::vector<Vec3>& outline, float shade) {
    const int first = static_cast<int>(m_pPoints.size());
    for (const Vec3& point : outline) Add(point, shade);
    for (int i = 1; i + 1 < static_cast<int>(outline.size()); ++i) Triangle(first, first + i, first + i + 1);
}

// Faces +z. The half step in the angle gives four corners an upright rectangle instead of a
// diamond.
void Sketch::Oval(const Vec3& center, const Vec2& half, int corners) {
    std::vector<Vec3> outline;
    for (int i = 0; i < corners; ++i) {
        const float angle = (static_cast<float>(i) + 0.5f) / static_cast<float>(corners) * 2 * kPi;
        outline.push_back(center + Vec3(std::cos(angle) * half.x, std::sin(angle) * half.y, 0));
    }
    Patch(outline);
}

// The rule gets positions after the frame. Only points move, so the order of corners stays even
// where the rule turns a face over.
void Sketch::Warp(const PointRule& rule, Mark from) {
    for (size_t i = from.m_iPoint; i < m_pPoints.size(); ++i) m_pPoints[i].m_vPosition = rule(m_pPoints[i].m_vPosition);
}

// Multiplies, so rules add up: 0.5 applied twice leaves a quarter.
void Sketch::Shade(const ShadeRule& rule, Mark from) {
    for (size_t i = from.m_iPoint; i < m_pPoints.size(); ++i) m_pPoints[i].m_fShade *= rule(m_pPoints[i].m_vPosition);
}

// Removes nothing: it splits the faces that cross the plane, so that PaintFaces or DropFaces can
// then treat the two sides apart. The normal should have unit length, or distance and tolerance
// are no longer lengths. Both are measured after the frame.
void Sketch::Cut(const Vec3& normal, float distance, Mark from) {
    constexpr float kOnPlane = 1e-5f;
    const size_t count = m_pFaces.size();
    std::vector<Face> cut(m_pFaces.begin(), m_pFaces.begin() + static_cast<std::ptrdiff_t>(from.m_iFace));
    for (size_t f = from.m_iFace; f < count; ++f) {
        const Face& face = m_pFaces[f];
        float height[3];
        for (int i = 0; i < 3; ++i) {
            height[i] = glm::dot(m_pPoints[static_cast<size_t>(face.m_iCorners[i])].m_vPosition, normal) - distance;
        }
        // Faces that only touch the plane stay whole; cutting them would leave slivers.
        if (std::ranges::none_of(height, [](float h) { return h > kOnPlane; }) ||
            std::ranges::none_of(height, [](float h) { return h < -kOnPlane; })) {
            cut.push_back(face);
            continue;
        }
        std::vector<int> above, below;
        for (int i = 0; i < 3; ++i) {
            const float h = height[i], next = height[(i + 1) % 3];
            // A corner on the plane belongs to both sides.
            if (h > -kOnPlane) above.push_back(face.m_iCorners[i]);
            if (h < kOnPlane) below.push_back(face.m_iCorners[i]);
            if ((h > kOnPlane && next < -kOnPlane) || (h < -kOnPlane && next > kOnPlane)) {
                // Copies, because the push_back below may move the list. With heights 3 and -1 the
                // new point lies at t = 0.75.
                const Point a = m_pPoints[static_cast<size_t>(face.m_iCorners[i])];
                const Point b = m_pPoints[static_cast<size_t>(face.m_iCorners[(i + 1) % 3])];
                const float t = h / (h - next);
                m_pPoints.push_back({glm::mix(a.m_vPosition, b.m_vPosition, t), glm::mix(a.m_fShade, b.m_fShade, t)});
                above.push_back(static_cast<int>(m_pPoints.size()) - 1);
                below.push_back(above.back());
            }
        }
        // One side has three corners and the other three or four, which makes two or three
        // triangles. The corners keep their order, so the pieces look the same way as the face
        // did.
        for (const auto* side : {&above, &below}) {
            for (size_t k = 1; k + 1 < side->size(); ++k) {
                Face piece = face;
                piece.m_iCorners[0] = (*side)[0];
                piece.m_iCorners[1] = (*side)[k];
                piece.m_iCorners[2] = (*side)[k + 1];
                cut.push_back(piece);
            }
        }
    }
    m_pFaces = std::move(cut);
}

Vec3 Sketch::MiddleOf(const Face& face) const {
    Vec3 sum(0);
    for (const int corner : face.m_iCorners) sum += m_pPoints[static_cast<size_t>(corner)].m_vPosition;
    return sum / 3.0f;
}

// Not of unit length: it is twice as long as the face is large, which Build uses as a weight.
Vec3 Sketch::NormalOf(const Face& face) const {
    const auto at = [&](int i) { return m_pPoints[static_cast<size_t>(face.m_iCorners[i])].m_vPosition; };
    return glm::cross(at(1) - at(0), at(2) - at(0));
}

// A negative answer leaves the slot as it is.
void Sketch::PaintFaces(const std::function<int(const Vec3&)>& slotAt, Mark from) {
    for (size_t i = from.m_iFace; i < m_pFaces.size(); ++i) {
        const int slot = slotAt(MiddleOf(m_pFaces[i]));
        if (slot >= 0) m_pFaces[i].m_iSlot = slot;
    }
}

// Fits shapes whose faces all look away from one point within. The centre is given as for drawing
// and so goes through the frame, like the points did.
void Sketch::TurnOutward(const Vec3& center, Mark from) {
    const Vec3 middle = Transformed(m_Frame, center);
    for (size_t i = from.m_iFace; i < m_pFaces.size(); ++i) {
        Face& face = m_pFaces[i];
        if (glm::dot(NormalOf(face), MiddleOf(face) - middle) < 0) std::swap(face.m_iCorners[1], face.m_iCorners[2]);
    }
}

// The points stay in the list but do not reach the mesh, since Build starts from the faces. Marks
// taken after `from` no longer fit once faces are gone.
void Sketch::DropFaces(const std::function<bool(const Vec3&)>& isGone, Mark from) {
    const auto begin = m_pFaces.begin() + static_cast<std::ptrdiff_t>(from.m_iFace);
    m_pFaces.erase(std::remove_if(begin, m_pFaces.end(), [&](const Face& face) { return isGone(MiddleOf(face)); }),
                   m_pFaces.end());
}

// First gathers the corners at each place, then finds a normal for every corner, then writes
// vertices and joins those that are alike. Softness and centre bend the normals towards those of a
// ball; the centre is meant after the frame.
std::shared_ptr<Mesh> Sketch::Build(float softness, const Vec3& center) const {
    // Corners at one place share normals, whichever point they belong to: sort them by place.
    const auto placeOf = [&](int point) {
        // Rounds to cells of 0.0005, so points made separately, as by Cut, can share normals. The
        // key is only a hash of the cell; vertices are still compared by their true position
        // before they are joined.
        const Vec3 cell = m_pPoints[static_cast<size_t>(point)].m_vPosition * 2000.0f;
        uint64_t key = 0;
        for (int i = 0; i < 3; ++i) {
            key = (key ^ static_cast<uint64_t>(std::lround(cell[i]))) * 0x9E3779B97F4A7C15ull;
            key ^= key >> 29;
        }
        return key;
    };
    std::vector<uint64_t> places(m_pPoints.size());
    for (size_t i = 0; i < places.size(); ++i) places[i] = placeOf(static_cast<int>(i));

    struct Corner {
        uint64_t m_iPlace;
        uint32_t m_iFace, m_iIndex;
    };
    std::vector<Corner> corners;
    corners.reserve(m_pFaces.size() * 3);
    std::vector<Vec3> normals(m_pFaces.size());  // of unit length
    std::vector<float> areas(m_pFaces.size());
    for (uint32_t f = 0; f < m_pFaces.size(); ++f) {
        const Vec3 normal = NormalOf(m_pFaces[f]);
        areas[f] = glm::length(normal);
        // Faces without area have no direction, and dividing would give NaN. The last loop has to
        // skip by the same test, as their places are never filled in.
        if (areas[f] < 1e-9f) continue;
        normals[f] = normal / areas[f];
        for (uint32_t i = 0; i < 3; ++i) {
            corners.push_back({places[static_cast<size_t>(m_pFaces[f].m_iCorners[i])], f, i});
        }
    }
    // The order by face makes corners with the same neighbours add up in the same order, so their
    // normals come out equal and the vertices can be joined.
    std::ranges::sort(corners, [](const Corner& a, const Corner& b) {
        return a.m_iPlace != b.m_iPlace ? a.m_iPlace < b.m_iPlace : a.m_iFace < b.m_iFace;
    });

    // A crease of 60 degrees gives 0.5: faces that meet at less than that are shaded as one. It
    // has to be more than 0, or a face would not pass the test against itself and its sum would
    // stay zero.
    const float sharesNormal = std::cos(m_fCrease * kDegToRad);
    std::vector<std::array<Vec3, 3>> cornerNormals(m_pFaces.size());
    std::vector<std::array<uint32_t, 3>> cornerPlaces(m_pFaces.size());
    uint32_t placeCount = 0;
    for (size_t begin = 0, end; begin < corners.size(); begin = end, ++placeCount) {
        for (end = begin; end < corners.size() && corners[end].m_iPlace == corners[begin].m_iPlace;) ++end;
        for (size_t i = begin; i < end; ++i) {
            const uint32_t f = corners[i].m_iFace;
            Vec3 normal = normals[f];
            if (!m_pFaces[f].m_bFlat) {
                normal = Vec3(0);
                for (size_t j = begin; j < end; ++j) {
                    const uint32_t other = corners[j].m_iFace;
                    if (m_pFaces[other].m_bFlat || glm::dot(normals[f], normals[other]) <= sharesNormal) continue;
                    // Weighted by area, so a narrow chamfer hardly bends the normal of the large
                    // face beside it.
                    normal += normals[other] * areas[other];
                }
                normal = glm::normalize(normal);
            }
            cornerNormals[f][corners[i].m_iIndex] = normal;
            cornerPlaces[f][corners[i].m_iIndex] = placeCount;
        }
    }

    auto mesh = std::make_shared<Mesh>();
    constexpr uint32_t kNone = ~0u;
    // nextOf grows together with the vertices. Each search thus runs only through the vertices of
    // one place, not the whole mesh.
    std::vector<uint32_t> firstAt(placeCount, kNone), nextOf;  // vertices of one place, linked
    for (size_t f = 0; f < m_pFaces.size(); ++f) {
        if (areas[f] < 1e-9f) continue;
        const Face& face = m_pFaces[f];
        for (size_t i = 0; i < 3; ++i) {
            const Point& point = m_pPoints[static_cast<size_t>(face.m_iCorners[i])];
            Vec3 normal = cornerNormals[f][i];
            if (softness > 0) {
                normal = glm::normalize(glm::mix(normal, glm::normalize(point.m_vPosition - center), softness));
            }
            Vertex vertex;
            vertex.m_vPosition = FromSketch(point.m_vPosition);
            vertex.SetNormal(FromSketch(normal));
            // For the other slots the colour keeps its default, so a leftover paint colour cannot
            // hold equal vertices apart.
            if (face.m_iSlot == kOwnColor) vertex.SetColor(face.m_Color);
            vertex.m_iSlot = static_cast<uint8_t>(face.m_iSlot);
            vertex.SetShade(point.m_fShade);
            const auto same = [&](const Vertex& other) {
                return other.m_iNormal == vertex.m_iNormal && other.m_iSlot == vertex.m_iSlot &&
                       other.m_iShade == vertex.m_iShade && other.m_vPosition == vertex.m_vPosition &&
                       std::equal(other.m_iColor, other.m_iColor + 4, vertex.m_iColor);
            };
            uint32_t& first = firstAt[cornerPlaces[f][i]];
            uint32_t found = first;
            while (found != kNone && !same(mesh->m_pVertices[found])) found = nextOf[found];
            if (found == kNone) {
                found = static_cast<uint32_t>(mesh->m_pVertices.size());
                mesh->m_pVertices.push_back(vertex);
                nextOf.push_back(first);
                first = found;
            }
            mesh->m_pIndices.push_back(found);
        }
    }
    mesh->UpdateBounds();
    mesh->m_pVertices.shrink_to_fit();
    mesh->m_pIndices.shrink_to_fit();
    return mesh;
}

// The drawing runs twice and must do the same both times, apart from what the shapes simplify
// themselves.
MeshPtr MakeMesh(const std::function<void(Sketch&)>& draw, bool isPlant) {
    Sketch near(false), far(true);
    draw(near);
    draw(far);
    const auto mesh = near.Build(), farMesh = far.Build();
    // Plants get a third step beyond the far mesh, made from the far mesh itself.
    if (isPlant) farMesh->m_pFar = Speck(*farMesh, true).Bake();
    // A far mesh that saves no triangles is dropped, and with it the step beyond.
    if (farMesh->Triangles() < mesh->Triangles()) mesh->m_pFar = farMesh;
    return mesh;
}

}  // namespace brakken
