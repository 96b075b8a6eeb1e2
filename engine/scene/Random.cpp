/*
 * Turns draws of one shared generator into numbers, points and rotations.
 */
#include "engine/scene/Random.h"

#include <cmath>
#include <random>

namespace brakken {

namespace {
std::mt19937& Generator() {
    static std::mt19937 generator(std::random_device{}());
    return generator;
}
}  // namespace

void Random::Seed(uint32_t seed) {
    Generator().seed(seed);
}

int Random::Range(int from, int before) {
    if (before <= from) return from;
    // 64 bits hold even the widest span. With width 6 a draw of 2^31 gives 6 * 2^31 >> 32 = 3.
    const auto width = static_cast<uint64_t>(static_cast<int64_t>(before) - from);
    return static_cast<int>(from + static_cast<int64_t>(Generator()() * width >> 32));
}

float Random::Range(float from, float to) {
    // 24 bits fit a float exactly; the largest draw gives a factor of 1.
    return from + (to - from) * (static_cast<float>(Generator()() >> 8) / 16777215.0f);
}

Vec2 Random::InsideUnitCircle() {
    // The root spreads points evenly by area: a quarter of them fall within radius 0.5.
    const float angle = Range(0.0f, 2 * kPi), radius = std::sqrt(Value());
    return {std::cos(angle) * radius, std::sin(angle) * radius};
}

Quat Random::Rotation() {
    const float u = Value(), v = Range(0.0f, 2 * kPi), w = Range(0.0f, 2 * kPi);
    // The squares of a and b add up to 1, which keeps the quaternion at unit length.
    const float a = std::sqrt(1 - u), b = std::sqrt(u);
    return {a * std::sin(v), a * std::cos(v), b * std::sin(w), b * std::cos(w)};
}

}  // namespace brakken
