/*
 * Sends off the bolts of skills and staffs and decides what each does to what it meets. Shot
 * settles speed, direction and, for the dagger, its own power; after that OnImpact sorts the hit
 * in m_vRaycastHit with WhatIsAt and passes it to a helper or to HitCharacter. Burst and
 * StrikeThing end in Collect, while StrikeShield does so only at an enemy's shield. A branch of
 * OnImpact that returns without Collect lets the bolt fly on, which is how these bolts pass
 * through their caster and his things.
 */
#include "game/kinds/skills/Bolts.h"

#include "engine/physics/Collider.h"
#include "game/base/core/FrameTime.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Shield.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void Bolt::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Projectile::Shot(caster, position, direction);
    // Comes after the base call, so that the own speed has the last word. FireBall is built with 0
    // and keeps the speed that Projectile::Shot gave it.
    if (m_fOwnSpeed > 0) m_fSpeed = m_fOwnSpeed;
    GetTransform().SetLocalPose(position, LookRotation(direction));
}

// From its own place in the air: many a bolt is gone before its sound is over.
void Bolt::PlayLaunch() {
    // Squared, so 40 units, and measured from the camera to the caster, not to the bolt.
    constexpr float kAudibleSqrDistance = 1600;
    if (!m_pCaster || m_pCaster->m_fCameraSqrDistance >= kAudibleSqrDistance || !m_pAudioSource) return;
    AudioSourcePoolUnit& sound = *Pools::Take<AudioSourcePoolUnit>(2);
    sound.GetTransform().SetPosition(m_vPosition);
    sound.m_pAudioSource->m_fSpatialBlend = 1;
    sound.m_pAudioSource->PlayOneShot(m_pAudioSource->m_pClip);
}

// A person is judged by himself alone: one who is neither the caster nor his mount ends the test,
// and the item check is not reached. Items are sought among the parents, since the collider may
// sit on a part of them. Once the caster is gone, nothing counts as own.
bool Bolt::IsOwn(const RayHit& hit) const {
    Role* caster = m_pCaster.Get();
    if (!caster) return false;
    const Character* person = PersonAt(hit);
    if (person) return person == caster || person == caster->GetDrivableOrSelf();
    const Item* item = hit.m_pCollider->GetObject().GetInParents<Item>();
    return item && item->m_pOwner == caster;
}

void Bolt::Burst() {
    PlayImpact(EImpact::Surface);
    Collect();
}

void Bolt::StrikeShield(Role& caster) {
    Shield* shield = EnemyShieldAt(m_vRaycastHit, &caster);
    if (!shield) return;
    shield->Block(m_fAttack, caster);
    PlayImpact(EImpact::Shield);
    Collect();
}

// Whatever is not a vehicle is treated as breakable, so callers must pass only Vehicle or Prop.
// Breakables take the attack scaled by kThroughWood.
void Bolt::StrikeThing(EMet met, float attack) {
    if (met == EMet::Vehicle) {
        HitVehicleAt(m_vRaycastHit, attack);
    } else {
        HitBreakableAt(m_vRaycastHit, m_pCaster.Get(), attack * kThroughWood);
    }
    Burst();
}

// The own check comes first because the ball starts at its caster's hip, inside his own colliders.
// An enemy is hurt; a mate uses up the ball even if he is dead or already healing, when no new
// buff is given.
void HealBall::OnImpact() {
    Role* caster = m_pCaster.Get();
    if (!caster || IsOwn(m_vRaycastHit)) return;
    const EMet met = WhatIsAt(m_vRaycastHit);
    if (met == EMet::Item) return StrikeShield(*caster);
    if (met == EMet::Vehicle || met == EMet::Prop) return StrikeThing(met, m_fAttack);
    if (met != EMet::Person) return;  // not even the ground stops it
    if (Character* enemy = EnemyAt(m_vRaycastHit, caster)) return HitCharacter(*enemy);
    Character* mate = PersonAt(m_vRaycastHit);
    if (!mate || mate->m_eTeam != caster->m_eTeam) return;
    if (!mate->HasBuff(BuffType::Heal) && !mate->IsDie()) Heal(*mate);
    Collect();
}

// m_pCaster needs no check here or in the override: HealBall::OnImpact, which calls both, has
// already returned if he is gone.
void HealBall::Heal(Character& mate) {
    Pools::Take<HealBuff>(5)->CastDamage(mate, 0.25f, 20, m_fAttack, m_pCaster->IsLocalPlayer());
}

// Stops at firm ground and at blocks closed to the caster's team, which a HealBall ignores. This
// is tested before the caster is looked up, so it bursts there even when he is gone.
void SacreBall::OnImpact() {
    const EMet met = WhatIsAt(m_vRaycastHit);
    if (met == EMet::Firm || (met == EMet::Block && IsBlockedAt(m_vRaycastHit, m_eCasterTeam))) return Burst();
    HealBall::OnImpact();
}

void SacreBall::Heal(Character& mate) {
    Pools::Take<HealBuff>(1)->CastDamage(mate, 0.25f, 3, m_fAttack * 1.3f, m_pCaster->IsLocalPlayer());
}

// The target is chosen once, at launch. If there is none, or he is lost on the way, the ball keeps
// its last direction.
void TrackBall::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Bolt::Shot(caster, position, direction);
    m_pTarget = Match::Instance()->GetLookAtCharacter(caster, false);
}

void TrackBall::Update() {
    // At 60 frames a second this is about 0.067 radians, or 3.8 degrees, a frame; a full
    // about-turn takes some 0.8 seconds, so a quick target can slip past.
    constexpr float kTurn = 4;  // radians a second
    if (const Character* target = m_pTarget.Get()) {
        m_vDirection =
            RotateTowards(m_vDirection, target->OffsetHipPos() - m_vPosition, kTurn * FrameTime::m_fDeltaTime, 0);
        GetTransform().SetLocalRotation(LookRotation(m_vDirection));
    }
    Bolt::Update();
}

void PoisonedDagger::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Bolt::Shot(caster, position, direction);
    // Must follow Bolt::Shot, to replace the attack set there.
    SetAttack(RecordOf(MagicType::PoisonedDagger).m_fAttack);
}

// On firm ground it vanishes without the impact effect that Burst would play.
void PoisonedDagger::OnImpact() {
    if (WhatIsAt(m_vRaycastHit) == EMet::Firm) return Collect();
    Bolt::OnImpact();
}

// The blow comes first, so that a target it kills gets no poison. Poison doesn't stack: a second
// dagger of the same fan adds only its direct damage. The caster may be gone by now, hence the
// check.
void PoisonedDagger::HitCharacter(Character& target) {
    Bolt::HitCharacter(target);
    if (!target.IsDie() && !target.HasBuff(BuffType::Poison)) {
        Pools::Take<PoisonBuff>(10)->CastDamage(target, m_pCaster && m_pCaster->IsLocalPlayer());
    }
}

namespace {

// Five in a fan.
void Spit(Role& role) {
    // The view is taken from the raised starting point, not from the head. The daggers spread 20
    // degrees apart around the up axis, 80 in all, and only the middle one sounds, so the fan is
    // heard once.
    const Vec3 from = role.OffsetHeadPos() + Vec3(0, 0.2f, 0), view = ViewFrom(role, from);
    for (const float angle : {0, -20, -40, 20, 40}) {
        PoisonedDagger& dagger = *Pools::Take<PoisonedDagger>(5);
        dagger.Shot(role, from, AngleAxis(angle, StaticInfo::m_vUp) * view);
        if (angle == 0) dagger.PlayLaunch();
    }
}

}  // namespace

void RegisterBolts() {
    RegisterEffect<FireBall>({"FireBall", EEffectShape::Ball, ESprite::Flame, tint::kFire, 0.24f, 10, "FireShot"});
    RegisterEffect<HealBall>({"HealBall", EEffectShape::Ball, ESprite::Cross, tint::kHeal, 0.24f, 6, "HealShot"});
    RegisterEffect<SacreBall>({"SacreBall", EEffectShape::Ball, ESprite::Petals, tint::kGuard, 0.22f, 8, "HealShot"});
    RegisterEffect<TrackBall>({"TrackBall", EEffectShape::Ball, ESprite::Spiral, tint::kSummon, 0.24f, 8, "StaffShot"});
    RegisterEffect<PoisonedDagger>(
        {"PoisonedDagger", EEffectShape::Ball, ESprite::Drop, tint::kVenom, 0.24f, 5, "Spit", "Missile/Venom"});
    RegisterSkill({MagicType::HealBall, nullptr, [](Role& r) { Shoot<HealBall>(r, 3.5f, r.OffsetHipPos()); }});
    RegisterSkill({MagicType::PoisonedDagger, nullptr, Spit});
}

}  // namespace brakken
