/*
 * Deals a blast's damage in one call and then shows it. CastDamage gathers the colliders in the
 * radius and sends characters through Hit, which weakens the blow with distance, while each
 * vehicle is damaged once whatever number of its parts was touched. Subclasses change who is
 * spared and how a body is pushed by overriding Spares and PushCharacter. The effect comes last,
 * because ShowEffect may collect the explosion.
 */
#include "game/kinds/combat/Explosions.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Random.h"
#include "engine/sound/AudioSource.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"

#include <array>

namespace brakken {

void Explosion::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &Explosion::m_pOptimizeGroup);
    f("ExplosionSounds", &Explosion::m_pExplosionSounds);
    f("AudioSource", &Explosion::m_pAudioSource);
    f("IgnoreDistanceAttenuation", &Explosion::m_bIgnoreDistanceAttenuation);
}

int Explosion::CastDamage(Character& owner, const Vec3& position, float damage, float radius, QualityGrade grade) {
    constexpr size_t kMost = 10;
    constexpr float kOwnVehicleShare = 0.3f;
    // At most ten colliders are handled, and each part of a vehicle takes one of these places.
    std::array<Collider*, kMost> touched;
    int kills = 0;
    const size_t count = Physics::OverlapSphere(position, radius, touched, StaticInfo::VehicleWholeBodyLayerMask);
    std::vector<const Vehicle*> hit;  // they have many parts
    for (Collider* collider : std::span(touched).first(count)) {
        Object& top = collider->TopObject();
        if (auto* target = top.GetComponent<Character>()) {
            // The dead are passed over here, so whoever is dead after Hit was killed by this blast
            // and may be counted.
            if (target->IsDie() || !target->m_pInvincibleClock.IsOver() || Spares(*target, owner)) continue;
            Hit(*target, owner, position, damage, radius, grade);
            if (target->IsDie() && target->m_eTeam != owner.m_eTeam) ++kills;
        } else if (auto* vehicle = top.GetComponent<Vehicle>()) {
            if (Contains(hit, vehicle)) continue;
            hit.push_back(vehicle);
            const bool isOwn = vehicle->m_pOwner && vehicle->m_pOwner->m_eTeam == owner.m_eTeam;
            // A vehicle whose owner is on the same team takes less: 30 of 100. Distance does not
            // weaken the blow to vehicles.
            vehicle->BeHit(isOwn ? damage * kOwnVehicleShare : damage);
        }
    }
    ShowEffect(owner, position);
    return kills;
}

void Explosion::Hit(Character& target, Character& owner, const Vec3& center, float damage, float radius,
                    QualityGrade grade) const {
    constexpr float kForce = 15000, kPushDelay = 0.04f;
    const Vec3 away = target.LocalPosCache() - center;
    // Falls evenly to zero at the edge: with a radius of 5, a target 2 away takes 0.6. The clamp
    // matters because a collider can reach into the sphere while its character's position lies
    // outside.
    const float share = m_bIgnoreDistanceAttenuation ? 1 : Clamp01(1 - glm::length(away) / radius);
    const bool isHead = target.BeHit(owner, damage * share, StaticInfo::SpineTeamALayer, grade);
    // The vector keeps its length, so the push is not strongest at the centre. With a radius of 5
    // it is 12000 at distance 1, 18000 at 2, and 0 at the very middle.
    const Vec3 force = away * (kForce * share);
    PushCharacter(target, force);
    const bool isMine = owner.IsLocalPlayer();
    if (isMine || target.m_bIsVisable) target.BeHitEffect(nullptr, isMine, target.LocalPosCache(), force, isHead);
    // Only a body in view is worth a ragdoll.
    if (!target.IsDie() || !target.m_bIsVisable) return;
    target.UseRagdoll(true);
    target.RagdollWholeBodyAddForce(force, kPushDelay, target.m_pAcitveItem.Get());
}

void Explosion::ShowEffect(const Character& owner, const Vec3& center) {
    constexpr float kAlwaysSqrDistance = 200;
    float sqrDistance = 0;
    CameraManager* camera = CameraManager::Instance();
    // For the local player's own blast, or without a camera, the distance stays 0, so it is shown
    // as if close by.
    if (camera && !owner.IsLocalPlayer()) {
        const Vec3 away = center - camera->PosCache();
        sqrDistance = SqrLength(away);
        const bool isSeen = Angle(camera->ForwardCache(), away) < StaticInfo::FOV;
        // Beyond about 14 units and out of view it ends here, without particles or sound. Nearer
        // ones are shown even behind the camera.
        if (sqrDistance >= kAlwaysSqrDistance && !isSeen) return Collect();
    }
    m_pOptimizeGroup.PlayFirstInRange(sqrDistance);
    if (m_pExplosionSounds.empty()) return;
    m_pAudioSource->m_pClip = Random::OneOf(m_pExplosionSounds);
    m_pAudioSource->Play();
}

}  // namespace brakken
