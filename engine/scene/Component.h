// Base of everything that gives an object its behaviour.
//
// Order of a life: OnCreate (once, when the object is first active, also on a disabled component), OnEnabled, then
// before its first step OnFirstFrame, then the steps while it is in effect (enabled, object and all parents active),
// OnDisabled, OnDestroy. A step that a type does not override costs nothing.
#pragma once

#include "engine/scene/Ref.h"
#include "engine/scene/Routine.h"

namespace brakken {

class Fields;
class Object;
class Transform;
struct ComponentType;
struct Contact;

class Component : public Living {
public:
    Object& GetObject() const { return *m_pOwner; }
    Transform& GetTransform() const;
    const ComponentType& Type() const { return *m_pType; }

    bool IsEnabled() const { return m_bEnabled; }
    void SetEnabled(bool enabled);
    bool IsInEffect() const { return m_bInEffect; }

    virtual void OnCreate() {}
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    virtual void OnFirstFrame() {}
    virtual void EarlyUpdate() {}    // before events are handed out: for what keeps the frame's time
    virtual void Update() {}         // each frame, after physics
    virtual void LateUpdate() {}     // each frame, after animation
    virtual void PhysicsUpdate() {}  // each physics step, before it
    virtual void OnDestroy() {}

    // Between two solid colliders, on the objects of both colliders and of their bodies.
    virtual void OnContactBegin(const Contact&) {}
    virtual void OnContactStay(const Contact&) {}
    // When one of the two is a trigger.
    virtual void OnTriggerEnter(const Contact&) {}
    virtual void OnTriggerStay(const Contact&) {}
    virtual void OnTriggerLeave(const Contact&) {}

    // Runs it up to its first wait at once. It ends when this object is hidden or removed, not when the component is
    // disabled.
    RoutineHandle Launch(Routine routine);

    // Authored fields; a derived type calls the one of its base first.
    static void Describe(Fields&) {}

private:
    friend class Object;
    friend class World;
    friend class SceneBuilder;
    Object* m_pOwner = nullptr;
    const ComponentType* m_pType = nullptr;
    bool m_bEnabled = true;
    bool m_bInEffect = false;
    bool m_bCreated = false;
    bool m_bFirstFrameDone = false;
    bool m_bAwaitsFirstFrame = false;
    uint8_t m_iListed = 0;  // step lists that hold this component, one bit each
};

}  // namespace brakken
