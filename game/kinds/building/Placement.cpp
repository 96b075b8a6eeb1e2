#include "game/kinds/building/Placement.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/BuildGrid.h"
#include "game/kinds/building/ConveyorBelt.h"
#include "game/kinds/building/SimpleBuildings.h"
#include "game/kinds/places/Interact.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <array>
#include <optional>
#include <span>
#include <vector>

namespace brakken {

namespace {

constexpr float kPlaceReach = 6;
constexpr float kBehind = 2;      // reach, what is joined may begin within it and lie beyond
constexpr float kWidest = 3;      // of all pieces
constexpr float kNear = 0.7f;     // from what he looks at to a piece that joins there
constexpr float kBefore = 0.25f;  // it, on this side: nothing joins in the ground
constexpr float kInSight = 1.5f;  // from the line of sight to the middle of what is joined in the air
constexpr float kThrough = 0.7f;  // the same, where something lies behind it

constexpr LayerMask kGround = StaticInfo::GroundPropLayerMask | StaticInfo::BuildLayerMask;

Vec3 GroundBelow(const Vec3& place) {
    const RayHit below = Physics::Raycast(place, StaticInfo::m_vDown, kUnlimited, kGround, ETriggers::Ignore);
    return below ? below.m_vPoint : place;
}

// What he looks at, with the line of sight up to there.
struct Sight {
    Vec3 m_vEye, m_vAhead;
    float m_fLength = kPlaceReach + kBehind;
    RayHit m_Hit;

    Sight(const Vec3& eye, const Vec3& lookAt)
        : m_vEye(eye),
          m_vAhead(Normalized(lookAt - eye)),
          m_Hit(Physics::Raycast(eye, m_vAhead, m_fLength, kGround, ETriggers::Ignore)) {
        if (m_Hit) m_fLength = m_Hit.m_fDistance;
    }
    Vec3 Ground() const {  // within reach, or below its end
        if (m_fLength <= kPlaceReach) return m_Hit.m_vPoint;
        return GroundBelow(m_vEye + m_vAhead * kPlaceReach);
    }
    bool MeetsWall() const {  // or a rock, but no hillside
        return m_Hit && m_Hit.m_vNormal.y < 0.7f &&
               !StaticInfo::GroundLayerMask.Has(m_Hit.m_pCollider->GetObject().Layer());
    }
    // Where something so wide has room: it would hang on the wall that he looks at. Its place is then rounded toward
    // the middle of the land by up to so much.
    Vec3 GroundBefore(const Vec3& half, float rounding) const {
        const Vec3 there = Ground(), out = m_Hit.m_vNormal * Vec3(1, 0, 1);
        if (m_fLength > kPlaceReach || !MeetsWall()) return there;
        const float away = glm::dot(glm::abs(out), half) + rounding * std::max(glm::dot(out, glm::sign(there)), 0.0f);
        const RayHit below =
            Physics::Raycast(there + out * away, StaticInfo::m_vDown, kUnlimited, kGround, ETriggers::Ignore);
        return below ? below.m_vPoint : there;
    }
    // How far away he begins to look through it, if he does.
    float ThroughSpace(const Vec3& middle, const Vec3& half) const {
        const Vec3 one = (middle - half - m_vEye) / m_vAhead, other = (middle + half - m_vEye) / m_vAhead;
        const Vec3 in = glm::min(one, other), out = glm::max(one, other);
        const float begin = std::max({in.x, in.y, in.z}), end = std::min({out.x, out.y, out.z});
        return begin < end && end < m_fLength ? begin : kUnlimited;
    }
    // Whether he sees where it would stand, or nothing but the other side of a wall.
    bool Shows(const Vec3& middle, const Vec3& half) const {
        constexpr float kBeside = 0.5f;
        const auto isFree = [&](const Vec3& point) {
            const Vec3 way = Normalized(point - m_vEye);
            const float far = glm::distance(point, m_vEye) - kBeside;
            return far < 0 || (!Physics::Raycast(m_vEye, way, far, kGround, ETriggers::Ignore) &&
                               !Physics::Raycast(m_vEye + way * far, -way, far, kGround, ETriggers::Ignore));
        };
        return isFree(middle) || isFree(middle + Vec3(0, 0.9f * half.y, 0));
    }
    Vec3 PointNextTo(const Vec3& place) const {
        return m_vEye + m_vAhead * std::clamp(glm::dot(place - m_vEye, m_vAhead), 0.0f, m_fLength);
    }
};

bool IsOfHouse(const Build& build) {
    return dynamic_cast<const BuildingBlock*>(&build) != nullptr;
}

// Pieces of houses join each other, and belts do.
bool IsKin(const Build& held, const Build& other) {
    return &other != &held && !held.m_pAnchorList.empty() && !other.m_pAnchorList.empty() &&
           IsOfHouse(held) == IsOfHouse(other);
}

bool IsFence(const Build& piece) {
    return piece.m_pAnchorList.size() == 3;
}

// The space that a piece fills. All of them stand square to each other.
struct Space {
    Vec3 m_vMiddle, m_vHalf;
    Vec3 m_vAir{0};  // above a fence: nothing stands on it, nor does it in the foot of a wall

    Space(const Build& piece, const Vec3& foot, const Quat& turn)
        : m_vMiddle(foot + turn * piece.m_vMiddle),
          m_vHalf(glm::abs(turn * piece.m_pMeshRenderer->m_pMesh->m_Bounds.Size()) / 2.0f) {
        constexpr float kFloor = 0.25f;  // deeper are only the feet of a foundation
        const float feet = std::max(piece.m_fDepth - kFloor, 0.0f);
        m_vMiddle.y += feet / 2;
        m_vHalf.y -= feet / 2;
        if (IsFence(piece)) m_vAir.y = m_vHalf.y;
    }

    float DistanceTo(const Vec3& point) const {
        constexpr float kLittle = 0.01f;  // of two that hold the point the one with the nearer middle
        const Vec3 way = glm::abs(point - m_vMiddle), out = glm::max(way - m_vHalf, Vec3(0));
        return glm::length(out * Vec3(1, 1.5f, 1)) + kLittle * glm::length(way);  // rather in a row than a pile
    }
    bool IsBuried() const {  // a floor may lie level with the ground
        constexpr float kAbove = 3, kLevel = 0.3f;
        return static_cast<bool>(Physics::Raycast(m_vMiddle + Vec3(0, kAbove, 0), StaticInfo::m_vDown, kAbove - kLevel,
                                                  StaticInfo::GroundLayerMask, ETriggers::Ignore));
    }
    bool Hangs() const {  // a storey up, beyond the floor
        constexpr float kHigh = 1.5f;
        return !Physics::Raycast(m_vMiddle, StaticInfo::m_vDown, m_vHalf.y + kHigh, kGround, ETriggers::Ignore);
    }
    bool IsIn(const Space& other, float core) const {
        const Vec3 way = glm::abs(m_vMiddle + m_vAir - other.m_vMiddle - other.m_vAir);
        return glm::all(glm::lessThan(way, (m_vHalf + m_vAir + other.m_vHalf + other.m_vAir) * core));
    }
};

// A row of belts or fences goes up and down with the ground, in steps of less than a storey.
void FollowGround(Vec3& place, bool isBelt) {
    constexpr float kStep = 0.2f, kHighest = 1.5f, kDeepest = 2.4f;
    constexpr float kStepOfBelts = 1.24f;  // nothing gets farther up or down from one to the next
    const float step = GroundBelow(place + Vec3(0, kHighest, 0)).y - place.y;
    if (isBelt && std::abs(step) > kStepOfBelts) return;
    if (std::abs(step) > kStep && step < kHighest && step > -kDeepest) place.y += step;
}

// Where a belt so wide ends at a machine: on the side that he looks at, or else stands on.
Vec3 GroundBeside(const Space& machine, const Vec3& half, const Vec3& lookAt, const Vec3& eye) {
    const Vec3 to = glm::abs(lookAt - machine.m_vMiddle) - machine.m_vHalf;
    const Vec3 way = (std::max(to.x, to.z) > 0 ? lookAt : eye) - machine.m_vMiddle;
    const Vec3 out = std::abs(way.x) > std::abs(way.z) ? Vec3(glm::sign(way.x), 0, 0) : Vec3(0, 0, glm::sign(way.z));
    return GroundBelow(machine.m_vMiddle + out * (machine.m_vHalf + half));
}

// Where a machine so wide stands at the end of a belt.
Vec3 GroundBehind(const Build& belt, const Vec3& half, const Vec3& lookAt) {
    const bool isFirst = SqrLength(belt.Anchor(0) - lookAt) < SqrLength(belt.Anchor(1) - lookAt);
    const Vec3 end = belt.Anchor(isFirst ? 0 : 1);
    return GroundBelow(end + Normalized((end - belt.Foot()) * Vec3(1, 0, 1)) * half);
}

// Doors, windows and hatches fill what others leave open.
bool Fills(const Build& piece) {
    return piece.m_pAnchorList.size() == 1;
}

// What is round a piece in hand.
struct Neighbours {
    std::vector<const Build*> m_pKin;        // it may join them
    std::vector<Space> m_Taken, m_Machines;  // belts end at them

    Neighbours(const Build& held, const Vec3& eye) {
        constexpr float kSmall = 2, kFlat = 0.5f;  // a small floor still closes the corner that stairs go round
        const Vec3 size = held.m_pMeshRenderer->m_pMesh->m_Bounds.Size();
        const bool isFloor = std::max(size.x, size.z) > kSmall && size.y < kFlat;
        BuildGrid::Visit(eye, kPlaceReach + 2 * kWidest, [&](const Build& other) {
            const bool isKin = IsKin(held, other);
            if (!isKin && (IsOfHouse(held) || !other.m_pAnchorList.empty() || !other.IsSolid())) return;
            Space space(other, other.Foot(), other.Stance());
            if (!IsOfHouse(held)) space.m_vHalf.y += 1;  // no belt lies on another, nor on a machine
            if (isKin) m_pKin.push_back(&other);
            if (!isKin) m_Machines.push_back(space);
            if (!isKin || Fills(held) == Fills(other)) m_Taken.push_back(space);
            if (!isFloor || !AreStairs(other)) return;
            Space& wayUp = m_Taken.emplace_back(other, other.Foot(), other.Stance());
            wayUp.m_vMiddle.y += wayUp.m_vHalf.y;
        });
    }
    // Whether it would stand in another there. Neighbours touch, and share a corner.
    bool HaveTaken(const Space& space, float core = 0.6f) const {
        return std::ranges::any_of(m_Taken, [&](const Space& other) { return space.IsIn(other, core); });
    }
};

// Where pieces join: the middle of an edge, from the foot.
struct Edge {
    Vec3 m_vMiddle, m_vAcross{0};  // pillars look all ways
    float m_fLength = 0;
    bool m_bIsOuter;
    bool m_bIsSide;  // joins sides alone: a wall would stick in a floor, half below

    Edge(const Build& piece, const Vec3& anchor, const Quat& turn) : m_vMiddle(turn * anchor) {
        const Box& form = piece.m_pMeshRenderer->m_pMesh->m_Bounds;
        const Vec3 size = glm::round(form.Size() * 2.0f) / 2.0f, out = anchor * Vec3(1, 0, 1);
        m_bIsOuter = out != Vec3(0);
        m_bIsSide = anchor.y > 0 && anchor.y < 0.8f * form.m_vMax.y;
        m_fLength = std::abs(out.x) > std::abs(out.z) ? size.z : size.x;
        if (m_bIsOuter || size.x != size.z) m_vAcross = turn * (m_bIsOuter ? Normalized(out) : Vec3(0, 0, 1));
    }
    bool Fits(const Edge& other) const {
        const bool isEnd = m_fLength <= 1;  // walls go on at their ends, roofs along their slopes
        if (m_bIsSide || other.m_bIsSide) return m_bIsSide == other.m_bIsSide && isEnd == (other.m_fLength <= 1);
        if (m_vAcross == Vec3(0) || other.m_vAcross == Vec3(0)) return true;
        const float facing = glm::dot(m_vAcross, other.m_vAcross);
        const bool goesOn = m_bIsOuter && other.m_bIsOuter && (m_vMiddle.y > 0 || other.m_vMiddle.y > 0);
        return goesOn ? facing < -0.7f : std::abs(facing) > 0.7f;  // nothing lies over stairs, nor they under it
    }
};

// Of all places where it would join what stands there the one with the lowest measure, if that is below the limit.
// What is shorter than its neighbour joins the middle or an end of it. With a sight it joins only where he sees it.
template <class Measure>
std::optional<BuildSpot> Join(const Build& held, const Neighbours& around, const Quat& turn, float limit,
                              Measure&& measure, const Sight* sight = nullptr) {
    std::optional<BuildSpot> best;
    const bool isOfHouse = IsOfHouse(held), slides = isOfHouse && !Fills(held);
    std::vector<Edge> edges;
    for (const Vec3& anchor : held.m_pAnchorList) edges.emplace_back(held, anchor, turn);
    Space space(held, Vec3(0), turn);
    const Vec3 middle = space.m_vMiddle;
    for (const Build* other : around.m_pKin) {
        for (const Vec3& anchor : other->m_pAnchorList) {
            const Edge theirs(*other, anchor, other->Stance());
            for (const Edge& own : edges) {
                if (isOfHouse && !own.Fits(theirs)) continue;
                const Vec3 along = glm::cross(StaticInfo::m_vUp, theirs.m_vAcross);
                const float spare = slides && !own.m_bIsSide ? (theirs.m_fLength - own.m_fLength) / 2 : 0;
                const std::array<float, 3> ways{0, spare, -spare};
                for (const float slide : std::span(ways).first(spare == 0 ? 1 : 3)) {
                    Vec3 place = other->Foot() + theirs.m_vMiddle - own.m_vMiddle + along * slide;
                    space.m_vMiddle = place + middle;
                    const float value = measure(space, theirs);
                    if (value >= limit) continue;
                    if (!isOfHouse || IsFence(held)) FollowGround(place, !isOfHouse);
                    space.m_vMiddle = place + middle;
                    if (around.HaveTaken(space)) continue;
                    if (isOfHouse && space.IsBuried()) continue;
                    if (sight && !sight->Shows(space.m_vMiddle, space.m_vHalf)) continue;
                    if (IsFence(held) && own.m_bIsSide && space.Hangs()) continue;
                    limit = value;
                    best = {place, turn};
                }
            }
        }
    }
    return best;
}

}  // namespace

// It joins its neighbours next to what he looks at; else, as roofs and upper floors have nothing below them to look
// at, where he would see it; else it stands alone, if nothing stands there.
BuildSpot FindSpot(const Build& held, const Vec3& eye, const Vec3& lookAt) {
    const Sight sight(eye, lookAt);
    BuildSpot alone{sight.Ground(), AngleAxis(Build::m_fRotate + 90, StaticInfo::m_vUp)};
    const BuildSpot here = alone;
    const Vec3 half = Space(held, here.m_vPosition, here.m_qRotation).m_vHalf;
    alone.m_vPosition = sight.GroundBefore(half, IsOfHouse(held) ? 1 : 0);
    if (held.m_pAnchorList.empty() && sight.m_Hit && sight.m_fLength <= kPlaceReach) {
        const auto* belt = sight.m_Hit.m_pCollider->GetObject().GetInParents<ConveyorBelt>();
        if (belt) alone.m_vPosition = GroundBehind(*belt, half, here.m_vPosition);
    }
    held.Align(alone.m_vPosition, alone.m_qRotation);
    if (held.m_pAnchorList.empty()) return alone;

    const float near = IsOfHouse(held) ? std::max(kNear, std::max(half.x, half.z) + kBefore) : kNear;
    const Vec3 at = sight.m_Hit ? sight.m_Hit.m_vPoint + sight.m_Hit.m_vNormal * kBefore : here.m_vPosition;
    const auto toPlace = [&at](const Space& space, const Edge&) { return space.DistanceTo(at); };
    const auto toSight = [&sight](const Space& space, const Edge&) {  // as seen from the eye
        const float distance = glm::length(space.m_vMiddle - sight.PointNextTo(space.m_vMiddle));
        const bool isMeant = distance < (sight.m_Hit ? kThrough : kInSight);
        return isMeant ? distance / glm::length(space.m_vMiddle - sight.m_vEye) : kUnlimited;
    };
    const auto toOpening = [&sight](const Space& space, const Edge& wall) {
        return wall.m_vMiddle == Vec3(0) ? sight.ThroughSpace(space.m_vMiddle, space.m_vHalf) : kUnlimited;
    };
    // The last edge of a floor that he looks out over, down to the ground beyond it.
    const bool looksOut = sight.m_vAhead.y < 0 && !sight.MeetsWall();
    const bool isWall = std::min(half.x, half.z) < std::min(half.y, 1.0f);
    const Sight* seen = isWall ? &sight : nullptr;  // a floor may go on behind a wall
    const auto toEdge = [&sight](const Space& space, const Edge& floor) {
        const Vec3 across = space.m_vHalf * glm::abs(floor.m_vAcross);
        const float begin = sight.ThroughSpace(space.m_vMiddle, space.m_vHalf - 0.9f * across);
        const bool isMeant = floor.m_bIsOuter && !floor.m_bIsSide && begin < kUnlimited;
        return isMeant ? sight.m_fLength - begin : kUnlimited;
    };
    // Who looks down sees what stands up before him anyway.
    const bool isLying = half.y < std::min(half.x, half.z), isBefore = !sight.m_Hit || isLying || sight.m_vAhead.y > 0;
    const Neighbours around(held, eye);
    constexpr float kClear = 0.85f;
    const auto isTaken = [&](const BuildSpot& spot) {
        return around.HaveTaken(Space(held, spot.m_vPosition, spot.m_qRotation), kClear);
    };
    for (const Space& machine : around.m_Machines) {
        if (!Space(held, here.m_vPosition, here.m_qRotation).IsIn(machine, kClear)) continue;
        alone.m_vPosition = GroundBeside(machine, half, here.m_vPosition, eye);
        if (!isTaken(alone)) return alone;
    }
    std::optional<BuildSpot> joined;
    if (Fills(held)) joined = Join(held, around, here.m_qRotation, kPlaceReach, toOpening);
    if (Fills(held) && !joined) {  // across it, too: he sees that he has to turn it
        joined = Join(held, around, here.m_qRotation * AngleAxis(90, StaticInfo::m_vUp), kPlaceReach, toOpening);
        if (joined) joined->m_qRotation = here.m_qRotation;
    }
    if (!joined && sight.m_Hit) joined = Join(held, around, here.m_qRotation, near, toPlace, seen);
    if (!joined && isWall && looksOut) joined = Join(held, around, here.m_qRotation, kUnlimited, toEdge, seen);
    if (!joined && isBefore) joined = Join(held, around, here.m_qRotation, 1, toSight, seen);
    if (!joined && (isTaken(here) || isTaken(alone))) {
        joined = Join(held, around, here.m_qRotation, kUnlimited, toPlace, seen);
        if (!joined) joined = Join(held, around, here.m_qRotation, kUnlimited, toPlace);
    }
    return joined.value_or(alone);
}

namespace {

bool HasRoom(const Vec3& place, const CharacterInitial& who) {
    constexpr float kStep = 0.3f;
    const auto isFree = [&](float high) {
        Collider* met = nullptr;
        return Physics::OverlapSphere(place + Vec3(0, high, 0), who.m_fRadius, {&met, 1}, kGround, ETriggers::Ignore) ==
               0;
    };
    return isFree(who.m_fRadius + kStep) && isFree(who.m_fHeight - who.m_fRadius);
}

// The shortest way out of a box, or else one to wherever there is room.
Vec3 WayOut(const Build& built, const Box& form, const Vec3& at, const Character& person) {
    constexpr float kSpare = 0.1f, kFarthest = 4;
    const float room = person.m_pInitialData->m_fRadius + kSpare;
    std::vector<Vec3> ways{{form.m_vMax.x + room - at.x, 0, 0},
                           {form.m_vMin.x - room - at.x, 0, 0},
                           {0, 0, form.m_vMax.z + room - at.z},
                           {0, 0, form.m_vMin.z - room - at.z}};
    std::ranges::sort(ways, {}, SqrLength);
    for (float far = 1; far < kFarthest; ++far) {
        for (float turn = 0; turn < 360; turn += 45) ways.push_back(AngleAxis(turn, {0, 1, 0}) * Vec3(0, 0, far));
    }
    const auto free = std::ranges::find_if(ways, [&](const Vec3& way) {
        return HasRoom(person.LocalPosCache() + built.Stance() * way, *person.m_pInitialData);
    });
    return built.Stance() * (free == ways.end() ? ways.front() : *free);
}

}  // namespace

void MakeRoom(const Build& built) {
    constexpr float kStep = 0.45f;
    const auto& renderer = built.m_pMeshRenderer;
    if (!renderer || !built.IsSolid()) return;
    const Box& form = renderer->m_pMesh->m_Bounds;
    const bool isOfHouse = IsOfHouse(built);
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* person : std::vector(team.begin(), team.end())) {
            const float radius = person->m_pInitialData->m_fRadius;
            const Vec3 at = glm::inverse(built.Stance()) * (person->LocalPosCache() - built.Foot());
            const bool isBeside = at.x < form.m_vMin.x - radius || at.x > form.m_vMax.x + radius ||
                                  at.z < form.m_vMin.z - radius || at.z > form.m_vMax.z + radius;
            const bool isAbove = at.y + kStep > form.m_vMax.y;
            const bool isBelow = at.y + person->m_pInitialData->m_fHeight < form.m_vMin.y;
            if (isBeside || isAbove || isBelow || dynamic_cast<const Interact*>(person->m_pDrivable.Get())) continue;
            // Of houses one may stand in the door, and below the stairs.
            if (isOfHouse && HasRoom(person->LocalPosCache(), *person->m_pInitialData)) continue;
            person->DrivableOrSelfSetPos(person->LocalPosCache() + WayOut(built, form, at, *person));
        }
    }
}

}  // namespace brakken
