/*
 * Ties the body of its own object to another body, or to the world if there is none, through a
 * Bullet constraint. Two frames describe the tie: one in the own body, from anchor and axis, and
 * one in the other, measured at the first making or given by the caller. The base class works out
 * both and hands them to the derived class, which picks the kind of constraint and its limits.
 * Later changes only go to the own body as a notice.
 */
#include "engine/physics/Joint.h"

#include "engine/physics/Body.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

#include <btBulletDynamicsCommon.h>

namespace brakken {

namespace {

btTransform Frame(const Vec3& position, const Quat& rotation) {
    return btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w),
                       btVector3(position.x, position.y, position.z));
}

}  // namespace

Joint::~Joint() {
    Physics::Forget(*this);
}

void Joint::Describe(Fields& f) {
    f("Other", &Joint::m_pOther);
    f("Anchor", &Joint::m_vAnchor);
    f("Axis", &Joint::m_vAxis);
}

void Joint::Attach(Body* other, const Vec3& anchor) {
    const bool inEffect = IsInEffect();
    // Must come before m_pOther changes, since it takes the joint out of the old partner's list.
    if (inEffect) OnDisabled();
    m_pOther = other;
    m_vAnchor = anchor;
    m_bHeld = false;
    if (inEffect) OnEnabled();
}

void Joint::Attach(Body* other, const Vec3& anchor, const Vec3& restAt, const Quat& restRotation) {
    Attach(other, anchor);
    // Makes Hold keep the given pose instead of measuring one. `restAt` and `restRotation` are in
    // the other body's space, or in the world without one. The current axis goes into the pose, so
    // SetAxis has to come first: it drops what is held.
    m_bHeld = true;
    m_vHeldAt = restAt;
    m_vHeldRotation = restRotation * FromToRotation(Vec3(0, 0, 1), m_vAxis);
}

void Joint::SetAxis(const Vec3& axis) {
    m_vAxis = axis;
    m_bHeld = false;
    Changed();
}

void Joint::OnEnabled() {
    m_pOwn = GetObject().GetComponent<Body>();
    for (Body* body : {m_pOwn.Get(), m_pOther.Get()}) {
        if (!body) continue;
        body->m_pJoints.push_back(this);
        body->Changed();
    }
}

void Joint::OnDisabled() {
    Physics::Forget(*this);
    for (Body* body : {m_pOwn.Peek(), m_pOther.Peek()}) {
        if (body) std::erase(body->m_pJoints, this);
    }
}

void Joint::Changed() {
    if (m_pOwn) m_pOwn->Changed();
}

// Both sides keep their frames in their own objects, so that a body made anew in mid-swing goes on as before.
void Joint::Hold() {
    // Sets the flag and returns its old value, so the pose is measured once until Attach or
    // SetAxis clears it.
    if (std::exchange(m_bHeld, true)) return;
    const Vec3 anchor = m_pOwn->Position() + m_pOwn->Rotation() * m_vAnchor;
    const Quat rotation = m_pOwn->Rotation() * FromToRotation(Vec3(0, 0, 1), m_vAxis);
    const Body* other = m_pOther.Get();
    const Quat back = other ? glm::conjugate(other->Rotation()) : kNoRotation;
    // For unit rotations the conjugate is the inverse. Without any turning, an own body at (0, 2,
    // 0) with anchor (0, 1, 0) and the other at (1, 0, 0) give (-1, 3, 0).
    m_vHeldAt = back * (anchor - (other ? other->Position() : Vec3(0)));
    m_vHeldRotation = back * rotation;
}

// Needs an own body, and the rigid bodies of both sides must exist already. Bullet counts frames
// from the centre of mass, while anchors count from the object's origin, hence the subtractions.
btTypedConstraint* Joint::Make() {
    Hold();
    Body& own = *m_pOwn;
    Body* other = m_pOther.Get();
    const btTransform ownFrame = Frame(m_vAnchor - own.m_vCenterOfMass, FromToRotation(Vec3(0, 0, 1), m_vAxis));
    const btTransform otherFrame = Frame(m_vHeldAt - (other ? other->m_vCenterOfMass : Vec3(0)), m_vHeldRotation);
    return Make(*own.m_pRigid, other ? *other->m_pRigid : btTypedConstraint::getFixedBody(), ownFrame, otherFrame);
}

void Hinge::Describe(Fields& f) {
    Joint::Describe(f);
    f("Lowest", &Hinge::m_fLowest);
    f("Highest", &Hinge::m_fHighest);
}

// The held pose stays, so new limits still count from the same rest position.
void Hinge::SetLimits(float lowest, float highest) {
    m_fLowest = lowest;
    m_fHighest = highest;
    Changed();
}

btTypedConstraint* Hinge::Make(btRigidBody& own, btRigidBody& other, const btTransform& ownFrame,
                               const btTransform& otherFrame) const {
    // The other body goes first, and its frame with it; bodies and frames must keep the same
    // order. Limits are stored in degrees, Bullet wants radians.
    auto* hinge = new btHingeConstraint(other, own, otherFrame, ownFrame);
    hinge->setLimit(m_fLowest * kDegToRad, m_fHighest * kDegToRad);
    return hinge;
}

void BallJoint::Describe(Fields& f) {
    Joint::Describe(f);
    f("Swing", &BallJoint::m_fSwing);
    f("Twist", &BallJoint::m_fTwist);
}

void BallJoint::SetLimits(float swing, float twist) {
    m_fSwing = swing;
    m_fTwist = twist;
    Changed();
}

// This kind of joint twists around its frames' x axis.
btTypedConstraint* BallJoint::Make(btRigidBody& own, btRigidBody& other, const btTransform& ownFrame,
                                   const btTransform& otherFrame) const {
    // A quarter turn that lays the x axis where z was, which is the joint's axis. Applied to both
    // frames alike, it leaves their rest position as it is.
    const btTransform turn(btQuaternion(btVector3(0, 1, 0), -SIMD_HALF_PI));
    auto* joint = new btConeTwistConstraint(other, own, otherFrame * turn, ownFrame * turn);
    // The same swing in both directions makes a round cone.
    joint->setLimit(m_fSwing * kDegToRad, m_fSwing * kDegToRad, m_fTwist * kDegToRad);
    return joint;
}

}  // namespace brakken
