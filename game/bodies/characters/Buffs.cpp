#include "game/bodies/characters/Buffs.h"

#include "engine/scene/Random.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/view/LensEffect.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/GunWeapon.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

void BuffUnitBase::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &BuffUnitBase::m_pOptimizeGroup);
}

void BuffUnitBase::OnNewInstance() {
    GetTransform().SetPosition(StaticInfo::InvalidPos);
}

void BuffUnitBase::Begin(Character& owner, BuffType type, EAnchor anchor) {
    m_pOwner = &owner;
    m_eType = type;
    m_eAnchor = anchor;
    owner.m_pPlayingBuffHashSet.insert(type);
    Follow();
}

void BuffUnitBase::Show(bool force) const {
    constexpr float kFullRate = 60, kFarther = 10000;
    const float sqrDistance = m_pOwner->m_fCameraSqrDistance;
    const float atThisRate = Lerp(sqrDistance * kFarther, sqrDistance, Match::Instance()->m_fFPS / kFullRate);
    m_pOptimizeGroup.PlayFirstInRange(force ? 0 : atThisRate);
}

float BuffUnitBase::TimeLeft() const {
    return m_fCollectTime - FrameTime::m_fTime;
}

void BuffUnitBase::SpeedOwnerUp(float speed, float animation, float recoil) const {
    m_pOwner->m_fTemporarySpeed = speed;
    m_pOwner->m_pTemporarySpeedClock.Restart(TimeLeft());
    m_pOwner->m_pTemporaryAnimationSpeedClock.SetTemporary(TimeLeft(), animation);
    m_pOwner->m_pTemporaryGunRecoilSpeedClock.SetTemporary(TimeLeft(), recoil);
}

void BuffUnitBase::Update() {
    if (m_fCollectTime < FrameTime::m_fTime) return Collect();
    Follow();
}

// Out of sight it waits far away.
bool BuffUnitBase::Follow() {
    const Character* owner = m_pOwner.Get();
    if (!owner || owner->IsDie()) {
        Collect();
        return false;
    }
    Vec3 place = owner->LocalPosCache();
    if (!owner->m_bIsVisable) {
        place = StaticInfo::InvalidPos;
    } else if (m_eAnchor == EAnchor::Hip) {
        place = owner->OffsetHipPos();
    } else if (m_eAnchor != EAnchor::Feet) {
        place = owner->OffsetHeadPos() + Vec3(0, m_eAnchor == EAnchor::AboveHead ? 0.25f : 0, 0);
    }
    if (place != GetTransform().LocalPosition()) GetTransform().SetLocalPosition(place);
    return true;
}

void BuffUnitBase::OnPush() {
    if (Character* owner = m_pOwner.Get()) owner->m_pPlayingBuffHashSet.erase(m_eType);
}

void HealBuff::CastDamage(Character& owner, float interval, int count, float amount, bool force) {
    Begin(owner, BuffType::Heal, EAnchor::Feet);
    Show(force);
    owner.m_pHealOrInjuryClock.Restart(interval);
    owner.m_iHealOrInjuryCout = count;
    owner.m_fHealOrInjury = amount;
}

void PoisonBuff::CastDamage(Character& owner, bool force) {
    constexpr float kSlowSeconds = 8, kBite = -3.3f, kRounding = 0.01f;
    Begin(owner, BuffType::Poison, EAnchor::Head);
    Show(force);
    owner.m_fTemporarySpeed = -3;
    owner.m_pTemporarySpeedClock.Restart(kSlowSeconds);
    owner.m_pHealOrInjuryClock.Restart(1);
    owner.m_iHealOrInjuryCout = static_cast<int>(TimeLeft() + kRounding);
    owner.m_fHealOrInjury = kBite;
}

void ShieldBuff::Describe(Fields& f) {
    BuffUnitBase::Describe(f);
    f("AudioSource", &ShieldBuff::m_pAudioSource);
}

void ShieldBuff::CastDamage(Character& owner, bool force) {
    constexpr float kShortest = 0.1f, kLongest = 10, kAudibleSqrDistance = 400;
    Begin(owner, BuffType::Shield, EAnchor::Hip);
    Show(force);
    owner.m_pInvincibleClock.Restart(TimeLeft() < 0 ? kShortest : std::min(TimeLeft(), kLongest));
    if (m_pAudioSource && owner.m_fCameraSqrDistance < kAudibleSqrDistance) m_pAudioSource->Play();
}

void CelerityBuff::CastDamage(Character& owner) {
    Begin(owner, BuffType::Celerity, EAnchor::Feet);
    Show();
    SpeedOwnerUp(4, 2, 0.75f);
}

void AssaultBuff::CastDamage(Character& owner) {
    Begin(owner, BuffType::Assault, EAnchor::Head);
    Show();
    owner.m_pTemporaryAnimationSpeedClock.SetTemporary(TimeLeft(), 2);
    owner.m_pTemporaryGunRecoilSpeedClock.SetTemporary(TimeLeft(), 0.5f);
    owner.m_pTemporaryStaminaClock.SetTemporary(TimeLeft(), 10 * owner.MaxStamina());
    owner.m_pCurrentData.m_fStamina = owner.MaxStamina();
    auto* gun = dynamic_cast<GunWeapon*>(owner.m_pAcitveItem.Get());
    if (!gun) return;
    const int full = gun->m_pInitialData->m_iMagAmmo;
    gun->m_pCurrentData.m_iMagAmmo = std::min(2 * full, gun->m_pCurrentData.m_iMagAmmo + full);
}

void Nothingness::CastDamage(Character& owner) {
    Begin(owner, BuffType::Nothingness, EAnchor::Hip);
    Show();
    owner.m_pInvincibleClock.Restart(TimeLeft());
    owner.m_fTemporarySpeed = 10;
    owner.m_pTemporarySpeedClock.Restart(TimeLeft() / 2);
}

void StunStar::CastDamage(Character& owner) {
    Begin(owner, BuffType::StunStar, EAnchor::Head);
    Show();
}

void SilenceBuff::CastDamage(Character& owner) {
    Begin(owner, BuffType::Silence, EAnchor::AboveHead);
    Show();
    owner.m_pSilenceClock.Restart(TimeLeft());
    if (owner.IsLocalPlayer()) News::PlayerChanged(PlayerNews::Silence);
}

void SilenceBuff::OnPush() {
    BuffUnitBase::OnPush();
    if (m_pOwner && m_pOwner->IsLocalPlayer()) News::PlayerChanged(PlayerNews::Skills);
}

void BlindnessBuff::CastDamage(Character& owner) {
    Begin(owner, BuffType::Blindness, EAnchor::Head);
    Show();
    m_vWanderOffset = {Random::Range(-10, 10), 0, Random::Range(-10, 10)};
    if (owner.IsLocalPlayer()) Match::Instance()->Launch(Match::Instance()->Mute(TimeLeft()));
    if (LensEffect* lens = LensEffect::Instance(); lens && owner.IsLocalPlayer()) lens->PlayBlindness(TimeLeft());
}

// He staggers about and looks away.
void BlindnessBuff::Update() {
    BuffUnitBase::Update();
    Character* owner = m_pOwner.Get();
    if (!owner || !m_bActiveGo) return;
    owner->m_vAIDestination = owner->LocalPosCache() + m_vWanderOffset;
    owner->m_vAIFocusPos = m_vWanderOffset;
}

void TauntBuff::CastDamage(Character& owner, Character& taunter) {
    Begin(owner, BuffType::TauntBuff, EAnchor::AboveHead);
    Show();
    m_pSource = &taunter;
    if (!owner.IsLocalPlayer()) return;
    const std::string& name = RecordOf(MagicType::Taunt).m_sName;
    News::Tell(Format(TextTable::SufferedFrom, name));
}

void TauntBuff::Update() {
    BuffUnitBase::Update();
    if (!m_bActiveGo) return;
    const Character* taunter = m_pSource.Get();
    if (!taunter || taunter->IsDie()) return Collect();
    Character& owner = *m_pOwner.Get();
    const Vec3 there = taunter->LocalPosCache();
    if (!owner.IsLocalPlayer()) {
        owner.m_vAIDestination = there;
    } else if (owner.m_bIsClimb) {
        owner.Climb(there);
    } else if (IDrivable* drivable = owner.m_pDrivable.Get()) {
        drivable->Move(there);
    } else {
        owner.Move(there);
    }
}

void StrikeAuraBuff::CastDamage(Character& owner, float attack, Character& source, BuffUnitBase& aura) {
    Begin(owner, BuffType::StrikeAuraBuff, EAnchor::Head);
    Show();
    m_pSource = &source;
    m_pAura = &aura;
    owner.m_pTemporaryAttackClock.SetTemporary(TimeLeft(), attack);
}

void StrikeAuraBuff::Update() {
    constexpr float kReach = 10;
    if (!Follow()) return;
    Character& owner = *m_pOwner.Get();
    const Character* source = m_pSource.Get();
    const bool holds = m_pAura && source && !source->IsDie() &&
                       SqrLength(source->LocalPosCache() - owner.LocalPosCache()) <= kReach * kReach;
    if (!holds) return Collect();
    owner.m_pTemporaryAttackClock.Restart();
}

void StrikeAuraBuff::OnPush() {
    BuffUnitBase::OnPush();
    if (Character* owner = m_pOwner.Get()) owner->m_pTemporaryAttackClock.Reset();
}

void DecelerationAreaBuff::CastDamage(Character& owner, DecelerationArea& area, const Vec3& center) {
    owner.StopMove();
    Begin(owner, BuffType::DecelerationAreaBuff, EAnchor::Feet);
    m_pArea = &area;
    m_vAreaCenter = center;
    SpeedOwnerUp(-3, 0.6f, 2.5f);
}

void DecelerationAreaBuff::Update() {
    constexpr float kReach = 5;
    if (!Follow()) return;
    Character& owner = *m_pOwner.Get();
    if (!m_pArea || SqrLength(owner.LocalPosCache() - m_vAreaCenter) > kReach * kReach) return Collect();
    owner.m_pTemporarySpeedClock.Restart();
    owner.m_pTemporaryAnimationSpeedClock.Restart();
    owner.m_pTemporaryGunRecoilSpeedClock.Restart();
}

void DecelerationAreaBuff::OnPush() {
    BuffUnitBase::OnPush();
    Character* owner = m_pOwner.Get();
    if (!owner) return;
    owner->m_fTemporarySpeed = 0;
    owner->m_pTemporarySpeedClock.Reset();
    owner->m_pTemporaryAnimationSpeedClock.Reset();
    owner->m_pTemporaryGunRecoilSpeedClock.Reset();
}

void StrikeAura::CastDamage(Character& owner, const Magic& magic) {
    Begin(owner, BuffType::None, EAnchor::Feet);
    Show();
    m_fAttack = magic.m_fAttack;
}

void StrikeAura::Update() {
    constexpr float kReach = 10;
    if (!Follow()) return;
    Character& source = *m_pOwner.Get();
    Match& match = *Match::Instance();
    const auto strengthen = [&](Character& mate) {
        if (mate.HasBuff(BuffType::StrikeAuraBuff)) return;
        Pools::Take<StrikeAuraBuff>(1)->CastDamage(mate, m_fAttack, source, *this);
    };
    Lent<Character*> mates;
    match.GetRangeUnit(source, match.RefreshUsableCharacterList(source.m_eTeam, true, true), kReach, mates);
    for (Character* mate : mates) strengthen(*mate);
    strengthen(source);
}

void BloodFrenzy::CastDamage(Character& owner, const Magic& magic) {
    m_pOwner = &owner;
    m_fShare = magic.m_fAttack;
}

void BloodFrenzy::Update() {
    Character* owner = m_pOwner.Get();
    if (!owner || owner->IsDie()) return Collect();
    owner->m_pTemporarySuckBloodClock.SetTemporary(3, m_fShare);
    const bool drinks = owner->HasBuff(BuffType::Heal);
    if (drinks && !m_bDrank) ShowMove("DrinkBlood", *owner, 0.4f);
    m_bDrank = drinks;
}

namespace {

constexpr Skill kBuffSkills[] = {
    {MagicType::Nothingness,
     [](Role& r) {
         if (!r.HasBuff(BuffType::Nothingness)) Pools::Take<Nothingness>(4)->CastDamage(r);
     }},
    {MagicType::AssaultBuff, nullptr,
     [](Role& r) {
         if (!r.HasBuff(BuffType::Assault)) Pools::Take<AssaultBuff>(10)->CastDamage(r);
     }},
    {.m_eFamily = MagicType::StrikeAura, .m_pLearn = Work<StrikeAura>},
    {.m_eFamily = MagicType::BloodFrenzy, .m_pLearn = Work<BloodFrenzy>},
};

}  // namespace

void RegisterBuffs() {
    for (const Skill& skill : kBuffSkills) RegisterSkill(skill);
    RegisterComponent<HealBuff>("HealBuff");
    RegisterComponent<PoisonBuff>("PoisonBuff");
    RegisterComponent<ShieldBuff>("ShieldBuff");
    RegisterComponent<CelerityBuff>("CelerityBuff");
    RegisterComponent<AssaultBuff>("AssaultBuff");
    RegisterComponent<Nothingness>("Nothingness");
    RegisterComponent<StunStar>("StunStar");
    RegisterComponent<SilenceBuff>("SilenceBuff");
    RegisterComponent<BlindnessBuff>("BlindnessBuff");
    RegisterComponent<TauntBuff>("TauntBuff");
    RegisterComponent<StrikeAuraBuff>("StrikeAuraBuff");
    RegisterComponent<DecelerationAreaBuff>("DecelerationAreaBuff");
    RegisterComponent<StrikeAura>("StrikeAura");
    RegisterComponent<BloodFrenzy>("BloodFrenzy");
}

}  // namespace brakken
