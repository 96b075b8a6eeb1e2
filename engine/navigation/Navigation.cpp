/*
 * Finds points, ways and open lines on a Detour mesh, and lets components of the scene say what
 * that mesh is made from. A question first ties its world point to a polygon through FindPolygon;
 * without one it ends in false. Obstacles and links keep themselves in the lists of the first
 * state and mark places as changed, but do not touch the mesh themselves. StartNavigation ties
 * building, agents and standing colliders to the scene and to physics.
 */
#include "engine/navigation/Navigation.h"

#include "engine/navigation/NavigationState.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <array>

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

namespace brakken {

Navigation::State::State()
    : m_pQuery(dtAllocNavMeshQuery()),
      m_pPlanner(dtAllocNavMeshQuery()),
      m_pFilter(new dtQueryFilter),
      m_pNoLadders(new dtQueryFilter),
      m_pNoLinks(new dtQueryFilter) {
    // Detour multiplies the length of a way by the price of its area: 3 m of ladder count as 12 m
    // of ground, so a walk round of 10 m is taken instead.
    constexpr float kLadderPrice = 4;  // a metre up takes as long, and one is shot at
    m_pFilter->setAreaCost(kNavLadder, kLadderPrice);
    constexpr float kJumpPrice = 2;  // it takes a while, and others wait there
    for (dtQueryFilter* filter : {m_pFilter, m_pNoLadders}) filter->setAreaCost(kNavJump, kJumpPrice);
    m_pNoLadders->setExcludeFlags(kNavLadderFlag);
    m_pNoLinks->setExcludeFlags(kNavLinkFlag | kNavLadderFlag);
}

Navigation::State& Navigation::Get(bool wide) {
    static State* states = new State[2];  // outlive everything that may still refer to them at exit
    return states[wide ? 1 : 0];
}

void Navigation::SetSearchSteps(int steps) {
    Get().m_iSearchSteps = std::max(steps, 1);
}

void Navigation::SetCacheFolder(std::string folder) {
    Get().m_sCacheFolder = std::move(folder);
}

// The mesh is up to a metre off, and a coarse one cuts deeper through hills: whoever stands on it wants to stand on the
// ground.
Probe Navigation::GroundRay(const Vec3& onMesh) {
    constexpr float kFine = 0.2f;
    // The ray ends 1.3 m below the mesh in either case: it starts 0.9 m above and is 2.2 m long,
    // or with coarse cells 1.5 m above and 2.8 m long.
    const float above = Get().m_Grid.m_fCell > kFine ? 1.5f : 0.9f;
    return {onMesh + Vec3(0, above, 0), {0, -1, 0}, above + 1.3f};
}

// One wide search costs as much as hundreds of narrow ones, so it widens step by step.
unsigned Navigation::FindPolygon(const State& s, const Vec3& point, float reach, Vec3& nearest) {
    if (!s.m_pMesh || !s.m_bWhole) return 0;
    // With a reach of 100 the half widths are 2, 8, 32 and then 100, since the last is cut to the
    // reach.
    for (float wide = 2;; wide *= 4) {
        const float half = std::min(wide, reach);
        const float size[3] = {half, std::max(half, 4.0f), half};
        dtPolyRef polygon = 0;
        if (dtStatusFailed(s.m_pQuery->findNearestPoly(&point.x, size, s.m_pFilter, &polygon, &nearest.x))) return 0;
        const float distance = glm::distance(point, nearest);
        // A find farther off than the half width may be beaten by one just outside the box, so it
        // counts only in the last round, when there is no wider box to try. A reach below 1 m
        // still accepts points up to 1 m away.
        if (polygon && (distance <= half || wide >= reach)) return distance <= std::max(reach, 1.0f) ? polygon : 0;
        if (wide >= reach) return 0;
    }
}

bool Navigation::NearestPoint(const Vec3& point, float reach, Vec3& nearest) {
    Vec3 found;
    if (!FindPolygon(Get(), point, reach, found)) return false;
    const Probe ray = GroundRay(found);
    const RayHit ground =
        Physics::Raycast(ray.m_vOrigin, ray.m_vDirection, ray.m_fLength, Get().m_iLayers, ETriggers::Ignore);
    // Where the ray meets no ground, the point on the mesh has to do.
    nearest = ground ? ground.m_vPoint : found;
    return true;
}

bool Navigation::FindPath(const Vec3& from, const Vec3& to, NavPath& path) {
    constexpr float kReach = 8;
    constexpr int kMostPolygons = 1024, kMostCorners = 512;
    // All calls share these buffers, so FindPath must not run on two threads at once.
    static std::array<dtPolyRef, kMostPolygons> polygons;
    static std::array<Vec3, kMostCorners> corners;
    path.m_vCorners.clear();
    path.m_bReachesEnd = false;
    const State& s = Get();
    Vec3 start, end;
    const dtPolyRef first = FindPolygon(s, from, kReach, start), last = FindPolygon(s, to, kReach, end);
    if (!first || !last) return false;
    int count = 0;
    const dtStatus status =
        s.m_pQuery->findPath(first, last, &start.x, &end.x, s.m_pNoLinks, polygons.data(), &count, kMostPolygons);
    if (dtStatusFailed(status) || count == 0) return false;
    // When the end cannot be reached, Detour still gives the polygons up to the one nearest to it,
    // and a way of more than 1024 is cut off. In both cases the last polygon is not that of the
    // end.
    path.m_bReachesEnd = polygons[static_cast<size_t>(count - 1)] == last;
    if (!path.m_bReachesEnd) {
        // The end moves to where the way stops, so that the corners do not aim at a place outside
        // these polygons.
        s.m_pQuery->closestPointOnPoly(polygons[static_cast<size_t>(count - 1)], &end.x, &end.x, nullptr);
    }
    int cornerCount = 0;
    s.m_pQuery->findStraightPath(&start.x, &end.x, polygons.data(), count, &corners[0].x, nullptr, nullptr,
                                 &cornerCount, kMostCorners);
    path.m_vCorners.assign(corners.begin(), corners.begin() + cornerCount);
    return cornerCount > 0;
}

bool Navigation::IsOpen(const Vec3& from, const Vec3& to) {
    const State& s = Get();
    Vec3 start;
    const dtPolyRef first = FindPolygon(s, from, 2, start);
    float share = 0, normal[3];
    // The share is how much of the line is free: 0.4 when an edge stops it after 40 percent, a
    // huge number when nothing does. The target is not moved onto the mesh as the start is, so one
    // beyond the edge gives false.
    return first &&
           dtStatusSucceed(
               s.m_pQuery->raycast(first, &start.x, &to.x, s.m_pFilter, &share, normal, nullptr, nullptr, 0)) &&
           share >= 1;
}

float NavPath::Length() const {
    float length = 0;
    for (size_t i = 1; i < m_vCorners.size(); ++i) length += glm::distance(m_vCorners[i - 1], m_vCorners[i]);
    return length;
}

// Components of the scene.

void NavMesh::Describe(Fields& f) {
    f("Layers", &NavMesh::m_iLayers);
    f("Cell", &NavMesh::m_fCell);
}

void NavMesh::Build() {
    Navigation::Build(m_iLayers, m_fCell);
}

void NavMesh::OnDestroy() {
    Navigation::Clear();
}

void NavObstacle::Describe(Fields& f) {
    f("Center", &NavObstacle::m_vCenter);
    f("Size", &NavObstacle::m_vSize);
}

Solid NavObstacle::Place() const {
    return Solid::MakeBox(GetTransform(), m_vCenter, m_vSize);
}

void NavObstacle::MarkChanged() {
    // Both places are marked: the mesh has to open again where the box stood and close where it
    // stands now.
    Navigation::MarkChanged(m_Marked);
    m_Marked = Place().m_Bounds;
    m_iSeen = GetTransform().Version();
    Navigation::MarkChanged(m_Marked);
}

void NavObstacle::SetBox(const Vec3& center, const Vec3& size) {
    m_vCenter = center;
    m_vSize = size;
    if (IsInEffect()) MarkChanged();
}

void NavObstacle::OnEnabled() {
    Navigation::Get().m_pObstacles.push_back(this);
    // Sets the present place first, else MarkChanged would also mark one left from earlier.
    m_Marked = Place().m_Bounds;
    MarkChanged();
}

void NavObstacle::OnDisabled() {
    std::erase(Navigation::Get().m_pObstacles, this);
    Navigation::MarkChanged(m_Marked);
}

void NavObstacle::Update() {
    if (GetTransform().Version() != m_iSeen) MarkChanged();
}

void NavLink::Describe(Fields& f) {
    f("Start", &NavLink::m_vStart);
    f("End", &NavLink::m_vEnd);
    f("Area", &NavLink::m_iArea);
    f("BothWays", &NavLink::m_bBothWays);
}

NavConnection NavLink::Place() const {
    // Detour keeps an area in six bits, hence 0 to 63.
    NavConnection link{GetTransform().ToWorld(m_vStart), GetTransform().ToWorld(m_vEnd), std::clamp(m_iArea, 0, 63),
                       m_bBothWays};
    if (m_iArea != kNavLadder) return link;
    constexpr float kAround = 1.5f;  // it ends on what stands there, however high that is
    for (Vec3* end : {&link.m_vStart, &link.m_vEnd}) {
        // The ray runs from 1.5 m above the end to 1.5 m below it; without a hit the end stays
        // where it was put.
        const RayHit ground = Physics::Raycast(*end + Vec3(0, kAround, 0), {0, -1, 0}, 2 * kAround,
                                               Navigation::Get().m_iLayers, ETriggers::Ignore);
        if (ground) *end = ground.m_vPoint;
    }
    return link;
}

void NavLink::MarkChanged() {
    // A Detour tile holds the links that start in it, so the start alone says what to build anew.
    const Vec3 start = Place().m_vStart;
    Navigation::MarkChanged({start, start});
}

void NavLink::Set(const Vec3& start, const Vec3& end, int area, bool bothWays) {
    // Marked before the fields change, for the tile of the old start has to lose the link, and
    // again afterwards for the new one.
    if (IsInEffect()) MarkChanged();
    m_vStart = start;
    m_vEnd = end;
    m_iArea = area;
    m_bBothWays = bothWays;
    if (IsInEffect()) MarkChanged();
}

void NavLink::OnEnabled() {
    Navigation::Get().m_pLinks.push_back(this);
    MarkChanged();
}

void NavLink::OnDisabled() {
    std::erase(Navigation::Get().m_pLinks, this);
    MarkChanged();
}

void RegisterNavigationComponents() {
    RegisterComponent<NavAgent>("NavAgent");
    RegisterComponent<NavLink>("NavLink");
    RegisterComponent<NavMesh>("NavMesh");
    RegisterComponent<NavObstacle>("NavObstacle");
}

void StartNavigation() {
    SceneFiles::AddPreparation([](const std::string& scene, const Value&) { Navigation::ReadAhead(scene); });
    World::AddToStage(EStage::Agents, Navigation::RunAgents);
    World::OnSceneLoaded([](Scene&) {
        // If a scene has several, the first one found is built and the others are left alone.
        const std::vector<NavMesh*> meshes = World::FindAll<NavMesh>(false);
        if (!meshes.empty()) meshes[0]->Build();
    });
    Physics::OnStandingChanged([](const Collider& collider, const Box& place) {
        if (Navigation::Get().m_iLayers.Has(collider.GetObject().Layer())) Navigation::MarkChanged(place);
    });
}

}  // namespace brakken
