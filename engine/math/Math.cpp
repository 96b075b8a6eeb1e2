/*
 * Computes directions, rotations and gradual approaches in single precision on top of glm.
 * Normalized turns vectors that are too short into zero, and the rotation builders test for that
 * zero to choose a fallback instead of dividing by next to nothing. Blends hold their fraction to
 * 0..1 through Clamp01, and the limited steps return the target itself once it is within reach.
 * Nothing is kept between calls: SmoothDamp's velocity belongs to the caller.
 */
#include "engine/math/Math.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr float kSmallest = 1e-5f;
}

Vec3 Normalized(const Vec3& v) {
    const float length = glm::length(v);
    return length > kSmallest ? v / length : Vec3(0);
}

Vec2 Normalized(const Vec2& v) {
    const float length = glm::length(v);
    return length > kSmallest ? v / length : Vec2(0);
}

float SqrLength(const Vec3& v) {
    return v.x * v.x + v.y * v.y + v.z * v.z;
}

float Angle(const Vec3& from, const Vec3& to) {
    const float lengths = std::sqrt(SqrLength(from) * SqrLength(to));
    if (lengths < 1e-15f) return 0;
    // Rounding can push the cosine of parallel vectors slightly past 1, where acos gives no
    // number.
    return std::acos(std::clamp(glm::dot(from, to) / lengths, -1.0f, 1.0f)) * kRadToDeg;
}

Quat AngleAxis(float degrees, const Vec3& axis) {
    const Vec3 unit = Normalized(axis);
    if (unit == Vec3(0)) return kNoRotation;
    return glm::angleAxis(degrees * kDegToRad, unit);
}

Quat FromEuler(const Vec3& degrees) {
    // Quaternions hold half angles, and glm's constructor takes w first. In the product the
    // rightmost factor acts first.
    const Vec3 half = degrees * (kDegToRad * 0.5f);
    const Quat yaw(std::cos(half.y), 0, std::sin(half.y), 0);
    const Quat pitch(std::cos(half.x), std::sin(half.x), 0, 0);
    const Quat roll(std::cos(half.z), 0, 0, std::sin(half.z));
    return yaw * pitch * roll;
}

Vec3 ToEuler(const Quat& rotation) {
    const Mat3 m = glm::mat3_cast(rotation);  // m[column][row]
    // m[2][1] is the height of the turned forward axis; it is negated because positive pitch looks
    // down.
    const float sinPitch = std::clamp(-m[2][1], -1.0f, 1.0f);
    Vec3 euler;
    euler.x = std::asin(sinPitch);
    // Looking straight up or down, yaw and roll turn about the same line and can't be told apart,
    // so the whole turn is given to yaw.
    if (std::abs(sinPitch) < 0.99999f) {
        euler.y = std::atan2(m[2][0], m[2][2]);
        euler.z = std::atan2(m[0][1], m[1][1]);
    } else {
        euler.y = std::atan2(-m[0][2], m[0][0]);
        euler.z = 0;
    }
    euler *= kRadToDeg;
    for (int i = 0; i < 3; ++i) {
        // Negative angles move up a full turn: -30 becomes 330.
        if (euler[i] < 0) euler[i] += 360;
    }
    return euler;
}

Quat LookRotation(const Vec3& forward, const Vec3& up) {
    const Vec3 z = Normalized(forward);
    if (z == Vec3(0)) return kNoRotation;
    Vec3 x = Normalized(glm::cross(up, z));
    // `up` lies along the view. Looking straight up, (0, 0, -1) stands in for it, and straight
    // down (0, 0, 1); x comes out as (1, 0, 0) both times.
    if (x == Vec3(0)) x = Normalized(glm::cross(std::abs(z.y) > 0.9f ? Vec3(0, 0, -z.y) : Vec3(0, 1, 0), z));
    return glm::quat_cast(Mat3(x, glm::cross(z, x), z));
}

Quat FromToRotation(const Vec3& from, const Vec3& to) {
    const Vec3 a = Normalized(from), b = Normalized(to);
    if (a == Vec3(0) || b == Vec3(0)) return kNoRotation;
    const float cosine = glm::dot(a, b);
    // Opposite directions have no cross product to turn about, so an axis square to `a` is picked:
    // y if `a` lies along x.
    if (cosine < -0.99999f) {
        Vec3 axis = Normalized(glm::cross(Vec3(1, 0, 0), a));
        if (axis == Vec3(0)) axis = Vec3(0, 1, 0);
        return AngleAxis(180, axis);
    }
    const Vec3 axis = glm::cross(a, b);
    // This is the half-angle quaternion before scaling. For a right angle, w is 1 and the axis has
    // length 1; both become 0.707.
    return glm::normalize(Quat(1 + cosine, axis.x, axis.y, axis.z));
}

Quat RotateTowards(const Quat& from, const Quat& to, float maxDegrees) {
    // A quaternion and its negative are the same rotation, hence the absolute value. The dot
    // product gives half the angle, so it is doubled below.
    const float cosine = std::min(std::abs(glm::dot(from, to)), 1.0f);
    const float angle = std::acos(cosine) * 2 * kRadToDeg;
    return angle <= maxDegrees || angle < 1e-4f ? to : Slerp(from, to, maxDegrees / angle);
}

float Clamp01(float t) {
    return std::clamp(t, 0.0f, 1.0f);
}
float Lerp(float a, float b, float t) {
    return a + (b - a) * Clamp01(t);
}
Vec3 Lerp(const Vec3& a, const Vec3& b, float t) {
    return a + (b - a) * Clamp01(t);
}
Color Lerp(const Color& a, const Color& b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
Quat Slerp(const Quat& a, const Quat& b, float t) {
    return glm::slerp(a, b, Clamp01(t));
}

float MoveTowards(float from, float to, float maxStep) {
    return std::abs(to - from) <= maxStep ? to : from + std::copysign(maxStep, to - from);
}

Vec3 MoveTowards(const Vec3& from, const Vec3& to, float maxStep) {
    const Vec3 way = to - from;
    const float length = glm::length(way);
    return length <= maxStep || length < kSmallest ? to : from + way / length * maxStep;
}

Vec3 RotateTowards(const Vec3& from, const Vec3& to, float maxRadians, float maxLength) {
    const float lengthFrom = glm::length(from), lengthTo = glm::length(to);
    if (lengthFrom < kSmallest || lengthTo < kSmallest) return MoveTowards(from, to, maxLength);
    const float angle = Angle(from, to) * kDegToRad;
    const float turn = std::min(angle, maxRadians);
    Vec3 direction = to / lengthTo;
    if (turn < angle) {
        Vec3 axis = Normalized(glm::cross(from, to));
        // Opposite vectors leave no axis, so the turn goes around y.
        if (axis == Vec3(0)) axis = Vec3(0, 1, 0);
        direction = AngleAxis(turn * kRadToDeg, axis) * (from / lengthFrom);
    }
    return direction * MoveTowards(lengthFrom, lengthTo, maxLength);
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    if (deltaTime <= 0) return current;
    smoothTime = std::max(smoothTime, 1e-4f);
    const float omega = 2 / smoothTime;
    const float x = omega * deltaTime;
    // Approximates e^-x without calling exp. From 0 to 10 with smoothTime 1, deltaTime 0.5 and no
    // velocity, x is 1 and decay 0.368; change and step are both -10, so the result is 10 - 20 *
    // 0.368, about 2.6.
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    // Shortening the distance caps the speed; the step then heads for a nearer goal.
    const float limit = maxSpeed * smoothTime;
    const float change = std::clamp(current - target, -limit, limit);
    const float goal = current - change;
    const float step = (velocity + omega * change) * deltaTime;
    velocity = (velocity - omega * step) * decay;
    float result = goal + (change + step) * decay;
    if ((target - current > 0) == (result > target)) {  // never past the target
        result = target;
        velocity = 0;
    }
    return result;
}

Vec3 SmoothDamp(const Vec3& current, const Vec3& target, Vec3& velocity, float smoothTime, float deltaTime) {
    Vec3 result;
    for (int i = 0; i < 3; ++i) result[i] = SmoothDamp(current[i], target[i], velocity[i], smoothTime, deltaTime);
    return result;
}

int RoundToInt(float value) {
    // Relies on the default rounding mode: 2.5 gives 2 and 3.5 gives 4.
    return static_cast<int>(std::nearbyint(value));
}

// A new box has its minimum above its maximum, so the first point becomes both corners; adding
// such an empty box to another changes nothing.
void Box::Add(const Vec3& point) {
    m_vMin = glm::min(m_vMin, point);
    m_vMax = glm::max(m_vMax, point);
}

void Box::Add(const Box& other) {
    m_vMin = glm::min(m_vMin, other.m_vMin);
    m_vMax = glm::max(m_vMax, other.m_vMax);
}

// Points on the border count as inside, and an empty box contains none.
bool Box::Contains(const Vec3& point) const {
    return glm::all(glm::lessThanEqual(m_vMin, point)) && glm::all(glm::lessThanEqual(point, m_vMax));
}

}  // namespace brakken
