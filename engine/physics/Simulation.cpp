// Bodies that fall and push each other. The library behind it sees only what can touch: free bodies, solid colliders of
// those that code moves, and what stands still.
#include "engine/physics/Convert.h"
#include "engine/physics/Joint.h"
#include "engine/physics/PhysicsState.h"
#include "engine/physics/SurfaceForm.h"
#include "engine/physics/Wheel.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <btBulletDynamicsCommon.h>

namespace brakken {

namespace {

constexpr float kRollingFriction = 0.005f;  // metres; what is round comes to rest, too
constexpr float kFastestPush = 100;         // m/s; what code moves faster is placed, not pushed

// The order of the tests picks the kind: skin, then points, then radius 0 for a box, then a half
// height for a capsule, else a sphere. The form carries sizes only; centre and axes go into the
// transform of whatever holds it. The caller owns the result and has to delete it after the object
// that uses it.
btCollisionShape* MakeForm(const Solid& shape) {
    const Convex& convex = shape.m_Convex;
    if (shape.m_bIsSkin) return new SurfaceForm(shape);
    if (!convex.m_vPoints.empty()) {
        auto* hull = new btConvexHullShape;
        // Passing false puts off the bounds until all points are in. Without the recalculation
        // below they would not fit the points, and the margin is set first because it counts in
        // them.
        for (const Vec3& point : convex.m_vPoints) hull->addPoint(To(point * convex.m_vHalf), false);
        hull->setMargin(kSkinMargin);
        hull->recalcLocalAabb();
        return hull;
    }
    // A flat box keeps a half size of at least 1 mm on each axis.
    if (convex.m_fRadius == 0) return new btBoxShape(To(glm::max(convex.m_vHalf, Vec3(0.001f))));
    // Bullet wants the full length between the centres of the caps: half 0.5 with radius 0.3 gives
    // 1.0 here, and 1.6 from end to end.
    if (convex.m_vHalf.y > 0) return new btCapsuleShape(convex.m_fRadius, 2 * convex.m_vHalf.y);
    return new btSphereShape(convex.m_fRadius);
}

// The library's own test knows only groups. Pairs need a free body and layers that touch: without the first, houses
// that stand in the ground cost more than everything else.
struct PairFilter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        const auto* first = static_cast<const btCollisionObject*>(a->m_clientObject);
        const auto* second = static_cast<const btCollisionObject*>(b->m_clientObject);
        if (first->isStaticOrKinematicObject() && second->isStaticOrKinematicObject()) return false;
        // One direction is enough as long as the table of touching layers is symmetric: the layers
        // of the first are held against what the second touches.
        return first->getUserIndex() & second->getUserIndex2();
    }
};

// Index 1 holds the object's layers as bits, index 2 the layers it touches. The cast keeps all
// bits; readers only mask or shift them. Index 3 is set apart from these and tells ColliderOf what
// the user pointer is.
void SetLayers(btCollisionObject& object, uint32_t layers, uint32_t touches) {
    object.setUserIndex(static_cast<int>(layers));
    object.setUserIndex2(static_cast<int>(touches));
}

// Index 3 is 0 for a standing collider and 1 for a body. For a body, the part is the number of the
// child in its compound, which matches the order of its solids. A form without children may report
// a part out of range, such as -1, which falls back to the first solid. A body without solids
// gives null.
Collider* ColliderOf(const btCollisionObject& object, int part) {
    if (object.getUserIndex3() == 0) return static_cast<Collider*>(object.getUserPointer());
    const std::vector<Collider*>& solids = static_cast<Body*>(object.getUserPointer())->Solids();
    if (solids.empty()) return nullptr;
    return solids[part >= 0 && static_cast<size_t>(part) < solids.size() ? static_cast<size_t>(part) : 0];
}

// Lays the normal flat and makes it unit length again: (0.6, 0.8, 0) becomes (1, 0, 0). One that
// points straight up has nothing left to normalize, so x is chosen for it.
void PushAside(btVector3& normal) {
    normal.setY(0);
    if (normal.fuzzyZero()) normal.setX(1);
    normal.normalize();
}

// Friction of the very colliders that touch, none between people and walls; and bodies that slide over a skin do not
// trip over the edges inside it.
bool ContactAdded(btManifoldPoint& point, const btCollisionObjectWrapper* first, int, int firstPart,
                  const btCollisionObjectWrapper* second, int, int secondPart) {
    const Collider* a = ColliderOf(*first->getCollisionObject(), firstPart);
    const Collider* b = ColliderOf(*second->getCollisionObject(), secondPart);
    // Without a collider on both sides, the friction and bounce that Bullet has already combined
    // stay as they are.
    if (a && b) {
        constexpr float kWall = 0.3f;  // how far it may lean
        // A normal whose height is below 0.3 belongs to a surface within about 17 degrees of
        // upright.
        const bool isWall = std::abs(point.m_normalWorldOnB.y()) < kWall;
        const bool slides = isWall && !(a->GetFriction().m_bCarries && b->GetFriction().m_bCarries);
        // The geometric mean lets the smoother side count: grips of 0.5 and 0.8 give about 0.63,
        // and a grip of 0 on either side gives none. For bounce the livelier side wins.
        point.m_combinedFriction = slides ? 0 : std::sqrt(a->GetFriction().m_fGrip * b->GetFriction().m_fGrip);
        point.m_combinedRestitution = std::max(a->GetFriction().m_fBounce, b->GetFriction().m_fBounce);
        // If neither carries, they push each other sideways only, so that one is not lifted onto
        // the other.
        if (!a->GetFriction().m_bCarries && !b->GetFriction().m_bCarries) PushAside(point.m_normalWorldOnB);
    }
    point.m_combinedRollingFriction = kRollingFriction;
    for (const auto* side : {first, second}) {
        if (side->getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE) continue;
        btVector3 face;
        static_cast<const btTriangleShape*>(side->getCollisionShape())->calcNormal(face);
        face = side->getWorldTransform().getBasis() * face;
        // Within about 53 degrees of the face, the contact takes the normal of the face itself,
        // turned to the side the old one pointed to: a slant of -0.9 gives -face. Steeper
        // contacts, as on a real outer edge, keep their own normal.
        const btScalar slant = face.dot(point.m_normalWorldOnB);
        if (std::abs(slant) > 0.6f) point.m_normalWorldOnB = slant > 0 ? face : -face;
    }
    return true;
}

// Makes the world at first use and stores it through the reference. Code that uses m_pWorld
// directly does so after an object, body or constraint is known to exist, or after a check for
// null.
btDiscreteDynamicsWorld& Simulated(btDiscreteDynamicsWorld*& world) {
    if (world) return *world;
    auto* configuration = new btDefaultCollisionConfiguration;
    auto* broadphase = new btDbvtBroadphase;
    auto* dispatcher = new btCollisionDispatcher(configuration);
    MeetGroundQuickly(*dispatcher);
    world = new btDiscreteDynamicsWorld(dispatcher, broadphase, new btSequentialImpulseConstraintSolver, configuration);
    broadphase->getOverlappingPairCache()->setOverlapFilterCallback(new PairFilter);
    // From here on a step renews the bounds of active objects only. What is moved must therefore
    // be activated as well, or the broadphase would go on using its old place.
    world->setForceUpdateAllAabbs(false);
    // This callback is global to the library. It runs for contacts in which an object has
    // CF_CUSTOM_MATERIAL_CALLBACK, which is why both kinds of object made below set that flag.
    gContactAddedCallback = ContactAdded;
    return *world;
}

// A form as its body sees it.
Convex InBody(const Convex& placed, const Vec3& position, const Quat& rotation) {
    Convex local = placed;
    // For a unit rotation the conjugate is the inverse. A centre at (5, 1, 0) seen from an
    // unturned body at (5, 0, 0) becomes (0, 1, 0); sizes, radius and points stay.
    const Quat back = glm::conjugate(rotation);
    local.m_vCenter = back * (placed.m_vCenter - position);
    local.m_Axes = glm::mat3_cast(back) * placed.m_Axes;
    return local;
}

// Equal to within 2 mm, so that rounding from moving about does not count as a change. Points are
// compared by address, not by value.
bool IsNear(const Convex& a, const Convex& b) {
    constexpr float kTolerance = 2e-3f;
    const auto near = [](const Vec3& v) { return SqrLength(v) < kTolerance * kTolerance; };
    return near(a.m_vCenter - b.m_vCenter) && near(a.m_vHalf - b.m_vHalf) && near(a.m_Axes[0] - b.m_Axes[0]) &&
           near(a.m_Axes[1] - b.m_Axes[1]) && std::abs(a.m_fRadius - b.m_fRadius) < kTolerance &&
           a.m_vPoints.data() == b.m_vPoints.data();
}

}  // namespace

// Making.

void Physics::Rebuild(Collider& collider) {
    State& s = Get();
    collider.m_bStale = false;
    // The old object goes first, so a rebuild can be repeated, and a collider that no longer
    // qualifies just ends up without one. Colliders of a body are left out here because they
    // become part of the body's own form.
    Forget(collider);
    if (!collider.IsInEffect() || collider.m_pBody || collider.m_pParts || !IsSolid(collider)) return;
    collider.m_pForm = MakeForm(collider.m_Solid);
    collider.m_pStanding = new btCollisionObject;
    collider.m_pStanding->setCollisionShape(collider.m_pForm);
    const Convex& convex = collider.m_Solid.m_Convex;
    collider.m_pStanding->setWorldTransform(btTransform(To(convex.m_Axes), To(convex.m_vCenter)));
    collider.m_pStanding->setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT |
                                            btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
    collider.m_pStanding->setUserPointer(&collider);
    collider.m_pStanding->setUserIndex3(0);
    SetLayers(*collider.m_pStanding, 1u << collider.m_iLayer, s.m_iTouches[static_cast<size_t>(collider.m_iLayer)]);
    Simulated(s.m_pWorld).addCollisionObject(collider.m_pStanding);
    // Asleep, it is passed over when a step renews bounds; adding it to the world has already
    // computed them.
    collider.m_pStanding->forceActivationState(ISLAND_SLEEPING);
    // Sleepers nearby have to react to what has just appeared.
    WakeAround(collider.m_Solid.m_Bounds);
}

// The world must let go of the object before it is deleted, and the object goes before the form it
// points to. Sleeping bodies nearby are woken, since what they rested on may be gone.
void Physics::Forget(Collider& collider) {
    if (!collider.m_pStanding) return;
    Get().m_pWorld->removeCollisionObject(collider.m_pStanding);
    delete collider.m_pStanding;
    delete collider.m_pForm;
    collider.m_pStanding = nullptr;
    collider.m_pForm = nullptr;
    WakeAround(collider.m_Solid.m_Bounds);
}

// Makes the rigid body anew from the solids: gathers them, finds the centre of mass, joins their
// forms and puts the result into the world, then renews the joints. Whatever depends on solids,
// mass or being kinematic is settled here; ApplyFreedom alone is enough for frozen axes and
// gravity.
void Physics::Rebuild(Body& body) {
    State& s = Get();
    body.m_bStale = false;
    Forget(body);
    if (!body.IsInEffect()) return;
    for (Collider* collider : body.m_pColliders) {
        if (!collider->m_pParts && IsSolid(*collider)) body.m_pSolids.push_back(collider);
    }
    // Nothing can touch it: where it goes is of no interest until that changes.
    const bool isIdle = body.m_bKinematic && body.m_pSolids.empty() && body.m_pJoints.empty();
    // Equal means wrong here, since a body has to watch exactly when it is not idle.
    if (body.m_bWatches == isIdle) {
        body.m_bWatches = !isIdle;
        if (isIdle) {
            body.GetTransform().Unwatch(body);
        } else {
            body.GetTransform().Watch(body);
            // Moves made while nobody watched were missed, so the body catches up before its pose
            // is used below.
            body.OnMoved();
        }
    }
    if (isIdle) return;

    const Transform& transform = body.GetTransform();
    uint32_t layers = 0, touches = 0;
    Vec3 center(0);
    float whole = 0;
    for (Collider* collider : body.m_pSolids) {
        collider->m_InBody = InBody(collider->m_Solid.m_Convex, transform.Position(), transform.Rotation());
        const Box bounds = collider->m_InBody.Bounds();
        const Vec3 size = bounds.Size();
        // The floor keeps a flat solid from having no weight in the mean, and the division below
        // from meeting zero.
        const float volume = std::max(size.x * size.y * size.z, 1e-9f);
        // The centre is a mean weighted by the volumes of the bounds: volumes 3 and 1 at x = 0 and
        // x = 4 give x = 1.
        center += bounds.Center() * volume;
        whole += volume;
        // The body meets others as a whole: it has the layers of all its solids and touches what
        // any of them touches.
        layers |= 1u << collider->m_iLayer;
        touches |= s.m_iTouches[static_cast<size_t>(collider->m_iLayer)];
    }
    if (!body.m_bOwnCenterOfMass) body.m_vCenterOfMass = whole > 0 ? center / whole : Vec3(0);

    btCollisionShape* form = nullptr;
    for (const Collider* collider : body.m_pSolids) body.m_pForms.push_back(MakeForm(collider->m_Solid));
    // Bullet takes the origin of a form as the centre of mass. A single solid can serve directly
    // only if it sits there unturned; the copy differs from the solid in just these two things, so
    // IsNear tests nothing else.
    Convex upright = body.m_pSolids.empty() ? Convex() : body.m_pSolids[0]->m_InBody;
    upright.m_vCenter = body.m_vCenterOfMass;
    upright.m_Axes = Mat3(1);
    if (body.m_pSolids.size() == 1 && IsNear(body.m_pSolids[0]->m_InBody, upright)) {
        form = body.m_pForms[0];
    } else {
        // The compound does not own its children, so both it and the forms are kept for Forget. A
        // body without solids gets an empty one.
        auto* compound = new btCompoundShape;
        for (size_t i = 0; i < body.m_pSolids.size(); ++i) {
            const Convex& place = body.m_pSolids[i]->m_InBody;
            compound->addChildShape(btTransform(To(place.m_Axes), To(place.m_vCenter - body.m_vCenterOfMass)),
                                    body.m_pForms[i]);
        }
        form = body.m_pCompound = compound;
    }
    btVector3 inertia(0, 0, 0);
    if (!body.m_bKinematic) form->calculateLocalInertia(body.m_fMass, inertia);
    // A form without extent yields no inertia, and Bullet reads zero as something that cannot be
    // turned. A tenth of the mass stands in: 50 kg gives 5 about each axis.
    if (!body.m_bKinematic && inertia.isZero()) inertia = btVector3(1, 1, 1) * (body.m_fMass * 0.1f);

    btRigidBody::btRigidBodyConstructionInfo info(body.m_bKinematic ? 0 : body.m_fMass, nullptr, form, inertia);
    info.m_startWorldTransform.setRotation(To(body.m_vRotation));
    // The library's origin is the centre of mass, not the position of the body. Prepare adds the
    // same offset and Step takes it off again.
    info.m_startWorldTransform.setOrigin(To(body.m_vPosition + body.m_vRotation * body.m_vCenterOfMass));
    auto* rigid = body.m_pRigid = new btRigidBody(info);
    rigid->setUserPointer(&body);
    rigid->setUserIndex3(1);
    SetLayers(*rigid, layers, touches);
    int flags = btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;
    if (body.m_bKinematic) flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
    rigid->setCollisionFlags(flags);
    // ApplyFreedom sets gravity for each body; the flag keeps the world from setting its own.
    rigid->setFlags(rigid->getFlags() | BT_DISABLE_WORLD_GRAVITY);
    rigid->setSleepingThresholds(0.15f, 0.2f);
    if (!body.m_bKinematic) {
        // What moves farther than its own size in a step is swept, so that it does not pass through walls.
        btVector3 low, high;
        form->getAabb(btTransform::getIdentity(), low, high);
        const btVector3 size = high - low;
        // A smallest side of 0.2 m gives a threshold of 0.1 m and a sphere of 0.09 m, which stays
        // within the form.
        const btScalar half = size[size.minAxis()] * 0.5f;
        rigid->setCcdMotionThreshold(half);
        rigid->setCcdSweptSphereRadius(half * 0.9f);
    }
    Simulated(s.m_pWorld).addRigidBody(rigid);
    ApplyFreedom(body);
    // Loops over m_pBodies use m_pRigid without a test, so a body may be listed only while it has
    // one. Joints come last because their constraints need the rigid body.
    s.m_pBodies.push_back(&body);
    for (Joint* joint : body.m_pJoints) Rebuild(*joint);
}

// Takes apart in the reverse order of use: constraints, then the rigid body, then the compound,
// then the forms it refers to. Without a rigid body there is nothing in the world to remove.
void Physics::Forget(Body& body) {
    if (!body.m_pRigid) {
        body.m_pSolids.clear();
        return;
    }
    State& s = Get();
    for (Joint* joint : body.m_pJoints) Forget(*joint);
    s.m_pWorld->removeRigidBody(body.m_pRigid);
    delete body.m_pRigid;
    delete body.m_pCompound;
    body.m_pRigid = nullptr;
    body.m_pCompound = nullptr;
    for (btCollisionShape* form : body.m_pForms) delete form;
    body.m_pForms.clear();
    body.m_pSolids.clear();
    std::erase(s.m_pBodies, &body);
}

void Physics::ApplyFreedom(Body& body) {
    if (!body.m_pRigid || body.m_bKinematic) return;
    // A factor of 0 locks an axis: frozen (0, 1, 0) gives (1, 0, 1), free to slide but not to rise
    // or fall.
    body.m_pRigid->setLinearFactor(To(Vec3(1) - body.m_vFrozenPosition));
    body.m_pRigid->setAngularFactor(To(Vec3(1) - body.m_vFrozenRotation));
    body.m_pRigid->setGravity(btVector3(0, body.m_bGravity ? -Get().m_fGravity : 0, 0));
}

void Physics::Rebuild(Joint& joint) {
    Forget(joint);
    Body* own = joint.m_pOwn.Get();
    Body* other = joint.m_pOther.Get();
    // No other body is fine, but one that exists without a rigid body means the joint cannot be
    // made yet.
    if (!joint.IsInEffect() || !own || !own->m_pRigid || (other && !other->m_pRigid)) return;
    joint.m_pConstraint = joint.Make();
    // True turns off collision between the two joined bodies.
    Get().m_pWorld->addConstraint(joint.m_pConstraint, true);
}

// Has to run before either rigid body is deleted, as the constraint refers to them.
void Physics::Forget(Joint& joint) {
    if (!joint.m_pConstraint) return;
    Get().m_pWorld->removeConstraint(joint.m_pConstraint);
    delete joint.m_pConstraint;
    joint.m_pConstraint = nullptr;
}

// Tells whether the collider still sits in its body where the rigid body was built with it. A body
// that moves with its colliders leaves this true; a collider shifted within it by more than the
// tolerance makes it false. Where nothing is built from the collider, or a rebuild is already due,
// the answer is true. The collider must have a body.
bool Physics::IsPlacedInBody(const Collider& collider) {
    const Body& body = *collider.m_pBody;
    if (!body.m_pRigid || body.m_bStale || std::ranges::find(body.m_pSolids, &collider) == body.m_pSolids.end()) {
        return true;
    }
    const Transform& transform = body.GetTransform();
    return IsNear(collider.m_InBody, InBody(collider.m_Solid.m_Convex, transform.Position(), transform.Rotation()));
}

void Physics::Show(Body& body, const Vec3& position, const Quat& rotation) {
    Transform& transform = body.GetTransform();
    transform.SetPose(position, rotation);
    // Keeps what the transform gives back rather than what was put in, since rounding may make the
    // two differ and a later comparison with the transform should find them equal.
    body.m_vShownPosition = transform.Position();
    body.m_vShownRotation = transform.Rotation();
}

// The step.

void Physics::Prepare(Body& body, float step) {
    btRigidBody& rigid = *body.m_pRigid;
    if (body.m_bMoved) {
        btTransform pose(To(body.m_vRotation), To(body.m_vPosition + body.m_vRotation * body.m_vCenterOfMass));
        // Measured before the new pose is written, since it needs the old one.
        const btScalar way = (pose.getOrigin() - rigid.getWorldTransform().getOrigin()).length();
        rigid.setWorldTransform(pose);
        // The world inertia depends on the rotation, and the twist below uses it in this same
        // step.
        rigid.updateInertiaTensor();
        // Bullet derives the speed of a kinematic body from the way between these two poses.
        // Leaving the old one makes it push what it meets; overwriting it makes a jump without
        // speed. With a step of 0.02 s the limit is 2 m.
        if (!body.m_bKinematic || way > kFastestPush * step) rigid.setInterpolationWorldTransform(pose);
    }
    if (body.m_bKinematic) {
        // One step more after the last move, in which its speed falls to zero.
        rigid.forceActivationState(body.m_bMoved || body.m_bAwake ? ACTIVE_TAG : ISLAND_SLEEPING);
        // For a kinematic body this flag remembers the move of the step before: moved in step 1,
        // it is active in steps 1 and 2 and sleeps in step 3.
        body.m_bAwake = body.m_bMoved;
        body.m_bMoved = false;
        return;
    }
    if (body.m_bMoved || body.m_bAwake) rigid.activate();
    body.m_bMoved = body.m_bAwake = false;
    // Pushes are cleared only further down, so those on a sleeping body stay stored.
    if (!rigid.isActive()) return;
    // A push is shared out over the mass, a speed push is not: with mass 2, a push of 6 and a
    // speed push of 1 add 4 m/s.
    body.m_vVelocity += body.m_vPush / body.m_fMass + body.m_vSpeedPush;
    body.m_vAngularVelocity += From(rigid.getInvInertiaTensorWorld() * To(body.m_vTwist)) + body.m_vSpeedTwist;
    body.m_vPush = body.m_vTwist = body.m_vSpeedPush = body.m_vSpeedTwist = Vec3(0);
    // The limit keeps strong drag from reversing the motion: a drag of 60 with a step of 0.02 s
    // would give -0.2, and gives 0.
    body.m_vVelocity *= std::max(1 - body.m_fDrag * step, 0.0f);
    body.m_vAngularVelocity *= std::max(1 - body.m_fAngularDrag * step, 0.0f);
    constexpr float kStands = 0.05f;
    Vec3 free = Vec3(1) - body.m_vFrozenPosition;
    // Below 5 cm/s a firm body is locked sideways for this step, so that it does not creep down
    // slopes or get nudged along. Up and down stay free, and a push that lifts the speed above the
    // limit sets it going again.
    if (body.m_bFirm && std::hypot(body.m_vVelocity.x, body.m_vVelocity.z) < kStands) free.x = free.z = 0;
    rigid.setLinearFactor(To(free));
    rigid.setLinearVelocity(To(body.m_vVelocity * free));
    rigid.setAngularVelocity(To(body.m_vAngularVelocity * (Vec3(1) - body.m_vFrozenRotation)));
}

// The ground is thin: once the middle of a small thing has sunk in, nothing would bring it up again; nor would anything
// lift somebody who stands upright and was pressed in deeper than his feet are round. Nor would he get out of a house
// into which he was pressed through its wall.
void Physics::KeepAboveGround(Body& body) {
    btRigidBody& rigid = *body.m_pRigid;
    // Runs before Step copies the new pose, so m_vPosition is still the place where the step began
    // and the way is what the library has just moved.
    const Vec3 from = body.m_vPosition + body.m_vRotation * body.m_vCenterOfMass;
    const Vec3 way = From(rigid.getWorldTransform().getOrigin()) - from;
    const bool isUpright = body.m_vFrozenRotation == Vec3(1) && body.m_pSolids.size() == 1;
    const float legs = isUpright ? body.m_pSolids[0]->m_InBody.m_vHalf.y : 0;
    if (const float length = glm::length(way); isUpright && length > 0) {
        const LayerMask touched{static_cast<uint32_t>(rigid.getUserIndex2())};
        const RayHit wall = CastRay({from, way / length, length}, touched, ETriggers::Ignore, &body);
        // Only standing colliders stop the way; those that belong to bodies are left to the
        // solver. The middle then goes 1 cm in front of the wall.
        if (wall && wall.m_pCollider->m_pStanding) {
            rigid.getWorldTransform().setOrigin(To(wall.m_vPoint + wall.m_vNormal * 0.01f));
        }
    }
    for (const GroundCollider* ground : Get().m_pGrounds) {
        // The shift comes first, then the mask: grounds in layers that the body does not touch are
        // skipped.
        if (!(rigid.getUserIndex2() >> ground->m_iLayer & 1)) continue;
        float distance = glm::length(way);
        Vec3 normal;
        // Raycast takes distance as its range and returns the hit in it. A hit here means that the
        // middle went through the ground within this step.
        if (distance > 0 && ground->m_Solid.Raycast(from, way / distance, distance, normal)) {
            rigid.getWorldTransform().setOrigin(To(from + Normalized(way) * distance + normal * 0.01f));
            const btVector3 velocity = rigid.getLinearVelocity();
            // Only the part of the speed that goes into the ground is taken away: -3 along the
            // normal becomes 0, while a speed away from it stays.
            rigid.setLinearVelocity(velocity - To(normal) * std::min(velocity.dot(To(normal)), 0.0f));
        }
        const Vec3 middle = From(rigid.getWorldTransform().getOrigin());
        // Then the straight part of an upright form is checked downwards from the middle: with
        // legs of 0.6 and ground at 0.45 it is raised by 0.16.
        distance = legs;
        if (legs > 0 && ground->m_Solid.Raycast(middle, Vec3(0, -1, 0), distance, normal)) {
            rigid.getWorldTransform().setOrigin(To(middle + Vec3(0, legs - distance + 0.01f, 0)));
        }
    }
}

void Physics::State::LetWait(Collider& collider, bool waits) {
    // The count changes only when the flag does, so it stays equal to the number of colliders that
    // wait.
    m_iWaiting += static_cast<int>(waits) - static_cast<int>(collider.m_bWaits);
    collider.m_bWaits = waits;
}

// What stands near something free is made before it can fall against it.
void Physics::State::MakeWaiting() {
    // After a search the body may go 10 m before the next one, and the box reaches 20 m, so about
    // 10 m around it remain made in between.
    constexpr float kAround = 20, kWay = 10;  // metres
    static std::vector<Collider*> near;
    for (Body* body : m_pBodies) {
        if (body->m_bKinematic || SqrLength(body->m_vPosition - body->m_vAsked) < kWay * kWay) continue;
        body->m_vAsked = body->m_vPosition;
        near.clear();
        CollectIn({body->m_vPosition - kAround, body->m_vPosition + kAround}, kAllLayers, near);
        for (Collider* collider : near) {
            if (!collider->m_bWaits) continue;
            LetWait(*collider, false);
            Rebuild(*collider);
        }
    }
}

// The order matters: moved transforms are taken in, colliders and bodies are rebuilt, and only
// then are bodies prepared and the world advanced. Poses are read back before triggers are looked
// for, and contacts are told last, when all of that is done.
void Physics::Step() {
    State& s = Get();
    Sync();
    ++s.m_iStep;
    // A large land has tens of thousands of trees that nothing ever falls against.
    constexpr size_t kMany = 5000;
    // Taken once before the loop, so that all in this batch are judged alike.
    const bool areMany = s.m_pStaleSolids.size() > kMany;
    for (size_t i = 0; i < s.m_pStaleSolids.size(); ++i) {
        Collider& collider = *s.m_pStaleSolids[i];
        s.LetWait(collider,
                  areMany && collider.m_bPresent && !collider.m_pStanding && !dynamic_cast<GroundCollider*>(&collider));
        if (collider.m_bWaits) {
            // No longer stale though not built: MakeWaiting builds it once something free comes
            // near.
            collider.m_bStale = false;
        } else {
            Rebuild(collider);
        }
    }
    s.m_pStaleSolids.clear();
    if (s.m_iWaiting > 0) s.MakeWaiting();
    for (size_t i = 0; i < s.m_pStaleBodies.size(); ++i) {
        // A body that was rebuilt in the meantime, or is listed twice, is not built again.
        if (s.m_pStaleBodies[i]->m_bStale) Rebuild(*s.m_pStaleBodies[i]);
    }
    s.m_pStaleBodies.clear();

    const float step = Time::PhysicsStep();
    for (Body* body : s.m_pBodies) Prepare(*body, step);
    // Prepare sets the library's speeds outright, so wheels come after it; what they gave a rigid
    // body before would be overwritten.
    for (Wheel* wheel : s.m_pWheels) wheel->Push(step);
    // Each step is a call of its own: within one call the library keeps forces for all its steps.
    if (!s.m_pBodies.empty()) Simulated(s.m_pWorld).stepSimulation(step, 0);

    MarkHeard();
    FindSolidContacts();
    for (Body* body : s.m_pBodies) {
        if (body->m_bKinematic) continue;
        // Saved before the new pose is read, also for sleepers: both poses are then equal and
        // Interpolate leaves the body at rest.
        body->m_vLastPosition = body->m_vPosition;
        body->m_vLastRotation = body->m_vRotation;
        if (!body->m_pRigid->isActive()) {
            body->m_vVelocity = body->m_vAngularVelocity = Vec3(0);
            continue;
        }
        // Corrects the library's pose before it is copied, so the correction reaches both the body
        // and its transform.
        KeepAboveGround(*body);
        const btTransform& pose = body->m_pRigid->getWorldTransform();
        body->m_vRotation = glm::normalize(From(pose.getRotation()));
        body->m_vPosition = From(pose.getOrigin()) - body->m_vRotation * body->m_vCenterOfMass;
        body->m_vVelocity = From(body->m_pRigid->getLinearVelocity());
        body->m_vAngularVelocity = From(body->m_pRigid->getAngularVelocity());
        Show(*body, body->m_vPosition, body->m_vRotation);
    }
    // Taken in again so that triggers are sought with the new poses.
    Sync();
    FindTriggerContacts();
    TellContacts();
}

// Frames fall between steps: what is free is drawn on its way between the last two.
void Physics::Interpolate() {
    Sync();  // what code has placed since the last step stays there
    const float share = Time::StepShare();
    for (Body* body : Get().m_pBodies) {
        if (body->m_bKinematic) continue;
        // A share of 0.25 between x = 1 and x = 2 shows 1.25. The picture thus trails the
        // simulation by up to one step.
        const Vec3 position = Lerp(body->m_vLastPosition, body->m_vPosition, share);
        const Quat rotation = Slerp(body->m_vLastRotation, body->m_vRotation, share);
        if (position != body->m_vShownPosition || rotation != body->m_vShownRotation) Show(*body, position, rotation);
    }
}

// Reports at most one contact for a manifold, at its deepest point. Distances are negative where
// forms sink into each other, and a gap of up to 5 mm still counts as touching.
void Physics::FindSolidContacts() {
    State& s = Get();
    if (!s.m_pWorld || s.m_pBodies.empty()) return;
    btDispatcher& dispatcher = *s.m_pWorld->getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        const btManifoldPoint* deepest = nullptr;
        for (int p = 0; p < manifold.getNumContacts(); ++p) {
            const btManifoldPoint& point = manifold.getContactPoint(p);
            if (!deepest || point.getDistance() < deepest->getDistance()) deepest = &point;
        }
        if (!deepest || deepest->getDistance() > 0.005f) continue;
        Collider* first = ColliderOf(*manifold.getBody0(), deepest->m_index0);
        Collider* second = ColliderOf(*manifold.getBody1(), deepest->m_index1);
        // The pair is passed on only if at least one of the two carries the number of this step as
        // heard.
        if (!first || !second || std::max(first->m_iHeard, second->m_iHeard) != s.m_iStep) continue;
        Note(*first, *second, false, From(deepest->getPositionWorldOnB()), From(deepest->m_normalWorldOnB));
    }
}

// Marks sleeping free bodies whose solids come within 10 cm of the box on all axes. It only sets a
// flag; Prepare does the waking, in the same step if a rebuild in Step called this.
void Physics::WakeAround(const Box& box) {
    for (Body* body : Get().m_pBodies) {
        if (body->m_bKinematic || body->m_pRigid->isActive()) continue;
        for (const Collider* collider : body->m_pSolids) {
            const Box& own = collider->m_Solid.m_Bounds;
            constexpr float kNear = 0.1f;
            if (glm::all(glm::lessThanEqual(own.m_vMin, box.m_vMax + kNear)) &&
                glm::all(glm::lessThanEqual(box.m_vMin, own.m_vMax + kNear))) {
                body->m_bAwake = true;
            }
        }
    }
}

void Physics::SetGravity(float downward) {
    Get().m_fGravity = downward;
    // Bodies without a rigid body take the new value when Rebuild makes one.
    for (Body* body : Get().m_pBodies) ApplyFreedom(*body);
}

float Physics::Gravity() {
    return Get().m_fGravity;
}

void Physics::SetSolverIterations(int count) {
    // Makes the world if there is none yet, so a count set early is not lost. At least one round
    // is kept.
    Simulated(Get().m_pWorld).getSolverInfo().m_numIterations = std::max(count, 1);
}

}  // namespace brakken
