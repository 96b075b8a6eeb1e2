// A wheel that carries, drives and brakes the body above it. It never turns sideways: bodies steer by driving their
// sides apart, so wheels slip sideways when they must.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace brakken {

class Body;

// How a wheel holds the ground along its way: force for each newton that rests on it, and a factor that code changes.
struct WheelFriction {
    float m_fGrip = 0.5f;
    float m_fStiffness = 1;
    static void Describe(Fields& fields);
};

class Wheel final : public Component {
public:
    float MotorTorque() const { return m_fMotorTorque; }
    void SetMotorTorque(float torque) { m_fMotorTorque = torque; }
    float BrakeTorque() const { return m_fBrakeTorque; }
    void SetBrakeTorque(float torque) { m_fBrakeTorque = torque; }
    const WheelFriction& ForwardFriction() const { return m_ForwardFriction; }
    void SetForwardFriction(const WheelFriction& friction) { m_ForwardFriction = friction; }
    float Radius() const { return m_fRadius; }
    void SetRadius(float radius) { m_fRadius = radius; }
    void SetSuspension(float travel, float sag) {
        m_fTravel = travel;
        m_fSag = sag;
    }

    bool IsGrounded() const { return m_bGrounded; }
    void GetPose(Vec3& position, Quat& rotation) const;  // where it is seen, sprung and rolled

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Fields& fields);

private:
    friend class Physics;
    void Push(float step);

    float m_fRadius = 0.4f;
    float m_fTravel = 0.3f;  // how far it springs
    float m_fSag = 0.15f;    // how far the resting body presses it in
    float m_fSideGrip = 0.9f;
    WheelFriction m_ForwardFriction;
    float m_fMotorTorque = 0, m_fBrakeTorque = 0;

    Ref<Body> m_pBody;
    bool m_bGrounded = false;
    float m_fPressed = 0;  // metres of its travel
    float m_fRolled = 0;   // degrees
};

}  // namespace brakken
