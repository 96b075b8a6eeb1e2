/*
 * Ties physics to the rest of the engine in two calls. One makes colliders, bodies, joints and
 * wheels known by name; the other hangs the step, the interpolation and the posing into three
 * stages of the frame.
 */
#include "engine/physics/Physics.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Wheel.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/World.h"

namespace brakken {

void RegisterPhysicsComponents() {
    RegisterComponent<Body>("Body");
    RegisterComponent<BodyColliders>("BodyColliders");
    RegisterComponent<BoxCollider>("BoxCollider");
    RegisterComponent<SphereCollider>("SphereCollider");
    RegisterComponent<CapsuleCollider>("CapsuleCollider");
    RegisterComponent<MeshCollider>("MeshCollider");
    RegisterComponent<GroundCollider>("GroundCollider");
    // Joint itself is abstract, so its two kinds are registered instead.
    RegisterComponent<Hinge>("Hinge");
    RegisterComponent<BallJoint>("BallJoint");
    RegisterComponent<Wheel>("Wheel");
}

void StartPhysics() {
    World::AddToStage(EStage::Physics, Physics::Step);
    World::AddToStage(EStage::Agents, Physics::Interpolate);
    World::AddToStage(EStage::Animation, Physics::PoseAfterAnimation);
}

}  // namespace brakken
