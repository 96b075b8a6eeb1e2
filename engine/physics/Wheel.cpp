#include "engine/physics/Wheel.h"

#include "engine/physics/PhysicsState.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

#include <algorithm>
#include <cmath>

#include <btBulletDynamicsCommon.h>

namespace brakken {

namespace {

constexpr float kDamping = 0.5f;  // share of what would stop all springing
constexpr float kTires = 4;       // the motor pulls fully up to three quarters of its top speed
constexpr float kRoll = 0.25f;    // how much of the ground's pull tips the body; heavy torques would throw it over

btVector3 ToBullet(const Vec3& v) {
    return {v.x, v.y, v.z};
}

}  // namespace

void WheelFriction::Describe(Fields& f) {
    f("Grip", &WheelFriction::m_fGrip);
    f("Stiffness", &WheelFriction::m_fStiffness);
}

void Wheel::Describe(Fields& f) {
    f("Radius", &Wheel::m_fRadius);
    f("Travel", &Wheel::m_fTravel);
    f("Sag", &Wheel::m_fSag);
    f("SideGrip", &Wheel::m_fSideGrip);
    f("ForwardFriction", &Wheel::m_ForwardFriction);
    f("Slip", &Wheel::m_fSlip);
    f("FullTorque", &Wheel::m_fFullTorque);
    f("TopSpeed", &Wheel::m_fTopSpeed);
    f("Drag", &Wheel::m_fDrag);
    f("Ground", &Wheel::m_Ground);
}

void Wheel::OnEnabled() {
    m_pBody = GetObject().GetInParents<Body>();
    Physics::Get().m_pWheels.push_back(this);
}

void Wheel::OnDisabled() {
    std::erase(Physics::Get().m_pWheels, this);
}

void Wheel::GetPose(Vec3& position, Quat& rotation) const {
    const Transform& transform = GetTransform();
    position = transform.Position() + transform.Up() * (m_fPressed - m_fSag);
    rotation = transform.Rotation() * AngleAxis(m_fRolled, Vec3(1, 0, 0));
}

// The force along its way; `stop` is what would take away a speed of 1 m/s at once.
float Wheel::Drive(float rolling, float load, float stop) const {
    const float grip = m_ForwardFriction.m_fGrip * m_ForwardFriction.m_fStiffness * load;
    const float brake = std::min(m_fBrakeTorque / m_fRadius, std::abs(rolling) * stop);
    if (m_fTopSpeed == 0 || brake > 0) {
        return std::clamp(m_fMotorTorque / m_fRadius - std::copysign(brake, rolling), -grip, grip);
    }
    const float share = std::clamp(m_fMotorTorque / m_fFullTorque, -1.0f, 1.0f);
    const float missing = share * m_fTopSpeed - rolling;
    if (missing * share > 0) return grip * std::clamp(kTires * missing / m_fTopSpeed, -1.0f, 1.0f);
    return std::clamp(missing * stop, -m_fDrag * load, m_fDrag * load);
}

void Wheel::Push(float step) {
    Body* body = m_pBody.Get();
    if (!body || !body->m_pRigid || body->m_bKinematic) return;
    btRigidBody& rigid = *body->m_pRigid;
    if (m_fMotorTorque != 0) rigid.activate();
    if (!rigid.isActive()) return;

    // From where the wheel would be when fully pressed in, and a little above, down to its lowest.
    const Transform& transform = GetTransform();
    const Vec3 up = transform.Up(), forward = transform.Forward();
    const float above = m_fTravel - m_fSag + m_fRadius;
    const RayHit hit = Physics::CastRay({transform.Position() + up * above, -up, above + m_fSag + m_fRadius}, m_Ground,
                                        ETriggers::Ignore, body);
    m_fPressed = 0;
    if (!hit) {
        m_fRolled = std::fmod(m_fRolled + m_fMotorTorque * step, 360.0f);
        return;
    }
    const float wanted = above + m_fSag + m_fRadius - hit.m_fDistance;
    m_fPressed = std::min(wanted, m_fTravel);

    int wheels = 0;
    bool isDriven = false;
    for (const Wheel* wheel : Physics::Get().m_pWheels) {
        if (wheel->m_pBody != body) continue;
        ++wheels;
        isDriven |= wheel->m_fMotorTorque != 0;
    }
    const float mass = body->m_fMass / static_cast<float>(wheels);
    const Vec3 center = body->m_vPosition + body->m_vRotation * body->m_vCenterOfMass;
    const btVector3 arm = ToBullet(hit.m_vPoint - center);
    const btVector3 velocity = rigid.getVelocityInLocalPoint(arm);
    const Vec3 speed(velocity.x(), velocity.y(), velocity.z());

    const float spring = mass * Physics::Gravity() / m_fSag;
    const float damper = 2 * kDamping * std::sqrt(spring * mass);
    const float load = std::max(spring * m_fPressed - damper * glm::dot(speed, hit.m_vNormal), 0.0f);

    const Vec3 along = Normalized(forward - hit.m_vNormal * glm::dot(forward, hit.m_vNormal));
    const Vec3 across = glm::cross(hit.m_vNormal, along);
    const float rolling = glm::dot(speed, along), sliding = glm::dot(speed, across);
    const float drive = Drive(rolling, load, mass / step);
    // Who drives may slide; who stands does not creep.
    const float slip = isDriven && m_fSlip > 0 ? std::min(std::abs(sliding) / m_fSlip, 1.0f) : 1;
    const float most = m_fSideGrip * load * slip;
    const float hold = std::clamp(-sliding * mass / step, -most, most);

    // As forces, not at once: each wheel must see the speed before the others push.
    rigid.applyForce(ToBullet(hit.m_vNormal * load), arm);
    const Vec3 height = transform.Up() * glm::dot(hit.m_vPoint - center, transform.Up());
    rigid.applyForce(ToBullet(along * drive + across * hold), ToBullet(hit.m_vPoint - center - height * (1 - kRoll)));
    m_fRolled = std::fmod(m_fRolled + rolling / m_fRadius * step * kRadToDeg, 360.0f);
}

}  // namespace brakken
