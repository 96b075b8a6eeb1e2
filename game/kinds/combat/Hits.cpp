/*
 * Finds what stands in the way of a flying thing and deals out what follows. A caller first gets a
 * RayHit from MeetOnWay, then asks what it is and whom or what it hurts, and for a person ends in
 * Wound. MeetOnWay can come back empty, while the questions read the collider at once, so the hit
 * must be tested before they are asked. No state is kept here: the answers come from the
 * collider's layer and components and from the shooter who is passed in.
 */
#include "game/kinds/combat/Hits.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "game/base/core/Breakable.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/Shield.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

RayHit MeetOnWay(const Vec3& from, const Vec3& to) {
    return Physics::Linecast(
        from, to, StaticInfo::GroundCharacterItemVehicleObstaclePropBulletBlockLayerMask | StaticInfo::BuildLayerMask);
}

// The tank that he drives, or the gun behind which he stands.
static bool IsSeatOf(const Role& shooter, const RayHit& hit) {
    // The seat is known as an IDrivable, so it is cast to Component to reach its transform.
    // Without a seat the cast gives null and nothing counts as his.
    const auto* seat = dynamic_cast<const Component*>(shooter.m_pDrivable.Get());
    return seat && hit.m_pCollider->GetTransform().IsBelow(seat->GetTransform());
}

// In one frame an arrow flies past his own arm and whoever stands right before him.
RayHit MeetOnWay(const Vec3& from, const Vec3& to, const Role* shooter) {
    // How often the search may start anew behind something of the shooter's own.
    constexpr int kLimbs = 8;
    constexpr float kSkin = 0.02f;
    const auto isOwn = [shooter](const RayHit& hit) {
        if (!hit || !shooter) return false;
        const Character* met = PersonAt(hit);
        return met ? met == shooter || met->m_pOwner == shooter : IsSeatOf(*shooter, hit);
    };
    RayHit hit = MeetOnWay(from, to);
    for (int i = 0; i < kLimbs && isOwn(hit); ++i) {
        const Vec3 left = to - hit.m_vPoint;
        // Less than one step is left, so the way counts as free. With 0.015 to go the result is
        // empty; with 0.5 the search goes on 0.02 past the point, lest it meet the same spot
        // again.
        if (SqrLength(left) <= kSkin * kSkin) return {};
        hit = MeetOnWay(hit.m_vPoint + Normalized(left) * kSkin, to);
    }
    return hit;
}

bool IsFirm(const RayHit& hit) {
    const int layer = hit.m_pCollider->GetObject().Layer();
    // An obstacle with a physics body can be moved, so it isn't firm.
    if (StaticInfo::ObstacleLayerMask.Has(layer)) return !hit.m_pCollider->GetBody();
    return StaticInfo::GroundLayerMask.Has(layer) || StaticInfo::BuildLayerMask.Has(layer);
}

// The first match wins. An obstacle with a body isn't Firm, so it goes on to the tests for vehicle
// and prop and may end as Nothing.
EMet WhatIsAt(const RayHit& hit) {
    const int layer = hit.m_pCollider->GetObject().Layer();
    if (StaticInfo::CharacterLayerMask.Has(layer)) return EMet::Person;
    if (StaticInfo::ItemLayerMask.Has(layer)) return EMet::Item;
    if (StaticInfo::BulletBlockLayerMask.Has(layer)) return EMet::Block;
    if (IsFirm(hit)) return EMet::Firm;
    if (StaticInfo::VehicleLayerMask.Has(layer)) return EMet::Vehicle;
    return StaticInfo::PropLayerMask.Has(layer) ? EMet::Prop : EMet::Nothing;
}

Character* PersonAt(const RayHit& hit) {
    return hit.m_pCollider->TopObject().GetComponent<Character>();
}

Character* EnemyAt(const RayHit& hit, const Role* shooter) {
    Character* target = PersonAt(hit);
    // Once the shooter is null nobody counts, whatever his team was.
    const bool counts = target && shooter && target != shooter && target->m_eTeam != shooter->m_eTeam &&
                        target->m_pInvincibleClock.IsOver();
    return counts ? target : nullptr;
}

Shield* EnemyShieldAt(const RayHit& hit, const Role* shooter) {
    // The shield must sit on the very object touched, while PersonAt looks at the top of the tree.
    // One without an owner has no team and doesn't count.
    auto* shield = hit.m_pCollider->GetObject().GetComponent<Shield>();
    const bool counts = shield && shooter && shield->m_pOwner && shield->m_pOwner->m_eTeam != shooter->m_eTeam;
    return counts ? shield : nullptr;
}

bool IsBlockedAt(const RayHit& hit, Team team) {
    const auto* block = hit.m_pCollider->GetObject().GetComponent<BulletBlock>();
    return block && block->m_eTeam != team;
}

bool HitBreakableAt(const RayHit& hit, Role* attacker, float damage) {
    // Without an attacker the answer is false even if something breakable was met.
    auto* thing = attacker ? hit.m_pCollider->TopObject().GetComponent<Breakable>() : nullptr;
    if (thing) thing->BeHit(*attacker, damage);
    return thing;
}

bool HitVehicleAt(const RayHit& hit, float damage) {
    // A hit of 50 costs the vehicle 10.
    constexpr float kThroughMetal = 0.2f;
    auto* vehicle = hit.m_pCollider->TopObject().GetComponent<Vehicle>();
    if (vehicle) vehicle->BeHit(damage * kThroughMetal);
    return vehicle;
}

bool IsSeen(const Vec3& place, float within) {
    constexpr float kViewAngle = 60;
    CameraManager* camera = CameraManager::Instance();
    if (!camera) return false;
    const Vec3 away = place - camera->PosCache();
    // The angle is taken from the middle of the view, so the cone is 120 degrees wide.
    return SqrLength(away) < within * within && Angle(camera->ForwardCache(), away) < kViewAngle;
}

void Wound(Character& target, Role& shooter, Item* weapon, float damage, const RayHit& hit, const Vec3& direction) {
    constexpr float kPushDelay = 0.05f;
    const int layer = hit.m_pCollider->GetObject().Layer();
    const bool isMine = shooter.IsLocalPlayer();
    // The damage goes first, because IsDie below must already know whether this hit killed.
    const bool isHead = target.BeHit(shooter, damage, layer, QualityGrade::None);
    if (isMine || target.m_bIsVisable) target.BeHitEffect(weapon, isMine, hit.m_vPoint, direction, isHead);
    if (!target.IsDie() || !target.m_bIsVisable) return;
    target.RagdollMuscleAddForce(&hit.m_pCollider->GetTransform(), direction * DeathPushForce(layer, damage),
                                 hit.m_vPoint, kPushDelay);
}

void ShowWith(const Object& missile, Renderer* bearer) {
    if (auto* look = missile.GetInChildren<MeshRenderer>()) look->m_pBearer = bearer;
}

}  // namespace brakken
