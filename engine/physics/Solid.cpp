/*
 * Casts rays, sweeps forms and measures distances against placed convex forms and surfaces of
 * triangles. A convex form is a core widened by a radius, and Distance needs nothing of the core
 * but its farthest point in a direction. Sweeps call Distance again and again as they advance. For
 * a skin, the triangles near the query are turned into small convex forms and go through the same
 * functions. In rays and sweeps, distance is the range on the way in and the hit on the way out,
 * and the results are written only on a hit.
 */
#include "engine/physics/Solid.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace brakken {

namespace {

// A sweep ends this close to its target, since steps sized by the remaining gap would approach
// zero without reaching it.
constexpr float kTouch = 5e-4f;  // metres
constexpr int kMostRounds = 32;

// The points of the difference of two forms that lie around its point nearest to the origin, with their weights.
struct Simplex {
    // The same index belongs together in all three arrays: a difference, the point of the second
    // form it came from, and its weight. Places from m_iCount on are unused.
    std::array<Vec3, 4> m_vPoints, m_vOnSecond;
    std::array<float, 4> m_fWeights{};
    int m_iCount = 0;

    Vec3 Nearest() const {
        Vec3 sum(0);
        for (int i = 0; i < m_iCount; ++i) sum += m_vPoints[Index(i)] * m_fWeights[Index(i)];
        return sum;
    }
    // The weights that give the nearest difference also give the matching point on the second
    // form.
    Vec3 NearestOnSecond() const {
        Vec3 sum(0);
        for (int i = 0; i < m_iCount; ++i) sum += m_vOnSecond[Index(i)] * m_fWeights[Index(i)];
        return sum;
    }
    // Builds a new simplex and copies it over at the end, so that moving corners down does not
    // overwrite one still to be read. Keeping 2 and 3 puts them at 0 and 1.
    void Keep(std::initializer_list<std::pair<int, float>> kept) {
        Simplex smaller;
        for (const auto& [index, weight] : kept) {
            const size_t to = Index(smaller.m_iCount++);
            smaller.m_vPoints[to] = m_vPoints[Index(index)];
            smaller.m_vOnSecond[to] = m_vOnSecond[Index(index)];
            smaller.m_fWeights[to] = weight;
        }
        *this = smaller;
    }
    // Exact comparison is intended: a corner that comes up again is the same number, and means no
    // more progress.
    bool Has(const Vec3& point) const {
        return std::find(m_vPoints.begin(), m_vPoints.begin() + m_iCount, point) != m_vPoints.begin() + m_iCount;
    }
    static size_t Index(int i) { return static_cast<size_t>(i); }

    // Drops what is not needed for the nearest point.
    void Reduce() {
        switch (m_iCount) {
            case 1:
                m_fWeights[0] = 1;
                break;
            case 2:
                ReduceLine(0, 1);
                break;
            case 3:
                ReduceTriangle(0, 1, 2);
                break;
            default:
                ReduceTetrahedron();
                break;
        }
    }

private:
    void ReduceLine(int a, int b) {
        const Vec3& from = m_vPoints[Index(a)];
        const Vec3 line = m_vPoints[Index(b)] - from;
        const float length = glm::dot(line, line);
        // The share is where the foot of the origin falls on the line. From x = -1 to x = 3 it is
        // 4 / 16 = 0.25, so the weights are 0.75 and 0.25 and the sum is 0. Two equal points keep
        // the first.
        const float share = length > 0 ? -glm::dot(from, line) / length : 0;
        if (share <= 0) return Keep({{a, 1.0f}});
        if (share >= 1) return Keep({{b, 1.0f}});
        Keep({{a, 1 - share}, {b, share}});
    }

    // Finds which part of the triangle is nearest to the origin: corners, edges, then the inside.
    // The d values tell how far the origin lies along ab and ac as seen from each corner; va, vb
    // and vc are the weights before division, and one that is not positive points to the edge
    // across from its corner.
    void ReduceTriangle(int ia, int ib, int ic) {
        const Vec3 &a = m_vPoints[Index(ia)], &b = m_vPoints[Index(ib)], &c = m_vPoints[Index(ic)];
        const Vec3 ab = b - a, ac = c - a;
        const float d1 = -glm::dot(ab, a), d2 = -glm::dot(ac, a);
        if (d1 <= 0 && d2 <= 0) return Keep({{ia, 1.0f}});
        const float d3 = -glm::dot(ab, b), d4 = -glm::dot(ac, b);
        if (d3 >= 0 && d4 <= d3) return Keep({{ib, 1.0f}});
        const float vc = d1 * d4 - d3 * d2;
        if (vc <= 0 && d1 >= 0 && d3 <= 0) return ReduceLine(ia, ib);
        const float d5 = -glm::dot(ab, c), d6 = -glm::dot(ac, c);
        if (d6 >= 0 && d5 <= d6) return Keep({{ic, 1.0f}});
        const float vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0) return ReduceLine(ia, ic);
        const float va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0) return ReduceLine(ib, ic);
        const float sum = va + vb + vc;
        // Corners in one line enclose no area, and dividing by it would fail.
        if (sum <= 0) return ReduceLine(ia, ib);
        // For corners (-1, -1, 2), (3, -1, 2) and (-1, 3, 2), va, vb and vc are 128, 64 and 64.
        // The weights 0.5, 0.25 and 0.25 give (0, 0, 2).
        Keep({{ia, va / sum}, {ib, vb / sum}, {ic, vc / sum}});
    }

    void ReduceTetrahedron() {
        // Three corners of a face, then the one left over, which shows on which side of the face
        // the inside is.
        constexpr int kFaces[4][4] = {{0, 1, 2, 3}, {0, 2, 3, 1}, {0, 3, 1, 2}, {1, 3, 2, 0}};
        Simplex best;
        float bestLength = 3.4e38f;
        for (const auto& [a, b, c, other] : kFaces) {
            const Vec3& corner = m_vPoints[Index(a)];
            const Vec3 face = glm::cross(m_vPoints[Index(b)] - corner, m_vPoints[Index(c)] - corner);
            const Vec3 edge = m_vPoints[Index(other)] - corner;
            const float origin = -glm::dot(corner, face), inside = glm::dot(edge, face);
            // With the fourth corner almost in the plane of the face, the sign of its side means
            // little, so the face is tried anyway.
            const bool isFlat = inside * inside <= 1e-10f * SqrLength(face) * SqrLength(edge);
            // The origin lies on the same side as the fourth corner, so it is not beyond this
            // face.
            if (!isFlat && origin * inside >= 0) continue;
            Simplex reduced = *this;
            reduced.ReduceTriangle(a, b, c);
            const float length = SqrLength(reduced.Nearest());
            if (length >= bestLength) continue;
            best = reduced;
            bestLength = length;
        }
        if (best.m_iCount > 0) *this = best;  // else the origin is inside, and all four stay
    }
};

bool RaycastBox(const Convex& box, const Vec3& origin, const Vec3& direction, float& distance, Vec3& normal) {
    // A vector times the matrix is turned into the box's own axes, so the rest deals with one axis
    // at a time.
    const Vec3 from = (origin - box.m_vCenter) * box.m_Axes, along = direction * box.m_Axes;
    float near = -3.4e38f, far = distance;
    int side = 0;
    for (int axis = 0; axis < 3; ++axis) {
        // Parallel to these two sides the ray is between them all the way or not at all, and
        // dividing by zero is avoided.
        if (along[axis] == 0) {
            if (std::abs(from[axis]) > box.m_vHalf[axis]) return false;
            continue;
        }
        // From -5 with direction 1 and half size 2 the middle is at 5, so the ray enters at 3 and
        // leaves at 7. The latest entry and the earliest exit over the axes bound the part inside
        // the box.
        const float middle = -from[axis] / along[axis], half = std::abs(box.m_vHalf[axis] / along[axis]);
        if (middle - half > near) {
            near = middle - half;
            side = axis;
        }
        far = std::min(far, middle + half);
    }
    // A negative entry means a start inside or a box behind the start; neither counts as a hit.
    if (near < 0 || near > far || near >= distance) return false;
    distance = near;
    normal = along[side] > 0 ? -box.m_Axes[side] : box.m_Axes[side];
    return true;
}

bool RaycastSphere(const Vec3& center, float radius, const Vec3& origin, const Vec3& direction, float& distance,
                   Vec3& normal) {
    const Vec3 from = origin - center;
    const float along = glm::dot(from, direction);
    const Vec3 across = from - direction * along;
    const float rest = radius * radius - SqrLength(across);
    // The rest is the square of half the way through the sphere; the formula needs a direction of
    // unit length. A start inside gives no hit.
    if (rest < 0 || SqrLength(from) < radius * radius) return false;
    // With the centre 10 ahead and radius 2, along is -10 and the rest 4, so the hit is at 8.
    const float at = -along - std::sqrt(rest);
    if (at < 0 || at >= distance) return false;
    distance = at;
    normal = (from + direction * at) / radius;
    return true;
}

bool RaycastCapsule(const Convex& capsule, const Vec3& origin, const Vec3& direction, float& distance, Vec3& normal) {
    const Vec3& axis = capsule.m_Axes[1];
    const float half = capsule.m_vHalf.y, radius = capsule.m_fRadius;
    const Vec3 from = origin - capsule.m_vCenter;
    const float height = glm::dot(from, axis), rise = glm::dot(direction, axis);
    const Vec3 inside = from - axis * std::clamp(height, -half, half);
    if (SqrLength(inside) < radius * radius) return false;
    // The endless cylinder first; past its ends the round caps decide.
    const Vec3 flatFrom = from - axis * height, flatAlong = direction - axis * rise;
    const float a = SqrLength(flatAlong), b = glm::dot(flatFrom, flatAlong);
    const float c = SqrLength(flatFrom) - radius * radius;
    const float rest = b * b - a * c;
    // A ray that misses the endless cylinder misses the caps too, as they lie within it.
    if (rest < 0) return false;
    // Along the axis the ray has no way across and the division would fail, so the caps alone
    // decide.
    if (a > 1e-12f) {
        const float at = (-b - std::sqrt(rest)) / a;
        const float meets = height + rise * at;
        if (std::abs(meets) <= half) {
            if (at < 0 || at >= distance) return false;
            distance = at;
            normal = (flatFrom + flatAlong * at) / radius;
            return true;
        }
    }
    bool hit = false;
    for (const float end : {-half, half}) {
        // Both caps are tried. The first hit shortens the distance, so the second counts only if
        // it is nearer.
        hit |= RaycastSphere(capsule.m_vCenter + axis * end, radius, origin, direction, distance, normal);
    }
    return hit;
}

// Moves the form up to the target step by step; as the distance is a convex function of the way, no step goes too far.
bool SweepConvex(Convex form, const Convex& target, const Vec3& direction, float& distance, Vec3& point, Vec3& normal) {
    const Vec3 start = form.m_vCenter;
    float at = 0;
    // Stands in when the forms overlap from the start, as Distance then gives no normal.
    Vec3 lastNormal = -direction;
    for (int round = 0; round < kMostRounds; ++round) {
        form.m_vCenter = start + direction * at;
        const Gap gap = Distance(form, target);
        if (gap.m_vNormal != Vec3(0)) lastNormal = gap.m_vNormal;
        if (gap.m_fDistance <= kTouch) {
            distance = at;
            point = gap.m_vPoint;
            normal = lastNormal;
            return true;
        }
        // How much of the gap closes per metre of way. The normal points from the target to the
        // form, so moving towards it is positive. Once the gap no longer closes it will not do so
        // later either.
        const float closing = -glm::dot(direction, gap.m_vNormal);
        if (closing <= 1e-6f) return false;
        // A gap of 1 m that closes at 0.5 per metre allows a step of 2 m.
        at += gap.m_fDistance / closing;
        if (at >= distance) return false;
    }
    return false;
}

Box Widen(Box box, float by) {
    box.m_vMin -= by;
    box.m_vMax += by;
    return box;
}

Convex MakeConvex(const Triangle& triangle, std::array<Vec3, 3>& points) {
    // Corners are taken relative to the first, which keeps the numbers small. The form only refers
    // to this array, so it is good until the array is filled again or goes away.
    points = {Vec3(0), triangle.b - triangle.a, triangle.c - triangle.a};
    return {triangle.a, Mat3(1), Vec3(1), 0, points};
}

}  // namespace

// Gives a point of the core; the radius is left to the callers. The direction need not have unit
// length.
Vec3 Convex::Farthest(const Vec3& direction) const {
    const Vec3 local = direction * m_Axes;
    if (m_vPoints.empty()) {
        // The signs pick the corner of a box. Where half sizes are zero, the same line gives the
        // end of a segment or the centre.
        return m_vCenter + m_Axes * Vec3(std::copysign(m_vHalf.x, local.x), std::copysign(m_vHalf.y, local.y),
                                         std::copysign(m_vHalf.z, local.z));
    }
    // Scaling the direction once gives the same products as scaling all the points.
    const Vec3 scaled = local * m_vHalf;
    const Vec3* best = &m_vPoints[0];
    float bestReach = glm::dot(scaled, *best);
    for (const Vec3& point : m_vPoints.subspan(1)) {
        const float reach = glm::dot(scaled, point);
        if (reach <= bestReach) continue;
        best = &point;
        bestReach = reach;
    }
    return m_vCenter + m_Axes * (m_vHalf * *best);
}

Box Convex::Bounds() const {
    if (m_vPoints.empty()) {
        const Vec3 reach = glm::abs(m_Axes[0]) * m_vHalf.x + glm::abs(m_Axes[1]) * m_vHalf.y +
                           glm::abs(m_Axes[2]) * m_vHalf.z + m_fRadius;
        return {m_vCenter - reach, m_vCenter + reach};
    }
    Box box;
    for (const Vec3& point : m_vPoints) box.Add(m_vCenter + m_Axes * (m_vHalf * point));
    return Widen(box, m_fRadius);
}

// Gathers corners of the difference of the two cores and keeps those around its point nearest to
// the origin, whose length is the distance of the cores. The radii come off at the end: cores 3
// apart with radii 1 and 0.5 leave 1.5. The normal points from the second form to the first.
Gap Distance(const Convex& first, const Convex& second) {
    // Near the origin single precision is finest.
    Convex a = first, b = second;
    const Vec3 origin = first.m_vCenter;
    a.m_vCenter = Vec3(0);
    b.m_vCenter -= origin;

    Simplex simplex;
    // The search starts from the line between the centres; centres that coincide need some
    // direction other than zero.
    Vec3 nearest = b.m_vCenter == Vec3(0) ? Vec3(1, 0, 0) : -b.m_vCenter;
    float length = 3.4e38f;
    bool overlap = false;
    for (int round = 0; round < kMostRounds; ++round) {
        const Vec3 onSecond = b.Farthest(nearest), point = a.Farthest(-nearest) - onSecond;
        // Both numbers are squares of lengths. The new corner shows how much nearer the result
        // could still get; below a hundred-thousandth part the search ends. In the first round
        // there is nothing to compare with.
        if (simplex.m_iCount > 0 && length - glm::dot(nearest, point) <= 1e-5f * length) break;
        if (simplex.Has(point)) break;
        const auto at = static_cast<size_t>(simplex.m_iCount++);
        simplex.m_vPoints[at] = point;
        simplex.m_vOnSecond[at] = onSecond;
        simplex.Reduce();
        nearest = simplex.Nearest();
        const float shorter = SqrLength(nearest);
        // Four corners left means that they enclose the origin, so the cores overlap. A nearest
        // point within 0.01 mm counts as overlap too, since no direction can be had from it.
        if (simplex.m_iCount == 4 || shorter <= 1e-10f) {
            overlap = true;
            break;
        }
        if (shorter >= length) break;  // no nearer: as exact as numbers go
        length = shorter;
    }
    Gap gap;
    const float radii = first.m_fRadius + second.m_fRadius;
    if (overlap) {
        // For overlapping cores this is not the true depth, and the normal stays as Gap makes it.
        // SweepConvex and Sweep replace a normal of zero.
        gap.m_fDistance = -radii;
        // With all four corners kept, the weights were not worked out, so the middle between the
        // two centres serves as the point.
        gap.m_vPoint = origin + (simplex.m_iCount == 4 ? b.m_vCenter * 0.5f : simplex.NearestOnSecond());
        return gap;
    }
    const float distance = std::sqrt(SqrLength(nearest));
    gap.m_fDistance = distance - radii;
    gap.m_vNormal = nearest / distance;
    gap.m_vPoint = origin + simplex.NearestOnSecond() + gap.m_vNormal * second.m_fRadius;
    return gap;
}

// Brings a box into the coordinates of the surface, where the half sizes act as the scale. The
// reach is measured along the turned axes, so the result encloses the turned box. It uses the
// scale without its sign, as a mirrored surface would otherwise swap the two ends.
Box Solid::ToLocal(const Box& box) const {
    const Vec3 scale = glm::max(glm::abs(m_Convex.m_vHalf), Vec3(1e-6f));
    const Vec3 center = (box.Center() - m_Convex.m_vCenter) * m_Convex.m_Axes / m_Convex.m_vHalf;
    const Vec3 half = box.Size() * 0.5f;
    const Vec3 reach = Vec3(glm::dot(glm::abs(m_Convex.m_Axes[0]), half), glm::dot(glm::abs(m_Convex.m_Axes[1]), half),
                            glm::dot(glm::abs(m_Convex.m_Axes[2]), half)) /
                       scale;
    return {center - reach, center + reach};
}

// Hands over the triangles that the surface finds for the box, placed in the world, both plain and
// as a convex form. The list is shared within a thread, so a visitor must not start another visit,
// and the form it gets is good only during its call. Needs a surface.
template <class Visit>
void Solid::VisitTriangles(const Box& box, const Visit& visit) const {
    thread_local std::vector<Triangle> found;
    found.clear();
    m_pSurface->Collect(ToLocal(box), found);
    const auto place = [this](const Vec3& point) {
        return m_Convex.m_vCenter + m_Convex.m_Axes * (m_Convex.m_vHalf * point);
    };
    std::array<Vec3, 3> points;
    for (const Triangle& local : found) {
        const Triangle triangle{place(local.a), place(local.b), place(local.c)};
        visit(triangle, MakeConvex(triangle, points));
    }
}

bool Solid::Raycast(const Vec3& origin, const Vec3& direction, float& distance, Vec3& normal) const {
    if (!m_pSurface) {
        if (m_Convex.m_fRadius == 0) return RaycastBox(m_Convex, origin, direction, distance, normal);
        if (m_Convex.m_vHalf.y > 0) return RaycastCapsule(m_Convex, origin, direction, distance, normal);
        return RaycastSphere(m_Convex.m_vCenter, m_Convex.m_fRadius, origin, direction, distance, normal);
    }
    const Vec3& scale = m_Convex.m_vHalf;
    const Vec3 from = (origin - m_Convex.m_vCenter) * m_Convex.m_Axes / scale;
    // The whole way becomes one vector, so the surface answers with a share of it. Scaling changes
    // lengths but not shares: a share of 0.3 of 10 m is 3 m.
    const Vec3 along = direction * m_Convex.m_Axes / scale * distance;
    float share = 1;
    Vec3 localNormal;
    if (!m_pSurface->Raycast(from, along, share, localNormal)) return false;
    distance *= share;
    // Normals are divided by the scale where points are multiplied: stretched to twice its width,
    // a slope with normal (1, 1, 0) has (0.5, 1, 0) before normalizing.
    normal = Normalized(m_Convex.m_Axes * (localNormal / scale));
    return true;
}

bool Solid::Sweep(const Convex& form, const Vec3& direction, float& distance, Vec3& point, Vec3& normal) const {
    if (!m_bIsSkin) return SweepConvex(form, m_Convex, direction, distance, point, normal);
    Box box = form.Bounds();
    // The box covers the form at its start and at its end, and so the way between. Each hit
    // shortens the distance, so later triangles must be nearer to count.
    box.Add(Box{box.m_vMin + direction * distance, box.m_vMax + direction * distance});
    bool hit = false;
    VisitTriangles(Widen(box, kTouch), [&](const Triangle& triangle, const Convex& convex) {
        // From behind, a triangle only counts when it is touched at once.
        float reach = glm::dot(triangle.Normal(), direction) > 0 ? 0.0f : distance;
        if (reach == 0) {
            const Gap gap = Distance(form, convex);
            // Once something touches at the start nothing can be nearer, so the first such
            // triangle stays. Front faces come here as well then, as their reach is 0 too.
            if (gap.m_fDistance > kTouch || distance == 0) return;
            distance = 0;
            point = gap.m_vPoint;
            normal = gap.m_vNormal == Vec3(0) ? triangle.Normal() : gap.m_vNormal;
            hit = true;
        } else if (SweepConvex(form, convex, direction, reach, point, normal)) {
            distance = reach;
            hit = true;
        }
    });
    return hit;
}

// For a skin, only triangles found within reach are measured; if there are none, the result is a
// Gap as it is made. For other forms the reach plays no part.
Gap Solid::DistanceTo(const Convex& form, float reach) const {
    if (!m_bIsSkin) return Distance(form, m_Convex);
    Gap nearest;
    VisitTriangles(Widen(form.Bounds(), reach), [&](const Triangle&, const Convex& convex) {
        const Gap gap = Distance(form, convex);
        if (gap.m_fDistance < nearest.m_fDistance) nearest = gap;
    });
    return nearest;
}

void Solid::Collect(const Box& box, std::vector<Triangle>& result) const {
    if (m_pSurface) {
        // A skin gives only what lies near the box; another surface is collected whole, by its own
        // bounds.
        VisitTriangles(m_bIsSkin ? box : m_Bounds,
                       [&result](const Triangle& triangle, const Convex&) { result.push_back(triangle); });
        return;
    }
    // A ring of corners, joined below and above.
    const Vec3 up = m_Convex.m_Axes[1] * (m_Convex.m_vHalf.y + m_Convex.m_fRadius);
    std::array<Vec3, 8> ring;
    // Round forms become a prism of eight sides that reaches to the tips of the caps. Its corners
    // lie on the radius, so its flat sides run slightly inside.
    const size_t count = m_Convex.m_fRadius > 0 ? 8 : 4;
    for (size_t i = 0; i < count; ++i) {
        // The half step turns the ring so that four corners fall at 45, 135, 225 and 315 degrees,
        // where the signs alone pick the corners of the box.
        const float angle = (static_cast<float>(i) + 0.5f) * 2 * kPi / static_cast<float>(count);
        const Vec2 side(std::cos(angle), std::sin(angle));
        const Vec2 reach =
            count == 8 ? side * m_Convex.m_fRadius : glm::sign(side) * Vec2(m_Convex.m_vHalf.x, m_Convex.m_vHalf.z);
        ring[i] = m_Convex.m_vCenter + m_Convex.m_Axes[0] * reach.x + m_Convex.m_Axes[2] * reach.y;
    }
    for (size_t i = 0; i < count; ++i) {
        const Vec3 &a = ring[i], &b = ring[(i + 1) % count];
        result.push_back({a - up, b + up, a + up});
        result.push_back({a - up, b - up, b + up});
        // The ends are fans from the first corner, so they begin with the third. Four corners give
        // 8 + 4 = 12 triangles, eight give 16 + 12 = 28. Below, the order is reversed so that the
        // face looks down.
        if (i < 2) continue;
        result.push_back({ring[0] + up, ring[i - 1] + up, a + up});
        result.push_back({ring[0] - up, a - up, ring[i - 1] - up});
    }
}

// The normal points from b to a. DistanceTo gives it from the solid to the form, so it is turned
// round when a is the solid asked; the point then lies on a. Two skins are not measured against
// each other and give a Gap as it is made.
Gap Distance(const Solid& a, const Solid& b) {
    if (!a.m_bIsSkin) return b.DistanceTo(a.m_Convex);
    if (b.m_bIsSkin) return {};
    Gap gap = a.DistanceTo(b.m_Convex);
    gap.m_vNormal = -gap.m_vNormal;
    return gap;
}

}  // namespace brakken
