// Vectors, rotations and the few formulas everybody needs.
//
// Axes: x right, y up, z forward (left-handed); positive yaw turns forward toward right, positive pitch looks down.
// Lengths are metres, angles of the public operations degrees, colours 0 to 1.
#pragma once

#include <cstdint>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace brakken {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Int2 = glm::ivec2;
using Quat = glm::quat;
using Mat3 = glm::mat3;
using Mat4 = glm::mat4;

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend bool operator==(const Color&, const Color&) = default;
};

inline constexpr float kPi = 3.14159265f;
inline constexpr float kDegToRad = kPi / 180.0f;
inline constexpr float kRadToDeg = 180.0f / kPi;

inline const Quat kNoRotation{1, 0, 0, 0};

// Anything of length 1e-5 or less has no direction and yields zero.
Vec3 Normalized(const Vec3& v);
Vec2 Normalized(const Vec2& v);

float SqrLength(const Vec3& v);

// Degrees between two directions, 0 when one of them is zero.
float Angle(const Vec3& from, const Vec3& to);

// Euler degrees are applied roll (z) first, then pitch (x), then yaw (y).
Quat FromEuler(const Vec3& degrees);
Vec3 ToEuler(const Quat& rotation);
Quat AngleAxis(float degrees, const Vec3& axis);
// The rotation that looks along `forward`; no rotation for a zero direction.
Quat LookRotation(const Vec3& forward, const Vec3& up = Vec3(0, 1, 0));
Quat FromToRotation(const Vec3& from, const Vec3& to);
Quat RotateTowards(const Quat& from, const Quat& to, float maxDegrees);

float Clamp01(float t);
float Lerp(float a, float b, float t);  // t is held to 0..1
Vec3 Lerp(const Vec3& a, const Vec3& b, float t);
Color Lerp(const Color& a, const Color& b, float t);
Quat Slerp(const Quat& a, const Quat& b, float t);
float MoveTowards(float from, float to, float maxStep);
Vec3 MoveTowards(const Vec3& from, const Vec3& to, float maxStep);
// Turns and stretches `from` toward `to` by at most these amounts.
Vec3 RotateTowards(const Vec3& from, const Vec3& to, float maxRadians, float maxLength);

// Damped approach: after `smoothTime` seconds about two thirds of the way are gone. `velocity` is kept by the caller.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed = 3.4028235e38f);
Vec3 SmoothDamp(const Vec3& current, const Vec3& target, Vec3& velocity, float smoothTime, float deltaTime);

// Halves go to the even neighbour.
int RoundToInt(float value);

struct Box {
    Vec3 m_vMin{3.4028235e38f};
    Vec3 m_vMax{-3.4028235e38f};
    void Add(const Vec3& point);
    void Add(const Box& other);
    bool Contains(const Vec3& point) const;
    bool Overlaps(const Box& other) const {
        return m_vMin.x <= other.m_vMax.x && m_vMin.y <= other.m_vMax.y && m_vMin.z <= other.m_vMax.z &&
               other.m_vMin.x <= m_vMax.x && other.m_vMin.y <= m_vMax.y && other.m_vMin.z <= m_vMax.z;
    }
    Vec3 Center() const { return (m_vMin + m_vMax) * 0.5f; }
    Vec3 Size() const { return m_vMax - m_vMin; }
};

}  // namespace brakken
