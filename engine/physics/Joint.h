// What holds a body to another one, or to its place in the world.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

class btRigidBody;
class btTransform;
class btTypedConstraint;

namespace brakken {

class Body;

class Joint : public Component {
public:
    ~Joint() override;
    // `other` holds this object's body at the anchor, as both stand now; none for the world. The anchor is given from
    // the object, along its axes.
    void Attach(Body* other, const Vec3& anchor);
    // The same for a place and turn at rest that differ from where both stand; they are seen from `other`.
    void Attach(Body* other, const Vec3& anchor, const Vec3& restAt, const Quat& restRotation);
    const Vec3& Anchor() const { return m_vAnchor; }
    void SetAxis(const Vec3& axis);

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Fields& fields);

protected:
    virtual btTypedConstraint* Make(btRigidBody& own, btRigidBody& other, const btTransform& ownFrame,
                                    const btTransform& otherFrame) const = 0;
    void Changed();

private:
    friend class Physics;
    void Hold();
    btTypedConstraint* Make();

    Ref<Body> m_pOther;
    Vec3 m_vAnchor{0};
    Vec3 m_vAxis{0, 1, 0};

    Ref<Body> m_pOwn;
    bool m_bHeld = false;  // the place at which it is held is taken once
    Vec3 m_vHeldAt{0};     // seen from the other
    Quat m_vHeldRotation = kNoRotation;
    btTypedConstraint* m_pConstraint = nullptr;
};

// Turns around its axis: doors that are pushed open.
class Hinge final : public Joint {
public:
    void SetLimits(float lowest, float highest);  // degrees from where it stood at first
    static void Describe(Fields& fields);

private:
    btTypedConstraint* Make(btRigidBody& own, btRigidBody& other, const btTransform& ownFrame,
                            const btTransform& otherFrame) const override;
    float m_fLowest = -110, m_fHighest = 110;
};

// Swings and twists within limits, its axis along the limb: those who fall.
class BallJoint final : public Joint {
public:
    void SetLimits(float swing, float twist);  // degrees
    static void Describe(Fields& fields);

private:
    btTypedConstraint* Make(btRigidBody& own, btRigidBody& other, const btTransform& ownFrame,
                            const btTransform& otherFrame) const override;
    float m_fSwing = 45, m_fTwist = 20;
};

}  // namespace brakken
