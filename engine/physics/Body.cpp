/*
 * Holds what code wants of a Bullet body until the next physics step. Velocities are stored and
 * pushes added up here, along with a flag to wake the body; a new mass or centre of mass asks
 * through Changed for the body to be made anew. The pose is kept three times, as of the last step,
 * of the one before and as shown, which lets OnMoved tell a move by code from mere drawing.
 */
#include "engine/physics/Body.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

#include <utility>

#include <btBulletDynamicsCommon.h>

namespace brakken {

namespace {

// Forces from the frame's own code count as long as a step usually takes, so that a push does not depend on either
// rate.
constexpr float kUsualStep = 0.02f;

float ForceTime() {
    return Time::InPhysicsStep() ? Time::PhysicsStep() : kUsualStep;
}

}  // namespace

void Body::Describe(Fields& f) {
    f("Mass", &Body::m_fMass);
    f("Drag", &Body::m_fDrag);
    f("AngularDrag", &Body::m_fAngularDrag);
    f("Kinematic", &Body::m_bKinematic);
    f("Gravity", &Body::m_bGravity);
    f("FrozenPosition", &Body::m_vFrozenPosition);
    f("FrozenRotation", &Body::m_vFrozenRotation);
    f("OwnCenterOfMass", &Body::m_bOwnCenterOfMass);
    f("CenterOfMass", &Body::m_vCenterOfMass);
}

Body::~Body() {
    Physics::Forget(static_cast<const Component&>(*this));
}

void Body::OnEnabled() {
    const Transform& transform = GetTransform();
    // All three start out equal, so that nothing is drawn on the way from an old place and
    // Travelled gives zero.
    m_vPosition = m_vLastPosition = m_vShownPosition = transform.Position();
    m_vRotation = m_vLastRotation = m_vShownRotation = transform.Rotation();
    GetTransform().Watch(*this);
    m_bWatches = true;
    Physics::AssignColliders(GetObject());
    Changed();
}

void Body::OnDisabled() {
    if (std::exchange(m_bWatches, false)) GetTransform().Unwatch(*this);
    // Pushes still waiting are dropped too, else they would strike when the body is enabled again.
    m_vVelocity = m_vAngularVelocity = m_vPush = m_vTwist = m_vSpeedPush = m_vSpeedTwist = Vec3(0);
    Physics::Forget(*this);
    if (GetObject().IsActive()) Physics::AssignColliders(GetObject());
}

// Code has moved its object: it goes on from there.
void Body::OnMoved() {
    const Transform& transform = GetTransform();
    // Compared with the shown pose, since the object is drawn behind the body. With the body at x
    // = 2 and drawn at 1.9, a mere turn by code leaves the position at 2; a comparison with
    // m_vPosition would throw it back to 1.9.
    if (transform.Position() != m_vShownPosition) {
        m_vPosition = m_vLastPosition = m_vShownPosition = transform.Position();
        m_bMoved = true;
    }
    if (transform.Rotation() != m_vShownRotation) {
        m_vRotation = m_vLastRotation = m_vShownRotation = transform.Rotation();
        m_bMoved = true;
    }
}

void Body::Changed() {
    Physics::Changed(*this);
}

void Body::SetKinematic(bool kinematic) {
    if (m_bKinematic == kinematic) return;
    m_bKinematic = kinematic;
    m_vVelocity = m_vAngularVelocity = m_vPush = m_vTwist = m_vSpeedPush = m_vSpeedTwist = Vec3(0);
    if (!IsInEffect()) return;
    if (!m_bWatches) OnMoved();                                         // it was idle
    // This has to come after the flag is set, because MeshCollider::Place asks for it to choose
    // between hull and skin.
    for (Collider* collider : m_pColliders) Physics::Refit(*collider);  // free meshes are convex
    Changed();
}

void Body::SetVelocity(const Vec3& velocity) {
    // The same velocity again does not wake a body that sleeps.
    if (m_bKinematic || velocity == m_vVelocity) return;
    m_vVelocity = velocity;
    m_bAwake = true;
}

void Body::SetAngularVelocity(const Vec3& velocity) {
    if (m_bKinematic || velocity == m_vAngularVelocity) return;
    m_vAngularVelocity = velocity;
    m_bAwake = true;
}

void Body::Add(const Vec3& force, EForce kind, Vec3& byMass, Vec3& whatever) {
    if (m_bKinematic || Time::Scale() == 0) return;  // a push in every frame of a pause would be one great push
    switch (kind) {
        case EForce::Force:
            // A force of 100 N given by code of the frame adds 100 * 0.02 = 2 Ns to what waits.
            byMass += force * ForceTime();
            break;
        case EForce::Impulse:
            byMass += force;
            break;
        case EForce::Acceleration:
            whatever += force * ForceTime();
            break;
        case EForce::SpeedChange:
            whatever += force;
            break;
    }
    m_bAwake = true;
}

void Body::AddForce(const Vec3& force, EForce kind) {
    Add(force, kind, m_vPush, m_vSpeedPush);
}
void Body::AddLocalForce(const Vec3& force, EForce kind) {
    AddForce(GetTransform().DirectionToWorld(force), kind);
}
void Body::AddTorque(const Vec3& torque, EForce kind) {
    Add(torque, kind, m_vTwist, m_vSpeedTwist);
}

void Body::AddForceAt(const Vec3& force, const Vec3& point, EForce kind) {
    AddForce(force, kind);
    // The lever runs from the centre of mass, in the pose of the body and not the drawn one. A
    // force of (0, 0, 10) at 2 m along x gives a torque of (0, -20, 0).
    AddTorque(glm::cross(point - (m_vPosition + m_vRotation * CenterOfMass()), force), kind);
}

void Body::SetMass(float mass) {
    // Zero, negative numbers and NaN all become 1; Bullet takes a mass of 0 for something that
    // never moves.
    m_fMass = mass > 0 ? mass : 1;  // nothing that falls weighs nothing
    if (IsInEffect()) Changed();
}

void Body::SetGravity(bool gravity) {
    if (m_bGravity == gravity) return;
    m_bGravity = gravity;
    m_bAwake = true;
    Physics::ApplyFreedom(*this);
}

void Body::SetCenterOfMass(const Vec3& center) {
    m_bOwnCenterOfMass = true;
    m_vCenterOfMass = center;
    if (IsInEffect()) Changed();
}

Vec3 Body::CenterOfMass() const {
    // Despite being const, this may make the body anew, so that a centre from before the last
    // change is not handed out.
    if (m_bStale) Physics::Rebuild(const_cast<Body&>(*this));  // that of the colliders is known once it is made
    return m_vCenterOfMass;
}

void Body::FreezePosition(bool x, bool y, bool z) {
    m_vFrozenPosition = {x, y, z};
    Physics::ApplyFreedom(*this);
}

void Body::FreezeRotation(bool x, bool y, bool z) {
    m_vFrozenRotation = {x, y, z};
    Physics::ApplyFreedom(*this);
}

bool Body::IsSleeping() const {
    // A body yet to be woken counts as awake although Bullet still has it at rest; one without a
    // rigid body counts as asleep.
    return !m_pRigid || (!m_bAwake && !m_pRigid->isActive());
}

}  // namespace brakken
