/*
 * Carries out the skills that act on characters directly, and the flash and gas clouds. A cast
 * takes a unit from Pools for a number of seconds and hands it the caster through CastDamage. Some
 * units do their whole work in that call and stay only for their particles; others keep LivingRefs
 * and go on in Update, in contact calls or in OnPush, when they return. Units are used again, so
 * state from the last use has to be reset in CastDamage or OnPush. The table kCharacterSkills ties
 * skills to these casts, and RegisterCharacterEffects makes both known.
 */
#include "game/kinds/skills/CharacterEffects.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Contact.h"
#include "engine/scene/Random.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/BoltWeapon.h"
#include "game/kinds/combat/Crossbow.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

namespace {

constexpr float kPushDelay = 0.04f;

// Enemies within the radius, hidden ones too.
Lent<Character*> RivalsAround(const Vec3& place, float radius, const Character& caster) {
    // Death and invincibility are not looked at here; callers that care must check them, as
    // EchoStomp does.
    Match& match = *Match::Instance();
    Lent<Character*> found;
    match.GetRangeUnit(place, match.RefreshUsableCharacterList(caster.m_eTeam, false, true), radius, found);
    return found;
}

}  // namespace

// Flash.

void FlashExplosion::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("AudioSource", &FlashExplosion::m_pAudioSource);
}

// Works on enemies within 15 units and on the owner himself, who is added by hand because
// RivalsAround leaves his team out; his mates are spared. Ground between head and flash saves a
// seer from both sound and blindness. With m_fAttack at 4, the owner is blinded for 4 seconds if
// he looks towards it and 1.6 if he looks away, an enemy for 7 or 2.8, before the doubling below.
void FlashExplosion::CastDamage(Character& owner) {
    constexpr float kRadius = 15, kAside = 0.4f, kOthers = 1.75f;
    const Magic& magic = RecordOf(MagicType::SkillFlashbang);
    const Vec3 flash = GetTransform().Position();
    auto seers = RivalsAround(flash, kRadius, owner);
    if (SqrLength(owner.LocalPosCache() - flash) < kRadius * kRadius) seers.push_back(&owner);
    for (Character* seer : seers) {
        const Vec3 head = seer->OffsetHeadPos();
        if (Physics::Linecast(head, flash, StaticInfo::GroundLayerMask, ETriggers::Ignore)) continue;
        if (m_pAudioSource) m_pAudioSource->Play();
        // Whoever is already blind keeps his present buff; the time is not extended.
        if (seer->HasBuff(BuffType::Blindness)) continue;
        float seconds = magic.m_fAttack;
        // At 90 degrees or more, the flash lies beside or behind him.
        if (Angle(seer->m_vLookAtPos - head, flash - head) >= 90) seconds *= kAside;
        if (seer != &owner) seconds *= kOthers;
        // The time asked of the pool is the length of the blindness, as CastDamage gets no other.
        // For anyone but the local player it is doubled: 7 seconds become 14.
        Pools::Take<BlindnessBuff>(seer->IsLocalPlayer() ? seconds : 2 * seconds)->CastDamage(*seer);
    }
}

// Gas.

void PoisonGas::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &PoisonGas::m_pOptimizeGroup);
    f("ExplosionSounds", &PoisonGas::m_pExplosionSounds);
    f("AudioSource", &PoisonGas::m_pAudioSource);
}

void PoisonGas::CastDamage(const Character& owner) {
    constexpr float kAudibleSqrDistance = 400;
    // Comes before the early return, so that a cloud too far away to be heard is still listed in
    // the match. OnPush takes it out again.
    Match::Instance()->m_pAllDamageUnitHashSet.insert(this);
    // A fixed distance instead of the camera's, so the choice of particles doesn't depend on how
    // far away the viewer is.
    m_pOptimizeGroup.PlayFirstInRange(1);
    if (m_pExplosionSounds.empty() || owner.m_fCameraSqrDistance >= kAudibleSqrDistance) return;
    m_pAudioSource->m_pClip = Random::OneOf(m_pExplosionSounds);
    m_pAudioSource->Play();
}

// Without this the match would keep a pointer to a cloud that is back in the pool. The match
// itself may already be gone when units are returned.
void PoisonGas::OnPush() {
    if (Match* match = Match::Instance()) match->m_pAllDamageUnitHashSet.erase(this);
}

// Stone.

void KnockDownStone::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Body", &KnockDownStone::m_pRigidbody);
}

// The body still carries the motion of its last flight, so both velocities are cleared before the
// new force is added. With m_vFlight at zero, a contact before the first Update counts as too slow
// and does nothing. The magic is kept by pointer and must outlive the stone.
void KnockDownStone::CastDamage(Role& caster, const Vec3& position, const Vec3& direction, const Magic& magic) {
    m_pCaster = &caster;
    m_pMagic = &magic;
    GetTransform().SetPosition(position);
    m_pRigidbody->SetVelocity(Vec3(0));
    m_pRigidbody->SetAngularVelocity(Vec3(0));
    m_pRigidbody->AddForce(direction * 1000.0f);
    m_vFlight = Vec3(0);
    m_pHitCooldownClock.Reset();
}

void KnockDownStone::Update() {
    PoolUnitBase::Update();
    m_vFlight = m_pRigidbody->Velocity();
}

void KnockDownStone::OnContactBegin(const Contact& contact) {
    Touch(contact);
}
void KnockDownStone::OnTriggerEnter(const Contact& contact) {
    Touch(contact);
}

// Judges the blow by m_vFlight, the speed of the last Update, as the contact itself may already
// have braked the body. Below speed 3, whose square is 9, nothing happens. Damage grows with the
// square of the speed: at 10 it is 100 / 1000, a tenth of the attack, and from about 32 on it is
// the full attack.
void KnockDownStone::Touch(const Contact& contact) {
    constexpr float kSlowestSqr = 9, kFullSqr = 1000;
    // The collider may belong to a limb, so the character is sought on the topmost object; walls
    // and things yield null and are ignored.
    auto* target = contact.m_pOther->TopObject().GetComponent<Character>();
    Character* caster = m_pCaster.Get();
    if (!caster || !target || !m_pHitCooldownClock.IsOver() || !target->m_pInvincibleClock.IsOver()) return;
    const float sqrSpeed = SqrLength(m_vFlight);
    if (sqrSpeed < kSlowestSqr) return;
    // Mates take no damage but are still knocked down below; the caster can be hurt by his own
    // stone. The cooldown starts only with damage.
    if (target->m_eTeam != caster->m_eTeam || target == caster) {
        target->BeHit(*caster, std::min(sqrSpeed / kFullSqr, 1.0f) * m_pMagic->m_fAttack, StaticInfo::SpineTeamALayer,
                      QualityGrade::None);
        m_pHitCooldownClock.Restart();
    }
    const Vec3 head = target->OffsetHeadPos();
    if (caster->IsLocalPlayer() || target->m_bIsVisable) {
        target->BeHitEffect(nullptr, caster->IsLocalPlayer(), head, head - GetTransform().Position(), false);
    }
    // An unseen target gets no ragdoll and only has to leave what he rides. A visible one falls
    // whether or not the blow killed him.
    if (!target->m_bIsVisable) return target->IfHaveDrivableExit();
    target->FallDown();
    target->RagdollWholeBodyAddForce(m_vFlight * 1000.0f, kPushDelay, target->m_pAcitveItem.Get());
}

// Stealth.

void Stealth::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &Stealth::m_pOptimizeGroup);
}

// The player's own team still sees the caster, as translucent; to the other side he disappears.
// The unit is taken with time 0, so nothing but Update ends it.
void Stealth::CastDamage(Role& caster) {
    m_pCaster = &caster;
    m_bRevealed = false;
    const bool isMate = caster.m_eTeam == Match::Instance()->m_ePlayerTeam;
    caster.SetStealthState(isMate ? StealthState::Translucent : StealthState::Disappear);
    if (caster.m_bIsVisable) Puff();
}

// Needs a living caster: CastDamage has just set him, and Update has checked him.
void Stealth::Puff() {
    GetTransform().SetPosition(m_pCaster->OffsetHipPos());
    m_pOptimizeGroup.PlayFirstInRange(m_pCaster->m_fCameraSqrDistance);
}

// Ends the hiding when the caster dies, when an enemy is nearer than 2 units, or when he was hit
// within the last 0.2 seconds. The unit then stays until m_pRevealClock fires, so that the second
// puff can be seen; at death it goes at once.
void Stealth::Update() {
    constexpr float kTooNearSqr = 4, kJustHit = 0.2f;
    Role* caster = m_pCaster.Get();
    if (!caster) return Collect();
    const Character* rival = Match::Instance()->GetNearestCharacter(*caster, false);
    const bool isSeen = rival && SqrLength(rival->LocalPosCache() - caster->LocalPosCache()) < kTooNearSqr;
    if (caster->IsDie() || isSeen || FrameTime::m_fTime - caster->m_fBeAttackedTime < kJustHit) {
        caster->SetStealthState(StealthState::None);
    }
    if (caster->IsDie()) return Collect();
    // Asks the caster's state instead of the conditions above, so a reveal that came from
    // elsewhere is noticed too.
    if (caster->m_eStealthState != StealthState::None) return;
    if (!m_bRevealed) {
        m_bRevealed = true;
        Puff();
        m_pRevealClock.Restart();
    }
    if (m_pRevealClock.CheckFire()) Collect();
}

// Stomp.

void EchoStomp::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &EchoStomp::m_pOptimizeGroup);
}

// The blow is centred on the ground up to 6 units below, so a caster in the air strikes those
// beneath him. If the ray finds no ground, his own position serves.
void EchoStomp::CastDamage(Character& caster, const Magic& magic) {
    constexpr float kReach = 6, kRadius = 4, kPush = 5000;
    const RayHit ground = Physics::Raycast(caster.LocalPosCache() + Vec3(0, StaticInfo::GroundRaycastOffset, 0),
                                           StaticInfo::m_vDown, kReach, StaticInfo::GroundLayerMask);
    const Vec3 place = ground ? ground.m_vPoint : caster.LocalPosCache();
    GetTransform().SetPosition(place);
    for (Character* target : RivalsAround(place, kRadius, caster)) {
        if (target->IsDie() || !target->m_pInvincibleClock.IsOver()) continue;
        target->BeHit(caster, magic.m_fAttack, StaticInfo::SpineTeamALayer, QualityGrade::None);
        // Points away from the centre and grows with the distance: 5000 for a target 1 unit away,
        // 15000 at 3 units.
        const Vec3 push = (target->LocalPosCache() - place) * kPush;
        if (caster.IsLocalPlayer() || target->m_bIsVisable) {
            target->BeHitEffect(nullptr, caster.IsLocalPlayer(), target->OffsetHipPos(), push, false);
        }
        // The dead were skipped above, so whoever is dead here was killed by this stomp. Only he
        // is thrown, and only if visible; survivors just take the damage.
        if (!target->IsDie() || !target->m_bIsVisable) continue;
        target->UseRagdoll(true);
        target->RagdollWholeBodyAddForce(push, kPushDelay, target->m_pAcitveItem.Get());
    }
    if (caster.m_bIsVisable) m_pOptimizeGroup.PlayFirstInRange(caster.m_fCameraSqrDistance);
}

// Theft.

void StealCoin::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("ParticleSystem", &StealCoin::m_pParticleSystem);
}

namespace {

// What can be taken from somebody, by his price and the thief's luck.
int Loot(const Character& victim, const Character& thief) {
    // The upper end of the draw is the price, raised up to double by the AI level and up to double
    // again by fortune, which counts no further than 30. Price 200, level 0.5 and fortune 15 give
    // 1.5 * 200 * 1.5 = 450. The 100 serves as upper end only if that product is 0; the draw
    // itself starts at 0.
    constexpr int kAtLeast = 100;
    constexpr float kMostFortune = 30;
    const float luck = Clamp01(static_cast<float>(thief.m_pCurrentData.m_iFortune) / kMostFortune);
    const int most = static_cast<int>((1 + Clamp01(victim.m_fAILevel)) *
                                      static_cast<float>(victim.m_pInitialData->m_iPrice) * (1 + luck));
    return Random::Range(0, most == 0 ? kAtLeast : most);
}

}  // namespace

// Without an enemy within 2 units the unit returns at once, and only the local player is told why.
// Otherwise it stays for its pool time, so that the particles can play out.
void StealCoin::CastDamage(Role& thief) {
    constexpr int kReach = 2;
    const Character* victim = Match::Instance()->GetNearestCharacter(thief, false);
    if (!victim || SqrLength(victim->LocalPosCache() - thief.LocalPosCache()) >= kReach * kReach) {
        if (thief.IsLocalPlayer()) {
            News::Tell(Format(TextTable::ActionFailedTooFar, kReach));
        }
        return Collect();
    }
    if (victim->m_bIsVisable && m_pParticleSystem) {
        GetTransform().SetPosition(victim->OffsetHeadPos());
        m_pParticleSystem->Play();
    }
    if (GameManager::Instance->IsCustomBattle()) return;  // there nobody earns or loses anything
    PlayerProfile& profile = PlayerProfile::Instance();
    // Coins move only in the local player's profile, which answers for his AI mates as well: a
    // mate's theft fills it too, though only the player's own is announced.
    if (victim->IsMateAIOrIsLocalPlayer()) {
        const int coins = Loot(thief, thief);
        profile.AddCoins(-coins);
        News::Tell(Format(TextTable::CoinsLost, coins));
    } else if (thief.IsMateAIOrIsLocalPlayer()) {
        const int coins = Loot(*victim, thief);
        profile.AddCoins(coins);
        if (thief.IsLocalPlayer()) News::Tell(Format(TextTable::CoinsStolen, coins));
    }
}

// Ammunition.

void AmmoRecovery::CastDamage(Character& owner, const Magic& magic) {
    m_pOwner = &owner;
    m_pMagic = &magic;
}

// Looks at the item in hand anew each frame. Arrow weapons raise a flag, which RecoverArrow
// consumes; a gun is watched through its loaded count.
void AmmoRecovery::Update() {
    const Character* owner = m_pOwner.Get();
    if (!owner || owner->IsDie()) return Collect();
    Item* item = owner->m_pAcitveItem.Get();
    if (!item) return;
    if (auto* bolts = Object::As<BoltWeapon>(item)) {
        RecoverArrow(bolts->m_bAmmoRecovery);
    } else if (auto* crossbow = Object::As<Crossbow>(item)) {
        RecoverArrow(crossbow->m_bAmmoRecovery);
    } else if (Object::As<GunWeapon>(item)) {
        int& loaded = item->m_pCurrentData.m_iMagAmmo;
        // m_fAttack is a chance here: at 0.3, a magazine that went from 10 to 9 is back at 10 in
        // about three of ten cases. The count is stored after the refund, so that the refund is
        // not taken for another change in the next frame.
        if (loaded != m_iLastMagAmmo && Random::Value() < m_pMagic->m_fAttack) ++loaded;
        m_iLastMagAmmo = loaded;
    }
}

// Clears the weapon's flag while reading it, so that one raised flag gives back one arrow and no
// more. The owner needs no check, as Update has just made it.
void AmmoRecovery::RecoverArrow(bool& wasShot) {
    if (!std::exchange(wasShot, false)) return;
    AddToList(m_pOwner->m_pBackPackDataList, EItemType::AmmoArrow, 1);
    if (!m_pOwner->IsLocalPlayer()) return;
    RemoveOne(Match::Instance()->m_pRecoverItemList, EItemType::AmmoArrow);  // it doesn't come back once more
    News::PlayerChanged();
}

void AmmoRecovery::OnPush() {
    // Forgets the last owner's count before the unit serves somebody else.
    m_iLastMagAmmo = -1;
}

// Meditation.

void Meditate::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &Meditate::m_pOptimizeGroup);
}

void Meditate::CastDamage(Character& owner) {
    // Set before the visibility check, since OnPush needs the owner even if he was not seen.
    m_pOwner = &owner;
    if (!owner.m_bIsVisable) return;
    GetTransform().SetPosition(owner.OffsetHipPos());
    m_pOptimizeGroup.PlayFirstInRange(owner.m_fCameraSqrDistance);
}

// The real effect happens here, when the unit returns to the pool after its 5 seconds. By then the
// owner or the match may be gone, and nothing is done.
void Meditate::OnPush() {
    constexpr float kReady = -9999;
    Character* owner = m_pOwner.Get();
    const Match* match = Match::Instance();
    if (!owner || !match) return;
    if (const Role* player = match->m_pPlayer.Get()) {
        for (const auto& [family, magic] : player->m_pCurrentMagicDict) {
            // Meditate itself is left out, or it would ready its own next use.
            if (family != MagicType::Meditate) magic->m_fCD = kReady;
        }
    }
    owner->m_pCurrentData.m_fMana = owner->MaxMana() - 1;
    if (owner->IsLocalPlayer()) News::PlayerChanged();
}

// Heal on the way.

void TrackHeal::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &TrackHeal::m_pOptimizeGroup);
}

void TrackHeal::CastDamage(Character& caster, Character& target, const Magic& magic) {
    m_pCaster = &caster;
    m_pHealTarget = &target;
    m_pMagic = &magic;
    m_fElapsed = 0;
    GetTransform().SetPosition(caster.OffsetHipPos());
    m_pOptimizeGroup.PlayFirstInRange(caster.m_fCameraSqrDistance);
}

// The place is worked out anew from where both stand now, so the flight takes 2 seconds however
// far or fast they move; after 1 second it is halfway between them. If either is lost, the unit
// returns without healing.
void TrackHeal::Update() {
    constexpr float kSeconds = 2;
    const Character* caster = m_pCaster.Get();
    Character* target = m_pHealTarget.Get();
    if (!caster || !target) return Collect();
    if (m_fElapsed < kSeconds) {
        m_fElapsed += FrameTime::m_fDeltaTime;
        GetTransform().SetPosition(Lerp(caster->OffsetHipPos(), target->OffsetHipPos(), m_fElapsed / kSeconds));
        return;
    }
    Pools::Take<HealBuff>(1)->CastDamage(*target, 1, 1, m_pMagic->m_fAttack, caster->IsLocalPlayer());
    Collect();
}

// Taunt.

void TauntSpell::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &TauntSpell::m_pOptimizeGroup);
    f("AudioSource", &TauntSpell::m_pAudioSource);
}

// Enemies already taunted or invincible are passed over. The taunt and the caster's armour share
// the same 8 seconds, and he gets the armour even if no enemy was near.
void TauntSpell::CastDamage(Role& caster) {
    constexpr float kRadius = 5, kSeconds = 8, kShare = 0.25f, kAudibleSqrDistance = 400;
    const Vec3 place = caster.OffsetHipPos();
    GetTransform().SetPosition(place);
    m_pOptimizeGroup.PlayFirstInRange(caster.m_fCameraSqrDistance);
    if (m_pAudioSource && caster.m_fCameraSqrDistance < kAudibleSqrDistance) m_pAudioSource->Play();
    for (Character* rival : RivalsAround(place, kRadius, caster)) {
        if (rival->HasBuff(BuffType::TauntBuff) || !rival->m_pInvincibleClock.IsOver()) continue;
        Pools::Take<TauntBuff>(kSeconds)->CastDamage(*rival, caster);
    }
    caster.m_pTemporaryArmorClock.SetTemporary(kSeconds, kShare);
}

namespace {

// Considers only the nearest mate, who must be closer than 10 units. TrackHeal is taken with time
// 0 because it ends itself on arrival.
void CastTrackHeal(Role& role) {
    constexpr float kReach = 10;
    Character* mate = Match::Instance()->GetNearestCharacter(role, true);
    if (mate && SqrLength(mate->LocalPosCache() - role.LocalPosCache()) < kReach * kReach) {
        Pools::Take<TrackHeal>(0)->CastDamage(role, *mate, *role.m_pCurrentMagic);
    } else if (role.IsLocalPlayer()) {
        News::Tell(Format(TextTable::NoMateInRange, static_cast<int>(kReach)));
    }
}

// Starts 2 units above the head and aims from there at the point looked at. The direction is
// normalized, so the push is equally strong for near and far points.
void CastKnockDownStone(Role& role) {
    const Vec3 from = role.OffsetHeadPos() + Vec3(0, 2, 0);
    Pools::Take<KnockDownStone>(3.5f)->CastDamage(role, from, Normalized(role.m_vLookAtPos - from),
                                                  *role.m_pCurrentMagic);
}

// Meditate fills the slot that the other cast skills leave null, and AmmoRecovery is not cast but
// set to work through m_pLearn. FlashExplosion and PoisonGas have no row.
constexpr Skill kCharacterSkills[] = {
    {MagicType::Meditate, [](Role& r) { Pools::Take<Meditate>(5)->CastDamage(r); }},
    {MagicType::EchoStomp, nullptr, [](Role& r) { Pools::Take<EchoStomp>(10)->CastDamage(r, *r.m_pCurrentMagic); }},
    {MagicType::Stealth, nullptr, [](Role& r) { Pools::Take<Stealth>(0)->CastDamage(r); }},
    {MagicType::StealCoin, nullptr, [](Role& r) { Pools::Take<StealCoin>(2)->CastDamage(r); }},
    {MagicType::TrackHeal, nullptr, CastTrackHeal},
    {MagicType::Taunt, nullptr, [](Role& r) { Pools::Take<TauntSpell>(1)->CastDamage(r); }},
    {MagicType::KnockDownStone, nullptr, CastKnockDownStone},
    {.m_eFamily = MagicType::AmmoRecovery, .m_pLearn = Work<AmmoRecovery>},
};

}  // namespace

// A new skill of this kind needs both its row in the table and its class registered here.
void RegisterCharacterEffects() {
    for (const Skill& skill : kCharacterSkills) RegisterSkill(skill);
    RegisterPooled<FlashExplosion>("FlashExplosion", "Explosion/FlashExplosion");
    RegisterPooled<PoisonGas>("PoisonGas", "Explosion/PoisonGas");
    RegisterComponent<KnockDownStone>("KnockDownStone");
    RegisterComponent<Stealth>("Stealth");
    RegisterComponent<EchoStomp>("EchoStomp");
    RegisterComponent<StealCoin>("StealCoin");
    RegisterComponent<AmmoRecovery>("AmmoRecovery");
    RegisterComponent<Meditate>("Meditate");
    RegisterComponent<TrackHeal>("TrackHeal");
    RegisterComponent<TauntSpell>("TauntSpell");
}

}  // namespace brakken
