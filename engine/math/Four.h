// Four numbers at once, for the few places that turn thousands of bones a frame. The results are those of the plain
// formulas to the last bit: each number goes through the same steps in the same order.
#pragma once

#include "engine/math/Math.h"

#include <cstring>

namespace brakken {

using Four = float __attribute__((vector_size(16)));

inline Four Load(const Quat& turn) {  // x, y, z, w
    Four result;
    std::memcpy(&result, &turn, sizeof result);
    return result;
}
inline void Store(Quat& turn, const Four& value) {
    std::memcpy(&turn, &value, sizeof value);
}
inline Four Load(const Vec3& point) {
    return Four{point.x, point.y, point.z, 0};
}
inline void Store(Vec3& point, const Four& value) {
    point = {value[0], value[1], value[2]};
}

template <int X, int Y, int Z, int W>
Four Mixed(const Four& v) {
    return __builtin_shufflevector(v, v, X, Y, Z, W);
}

// One rotation after another, as `first * second`.
inline Four Turned(const Four& first, const Four& second) {
    constexpr Four kLast{1, 1, 1, -1};
    return Mixed<3, 3, 3, 3>(first) * second + Mixed<0, 1, 2, 0>(first) * Mixed<3, 3, 3, 0>(second) * kLast +
           Mixed<1, 2, 0, 1>(first) * Mixed<2, 0, 1, 1>(second) * kLast -
           Mixed<2, 0, 1, 2>(first) * Mixed<1, 2, 0, 2>(second);
}

inline Four Cross(const Four& a, const Four& b) {
    return Mixed<1, 2, 0, 3>(a) * Mixed<2, 0, 1, 3>(b) - Mixed<1, 2, 0, 3>(b) * Mixed<2, 0, 1, 3>(a);
}

// A point turned about the origin, as `turn * point`.
inline Four TurnedPoint(const Four& turn, const Four& point) {
    const Four once = Cross(turn, point), twice = Cross(turn, once);
    return point + (once * Mixed<3, 3, 3, 3>(turn) + twice) * 2;
}

}  // namespace brakken
