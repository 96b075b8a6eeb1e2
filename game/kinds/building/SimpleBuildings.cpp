/*
 * Places house pieces on the grid, gives them shapes that can be walked on, and moves doors. A new
 * piece starts from what Build sets up; BuildingBlock then swaps the mesh of the last collider for
 * slopes if the piece is a stair or a floor, and HouseDoor turns that same collider into a
 * trigger. These steps rely on the base class having run first, since they change what it has just
 * added. While deployed, a door compares its distance to the living characters in each update and
 * swings about its edge.
 */
#include "game/kinds/building/SimpleBuildings.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Surface.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/look/items/Items.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace brakken {

// Rounds x and z towards zero, so 2.7 becomes 2 and -2.7 becomes -2. This comes before the ray, so
// that the height is taken at the final spot. The ray starts 1.5 above the given height and also
// meets other buildings, which lets pieces stack; where it meets nothing, y stays as it was.
void AlignToGrid(Vec3& position) {
    constexpr float kStep = 1.5f;  // of the ground, from one whole metre to the next
    position.x = std::trunc(position.x);
    position.z = std::trunc(position.z);
    const RayHit ground =
        Physics::Raycast(position + Vec3(0, kStep, 0), StaticInfo::m_vDown, kUnlimited,
                         StaticInfo::GroundPropLayerMask | StaticInfo::BuildLayerMask, ETriggers::Ignore);
    if (ground) position.y = ground.m_vPoint.y;
}

// Floors lie on the grass, not in it; the feet of a foundation find the ground by themselves.
void BuildingBlock::Align(Vec3& position, Quat&) const {
    constexpr float kHighest = 0.25f;
    AlignToGrid(position);
    // A piece 0.1 deep is raised by 0.1, one 0.6 deep only by 0.25, and the rest of it stays below
    // the ground.
    position.y += std::min(m_fDepth, kHighest);
}

namespace {

// Flat and broad: the top lies below 0.2 and the shorter side is longer than 1.4, which rules out
// walls and narrow pieces.
bool IsFloor(const Box& form) {
    constexpr float kWide = 1.4f, kLevel = 0.2f;
    return form.m_vMax.y < kLevel && std::min(form.Size().x, form.Size().z) > kWide;
}

// A slab with sloping sides: one walks up onto it.
std::shared_ptr<const TriangleMesh> Ramped(const Box& slab) {
    constexpr float kSlope = 1.4f;
    const Vec3 low = slab.m_vMin, high = slab.m_vMax;
    // The sides reach out 1.4 times the height: a slab 0.4 thick gets a skirt 0.56 wide, a slope
    // of about 35 degrees.
    const float out = (high.y - low.y) * kSlope;
    std::vector<Vec3> points;
    for (const float edge : {0.0f, out}) {
        const float y = edge == 0 ? high.y : low.y;
        points.insert(points.end(), {{low.x - edge, y, low.z - edge},
                                     {high.x + edge, y, low.z - edge},
                                     {high.x + edge, y, high.z + edge},
                                     {low.x - edge, y, high.z + edge}});
    }
    // Points 0 to 3 are the upper rim and 4 to 7 the lower one, in the same order round. So i and
    // i + 4 lie on one edge of the skirt. There is no underside.
    std::vector<uint32_t> corners{0, 1, 2, 0, 2, 3};
    for (uint32_t i = 0; i < 4; ++i) {
        const uint32_t next = (i + 1) % 4;
        corners.insert(corners.end(), {i, i + 4, next + 4, i, next + 4, next});
    }
    for (size_t i = 0; i < corners.size(); i += 3) {  // all look outward
        const Triangle side{points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]};
        // The shape is convex with the centre of the slab inside it, so a normal that points
        // towards the centre means the triangle is wound the wrong way. Swapping two corners turns
        // it round.
        if (glm::dot(side.Normal(), side.a - slab.Center()) < 0) std::swap(corners[i + 1], corners[i + 2]);
    }
    return std::make_shared<const TriangleMesh>(std::move(points), std::move(corners));
}

// Stairs are walked up by slopes just above the edges of their steps. The first one begins in the ground, also where
// the foot of the stairs is as high as a floor.
std::shared_ptr<const TriangleMesh> Sloped(const TriangleMesh& steps, const Vec3& foot, const Vec3& top) {
    // AreStairs must hold for the anchors: foot.z gives half the length of the piece, and top.y,
    // from which the divisor landing comes, has to be above zero. If top.x is not zero, the stairs
    // turn to that side.
    constexpr float kTread = 0.38f, kBelow = 0.25f;
    std::vector<Vec3> points = steps.Points();
    std::vector<uint32_t> corners = steps.Corners();
    const auto add = [&](const Vec3& low, const Vec3& high, float wide) {  // from the middle of one edge to the other's
        const Vec3 aside = Normalized(glm::cross(high - low, StaticInfo::m_vUp)) * wide;
        const auto first = static_cast<uint32_t>(points.size());
        points.insert(points.end(), {low - aside, low + aside, high + aside, high - aside});
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) corners.push_back(first + corner);
        const Triangle side{points[first], points[first + 1], points[first + 2]};
        // Reversing all six indices flips both triangles of the slope at once, so that it faces
        // upwards.
        if (side.Normal().y < 0) std::reverse(corners.end() - 6, corners.end());
    };
    const float half = foot.z, turn = top.x;
    const float landing = turn == 0 ? top.y : top.y * 6 / 11, length = half * (turn == 0 ? 2 : 1.2f);
    // The slope is carried on downwards at its own gradient. With half 1.5 and top.y 3 on straight
    // stairs, length is 3 and far 0.25: it runs from z 2.13 at height -0.25 to z -1.12 at height
    // 3.
    const float begin = half + kTread, end = begin - length, far = kBelow * length / landing;
    add({-turn / 2, -kBelow, begin + far}, {-turn / 2, landing, end}, turn == 0 ? half : half / 2);
    if (turn != 0) {
        // The second flight starts a tread before the middle, on the side away from the turn. With
        // turn -1.5 it goes from x 0.38 to x -1.12.
        const float tread = std::copysign(kTread, turn);
        add({-tread, landing, -half / 2}, {turn - tread, top.y, -half / 2}, half / 2);
    }
    return std::make_shared<const TriangleMesh>(std::move(points), std::move(corners));
}

// Only their steps hide somebody: who climbs them stands within their bounds.
std::vector<Box> PartsOf(const TriangleMesh& steps) {
    constexpr int kParts = 4;  // to each side
    const Box& bounds = steps.Bounds();
    const Vec3 size = bounds.Size() / Vec3(kParts, 1, kParts);
    std::vector<Box> parts;
    for (int i = 0; i < kParts * kParts; ++i) {
        Box part;
        part.m_vMin = bounds.m_vMin + size * Vec3(i % kParts, 0, i / kParts);
        part.m_vMax = part.m_vMin + size;
        float share = 1;
        Vec3 normal;
        const Vec3 above = part.Center() + Vec3(0, size.y, 0);
        if (!steps.Raycast(above, Vec3(0, -2 * size.y, 0), share, normal)) continue;
        // The ray starts half a height above the bounds and is two heights long. With bounds from
        // 0 to 2 it runs from 3 to -1, so a share of 0.5 puts the top of the part at 1.
        part.m_vMax.y = above.y - 2 * size.y * share;
        parts.push_back(part);
    }
    return parts;
}

}  // namespace

// Stairs are known by their anchors alone: exactly two, the first with z above zero and the second
// higher than zero. Sloped counts on both.
bool AreStairs(const Build& piece) {
    const std::vector<Vec3>& anchors = piece.m_pAnchorList;
    return anchors.size() == 2 && anchors[0].z > 0 && anchors[1].y > 0;
}

void BuildingBlock::OnNewInstance() {
    Build::OnNewInstance();
    if (AreStairs(*this)) m_pMeshRenderer->m_Parts = PartsOf(*TriangleMesh::Of(m_pMeshRenderer->m_pMesh));
}

void BuildingBlock::AddColliders(const ItemLook& look) {
    constexpr float kThick = 0.4f;
    Build::AddColliders(look);
    if (AreStairs(*this)) {
        Object::As<MeshCollider>(m_pColliderArray.back().Get())
            ->SetMesh(Sloped(*TriangleMesh::Of(look.m_pMesh), m_pAnchorList[0], m_pAnchorList[1]));
    }
    Box top = look.m_pMesh->m_Bounds;
    // The hatch has the form of a floor but keeps its own mesh, as the ramped slab would close its
    // opening.
    if (!IsFloor(top) || m_eItemType == EItemType::FloorWoodenHatch1A1) return;
    // Only the uppermost 0.4 becomes a slab. A foundation from -1 to 0.1 is cut to -0.3 to 0.1;
    // otherwise its skirt would reach out by the full depth.
    top.m_vMin.y = std::max(top.m_vMin.y, top.m_vMax.y - kThick);
    Object::As<MeshCollider>(m_pColliderArray.back().Get())->SetMesh(Ramped(top));
}

void BuildingBlock::DoInteract(Role& role) {
    Build::DoInteract(role);
    // The question is put only on the machine of the player who interacts, while the call to Build
    // runs for each role.
    if (role.IsLocalPlayer()) AskToTearDown();
}

void HouseDoor::AddColliders(const ItemLook& look) {
    BuildingBlock::AddColliders(look);
    m_pColliderArray.back()->SetTrigger(true);
}

void HouseDoor::DoDeploy() {
    BuildingBlock::DoDeploy();
    m_fAngle = 0;
    SetEnabled(true);
}

// Measures from Foot(), which stays put, and not from the transform, which moves with the swing.
// At 260 degrees a second the full 105 take about 0.4 seconds, and a door can turn back halfway.
void HouseDoor::Update() {
    constexpr float kNear = 1.8f, kOpen = 105, kSpeed = 260;  // metres, degrees, degrees a second
    BuildingBlock::Update();
    if (!m_bIsDeployed) return;
    const auto isNear = [this](const Character* person) {
        return person->IsAlive() && SqrLength(person->QuietPosCache() - Foot()) < kNear * kNear;
    };
    const bool opens = std::ranges::any_of(Match::Instance()->m_pAllCharacterDict,
                                           [&](const auto& team) { return std::ranges::any_of(team, isNear); });
    const float step = kSpeed * FrameTime::m_fDeltaTime;
    const float angle = opens ? std::min(m_fAngle + step, kOpen) : std::max(m_fAngle - step, 0.0f);
    // Stores the new angle and compares it with the old one, so a door at rest, open or shut, does
    // not set its pose again.
    if (angle == std::exchange(m_fAngle, angle)) return;
    const Vec3 hinge(m_pMeshRenderer->m_pMesh->m_Bounds.m_vMin.x, 0, 0);
    const Quat rotation = Stance() * AngleAxis(angle, StaticInfo::m_vUp);
    // Turning alone would swing the door about its origin. The shift keeps the hinge, at the
    // lowest x of the mesh, on the same spot at any angle.
    GetTransform().SetLocalPose(Foot() + Stance() * hinge - rotation * hinge, rotation);
}

void Lantern::Furnish(const ItemInitial& record, const ItemLook& look) {
    Build::Furnish(record, look);
    AddLight(7);
}

void Lantern::DoInteract(Role& role) {
    Build::DoInteract(role);
    if (role.IsLocalPlayer()) AskToTearDown();
}

}  // namespace brakken
