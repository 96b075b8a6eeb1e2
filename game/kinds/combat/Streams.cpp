/*
 * Flies wide attacks and beams, which can meet several people before they end. ComplexProjectile
 * replaces Fly by a sweep of a ball or a box, at most one hit a frame, and sorts the hit by
 * WhatIsAt; FlameThrower just gives it a form and an earlier end of its way. Beam keeps
 * Projectile's Fly but has its own OnImpact and draws a line behind itself. Both remember the ids
 * of those they wounded until the next Shot. That Shot must come after m_fCollectTime is set,
 * since ComplexProjectile derives the end of its movement from it.
 */
#include "game/kinds/combat/Streams.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Particles.h"
#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Shield.h"
#include "game/kinds/combat/GunWeapon.h"
#include "game/kinds/combat/Hits.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void ComplexProjectile::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Projectile::Shot(caster, position, direction);
    // The form's speed replaces the weapon's, but the attack stays the weapon's. The rotation
    // below is kept for the box, which doesn't turn on the way.
    m_fSpeed = m_Form.m_fSpeed;
    m_qCastRotation = LookRotation(direction);
    GetTransform().SetLocalPose(position, m_qCastRotation);
    m_pPenetrateUnitHashSet.clear();
    m_bStopped = false;
    m_fMoveEndTime = m_fCollectTime;
}

// Once stopped it still moves but looks for nothing more; after m_fMoveEndTime it stands still and
// just waits to be collected.
void ComplexProjectile::Update() {
    if (m_fCollectTime <= FrameTime::m_fTime) return Collect();
    if (FrameTime::m_fTime >= m_fMoveEndTime) return;
    const Vec3 step = m_vDirection * (FrameTime::m_fDeltaTime * m_fSpeed);
    m_vPosition += step;
    if (m_Form.m_bTransformMove) GetTransform().SetLocalPosition(m_vPosition);
    if (m_bStopped) return;
    m_vRaycastHit = Sweep(step);
    if (m_vRaycastHit) OnImpact();
}

// From one step ahead back to where it was.
RayHit ComplexProjectile::Sweep(const Vec3& step) const {
    const LayerMask layers = m_Form.m_bIgnoreGround
                                 ? StaticInfo::CharacterItemVehicleObstaclePropBulletBlockLayerMask
                                 : StaticInfo::GroundCharacterItemVehicleObstaclePropBulletBlockLayerMask;
    // m_vPosition has already moved. With a step of 0.14 from 0 it is at 0.14; the sweep starts at
    // 0.28 and runs 0.28 back to 0. Two frames in a row thus cover part of the same way, and
    // Counts keeps a person from being wounded twice.
    const Vec3 from = m_vPosition + step;
    const float length = 2 * glm::length(step);
    return m_Form.m_bBall ? Physics::SphereSweep(from, m_Form.m_vHalfSize.x, -step, length, layers)
                          : Physics::BoxSweep(from, m_Form.m_vHalfSize, m_qCastRotation, -step, length, layers);
}

// Each once; the one beyond the count still feels it.
bool ComplexProjectile::Counts(int id) {
    if (m_Form.m_iPenetrateCount > 0) {
        if (Contains(m_pPenetrateUnitHashSet, id)) return false;
        m_pPenetrateUnitHashSet.push_back(id);
    }
    m_bStopped =
        static_cast<int>(m_pPenetrateUnitHashSet.size()) > m_Form.m_iPenetrateCount || m_Form.m_iPenetrateCount == 0;
    return true;
}

// Without a caster it passes through everything. Firm things and barriers that block end it; props
// and vehicles take their damage and let it go on.
void ComplexProjectile::OnImpact() {
    Role* caster = m_pCaster.Get();
    if (!caster) return;
    switch (WhatIsAt(m_vRaycastHit)) {
        case EMet::Person:
            if (Character* target = PersonAt(m_vRaycastHit)) HitPerson(*target, *caster);
            return;
        case EMet::Item:
            if (Shield* shield = EnemyShieldAt(m_vRaycastHit, caster); shield && Counts(shield->m_iId)) {
                caster->m_pRunForbidClock.Restart();
                shield->Block(m_fAttack, *caster);
            }
            return;
        case EMet::Firm:
            HitBreakableAt(m_vRaycastHit, caster, m_fAttack);
            return Collect();
        case EMet::Prop:
            HitBreakableAt(m_vRaycastHit, caster, m_fAttack);
            return;
        case EMet::Block:
            if (IsBlockedAt(m_vRaycastHit, m_eCasterTeam)) Collect();
            return;
        case EMet::Vehicle:
            HitVehicleAt(m_vRaycastHit, m_fAttack);
            return;
        default:
            return;
    }
}

void ComplexProjectile::HitPerson(Character& target, Role& caster) {
    constexpr float kShareOfMates = 0.3f, kPushDelay = 0.05f;
    const bool isMate = target.m_eTeam == caster.m_eTeam;
    if (&target == &caster || &target == caster.GetDrivableOrSelf() || target.IsDie()) return;
    // Counts comes last because it writes: an enemy who is invincible mustn't use up a place or
    // stop the flight. Mates aren't asked about that clock, and they do use up a place.
    if ((!isMate && !target.m_pInvincibleClock.IsOver()) || !Counts(target.m_iId)) return;
    const float damage = isMate ? m_fAttack * kShareOfMates : m_fAttack;
    caster.m_pRunForbidClock.Restart();
    // Compares where the two look, not where they stand: below 0 they look against each other. The
    // shield then takes the blow though the sweep met the body.
    const bool facesCaster = glm::dot(target.ForwardCache(), caster.ForwardCache()) < 0;
    if (target.m_iPressBAnimator == 0 && target.m_pAcitveShield && facesCaster) {
        return target.m_pAcitveShield->Block(damage, caster);
    }
    const int layer = m_vRaycastHit.m_pCollider->GetObject().Layer();
    const bool isHead = target.BeHit(caster, damage, layer, QualityGrade::None);
    const bool isMine = caster.IsLocalPlayer();
    const Vec3 way = Normalized(m_vDirection);
    const float force = DeathPushForce(layer, damage);
    Transform* bone = &m_vRaycastHit.m_pCollider->GetTransform();
    if (isMine || target.m_bIsVisable) {
        // Asked after BeHit, so the dead aren't knocked down. A factor of 0.5 and a rate of 0.4
        // give one chance in five; a factor of 0 never does it.
        if (!target.IsDie() && Random::Value() < m_Form.m_fKnockdownFactor * target.m_pInitialData->m_fKnockdownRate) {
            target.IfHaveDrivableExit();
            target.FallDown();
            Vec3 push = way * (10 * force);
            // A push downward is turned up and doubled, so -3 becomes 6 and lifts the body off the
            // ground.
            if (push.y < 0) push.y *= -2;
            target.RagdollMuscleAddForce(bone, push, m_vRaycastHit.m_vPoint, kPushDelay);
        }
        target.BeHitEffect(caster.m_pAcitveItem.Get(), isMine, target.OffsetHeadPos(),
                           target.LocalPosCache() - caster.LocalPosCache(), isHead);
    }
    // Asked anew, since BeHit may have killed him. The dead get the plain force, without the
    // tenfold push.
    if (target.IsDie() && target.m_bIsVisable) {
        target.RagdollMuscleAddForce(bone, way * force, m_vRaycastHit.m_vPoint, kPushDelay);
    }
}

// What isn't named keeps its default: a penetration of 0, so the first one it counts stops it, and
// no knockdown. The object stays where it was shot while the ball flies on unseen.
FlameThrower::FlameThrower()
    : ComplexProjectile({.m_fSpeed = 7,
                         .m_vHalfSize = Vec3(0.5f),
                         .m_bBall = true,
                         .m_bIgnoreGround = true,
                         .m_bTransformMove = false}) {}

void FlameThrower::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    constexpr float kRest = 0.7f;
    ComplexProjectile::Shot(caster, position, direction);
    // After the base's Shot, which would overwrite it. If it is to be collected in 2 seconds, it
    // moves for 1.3 and comes about 9 units far.
    EndMoveAt(m_fCollectTime - kRest);
}

void Beam::Describe(Fields& f) {
    Projectile::Describe(f);
    f("Line", &Beam::m_pLine);
}

void Beam::Update() {
    constexpr float kLongest = 14;
    Projectile::Update();
    // Projectile::Update may have collected it, and OnPush has then hidden the line; going on
    // would show it again.
    if (!m_bActiveGo || !m_pLine) return;
    // After 30 units the line runs from 16 to 30; before 14 it reaches back to the start. It is
    // switched on here and not in Shot, where it would still hold the points of the last flight.
    m_pLine->m_vPoints = {MoveTowards(m_vPosition, m_vStart, kLongest), m_vPosition};
    m_pLine->SetEnabled(true);
}

void Beam::OnPush() {
    if (m_pLine) m_pLine->SetEnabled(false);
}

void Beam::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Projectile::Shot(caster, position, direction);
    m_vStart = position;
    GetTransform().SetLocalPose(position, LookRotation(direction));
    m_pPenetrateUnitHashSet.clear();
}

// Returning without Collect lets it go on. Teams aren't asked about people, so a mate is wounded
// with the full attack. Unlike HitCharacter it leaves m_vPosition alone, and Fly can find the next
// person in the same frame.
void Beam::OnImpact() {
    constexpr size_t kThrough = 2;
    Role* caster = m_pCaster.Get();
    if (!caster) return;
    const EMet met = WhatIsAt(m_vRaycastHit);
    if (met == EMet::Nothing || (met == EMet::Block && !IsBlockedAt(m_vRaycastHit, m_eCasterTeam))) return;
    // Marks the ground and goes on from the end of this frame's stretch.
    if (met == EMet::Firm) return PlayImpact(EImpact::Surface);
    if (met == EMet::Item) {
        Shield* shield = EnemyShieldAt(m_vRaycastHit, caster);
        if (!shield) return;
        shield->Block(m_fAttack, *caster);
        PlayImpact(EImpact::Shield);
        return Collect();
    }
    if (met == EMet::Person) {
        Character* target = PersonAt(m_vRaycastHit);
        const bool counts =
            target && target != caster && target != caster->GetDrivableOrSelf() && target->m_pInvincibleClock.IsOver();
        if (!counts || Contains(m_pPenetrateUnitHashSet, target->m_iId)) return;
        Wound(*target, *caster, m_pWeapon.Get(), m_fAttack, m_vRaycastHit, GetTransform().Forward());
        m_pPenetrateUnitHashSet.push_back(target->m_iId);
        // The first two let it through; the third is wounded as well and ends it.
        if (m_pPenetrateUnitHashSet.size() > kThrough) Collect();
        return;
    }
    if (met == EMet::Vehicle) HitVehicleAt(m_vRaycastHit, m_fAttack);
    if (met == EMet::Prop) HitBreakableAt(m_vRaycastHit, caster, m_fAttack * kThroughWood);
    PlayImpact(EImpact::Surface);
    Collect();
}

// The muzzle is quenched before the view is tested, so that happens for hits nobody sees too. The
// gun is the one in his hand now, not the one it was shot with.
void Beam::PlayImpact(EImpact kind) {
    constexpr float kSeen = 50, kEverywhere = 1e5f;
    Item* held = m_pCaster ? m_pCaster->m_pAcitveItem.Get() : nullptr;
    const auto* gun = held ? Object::As<GunWeapon>(held) : nullptr;
    if (gun) gun->QuenchMuzzle();
    const bool isMine = m_pCaster && m_pCaster->IsLocalPlayer();
    if (!IsSeen(m_vRaycastHit.m_vPoint, isMine ? kEverywhere : kSeen)) return;
    const BeamImpact& impact = *Pools::Take<BeamImpact>(3);
    impact.GetTransform().SetPosition(m_vRaycastHit.m_vPoint);
    const Vec3 away = m_vRaycastHit.m_vPoint - CameraManager::Instance()->PosCache();
    // A shield passes 0, as if it were right before the camera, whatever its real distance.
    impact.Play(kind == EImpact::Shield ? 0 : SqrLength(away));
}

void BeamImpact::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &BeamImpact::m_pOptimizeGroup);
}

// ComplexProjectile isn't among them: its constructor is protected and wants a form, so it exists
// just through its children.
void RegisterStreams() {
    RegisterComponent<FlameThrower>("FlameThrower");
    RegisterComponent<Beam>("Beam");
    RegisterComponent<BeamImpact>("BeamImpact");
}

}  // namespace brakken
