/*
 * Tests what a picture is made of without drawing it: the camera's projection, virtual cameras
 * that steer the real one, meshes sketched in code, and the batches listed for a frame. The tests
 * of batches put renderers into the world, then call Begin with the eye and the region seen,
 * CollectAll and Sort, in that order, before they read Batches. OpacityOf and Hides need only
 * Begin and the subject's place. World and Time are shared state, so the fixture clears them after
 * each of its tests.
 */
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/LandRenderer.h"
#include "engine/render/ScatterRenderer.h"
#include "engine/render/Sketch.h"
#include "engine/render/VirtualCamera.h"
#include "engine/scene/World.h"

#include <algorithm>

#include <gtest/gtest.h>

using namespace brakken;

namespace {

class RenderTest : public testing::Test {
protected:
    void SetUp() override { Time::UseFixedFrames(); }
    void TearDown() override {
        // Undoes the Hold of a test that stopped time with the fixture as its key, so that the
        // next test does not start with time standing still.
        Time::Release(this);
        World::UnloadAll();
    }
};

TEST_F(RenderTest, CameraProjectsAndCastsBack) {
    Camera& camera = *World::Create("Camera")->AddComponent<Camera>();
    camera.GetTransform().SetPose({2, 3, -4}, FromEuler({20, 35, 0}));
    const Transform& place = camera.GetTransform();
    const auto at = [&](float right, float up, float ahead) { return place.ToWorld({right, up, ahead}); };

    // The middle of the view is (0.5, 0.5), and z is the distance ahead in world units, not a
    // depth between 0 and 1.
    const Vec3 middle = camera.WorldToViewport(at(0, 0, 10));
    EXPECT_NEAR(middle.x, 0.5f, 1e-4f);
    EXPECT_NEAR(middle.y, 0.5f, 1e-4f);
    EXPECT_NEAR(middle.z, 10, 1e-3f);
    const Vec3 upperRight = camera.WorldToViewport(at(2, 1, 10));
    EXPECT_GT(upperRight.x, 0.5f);
    EXPECT_GT(upperRight.y, 0.5f);
    // Behind the camera both come mirrored.
    const Vec3 behind = camera.WorldToViewport(at(2, 1, -10));
    // A negative z is what tells a point behind from one ahead, as the mirrored x and y may still
    // lie within the picture.
    EXPECT_LT(behind.z, 0);
    EXPECT_LT(behind.x, 0.5f);
    EXPECT_LT(behind.y, 0.5f);

    const ViewRay ray = camera.ViewportRay({upperRight.x, upperRight.y});
    EXPECT_LT(Angle(ray.m_vDirection, at(2, 1, 10) - place.Position()), 0.05f);
}

TEST_F(RenderTest, BrainGlidesToTheLatestVirtualCamera) {
    Object& real = *World::Create("Camera");
    Camera& camera = *real.AddComponent<Camera>();
    CameraBrain& brain = *real.AddComponent<CameraBrain>();
    const auto put = [](const Vec3& position, float fieldOfView) {
        VirtualCamera& made = *World::Create("Virtual")->AddComponent<VirtualCamera>();
        made.GetTransform().SetPosition(position);
        made.m_fFieldOfView = fieldOfView;
        return &made;
    };
    const VirtualCamera* normal = put({0, 0, 0}, 50);
    brain.Step(0.02f);
    EXPECT_EQ(camera.m_fFieldOfView, 50);  // the first one is taken at once

    VirtualCamera* aim = put({10, 0, 0}, 25);
    // Half the blend time gives half the way, 5 of 10. The next step is longer than what is left
    // of the blend and must end on the target, not beyond it.
    brain.Step(brain.m_fBlendTime / 2);
    EXPECT_NEAR(real.GetTransform().Position().x, 5, 0.01f);
    brain.Step(brain.m_fBlendTime);
    EXPECT_NEAR(real.GetTransform().Position().x, 10, 1e-4f);
    EXPECT_EQ(camera.m_fFieldOfView, 25);

    aim->GetObject().SetActive(false);
    EXPECT_EQ(VirtualCamera::Live(), normal);
    // While game time stands still the camera stays where somebody put it.
    real.GetTransform().SetPosition({0, 50, 0});
    Time::Hold(this);
    // Without the hold this would pull the camera from y 50 toward the live one at y 0.
    StepCameraBrains();
    EXPECT_EQ(real.GetTransform().Position(), Vec3(0, 50, 0));
}

TEST_F(RenderTest, ThirdPersonCameraComesCloserInFrontOfWalls) {
    Transform& target = World::Create("Target")->GetTransform();
    ThirdPersonBody& body = *World::Create("Virtual")->AddComponent<ThirdPersonBody>();
    body.Follow(body.GetTransform(), target, 0.02f);
    const float free = glm::length(body.GetTransform().Position());
    EXPECT_NEAR(free, glm::length(Vec3(0.95f, 1.2f, 4.4f)), 0.01f);
    BoxCollider& wall = *World::Create("Wall")->AddComponent<BoxCollider>();
    // SetBox takes the middle and the whole size, so the wall's near side is at -3 + 0.1 = -2.9.
    // The camera, which hangs at about -4.4 when free, has to stop short of that by its clearance.
    wall.SetBox({0, 0, -3}, {20, 20, 0.2f});
    body.m_BlockedBy = kAllLayers;
    body.Follow(body.GetTransform(), target, 0.02f);
    EXPECT_NEAR(body.GetTransform().Position().z, -3 + 0.1f + body.m_fClearance, 0.02f);
}

TEST_F(RenderTest, ThirdPersonCameraGivesWayToAWallBesideIt) {
    Transform& target = World::Create("Target")->GetTransform();
    ThirdPersonBody& body = *World::Create("Virtual")->AddComponent<ThirdPersonBody>();
    BoxCollider& wall = *World::Create("Wall")->AddComponent<BoxCollider>();
    // The near side is at x 0.6 - 0.1 = 0.5, while a free camera hangs about 0.95 to the side. It
    // must give way sideways and still keep its distance.
    wall.SetBox({0.6f, 0, 0}, {0.2f, 20, 40});
    body.m_BlockedBy = kAllLayers;
    for (int i = 0; i < 100; ++i) body.Follow(body.GetTransform(), target, 0.02f);
    EXPECT_NEAR(body.GetTransform().Position().z, -body.m_fCameraDistance, 0.01f);
    EXPECT_LT(body.GetTransform().Position().x, 0.5f - body.m_fClearance);
}

TEST_F(RenderTest, ThirdPersonCameraStaysInTheHouse) {
    Transform& target = World::Create("Target")->GetTransform();
    ThirdPersonBody& body = *World::Create("Virtual")->AddComponent<ThirdPersonBody>();
    const std::vector<Vec3> corners{{-9, -9, -3}, {9, -9, -3}, {-9, 9, -3}, {9, 9, -3}};
    const std::vector<uint32_t> outward{0, 1, 3, 0, 3, 2};  // roofs have no inner side
    // The faces lie at z -3 and look away from the target, so the way from the target to the
    // camera meets their back. If only the front counted, the camera would pass through to about
    // -4.4.
    World::Create("Roof")->AddComponent<MeshCollider>()->SetMesh(std::make_shared<TriangleMesh>(corners, outward));
    body.m_BlockedBy = kAllLayers;
    body.Follow(body.GetTransform(), target, 0.02f);
    EXPECT_GT(body.GetTransform().Position().z, -3);
    EXPECT_LT(body.GetTransform().Position().z, -2);
}

// Positive when all faces look outward, counter-clockwise for a left-handed viewer.
float Volume(const Mesh& mesh) {
    // Adds up the signed tetrahedra between each triangle and the origin, a sixth of the triple
    // product each. For a closed mesh the choice of origin cancels out, so a form may stand
    // anywhere. The minus fits the winding for a left-handed viewer; a form turned inside out
    // gives a negative sum.
    float sum = 0;
    for (size_t i = 0; i < mesh.m_pIndices.size(); i += 3) {
        const auto at = [&](size_t k) { return mesh.m_pVertices[mesh.m_pIndices[i + k]].m_vPosition; };
        sum -= glm::dot(at(0), glm::cross(at(1), at(2))) / 6;
    }
    return sum;
}

TEST_F(RenderTest, SketchedFormsAreSolid) {
    // Each side of the chamfered box, which stands round the origin, adds about 8 / 6, so one side
    // turned inward would leave about 8 - 16 / 6 = 5.3, far outside the tolerance. The tolerance
    // is there for round forms made of flat faces.
    const struct {
        const char* m_sName;
        void (*m_pDraw)(Sketch&);
        float m_fVolume;
    } cases[] = {
        {"box",
         [](Sketch& s) {
             s.Box({1, 2, 3}, {1, 1, 1});
         },
         8},
        {"chamfered box",
         [](Sketch& s) {
             s.ChamferedBox({0, 0, 0}, {1, 1, 1}, 0.01f);
         },
         8},
        {"loft",
         [](Sketch& s) {
             s.Loft({{2, 1, 1}, {0, 1, 1}}, 48);
         },
         2 * kPi},  // from the top down
        {"tube",
         [](Sketch& s) {
             s.Tube({{0, 0, 0}, {0, 0, 2}}, {1, 1}, 48);
         },
         2 * kPi},
        {"plate",
         [](Sketch& s) {
             s.Plate({{0, 0}, {2, 0}, {2, 2}, {0, 2}}, 1, 1, 0.001f, {1, 1});
         },
         4},
        {"ball",
         [](Sketch& s) {
             s.Ball({0, 0, 0}, {1, 1, 1}, 2);
         },
         4 * kPi / 3},
        {"in a frame",
         [](Sketch& s) { s.In(At(0, 5, 0) * TurnX(70) * TurnZ(30), [&] {
                             s.Box({0, 0, 0}, {1, 1, 1});
                         }); }, 8},
    };
    for (const auto& test : cases) {
        Sketch sketch;
        test.m_pDraw(sketch);
        EXPECT_NEAR(Volume(*sketch.Build()), test.m_fVolume, test.m_fVolume * 0.05f) << test.m_sName;
    }
}

TEST_F(RenderTest, FarAndHiddenThingsAreLeftOut) {
    const MeshPtr ball = MakeMesh([](Sketch& s) { s.Ball({0, 0, 0}, Vec3(0.5f), 1); });
    const auto put = [&](const Vec3& position) {
        MeshRenderer& renderer = *World::Create("Ball")->AddComponent<MeshRenderer>();
        renderer.m_pMesh = ball;
        renderer.GetTransform().SetPosition(position);
        return &renderer;
    };
    put({0, 0, 5});
    put({0, 0, 45});
    put({0, 0, -5});  // behind the camera
    MeshRenderer* glass = put({1, 0, 5});
    glass->m_Tint.a = 0.4f;
    put({-1, 0, 5})->GetObject().SetActive(false);

    Camera& camera = *World::Create("Camera")->AddComponent<Camera>();
    DrawList list;
    // The ball behind the camera lies outside this region and the one switched off is not
    // collected, which leaves three of five.
    list.Begin(Vec3(0), Region::Of(camera.Projection() * camera.View()), {});
    list.CollectAll();
    list.Sort();
    ASSERT_EQ(list.Batches().size(), 3u);  // near, far, and what one sees through comes last
    EXPECT_EQ(list.Batches()[0]->m_pMesh, ball.get());
    EXPECT_EQ(list.Batches()[1]->m_pMesh, ball->m_pFar.get());
    EXPECT_TRUE(list.Batches()[2]->m_bSeeThrough);
    EXPECT_EQ(list.InstanceCount(), 3u);
}

TEST_F(RenderTest, DifferentThingsFarAwayAreDrawnTogether) {
    const Color red{.8f, .1f, .1f, 0}, green{.1f, .8f, .1f, 0};
    const auto put = [](const Color& color, float height, float distance) {
        MeshRenderer& renderer = *World::Create("Post")->AddComponent<MeshRenderer>();
        renderer.m_pMesh = MakeMesh([&](Sketch& s) { s.Paint(color).Box({0, height / 2, 0}, {.1f, height / 2, .1f}); });
        renderer.GetTransform().SetPosition({0, 0, distance});
    };
    put(red, 1, 60);
    put(green, 2, 70);
    Camera& camera = *World::Create("Camera")->AddComponent<Camera>();
    DrawList list;
    const auto look = [&](float specksFrom) {
        // This is not a plain distance: the posts stand at 60 and 70, and yet 120 is low enough to
        // merge them.
        list.m_fSpecksFrom = specksFrom;
        list.Begin(Vec3(0), Region::Of(camera.Projection() * camera.View()), {});
        list.CollectAll();
        list.Sort();
        return list.Batches().size();
    };
    EXPECT_EQ(look(1e9f), 2u);
    ASSERT_EQ(look(120), 1u);
    EXPECT_GT(Volume(*list.Batches()[0]->m_pMesh), 0) << "lit from outside";
    const std::vector<Instance>& seen = list.Batches()[0]->m_pSeen;
    ASSERT_EQ(seen.size(), 2u);
    // The posts now share one mesh, so their height has moved into the instance: the y of its
    // second row is the scale upward. In the packed colour the lowest byte is red and the next
    // green.
    EXPECT_NEAR(seen[0].m_vRows[1].y, 1, .01f) << "as high as it was";
    EXPECT_NEAR(seen[1].m_vRows[1].y, 2, .01f);
    EXPECT_GT(seen[0].m_iColors[0] & 255, seen[0].m_iColors[0] >> 8 & 255) << "still red";
    EXPECT_LT(seen[1].m_iColors[0] & 255, seen[1].m_iColors[0] >> 8 & 255) << "still green";
}

TEST_F(RenderTest, LargeLandsAreFilledWhereOneLooks) {
    const MeshPtr tuft = MakeMesh([](Sketch& s) { s.Ball(Vec3(0), Vec3(0.5f), 1); });
    auto& grass = *World::Create("Grass")->AddComponent<ScatterRenderer>();
    grass.m_fVisibleDistance = 30;
    int squares = 0;
    // The callback fills one square each time the renderer asks for it. Counting the calls shows
    // which looks filled new land and that no square is filled twice.
    grass.FillOnSight({0, 0}, {1600, 1600}, [&](const Vec2& from, const Vec2& to) {
        ++squares;
        const Vec2 middle = (from + to) * 0.5f;
        grass.Add(tuft, At(middle.x, 0, middle.y), {});
    });
    Camera& camera = *World::Create("Camera")->AddComponent<Camera>();
    DrawList list;
    const auto look = [&](const Vec3& eye, float pixelsPerMetre) {
        camera.GetTransform().SetPosition(eye);
        // Zero stands for an ordinary view and a positive value for a map, on which no new squares
        // are filled.
        list.m_fPixelsPerMetre = pixelsPerMetre;
        list.Begin(eye, Region::Of(camera.Projection() * camera.View()), {});
        list.CollectAll();
        list.Sort();
        return squares;
    };
    const int around = look({800, 1, 800}, 0);
    // Anything from 3 x 3 to 5 x 5 squares will do, so the test does not depend on the exact size
    // of a square.
    EXPECT_GE(around, 9);
    EXPECT_LE(around, 25);
    EXPECT_GT(list.InstanceCount(), 0u);
    EXPECT_EQ(look({800, 1, 800}, 0), around) << "only once";
    EXPECT_EQ(look({300, 1, 300}, 1), around) << "nobody sees grass on a map";
    EXPECT_GT(look({300, 1, 300}, 0), around);

    // A map shows what is small on it by its far model, however near it is.
    MeshRenderer& ball = *World::Create("Ball")->AddComponent<MeshRenderer>();
    ball.m_pMesh = tuft;
    ball.GetTransform().SetPosition({0, 0, 5});
    look(Vec3(0), 1);
    ASSERT_EQ(list.Batches().size(), 1u);
    EXPECT_EQ(list.Batches()[0]->m_pMesh, tuft->m_pFar.get());
}

TEST_F(RenderTest, LandFarAwayIsDrawnInOnePiece) {
    const auto square = [](float from, float size) {
        return MakeMesh([&](Sketch& s) { s.Box({from + size / 2, 0, 5}, {size / 2, 1, 5}); });
    };
    LandRenderer& land = *World::Create("Land")->AddComponent<LandRenderer>();
    const MeshPtr whole = square(0, 20), left = square(0, 10), right = square(10, 10);
    land.m_pSquares.push_back({whole, 50, {{left, 0, {}}, {right, 0, {}}}});
    Camera& camera = *World::Create("Camera")->AddComponent<Camera>();
    DrawList list;
    const auto look = [&](const Vec3& eye) {
        camera.GetTransform().SetPosition(eye);
        list.Begin(eye, Region::Of(camera.Projection() * camera.View()), {});
        list.CollectAll();
        std::vector<const Mesh*> seen;
        list.Sort();
        for (const Batch* batch : list.Batches()) seen.push_back(batch->m_pMesh);
        return seen;
    };
    // The land starts at z 0, so the eye at -60 is beyond the 50 given above and at -40 within it.
    // Close up the parts are tested against the view one by one: from x 7 the right one, which
    // begins at x 10, falls outside.
    EXPECT_EQ(look({10, 1, -60}), std::vector{whole.get()});
    EXPECT_EQ(look({10, 1, -40}).size(), 2u);
    EXPECT_EQ(look({7, 1, -3}), std::vector{left.get()}) << "the other part is out of the picture";
    EXPECT_TRUE(look({10, 1, 60}).empty());
}

TEST_F(RenderTest, FiguresThatLookAlikeTakeOneCall) {
    auto model = std::make_shared<Model>();
    // Head hangs on bone 0, Hips, half a unit above it, and so stands 1.5 high. The second part
    // adds an offset of 0.1 of its own.
    model->m_pBones = {{"Hips", -1, {0, 1, 0}}, {"Head", 0, {0, 0.5f, 0}}};
    const Color red{1, 0, 0, 0}, blue{0, 0, 1, 0};
    const MeshPtr ball = MakeMesh([](Sketch& s) { s.Slot(0).Ball(Vec3(0), Vec3(0.2f), 1); });
    model->m_pParts = {{ball, 0, {red}}, {ball, 1, {blue}, glm::translate(Mat4(1), Vec3(0, 0.1f, 0))}};
    ModelRenderer* figures[2];
    for (ModelRenderer*& figure : figures) {
        figure = World::Create("Figure")->AddComponent<ModelRenderer>();
        figure->SetModel(model);
    }
    figures[0]->GetTransform().SetPosition({-1, 0, 6});
    figures[1]->GetTransform().SetPosition({1, 0, 6});
    figures[1]->Bone("Head")->GetObject().SetActive(false);
    Camera& camera = *World::Create("Camera")->AddComponent<Camera>();
    DrawList list;
    list.Begin(Vec3(0), Region::Of(camera.Projection() * camera.View()), {});
    list.CollectAll();
    list.Sort();
    ASSERT_EQ(list.Batches().size(), 1u);
    const Batch& batch = *list.Batches()[0];
    ASSERT_EQ(batch.m_pSeen.size(), 2u);

    // Where the shader puts a corner of the head: as high as its bone and its place on that.
    const Vertex& top = *std::ranges::max_element(batch.m_pMesh->m_pVertices, {}, [](const Vertex& vertex) {
        return static_cast<float>(vertex.m_iSlot) * 10 + vertex.m_vPosition.y;
    });
    EXPECT_EQ(top.m_iColor[2], 255) << "it has the colour of its part";
    const auto place = [&](const Instance& figure) {
        // Each figure has its own run of matrices in Bones(). m_iBones counts from one, hence the
        // - 1, and the slot less kOwnColor picks the part within the run.
        return list.Bones()[figure.m_iBones - 1 + top.m_iSlot - kOwnColor] * top.m_vPosition;
    };
    EXPECT_NEAR(place(batch.m_pSeen[0]).y, 1 + 0.5f + 0.1f + 0.2f, 0.01f);
    EXPECT_NEAR(place(batch.m_pSeen[0]).x, -1, 0.1f);
    // A matrix that takes the corners of the head to a single point leaves nothing of it to see,
    // while both figures can go on sharing one mesh and one batch.
    EXPECT_EQ(place(batch.m_pSeen[1]), Vec3(0)) << "whose head is hidden has none";
}

TEST(MeshRoomTest, StretchesThatAreGivenBackJoin) {
    // Take answers with the start of a free stretch, or with nothing when none is long enough.
    // After 40 and 40 only 20 are left, so 21 fails and 20 fits exactly.
    Room room(100);
    EXPECT_EQ(room.Take(40), 0u);
    EXPECT_EQ(room.Take(40), 40u);
    EXPECT_EQ(room.Take(21), std::nullopt);
    EXPECT_EQ(room.Take(20), 80u);
    room.GiveBack(0, 40);
    room.GiveBack(80, 20);
    EXPECT_EQ(room.Take(50), std::nullopt) << "the middle is taken";
    // Until now 60 were free, but in stretches of 40 and 20. This one touches both and joins them
    // into a single stretch of 100.
    room.GiveBack(40, 40);
    EXPECT_EQ(room.Take(100), 0u);
}

TEST_F(RenderTest, NearAndFarModelsMeltIntoEachOther) {
    const MeshPtr ball = MakeMesh([](Sketch& s) { s.Ball(Vec3(0), Vec3(0.5f), 1); });
    MeshRenderer& renderer = *World::Create("Ball")->AddComponent<MeshRenderer>();
    renderer.m_pMesh = ball;
    Camera& camera = *World::Create("Camera")->AddComponent<Camera>();
    DrawList list;
    // At 0.4 a frame the change stands at 0.4, then 0.8, then past 1, so two looks at 40 show both
    // models and the third only the far one.
    list.m_fFadeStep = 0.4f;
    struct Shown {
        const Mesh* m_pMesh;
        uint8_t m_iFade;
        bool operator==(const Shown&) const = default;
    };
    const auto look = [&](float distance) {
        World::RunFrame(0);
        renderer.GetTransform().SetPosition({0, 0, distance});
        list.Begin(Vec3(0), Region::Of(camera.Projection() * camera.View()), {});
        list.CollectAll();
        list.Sort();
        std::vector<Shown> shown;
        for (const Batch* batch : list.Batches()) shown.push_back({batch->m_pMesh, batch->m_pSeen[0].m_iFade});
        std::ranges::sort(shown, {}, &Shown::m_iFade);
        return shown;
    };
    const Mesh *near = ball.get(), *far = ball->m_pFar.get();
    EXPECT_EQ(look(5), (std::vector<Shown>{{near, 0}}));
    // Each pixel belongs to one of the two.
    const std::vector<Shown> both = look(40);
    ASSERT_EQ(both.size(), 2u);
    EXPECT_EQ(both[0].m_pMesh, near);
    EXPECT_EQ(both[1].m_pMesh, far);
    EXPECT_EQ(both[0].m_iFade + 128, both[1].m_iFade);
    look(40);
    EXPECT_EQ(look(40), (std::vector<Shown>{{far, 0}}));
    // Who comes back into the picture is there at once.
    look(-5);
    EXPECT_EQ(look(5), (std::vector<Shown>{{near, 0}}));
}

TEST_F(RenderTest, WhatHidesTheSubjectIsSeenThrough) {
    DrawList list;
    list.Begin(Vec3(0), Region{}, {});
    const auto opacity = [&](const Vec3& feet) { return list.OpacityOf(feet + Vec3(0, 0.9f, 0), {0.4f, 0.9f, 0.4f}); };
    EXPECT_EQ(opacity({0, 0, 2}), 1);  // a camera that follows nobody shows everything
    list.m_vSubject = Vec3(0, 0.5f, 5);
    EXPECT_LT(opacity({0.1f, 0, 0.5f}), 0.2f);  // in front of the lens
    EXPECT_LT(opacity({0, 0, 3}), 0.6f);        // between
    EXPECT_EQ(opacity({0, 0, 5}), 1);           // the subject itself
    EXPECT_EQ(opacity({0.8f, 0, 5}), 1);        // beside it
    EXPECT_EQ(opacity({0, 0, 8}), 1);           // behind it
    // Even the subject himself fades when the lens comes close: gone at 0.7, about 0.4 opaque at
    // 1.4, full at 5.
    list.m_vSubject = Vec3(0, 0.5f, 0.7f);
    EXPECT_EQ(opacity({0, 0, 0.7f}), 0);  // the lens in his neck
    list.m_vSubject = Vec3(0, 0.5f, 1.4f);
    EXPECT_NEAR(opacity({0, 0, 1.4f}), 0.4f, 0.1f);  // and behind it
    list.m_vSubject = Vec3(0, 0.5f, 5);
    // At 4.5 the house reaches from z 3 to 6 and at 7 from 5.5 to 8.5. Only the first has a side
    // between the eye and the subject at z 5.
    const auto house = [&](float z) { return list.OpacityOf({0, 1, z}, Vec3(1.5f)); };
    EXPECT_LT(house(4.5f), 0.6f);  // he stands close behind it
    EXPECT_EQ(house(7), 1);        // and before it
    // Of a stall the end also hides him, when that is on his side.
    const Placement across{{{0, 0, 1, 0}, {0, 1, 0, 0}, {-1, 0, 0, 0}}};
    // The box reaches from x -0.1 to 2.5, so its end crosses the line of sight at x 0. With the
    // quarter turn the same half sizes leave him in view.
    EXPECT_LT(list.OpacityOf({1.2f, 1, 4.2f}, {1.3f, 1.4f, 0.3f}), 0.6f);
    EXPECT_EQ(list.OpacityOf({1.2f, 1, 4.2f}, {1.3f, 1.4f, 0.3f}, across), 1);
}

TEST_F(RenderTest, NobodyStandsBeforeTheSubject) {
    DrawList list;
    list.Begin(Vec3(0, 3.5f, 0), Region{}, {});
    const auto hides = [&](float x, float z, float room = 0) { return list.Hides(Vec3(x, 0.9f, z), 0.9f, 0.4f, room); };
    EXPECT_FALSE(hides(0, 3));  // a camera that follows nobody shows everybody
    list.m_vSubject = Vec3(1, 1.6f, 5);
    // Seen from above, the line of sight runs from (0, 0) to (1, 5) and passes z 3.8 at x 0.76,
    // right beside the 0.8 tested here.
    EXPECT_TRUE(hides(0.8f, 3.8f));
    EXPECT_TRUE(hides(0.5f, 1));                                       // at the lens
    EXPECT_FALSE(hides(1, 5));                                         // himself
    EXPECT_FALSE(hides(-0.8f, 3.8f));                                  // who comes from the side
    EXPECT_FALSE(hides(1, 7));                                         // or from behind
    EXPECT_FALSE(list.Hides(Vec3(0.8f, 0.1f, 3.8f), 0.15f, 0.4f, 0));  // who lies on the ground
    // Whoever was left out has to stand clear of him.
    EXPECT_FALSE(hides(0, 3.8f));
    // At x 0 he is 0.76 from the line: shown with no room, left out with 0.25 more. A wider limit
    // for those already left out keeps someone at the edge from flickering.
    EXPECT_TRUE(hides(0, 3.8f, 0.25f));
    list.m_vSubject = Vec3(0, 1, 11.2f);  // on the map of the war he sees who comes up to him
    // Here the line of sight passes z 9.8 at a height of about 1.3, right through the person, and
    // he is shown all the same.
    EXPECT_FALSE(hides(0, 9.8f));
}

}  // namespace
