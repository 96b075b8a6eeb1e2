// Distances and angles that fights need; nothing here touches the scene.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

inline float SqrDistance(const Vec3& a, const Vec3& b) {
    return SqrLength(a - b);
}

// Of a point from the line through `origin`, for a direction of length 1.
float DistanceToLine(const Vec3& origin, const Vec3& direction, const Vec3& point);
float DistanceToSegment(const Vec3& start, const Vec3& offset, const Vec3& point);
float SqrDistanceToSegment(const Vec3& point, const Vec3& a, const Vec3& b);
Vec3 ClosestPointOnLine(const Vec3& origin, const Vec3& direction, const Vec3& point);

inline glm::ivec3 RoundToVector3Int(const Vec3& v) {
    return {RoundToInt(v.x), RoundToInt(v.y), RoundToInt(v.z)};
}
inline Vec3 SwapYZ(const Vec3& v) {
    return {v.x, v.z, v.y};
}
inline Vec3 ToGroundVector(const Vec2& v) {
    return {v.x, 0, v.y};
}

// Holds an angle between two others on the circle; all in degrees, the result from 0 to 360.
float LimitAngle(float min, float angle, float max);

}  // namespace brakken
