// What the player aims at: whatever the middle of the picture shows.
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/base/core/GameManager.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

// Neither he himself nor his horse is meant, nor the mates before him.
static RayHit SeenBeyondMates(const Role& role, const Vec3& from, const Vec3& way) {
    constexpr int kMates = 12;
    constexpr float kSkin = 0.05f;
    constexpr LayerMask kSeen = StaticInfo::GroundLayerMask | StaticInfo::ObstacleLayerMask |
                                StaticInfo::PropLayerMask | StaticInfo::BuildLayerMask | StaticInfo::CharacterLayerMask;
    Vec3 origin = from;
    for (int i = 0; i < kMates; ++i) {
        const RayHit hit = Physics::Raycast(origin, way, kUnlimited, kSeen, ETriggers::Ignore);
        const auto* met = hit ? hit.m_pCollider->TopObject().GetComponent<Character>() : nullptr;
        if (!met || (met->m_eTeam != role.m_eTeam && met != role.GetDrivableOrSelf())) return hit;
        origin = hit.m_vPoint + way * kSkin;
    }
    return {};
}

// Things nearer than 5 m are beside the camera, not what is meant.
Vec3 Role::AimedPoint() const {
    constexpr float kNearest = 5, kFar = 100;
    const ViewRay ray = CameraManager::Instance()->m_pMainCamera->ViewportRay({0.5f, 0.5f});
    const auto at = [&ray](float away) { return ray.m_vOrigin + ray.m_vDirection * away; };
    const Item* item = m_pAcitveItem.Get();
    const bool aims = item && HasAnyFlag(item->m_iRootItemType, StaticInfo::PrimaryThrowMask | StaticInfo::DeployMask);
    // In battle skills fly, whatever the hand holds.
    if (!aims && !GameManager::Instance->m_bCombat) return at(kFar);
    const RayHit hit = SeenBeyondMates(*this, at(kNearest), ray.m_vDirection);
    return hit ? hit.m_vPoint : at(kFar);
}

}  // namespace brakken
