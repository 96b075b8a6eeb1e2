/*
 * Answers the probes in three lists, one list in each frame, chosen by the frame's remainder. The
 * probes' positions become rays that are cast together; those that miss are tried again a little
 * aside, and the answers go back into the probes. Rays, hits and probes belong together by index.
 */
#include "game/base/core/GroundRays.h"

#include "engine/physics/Physics.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/tables/data/StaticInfo.h"

#include <array>
#include <vector>

namespace brakken {

namespace {

constexpr float kRayLength = 1;
constexpr float kFoot = 0.05f;  // wider than the seams between planks

std::array<std::vector<GroundProbe*>, 3>& Groups() {
    static std::array<std::vector<GroundProbe*>, 3> groups;
    return groups;
}

}  // namespace

// Remembers its place in the list so that Stop needs no search. m_iGroup must stay as it is until
// Stop, which uses it to find the list again.
void GroundProbe::Start() {
    if (m_bAsking) return;
    m_bAsking = true;
    auto& group = Groups()[static_cast<size_t>(m_iGroup)];
    m_iPlace = group.size();
    group.push_back(this);
}

// The last probe moves into the gap: of A, B, C without A remain C, B. Its m_iPlace has to follow,
// or its own Stop would take out another.
void GroundProbe::Stop() {
    if (!m_bAsking) return;
    m_bAsking = false;
    auto& group = Groups()[static_cast<size_t>(m_iGroup)];
    group[m_iPlace] = group.back();
    group[m_iPlace]->m_iPlace = m_iPlace;
    group.pop_back();
}

void CastGroundRays() {
    static std::vector<Probe> rays;
    static std::vector<RayHit> hits;
    const auto& group = Groups()[static_cast<size_t>(FrameTime::m_iTimeframeCountRemainder3)];
    if (group.empty()) return;
    rays.clear();
    for (const GroundProbe* probe : group) {
        // The ray ends 1 minus the offset below the position.
        rays.push_back({probe->m_vPosition + Vec3(0, StaticInfo::GroundRaycastOffset, 0), {0, -1, 0}, kRayLength});
    }
    hits.assign(group.size(), {});
    constexpr LayerMask kFirm =  // one stands on bridges, piers and roofs too
        StaticInfo::GroundWholeBodyObstaclePropLadderLayerMask | StaticInfo::BuildLayerMask;
    Physics::RaycastAll(rays, hits, kFirm, ETriggers::Ignore);
    for (size_t i = 0; i < group.size(); ++i) {
        // A ray may fall right through a seam. One step along x and one along z get off it
        // whichever of the two axes it follows; the first hit ends the search.
        for (const Vec3& aside : {Vec3(kFoot, 0, 0), Vec3(0, 0, kFoot)}) {
            if (hits[i]) break;
            hits[i] = Physics::Raycast(rays[i].m_vOrigin + aside, {0, -1, 0}, kRayLength, kFirm, ETriggers::Ignore);
        }
        group[i]->m_bHit = static_cast<bool>(hits[i]);
        group[i]->m_vHitNormal = hits[i].m_vNormal;
        // The height of a normal of length 1 is the cosine of the slope: 0.5 at 60 degrees.
        group[i]->m_fSlopeDot = hits[i].m_vNormal.y;
    }
}

void StartGroundRays() {
    World::AddToStage(EStage::GroundRays, CastGroundRays);
}

}  // namespace brakken
