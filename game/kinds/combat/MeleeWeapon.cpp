/*
 * Runs a melee swing from its start to what it strikes. OnChargeStart pays stamina and resets the
 * swing; then, while the owner's state is Damage, each LateUpdate sweeps a box along the path of
 * the striking point and passes what it meets to OnCastHit. That sorts by layer into shields,
 * people, and vehicles or breakable things. A swing is stopped by setting the owner's charge state
 * to End, which IsStriking reads, so hits and sweeps share that state and the list of those
 * already struck.
 */
#include "game/kinds/combat/MeleeWeapon.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Particles.h"
#include "engine/scene/Random.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/base/view/CameraManager.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Shield.h"
#include "game/kinds/combat/Hits.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

void MeleeWeapon::Describe(Fields& f) {
    Item::Describe(f);
    f("PenetrateCount", &MeleeWeapon::m_iPenetrateCount);
    f("WeaponTrail", &MeleeWeapon::m_pWeaponTrail);
}

void MeleeWeapon::BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) {
    Item::BePickUp(owner, stack, staysOwnerless);
    SetAudioSpatialBlend(owner);
    m_eAmmoPenetrationGrade = m_pInitialData->m_eGrade;
    // The sweep looks for the other side's people, so the mask follows the owner's team at the
    // moment of pickup. Any team but TeamB gets the mask against TeamB.
    m_iCastLayerMask = owner.m_eTeam == Team::TeamB ? StaticInfo::CharacterTeamAItemVehicleObstaclePropLayerMask
                                                    : StaticInfo::CharacterTeamBItemVehicleObstaclePropLayerMask;
}

void MeleeWeapon::OnAim() {
    News::PlayerSees(Crosshair::None);
}

void MeleeWeapon::OnChargeStart() {
    Item::OnChargeStart();
    m_pOwner->m_pCurrentData.m_fStamina -= m_pInitialData->m_fStamina;
    ++m_iAttackCount;
    m_pPenetrateUnitHashSet.clear();
    // The stored positions are still those of the last swing. Without this the first sweep would
    // reach from there to here and strike whatever lies between.
    m_bSkipFrame = true;
    m_pOwner->SetPressAAnimator(1);
    if (m_pComplexParam) {
        ComplexParamCastSize();
    } else {
        m_pCastStart = m_pDefaultCastStart;
        m_vPhysicalSize = m_vDefaultPhysicalSize;
    }
}

static constexpr float kBladeHeardSqr = 120;

// A blow that was held back is heard when it is let go; all others as they swing.
void MeleeWeapon::OnSwing() {
    if (m_pOwner->m_fCameraSqrDistance < kBladeHeardSqr) PlayAudio(m_pSkillAAudioClipArray);
    m_pPenetrateUnitHashSet.clear();
}

void MeleeWeapon::OnChargeEnd() {
    // Read before the base call, so that it is the state in which the blow was let go.
    const bool wasHeld = m_pOwner->m_eChargeState == EChargeState::Charging;
    Item::OnChargeEnd();
    if (wasHeld && m_pOwner->m_fCameraSqrDistance < kBladeHeardSqr) PlayAudio(m_pSkillAAudioClipArray);
}

void MeleeWeapon::OnTouchDownC(Role& user) {
    user.Roll(*this);
}

// True just in the Damage phase, and not while the owner still suffers from a blocked blow.
// Callers rely on it to mean that there is an owner.
bool MeleeWeapon::IsStriking() const {
    const Role* owner = m_pOwner.Get();
    if (!owner || owner->m_eChargeState != EChargeState::Damage || !owner->m_pBeBlockClock.IsOver()) return false;
    const Ragdoll* ragdoll = owner->m_pRagdoll.Get();
    return !ragdoll || ragdoll->Mode() != ERagdollMode::Active;  // who stands again strikes again
}

void MeleeWeapon::LateUpdate() {
    UpdateForceStep();
    const bool strikes = IsStriking();
    // Called in idle frames too, or the trail would go on emitting after the swing.
    TrailBlade(strikes);
    if (!strikes) return;
    m_vPreCastPos.resize(1);
    Sweep(*m_pCastStart, m_vPreCastPos.front());
    m_bSkipFrame = false;
}

// Seen from near, the blade leaves a band of light behind.
void MeleeWeapon::TrailBlade(bool strikes) {
    constexpr float kSeenSqrDistance = 400;
    TrailRenderer* trail = m_pWeaponTrail.Get();
    if (!trail) return;
    trail->m_bEmits = strikes;
    // The trail is switched on here but not off: when the swing ends it just stops emitting. The
    // owner may be read because a strike implies one.
    if (strikes && m_pOwner->m_bIsVisable && m_pOwner->m_fCameraSqrDistance < kSeenSqrDistance) trail->SetEnabled(true);
}

void MeleeWeapon::StartSeveral() {
    SelectAttackDirection();
    m_pCastStartList.clear();
    // Named in full, as a virtual call would come back here through ComplexMonsterHand without
    // end. The list is emptied before it and checked after it, so a swing has at least one point
    // to sweep.
    MeleeWeapon::OnChargeStart();
    if (m_pCastStartList.empty()) m_pCastStartList.push_back(m_pCastStart);
}

void MeleeWeapon::SweepSeveral() {
    UpdateForceStep();
    const bool strikes = IsStriking();
    TrailBlade(strikes);
    if (!strikes) return;
    m_vPreCastPos.resize(m_pCastStartList.size());
    // Asked again before each point, since a hit by one limb can end the swing for the rest.
    for (size_t i = 0; i < m_pCastStartList.size() && IsStriking(); ++i) Sweep(*m_pCastStartList[i], m_vPreCastPos[i]);
    m_bSkipFrame = false;
}

// The box goes from one step ahead of the point back to where it was.
void MeleeWeapon::Sweep(Transform& point, Vec3& previous) {
    const Vec3 current = point.Position();
    // Points backwards, from where the point is to where it was. In the first frame it is zero and
    // the box stays in place.
    const Vec3 delta = m_bSkipFrame ? Vec3(0) : previous - current;
    // The box starts at current - delta and covers twice the step. From 0 to 1 in one frame, it
    // starts at 2 and runs back to 0, so fast swings don't skip thin targets.
    previous = current;
    const RayHit hit = Physics::BoxSweep(current - delta, m_vPhysicalSize, point.Rotation(), delta,
                                         2 * glm::length(delta), m_iCastLayerMask);
    if (hit) OnCastHit(hit, delta);
}

void MeleeWeapon::OnCastHit(const RayHit& hit, const Vec3& delta) {
    const Object& touched = hit.m_pCollider->GetObject();
    if (StaticInfo::ItemLayerMask.Has(touched.Layer())) {
        Shield* shield = touched.GetInParents<Shield>();
        if (shield && shield->m_pOwner && shield->m_pOwner->m_eTeam != m_pOwner->m_eTeam) {
            HitShield(*shield, hit.m_vPoint);
        }
    } else if (StaticInfo::CharacterLayerMask.Has(touched.Layer())) {
        if (Character* target = hit.m_pCollider->TopObject().GetComponent<Character>()) {
            HitCharacter(*target, hit, delta);
        }
    } else if ((StaticInfo::VehicleLayerMask.Has(touched.Layer()) && HitVehicleAt(hit, Attack())) ||
               HitBreakableAt(hit, m_pOwner.Get(), Attack())) {
        // Vehicles and breakable things stop the swing, however many people the weapon can pass
        // through.
        m_pOwner->m_eChargeState = EChargeState::End;
        if (hit.m_pCollider->TopObject().GetComponent<Item>()) PlayImpact(hit);  // a wall, not a tree
        EndureHandle();
    }
}

// Dust from a wall; other things scatter their own chips.
void MeleeWeapon::PlayImpact(const RayHit& hit) const {
    constexpr int kDust = 2;
    if (!m_pOwner->m_bIsVisable) return;
    ImpactEffect& effect = *Pools::Take<ImpactEffect>(3);
    effect.GetTransform().SetPose(hit.m_vPoint, LookRotation(hit.m_vNormal));
    effect.Play(kDust);
}

namespace {

// Whose speed counts: that of the mount, where there is one.
const Character& BodyOf(const Character& character) {
    const Character* body = character.GetDrivableOrSelf();
    return body ? *body : character;
}

Vec3 VelocityOf(const Character& body, bool byAgent) {
    // A kinematic controller doesn't move the body itself, so its speed is taken from the
    // navigation agent.
    return byAgent ? body.m_pNavMeshAgent->Velocity() : body.m_pCharacterController->Velocity();
}

bool MovesByAgent(const Character& character) {
    return character.m_pCharacterController->IsKinematic();
}

// Riding into somebody hurts more, above all with a spear.
float ChargeFactor(const Character& attacker, const Character& target, int trunks) {
    constexpr float kFromSqrSpeed = 20;
    const Character& from = BodyOf(attacker);
    const Vec3 speed = VelocityOf(BodyOf(target), MovesByAgent(target)) - VelocityOf(from, MovesByAgent(from));
    // Height counts for less: the vertical speed is cut to three quarters before it is squared.
    const float sqrSpeed = speed.x * speed.x + speed.z * speed.z + 0.75f * speed.y * (0.75f * speed.y);
    if (sqrSpeed <= kFromSqrSpeed) return 1;
    const float most = HasTrunkItemType(trunks, ETrunkItemType::Spear) ? 4 : 1.75f;
    // Grows with the fourth power of speed. A square of 50 gives 0.5, so a spear does 2.5 times
    // the damage and others 1.375; from about 71 on it stays at 4 and 1.75.
    return 1 + (most - 1) * std::min(1.0f, sqrSpeed * sqrSpeed * 0.0002f);
}

}  // namespace

// The factors multiply: an attack of 20 with a rate of 1.2 from a hammer on heavy armor makes 36,
// before the speed of riding is counted.
float MeleeWeapon::DamageTo(const Character& target) const {
    float damage = Attack();
    if (m_pComplexParam) damage *= m_pComplexParam->m_fAttackRate;
    const int trunks = m_pInitialData->m_iTrunkItemType;
    if (HasTrunkItemType(trunks, ETrunkItemType::Hammer) &&
        HasTrunkItemType(target.m_pInitialData->m_iCanUseTrunkItemType, ETrunkItemType::HeavyArmor)) {
        damage *= 1.5f;
    }
    return damage * ChargeFactor(*m_pOwner, target, trunks);
}

// Whether this one is hit at all by a swing that goes through several; the last one stops it.
bool MeleeWeapon::PassesOn(const Character& target) {
    if (m_iPenetrateCount > 0) {
        // The box can touch the same body for several frames; without this list it would be hurt
        // in each of them.
        if (Contains(m_pPenetrateUnitHashSet, target.m_iId)) return false;
        m_pPenetrateUnitHashSet.push_back(target.m_iId);
        // With a count of 2 the first two are passed through, and the third is still hit but ends
        // the swing. With 0 the first one ends it.
        if (static_cast<int>(m_pPenetrateUnitHashSet.size()) <= m_iPenetrateCount) return true;
    }
    m_pOwner->m_eChargeState = EChargeState::End;
    return true;
}

void MeleeWeapon::HitCharacter(Character& target, const RayHit& hit, const Vec3& delta) {
    Role& owner = *m_pOwner;
    // PassesOn must stay last: it notes the target and may end the swing, which friends, the dead,
    // the invincible and the owner's own mount must not cause.
    if (target.m_iId == owner.m_iId || &target == &BodyOf(owner) || target.IsDie() || target.m_eTeam == owner.m_eTeam ||
        !target.m_pInvincibleClock.IsOver() || !PassesOn(target)) {
        return;
    }
    const float damage = DamageTo(target);
    owner.m_pRunForbidClock.Restart();
    // Below 0 the two look in opposing directions, so the blow comes from the front, where a
    // raised shield can catch it.
    const bool facesOwner = glm::dot(target.ForwardCache(), owner.ForwardCache()) < 0;
    if (target.m_iPressBAnimator == 0 && target.m_pAcitveShield && facesOwner) {
        return HitShield(*target.m_pAcitveShield, target.m_pAcitveShield->m_pCollider->Bounds().Center());
    }

    const int layer = hit.m_pCollider->GetObject().Layer();
    const bool isHead = target.BeHit(owner, damage, layer, QualityGrade::None);
    if (owner.IsLocalPlayer()) JoltView(0.9f, 0.05f);
    const float force = DeathPushForce(layer, damage);
    // As delta points back along the swing, so does this; the pushes turn it round with a minus.
    const Vec3 direction = Normalized(delta);
    KnockDown(target, hit, force, direction);
    // Shown along the line from owner to target, not along the blade.
    target.BeHitEffect(this, owner.IsLocalPlayer(), hit.m_vPoint, target.LocalPosCache() - owner.LocalPosCache(),
                       isHead);
    HitAdditionalAffect(target, damage);
    // KnockDown leaves the dead alone, so this is the push for whoever died of the blow.
    if (target.IsDie() && target.m_bIsVisable) {
        target.RagdollMuscleAddForce(&hit.m_pCollider->GetTransform(), direction * -force, hit.m_vPoint, 0.05f);
    }
    EndureHandle();
}

void MeleeWeapon::KnockDown(Character& target, const RayHit& hit, float force, const Vec3& direction) {
    constexpr float kMostLift = 9000;  // half a metre
    if (!m_pComplexParam) return;
    // Weapon, move and target all have a say, and a zero in any of them rules it out. A chance of
    // 0.1 becomes 0.2 against a rider, or 0.4 with a pole.
    float chance =
        m_pComplexParam->m_fKnockdownRate * m_pInitialData->m_fKnockdown * target.m_pInitialData->m_fKnockdownRate;
    if (target.m_pDrivable) {
        chance *= HasTrunkItemType(m_pInitialData->m_iTrunkItemType, ETrunkItemType::Pole) ? 4.0f : 2.0f;
    }
    if (target.IsDie() || chance <= Random::Value()) return;
    // Out of sight nobody sees the fall, so he merely leaves his mount, if he has one.
    if (!m_pOwner->IsLocalPlayer() && !target.m_bIsVisable) return target.IfHaveDrivableExit();

    target.FallDown();
    Vec3 push = direction * (-10 * force);
    // A downward push of 3000 becomes 6000 upwards; one of 6000 would become 12000 and is held at
    // 9000.
    if (push.y < 0) push.y = std::min(push.y * -2, kMostLift);  // who is struck down bounces
    target.RagdollMuscleAddForce(&hit.m_pCollider->GetTransform(), push, hit.m_vPoint, 0.05f);
}

// The swing ends here, and its owner is open for a moment.
void MeleeWeapon::HitShield(Shield& shield, const Vec3& point) {
    constexpr float kOpenSeconds = 1.5f;
    Role& owner = *m_pOwner;
    owner.m_pRunForbidClock.Restart();
    // Just for show and control: an owner out of sight skips both branches but is still blocked by
    // the clock below.
    if (owner.m_bIsVisable && m_bFullBodyAnimation) {
        owner.StopForAttack();
        owner.m_pLoseControlClock.Restart(kOpenSeconds);
        owner.SynchronizeTriggerToOthers(AnimatorAction::Blocked, kFullBodyLayer);
    } else if (owner.m_bIsVisable) {
        // The recoil starts as far from its end as the swing had come: after 0.3 of the swing it
        // begins at 0.7.
        const float played = owner.m_pAnimator->CurrentState(kUpperBodyLayer).m_fNormalizedTime;
        owner.m_pAnimator->Play(StaticInfo::BeBlock, kUpperBodyLayer, 1 - played);
    }
    owner.m_bStartFocusIK = false;
    // Ending the swing stops this blow; the clock also keeps a new one from striking until it runs
    // out.
    owner.m_pBeBlockClock.Restart(kOpenSeconds);
    owner.m_eChargeState = EChargeState::End;
    // The shield must have an owner here; OnCastHit checks that before it calls.
    Role& holder = *shield.m_pOwner;
    if (holder.m_iPressBAnimator == 0) owner.m_pCurrentData.m_fStamina -= 8;
    Splinter(shield, point, owner.OffsetHeadPos());
    if (owner.IsLocalPlayer()) {
        JoltView(1.6f, -0.15f);
        PlaySoundAt("Caught", point);
    }
    if (holder.IsLocalPlayer()) {
        JoltView(0.7f, -0.06f);
        PlaySoundAt("Parried", point);
    }
    const bool isAxe = HasTrunkItemType(m_pInitialData->m_iTrunkItemType, ETrunkItemType::Axe);
    // Axes wear shields down: an attack of 20 arrives as 90.
    shield.Block(isAxe ? Attack() * 4.5f : Attack(), owner);
    EndureHandle();
}

void HandWeapon::SetToInactive() {
    m_eCollectState = ECollectState::Inactive;
    CollectBeThrow(-1);
}

}  // namespace brakken
