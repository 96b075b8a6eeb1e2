/*
 * Carries what was shot along its way, frame by frame, and settles what becomes of it at the
 * things it meets. Shot comes first and copies speed, attack and penetration from the caster's
 * active item. Update then collects the projectile once its time is up, or has Fly advance it,
 * search the stretch just covered, leave the hit in m_vRaycastHit and call the virtual OnImpact.
 * Objects are used again, so OnPush and Shot between them must clear what the last flight left.
 * Position and hit are shared: an OnImpact that moves m_vPosition also ends Fly's search for that
 * frame.
 */
#include "game/kinds/combat/Projectiles.h"

#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/scene/Random.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Shield.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Explosions.h"
#include "game/kinds/combat/Hits.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

// Describe is static, so a class must call its base's by name, or the base's fields would be left
// out.
void Projectile::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("SpeedY", &Projectile::m_fSpeedY);
    f("AudioSource", &Projectile::m_pAudioSource);
    f("AudioClipArray", &Projectile::m_pAudioClipArray);
}

// The clip is picked here and not in Shot, so a projectile that is shot again keeps its sound.
void Projectile::OnNewInstance() {
    if (m_pAudioClipArray.empty() || !m_pAudioSource) return;
    m_pAudioSource->m_pClip = Random::OneOf(m_pAudioClipArray);
}

// Without an active item speed, attack and penetration are 0. The team is kept apart from the
// caster, so IsBlockedAt can still be asked once he is gone.
void Projectile::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Item* weapon = caster.m_pAcitveItem.Get();
    m_pCaster = &caster;
    m_eCasterTeam = caster.m_eTeam;
    SetEffectSide(GetObject(), m_eCasterTeam != Match::Instance()->m_ePlayerTeam);
    m_pWeapon = weapon;
    m_vPosition = position;
    m_vDirection = direction;
    m_fSpeed = weapon ? weapon->m_pCurrentData.m_fBoltFlySpeed : 0;
    m_fAttack = weapon ? weapon->Attack() : 0;
    m_iPenetrateLeft = weapon ? weapon->m_pInitialData->m_byPenetrate : 0;
    // Ids kept from the last flight would let those people go unhurt in this one.
    m_pHitUnitIdSet.clear();
}

void Projectile::PlayFlyAudio() {
    if (m_pAudioSource) m_pAudioSource->PlayDelayed(0.1f);
}

void Projectile::Update() {
    if (m_fCollectTime <= FrameTime::m_fTime) return Collect();
    Fly(m_fSpeedY, false);
}

// The step uses the old direction; the bend counts from the next frame. The direction isn't
// brought back to length 1, so the level speed stays and the fall grows steadily: at speed 50 and
// a drop of 0.03 it gains 1.5 units per second downward in each second.
void Projectile::Fly(float drop, bool turn) {
    constexpr int kMost = 16;
    constexpr float kSkin = 0.02f;
    Vec3 from = m_vPosition;
    m_vPosition += m_vDirection * (FrameTime::m_fDeltaTime * m_fSpeed);
    m_vDirection.y -= FrameTime::m_fDeltaTime * drop;
    Transform& transform = GetTransform();
    transform.SetLocalPose(m_vPosition, turn ? LookRotation(m_vDirection) : transform.LocalRotation());
    // Whoever lets it pass gives no cover to those right behind him, however far it flies in a frame.
    const Vec3 to = m_vPosition;
    // m_vPosition equals `to` exactly until OnImpact moves it, as HitCharacter and Stick do. The
    // rest of this stretch then no longer holds, and the next frame starts from the new place.
    for (int i = 0; i < kMost && m_bActiveGo && m_vPosition == to; ++i) {
        m_vRaycastHit = MeetOnWay(from, to, m_pCaster.Get());
        if (!m_vRaycastHit) return;
        const Vec3 met = m_vRaycastHit.m_vPoint, left = to - met;
        // The next search begins 0.02 past the hit, so as not to find the same surface again. With
        // no more than that left, the step would reach or pass `to`, or normalize a vector of
        // length 0.
        const bool isLast = IsFirm(m_vRaycastHit) || SqrLength(left) <= kSkin * kSkin;
        OnImpact();
        if (isLast) return;
        from = met + Normalized(left) * kSkin;
    }
}

// To return without Collect is to fly on: so it goes with a body that EnemyAt refuses, a shield
// that isn't an enemy's, and a barrier that doesn't block the caster's team.
void Projectile::OnImpact() {
    constexpr int kThroughGround = 30;
    const RayHit& hit = m_vRaycastHit;
    Role* caster = m_pCaster.Get();
    const int layer = hit.m_pCollider->GetObject().Layer();
    if (StaticInfo::CharacterLayerMask.Has(layer)) {
        if (Character* target = EnemyAt(hit, caster)) HitCharacter(*target);
        return;
    }
    if (StaticInfo::ItemLayerMask.Has(layer)) {
        Shield* shield = EnemyShieldAt(hit, caster);
        if (!shield) return;
        shield->Block(m_fAttack, *caster);
        PlayImpact(EImpact::Shield);
        return Collect();
    }
    if (StaticInfo::BulletBlockLayerMask.Has(layer)) {
        if (!IsBlockedAt(hit, m_eCasterTeam)) return;
    } else if (IsFirm(hit)) {
        // Ground is marked but doesn't stop it. m_vPosition already lies at the end of the frame's
        // stretch, past the surface, and the next frame starts there.
        if (m_iPenetrateLeft >= kThroughGround) return PlayImpact(EImpact::Surface);
    } else if (StaticInfo::VehicleLayerMask.Has(layer)) {
        HitVehicleAt(hit, m_fAttack);
    } else if (!StaticInfo::PropLayerMask.Has(layer)) {
        return;
    }
    HitBreakableAt(hit, caster, m_fAttack * kThroughWood);
    PlayImpact(EImpact::Surface);
    Collect();
}

// A penetration of 3 wounds three: the first two bring it down to 2 and then to 1, and at 1 the
// third body ends the flight. With 1 or 0 the first body does.
void Projectile::HitCharacter(Character& target) {
    const bool goesThrough = m_iPenetrateLeft > 1;
    if (goesThrough) {
        if (Contains(m_pHitUnitIdSet, target.m_iId)) return;
        m_pHitUnitIdSet.push_back(target.m_iId);
    }
    const Vec3 forward = GetTransform().Forward();
    Wound(target, *m_pCaster.Get(), m_pWeapon.Get(), m_fAttack, m_vRaycastHit, forward);
    if (!goesThrough) return Collect();
    // The frame may have carried it farther, so it is set back to just past the body, lest it skip
    // whoever stands close behind. At a radius of 0.4 it goes on 0.8 beyond the hit.
    m_vPosition = m_vRaycastHit.m_vPoint + forward * (2 * target.m_pInitialData->m_fRadius);
    GetTransform().SetLocalPosition(m_vPosition);
    --m_iPenetrateLeft;
}

// Seen before the camera and near; the player sees all of his own.
void Projectile::PlayImpact(EImpact kind) {
    constexpr float kViewAngle = 60, kSeenSqrDistance = 2500;
    CameraManager* camera = CameraManager::Instance();
    if (!camera) return;
    const Vec3 away = m_vPosition - camera->PosCache();
    const float sqrDistance = SqrLength(away);
    const bool isMine = m_pCaster && m_pCaster->IsLocalPlayer();
    // The angle counts for his own shots too; the limit of 50 units (2500 squared) is waived for
    // them.
    if (Angle(camera->ForwardCache(), away) >= kViewAngle || (sqrDistance >= kSeenSqrDistance && !isMine)) return;

    ImpactEffect& effect = *Pools::Take<ImpactEffect>(3);
    effect.GetTransform().SetPose(m_vRaycastHit.m_vPoint, LookRotation(m_vRaycastHit.m_vNormal));
    // A stranger's hit 30 units away (900 squared) gets 2, one 40 away (1600) gets 1. The player's
    // own gets 3 even at 60.
    const int detail = sqrDistance < 500 || isMine ? 3 : sqrDistance < 1000 ? 2 : 1;
    effect.Play(kind == EImpact::Shield ? 4 : detail);
}

void Bullet::Describe(Fields& f) {
    Projectile::Describe(f);
    f("TrailRendererArray", &Bullet::m_pTrailRendererArray);
}

// Else the next flight would begin with a streak from where this one ended.
void Bullet::OnPush() {
    for (const Ref<TrailRenderer>& trail : m_pTrailRendererArray) trail->Clear();
}

void Arrow::Describe(Fields& f) {
    Projectile::Describe(f);
    f("TrailRenderer", &Arrow::m_pTrailRenderer);
}

void Arrow::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Projectile::Shot(caster, position, direction);
    // Stick leaves this true, and Update doesn't fly an arrow that is stopped.
    m_bStopped = false;
    GetTransform().SetLocalPose(position, LookRotation(direction));
    m_pTrailRenderer->SetEnabled(caster.IsLocalPlayer());
}

void Arrow::Update() {
    constexpr float kDrop = 0.03f;  // archers reckon with it: SpeedY in assets/trees/Shared
    constexpr float kBottom = -100;
    if (m_fCollectTime <= FrameTime::m_fTime) return Collect();
    if (!m_bStopped) Fly(kDrop, true);
    if (m_vPosition.y < kBottom) Collect();
}

// Undoes Stick and StickIn. Without it the next shot would start switched off and still hang on
// what the last one hit.
void Arrow::OnPush() {
    SetEnabled(true);
    m_pTrailRenderer->SetEnabled(false);
    GetTransform().SetParent(nullptr);
    ShowWith(GetObject(), nullptr);
}

void Arrow::OnImpact() {
    const RayHit& hit = m_vRaycastHit;
    Role* caster = m_pCaster.Get();
    const int layer = hit.m_pCollider->GetObject().Layer();
    if (StaticInfo::CharacterLayerMask.Has(layer)) {
        if (Character* target = EnemyAt(hit, caster)) return StickIn(*target);
        // A rider shoots over his own people, and past the ears of his horse.
        const auto* mate = hit.m_pCollider->TopObject().GetComponent<Character>();
        if (mate && caster && mate != caster && mate->m_eTeam == caster->m_eTeam && !caster->m_pDrivable) Collect();
    } else if (StaticInfo::ItemLayerMask.Has(layer)) {
        if (Shield* shield = EnemyShieldAt(hit, caster)) StickIn(*shield);
    } else if (IsFirm(hit)) {
        HitBreakableAt(hit, caster, m_fAttack * kThroughWood);
        Stick(nullptr);
    } else if (StaticInfo::BulletBlockLayerMask.Has(layer)) {
        if (IsBlockedAt(hit, m_eCasterTeam)) Collect();
    } else if (HitBreakableAt(hit, caster, m_fAttack * kThroughWood) || StaticInfo::PropLayerMask.Has(layer) ||
               (StaticInfo::VehicleLayerMask.Has(layer) && HitVehicleAt(hit, m_fAttack))) {
        // The tests stop at the first that holds: a vehicle is damaged here just when nothing
        // broke and it is no prop. If HitVehicleAt then says no, the arrow flies on.
        Collect();
    }
}

// It hangs on the collider that was hit and so moves with that part of the body. An attack of 20
// wounds with 30 here, while a shield loses 1 to it.
void Arrow::StickIn(Character& target) {
    Wound(target, *m_pCaster.Get(), m_pWeapon.Get(), m_fAttack * 1.5f, m_vRaycastHit, GetTransform().Forward());
    Stick(&m_vRaycastHit.m_pCollider->GetTransform());
    target.m_pArrowList.emplace_back(this);
    ShowWith(GetObject(), target.m_pSkinnedMeshRenderer.Get());
}

// Into the list first: a shield that breaks takes its arrows along.
void Arrow::StickIn(Shield& shield) {
    Stick(&shield.GetTransform());
    shield.m_pArrowList.emplace_back(this);
    ShowWith(GetObject(), shield.m_pMeshRenderer.Get());
    // Nothing that touches the arrow may follow: if the shield breaks, this arrow may already be
    // collected.
    shield.Block(m_fAttack * 0.05f, *m_pCaster.Get());
}

// It goes in more or less deep. What it sticks in decides how long it stays.
void Arrow::Stick(Transform* place) {
    constexpr float kShallowest = 0.5f;
    m_bStopped = true;
    m_pTrailRenderer->SetEnabled(false);
    Transform& transform = GetTransform();
    // Drawn back along its own direction: at 0 its origin lies on the hit point, at 0.5 half a
    // unit before it.
    m_vPosition = m_vRaycastHit.m_vPoint - transform.Forward() * Random::Range(0.0f, kShallowest);
    transform.SetPosition(m_vPosition);
    // In the ground it stays enabled, and Update collects it in time. On a body or a shield it is
    // switched off, and the holder of m_pArrowList has to let it go, as Shield::OnPush does.
    if (!place) return;
    transform.SetParent(place);
    SetEnabled(false);
}

void Rocket::Describe(Fields& f) {
    Projectile::Describe(f);
    f("ExplosionRadius", &Rocket::m_fExplosionRadius);
    f("TrailRenderer", &Rocket::m_pTrailRenderer);
    f("MeshRenderer", &Rocket::m_pMeshRenderer);
    f("ParticleSystem", &Rocket::m_pParticleSystem);
}

void Rocket::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Projectile::Shot(caster, position, direction);
    // OnPush takes it out again. The two belong together, or a rocket that no longer flies would
    // stay in the match's set.
    Match::Instance()->m_pAllDamageUnitHashSet.insert(this);
    if (m_pMeshRenderer) m_pMeshRenderer->SetEnabled(true);
    m_pParticleSystem->Play();
}

// What was met isn't asked, and the blast shows in any case. Damage needs a caster who is still
// there.
void Rocket::OnImpact() {
    Explosion& blast = *Pools::Take<Explosion>(3);
    blast.GetTransform().SetPosition(m_vRaycastHit.m_vPoint);
    if (m_pCaster) {
        blast.CastDamage(*m_pCaster.Get(), m_vRaycastHit.m_vPoint, m_fAttack, m_fExplosionRadius, QualityGrade::None);
    }
    Collect();
}

void Rocket::OnPush() {
    if (m_pMeshRenderer) m_pMeshRenderer->SetEnabled(false);
    if (m_pTrailRenderer) m_pTrailRenderer->Clear();
    if (Match* match = Match::Instance()) match->m_pAllDamageUnitHashSet.erase(this);
}

void Missile::Shot(Role& caster, const Vec3& position, const Vec3& direction) {
    Projectile::Shot(caster, position, direction);
    m_vTargetDirection = direction;
    m_vAimedPoint = caster.m_vLookAtPos;
    // Up is turned about the forward axis: 0 leaves it straight up, 90 either way lays it level to
    // one side, so before the caster's own rotation it never points down.
    const Quat aside = AngleAxis(Random::Range(-90.0f, 90.0f), StaticInfo::m_vForward);
    m_vDirection = caster.m_pTransform->Rotation() * aside * StaticInfo::m_vUp;
    // This and the attack below must come after Projectile::Shot, which sets both from the weapon.
    // An attack of 40 becomes 10.
    m_fSpeed = 20;
    m_fTurnRate = Random::Range(15.0f, 20.0f);
    m_fAttack *= 0.25f;
    GetTransform().SetLocalPose(position, LookRotation(m_vDirection));
}

void Missile::Update() {
    if (m_fCollectTime <= FrameTime::m_fTime) return Collect();
    const Vec3 flown = m_vDirection, left = m_vAimedPoint - m_vPosition;
    // It aims anew while the point lies more than 1 ahead. Nearer or past it the last direction
    // stays, so it flies on and doesn't circle back.
    if (glm::dot(left, m_vTargetDirection) > 1) m_vTargetDirection = Normalized(left);
    Fly(0, true);
    // At 0.02 seconds a frame and a rate of 15 it turns by 0.3 of the difference. The blend is
    // shorter than 1 in a bend, so the missile slows there: halfway through a right angle the
    // length is about 0.71, a speed of 14.
    m_vDirection = Lerp(flown, m_vTargetDirection, FrameTime::m_fDeltaTime * m_fTurnRate);
}

}  // namespace brakken
