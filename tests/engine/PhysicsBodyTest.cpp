/*
 * Lets bodies fall, push, swing and drive for simulated seconds and compares where they end with
 * what plain mechanics gives. A test places colliders and bodies, sets mass, friction or joints
 * and then runs time; forces and speeds take effect in the frames that follow. Frames come 60 to a
 * second while physics advances in steps of its own length, so tolerances allow for a step or so.
 */
#include "engine/physics/Joint.h"
#include "engine/physics/Wheel.h"
#include "engine/scene/Contact.h"
#include "tests/engine/PhysicsWorld.h"

#include <cmath>

namespace brakken {
namespace {

class PhysicsBody : public PhysicsTest {};

Body* PutBody(const Vec3& position, const Vec3& size = Vec3(1)) {
    Object* object = World::Create("Body");
    object->GetTransform().SetPosition(position);
    object->AddComponent<BoxCollider>()->SetBox(Vec3(0), size);
    return object->AddComponent<Body>();
}

// A character as the game has it: a capsule that never tips over, and feet at its object.
Body* PutWalker(const Vec3& position) {
    Object* object = World::Create("Walker");
    object->SetLayer(kWalkerLayer);
    object->GetTransform().SetPosition(position);
    object->AddComponent<CapsuleCollider>()->SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
    auto* body = object->AddComponent<Body>();
    body->SetMass(65);
    body->FreezeRotation(true, true, true);
    return body;
}

// Keeps a trace in letters: b for a solid contact that begins, e and l for entering and leaving a
// trigger. Stays are counted apart, as their number depends on the steps, and they leave m_Last
// untouched.
class ContactListener : public Component {
public:
    void OnContactBegin(const Contact& contact) override { Note('b', contact); }
    void OnContactStay(const Contact&) override { ++m_iStays; }
    void OnTriggerEnter(const Contact& contact) override { Note('e', contact); }
    void OnTriggerStay(const Contact&) override { ++m_iStays; }
    void OnTriggerLeave(const Contact& contact) override { Note('l', contact); }
    void Note(char what, const Contact& contact) {
        m_sTrace += what;
        m_Last = contact;
    }
    std::string m_sTrace;
    int m_iStays = 0;
    Contact m_Last;
};

TEST_F(PhysicsBody, FallsAndRests) {
    PutBox({0, -1, 0}, {50, 2, 50});
    Body* box = PutBody({0, 5, 0});
    Run(0.5f);
    // Half a second of free fall gives 9.81 * 0.5 = 4.9 metres a second and a drop of 9.81 * 0.125
    // = 1.23 metres.
    EXPECT_NEAR(box->Velocity().y, -9.81f * 0.5f, 0.2f);
    EXPECT_NEAR(box->Position().y, 5 - 9.81f * 0.125f, 0.12f);
    Run(8);
    EXPECT_NEAR(box->Position().y, 0.5f, 0.02f);
    EXPECT_TRUE(box->IsSleeping());
    EXPECT_EQ(Physics::Raycast({0, 9, 0}, {0, -1, 0}).m_pCollider->GetBody(), box);

    // What it stood on is gone: it wakes and falls on.
    Physics::Raycast({3, 9, 0}, {0, -1, 0}).m_pCollider->SetEnabled(false);
    Run(1);
    EXPECT_LT(box->Position().y, -2);
}

TEST_F(PhysicsBody, PushesDoNotDependOnRates) {
    for (const float step : {0.02f, 0.03f}) {
        Time::SetPhysicsStep(step);
        Body* body = PutBody({0, 500, 0});
        body->SetMass(65);
        body->SetGravity(false);
        Run(0.1f);
        body->AddForce({0, 23000, 0});  // a jump
        Run(0.1f);
        // 23000 newtons on 65 kilograms give 7.08 metres a second if they act for 0.02 seconds.
        // The same is wanted with a step of 0.03, so a single push from outside the physics update
        // counts for 0.02 seconds whatever the step is.
        EXPECT_NEAR(body->Velocity().y, 7.08f, 0.01f);
        body->AddLocalForce({0, 0, 2}, EForce::SpeedChange);
        body->AddTorque({0, 1, 0}, EForce::SpeedChange);
        Run(0.1f);
        EXPECT_NEAR(body->Velocity().z, 2, 0.01f);
        EXPECT_NEAR(body->AngularVelocity().y, 1, 0.01f);
        EXPECT_GT(body->GetTransform().Forward().x, 0);  // a positive yaw turns to the right
    }
}

class Pusher : public Component {
public:
    // 65 newtons on 65 kilograms add 1 metre a second in each second. At a step of 0.03 there are
    // 100 updates in 3 seconds, and each has to count for its full length; with 0.02 the speed
    // would be 2 instead of 3.
    void PhysicsUpdate() override { GetObject().GetComponent<Body>()->AddForce({65, 0, 0}); }
};

TEST_F(PhysicsBody, SteadyForcesActForTheirTime) {
    for (const float step : {0.02f, 0.03f}) {
        Time::SetPhysicsStep(step);
        Body* body = PutBody({0, 500, 0});
        body->SetMass(65);
        body->GetObject().AddComponent<Pusher>();
        Run(3);
        EXPECT_NEAR(body->Velocity().x, 3, 0.05f);
    }
}

TEST_F(PhysicsBody, PushesDoNotGatherInAPause) {
    Body* body = PutBody({0, 500, 0});
    Run(0.1f);
    Time::Hold(this);
    for (int i = 0; i < 100; ++i) {
        // Mass times 1 as an impulse adds 1 metre a second. If the pushes of the held frames added
        // up, 100 would come out at once.
        body->AddForce({body->Mass(), 0, 0}, EForce::Impulse);
        World::RunFrame(0);
    }
    Time::Release(this);
    Run(0.1f);
    EXPECT_LT(body->Velocity().x, 2);
}

TEST_F(PhysicsBody, CodeMayTurnAndPlaceAFreeBody) {
    PutBox({0, -1, 0}, {100, 2, 100});
    // Without grip the ground does not brake, so 2 seconds at 3 metres a second make the full 6
    // metres. A body that lost speed whenever its object is turned would fall short.
    Friction::Of("Walker").m_fGrip = 0;
    Body* walker = PutWalker({0, 0, 0});
    walker->GetObject().GetComponent<Collider>()->SetFriction("Walker");
    // Turned in every frame, it must still walk as far as its speed says.
    for (int i = 0; i < 120; ++i) {
        walker->GetTransform().SetEuler({0, static_cast<float>(i * 3), 0});
        walker->SetVelocity({3, walker->Velocity().y, 0});
        World::RunFrame(0);
    }
    EXPECT_NEAR(walker->Position().x, 6, 0.1f);
    EXPECT_NEAR(walker->GetTransform().Euler().y, 357, 0.5f);
    EXPECT_NEAR(walker->Position().y, 0, 0.02f);
    walker->GetTransform().SetPosition({20, 0, 0});
    walker->SetVelocity(Vec3(0));
    Run(0.1f);
    EXPECT_NEAR(walker->Position().x, 20, 0.01f);
}

// A part that comes off, stands by itself or goes over to another body, and what falls on it then.
TEST_F(PhysicsBody, PartsChangeTheirBodies) {
    for (const bool toOther : {false, true}) {
        Body* body = PutBody({0, 5, 0});
        Body* other = PutBody({10, 5, 0});
        body->SetGravity(false);
        other->SetGravity(false);
        Object* part = World::Create("Part", &body->GetTransform());
        part->GetTransform().SetPosition({0, 7, 0});
        part->AddComponent<BoxCollider>();
        Run(0.1f);
        other->SetMass(5);
        // The last argument keeps the part where it is in the world. Its top is at 7.5, so a box
        // of size 1 that falls on it must rest at 8, whichever body the part belongs to.
        part->GetTransform().SetParent(toOther ? &other->GetTransform() : nullptr, true);
        Run(0.1f);
        Body* falling = PutBody({0, 9, 0});
        Run(1.5f);
        EXPECT_NEAR(falling->Position().y, 8, 0.1f);
        for (Body* gone : {body, other, falling}) World::RemoveNow(&gone->GetObject());
        Run(0.1f);  // also when nothing is left
    }
}

TEST_F(PhysicsBody, NobodyStandsOnAHead) {
    PutBox({0, -1, 0}, {100, 2, 100});
    Friction::Of("Person").m_bCarries = false;
    // The third starts above the narrow gap between the other two, whose heads are at 1.8, and has
    // to slide off to the ground.
    Body* people[] = {PutWalker({0, 0, 0}), PutWalker({0.7f, 0, 0}), PutWalker({0.3f, 2, 0})};
    for (Body* person : people) person->GetObject().GetComponent<Collider>()->SetFriction("Person");
    Run(2);
    for (const Body* person : people) EXPECT_NEAR(person->Position().y, 0, 0.02f);
}

TEST_F(PhysicsBody, IsDrawnEvenlyBetweenSteps) {
    Body* body = PutBody({0, 0, 0});
    body->SetGravity(false);
    body->SetVelocity({6, 0, 0});
    Run(0.2f);
    float last = body->GetTransform().Position().x;
    for (int i = 0; i < 60; ++i) {
        World::RunFrame(0);
        const float now = body->GetTransform().Position().x;
        // 6 metres a second are 0.1 in a frame. Where steps and frames do not fall together, the
        // drawn position has to lie between steps; taken straight from the last step it would
        // jump.
        EXPECT_NEAR(now - last, 0.1f, 0.002f);
        last = now;
    }
}

TEST_F(PhysicsBody, KinematicBodiesPushAndAreNotPushed) {
    PutBox({0, -1, 0}, {100, 2, 100});
    Body* crate = PutBody({0, 0.5f, 0});
    Body* plough = PutBody({-3, 0.5f, 0});
    plough->SetKinematic(true);
    for (int i = 0; i < 120; ++i) {
        // At 2 metres a second the plough gets from -3 to 1, and its front to 1.5. The crate's
        // middle is half a metre farther, so it must have been pushed to about 2.
        plough->GetTransform().SetPosition(plough->GetTransform().Position() + Vec3(2.0f / 60, 0, 0));
        World::RunFrame(0);
    }
    EXPECT_NEAR(plough->GetTransform().Position().x, 1, 0.01f);
    EXPECT_GT(crate->Position().x, 1.9f);
    plough->SetKinematic(false);  // and falls like any other now
    plough->GetTransform().SetPosition({-20, 5, 0});
    Run(0.5f);
    EXPECT_LT(plough->Position().y, 4.5f);
}

TEST_F(PhysicsBody, WhoStandsFirmIsNotPushedAlong) {
    PutBox({0, -1, 0}, {100, 2, 100});
    Body* firm = PutWalker({0, 0, 0});
    firm->StandFirm(true);
    for (const float x : {-1.0f, -2.0f, -3.0f}) PutWalker({x, 0, 0.05f})->SetVelocity({3, 0, 0});
    Run(2);
    EXPECT_NEAR(firm->Position().x, 0, 0.01f);
    firm->AddForce({0, 0, 4}, EForce::SpeedChange);  // a blow moves him, and so do his own feet
    Run(0.1f);
    EXPECT_GT(firm->Position().z, 0.1f);
    Run(2);
    // Let go again, he is an ordinary body that the ground brakes, so a speed given once is used
    // up within 3 seconds.
    firm->StandFirm(false);
    firm->SetVelocity({0, 0, 4});
    Run(3);
    EXPECT_NEAR(firm->Velocity().z, 0, 0.01f) << "neither the ground nor a wall would stop him";
}

TEST_F(PhysicsBody, FastThingsDoNotPassThroughTheGround) {
    Object* ground = Put(Vec3(0), kGroundLayer);
    ground->AddComponent<GroundCollider>()->SetHeights(HeightGrid::Make(
        {-50, -50}, {100, 100}, 2, [](float x, float z) { return std::sin(x * 0.3f) + std::sin(z * 0.2f); }));
    std::vector<Body*> stones;
    for (int i = 0; i < 40; ++i) {
        stones.push_back(
            PutBody({static_cast<float>(i % 8 * 5 - 20), 20, static_cast<float>(i / 8 * 5 - 10)}, Vec3(0.15f)));
        // At 60 metres a second a stone goes 1.2 metres in a step of 0.02 seconds, eight times its
        // own size. Tested only at the ends of steps, it could be above the ground in one and
        // below it in the next.
        stones.back()->SetVelocity({3, -60, 2});
    }
    Run(4);
    for (const Body* stone : stones) {
        const Vec3& at = stone->Position();
        EXPECT_GT(at.y, std::sin(at.x * 0.3f) + std::sin(at.z * 0.2f) - 0.1f) << at.x << " " << at.z;
    }
}

// Limbs, stones and pikes lie on hills, neither in them nor above.
TEST_F(PhysicsBody, WhatLiesOnHillsTouchesThem) {
    const auto height = [](float x, float z) { return 0.5f * std::sin(x * 0.8f) + 0.3f * std::sin(z * 0.9f); };
    Put(Vec3(0), kGroundLayer)
        ->AddComponent<GroundCollider>()
        ->SetHeights(HeightGrid::Make({-30, -30}, {60, 60}, 1, height));
    struct Thing {
        Body* m_pBody;
        Vec3 m_vEnd;  // half of what lies along it
        float m_fRadius;
    };
    std::vector<Thing> things;
    for (int i = 0; i < 12; ++i) {
        Object* object = Put({static_cast<float>(i % 4) * 5 - 8, 2, static_cast<float>(i / 4) * 5 - 5});
        object->GetTransform().SetEuler({static_cast<float>(i * 25), static_cast<float>(i * 40), 0});
        if (i % 3 == 0) {
            object->AddComponent<CapsuleCollider>()->SetCapsule(Vec3(0), 0.07f, 0.4f);
        } else if (i % 3 == 1) {
            object->AddComponent<SphereCollider>()->SetSphere(Vec3(0), 0.2f);
        } else {
            object->AddComponent<BoxCollider>()->SetBox(Vec3(0), {0.06f, 0.06f, 2.8f});
        }
        // A thing is taken as a line with a radius. The capsule's end is 0.4 / 2 - 0.07 = 0.13
        // from its middle, the sphere has no length, and the bar's end is 2.8 / 2 - 0.03 = 1.37.
        constexpr Vec3 kEnds[] = {{0, 0.13f, 0}, {0, 0, 0}, {0, 0, 1.37f}};
        constexpr float kRadii[] = {0.07f, 0.2f, 0.03f};
        things.push_back({object->AddComponent<Body>(), kEnds[i % 3], kRadii[i % 3]});
        things.back().m_pBody->SetAngularDrag(4);
    }
    Run(10);
    for (const Thing& thing : things) {
        float lowest = 9;
        // Five points along the line are measured against the ground, less the radius. The
        // smallest gap must be near 0: below it the thing is sunk in, above it nothing touches.
        for (const float share : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f}) {
            const Vec3 at = thing.m_pBody->GetTransform().ToWorld(thing.m_vEnd * share);
            lowest = std::min(lowest, at.y - height(at.x, at.z) - thing.m_fRadius);
        }
        EXPECT_NEAR(lowest, 0, 0.08f) << thing.m_fRadius;
    }
}

TEST_F(PhysicsBody, WhoIsPressedIntoTheGroundComesUpAgain) {
    Put(Vec3(0), kGroundLayer)
        ->AddComponent<GroundCollider>()
        ->SetHeights(HeightGrid::Make({-50, -50}, {100, 100}, 2, [](float, float) { return 0.0f; }));
    // The feet start 0.6 below the surface, while the capsule's middle is still above it at 0.3.
    Body* walker = PutWalker({0, -0.6f, 0});
    Run(1);
    EXPECT_NEAR(walker->Position().y, 0, 0.05f);
}

// Zones have to notice characters that code moves: their bodies are kinematic, their capsules triggers.
TEST_F(PhysicsBody, ZonesNoticeWhoeverWalksIn) {
    Body* walker = PutWalker({-5, 0, 0});
    walker->SetKinematic(true);
    auto* capsule = walker->GetObject().GetComponent<Collider>();
    capsule->SetTrigger(true);
    BoxCollider* zone = PutBox({0, 1, 0}, Vec3(4));
    zone->SetTrigger(true);
    auto* listener = zone->GetObject().AddComponent<ContactListener>();
    const auto goTo = [&](float x) {
        walker->GetTransform().SetPosition({x, 0, 0});
        Run(0.1f);
    };
    // The zone starts at x = -2 and the capsule has a radius of 0.3: at -3 it ends at -2.7,
    // outside, and at -2.1 it reaches in to -1.8.
    goTo(-3);
    EXPECT_EQ(listener->m_sTrace, "");
    goTo(-2.1f);
    EXPECT_EQ(listener->m_sTrace, "e");
    EXPECT_EQ(listener->m_Last.m_pOther, capsule);
    EXPECT_EQ(listener->m_Last.m_pOtherBody, walker);
    EXPECT_GT(listener->m_iStays, 0);
    goTo(5);
    EXPECT_EQ(listener->m_sTrace, "el");

    // A zone that is switched on around somebody, and somebody who disappears in it.
    zone->GetObject().SetActive(false);
    goTo(0);
    EXPECT_EQ(listener->m_sTrace, "el");
    zone->GetObject().SetActive(true);
    Run(0.1f);
    EXPECT_EQ(listener->m_sTrace, "ele");
    // Whoever is switched off or removed inside the zone must still leave it, so that enter and
    // leave stay in pairs.
    walker->GetObject().SetActive(false);
    Run(0.1f);
    EXPECT_EQ(listener->m_sTrace, "elel");
    EXPECT_EQ(listener->m_Last.m_pOtherBody, walker);
    walker->GetObject().SetActive(true);
    Run(0.1f);
    World::Remove(&walker->GetObject());
    Run(0.1f);
    EXPECT_EQ(listener->m_sTrace, "elelel");

    // Things that stand still do not set it off, nor do layers that do not touch.
    PutBox({0, 0, 0}, Vec3(1));
    Object* limb = Put({0, 1, 0}, kLimbLayer);
    limb->AddComponent<SphereCollider>();
    limb->AddComponent<Body>()->SetKinematic(true);
    Run(0.1f);
    EXPECT_EQ(listener->m_sTrace, "elelel");
}

TEST_F(PhysicsBody, SolidContactsAreToldToBothSides) {
    auto* floor = PutBox({0, -1, 0}, {20, 2, 20})->GetObject().AddComponent<ContactListener>();
    Body* box = PutBody({0, 3, 0});
    auto* listener = box->GetObject().AddComponent<ContactListener>();
    // The box's underside starts at 2.5 and needs about 0.7 seconds to the floor, so there is no
    // contact yet.
    Run(0.5f);
    EXPECT_EQ(listener->m_sTrace, "");
    Run(1);
    EXPECT_EQ(listener->m_sTrace[0], 'b');
    EXPECT_EQ(floor->m_sTrace, listener->m_sTrace);
    EXPECT_GT(listener->m_iStays, 10);
    // The normal points from the other side toward the one who is told: up for the box, down for
    // the floor.
    EXPECT_GT(listener->m_Last.m_vNormal.y, 0.9f);
    EXPECT_LT(floor->m_Last.m_vNormal.y, -0.9f);
    EXPECT_EQ(floor->m_Last.m_pOtherBody, box);
}

TEST_F(PhysicsBody, DoorsSwingAroundTheirHinge) {
    Body* door = PutBody({0, 1, 0}, {1, 2, 0.1f});
    door->SetMass(20);
    auto* hinge = door->GetObject().AddComponent<Hinge>();
    // With no other body the hinge holds to the world, at the edge half a metre from the middle.
    // It also carries the door, as there is no floor.
    hinge->Attach(nullptr, {-0.5f, 0, 0});
    hinge->SetLimits(-90, 90);
    Run(0.5f);
    EXPECT_NEAR(door->Position().y, 1, 0.01f);
    Body* walker = PutWalker({0.2f, 0, -2});
    // Gravity is off because nothing would carry him. 2 seconds at 2 metres a second would take
    // him from -2 to 2; asking for 1 allows for the door's resistance.
    walker->SetGravity(false);
    for (int i = 0; i < 120; ++i) {
        walker->SetVelocity({0, 0, 2});
        World::RunFrame(0);
    }
    EXPECT_GT(walker->Position().z, 1);  // through
    const Vec3 edge = door->GetTransform().ToWorld({-0.5f, 0, 0});
    EXPECT_NEAR(edge.x, -0.5f, 0.03f);
    EXPECT_NEAR(edge.z, 0, 0.03f);
    EXPECT_GT(Angle(door->GetTransform().Right(), {1, 0, 0}), 45);
    EXPECT_LT(Angle(door->GetTransform().Right(), {1, 0, 0}), 95);
}

// A chain of limbs as in a ragdoll: it falls, stays together and comes to rest.
TEST_F(PhysicsBody, LimbsHoldTogetherWhenTheyFall) {
    PutBox({0, -1, 0}, {50, 2, 50});
    std::vector<Body*> limbs;
    for (int i = 0; i < 6; ++i) {
        Object* object = World::Create("Limb");
        object->GetTransform().SetPosition({0, 2 + 0.4f * static_cast<float>(i), 0});
        object->AddComponent<CapsuleCollider>()->SetCapsule(Vec3(0), 0.08f, 0.4f);
        limbs.push_back(object->AddComponent<Body>());
        limbs.back()->SetMass(8);
        if (i == 0) continue;
        auto* joint = object->AddComponent<BallJoint>();
        // The middles are 0.4 apart, so the point 0.2 below this one is also 0.2 above the one
        // before, where the two capsules meet.
        joint->Attach(limbs[static_cast<size_t>(i - 1)], {0, -0.2f, 0});
        joint->SetLimits(60, 20);
    }
    limbs[5]->AddForce({3000, 0, 0});
    float widest = 0;
    for (int i = 0; i < 600; ++i) {
        World::RunFrame(0);
        for (size_t k = 1; k < limbs.size(); ++k) {
            // The place of the joint is worked out from either body. Both should coincide, and
            // widest keeps the largest gap, also during the fall and the impact.
            const Vec3 own = limbs[k]->Position() + limbs[k]->Rotation() * Vec3(0, -0.2f, 0);
            const Vec3 other = limbs[k - 1]->Position() + limbs[k - 1]->Rotation() * Vec3(0, 0.2f, 0);
            widest = std::max(widest, glm::distance(own, other));
            // The joint allows 60 degrees; 90 leaves room for a blow.
            EXPECT_LT(Angle(limbs[k]->GetTransform().Up(), limbs[k - 1]->GetTransform().Up()), 90);
        }
    }
    EXPECT_LT(widest, 0.08f);
    for (const Body* limb : limbs) {
        EXPECT_LT(glm::length(limb->Velocity()), 0.1f);
        EXPECT_NEAR(limb->Position().y, 0.1f, 0.08f);
    }
}

TEST_F(PhysicsBody, TanksDriveAndTurnWithoutTippingOver) {
    PutBox({0, -1, 0}, {2000, 2, 2000});
    Body* tank = PutBody({0, 1.3f, 0}, {3, 1.2f, 6});
    tank->SetMass(10000);
    std::vector<Wheel*> left, right;
    for (const float z : {-2.4f, -0.8f, 0.8f, 2.4f}) {
        for (const float x : {-1.6f, 1.6f}) {
            Object* object = Put({x, 0.5f, z}, 0, &tank->GetTransform());
            (x < 0 ? left : right).push_back(object->AddComponent<Wheel>());
            (x < 0 ? left : right).back()->SetRadius(0.5f);
        }
    }
    Run(1);
    // Lowered by a metre, the centre of mass keeps the tank from tipping under the torques that
    // follow.
    tank->SetCenterOfMass(tank->CenterOfMass() - Vec3(0, 1, 0));
    // Sets the wheels of either side and then watches the frames. The up axis has to stay above
    // 0.8, which is a tilt of about 37 degrees.
    const auto drive = [&](float leftTorque, float rightTorque, float brake, float stiffness, float seconds) {
        for (auto* side : {&left, &right}) {
            for (Wheel* wheel : *side) {
                wheel->SetMotorTorque(side == &left ? leftTorque : rightTorque);
                wheel->SetBrakeTorque(brake);
                wheel->SetForwardFriction({wheel->ForwardFriction().m_fGrip, stiffness});
            }
        }
        float upright = 1;
        for (int i = 0; i < seconds * 60; ++i) {
            World::RunFrame(0);
            upright = std::min(upright, tank->GetTransform().Up().y);
        }
        EXPECT_GT(upright, 0.8f);
    };
    EXPECT_NEAR(tank->Position().y, 1.3f, 0.1f);
    drive(100000, 100000, 0, 3, 1.5f);
    EXPECT_GT(tank->Position().z, 3);
    EXPECT_NEAR(tank->Position().x, 0, 0.5f);
    drive(0, 0, 100000, 1, 6);
    EXPECT_LT(glm::length(tank->Velocity()), 0.1f);
    const Vec3 before = tank->GetTransform().Forward();
    drive(100000, -100000, 0, 3, 0.5f);
    // For two level directions of length 1, y of the cross product is the sine of the angle,
    // positive to the right: 0.25 means about 14 degrees.
    EXPECT_GT(glm::cross(before, tank->GetTransform().Forward()).y, 0.25f) << "it has turned to the right";
    drive(-100000, 100000, 0, 3, 2);
}

}  // namespace
}  // namespace brakken
