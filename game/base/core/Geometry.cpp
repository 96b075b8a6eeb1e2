/*
 * Measures points against lines and segments, and holds angles within an arc. LimitAngle first
 * wraps its three angles, then compares them by which lies ahead on the circle.
 */
#include "game/base/core/Geometry.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace brakken {

float DistanceToLine(const Vec3& origin, const Vec3& direction, const Vec3& point) {
    // The cross product's length is the distance times the direction's length, so a direction of
    // length 2 would double the result.
    return glm::length(glm::cross(direction, point - origin));
}

float DistanceToSegment(const Vec3& start, const Vec3& offset, const Vec3& point) {
    return std::sqrt(SqrDistanceToSegment(point, start, start + offset));
}

float SqrDistanceToSegment(const Vec3& point, const Vec3& a, const Vec3& b) {
    const Vec3 way = b - a;
    const float square = glm::dot(way, way);
    // Both ends in one place: the division below would be 0 by 0.
    if (square == 0) return SqrDistance(point, a);
    return SqrDistance(point, a + way * Clamp01(glm::dot(point - a, way) / square));
}

Vec3 ClosestPointOnLine(const Vec3& origin, const Vec3& direction, const Vec3& point) {
    const float square = glm::dot(direction, direction);
    if (square < std::numeric_limits<float>::denorm_min()) return origin;
    return origin + direction * (glm::dot(direction, point - origin) / square);
}

namespace {
// -30 becomes 330, as floor rounds down and not towards 0.
float Wrap(float angle) {
    return std::clamp(angle - std::floor(angle / 360) * 360, 0.0f, 360.0f);
}

// Whether x is less than half a circle ahead of y: 10 lies above 350, because 10 is less than the
// 170 left of 350.
bool LiesAbove(float x, float y) {
    const bool highX = x > 180, highY = y > 180;
    const float restX = highX ? x - 180 : x, restY = highY ? y - 180 : y;
    return highX == highY ? restX > restY : restX < restY;
}
}  // namespace

float LimitAngle(float min, float angle, float max) {
    min = Wrap(min);
    angle = Wrap(angle);
    max = Wrap(max);
    // From 350 to 10, an angle of 20 passes the lower limit and is then held to 10.
    const float held = LiesAbove(min, angle) ? min : angle;
    return LiesAbove(max, held) ? held : max;
}

}  // namespace brakken
