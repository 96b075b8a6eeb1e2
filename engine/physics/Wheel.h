// A wheel that carries, drives and brakes the body above it. It never turns sideways: bodies steer by driving their
// sides apart, so wheels slip sideways when they must.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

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
    void SetMotorTorque(float torque) { m_fMotorTorque = torque; }
    void SetBrakeTorque(float torque) { m_fBrakeTorque = torque; }
    const WheelFriction& ForwardFriction() const { return m_ForwardFriction; }
    void SetForwardFriction(const WheelFriction& friction) { m_ForwardFriction = friction; }
    float Radius() const { return m_fRadius; }
    void SetRadius(float radius) { m_fRadius = radius; }

    float Rolled() const { return m_fRolled; }           // degrees, below 360
    void GetPose(Vec3& position, Quat& rotation) const;  // where it is seen, sprung and rolled

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Fields& fields);

private:
    friend class Physics;
    void Push(float step);
    float Drive(float rolling, float load, float stop) const;

    float m_fRadius = 0.4f;
    float m_fTravel = 0.3f;  // how far it springs
    float m_fSag = 0.15f;    // how far the resting body presses it in
    float m_fSideGrip = 0.9f;
    float m_fSlip = 0;  // m/s of sliding at which it holds with all its side grip; 0: at once
    // With a top speed (m/s) the motor is geared: it leads to a share of that speed, all of it at full torque, and
    // holds back what rolls faster with the force of Drag for each newton of load.
    float m_fTopSpeed = 0;
    float m_fFullTorque = 1000;
    float m_fDrag = 0.3f;
    LayerMask m_Ground{0xffffffffu};  // what it can stand on
    WheelFriction m_ForwardFriction;
    float m_fMotorTorque = 0, m_fBrakeTorque = 0;

    Ref<Body> m_pBody;
    float m_fPressed = 0;  // metres of its travel
    float m_fRolled = 0;   // degrees
};

}  // namespace brakken
