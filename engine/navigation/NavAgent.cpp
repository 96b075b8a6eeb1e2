/*
 * Leads one agent over a Detour navigation mesh, from a destination to the pose of its object.
 * SetDestination bends the present path or queues the agent for a search through Ask; Think reads
 * the next corners from the path corridor and makes a desired velocity of them, Move turns that
 * into a place on the mesh, and Show writes it to the transform. m_vShown remembers where the
 * object was last seen, so that Attend can tell a move made elsewhere and have Follow or Seat take
 * it up. While a link is crossed the corridor already stands at its far end, and m_vPosition runs
 * by itself until CompleteLink joins the two again.
 */
#include "engine/navigation/NavAgent.h"

#include "engine/navigation/NavigationState.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

#include <algorithm>
#include <array>

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>
#include <DetourPathCorridor.h>

namespace brakken {

namespace {

constexpr int kMostPolygons = 512;  // of a path; longer ones are searched anew on the way
constexpr float kMeshAboveGround = 0.07f;
constexpr float kSameWay = 6;     // a target that shifts by less only bends the path
constexpr float kWander = 0.25f;  // of the way that is left: so far it may shift in all
constexpr float kAside = 0.5f;    // farther from the mesh than this, an agent looks for another place on it
constexpr float kWideAside = 2;   // that for vehicles ends farther from all that stands
constexpr float kSeatReach = 3;
constexpr float kLongestFlight = 1.5f;  // seconds
constexpr float kLinkReached = 0.2f;

float FlatDistance(const Vec3& a, const Vec3& b) {
    return glm::length(Vec2(a.x - b.x, a.z - b.z));
}

Vec3 ToVec3(const float* v) {
    return {v[0], v[1], v[2]};
}

}  // namespace

NavAgent::NavAgent() : m_pCorridor(std::make_unique<dtPathCorridor>()) {}
NavAgent::~NavAgent() = default;

void NavAgent::Describe(Fields& f) {
    f("Speed", &NavAgent::m_fSpeed);
    f("Acceleration", &NavAgent::m_fAcceleration);
    f("TurnSpeed", &NavAgent::m_fTurnSpeed);
    f("StoppingDistance", &NavAgent::m_fStoppingDistance);
    f("Radius", &NavAgent::m_fRadius);
    f("Height", &NavAgent::m_fHeight);
    f("BaseOffset", &NavAgent::m_fBaseOffset);
    f("MovesObject", &NavAgent::m_bMoves);
    f("TurnsObject", &NavAgent::m_bTurns);
    f("KeepsUpright", &NavAgent::m_bUpright);
}

void NavAgent::OnEnabled() {
    // A corridor may be given its buffer only once, so an agent that is enabled again keeps the
    // one it has.
    if (!m_pCorridor->getPath()) m_pCorridor->init(kMostPolygons);
    Navigation::Get().m_pAgents.push_back(this);
    if (IsWide()) Navigation::Get(true).m_bWanted = true;
    m_vShown = GetTransform().Position();
    m_bStopped = false;
    Seat(m_vShown);
}

void NavAgent::OnDisabled() {
    std::erase(Navigation::Get().m_pAgents, this);
    Leave();
}

// The destination and the last position stay. With m_bOnMesh gone SetDestination refuses, until
// Attend sees the mesh change or the object move and Seat finds a polygon.
void NavAgent::Leave() {
    m_bOnMesh = m_bHasPath = m_bPending = m_bOnLink = m_bVelocitySet = false;
    m_vDesired = m_vVelocity = m_vPush = Vec3(0);
}

bool NavAgent::IsWide() const {
    constexpr float kVehicle = 1.5f;
    return m_fRadius > kVehicle;
}

const dtQueryFilter* NavAgent::Filter() const {
    const Navigation::State& s = Navigation::Get(m_bOnWide);
    // The radius is asked here and not m_bOnWide, so a vehicle takes no links even while it stands
    // on the mesh for people.
    if (!m_bTakesLinks || IsWide()) return s.m_pNoLinks;
    return m_bClimbs && !ShunsLadders() ? s.m_pFilter : s.m_pNoLadders;
}

// A vehicle that stands where there is no room for it gets out by the ways of people.
bool NavAgent::Seat(const Vec3& position) {
    Vec3 nearest;
    dtPolyRef polygon = IsWide() ? Navigation::FindPolygon(Navigation::Get(true), position, kSeatReach, nearest) : 0;
    m_bOnWide = polygon != 0;
    if (!polygon) polygon = Navigation::FindPolygon(Navigation::Get(), position, kSeatReach, nearest);
    m_bOnLink = false;
    m_bOnMesh = polygon != 0;
    // Noted on failure too: Attend then searches again only after a move or another change of the
    // mesh, not in each frame.
    m_iChangesSeen = Navigation::Get(m_bOnWide).m_iChanges;
    if (!polygon) {
        m_bHasPath = false;
        return false;
    }
    m_pCorridor->reset(polygon, &nearest.x);
    m_vPosition = nearest;
    // The reset has cut the corridor down to one polygon, so a path that was there or on its way
    // must be searched again from here.
    if (m_bHasPath || m_bPending) Ask();
    return true;
}

bool NavAgent::Warp(const Vec3& position) {
    // Comes before Seat, which would otherwise ask for the old path again. Path and velocity are
    // gone even when the warp then fails.
    ClearPath();
    m_vVelocity = Vec3(0);
    if (!IsInEffect() || !Seat(position)) return false;
    GetTransform().SetPosition(position);
    // Otherwise Attend would take the jump for a move by somebody else and follow it.
    m_vShown = GetTransform().Position();
    return true;
}

void NavAgent::ClearPath() {
    m_bHasPath = m_bPending = false;
    m_vDesired = Vec3(0);
    // A corridor of one polygon has its target where it stands, so nothing of the old way is left
    // to steer by.
    if (m_bOnMesh && !m_bOnLink) m_pCorridor->reset(m_pCorridor->getFirstPoly(), m_pCorridor->getPos());
}

void NavAgent::Ask() {
    Navigation::State& s = Navigation::Get(m_bOnWide);
    if (m_bPending && !s.m_pWaiting.empty() && s.m_pWaiting.front() == this) s.m_bSearching = false;  // begins anew
    m_bPending = true;
    m_vAsked = m_vDestination;
    // An agent stands in the queue at most once, and asking again does not cost it its place
    // there.
    if (std::ranges::find(s.m_pWaiting, this) == s.m_pWaiting.end()) s.m_pWaiting.emplace_back(this);
}

bool NavAgent::SetDestination(const Vec3& destination) {
    if (!m_bOnMesh) return false;
    // Set before Seat is called below, because Seat may Ask, and Ask copies this value.
    m_vDestination = destination;
    Vec3 wider;
    const bool canGoWide =
        IsWide() && !m_bOnWide && Navigation::FindPolygon(Navigation::Get(true), m_vPosition, kSeatReach, wider);
    if (canGoWide) Seat(m_vPosition);
    // A target that moves a little draws the end of the way along. Once it has gone far, that way is no longer the
    // best.
    const bool isSameWay =
        FlatDistance(destination, m_vAsked) < std::max(kSameWay, kWander * FlatDistance(destination, m_vPosition));
    // Two limits hold at once. With 100 m left the target may drift 25 m in all from m_vAsked, and
    // with less than 24 m left the floor of 6 m counts; besides, one shift from the corridor's
    // present target must stay below 6 m. Bending leaves m_vAsked alone, so many small shifts add
    // up until a new search is due.
    if (m_bHasPath && !m_bPending && m_bReachesEnd && !m_bOnLink && isSameWay &&
        glm::distance(destination, ToVec3(m_pCorridor->getTarget())) < kSameWay) {
        const Navigation::State& s = Navigation::Get(m_bOnWide);
        m_pCorridor->moveTargetPosition(&destination.x, s.m_pQuery, s.m_pFilter);
        // The target slides over the mesh and stops at walls. If it got stuck short of the
        // destination, the path is searched anew below.
        if (FlatDistance(destination, ToVec3(m_pCorridor->getTarget())) < (m_bOnWide ? kWideAside : kAside))
            return true;
    }
    Ask();
    return true;
}

void NavAgent::SetVelocity(const Vec3& velocity, bool goesRound) {
    m_vVelocity = velocity;
    m_bVelocitySet = true;
    m_bGoesRound = goesRound;
}

void NavAgent::SetNextPosition(const Vec3& position) {
    if (m_bOnMesh) Follow(position);
    // The place has been followed already, so Attend must not see it as a new move.
    if (!m_bMoves) m_vShown = GetTransform().Position();
}

void NavAgent::Glide(const Vec3& wanted) {
    const Navigation::State& s = Navigation::Get(m_bOnWide);
    const float way = FlatDistance(m_vPosition, wanted);
    m_pCorridor->movePosition(&wanted.x, s.m_pQuery, s.m_pFilter);
    // A point right on the seam of two tiles may belong to neither, and ends up at some wall or where it began: go
    // beside the seam.
    const float missed = FlatDistance(ToVec3(m_pCorridor->getPos()), wanted);
    // Either the agent ended more than 1 cm farther from the goal than it began, or it did not
    // come nearer at all. One more try goes to a point 3 mm and 2 mm beside.
    if (missed > way + 0.01f || (missed > 0 && missed == way)) {
        const Vec3 beside = wanted + Vec3(0.003f, 0, 0.002f);
        m_pCorridor->movePosition(&beside.x, s.m_pQuery, s.m_pFilter);
    }
    m_vPosition = ToVec3(m_pCorridor->getPos());
    // On the outer edge of the mesh the corridor keeps the height from before.
    float height = 0;
    const dtPolyRef polygon = m_pCorridor->getFirstPoly();
    // Only whether the call fails matters here, which it does for a point not over the polygon;
    // the corridor has set the height itself where it could.
    if (dtStatusFailed(s.m_pQuery->getPolyHeight(polygon, &m_vPosition.x, &height))) {
        Vec3 onEdge = m_vPosition;
        s.m_pQuery->closestPointOnPolyBoundary(polygon, &m_vPosition.x, &onEdge.x);
        m_vPosition.y = onEdge.y;
    }
}

void NavAgent::GoRound(const Vec3& way) {
    constexpr float kMost = 1.6f, kStep = 0.4f, kAhead = 0.8f;
    const Vec3 ahead = Normalized(way), right(ahead.z, 0, -ahead.x), here = m_vPosition - ahead * 0.05f;
    // Tries 0.4, 0.8, 1.2 and 1.6 m aside, each on both sides, so the smallest detour wins. Both
    // the way aside and 0.8 m ahead from there must be open. Only one frame's length is then gone
    // sideways, and with no gap the agent stays where it is.
    for (float aside = kStep; aside <= kMost; aside += kStep) {
        for (const Vec3& side : {right, -right}) {
            const Vec3 beside = here + side * aside;
            if (!Navigation::IsOpen(here, beside) || !Navigation::IsOpen(beside, beside + ahead * kAhead)) continue;
            return Glide(m_vPosition + side * glm::length(way));
        }
    }
}

// Something else has moved: a body, a scene, code that places things.
void NavAgent::Follow(const Vec3& position) {
    if (m_bOnLink && !m_bMoves) {
        // A body crosses by itself, and may be thrown off its way.
        const float way = FlatDistance(m_vLinkStart, m_vLinkEnd);
        m_vPosition = position;
        // Being within 0.5 m of the end counts as across. Otherwise a body may be up to 2 m
        // farther from the start than the link is long, 5 m for a link of 3 m, before it counts as
        // thrown off and is seated anew.
        if (FlatDistance(position, m_vLinkEnd) < kAside) CompleteLink();
        if (FlatDistance(position, m_vLinkStart) <= way + 2) return;
    }
    if (m_bOnLink) {
        Seat(position);
        return;
    }
    Glide(position);
    constexpr float kFloor = 2.5f;  // another storey
    const bool isThere = FlatDistance(m_vPosition, position) < (m_bOnWide ? kWideAside : kAside) &&
                         std::abs(m_vPosition.y - position.y) < kFloor;
    // While flight time is left, a body that is not yet near its place on the mesh is let be:
    // seating it in mid-air would throw away the corridor behind the link. Once it is there, the
    // next stray seats it at once.
    if (isThere) {
        m_fFlight = 0;
    } else if (m_fFlight <= 0) {
        Seat(position);
    }
}

void NavAgent::Attend() {
    const Navigation::State& s = Navigation::Get(m_bOnWide);
    const Vec3& now = GetTransform().Position();
    const bool hasMoved = now != m_vShown;
    m_vShown = now;
    if (!m_bOnMesh) {
        if (hasMoved || m_iChangesSeen != s.m_iChanges) Seat(now);
        return;
    }
    if (m_iChangesSeen != s.m_iChanges) {
        m_iChangesSeen = s.m_iChanges;
        // A change of the mesh elsewhere leaves the polygons of this corridor valid, and the path
        // is kept.
        if (!m_pCorridor->isValid(kMostPolygons, s.m_pQuery, s.m_pFilter)) Seat(now);
    }
    // Asked again, since Seat may just have failed.
    if (m_bOnMesh && hasMoved) Follow(now);
}

void NavAgent::EnterLink(unsigned link) {
    const Navigation::State& s = Navigation::Get(m_bOnWide);
    dtPolyRef ends[2];
    // On success this moves the corridor to the far end of the link at once. On failure nothing
    // has changed here, and callers see that by m_bOnLink.
    if (!m_pCorridor->moveOverOffmeshConnection(link, ends, &m_vLinkStart.x, &m_vLinkEnd.x, s.m_pQuery)) return;
    unsigned char area = 0;
    s.m_pMesh->getPolyArea(link, &area);
    m_iLinkArea = area;
    m_vLinkStart.y -= kNavLift;
    m_vLinkEnd.y -= kNavLift;
    m_bOnLink = true;
    m_iLadderPart = 0;
    m_fAtLadder = 0;
    if (IsOnLadder()) m_vPosition.y = m_vLinkStart.y;
}

bool NavAgent::IsOnLadder() const {
    return m_bOnLink && m_iLinkArea == kNavLadder;
}

bool NavAgent::IsOnRungs() const {
    // Going up, the rungs are the second part, from the foot to the upper end; going down, the
    // first two parts lead to the top and out over the foot, and the rungs are the third.
    return IsOnLadder() && m_iLadderPart == (m_vLinkStart.y < m_vLinkEnd.y ? 1 : 2);
}

bool NavAgent::TakeLadder() {
    // m_iLadder is set by Think only near a ladder, and m_vCorner is then where the ladder begins.
    // With a radius of 0.3 m he must be within 0.5 m of it.
    if (!m_iLadder || FlatDistance(m_vPosition, m_vCorner) > kLinkReached + m_fRadius) return false;
    EnterLink(m_iLadder);
    return m_bOnLink;
}

void NavAgent::ShunLadders(float seconds) {
    // From now on Filter gives the ways without ladders. When the time is over, Think asks once
    // more if the path found did not reach the end.
    m_fShunsLadders = seconds;
    m_fAtLadder = 0;
    m_iLadder = 0;
    if (m_bOnMesh) Ask();
}

Vec3 NavAgent::NextOnLink() const {
    // Up from (0, 0, 0) to (1, 4, 0) the goals are (0, 0, 0), (0, 4, 0) and (1, 4, 0); down the
    // same ladder they are (1, 4, 0), (0, 4, 0) and (0, 0, 0). So he moves straight up or down
    // only over the foot.
    if (!IsOnLadder() || m_iLadderPart > 1) return m_vLinkEnd;
    if (m_iLadderPart == 0) return m_vLinkStart;
    const Vec3& foot = FootOfLadder();
    return {foot.x, std::max(m_vLinkStart.y, m_vLinkEnd.y), foot.z};
}

void NavAgent::CompleteLink() {
    if (!m_bOnLink) return;
    m_bOnLink = false;
    // The corridor has waited at the far end since EnterLink. A body may still be short of it,
    // which is what the flight time is for.
    m_vPosition = ToVec3(m_pCorridor->getPos());
    m_fFlight = kLongestFlight;
}

// Whether the first steps toward a point are free.
bool NavAgent::IsClear(const Vec3& toward) const {
    constexpr float kSteps = 0.3f;
    const Navigation::State& s = Navigation::Get(m_bOnWide);
    const Vec3 end = MoveTowards(m_vPosition, toward, kSteps);
    float share = 0, normal[3];
    s.m_pQuery->raycast(m_pCorridor->getFirstPoly(), &m_vPosition.x, &end.x, s.m_pFilter, &share, normal, nullptr,
                        nullptr, 0);
    // The ray gives the share of the way before a wall, and a value far above 1 when it meets
    // none. It starts at 0 here, so a failed query counts as blocked.
    return share >= 1;
}

// The mesh ends nearer to walls than a body gets.
float NavAgent::Berth() const {
    constexpr float kMeshToWall = 0.2f, kSpare = 0.1f, kMost = 0.5f;
    // A radius of 0.3 m gives 0.2 m, and from 0.6 m on it stays at 0.5 m. An agent that moves its
    // object itself gets 0, which switches off both Round and GoAlongWalls.
    return m_bMoves ? 0 : std::clamp(m_fRadius - kMeshToWall + kSpare, 0.0f, kMost);
}

// Bodies go round a corner at some distance, and do not rub against walls.
Vec3 NavAgent::Round(const Vec3& corner, const Vec3& next) const {
    const Vec3 before = corner - m_vPosition, after = next - corner;
    // The way in less the way out points to the outside of the bend: coming along +x and leaving
    // along +z gives (1, 0, -1), away from the wall that makes the corner.
    const Vec3 outward = Normalized(Vec3(before.x, 0, before.z)) - Normalized(Vec3(after.x, 0, after.z));
    return corner + Normalized(outward) * Berth();
}

void NavAgent::GoAlongWalls() {
    const Navigation::State& s = Navigation::Get(m_bOnWide);
    const float room = Berth();
    if (room <= 0) return;
    // On open land he need not look again before he has gone some steps.
    constexpr float kOutlook = 1;
    // A wall can come nearer by no more than the way gone. With 0.2 m of room and nothing found
    // within 1.2 m, the next search is due after 1 m.
    if (FlatDistance(m_vPosition, m_vOpen) < m_fOpen - room) return;
    float distance = room + kOutlook;
    Vec3 wall, away(0);
    s.m_pQuery->findDistanceToWall(m_pCorridor->getFirstPoly(), &m_vPosition.x, distance, s.m_pFilter, &distance,
                                   &wall.x, &away.x);
    m_vOpen = m_vPosition;
    m_fOpen = distance;
    away = Normalized(Vec3(away.x, 0, away.z));
    const float into = -glm::dot(m_vDesired, away);
    if (distance >= room || into <= 0) return;
    // Takes out the part that leads into the wall and goes on along it at full speed. The corner
    // is moved as well, so that NextCorner and DesiredVelocity agree.
    m_vDesired = Normalized(m_vDesired + away * into) * m_fSpeed;
    m_vCorner = m_vPosition + m_vDesired;
}

void NavAgent::Think(float seconds) {
    m_vDesired = Vec3(0);
    // Far enough that braking in Move does not show until the end is in sight.
    m_fRest = 1e3f;
    m_fFlight = std::max(m_fFlight - seconds, 0.0f);
    const bool hasShunned = ShunsLadders();
    m_fShunsLadders = std::max(m_fShunsLadders - seconds, 0.0f);
    if (hasShunned && !ShunsLadders() && m_bHasPath && !m_bReachesEnd) Ask();  // there was no other way
    // Runs down instead of dropping to zero, so a short step back from the ladder does not wipe
    // out the time waited there.
    if (!m_iLadder) m_fAtLadder = std::max(m_fAtLadder - seconds, 0.0f);
    m_iLadder = 0;
    if (!m_bOnMesh || (!m_bHasPath && !m_bOnLink)) return;
    const auto head = [this](const Vec3& corner) {
        m_vCorner = corner;
        const Vec3 way = corner - m_vPosition;
        m_vDesired = m_bStopped ? Vec3(0) : Normalized(Vec3(way.x, 0, way.z)) * m_fSpeed;
    };
    if (IsOnLadder()) {                                    // nobody hangs there, whatever he is told
        if (!IsOnRungs()) m_vPosition.y = NextOnLink().y;  // a body had led him
        m_vDesired = Normalized(NextOnLink() - m_vPosition) * m_fSpeed;
        return;
    }
    if (m_bOnLink) return head(m_vLinkEnd);

    const Navigation::State& s = Navigation::Get(m_bOnWide);
    constexpr int kCorners = 4;
    std::array<Vec3, kCorners> corners;
    std::array<unsigned char, kCorners> flags;
    std::array<dtPolyRef, kCorners> polygons;
    const auto count = static_cast<size_t>(
        m_pCorridor->findCorners(&corners[0].x, flags.data(), polygons.data(), kCorners, s.m_pQuery, s.m_pFilter));
    m_vCorner = ToVec3(m_pCorridor->getTarget());
    if (count == 0 || (flags[0] & DT_STRAIGHTPATH_END)) {
        m_fRest = FlatDistance(m_vPosition, m_vCorner);
        // The path ends here only because it was cut; the rest is asked for within the last metre,
        // so the agent need not stop first.
        if (m_bCutOff && !m_bPending && m_fRest < 1) Ask();
        if (m_fRest > std::max(m_fStoppingDistance, 0.05f)) head(m_vCorner);
        // In the last metre walls are not avoided, or a target close to one could not be reached.
        if (m_fRest > 1) GoAlongWalls();
        return;
    }
    constexpr float kReached = 0.1f, kThere = 0.01f;
    // One frame's way is added, so that a fast agent does not step past the start of a link: 3.5
    // m/s at 0.02 s gives 0.17 m, to which the radius comes below.
    const float near = kReached + m_fSpeed * seconds;
    const bool isLink = flags[0] & DT_STRAIGHTPATH_OFFMESH_CONNECTION;
    unsigned char area = 0;
    if (isLink && dtStatusSucceed(s.m_pMesh->getPolyArea(polygons[0], &area)) && area == kNavLadder) {
        constexpr float kNear = 2.5f;
        if (FlatDistance(m_vPosition, corners[0]) < kNear) {
            m_iLadder = polygons[0];
            m_fAtLadder += seconds;
        }
        // He only walks up to the ladder; getting on takes a call of TakeLadder.
        return head(corners[0]);
    }
    if (isLink && FlatDistance(m_vPosition, corners[0]) < near + m_fRadius) {
        EnterLink(polygons[0]);
        return head(m_bOnLink ? m_vLinkEnd : corners[0]);
    }
    if (isLink || count == 1) {
        head(corners[0]);
        return isLink ? void() : GoAlongWalls();
    }
    // Goes round a corner in a curve, but not into the wall that makes it.
    const Vec3 corner = Round(corners[0], corners[1]);
    const float toCorner = FlatDistance(m_vPosition, corner), reach = std::max(kReached, Berth());
    // An agent that moves its object turns early only if the first steps to the next corner are
    // free, or else within 1 cm of this one. A body turns as soon as it is within reach, since its
    // corner already lies off the wall.
    const bool turns = toCorner < reach && (toCorner < kThere || !m_bMoves || IsClear(corners[1]));
    // The way may bend at seams of the mesh where nothing stands, or lead back to a corner that lies behind.
    if (toCorner < 2 * reach) {
        const float toNext = FlatDistance(m_vPosition, corners[1]);
        m_pCorridor->optimizePathVisibility(&corners[1].x, toNext, s.m_pQuery, s.m_pFilter);
    }
    // Searches the near part of the path afresh with Filter(), so that no shortcut brings in a
    // link which this agent may not take.
    if (turns) m_pCorridor->optimizePathTopology(s.m_pQuery, Filter());
    head(turns ? corners[1] : corner);
    GoAlongWalls();
}

void NavAgent::Move(float seconds) {
    // A velocity set by code counts for one Move; after that the agent steers by itself again.
    if (!std::exchange(m_bVelocitySet, false)) {
        // Slows down so as to stand still at the end of the way.
        const float fastest = std::min(std::sqrt(2 * m_fAcceleration * m_fRest), m_fRest / seconds);
        // From speed v it takes v² / 2a to stop, so with 8 m/s² and 0.25 m left it may go 2 m/s.
        // The other limit, the rest divided by the frame time, keeps one frame from overshooting.
        const Vec3 wanted = m_vDesired * std::min(fastest / std::max(m_fSpeed, 1e-3f), 1.0f);
        m_vVelocity = m_bStopped ? Vec3(0) : MoveTowards(m_vVelocity, wanted, m_fAcceleration * seconds);
    }
    const Vec3 way = Vec3(m_vVelocity.x, IsOnLadder() ? m_vVelocity.y : 0, m_vVelocity.z) * seconds;
    if (m_bOnLink) {
        const Vec3 next = NextOnLink();
        // On a link only the length of the step counts, the direction being given; a velocity that
        // points back makes him wait, not return.
        const float step = glm::dot(way, next - m_vPosition) < 0 ? 0 : glm::length(way);
        m_vPosition = MoveTowards(m_vPosition, next, step);
        if (m_vPosition != next) return;
        // A plain link has one goal, a ladder three, and the next one is taken up in the following
        // frame.
        if (!IsOnLadder() || ++m_iLadderPart > 2) CompleteLink();
        return;
    }
    const Vec3 wanted = m_vPosition + way + m_vPush;
    if (wanted == m_vPosition) return;
    const Vec3 before = m_vPosition;
    Glide(wanted);
    // Barred means that less than half of the way wanted was gone. The comparison is strict, so
    // without a way this is false and GoRound gets a direction.
    const bool isBarred = FlatDistance(m_vPosition, before) < 0.5f * FlatDistance(way, Vec3(0));
    if (std::exchange(m_bGoesRound, false) && isBarred) GoRound(way);
    // Whoever runs against a wall does not run.
    const Vec3 gone = m_vPosition - before - m_vPush;
    // The push is left out of what was gone, or being shoved aside would count as walking.
    if (FlatDistance(gone, Vec3(0)) < 0.5f * FlatDistance(way, Vec3(0)))
        m_vVelocity = Vec3(gone.x, 0, gone.z) / seconds;
}

void NavAgent::Show(float seconds, float ground) {
    Transform& transform = GetTransform();
    Vec3 place(m_vPosition.x, ground + kMeshAboveGround + m_fBaseOffset, m_vPosition.z);
    const Vec3 heading(m_vVelocity.x, 0, m_vVelocity.z);
    // Steps and kerbs are taken within some frames, not at once.
    constexpr float kHighestStep = 1, kSlowest = 1.5f, kSteepest = 1.5f;
    float rise = place.y - transform.Position().y;
    // Between two planks there is no ground for a moment.
    constexpr int kMoment = 4;
    // A drop counts as sinking when it is steeper than 45 degrees by more than 3 cm, so walking
    // down a slope is not held up.
    const bool sinks = -rise > 0.03f + glm::length(heading) * seconds;
    m_iSinking = sinks ? m_iSinking + 1 : 0;
    // Keeps the height for up to four frames; if the ground is still missing after that, the
    // object goes down. A drop of 1 m or more is not held back at all.
    if (sinks && m_iSinking <= kMoment && -rise < kHighestStep) rise = 0;
    if (std::abs(rise) < kHighestStep) {
        const float climb = IsOnLadder() ? std::abs(m_vVelocity.y) : 0;
        // At 3.5 m/s this allows 6.75 m/s up or down, or 13.5 cm in a frame of 0.02 s. On a ladder
        // the climbing speed is added, so that the object keeps up.
        const float most = (kSlowest + kSteepest * glm::length(heading) + climb) * seconds;
        place.y = transform.Position().y + std::clamp(rise, -most, most);
    }
    if (m_bTurns && SqrLength(heading) > 0.01f) {
        const Quat toward = LookRotation(heading, m_bUpright ? Vec3(0, 1, 0) : transform.Up());
        transform.SetPose(place, RotateTowards(transform.Rotation(), toward, m_fTurnSpeed * seconds));
    } else {
        transform.SetPosition(place);
    }
    // Read back for Attend, which would otherwise take the agent's own step for a move from
    // outside.
    m_vShown = transform.Position();
}

}  // namespace brakken
