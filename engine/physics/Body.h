// A body that falls, is pushed and collides, with the colliders on its object and below it.
//
// While it is kinematic, code moves its object and the body follows; else the object follows the body. Code may still
// place or turn the object of a free body: the body goes on from there.
#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

#include <vector>

class btRigidBody;
class btCollisionShape;

namespace brakken {

enum class EForce : uint8_t {
    Force,         // lasts one physics step, or 0.02 s when given by code of the frame; heavier bodies mind it less
    Impulse,       // at once, by mass
    Acceleration,  // as Force, whatever the mass
    SpeedChange    // at once, whatever the mass
};

class Body final : public Component, MoveWatcher {
public:
    ~Body() override;

    bool IsKinematic() const { return m_bKinematic; }
    void SetKinematic(bool kinematic);

    // Metres and radians a second; zero while kinematic.
    const Vec3& Velocity() const { return m_vVelocity; }
    void SetVelocity(const Vec3& velocity);
    const Vec3& AngularVelocity() const { return m_vAngularVelocity; }
    void SetAngularVelocity(const Vec3& velocity);

    void AddForce(const Vec3& force, EForce kind = EForce::Force);
    void AddLocalForce(const Vec3& force, EForce kind = EForce::Force);  // along the object's axes
    void AddForceAt(const Vec3& force, const Vec3& point, EForce kind = EForce::Force);
    void AddTorque(const Vec3& torque, EForce kind = EForce::Force);

    // Where the last physics step left it; its object is drawn between the last two steps.
    const Vec3& Position() const { return m_vPosition; }
    const Quat& Rotation() const { return m_vRotation; }
    Vec3 Travelled() const { return m_vPosition - m_vLastPosition; }  // in that step, whatever velocity was wanted

    float Mass() const { return m_fMass; }
    void SetMass(float mass);
    float Drag() const { return m_fDrag; }
    void SetDrag(float drag) { m_fDrag = drag; }
    float AngularDrag() const { return m_fAngularDrag; }
    void SetAngularDrag(float drag) { m_fAngularDrag = drag; }
    void SetGravity(bool gravity);
    Vec3 CenterOfMass() const;  // from the object, along its axes; that of the colliders unless set
    void SetCenterOfMass(const Vec3& center);

    // Directions of the world in which it cannot move, axes around which it cannot turn.
    void FreezePosition(bool x, bool y, bool z);
    void FreezeRotation(bool x, bool y, bool z);

    // While it stands no other body pushes it along; forces that code gives it do.
    void StandFirm(bool firm) { m_bFirm = firm; }

    bool IsSleeping() const;

    const std::vector<Collider*>& Solids() const { return m_pSolids; }

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Fields& fields);

private:
    friend class Physics;
    friend class Collider;
    friend class Joint;
    friend class Wheel;
    void OnMoved() override;
    void Changed();  // has to be made anew before the next step
    void Add(const Vec3& force, EForce kind, Vec3& byMass, Vec3& whatever);

    float m_fMass = 1;
    float m_fDrag = 0;
    float m_fAngularDrag = 0.05f;
    bool m_bKinematic = false;
    bool m_bWatches = false;  // follows its object
    bool m_bGravity = true;
    bool m_bFirm = false;
    Vec3 m_vFrozenPosition{0};  // 1 for a frozen axis
    Vec3 m_vFrozenRotation{0};
    bool m_bOwnCenterOfMass = false;
    Vec3 m_vCenterOfMass{0};

    Vec3 m_vVelocity{0}, m_vAngularVelocity{0};
    Vec3 m_vPush{0}, m_vTwist{0};            // impulses that wait for the next step
    Vec3 m_vSpeedPush{0}, m_vSpeedTwist{0};  // the same whatever the mass
    Vec3 m_vPosition{0}, m_vLastPosition{0}, m_vShownPosition{0};
    Quat m_vRotation = kNoRotation, m_vLastRotation = kNoRotation, m_vShownRotation = kNoRotation;

    std::vector<Collider*> m_pColliders;
    std::vector<Joint*> m_pJoints;
    btRigidBody* m_pRigid = nullptr;
    btCollisionShape* m_pCompound = nullptr;
    std::vector<Collider*> m_pSolids;         // those built into it
    std::vector<btCollisionShape*> m_pForms;  // a form for each of them
    Vec3 m_vAsked{1e9f};                      // where it last asked what stands near
    bool m_bStale = false;
    bool m_bMoved = false;  // by code, since the last step
    bool m_bAwake = true;   // to be woken at the next step
};

}  // namespace brakken
