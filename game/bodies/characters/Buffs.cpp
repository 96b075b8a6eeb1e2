/*
 * Ties short-lived effects to a character and lets them trail him until they end. CastDamage first
 * calls Begin, which stores the owner, marks the buff type on him and picks the anchor, then shows
 * particles and writes speeds, clocks and amounts straight into the owner. From then on Update
 * collects the unit when its time is up or its owner is dead or gone, and otherwise moves it
 * along. Durations come mostly from TimeLeft, so the collect time must be set before CastDamage.
 */
#include "game/bodies/characters/Buffs.h"

#include "engine/scene/Random.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/view/LensEffect.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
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
    // The set holds a type once, and OnPush erases it. With two buffs of one type on the same
    // owner, the first to end would also remove the mark of the other.
    owner.m_pPlayingBuffHashSet.insert(type);
    if (!owner.IsDie()) Follow();  // who is only coming into play has no health yet
}

void BuffUnitBase::Show(bool force) const {
    constexpr float kFullRate = 60, kFarther = 10000;
    const float sqrDistance = m_pOwner->m_fCameraSqrDistance;
    // At 60 frames a second the true squared distance counts; slower frames stretch it. At 30 the
    // factor is about 5000, so a squared distance of 4 is treated as some 20000 and a cheaper
    // effect can be chosen.
    const float atThisRate = Lerp(sqrDistance * kFarther, sqrDistance, Match::Instance()->m_fFPS / kFullRate);
    ShowFrom(force ? 0 : atThisRate);
}

void BuffUnitBase::ShowFrom(float sqrDistance) const {
    m_pOptimizeGroup.PlayFirstInRange(sqrDistance);
}

float BuffUnitBase::TimeLeft() const {
    return m_fCollectTime - FrameTime::m_fTime;
}

void BuffUnitBase::SpeedOwnerUp(float speed, float animation, float recoil) const {
    // OnPush does not put the speed back; it is only paired with a clock of the same length.
    // Poison and Nothingness write the same field, so the latest cast wins.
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
    // A dead or vanished owner ends the buff even with time left.
    if (!owner || owner->IsDie()) {
        Collect();
        return false;
    }
    // This is already the place for Feet, which therefore has no branch below. Visibility is
    // tested before the anchors, so it overrides them.
    Vec3 place = owner->LocalPosCache();
    if (!owner->m_bIsVisable) {
        place = StaticInfo::InvalidPos;
    } else if (m_eAnchor == EAnchor::Ground) {
        place = owner->GroundPos();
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
    // Interval and count come from the caller, not from the time left, so he has to match them to
    // the life of the unit. Poison uses the same three fields: whichever is cast later replaces
    // the ticks of the other.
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
    // One bite a second. The cast cuts off fractions, so a remainder of 4.999 would give four
    // bites; with the small addition it gives five, 16.5 in all.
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
    // A time already past still gives a tenth of a second, and a long one is cut: with 25 seconds
    // left he is invincible for 10, though the particles stay.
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
    ShowFrom(owner.m_fCameraSqrDistance);
    owner.m_pTemporaryAnimationSpeedClock.SetTemporary(TimeLeft(), 2);
    owner.m_pTemporaryGunRecoilSpeedClock.SetTemporary(TimeLeft(), 0.5f);
    owner.m_pTemporaryStaminaClock.SetTemporary(TimeLeft(), 10 * owner.MaxStamina());
    owner.m_pCurrentData.m_fStamina = owner.MaxStamina();
    Item* gun = owner.m_pAcitveItem.Get();
    if (!gun || !gun->HasMagazine()) return;
    const int full = gun->m_pInitialData->m_iMagAmmo;
    // Adds a full magazine to what is loaded, up to two. With 30 to a magazine, 12 rounds become
    // 42, and 35 become 60 instead of 65.
    gun->m_pCurrentData.m_iMagAmmo = std::min(2 * full, gun->m_pCurrentData.m_iMagAmmo + full);
}

void Nothingness::CastDamage(Character& owner) {
    Begin(owner, BuffType::Nothingness, EAnchor::Hip);
    ShowFrom(owner.m_fCameraSqrDistance);
    owner.m_pInvincibleClock.Restart(TimeLeft());
    owner.m_fTemporarySpeed = 10;
    // The haste lasts half as long as the invincibility: of six seconds, three.
    owner.m_pTemporarySpeedClock.Restart(TimeLeft() / 2);
}

void StunStar::CastDamage(Character& owner) {
    Begin(owner, BuffType::StunStar, EAnchor::Head);
    ShowFrom(0);
}

void SilenceBuff::CastDamage(Character& owner) {
    Begin(owner, BuffType::Silence, EAnchor::AboveHead);
    Show();
    // Started before the news goes out, so that a listener who reads the clock finds it running.
    owner.m_pSilenceClock.Restart(TimeLeft());
    if (owner.IsLocalPlayer()) News::PlayerChanged(PlayerNews::Silence);
}

void SilenceBuff::OnPush() {
    // The base takes the mark off the owner first; listeners to the news then no longer find the
    // silence among his buffs.
    BuffUnitBase::OnPush();
    if (m_pOwner && m_pOwner->IsLocalPlayer()) News::PlayerChanged(PlayerNews::Skills);
}

void BlindnessBuff::CastDamage(Character& owner) {
    Begin(owner, BuffType::Blindness, EAnchor::Head);
    ShowFrom(0);
    // Drawn once for each cast, so he keeps to one direction instead of jittering.
    m_vWanderOffset = {Random::Range(-10, 10), 0, Random::Range(-10, 10)};
    if (owner.IsLocalPlayer()) Match::Instance()->Launch(Match::Instance()->Mute(TimeLeft()));
    if (LensEffect* lens = LensEffect::Instance(); lens && owner.IsLocalPlayer()) lens->PlayBlindness(TimeLeft());
}

// He staggers about and looks away.
void BlindnessBuff::Update() {
    BuffUnitBase::Update();
    Character* owner = m_pOwner.Get();
    // The base update may just have collected the unit; it must not steer anybody after that.
    if (!owner || !m_bActiveGo) return;
    // Measured from where he stands now, so the goal moves on with him and he does not arrive.
    // From (5, 0, 5) with an offset of (4, 0, -7) it is (9, 0, -2), and further on in the next
    // frame.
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
    // Follow collects the unit when the owner is gone, so one that is still active here has an
    // owner.
    Character& owner = *m_pOwner.Get();
    const Vec3 there = taunter->LocalPosCache();
    // Others only get a destination for their AI. The local player is moved directly, every frame,
    // by whichever way he is travelling: climbing, then riding, then on foot.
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

void LevelUp::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &LevelUp::m_pOptimizeGroup);
}

void LevelUp::CastDamage(Character& owner) {
    // Leaves no mark among the owner's buffs, unlike those above, so it does not count as one of
    // them.
    m_pCaster = &owner;
    m_pOptimizeGroup.PlayFirstInRange(owner.m_fCameraSqrDistance);
}

void LevelUp::Update() {
    PoolUnitBase::Update();
    const Character* owner = m_pCaster.Get();
    if (!owner || owner->IsDie()) return Collect();
    GetTransform().SetPosition(owner->m_bIsVisable ? owner->LocalPosCache() : StaticInfo::InvalidPos);
}

void RegisterBuffs() {
    RegisterComponent<LevelUp>("LevelUp");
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
}

}  // namespace brakken
