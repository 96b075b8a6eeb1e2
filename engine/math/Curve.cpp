/*
 * Draws a cubic piece between the two keys around a time. Evaluate settles times outside the keys
 * first, finds the piece by binary search, and lets Tangent blend its slope with those of the
 * neighbouring pieces.
 */
#include "engine/math/Curve.h"

#include <algorithm>

namespace brakken {

namespace {

float Slope(const Vec2& a, const Vec2& b) {
    return b.x > a.x ? (b.y - a.y) / (b.x - a.x) : 0;
}

// Flat at peaks, between both neighbours' slopes elsewhere: the curve never leaves the range of two keys.
float Tangent(float before, float after) {
    // The harmonic mean leans to the flatter side: slopes 1 and 3 give 1.5.
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

}  // namespace

float Curve::Evaluate(float time) const {
    const size_t count = m_pKeys.size();
    if (count == 0) return 0;
    if (time <= m_pKeys.front().x || count == 1) return m_pKeys.front().y;
    if (time >= m_pKeys.back().x) return m_pKeys.back().y;
    const auto next = std::ranges::upper_bound(m_pKeys, time, {}, &Vec2::x);
    // The checks above leave a time strictly between the first and last key, so keys i and i + 1
    // both exist.
    const size_t i = static_cast<size_t>(next - m_pKeys.begin()) - 1;

    const float slope = Slope(m_pKeys[i], m_pKeys[i + 1]);
    const auto end = [&](size_t wrapped) {
        if (m_eEnds == ECurveEnds::Eased) return 0.0f;
        return m_eEnds == ECurveEnds::Straight ? slope : Slope(m_pKeys[wrapped], m_pKeys[wrapped + 1]);
    };
    // A cyclic curve borrows the last piece's slope here and the first piece's at the other end,
    // so both ends meet with one tangent.
    const float before = i > 0 ? Slope(m_pKeys[i - 1], m_pKeys[i]) : end(count - 2);
    const float after = i + 2 < count ? Slope(m_pKeys[i + 1], m_pKeys[i + 2]) : end(0);

    const float span = m_pKeys[i + 1].x - m_pKeys[i].x;
    const float t = (time - m_pKeys[i].x) / span;
    const float from = Tangent(before, slope) * span, to = Tangent(slope, after) * span;
    const float a = m_pKeys[i].y, b = m_pKeys[i + 1].y;
    // Yields a at t = 0 and b at t = 1, where the tangent terms cancel.
    return a + t * (from + t * (3 * (b - a) - 2 * from - to + t * (2 * (a - b) + from + to)));
}

}  // namespace brakken
