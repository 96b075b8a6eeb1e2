// What the player aims at: whatever the middle of the picture shows. A thumb can't keep that on somebody who runs, let
// alone from a horse's back: who stands right beside it is meant too, the more the longer the string is drawn.
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Duel.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

constexpr float kFar = 100;
constexpr LayerMask kSolid = StaticInfo::GroundLayerMask | StaticInfo::ObstacleLayerMask | StaticInfo::PropLayerMask |
                             StaticInfo::BuildLayerMask;

struct Sighting {
    RayHit m_Hit;
    Character* m_pFoe = nullptr;
};

// Neither he himself nor his horse is meant, nor the mates before him.
Sighting SeenBeyondMates(Role& role, const Vec3& from, const Vec3& way) {
    constexpr int kMates = 12;
    constexpr float kSkin = 0.05f;
    Vec3 origin = from;
    for (int i = 0; i < kMates; ++i) {
        const RayHit hit =
            Physics::Raycast(origin, way, kUnlimited, kSolid | StaticInfo::CharacterLayerMask, ETriggers::Ignore);
        auto* met = hit ? hit.m_pCollider->TopObject().GetComponent<Character>() : nullptr;
        if (!met || (met->m_eTeam != role.m_eTeam && met != role.GetDrivableOrSelf())) return {hit, met};
        origin = hit.m_vPoint + way * kSkin;
    }
    return {};
}

// The part of him that is nearest to the line of sight, between hip and throat.
Vec3 NearestPart(const Character& foe, const Vec3& seen) {
    constexpr float kThroat = 0.8f;
    const Vec3 hip = foe.OffsetHipPos(), head = foe.OffsetHeadPos();
    const float height = std::max(head.y - hip.y, 0.1f);
    return Lerp(hip, head, std::clamp((seen.y - hip.y) / height, 0.0f, kThroat));
}

}  // namespace

Character* Role::FoeNear(const ViewRay& sight) const {
    constexpr float kMostAway = 70, kHalfWidth = 0.3f;
    constexpr float kAtOnce = 1.2f, kDrawn = 4, kSeconds = 0.7f, kThroughLens = 0.4f;  // degrees beside him
    const float share = Clamp01(m_fDrawn / kSeconds) * (m_bAim ? kThroughLens : 1);
    const float wide = std::tan(glm::radians(glm::mix(kAtOnce, kDrawn, share)));
    Character* found = nullptr;
    float least = 1;
    for (Character* foe : Match::Instance()->RefreshUsableCharacterList(m_eTeam, false, false)) {
        const float away = glm::dot(foe->OffsetHipPos() - sight.m_vOrigin, sight.m_vDirection);
        if (foe->IsDie() || away < 1 || away > kMostAway) continue;
        const Vec3 seen = sight.m_vOrigin + sight.m_vDirection * away;
        const float miss = glm::distance(NearestPart(*foe, seen), seen) / (kHalfWidth + away * wide);
        if (miss >= least || Physics::Linecast(OffsetHeadPos(), foe->OffsetHeadPos(), kSolid)) continue;
        least = miss;
        found = foe;
    }
    return found;
}

// Things nearer than 5 m are beside the camera, not what is meant.
Vec3 Role::AimedPoint() {
    constexpr float kNearest = 5;
    const ViewRay ray = CameraManager::Instance()->m_pMainCamera->ViewportRay({0.5f, 0.5f});
    const auto at = [&ray](float away) { return ray.m_vOrigin + ray.m_vDirection * away; };
    const Item* item = m_pAcitveItem.Get();
    const bool places = item && HasAnyFlag(item->m_iRootItemType, StaticInfo::DeployMask);
    const bool shoots = item && HasAnyFlag(item->m_iRootItemType, StaticInfo::PrimaryThrowMask);
    const bool fights = GameManager::Instance->m_bCombat;  // there skills fly, whatever the hand holds
    m_pAimedFoe.Clear();
    if (!places && !shoots && !fights) return at(kFar);
    const auto [hit, met] = SeenBeyondMates(*this, at(kNearest), ray.m_vDirection);
    if (met && !met->IsDie()) {
        m_pAimedFoe = met;
    } else if (Character* foe = fights && (shoots || !places) ? FoeNear(ray) : nullptr) {
        m_pAimedFoe = foe;
        return NearestPart(*foe, at(glm::dot(foe->OffsetHipPos() - ray.m_vOrigin, ray.m_vDirection)));
    }
    return hit ? hit.m_vPoint : at(kFar);
}

const Character* Role::AimedFoe() const {
    return m_fDrawn > 0 ? m_pAimedFoe.Get() : nullptr;
}

// Whom the arrow is meant for is marked while the string is drawn.
void Role::HoldString() {
    const Item* item = m_pAcitveItem.Get();
    const bool draws =
        item && HasTrunkItemType(item->m_pInitialData->m_iTrunkItemType, ETrunkItemType::Bow) && DrawsBack(*this);
    m_fDrawn = draws ? m_fDrawn + FrameTime::m_fDeltaTime : 0;
    if (draws && m_pLockCharacter != m_pAimedFoe.Get()) SetLockCharacter(m_pAimedFoe.Get());
}

}  // namespace brakken
