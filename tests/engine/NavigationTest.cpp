/*
 * Builds navigation meshes over made-up ground and checks the paths found on them and the agents
 * that walk them. A test lays its ground first and then builds the mesh; what changes later is
 * taken up while frames run, which Settle waits for. Agents either move their objects themselves,
 * by a destination or a given velocity, or only plan while a body or the test moves the object. A
 * simulated second has 60 frames, so distances follow from speed and frame count.
 */
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "tests/engine/PhysicsWorld.h"

#include <cmath>
#include <filesystem>
#include <thread>

namespace brakken {
namespace {

float HillHeight(float x, float z) {
    return 2 * std::sin(x * 0.06f) * std::cos(z * 0.05f);
}

class NavigationTest : public PhysicsTest {
protected:
    static void SetUpTestSuite() {
        PhysicsTest::SetUpTestSuite();
        // The local static runs this once in the process, even if the suite is set up again when
        // tests are repeated.
        static const bool started = [] {
            RegisterNavigationComponents();
            StartNavigation();
            return true;
        }();
        (void)started;
    }
    void TearDown() override {
        Navigation::SetCacheFolder("");
        PhysicsTest::TearDown();
    }
    // The ground is a square from -half to half in x and z. A lambda passed as height must capture
    // nothing, or it does not convert to the pointer.
    static void PutGround(float half, float (*height)(float, float) = HillHeight) {
        Put(Vec3(0), kGroundLayer)
            ->AddComponent<GroundCollider>()
            ->SetHeights(HeightGrid::Make({-half, -half}, Vec2(2 * half), 1, height));
    }
    // Tests ask for paths right after this, with no frame in between, so Build must have the mesh
    // ready when it returns. The layers have to be set before it.
    static NavMesh* BuildMesh() {
        auto* mesh = World::Create("Mesh")->AddComponent<NavMesh>();
        mesh->SetLayers(OnLayer(kGroundLayer));
        mesh->Build();
        return mesh;
    }
    // Walls and a roof around 5 by 5 metres, and a door as narrow and low as they come.
    static Object* PutHouse(const Vec3& place, float yaw) {
        Object* house = Put(place);
        house->GetTransform().SetEuler({0, yaw, 0});
        const auto wall = [house](const Vec3& center, const Vec3& size) {
            Object* object = World::Create("Wall", &house->GetTransform());
            object->SetLayer(kGroundLayer);
            object->AddComponent<BoxCollider>()->SetBox(center, size);
        };
        wall({-2.5f, 1, 0}, {0.2f, 4, 5});
        wall({2.5f, 1, 0}, {0.2f, 4, 5});
        wall({0, 1, 2.5f}, {5, 4, 0.2f});
        // The front is in two parts, from 0.5 to 2.5 on either side, which leaves a door 1 metre
        // wide. The piece above it starts at a height of 2.75 - 0.25 = 2.5.
        wall({-1.5f, 1, -2.5f}, {2, 4, 0.2f});
        wall({1.5f, 1, -2.5f}, {2, 4, 0.2f});
        wall({0, 2.75f, -2.5f}, {1, 0.5f, 0.2f});
        wall({0, 3, 0}, {5.4f, 0.2f, 5.4f});
        return house;
    }
    static NavAgent* PutAgent(const Vec3& place) {
        Object* object = World::Create("Walker");
        object->GetTransform().SetPosition(place);
        return object->AddComponent<NavAgent>();
    }
    static void Settle() {
        for (int i = 0; i < 600 && !Navigation::IsUpToDate(); ++i) World::RunFrame(0);
        EXPECT_TRUE(Navigation::IsUpToDate());
    }
    // What moves those near the player: a body that turns only with its figure.
    static Body* GiveBody(NavAgent& agent) {
        agent.SetMovesObject(false);
        agent.SetRadius(0.4f);
        Friction::Of("Walker").m_fGrip = 0.15f;
        Friction::Of("Walker").m_bCarries = false;
        Object& object = agent.GetObject();
        object.SetLayer(kWalkerLayer);
        auto* capsule = object.AddComponent<CapsuleCollider>();
        capsule->SetCapsule({0, 0.9f, 0}, 0.4f, 1.8f);
        capsule->SetFriction("Walker");
        Body* body = object.AddComponent<Body>();
        body->FreezeRotation(true, true, true);
        return body;
    }
    // Takes the direction from the plan and sets the speed to 1.8 metres a second. Without a wish
    // to move, Normalized gives zero and the walker stands still. A body keeps its own vertical
    // speed; overwriting it would cancel what gravity has added.
    static void Lead(NavAgent& agent, Body* body) {
        const Vec3 velocity = Normalized(agent.DesiredVelocity()) * 1.8f;
        if (!body) return agent.SetVelocity(velocity);
        body->SetVelocity({velocity.x, body->Velocity().y, velocity.z});
    }
    // Sends many across a field full of blocks and counts how often one of them gets no farther.
    static int CountHanging(size_t count, bool withBodies) {
        Random::Seed(3);
        const auto draw = [] { return Random::Range(-55.0f, 55.0f); };
        PutGround(60);
        for (int i = 0; i < 60; ++i) {
            const Vec3 size(Random::Range(0.5f, 5.0f), 8, Random::Range(0.5f, 5.0f));
            Put({draw(), 0, draw()}, kGroundLayer)->AddComponent<BoxCollider>()->SetBox(Vec3(0), size);
        }
        BuildMesh();
        Navigation::SetSearchSteps(100000);
        struct Walker {
            NavAgent* m_pAgent;
            Body* m_pBody;
            Vec3 m_vTarget, m_vLast;
        };
        std::vector<Walker> walkers;
        while (walkers.size() < count) {
            Vec3 from, to;
            // A drawn point may have no mesh within 5 metres. Both ends are then drawn anew, and
            // the loop goes on until there are enough walkers.
            if (!Navigation::NearestPoint({draw(), 0, draw()}, 5, from)) continue;
            if (!Navigation::NearestPoint({draw(), 0, draw()}, 5, to)) continue;
            NavAgent* agent = PutAgent(from);
            agent->SetRadius(0.01f);  // they do not mind each other
            agent->SetDestination(to);
            walkers.push_back({agent, withBodies ? GiveBody(*agent) : nullptr, to, from});
        }
        int hanging = 0;
        // 960 frames are 16 seconds, checked every 2. A free walker gets 3.6 metres in that time,
        // so less than 0.3 counts as hanging, unless the target is within 2 metres. One who stays
        // stuck is counted at each check, so the result can exceed the number of walkers.
        for (int frame = 1; frame <= 960; ++frame) {
            for (const Walker& walker : walkers) Lead(*walker.m_pAgent, walker.m_pBody);
            World::RunFrame(0);
            if (frame % 120 != 0) continue;
            for (Walker& walker : walkers) {
                const Vec3 now = walker.m_pAgent->GetTransform().Position();
                hanging += glm::distance(now, walker.m_vLast) < 0.3f && glm::distance(now, walker.m_vTarget) > 2;
                walker.m_vLast = now;
            }
        }
        return hanging;
    }
};

TEST_F(NavigationTest, EveryHouseCanBeEntered) {
    PutGround(100, [](float, float) { return 0.0f; });
    std::vector<Vec3> houses;
    for (int i = 0; i < 100; ++i) {
        // The houses stand 18 metres apart, from -81.3 to 80.7 in x. The crooked offsets and the
        // 7.3 degrees more for each next house vary how the doors lie to the cells of the mesh,
        // which may close a narrow gap at one angle and not at another.
        houses.emplace_back((i % 10) * 18 - 81.3f, 0, static_cast<float>(i / 10) * 18 - 80.7f);
        PutHouse(houses.back(), static_cast<float>(i) * 7.3f);
    }
    BuildMesh();
    NavPath path;
    for (size_t i = 0; i < houses.size(); ++i) {
        // FindPath also succeeds when it gets only part of the way, so whether the end is reached
        // has to be asked separately.
        ASSERT_TRUE(Navigation::FindPath({0, 0, 0}, houses[i], path));
        EXPECT_TRUE(path.m_bReachesEnd) << "house " << i;
        EXPECT_LT(glm::distance(path.m_vCorners.back(), houses[i]), 0.5f);
    }
    // The ground inside a wall is no place to stand.
    Vec3 nearest;
    // The point lies in the middle of a wall 0.2 thick, whose faces are 0.1 away. More than 0.15
    // means that the mesh keeps clear of the faces, too.
    ASSERT_TRUE(Navigation::NearestPoint(houses[0] + Vec3(2.5f, 0, 0), 30, nearest));
    EXPECT_GT(std::abs(nearest.x - houses[0].x - 2.5f), 0.15f);
    // With a reach of 30 nothing is found from a height of 200. Without a reach distance does not
    // matter: from x = 500 the edge of the land at 100 is found.
    EXPECT_FALSE(Navigation::NearestPoint({0, 200, 0}, 30, nearest));
    EXPECT_TRUE(Navigation::NearestPoint({0, 200, 0}, nearest));
    EXPECT_TRUE(Navigation::NearestPoint({500, 0, 0}, nearest));
    EXPECT_NEAR(nearest.x, 100, 1);
}

TEST_F(NavigationTest, AgentsWalkToWhereTheyAreSent) {
    PutGround(60);
    PutHouse({0, 0, 0}, 0);
    BuildMesh();
    NavAgent* agent = PutAgent({-20, HillHeight(-20, 5), 5});
    agent->SetBaseOffset(-0.07f);
    agent->SetSpeed(4);
    EXPECT_TRUE(agent->IsOnMesh());
    EXPECT_FALSE(agent->HasPath());
    EXPECT_TRUE(agent->SetDestination({20, 0, 5}));
    // The destination is accepted at once, but the path comes with a later frame and counts as
    // pending until then.
    EXPECT_TRUE(agent->IsPathPending());
    Run(0.1f);
    EXPECT_TRUE(agent->HasPath());
    EXPECT_FALSE(agent->IsPathPending());
    EXPECT_NEAR(glm::length(agent->DesiredVelocity()), 4, 0.01f);
    for (int i = 0; i < 300; ++i) {
        World::RunFrame(0);
        const Vec3 at = agent->GetTransform().Position();
        EXPECT_NEAR(at.y, HillHeight(at.x, at.z), 0.06f);  // feet on the ground, not on the mesh
    }
    EXPECT_GT(Angle(agent->GetTransform().Forward(), {1, 0, 0}), -1);
    EXPECT_LT(Angle(agent->GetTransform().Forward(), {1, 0, 0}), 40);
    Run(8);
    EXPECT_NEAR(agent->GetTransform().Position().x, 20, 0.2f);
    EXPECT_TRUE(agent->HasPath());
    EXPECT_EQ(agent->DesiredVelocity(), Vec3(0));

    agent->SetDestination({-20, 0, 5});
    Run(1);
    // Stopping keeps the destination, so the agent goes on without a new order. Half a second at 4
    // metres a second would be 2 metres; asking for 1 leaves room for getting up to speed.
    agent->SetStopped(true);
    const Vec3 stopped = agent->GetTransform().Position();
    Run(1);
    EXPECT_LT(glm::distance(agent->GetTransform().Position(), stopped), 0.1f);
    agent->SetStopped(false);
    Run(0.5f);
    EXPECT_LT(agent->GetTransform().Position().x, stopped.x - 1);
}

// The coarse mesh of a large land cuts through its hills.
TEST_F(NavigationTest, NobodySinksIntoAHill) {
    const auto hills = [](float x, float z) { return 3.9f * std::sin(x * 0.14f) * std::cos(z * 0.2f); };
    PutGround(100, hills);
    SceneFiles::Build(Value::Parse("{name: Ways, NavMesh: {Cell: 0.4}}", "test.yaml"), nullptr, false);
    NavMesh* mesh = World::FindAll<NavMesh>().front();
    mesh->SetLayers(OnLayer(kGroundLayer));
    mesh->Build();
    // One number runs over 190 by 190 points a metre apart, from -95 to 94 in both directions. The
    // ground is measured at the place found, not at the point asked for, as the nearest point may
    // lie to the side, where the hill has another height.
    for (int i = 0; i < 190 * 190; ++i) {
        const auto x = static_cast<float>(i % 190 - 95), z = static_cast<float>(i / 190 - 95);
        Vec3 place;
        ASSERT_TRUE(Navigation::NearestPoint({x, hills(x, z), z}, place));
        EXPECT_GT(place.y, hills(place.x, place.z) - 0.3f) << x << " " << z;
    }
}

// Whoever runs around a wall and comes back is met where he is, not followed around it.
TEST_F(NavigationTest, MovingTargetsAreMetOnTheShortestWay) {
    PutGround(40, [](float, float) { return 0.0f; });
    Put({0, 1, 0}, kGroundLayer)->AddComponent<BoxCollider>()->SetBox(Vec3(0), {1, 4, 20});
    BuildMesh();
    NavAgent* agent = PutAgent({-9, 0, 0});
    agent->SetSpeed(0.01f);
    // The wall reaches from z = -10 to 10. The target goes round both its ends and comes back to
    // the agent's side, so the straight way is open again. At 0.01 metres a second the agent
    // practically stays where it is, and its next corner must be the target itself.
    const Vec3 round[] = {{-4, 0, 4}, {-4, 0, 14}, {4, 0, 14}, {4, 0, -14}, {-4, 0, -14}, {-4, 0, -4}};
    Vec3 target = round[0];
    for (const Vec3& corner : round) {
        // The comparison is exact, so MoveTowards has to land on the corner itself with its last
        // step.
        while (target != corner) {
            target = MoveTowards(target, corner, 0.5f);
            agent->SetDestination(target);
            World::RunFrame(0);
        }
    }
    Run(0.2f);
    EXPECT_LT(glm::distance(agent->NextCorner(), target), 0.2f);
}

// The game drives: the mesh only keeps the agent from leaving it.
TEST_F(NavigationTest, AgentsSlideAlongWallsByTheVelocityTheyAreGiven) {
    PutGround(40, [](float, float) { return 0.0f; });
    Put({0, 1, 0}, kGroundLayer)->AddComponent<BoxCollider>()->SetBox(Vec3(0), {1, 4, 30});
    Put({-8, 1, -10}, kGroundLayer)->AddComponent<BoxCollider>()->SetBox(Vec3(0), {1, 4, 1});
    BuildMesh();
    NavAgent* agent = PutAgent({-5, 0, 0});
    NavAgent* other = PutAgent({-11, 0, -10});  // right against something narrow, which he goes round
    // In 4 seconds the agent wants 12 metres along x and 4 along z. The wall's face at -0.5 ends
    // the first, but the 4 metres along it must still be made. The other has a block 1 metre wide
    // ahead, and with the second argument true he gets past it instead of stopping.
    for (int i = 0; i < 240; ++i) {
        agent->SetVelocity({3, 0, 1});
        other->SetVelocity({3, 0, 0}, true);
        World::RunFrame(0);
    }
    EXPECT_GT(other->GetTransform().Position().x, -2);
    EXPECT_NEAR(agent->GetTransform().Position().x, -0.7f, 0.25f);
    EXPECT_NEAR(agent->GetTransform().Position().z, 4, 0.2f);
    agent->SetDestination({5, 0, 0});  // the way round, with the game's speed in the planned direction
    for (int i = 0; i < 900; ++i) {
        agent->SetVelocity(Normalized(agent->DesiredVelocity()) * 3.0f);
        World::RunFrame(0);
    }
    EXPECT_NEAR(agent->GetTransform().Position().x, 5, 0.2f);
}

TEST_F(NavigationTest, NobodyHangsAtACorner) {
    EXPECT_EQ(CountHanging(1500, false), 0);
}

TEST_F(NavigationTest, NobodyHangsAtACornerWithHisBody) {
    // Walkers pass through one another here, so that they cannot hold each other up. This is set
    // for the whole layer, not for these bodies, and so is put back at the end.
    Physics::SetTouching(OnLayer(kWalkerLayer), OnLayer(kWalkerLayer), false);
    EXPECT_EQ(CountHanging(300, true), 0);
    Physics::SetTouching(OnLayer(kWalkerLayer), OnLayer(kWalkerLayer), true);
}

TEST_F(NavigationTest, BodiesPassNarrowDoors) {
    PutGround(60, [](float, float) { return 0.0f; });
    std::vector<Vec3> houses;
    for (int i = 0; i < 25; ++i) {
        houses.emplace_back((i % 5) * 18 - 40.3f, 0, static_cast<float>(i / 5) * 18 - 40.7f);
        PutHouse(houses.back(), static_cast<float>(i) * 29.3f);
    }
    BuildMesh();
    // Each house gets two walkers: even numbers start inside and go out, odd ones go in. A capsule
    // 0.8 wide has 0.1 of room on either side of the door. The walker is removed afterwards so
    // that the next one finds the door free.
    for (size_t i = 0; i < 50; ++i) {
        const Vec3 inside = houses[i / 2], outside = inside + Vec3(-6, 0, 6);
        const bool goesOut = i % 2 == 0;
        NavAgent* agent = PutAgent(goesOut ? inside : outside);
        Body* body = GiveBody(*agent);
        agent->SetDestination(goesOut ? outside : inside);
        for (int frame = 0; frame < 900; ++frame) {
            Lead(*agent, body);
            World::RunFrame(0);
        }
        EXPECT_LT(glm::distance(agent->GetTransform().Position(), agent->Destination()), 1) << "house " << i / 2;
        World::Remove(&agent->GetObject());
    }
}

TEST_F(NavigationTest, NobodyIsKeptWhereNoWayLeads) {
    PutGround(40, [](float, float) { return 0.0f; });
    const auto rise = [](const Vec3& place, float width) {
        Put(place, kGroundLayer)->AddComponent<BoxCollider>()->SetBox(Vec3(0), {width, 2, width});
    };
    // The tops lie at a height of 2, with no way up. Such islands are left out of the mesh, small
    // or large, so from above the nearest point is on the ground beside them.
    rise({5, 1, 0}, 2.6f);
    rise({-15, 1, 0}, 8);
    BuildMesh();
    Vec3 nearest;
    for (const float x : {5.0f, -15.0f}) {
        ASSERT_TRUE(Navigation::NearestPoint({x, 2, 0}, 8, nearest));
        EXPECT_LT(nearest.y, 0.5f);
    }
    rise({20, 1, 0}, 8);  // who stands on what was built since then can go about there
    Settle();
    ASSERT_TRUE(Navigation::NearestPoint({20, 2, 0}, 8, nearest));
    EXPECT_NEAR(nearest.y, 2, 0.2f);
}

TEST_F(NavigationTest, WhoRunsAgainstTheEndOfTheLandStaysOnTopOfIt) {
    PutGround(40, [](float x, float) { return 4 * std::cos(x * 0.15f); });
    BuildMesh();
    // The edge at z = 40 is reached after 2.5 seconds. He then presses against it for the rest of
    // the 10 seconds while x goes on over the hills, where a wrong height would show.
    NavAgent* agent = PutAgent({-20, -4, 35});
    for (int i = 0; i < 600; ++i) {
        agent->SetVelocity({3, 0, 2});
        World::RunFrame(0);
        const Vec3& place = agent->GetTransform().Position();
        ASSERT_NEAR(place.y, 4 * std::cos(place.x * 0.15f), 0.5f) << place.x << ' ' << place.z;
    }
    EXPECT_GT(agent->GetTransform().Position().x, 5);
}

TEST_F(NavigationTest, ABeastAtACornerDoesNotBarTheWay) {
    PutGround(40, [](float, float) { return 0.0f; });
    Object* rock = Put(Vec3(0), kGroundLayer);
    rock->AddComponent<BoxCollider>()->SetBox(Vec3(0), {8, 8, 8});
    rock->GetTransform().SetEuler({0, 45, 0});
    BuildMesh();
    for (int i = 0; i < 63; ++i) {
        // Turned by 45 degrees, the rock has a corner at x = 5.66, around which the shorter way
        // leads. Seven columns and nine rows put the beast near it, at x from 5.4 to 7.2 and z
        // from -1 to 1, and the agent passes each place in both directions.
        const Vec3 place(5.4f + static_cast<float>(i / 9) * 0.3f, 0, static_cast<float>(i % 9) * 0.25f - 1);
        NavAgent* beast = PutAgent(place);
        beast->SetRadius(1);
        beast->SetMovesObject(false);
        for (const float side : {1.0f, -1.0f}) {
            NavAgent* agent = PutAgent({2, 0, -6 * side});
            agent->SetDestination({2, 0, 6 * side});
            for (int frame = 0; frame < 900; ++frame) World::RunFrame(0);
            EXPECT_NEAR(agent->GetTransform().Position().z, 6 * side, 0.3f) << "beast at " << place.x << ' ' << place.z;
            World::Remove(&agent->GetObject());
        }
        World::Remove(&beast->GetObject());
    }
}

TEST_F(NavigationTest, AgentsFollowTheBodyThatMovesThem) {
    PutGround(40, [](float, float) { return 0.0f; });
    BuildMesh();
    NavAgent* agent = PutAgent({0, 0, 0});
    agent->SetMovesObject(false);
    agent->SetDestination({20, 0, 0});
    // 60 steps of 0.05 along z make 3 metres. The path still leads to z = 0, so the plan has to
    // point back by a negative z.
    for (int i = 0; i < 60; ++i) {
        agent->GetTransform().SetPosition(agent->GetTransform().Position() + Vec3(0, 0, 0.05f));
        agent->SetNextPosition(agent->GetTransform().Position());
        World::RunFrame(0);
    }
    EXPECT_NEAR(agent->GetTransform().Position().x, 0, 1e-3f);  // it plans, but does not move
    EXPECT_NEAR(agent->GetTransform().Position().z, 3, 1e-3f);
    EXPECT_NEAR(agent->NextPosition().z, 3, 0.1f);
    EXPECT_GT(agent->DesiredVelocity().x, 3);
    EXPECT_LT(agent->DesiredVelocity().z, 0);
    // This is no step of walking: the agent has to be taken to the new place and keep its
    // destination, which now lies toward positive z.
    agent->GetTransform().SetPosition({-10, 0, -10});  // thrown far away
    Run(0.1f);
    EXPECT_NEAR(agent->NextPosition().x, -10, 0.1f);
    EXPECT_TRUE(agent->HasPath());
    EXPECT_GT(agent->DesiredVelocity().z, 0);

    // Placing the object moves the agent in the other mode, too.
    agent->SetMovesObject(true);
    agent->ClearPath();
    agent->GetTransform().SetPosition({10, 0, 10});
    Run(0.1f);
    EXPECT_NEAR(agent->GetTransform().Position().x, 10, 0.05f);
    EXPECT_NEAR(agent->NextPosition().z, 10, 0.05f);
    // The mesh ends far from x = 300, so the warp fails and leaves the agent off the mesh, where
    // it refuses destinations. A warp onto the mesh makes up for it.
    EXPECT_FALSE(agent->Warp({300, 0, 0}));
    EXPECT_FALSE(agent->IsOnMesh());
    EXPECT_FALSE(agent->SetDestination({0, 0, 0}));
    EXPECT_TRUE(agent->Warp({5, 0, 5}));
    EXPECT_EQ(agent->GetTransform().Position(), Vec3(5, 0, 5));
}

TEST_F(NavigationTest, BuildingsBarTheWayWhileTheyStand) {
    PutGround(30, [](float, float) { return 0.0f; });
    BuildMesh();
    NavPath path;
    const auto length = [&path] {
        EXPECT_TRUE(Navigation::FindPath({-8, 0, 0}, {8, 0, 0}, path));
        return path.Length();
    };
    EXPECT_NEAR(length(), 16, 0.1f);
    NavAgent* agent = PutAgent({-8, 0, 0});
    agent->SetDestination({8, 0, 0});
    Run(0.5f);
    // The wall reaches from -10 to 10 in z, so the way around one end is about 2 * sqrt(8 * 8 + 10
    // * 10) = 25.6 metres. The agent set out before it stood and must change its path.
    Collider* wall = PutBox({0, 1, 0}, {1, 4, 20}, kGroundLayer);
    World::RunFrame(0);
    Settle();
    EXPECT_GT(length(), 24);
    Run(10);
    EXPECT_NEAR(agent->GetTransform().Position().x, 8, 0.3f);  // it went round
    wall->GetObject().SetActive(false);
    World::RunFrame(0);
    Settle();
    EXPECT_NEAR(length(), 16, 0.1f);

    // Other layers, triggers and bodies do not count; a box that only bars the way does.
    PutBox({0, 1, 0}, {1, 4, 20}, kItemLayer);
    PutBox({0, 1, 0}, {1, 4, 20}, kGroundLayer)->SetTrigger(true);
    PutBox({0, 1, 0}, {1, 4, 20}, kGroundLayer)->GetObject().AddComponent<Body>()->SetKinematic(true);
    Object* fence = Put({0, 1, 0});
    auto* obstacle = fence->AddComponent<NavObstacle>();
    obstacle->SetBox(Vec3(0), {1, 4, 20});
    World::RunFrame(0);
    Settle();
    EXPECT_GT(length(), 24);
    // The fence goes beyond the land, which ends at z = 30. The other three boxes still stand in
    // the middle, so the straight way also shows that they do not count.
    fence->GetTransform().SetPosition({0, 1, 40});
    World::RunFrame(0);
    Settle();
    EXPECT_NEAR(length(), 16, 0.1f);
}

TEST_F(NavigationTest, LinksLeadOverGaps) {
    // Two platforms with three metres between them.
    PutBox({-10, -1, 0}, {17, 2, 10}, kGroundLayer);
    PutBox({10, -1, 0}, {17, 2, 10}, kGroundLayer);
    // The platforms end at x = -1.5 and 1.5, so both ends of the link lie half a metre in from the
    // edge.
    Put({0, 0, 0})->AddComponent<NavLink>()->Set({-2, 0, 0}, {2, 0, 0}, 29);
    BuildMesh();
    NavPath path;
    ASSERT_TRUE(Navigation::FindPath({-10, 0, 2}, {10, 0, 2}, path));
    EXPECT_FALSE(path.m_bReachesEnd);  // on foot

    NavAgent* rider = PutAgent({-10, 0, 4});
    rider->SetTakesLinks(false);
    rider->SetDestination({10, 0, 4});
    for (int i = 0; i < 600; ++i) World::RunFrame(0);
    EXPECT_LT(rider->GetTransform().Position().x, -1);

    // The first agent crosses the link by itself. With the second, CompleteLink ends the link for
    // the agent, and the test moves the object 50 * 0.1 = 5 metres, from about -2 to 3, and
    // reports each place. Giving the movement back lets the agent walk on from the far platform.
    for (const bool jumps : {false, true}) {
        NavAgent* agent = PutAgent({-10, 0, 0});
        agent->SetSpeed(3);
        agent->SetDestination({10, 0, 0});
        bool wasOnLink = false;
        for (int i = 0; i < 600; ++i) {
            World::RunFrame(0);
            if (!agent->IsOnLink()) continue;
            wasOnLink = true;
            EXPECT_EQ(agent->LinkArea(), 29);
            EXPECT_NEAR(agent->LinkStart().x, -2, 0.3f);
            EXPECT_NEAR(agent->LinkEnd().x, 2, 0.3f);
            EXPECT_GT(agent->DesiredVelocity().x, 2.9f);
            if (!jumps) continue;
            // The game takes over: the body flies, the agent is told where it is.
            agent->CompleteLink();
            agent->SetMovesObject(false);
            for (int frame = 0; frame < 50; ++frame) {
                agent->GetTransform().SetPosition(agent->GetTransform().Position() + Vec3(0.1f, 0, 0));
                agent->SetNextPosition(agent->GetTransform().Position());
                World::RunFrame(0);
                EXPECT_FALSE(agent->IsOnLink());
            }
            agent->SetMovesObject(true);
        }
        EXPECT_TRUE(wasOnLink);
        EXPECT_NEAR(agent->GetTransform().Position().x, 10, 0.3f);
        World::RemoveNow(&agent->GetObject());
    }
}

TEST_F(NavigationTest, CrowdsDoNotStandInEachOther) {
    PutGround(30, [](float, float) { return 0.0f; });
    BuildMesh();
    std::vector<NavAgent*> agents;
    // The starts lie one radian apart on a circle of radius 9, so no two coincide. The common
    // destination then forces the agents to share the space around it.
    for (int i = 0; i < 12; ++i) {
        agents.push_back(PutAgent({std::cos(static_cast<float>(i)) * 9, 0, std::sin(static_cast<float>(i)) * 9}));
        agents.back()->SetDestination({0, 0, 0});
        agents.back()->SetStoppingDistance(1.5f);
    }
    Run(10);
    for (size_t i = 0; i < agents.size(); ++i) {
        for (size_t k = 0; k < i; ++k) {
            EXPECT_GT(glm::distance(agents[i]->GetTransform().Position(), agents[k]->GetTransform().Position()), 0.45f);
        }
    }
}

TEST_F(NavigationTest, MeshIsKeptInAFile) {
    const std::string folder = testing::TempDir() + "brakken-mesh";
    std::filesystem::remove_all(folder);
    Navigation::SetCacheFolder(folder);
    const auto files = [&folder] {
        std::vector<std::filesystem::path> result;
        std::error_code error;
        // With an error code, a folder that does not exist yet gives no entries instead of an
        // exception.
        for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
            if (entry.path().extension() == ".mesh") result.push_back(entry.path());
        }
        return result;
    };
    // A file may appear some time after Build has returned, so this looks every 10 milliseconds
    // for up to 5 seconds. An ASSERT in a lambda leaves the lambda, not the test.
    const auto waitForFiles = [&](size_t count) {
        for (int i = 0; i < 500 && files().size() < count; ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        ASSERT_EQ(files().size(), count);
    };
    PutGround(40);
    PutHouse({5, 0, 5}, 30);
    const NavAgent* agent = PutAgent({-30, HillHeight(-30, -30), -30});
    NavMesh* mesh = BuildMesh();
    waitForFiles(1);
    NavPath built, read;
    ASSERT_TRUE(Navigation::FindPath({-30, 0, -30}, {5, 0, 5}, built));
    // Nothing has changed, so the file serves. The corners are compared exactly, as the mesh read
    // must equal the one built.
    mesh->Build();
    ASSERT_TRUE(Navigation::FindPath({-30, 0, -30}, {5, 0, 5}, read));
    EXPECT_EQ(built.m_vCorners, read.m_vCorners);
    Run(0.1f);
    EXPECT_TRUE(agent->IsOnMesh()) << "who stood there before the ground was read";
    Navigation::ReadAhead(World::ActiveScene().Name());
    mesh->Build();
    ASSERT_TRUE(Navigation::FindPath({-30, 0, -30}, {5, 0, 5}, read));
    EXPECT_EQ(built.m_vCorners, read.m_vCorners);
    EXPECT_EQ(files().size(), 1u);

    // A damaged file is not believed.
    std::filesystem::resize_file(files()[0], std::filesystem::file_size(files()[0]) / 2);
    mesh->Build();
    ASSERT_TRUE(Navigation::FindPath({-30, 0, -30}, {5, 0, 5}, read));
    EXPECT_EQ(built.m_vCorners, read.m_vCorners);

    // A new house changes the ground, so this mesh goes into a file of its own beside the first.
    PutHouse({-15, 0, 5}, 30);
    mesh->Build();
    waitForFiles(2);
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace brakken
