#include "game/kinds/building/Placement.h"

#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/BuildGrid.h"
#include "game/kinds/building/SimpleBuildings.h"
#include "game/kinds/places/Interact.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace brakken {

namespace {

constexpr float kPlaceReach = 6;
constexpr float kNearest = 3;     // of what is joined in the air
constexpr float kBeside = 3;      // of the line of sight: from there on an anchor is not meant
constexpr float kSqrJoin = 0.5f;  // anchors that near come together
constexpr float kWidest = 3;      // from a foot to an anchor
constexpr float kInSight = 1.5f;  // from the line of sight to the middle of what is joined
constexpr float kBehind = 2;      // reach, what is joined may begin within it and lie beyond
constexpr float kSame = 0.05f;    // apart, two of a kind would stand in each other
constexpr float kLift = 1.8f;     // of a place, by the rails and sills of what stands there already

constexpr LayerMask kGround = StaticInfo::GroundPropLayerMask | StaticInfo::BuildLayerMask;

// What he looks at, with the line of sight up to there.
struct Sight {
    Vec3 m_vEye, m_vAhead;
    float m_fLength = kPlaceReach;
    bool m_bHit = false;
    const Build* m_pBuild = nullptr;

    Sight(const Vec3& eye, const Vec3& lookAt) : m_vEye(eye), m_vAhead(Normalized(lookAt - eye)) {
        const RayHit hit = Physics::Raycast(eye, m_vAhead, kPlaceReach, kGround, ETriggers::Ignore);
        m_bHit = static_cast<bool>(hit);
        if (!hit) return;
        m_fLength = hit.m_fDistance;
        m_pBuild = hit.m_pCollider->TopObject().GetComponent<Build>();
    }
    Vec3 End() const { return m_vEye + m_vAhead * m_fLength; }
    Vec3 PointNextTo(const Vec3& place, float farther = 0) const {
        return m_vEye + m_vAhead * std::clamp(glm::dot(place - m_vEye, m_vAhead), 0.0f, m_fLength + farther);
    }
};

// Who looks into the air means the anchor next to his line of sight, or else the ground below its end. What has no
// anchors of its own, such as a workbench, would hang there: it always stands on the ground.
Vec3 InTheAir(const Build& held, const Sight& sight) {
    const Vec3 end = sight.End();
    Vec3 best = end;
    float lowest = kBeside * kBeside;
    const auto lookAt = [&](const Build& other) {
        if (&other == &held) return;
        for (size_t i = 0; i < other.m_pAnchorList.size(); ++i) {
            const Vec3 anchor = other.Anchor(i);
            if (glm::dot(sight.m_vAhead, Normalized(anchor - sight.m_vEye)) < 0.1f) continue;
            const Vec3 point = sight.PointNextTo(anchor);
            const float distance = SqrLength(anchor - point);
            if (distance >= lowest) continue;
            lowest = distance;
            best = point;
        }
    };
    if (!held.m_pAnchorList.empty()) {
        BuildGrid::Visit(sight.m_vEye + sight.m_vAhead * (kPlaceReach / 2), kPlaceReach / 2 + kBeside + kWidest,
                         lookAt);
    }
    if (SqrLength(best - end) < 1e-10f) {
        const RayHit below = Physics::Raycast(end, StaticInfo::m_vDown, kUnlimited, kGround, ETriggers::Ignore);
        return below ? below.m_vPoint : end;
    }
    const bool isTooNear = SqrLength(best - sight.m_vEye) < kNearest * kNearest;
    return isTooNear ? sight.m_vEye + sight.m_vAhead * kNearest : best;
}

bool IsFloor(const Build& piece) {
    return piece.m_pMeshRenderer && IsFloor(piece.m_pMeshRenderer->m_pMesh->m_Bounds);
}

// Whether a piece in that place would stand where what is `half` as wide to each side lies.
bool Covers(const Build& piece, const BuildSpot& place, const Vec3& at, const Vec3& half) {
    constexpr float kSpare = 0.2f, kLevel = 0.5f, kThin = 0.5f;
    const Vec3 reach = glm::max(piece.m_pMeshRenderer->m_pMesh->m_Bounds.Size() / 2.0f + half - kSpare, Vec3(kThin));
    const Vec3 way = glm::abs(glm::inverse(place.m_qRotation) * (at - place.m_vPosition));
    return way.x < reach.x && way.z < reach.z && way.y < kLevel;
}

// The floor that another one would lie on: they share an edge, no more.
const Build* FloorBelow(const Build& held, const BuildSpot& place) {
    return BuildGrid::Nearest(place.m_vPosition, kWidest, [&](const Build& other) {
        if (&other == &held || !IsFloor(other)) return false;
        const Vec3 half = other.m_pMeshRenderer->m_pMesh->m_Bounds.Size() / 2.0f;
        return Covers(held, place, other.Foot(), glm::abs(glm::inverse(place.m_qRotation) * other.Stance() * half));
    });
}

// Two of a kind in the same place look like one: whoever builds a row means the next one.
bool IsTaken(const Build& held, const Vec3& place) {
    return BuildGrid::Nearest(place, kSame, [&held](const Build& other) {
        return &other != &held && other.Is(held.m_pInitialData->m_eAssetItemType);
    });
}

// Half-way up a piece only another side goes on: joined there to a floor a wall would stick in it, half below. Edges
// on the ground lie along each other, or the two would overlap by a quarter.
bool Fit(const Build& held, const Vec3& own, const Quat& turn, const Build& other, const Vec3& theirs) {
    const auto isSide = [](const Build& piece, const Vec3& anchor) {
        return anchor.y > 0 && std::ranges::any_of(piece.m_pAnchorList, [&](const Vec3& o) { return o.y > anchor.y; });
    };
    if (isSide(held, own) != isSide(other, theirs)) return false;
    return own.y != 0 || theirs.y != 0 || own == Vec3(0) || theirs == Vec3(0) ||
           std::abs(glm::dot(turn * Normalized(own), other.Stance() * Normalized(theirs))) > 0.7f;
}

// Moves it so that one of its anchors lies on one of a neighbour: where that takes it least far. Else, as roofs and
// upper floors have nothing below them to look at, where it comes to stand in his line of sight.
bool Join(const Build& held, const Sight& sight, BuildSpot& place) {
    float lowest = kUnlimited;
    const bool isFloor = IsFloor(held);
    const float sqrInSight = sight.m_bHit ? kSqrJoin : kInSight * kInSight;
    float lowestInSight = 1;  // of the farther one, seen from the eye
    std::optional<Vec3> best, bestInSight;
    const auto compare = [&](const Vec3& joined, bool isAlong) {
        const float distance = SqrLength(joined - place.m_vPosition);
        const Vec3 middle = joined + place.m_qRotation * held.m_vMiddle;
        const float sqrAside = SqrLength(middle - sight.PointNextTo(middle, sight.m_bHit ? 0 : kBehind));
        const float aside = sqrAside < sqrInSight ? sqrAside / SqrLength(middle - sight.m_vEye) : 1;
        const BuildSpot there{joined, place.m_qRotation};
        const bool isMeant =
            distance < kSqrJoin || (isAlong && sight.m_bHit && Covers(held, there, place.m_vPosition, Vec3(0)));
        const bool isNearer = isMeant && distance < lowest;
        if ((!isNearer && aside >= lowestInSight) || IsTaken(held, joined)) return;
        if (isFloor && FloorBelow(held, there)) return;
        if (isNearer) {
            lowest = distance;
            best = joined;
        }
        if (aside < lowestInSight) {
            lowestInSight = aside;
            bestInSight = joined;
        }
    };
    const Vec3 ahead = place.m_qRotation * Vec3(0, 0, 1);  // walls stand along the edge of a floor
    BuildGrid::Visit(sight.m_vEye, kPlaceReach + 2 * kWidest, [&](const Build& other) {
        if (&other == &held) return;
        for (size_t i = 0; i < other.m_pAnchorList.size(); ++i) {
            for (const Vec3& own : held.m_pAnchorList) {
                if (!Fit(held, own, place.m_qRotation, other, other.m_pAnchorList[i])) continue;
                const Vec3 edge = other.Stance() * other.m_pAnchorList[i];
                const bool isAlong = own == Vec3(0) && std::abs(glm::dot(Normalized(edge), ahead)) > 0.9f;
                compare(other.Anchor(i) - place.m_qRotation * own, isFloor || isAlong);
            }
        }
    });
    if (!best) best = bestInSight;
    if (best) place.m_vPosition = *best;
    return best.has_value();
}

// Who looks at one of its kind that stands alike, as when he has just placed it, means the next in the row, not one
// inside it.
bool GoOn(const Build& held, const Build* met, const Sight& sight, BuildSpot& place) {
    if (!met || !met->Is(held.m_pInitialData->m_eAssetItemType)) return false;
    if (std::abs(glm::dot(met->Stance(), place.m_qRotation)) < 0.999f) return false;
    std::optional<Vec3> best;
    float lowest = kPlaceReach * kPlaceReach;
    for (const Vec3& end : held.m_pAnchorList) {
        const Vec3 other(-end.x, end.y, -end.z);
        if (end == other || std::ranges::find(held.m_pAnchorList, other) == held.m_pAnchorList.end()) continue;
        const Vec3 step = place.m_qRotation * (end - other);
        Vec3 next = met->Foot() + step;
        while (IsTaken(held, next)) next += step;
        const float distance = SqrLength(next - sight.End());
        if (distance >= lowest) continue;
        lowest = distance;
        best = next;
    }
    if (best) place.m_vPosition = *best;
    return best.has_value();
}

}  // namespace

BuildSpot FindSpot(const Build& held, const Vec3& eye, const Vec3& lookAt) {
    const Sight sight(eye, lookAt);
    BuildSpot place{sight.m_bHit ? sight.End() : InTheAir(held, sight),
                    AngleAxis(Build::m_fRotate + 90, StaticInfo::m_vUp)};
    if (Join(held, sight, place) || GoOn(held, sight.m_pBuild, sight, place)) return place;
    held.Align(place.m_vPosition, place.m_qRotation);
    const auto stands = [&place](const Build& other) {
        return SqrLength((other.Foot() - place.m_vPosition) * Vec3(1, 0, 1)) < kSame * kSame;
    };
    GoOn(held, IsFloor(held) ? FloorBelow(held, place) : BuildGrid::Nearest(place.m_vPosition, kLift, stands), sight,
         place);
    return place;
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
    const bool isOfHouse = dynamic_cast<const BuildingBlock*>(&built) != nullptr;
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
