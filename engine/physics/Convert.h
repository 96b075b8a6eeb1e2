// Between our numbers and those of the library behind the simulation. Only files that include it anyway include this.
#pragma once

#include "engine/math/Math.h"

#include <LinearMath/btMatrix3x3.h>
#include <LinearMath/btQuaternion.h>

namespace brakken {

inline btVector3 To(const Vec3& v) {
    return {v.x, v.y, v.z};
}
inline Vec3 From(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline btQuaternion To(const Quat& q) {
    return {q.x, q.y, q.z, q.w};
}
inline Quat From(const btQuaternion& q) {
    return {q.w(), q.x(), q.y(), q.z()};
}
inline btMatrix3x3 To(const Mat3& m) {
    return {m[0].x, m[1].x, m[2].x, m[0].y, m[1].y, m[2].y, m[0].z, m[1].z, m[2].z};
}

}  // namespace brakken
