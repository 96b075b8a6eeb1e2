/*
 * Checks what rays, lines, sweeps and overlaps report, partly against distances worked out by hand
 * and partly by solving one question in two ways and comparing. Tests fill a world through the
 * shared fixture's Put and PutBox and leave the clearing to its TearDown. Queries often follow a
 * move with no frame between, so a collider has to be found where its transform stands now. The
 * random tests seed the generator first, so that a failure can be repeated, and count their hits,
 * so that they cannot pass by missing everything.
 */
#include "engine/platform/Parallel.h"
#include "engine/scene/Random.h"
#include "tests/engine/PhysicsWorld.h"

#include <array>
#include <cmath>

namespace brakken {
namespace {

class PhysicsQuery : public PhysicsTest {};

// Bit 0 of i picks the side in x, bit 1 in y and bit 2 in z, so corner 5 is (half, -half, half).
// The triples are wound so that the cross product of b - a and c - a points into the cube: 0, 1, 3
// at z = -half gives +z. Meshes are hit from one side only, so a triple turned round would open a
// hole.
std::shared_ptr<const TriangleMesh> MakeCube(float half) {
    std::vector<Vec3> points;
    for (int i = 0; i < 8; ++i) points.emplace_back(i & 1 ? half : -half, i & 2 ? half : -half, i & 4 ? half : -half);
    return std::make_shared<TriangleMesh>(points, std::vector<uint32_t>{0, 1, 3, 0, 3, 2, 5, 4, 6, 5, 6, 7,    // z
                                                                        4, 0, 2, 4, 2, 6, 1, 5, 7, 1, 7, 3,    // x
                                                                        4, 5, 1, 4, 1, 0, 2, 3, 7, 2, 7, 6});  // y
}

// Braces evaluate the draws from left to right, so x, y and z always take theirs in that order.
// The points fill a cube, not a ball, and may lie 1.73 * reach from the centre.
Vec3 RandomPoint(float reach) {
    return {Random::Range(-reach, reach), Random::Range(-reach, reach), Random::Range(-reach, reach)};
}

TEST_F(PhysicsQuery, TellsTheNearestThatCounts) {
    Collider* front = PutBox({0, 0, 5}, Vec3(1), kItemLayer);
    Collider* back = PutBox({0, 0, 10}, Vec3(1), kGroundLayer);
    front->SetTrigger(true);

    // The direction has length 3, yet the distance is in world units: a box of size 1 at z = 5
    // begins at 4.5. Triggers count unless the caller says otherwise.
    const RayHit hit = Physics::Raycast(Vec3(0), {0, 0, 3});
    EXPECT_EQ(hit.m_pCollider, front);
    EXPECT_FLOAT_EQ(hit.m_fDistance, 4.5f);
    EXPECT_EQ(hit.m_vNormal, Vec3(0, 0, -1));
    EXPECT_EQ(hit.m_vPoint, Vec3(0, 0, 4.5f));
    EXPECT_EQ(Physics::Raycast(Vec3(0), {0, 0, 3}, 20, kAllLayers, ETriggers::Ignore).m_pCollider, back);
    EXPECT_EQ(Physics::Raycast(Vec3(0), {0, 0, 3}, 20, OnLayer(kGroundLayer)).m_pCollider, back);
    // A reach of 4.4 ends short of the face at 4.5. A zero direction or a line without length is a
    // plain miss.
    EXPECT_FALSE(Physics::Raycast(Vec3(0), {0, 0, 3}, 4.4f));
    EXPECT_FALSE(Physics::Raycast(Vec3(0), Vec3(0)));
    EXPECT_FALSE(Physics::Linecast({0, 0, 4.4f}, {0, 0, 4.4f}));
    EXPECT_TRUE(Physics::Linecast({0, 0, 4.4f}, {0, 0, 4.6f}));

    // From inside, what is around does not count.
    EXPECT_EQ(Physics::Raycast({0, 0, 5}, {0, 0, 1}).m_pCollider, back);
    front->GetObject().SetActive(false);
    back->SetEnabled(false);
    EXPECT_FALSE(Physics::Raycast(Vec3(0), {0, 0, 1}));
}

TEST_F(PhysicsQuery, FindsWhatCodeHasJustMoved) {
    Object* parent = Put(Vec3(0));
    auto* sphere = Put(Vec3(0), 0, &parent->GetTransform())->AddComponent<SphereCollider>();
    // The ray starts 5 above the place and ends exactly on it. Its mask is built from the layer
    // the sphere has at the moment of the call, so the check after SetLayer asks on the new layer.
    const auto isAt = [&](const Vec3& place) {
        return Physics::Raycast(place + Vec3(0, 5, 0), {0, -1, 0}, 5, OnLayer(sphere->GetObject().Layer()))
                   .m_pCollider == sphere;
    };
    EXPECT_TRUE(isAt(Vec3(0)));
    parent->GetTransform().SetPosition({100, 0, 0});
    EXPECT_TRUE(isAt({100, 0, 0}));
    EXPECT_FALSE(isAt(Vec3(0)));
    sphere->GetTransform().SetLocalPosition({0, 0, 7});
    EXPECT_TRUE(isAt({100, 0, 7}));
    // The parent's scale acts on the child's offset as well as on its size: z becomes 7 * 3 = 21,
    // and a ray 1.2 beside the centre needs a radius of at least 1.2.
    parent->GetTransform().SetLocalScale(Vec3(3));
    EXPECT_TRUE(isAt({101.2f, 0, 21}));
    sphere->GetObject().SetLayer(kItemLayer);
    EXPECT_TRUE(isAt({100, 0, 21}));
    sphere->GetTransform().SetParent(nullptr);
    sphere->GetTransform().SetPosition({5, 5, 5});
    EXPECT_TRUE(isAt({5, 5, 5}));
}

// Rays are solved in closed form, sweeps step by step: a thin sweep has to find what a ray finds.
TEST_F(PhysicsQuery, RaysAndSweepsAgree) {
    Random::Seed(7);
    const auto cube = MakeCube(0.6f);
    std::vector<Collider*> colliders;
    for (int i = 0; i < 60; ++i) {
        Object* object = Put(RandomPoint(4));
        object->GetTransform().SetRotation(Random::Rotation());
        object->GetTransform().SetLocalScale({1.5f, 0.8f, 1});
        switch (i % 5) {
            case 0:
                object->AddComponent<SphereCollider>()->SetSphere({0.1f, 0, 0}, 0.4f);
                break;
            case 1:
                object->AddComponent<BoxCollider>()->SetBox({0, 0.2f, 0}, {0.5f, 1, 0.8f});
                break;
            case 2:
                object->AddComponent<CapsuleCollider>()->SetCapsule(Vec3(0), 0.2f, 1.4f, EAxis::X);
                break;
            case 3:
                object->AddComponent<MeshCollider>()->SetMesh(cube);
                break;
            default:
                object->AddComponent<MeshCollider>()->SetMesh(cube, true);
                break;
        }
    }
    int hits = 0;
    for (int i = 0; i < 3000; ++i) {
        // Starts lie 8.65 to 9.35 from the origin, while centres are at most 4 * 1.73 = 6.93 away
        // and no shape reaches 1.5 further. So nothing starts inside a collider, where the two
        // differ by rule: a ray ignores what is around it, a sweep reports it at distance 0.
        const Vec3 from = RandomPoint(1) * 0.2f + Normalized(RandomPoint(1)) * 9.0f, to = RandomPoint(4);
        const RayHit ray = Physics::Linecast(from, to);
        const RayHit sweep = Physics::SphereSweep(from, 1e-4f, to - from, glm::length(to - from));
        if (!ray && !sweep) continue;
        ++hits;
        // Grazing an edge is the one case in which they may differ.
        const RayHit wide = Physics::SphereSweep(from, 0.02f, to - from, glm::length(to - from));
        // The wider sweep covers the path of the other two, so it must hit whenever one of them
        // did, and no later than the ray but for rounding.
        ASSERT_TRUE(wide);
        if (ray.m_pCollider != sweep.m_pCollider) continue;
        EXPECT_NEAR(ray.m_fDistance, sweep.m_fDistance, 0.02f) << ray.m_pCollider->Type().m_sName;
        EXPECT_GE(ray.m_fDistance + 1e-3f, wide.m_fDistance);
    }
    EXPECT_GT(hits, 1000);
}

TEST_F(PhysicsQuery, MeshesHaveNoBack) {
    Put(Vec3(0))->AddComponent<MeshCollider>()->SetMesh(MakeCube(1));
    // x = 0.2 and z = 0.1 keep the ray off the diagonal x = z that the two top triangles share.
    // The rays that start within meet only the reverse of triangles and leave unhindered.
    EXPECT_NEAR(Physics::Raycast({0.2f, 5, 0.1f}, {0, -1, 0}).m_fDistance, 4, 1e-5f);
    EXPECT_FALSE(Physics::Raycast({0.2f, 0, 0.1f}, {0, -1, 0}));
    EXPECT_FALSE(Physics::Raycast({0.2f, 0, 0.1f}, {1, 0.2f, 0}));
}

TEST_F(PhysicsQuery, GroundIsTheSameAsItsTriangles) {
    const auto grid = HeightGrid::Make({-40, -40}, {80, 80}, 1.5f, [](float x, float z) {
        return 3 * std::sin(x * 0.2f) + 2 * std::cos(z * 0.31f) + std::sin(x * z * 0.02f);
    });
    std::vector<Triangle> triangles;
    grid->Collect(grid->Bounds(), triangles);
    std::vector<Vec3> points;
    std::vector<uint32_t> corners;
    for (const Triangle& t : triangles) {
        // Corners are not shared: triangle n gets points 3n to 3n + 2, so the mesh rests on
        // nothing but what Collect returned.
        for (const Vec3& point : {t.a, t.b, t.c}) {
            corners.push_back(static_cast<uint32_t>(points.size()));
            points.push_back(point);
        }
    }
    const TriangleMesh mesh(points, corners);
    Random::Seed(3);
    int hits = 0;
    for (int i = 0; i < 20000; ++i) {
        const Vec3 from(Random::Range(-45.0f, 45.0f), Random::Range(-2.0f, 12.0f), Random::Range(-45.0f, 45.0f));
        // One line in four falls straight down; the others are flattened to a fifth in y, so that
        // many run shallow across the slopes.
        const Vec3 along = i % 4 == 0 ? Vec3(0, -20, 0) : RandomPoint(60) * Vec3(1, 0.2f, 1);
        // Both are fractions of along, not lengths, and go in as 1, its far end. The check below
        // counts on a miss leaving them at 1: the smaller one then belongs to whichever side hit,
        // and the point there must lie within 0.02 of the ground's height.
        float onGrid = 1, onMesh = 1;
        Vec3 gridNormal(0), meshNormal(0);
        const bool hit = grid->Raycast(from, along, onGrid, gridNormal);
        const bool expected = mesh.Raycast(from, along, onMesh, meshNormal);
        if (hit != expected || std::abs(onGrid - onMesh) > 1e-3f) {
            // Only a line that runs along an edge, or starts in the ground, may be seen either way.
            EXPECT_LT(std::abs(from.y + along.y * std::min(onGrid, onMesh) -
                               grid->Height(from.x + along.x * std::min(onGrid, onMesh),
                                            from.z + along.z * std::min(onGrid, onMesh))),
                      0.02f);
            continue;
        }
        hits += hit;
        if (hit) {
            EXPECT_GT(glm::dot(gridNormal, meshNormal), 0.99f);
        }
    }
    EXPECT_GT(hits, 5000);
    // The arguments are 3.3 * 0.2, -7.7 * 0.31 and 3.3 * -7.7 * 0.02. The tolerance allows for
    // flat triangles standing in for the curve.
    EXPECT_NEAR(grid->Height(3.3f, -7.7f), 3 * std::sin(0.66f) + 2 * std::cos(-2.387f) + std::sin(-0.508f), 0.05f);
}

TEST_F(PhysicsQuery, SweepsReportWhatTheyTouchAtOnce) {
    Collider* wall = PutBox({0, 0, 3}, {4, 4, 0.2f});
    const Vec3 blade(0.02f, 0.5f, 0.02f);
    const Quat turned = FromEuler({20, 30, 40});
    // The wall fills z = 2.9 to 3.1 and the blade starts in it, so the sweep reports it at
    // distance 0, with or without a direction.
    EXPECT_EQ(Physics::BoxSweep({0, 0, 3}, blade, turned, Vec3(0), 0).m_pCollider, wall);
    EXPECT_EQ(Physics::BoxSweep({0, 0, 3}, blade, turned, {0, 0, 5}, 2).m_pCollider, wall);
    EXPECT_EQ(Physics::BoxSweep({0, 0, 3}, blade, turned, {0, 0, 5}, 2).m_fDistance, 0);
    // The blade's centre stops at z = 2, 0.9 before the wall, which its length of 0.5 cannot
    // bridge at any turn. With a zero direction the length of 7 moves nothing.
    EXPECT_FALSE(Physics::BoxSweep({0, 0, 1}, blade, turned, {0, 0, 5}, 1));
    EXPECT_FALSE(Physics::BoxSweep({0, 0, 1}, blade, turned, Vec3(0), 7));
    // The distance is the way of the centre, 2.9 - 0.5 = 2.4, while the point lies on the wall
    // itself.
    const RayHit hit = Physics::SphereSweep({0, 0, 0}, 0.5f, {0, 0, 9}, 5);
    EXPECT_NEAR(hit.m_fDistance, 2.4f, 1e-3f);
    EXPECT_NEAR(hit.m_vPoint.z, 2.9f, 1e-3f);
    EXPECT_NEAR(hit.m_vNormal.z, -1, 1e-3f);

    // Of several that are touched at the start, the one next to the middle.
    Collider* near = PutBox({0, 0, 3.3f}, {0.2f, 0.2f, 0.2f});
    // From the middle at z = 3.5 the wall is 0.4 away and the small box, which ends at 3.4, only
    // 0.1.
    EXPECT_EQ(Physics::SphereSweep({0, 0, 3.5f}, 1, {0, 0, 1}, 1).m_pCollider, near);
}

TEST_F(PhysicsQuery, SphereFindsTheNearestFirst) {
    std::vector<Collider*> boxes;
    for (int i = 0; i < 20; ++i) boxes.push_back(PutBox({static_cast<float>(20 - i), 0, 0}, Vec3(0.5f)));
    std::array<Collider*, 10> found{};
    // Twenty boxes are in reach but the array has room for ten, so the result is the number
    // written, and the far ones are left out. Box i stands at x = 20 - i, so boxes[19] at x = 1
    // comes first.
    ASSERT_EQ(Physics::OverlapSphere({0, 0, 0}, 100, found), 10u);
    for (size_t i = 0; i < 10; ++i) EXPECT_EQ(found[i], boxes[19 - i]);
    // The box at x = 3 begins at 2.75, just out of reach.
    EXPECT_EQ(Physics::OverlapSphere({0, 0, 0}, 2.7f, found), 2u);
    EXPECT_TRUE(boxes[0]->Contains({20.2f, 0.2f, 0}));
    EXPECT_FALSE(boxes[0]->Contains({20.3f, 0.2f, 0}));
}

TEST_F(PhysicsQuery, ThreadsFindWhatOneFinds) {
    Random::Seed(11);
    Put(Vec3(0), kGroundLayer)
        ->AddComponent<GroundCollider>()
        ->SetHeights(
            HeightGrid::Make({-50, -50}, {100, 100}, 1, [](float x, float z) { return std::sin(x) * std::cos(z); }));
    for (int i = 0; i < 500; ++i) PutBox(RandomPoint(45) * Vec3(1, 0.05f, 1), Vec3(1.5f))->SetTrigger(i % 3 == 0);
    std::vector<Probe> rays;
    for (int i = 0; i < 20000; ++i) rays.push_back({RandomPoint(50) * Vec3(1, 0.1f, 1), {0, -1, 0}, 4});
    std::vector<RayHit> hits(rays.size());
    SetThreadCount(4);
    // hits has one place for each ray, and hits[i] answers rays[i] whichever thread did the work.
    // Every third box is a trigger that both ways of asking must look through.
    Physics::RaycastAll(rays, hits, kAllLayers, ETriggers::Ignore);
    size_t met = 0;
    for (size_t i = 0; i < rays.size(); ++i) {
        const RayHit one = Physics::Raycast(rays[i].m_vOrigin, rays[i].m_vDirection, 4, kAllLayers, ETriggers::Ignore);
        // Distances are compared exactly, without a tolerance: sharing out the work must not
        // change a single bit.
        ASSERT_EQ(one.m_pCollider, hits[i].m_pCollider);
        ASSERT_EQ(one.m_fDistance, hits[i].m_fDistance);
        met += one.m_pCollider != nullptr;
    }
    EXPECT_GT(met, 5000u);
}

// A character's limbs are tested behind one box; where that box begins does not matter.
TEST_F(PhysicsQuery, PartsAreHitWhereTheyArePosed) {
    Object* model = Put({10, 0, 0}, kWalkerLayer);
    model->AddComponent<BodyColliders>();
    std::vector<SphereCollider*> parts;
    for (const float x : {-1.0f, 0.0f, 1.0f}) {
        Object* bone = Put({10 + x, 1, 0}, kLimbLayer, &model->GetTransform());
        parts.push_back(bone->AddComponent<SphereCollider>());
        parts.back()->SetSphere(Vec3(0), 0.2f);
    }
    const auto hitAt = [](float x, float z = 0) { return Physics::Raycast({x, 3, z}, {0, -1, 0}).m_pCollider; };
    EXPECT_EQ(hitAt(9), parts[0]);
    // 9.5 lies between two spheres of radius 0.2 but within the box around them all, so entering
    // that box alone is no hit.
    EXPECT_EQ(hitAt(9.5f), nullptr);
    EXPECT_EQ(Physics::Raycast({9.5f, 1, 0}, {1, 0, 0}).m_pCollider, parts[1]);  // from inside the common box

    model->GetTransform().SetPosition({50, 0, 0});
    // The turn takes the first limb from (-1, 1, 0) to z = 1 and the third to z = -1.
    model->GetTransform().SetEuler({0, 90, 0});
    EXPECT_EQ(hitAt(50, 1), parts[0]);
    // This puts the third limb at y = 2, right above the first, so a ray from y = 3 meets it
    // before the other. Its old place at z = -1 must then be empty, and switching it off uncovers
    // the first limb again.
    parts[2]->GetTransform().SetLocalPosition({-1, 2, 0});  // an animation raises an arm
    World::RunFrame(0);
    EXPECT_EQ(hitAt(50, 1), parts[2]);
    EXPECT_EQ(hitAt(50, -1), nullptr);
    parts[2]->GetObject().SetActive(false);
    EXPECT_EQ(hitAt(50, 1), parts[0]);
    World::RemoveNow(model);
    EXPECT_EQ(hitAt(50, 1), nullptr);
}

// A raised shield is hit where the arm holds it, and where it falls once it is let go.
TEST_F(PhysicsQuery, WhatIsCarriedFollowsTheArm) {
    Object* model = Put({0, 0, 0}, kWalkerLayer);
    model->AddComponent<BodyColliders>();
    Object* arm = Put({0, 1, 1}, 0, &model->GetTransform());
    Object* shield = Put({0, 1, 1}, kItemLayer, &arm->GetTransform());
    auto* box = shield->AddComponent<BoxCollider>();
    box->SetBox(Vec3(0), Vec3(0.4f));
    shield->AddComponent<Body>()->SetKinematic(true);
    const auto isHitAt = [box](float x) { return Physics::Raycast({x, 3, 1}, {0, -1, 0}).m_pCollider == box; };
    EXPECT_TRUE(isHitAt(0));
    box->SetTrigger(true);
    // Only the arm is moved. The shield was put at the arm's own position, so its local offset is
    // zero and it has to arrive at x = 2 through its parent.
    arm->GetTransform().SetLocalPosition({2, 1, 1});
    World::RunFrame(0);
    EXPECT_TRUE(isHitAt(2));
    EXPECT_FALSE(isHitAt(0));

    box->SetTrigger(false);
    // Without a parent the shield no longer depends on the model, and it is looked for at its new
    // place with no frame run in between.
    shield->GetTransform().SetParent(nullptr);
    shield->GetTransform().SetPosition({5, 1, 1});
    EXPECT_TRUE(isHitAt(5));
}

}  // namespace
}  // namespace brakken
