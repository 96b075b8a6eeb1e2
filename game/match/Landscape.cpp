/*
 * Looks up a scene's plan by name and turns it into a world: the ground, a fence around it, the
 * view beyond, grass, and whatever the plan itself places. OnCreate does this in one pass and
 * throws on an unknown name before it has made anything. The plan's dress function then works
 * through a Scenery, which stands things at the plan's own height and gives trees and rocks a
 * collider only where one can walk.
 */
#include "game/match/Landscape.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Surface.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "game/data/StaticInfo.h"
#include "game/look/Plants.h"
#include "game/match/Plans.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kFarHills = 350, kMountains = 620;
constexpr float kGrassDensity = 1.6f;
constexpr float kFenceHeight = 60;

// Keeps whoever walks from stepping off the land; arrows fly over.
void Fence(const LandscapePlan& plan, Transform& parent) {
    const Vec2 middle = (plan.m_vFrom + plan.m_vTo) * 0.5f, size = plan.m_vTo - plan.m_vFrom;
    auto* fence = World::Create("Fence", &parent);
    for (const Vec2 side : {Vec2(-1, 0), Vec2(1, 0), Vec2(0, -1), Vec2(0, 1)}) {
        // Half a metre beyond the edge puts the inner face of the one metre box right on it: for x
        // from -100 to 100 the east box is centred on 100.5.
        const Vec2 center = middle + side * (size * 0.5f + 0.5f);
        const Vec3 box = side.x != 0 ? Vec3(1, kFenceHeight, size.y) : Vec3(size.x, kFenceHeight, 1);
        fence->AddComponent<BoxCollider>()->SetBox({center.x, 0, center.y}, box);
    }
}

}  // namespace

// The plans are built on the first call and then stay, so the pointer is good for the whole run.
// Scenery relies on this, as it keeps a reference to the plan.
const LandscapePlan* LandscapePlan::Find(std::string_view name) {
    static const LandscapePlan plans[] = {PlainsPlan()};
    const auto* found = std::ranges::find(plans, name, &LandscapePlan::m_sName);
    return found == std::end(plans) ? nullptr : found;
}

void Landscape::Describe(Fields& f) {
    f("Plan", &Landscape::m_sPlan);
}

void Landscape::OnCreate() {
    const LandscapePlan* plan = LandscapePlan::Find(m_sPlan);
    if (!plan) throw std::runtime_error("there is no landscape " + m_sPlan);
    const auto land = std::make_shared<Land>(plan->m_vFrom, plan->m_vTo, 1.0f, plan->m_pHeight);
    Land::SetCurrent(land);

    Transform& transform = GetTransform();
    GetObject().SetLayer(LayerOf("Ground"));
    // The collider takes the corners and heights of the land itself, so both describe the same
    // ground.
    GetObject().AddComponent<GroundCollider>()->SetHeights(
        std::make_shared<HeightGrid>(land->From(), land->Cell(), land->Corners(), land->Heights()));
    Fence(*plan, transform);

    ShowLand(*land, plan->m_pPaint, transform);
    ShowSurroundings(*land, plan->m_pHeight, plan->m_pPaint, kFarHills, transform);
    ShowMountains(kMountains, transform);
    ShowClouds(Hex(0xCFCBC0, 1), transform);
    GrowGrass(*land, plan->m_pPaint, plan->m_vFrom, plan->m_vTo, kGrassDensity, transform);
    Scenery scenery(*plan, transform);
    plan->m_pDress(scenery);
}

bool Scenery::IsWithinReach(float x, float z) const {
    return x > m_Plan.m_vFrom.x && x < m_Plan.m_vTo.x && z > m_Plan.m_vFrom.y && z < m_Plan.m_vTo.y;
}

void Scenery::Tree(std::string_view kind, int form, float x, float z, float yaw, float size) {
    const bool isBush = kind == "Bush";
    MeshRenderer& tree = PlaceOnLand(FindPlant(kind, form), x, z, yaw, size, *m_pParent);
    // Sinks the foot a little, more for a bigger tree, so that no gap shows on a slope.
    tree.GetTransform().SetPosition(OnLand(x, z, -0.1f * size));
    tree.m_fDiscRadius = isBush ? 0.9f : 2.4f;
    if (isBush || !IsWithinReach(x, z)) return;
    tree.GetObject().SetLayer(StaticInfo::ObstacleLayer);
    tree.GetObject().AddComponent<CapsuleCollider>()->SetCapsule({0, 2, 0}, 0.3f, 4);
}

void Scenery::Rock(int form, float x, float z, float yaw, float size) {
    const MeshPtr mesh = FindPlant("Rock", form);
    MeshRenderer& rock = PlaceOnLand(mesh, x, z, yaw, size, *m_pParent);
    rock.GetTransform().SetPosition(OnLand(x, z));
    if (!IsWithinReach(x, z)) return;
    std::vector<Vec3> points;
    // The points keep the order of the vertices, so the mesh's indices hold for them as they are.
    for (const Vertex& vertex : mesh->m_pVertices) points.push_back(vertex.m_vPosition);
    rock.GetObject().SetLayer(LayerOf("Ground"));
    rock.GetObject().AddComponent<MeshCollider>()->SetMesh(
        std::make_shared<TriangleMesh>(std::move(points), mesh->m_pIndices), true);
}

void Scenery::Mesh(std::string name, MeshPtr mesh) {
    MeshRenderer& renderer = *World::Create(std::move(name), m_pParent)->AddComponent<MeshRenderer>();
    renderer.m_pMesh = std::move(mesh);
}

void Scenery::Wall(const Vec3& from, const Vec3& to, float height, float thick) {
    Object* wall = World::Create("Wall", m_pParent);
    wall->SetLayer(LayerOf("Ground"));
    // Only the yaw follows the wall; with the height difference left out the box stays upright.
    // The ends must lie apart on the ground, or there is no direction to look in.
    wall->GetTransform().SetPose((from + to) * 0.5f, LookRotation(Vec3(to.x - from.x, 0, to.z - from.z)));
    // Reaches from 2 below the middle of the two ends up to the full height, so that a dip in the
    // ground leaves no gap: a height of 6.2 gives a box of 8.2 centred at 2.1.
    wall->AddComponent<BoxCollider>()->SetBox({0, height / 2 - 1, 0}, {thick, height + 2, glm::length(to - from)});
}

}  // namespace brakken
