// Blows: what they cost, who is credited, and how they show.
#include "engine/animation/Animator.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

// Takes the blow's cost from his health and answers whether the head was hit, not whether he died
// of it.
bool Character::BeHit(Character& attacker, float damage, int layer, QualityGrade) {
    // Has to be read before the health changes. Later blows on a dead body then credit no second
    // kill.
    const bool wasDead = IsDie();
    const bool isLimb = StaticInfo::LimbLayerMask.Has(layer);
    const bool isHead = !isLimb && StaticInfo::HeadLayerMask.Has(layer);
    // The armor values are factors on the damage, so smaller ones protect better. A layer that is
    // neither limb nor head counts as body, as the neck does. Damage of 40 with a share of 0.5 and
    // a temporary factor of 0.8 costs 16.
    const float share = isLimb ? m_fLimbArmor : isHead ? m_fHeadArmor : m_fBodyArmor;
    const float loss = m_pTemporaryArmorClock.Value() * share * damage;
    m_pCurrentData.SetHealth(m_pCurrentData.m_fHealth - loss);

    const float drawn = attacker.MaxSuckBlood();
    // An attacker who is already healing draws nothing more, so quick blows do not pile up. The
    // heal is reckoned from the whole loss, even if less health was left.
    if (drawn != 0 && !attacker.HasBuff(BuffType::Heal)) {
        Pools::Take<HealBuff>(2)->CastDamage(attacker, 1, 1, loss * drawn, false);
    }
    // Rivals and mates are remembered apart, and harm done to oneself changes neither.
    if (attacker.m_eTeam != m_eTeam) {
        m_pRivalHostility = &attacker;
    } else if (&attacker != this) {
        m_pMateHostility = &attacker;
    }

    SetPressAAnimator(1);
    // A blow breaks off what the held item was doing, whoever struck and however little it cost.
    if (Item* item = m_pAcitveItem.Get()) {
        item->SkillEndAEvent();
        item->m_pDelayClock.Reset();
    }
    m_fBeAttackedTime = FrameTime::m_fTime;
    if (IsDie() && !wasDead) CreditKill(attacker, isHead);

    if (attacker.IsLocalPlayer()) News::PlayerHits(loss);
    if (IsLocalPlayer()) {
        News::PlayerChanged(PlayerNews::Health);
        ShakeCamera(loss);
    }
    return isHead;
}

// Whoever made him may not do so again at once, or ever.
void Character::CreditKill(Character& attacker, bool head) {
    attacker.OnKill(head, *this);
    const UnitGenerator* generator = m_pUnitGenerator.Get();
    if (!generator) return;
    if (generator->m_eCondition == GeneratorCondition::KillWriteToPrefs) {
        Preferences::SetBool(generator->PrefsKey('C'), true);
    } else if (generator->m_eCondition == GeneratorCondition::Kill) {
        // Stores the time from which this generator may make him again, not the time of death. A
        // kill at 100 seconds with condition data of 60 gives 160.
        GameManager::Instance->m_pGenerateIdTimeDict[generator->m_iId] =
            FrameTime::m_fTime + generator->m_fConditionData;
    }
}

void Character::ShakeCamera(float damage) const {
    constexpr float kTurn = 0.125f, kPush = 0.003f;
    const auto eitherWay = [](float force) { return Random::Range(0, 2) == 0 ? force : -force; };
    CameraManager* rig = CameraManager::Instance();
    if (!rig) return;
    // Turn and push draw their signs separately. A loss of 40 gives 5 and 0.12 either way, and a
    // new blow replaces the forces of the last one instead of adding to them.
    rig->m_fShakeRotForce = eitherWay(damage * kTurn);
    rig->m_fShakeZForce = eitherWay(damage * kPush);
}

// Runs on the killer. One without an entry in the settlement gets no counts, no experience and no
// message.
void Character::OnKill(bool head, Character& victim) {
    const GameManager& game = *GameManager::Instance;
    const auto found = GameManager::Instance->m_pMatchSettleDataDict.find(m_iId);
    if (found == game.m_pMatchSettleDataDict.end()) return;
    MatchSettleData& settle = found->second;
    if (head) ++settle.m_iHeadKillCount;
    // Killing a mate still raises the head, melee and total counts, but brings no enemy kill,
    // experience or message.
    if (victim.m_eTeam != m_eTeam) {
        ++settle.m_iEnemyKillCount;
        const bool learns = IsLocalPlayer() || m_pInitialData->m_eSpecialCharacter == SpecialCharacterKind::Hero;
        if (learns && !game.IsCustomBattle()) {
            LevelUp(victim.m_pInitialData->m_iExp);
        }
    }
    // Goes by what the killer holds at this moment, since the striking item is not passed along.
    if (m_pAcitveItem && m_pAcitveItem->IsMelee()) ++settle.m_iMeleeKillCount;
    ++settle.m_iKillCount;
    if (!IsLocalPlayer() || victim.m_eTeam == m_eTeam) return;
    News::Tell(Format(TextTable::EnemyDefeated, settle.m_iKillCount));
    if (head) News::PlayerHitsHead();
}

void Character::BeHitEffect(const Item* item, bool force, const Vec3& point, const Vec3& direction, bool head) {
    // Squared, so about 4.5 meters from the camera.
    constexpr float kAudibleSqrDistance = 20;
    if (!m_bIsVisable) {
        if (!force) return;
        // A forced blow on somebody unseen uncovers him and does no more: no blood, sound or
        // stagger this time.
        m_bIsVisable = true;
        SetModelVisible(true);
        return;
    }
    if (head) {
        Transform& blood = Pools::Take<HeadBlood>(1)->GetTransform();
        blood.SetPose(point, LookRotation(-direction));
    }
    constexpr float kBeforeBody = 0.25f;  // where whoever struck sees it
    Blood& blood = *Pools::Take<Blood>(1);
    blood.GetTransform().SetPosition(point - Normalized(direction) * kBeforeBody);
    const bool isPlayers = IsLocalPlayer() || (m_pOwner && m_pOwner->IsLocalPlayer());  // or his horse
    if (isPlayers || force || m_fCameraSqrDistance < kAudibleSqrDistance) {
        // Blows with fists or other parts of the body, and those without an item, sound like
        // bullets.
        const bool byBlade = item && item->IsMelee() && !item->IsPartOfBody();
        blood.PlayAudio(byBlade ? ImpactType::Melee : ImpactType::Bullet);
    }
    if (!IsDie()) Stagger(item, direction, head);
}

void Character::Stagger(const Item* item, const Vec3& direction, bool head) {
    if (item) {
        const float ofBlow = item->m_pComplexParam ? item->m_pComplexParam->m_fStiffRate : 1;
        // The product is the chance to stagger: 0.5 for the item, 1 for the blow and 0.6 for the
        // victim make 0.3. At 0 he never staggers, and without an item he always does.
        if (Random::Value() >= item->m_pInitialData->m_fStiff * ofBlow * m_pInitialData->m_fStiffRate) return;
    }
    SetHitForceAnimator(head ? 1 : 0);
    // The conjugate of a unit quaternion undoes his rotation and brings the level direction into
    // his own space. Negated, it points to where the blow came from, so one that travels along his
    // own z axis gives a HitZ of -1. These values are set before the trigger that starts the
    // animation.
    const Vec3 from = glm::conjugate(LocalQuaternionCache()) * Normalized(Vec3(direction.x, 0, direction.z));
    m_pAnimator->SetFloat(StaticInfo::HitX, -from.x);
    m_pAnimator->SetFloat(StaticInfo::HitZ, -from.z);
    SynchronizeTriggerToOthers(AnimatorAction::BeHit, kUpperBodyLayer);
    PlayVoice(m_pHurtAudioClipArray);
    StopMove();
    if (CameraManager* rig = CameraManager::Instance(); rig && IsLocalPlayer()) rig->m_pShakeClock.Restart(0.2f);
}

void Character::Stun(float seconds) {
    // A second stun neither lengthens nor restarts one that still shows its stars.
    if (!m_pInvincibleClock.IsOver() || HasBuff(BuffType::StunStar)) return;
    Pools::Take<StunStar>(seconds)->CastDamage(*this);
    m_pLoseControlClock.Restart(seconds);
    StopForInteractive();
}

}  // namespace brakken
