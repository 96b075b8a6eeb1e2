// A motion along three axes over time.
#pragma once

#include "engine/math/Curve.h"
#include "game/tables/data/MagicTypes.h"

#include <algorithm>

namespace brakken {

struct Vector3Curve {
    CurveAxis axis = CurveAxis::Z;  // flags; other axes stay 0
    Curve x, y, z;

    Vec3 Evaluate(float time) const {
        const auto along = [&](CurveAxis flag, const Curve& curve) {
            return static_cast<int>(axis) & static_cast<int>(flag) ? curve.Evaluate(time) : 0.0f;
        };
        return {along(CurveAxis::X, x), along(CurveAxis::Y, y), along(CurveAxis::Z, z)};
    }

    template <class F>
    static void Describe(F& f) {
        f("Axis", &Vector3Curve::axis);
        f("X", &Vector3Curve::x);
        f("Y", &Vector3Curve::y);
        f("Z", &Vector3Curve::z);
    }
};

// Until the last key of any axis, used or not.
inline float LongestDuration(const Vector3Curve& curve) {
    return std::max({curve.x.Duration(), curve.y.Duration(), curve.z.Duration()});
}

}  // namespace brakken
