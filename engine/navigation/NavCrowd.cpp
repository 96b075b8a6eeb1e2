// All agents together, once a frame: paths within a budget, thinking, room for each other, moving.
#include "engine/navigation/NavigationState.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>
#include <DetourPathCorridor.h>

namespace brakken {

namespace {

constexpr float kArmsLength = 0.55f;
constexpr int kStepsOfSearch = 4;  // that one step of the game's budget is worth: with fewer, requests pile up

// Nobody on foot walks through another: he goes round him, or stops at arm's length when it is him that he wants.
// `apart` leads from the other to the walker.
void StopBefore(NavAgent& walker, const NavAgent& other, const Vec2& apart, float distance, float seconds) {
    constexpr float kNear = 1, kSoftShare = 0.3f, kOnFoot = 0.6f;
    if (!walker.MovesObject() || distance <= 1e-4f || walker.Radius() > kOnFoot) return;
    const Vec3 beyond = walker.Destination() - other.NextPosition();
    const bool isWanted = walker.HasPath() && beyond.x * beyond.x + beyond.z * beyond.z < kNear * kNear;
    if (isWanted && other.Radius() > kOnFoot) return;  // who goes to a horse wants to mount it
    const float room = walker.Radius() + other.Radius() + (isWanted ? kArmsLength : 0);
    const Vec2 away = apart / distance;
    const float closing = -(walker.Velocity().x * away.x + walker.Velocity().z * away.y);
    if (distance >= room || closing <= 0) return;
    // In a throng he still has to get through.
    const Vec2 side(-away.y, away.x);
    const bool leansAcross = walker.Velocity().x * side.x + walker.Velocity().z * side.y < -0.1f * closing;
    const Vec2 aside = leansAcross ? -side : side;  // the other way there may be a wall
    Vec2 change = isWanted ? away * closing : (away * 0.5f + aside * 0.6f) * closing;
    change *= std::min((room - distance) / (kSoftShare * room), 1.0f) * seconds;
    walker.Push(Vec3(change.x, 0, change.y));
}

// Who is on his way is held up, but not driven back.
Vec3 StepAside(const NavAgent& agent, const Vec2& way, float seconds) {
    constexpr float kMost = 0.3f;
    const Vec3 aside(way.x, 0, way.y), &wanted = agent.DesiredVelocity();
    const float speed = glm::length(wanted);
    if (speed <= 0) return aside;
    const float back = -glm::dot(aside, wanted) / speed, most = kMost * speed * seconds;
    return back > most ? aside + wanted * ((back - most) / speed) : aside;
}

}  // namespace

// Requests are served in their order; a long search goes on in the next frame.
void Navigation::Plan(State& s) {
    int steps = Get().m_iSearchSteps * kStepsOfSearch;
    while (!s.m_pWaiting.empty() && steps > 0) {
        NavAgent* agent = s.m_pWaiting.front().Get();
        const auto finish = [&](bool found) {
            s.m_pWaiting.pop_front();
            s.m_bSearching = false;
            if (agent) {
                agent->m_bPending = false;
                agent->m_bHasPath = found;
            }
        };
        if (agent && &Get(agent->m_bOnWide) != &s) {  // it waits for one of the other mesh now
            s.m_pWaiting.pop_front();
            s.m_bSearching = false;
            continue;
        }
        if (!agent || !agent->m_bPending || !agent->m_bOnMesh) {
            finish(agent && agent->m_bHasPath);
            continue;
        }
        dtPathCorridor& corridor = *agent->m_pCorridor;
        if (!s.m_bSearching) {
            constexpr float kReach = 24;  // of one who flies, to the ground below him
            s.m_iSearchEnd = FindPolygon(s, agent->m_vDestination, kReach, s.m_vSearchEnd);
            const dtStatus begun = s.m_pPlanner->initSlicedFindPath(
                corridor.getFirstPoly(), s.m_iSearchEnd, corridor.getPos(), &s.m_vSearchEnd.x, agent->Filter());
            if (!s.m_iSearchEnd || dtStatusFailed(begun)) {
                finish(false);
                continue;
            }
            s.m_bSearching = true;
        }
        int done = 0;
        const dtStatus status = s.m_pPlanner->updateSlicedFindPath(steps, &done);
        steps -= std::max(done, 1);
        if (dtStatusInProgress(status)) return;

        constexpr int kMost = 512;
        static std::array<dtPolyRef, kMost> path;
        int count = 0;
        const dtStatus result = s.m_pPlanner->finalizeSlicedFindPath(path.data(), &count, kMost);
        if (dtStatusFailed(status) || dtStatusFailed(result) || count == 0) {
            finish(false);
            continue;
        }
        // The agent has gone on since the search began.
        const auto begin = path.begin(), end = begin + count;
        auto at = std::find(begin, end, corridor.getFirstPoly());
        if (at == end) {
            std::array<dtPolyRef, 32> visited;
            int visitedCount = 0;
            Vec3 reached;
            Vec3 start;
            s.m_pQuery->closestPointOnPoly(path[0], corridor.getPos(), &start.x, nullptr);
            s.m_pQuery->moveAlongSurface(path[0], &start.x, corridor.getPos(), s.m_pFilter, &reached.x, visited.data(),
                                         &visitedCount, static_cast<int>(visited.size()));
            count = dtMergeCorridorStartMoved(path.data(), count, kMost, visited.data(), visitedCount);
            at = begin;
            if (path[0] != corridor.getFirstPoly()) {
                s.m_bSearching = false;  // too far off: search from where it is now
                continue;
            }
        }
        const auto length = static_cast<int>(begin + count - at);
        agent->m_bReachesEnd = path[static_cast<size_t>(count - 1)] == s.m_iSearchEnd;
        agent->m_bCutOff = dtStatusDetail(result, DT_BUFFER_TOO_SMALL) || dtStatusDetail(result, DT_OUT_OF_NODES);
        Vec3 target = s.m_vSearchEnd;
        if (!agent->m_bReachesEnd) {
            s.m_pQuery->closestPointOnPoly(path[static_cast<size_t>(count - 1)], &s.m_vSearchEnd.x, &target.x, nullptr);
        }
        corridor.setCorridor(&target.x, &*at, length);
        finish(true);
    }
}

// Those who stand in each other step aside a little in each frame. Who is moved by a body stays where he is.
void Navigation::KeepApart(float seconds) {
    State& s = Get();
    struct Place {
        int64_t m_iCell;
        NavAgent* m_pAgent;
    };
    static std::vector<Place> places;
    places.clear();
    const auto cellOf = [](int64_t x, int64_t z) { return x * 1'000'000 + z; };
    constexpr float kCell = 2;
    for (NavAgent* agent : s.m_pAgents) {
        agent->m_vPush = Vec3(0);
        if (!agent->m_bOnMesh || agent->m_bOnLink) continue;
        places.push_back(
            {cellOf(std::lround(agent->m_vPosition.x / kCell), std::lround(agent->m_vPosition.z / kCell)), agent});
    }
    std::ranges::sort(places, {}, &Place::m_iCell);
    const auto part = [seconds](NavAgent& a, NavAgent& b) {
        if (std::abs(a.m_vPosition.y - b.m_vPosition.y) > std::max(a.m_fHeight, b.m_fHeight)) return;
        const Vec2 apart(a.m_vPosition.x - b.m_vPosition.x, a.m_vPosition.z - b.m_vPosition.z);
        const float distance = glm::length(apart), room = a.m_fRadius + b.m_fRadius;
        if (distance >= room + kArmsLength || !(a.m_bMoves || b.m_bMoves)) return;
        StopBefore(a, b, apart, distance, seconds);
        StopBefore(b, a, -apart, distance, seconds);
        if (distance >= room) return;
        constexpr float kHaste = 3;  // a share of the overlap a second
        const float push =
            (room - distance) * std::min(kHaste * seconds, 0.5f) / (a.m_bMoves && b.m_bMoves ? 2.0f : 1.0f);
        const Vec2 way = distance > 1e-4f ? apart / distance * push : Vec2(push, 0);
        if (a.m_bMoves) a.m_vPush += StepAside(a, way, seconds);
        if (b.m_bMoves) b.m_vPush += StepAside(b, -way, seconds);
    };
    for (size_t i = 0; i < places.size(); ++i) {
        const int64_t cell = places[i].m_iCell;
        size_t next = i + 1;
        for (; next < places.size() && places[next].m_iCell <= cell + 1; ++next) {
            part(*places[i].m_pAgent, *places[next].m_pAgent);
        }
        const auto below = std::ranges::lower_bound(places, cell + cellOf(1, -1), {}, &Place::m_iCell);
        for (auto at = below; at != places.end() && at->m_iCell <= cell + cellOf(1, 1); ++at) {
            part(*places[i].m_pAgent, *at->m_pAgent);
        }
    }
}

void Navigation::RunAgents() {
    State& s = Get();
    if (!s.m_pMesh) return;
    State& wide = Get(true);
    if (std::exchange(wide.m_bWanted, false) && !wide.m_pMesh) {
        wide.m_Grid = {.m_fCell = 0.4f, .m_iRadius = 4, .m_fSteepest = 36};
        Time::AreFramesFixed() ? BuildMesh(wide) : BuildAside(wide);  // a repeatable run cannot wait for other threads
    }
    RebuildChanged(s);
    RebuildChanged(wide);
    for (NavAgent* agent : s.m_pAgents) agent->Attend();
    Plan(s);
    Plan(wide);
    const float seconds = Time::Delta();
    for (NavAgent* agent : s.m_pAgents) agent->Think(seconds);
    if (seconds <= 0) return;
    KeepApart(seconds);

    static std::vector<NavAgent*> movers;
    static std::vector<Probe> rays;
    static std::vector<RayHit> hits;
    movers.clear();
    rays.clear();
    for (NavAgent* agent : s.m_pAgents) {
        if (!agent->m_bOnMesh || !agent->m_bMoves) continue;
        const Vec3 before = agent->m_vPosition;
        agent->Move(seconds);
        if (agent->m_vPosition == before) continue;
        movers.push_back(agent);
        rays.push_back(GroundRay(agent->m_vPosition));
    }
    hits.resize(rays.size());
    Physics::RaycastAll(rays, hits, s.m_iLayers, ETriggers::Ignore);
    for (size_t i = 0; i < movers.size(); ++i) {
        const bool onGround = hits[i] && !movers[i]->m_bOnLink;
        movers[i]->Show(seconds, onGround ? hits[i].m_vPoint.y : movers[i]->m_vPosition.y);
    }
}

}  // namespace brakken
