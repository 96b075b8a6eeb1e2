// A value over time, drawn smoothly through keys without overshooting them.
#pragma once

#include "engine/math/Math.h"

#include <vector>

namespace brakken {

// How a curve meets its first and last key. A cyclic one repeats: its last key stands for the first.
enum class ECurveEnds : uint8_t { Straight, Eased, Cyclic };

struct Curve {
    std::vector<Vec2> m_pKeys;  // time, value; times rise
    ECurveEnds m_eEnds = ECurveEnds::Straight;

    float Evaluate(float time) const;  // 0 without keys; held before the first and after the last key
    float Duration() const { return m_pKeys.empty() ? 0 : m_pKeys.back().x; }

    // In content: {Keys: [[0, 0], [0.5, 3]]}
    template <class F>
    static void Describe(F& f) {
        f("Keys", &Curve::m_pKeys);
    }
};

}  // namespace brakken
