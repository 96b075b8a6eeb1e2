/*
 * Runs the effects that stay in the world after a cast. An entry of the skill table takes a unit
 * from the pool and calls its CastDamage, which sets caster, team and place through Begin and may
 * enter the unit in the match's list or in the skill's count. From then on Update does the work
 * each frame, mostly by looking for characters around and giving them buffs, and collects the unit
 * at its end. OnPush takes it out of those lists again, so that a pooled unit isn't found there.
 */
#include "game/kinds/skills/SkillEffects.h"

#include "engine/physics/Physics.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/skills/Auras.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

#include <utility>

namespace brakken {

// Nothing is shown for a character who can't be seen, as the effect would give his place away.
void ShowMove(std::string_view effect, const Character& character, float ahead) {
    if (!character.m_bIsVisable) return;
    Pools::Take<ParticlePoolUnit>(effect, 2)->GetTransform().SetLocalPose(
        character.OffsetHipPos() + character.ForwardCache() * ahead, LookRotation(character.ForwardCache()));
}

// The skill's attack value serves as a rate here, not as damage.
void FasterAttack::CastDamage(Character& owner, const Magic& magic) {
    m_pOwner = &owner;
    m_fAttackSpeedRate = magic.m_fAttack;
}

void FasterAttack::Update() {
    constexpr float kSeconds = 3;
    Character* owner = m_pOwner.Get();
    if (!owner || owner->IsDie()) return Collect();
    // Both clocks are set anew in each frame, so they don't run out while he lives; once this unit
    // is collected, the effect fades within 3 seconds.
    owner->m_pTemporaryAnimationSpeedClock.SetTemporary(kSeconds, m_fAttackSpeedRate);
    // Recoil gets the inverse: a rate of 1.25 gives 0.8. The rate must not be zero.
    owner->m_pTemporaryGunRecoilSpeedClock.SetTemporary(kSeconds, 1 / m_fAttackSpeedRate);
    const bool strikes = owner->m_eChargeState == EChargeState::Damage;
    // Shown only in the first frame of a strike; m_bStruck remembers the frame before, so a strike
    // that lasts several frames doesn't show it again.
    if (strikes && !m_bStruck) ShowMove("QuickHand", *owner, 0.7f);
    m_bStruck = strikes;
}

void SkillUnit::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Particles", &SkillUnit::m_pOptimizeGroup);
}

// Must come first in a cast: EnterMagicDict files the unit under the team that is set here. The
// team is kept apart from the caster, so that the unit still knows its side when he is gone.
void SkillUnit::Begin(Character& caster, const Vec3& position) {
    m_pCaster = &caster;
    m_eCasterTeam = caster.m_eTeam;
    GetTransform().SetPosition(position);
    SetEffectSide(GetObject(), m_eCasterTeam != Match::Instance()->m_ePlayerTeam);
    m_pOptimizeGroup.PlayFirstInRange(caster.m_fCameraSqrDistance);
}

// Team and magic together are the key under which OnPush looks for the unit again, so neither may
// change while it is listed. The list holds a bare pointer and doesn't keep the unit alive.
void SkillUnit::EnterMagicDict(const Magic& magic) {
    m_eListedMagic = magic.m_eMagic;
    Match::Instance()->m_pAllMagicDict[m_eCasterTeam][m_eListedMagic].push_back(this);
}

namespace {

// Drops the given unit and, along the way, each reference that has lapsed. With nullptr it only
// clears out the lapsed ones.
void Forget(Magic& magic, const PoolUnitBase* called) {
    std::erase_if(magic.m_pMagicUnitList, [called](const auto& unit) { return !unit || unit.Peek() == called; });
}

}  // namespace

// Keeps a pointer to the magic itself, which must therefore outlast the unit's stay in the world.
void SkillUnit::CountFor(Magic& magic) {
    m_pCountingMagic = &magic;
    magic.m_pMagicUnitList.emplace_back(this);
}

// Undoes CountFor and EnterMagicDict, whichever was called, and resets both marks, so that the
// next use from the pool starts unlisted. An override must call this one too. The match may be
// gone already, and then there is no list to clean.
void SkillUnit::OnPush() {
    if (m_pCountingMagic) Forget(*std::exchange(m_pCountingMagic, nullptr), this);
    Match* match = Match::Instance();
    if (match && m_eListedMagic != MagicType::None) {
        std::erase(match->m_pAllMagicDict[m_eCasterTeam][m_eListedMagic], this);
    }
    m_eListedMagic = MagicType::None;
}

// m_fCollectTime is a point in time, not a span; EnergyShield subtracts the present from it to get
// what is left.
bool SkillUnit::IsOver() const {
    return m_fCollectTime < FrameTime::m_fTime;
}

bool SkillUnit::HasCaster() const {
    return m_pCaster && !m_pCaster->IsDie();
}

// Measured from the unit itself, not from its caster.
Lent<Character*> SkillUnit::Around(float radius, bool mates) const {
    Match& match = *Match::Instance();
    Lent<Character*> found;
    match.GetRangeUnit(*this, match.RefreshUsableCharacterList(m_eCasterTeam, mates, true), radius, found);
    return found;
}

namespace {

bool IsGone(const LivingRef<Character>& character) {
    return !character || character->IsDie();
}

}  // namespace

// Fills up to the wanted count instead of adding that many: with 4 wanted and 1 still there, 3 are
// made. The new ones are noted twice, in this unit's list to watch them and in the magic's list to
// count them.
void Clone::CastDamage(Character& caster, Magic& magic, int wantedCount) {
    constexpr float kDistance = 2;
    Begin(caster, caster.GroundPos());
    m_pMagic = &magic;
    m_pCloneList.clear();
    // Lapsed references would otherwise count as living clones in the size below.
    Forget(magic, nullptr);
    // The first four stand at 0, 90, 180 and 270 degrees from where the caster faces, 2 units away
    // from him. Each cast begins at 0 again.
    float angle = 0, step = 90;
    for (int count = wantedCount - static_cast<int>(magic.m_pMagicUnitList.size()); count > 0; --count) {
        const Vec3 aside = AngleAxis(angle, StaticInfo::m_vUp) * caster.ForwardCache() * kDistance;
        Character* clone = Match::Instance()->CreateCharacter({.m_iId = NextUnitId(),
                                                               .m_eType = caster.m_eCharacterType,
                                                               .m_eTeam = caster.m_eTeam,
                                                               .m_vPosition = caster.GroundPos() + aside,
                                                               .m_qRotation = caster.LocalQuaternionCache(),
                                                               .m_pBackpack = &caster.m_pBackPackDataList,
                                                               .m_bIsClone = true});
        clone->m_pCloneMother = &caster;
        m_pCloneList.emplace_back(clone);
        magic.m_pMagicUnitList.emplace_back(clone);
        // Once around, the next stand between those that are there.
        const bool isRound = step + angle == 360;
        if (isRound) step /= 2;
        angle = isRound ? step : angle + step;
    }
    // If enough clones were there already, this unit has nothing to watch and goes back at once.
    if (m_pCloneList.empty()) Collect();
}

void Clone::Update() {
    // A clone that is gone leaves both lists in the same pass, which frees its place for the next
    // cast. Peek gives the pointer for comparison only.
    std::erase_if(m_pCloneList, [this](const LivingRef<Character>& clone) {
        if (!IsGone(clone)) return false;
        Forget(*m_pMagic, clone.Peek());
        return true;
    });
    if (m_pCloneList.empty()) Collect();
}

// The unit only watches: the creature is a character of its own, listed in the magic until Update
// sees that it is gone.
void Summon::CastDamage(Character& caster, Magic& magic, ECharacterType type) {
    const Vec3 place = caster.GroundPos() + caster.ForwardCache() * 2.0f;
    Begin(caster, place);
    m_pMagic = &magic;
    Character* called = Match::Instance()->CreateCharacter({.m_iId = NextUnitId(),
                                                            .m_eType = type,
                                                            .m_eTeam = caster.m_eTeam,
                                                            .m_vPosition = place,
                                                            .m_qRotation = caster.LocalQuaternionCache(),
                                                            .m_bIsSummon = true});
    called->m_pLeaderCharacter = &caster;
    m_pSummonCharacter = called;
    magic.m_pMagicUnitList.emplace_back(called);
}

void Summon::Update() {
    if (!IsGone(m_pSummonCharacter)) return;
    Forget(*m_pMagic, m_pSummonCharacter.Peek());
    Collect();
}

void SilenceSpell::CastDamage(Character& caster) {
    Begin(caster, caster.GroundPos());
}

// Silences whoever is in reach at any time while it lasts, not only at the cast. The buff has its
// own time of 18 seconds and so outlasts the spell; who has one already gets no second.
void SilenceSpell::Update() {
    if (IsOver()) return Collect();
    for (Character* enemy : Around(5, false)) {
        if (enemy->HasBuff(BuffType::Silence)) continue;
        Pools::Take<SilenceBuff>(18)->CastDamage(*enemy);
    }
}

void HealCircle::CastDamage(Character& caster, const Magic& magic) {
    Begin(caster, caster.GroundPos());
    EnterMagicDict(magic);
    m_fHeal = magic.m_fHeal;
    // Starts the interval at the cast, so the first heal comes only after more than half a second.
    // It also overwrites what an earlier use from the pool has left.
    m_fLastHealTime = FrameTime::m_fTime;
}

void HealCircle::Update() {
    constexpr float kInterval = 0.5f, kRadius = 7, kDelay = 0.35f;
    if (IsOver()) return Collect();
    if (FrameTime::m_fTime - m_fLastHealTime <= kInterval) return;
    m_fLastHealTime = FrameTime::m_fTime;
    for (Character* mate : Around(kRadius, true)) {
        // The heal isn't applied here but left with the mate, together with a short delay. The
        // values are set, not added, so a second circle that writes in the meantime replaces them.
        mate->m_pHealOrInjuryClock.Restart(kDelay);
        mate->m_iHealOrInjuryCout = 1;
        mate->m_fHealOrInjury = m_fHeal;
    }
}

void ElectronicGuard::Describe(Fields& f) {
    SkillUnit::Describe(f);
    f("Line", &ElectronicGuard::m_pLine);
}

void ElectronicGuard::CastDamage(Character& caster, Magic& magic, const Vec3& position) {
    Begin(caster, position);
    EnterMagicDict(magic);
    CountFor(magic);
    m_fAttack = magic.m_fAttack;
}

void ElectronicGuard::OnPush() {
    SkillUnit::OnPush();
    // Else the guard would come out of the pool with the line of its last target still showing.
    m_pLine->SetEnabled(false);
}

// The nearest enemy is looked up through a cache with an interval of 0.75 seconds, but reach and
// invincibility are tested on each call. So a target that walks off is let go at once, while the
// cache may still hold him. Distances are compared squared, against 25.
Character* ElectronicGuard::FindTarget() {
    constexpr float kReach = 5, kSearchInterval = 0.75f;
    Match& match = *Match::Instance();
    Character* target = match.GetNearestUnitCache(*this, match.RefreshUsableCharacterList(m_eCasterTeam, false, false),
                                                  m_pNearestTarget, m_fNearestTargetTime, kSearchInterval);
    const bool isInReach = target && target->m_pInvincibleClock.IsOver() &&
                           SqrLength(target->LocalPosCache() - LocalPosCache()) < kReach * kReach;
    return isInReach ? target : nullptr;
}

// The line follows the target in every frame, and the damage comes only when the zap time has
// passed. The caster must be alive, as Zap uses him without asking.
void ElectronicGuard::Update() {
    if (IsOver() || !HasCaster()) return Collect();
    Character* target = FindTarget();
    m_pLine->SetEnabled(target);
    if (!target) return;
    m_pLine->m_vPoints = {LocalPosCache(), target->OffsetHipPos()};
    if (m_fNextZapTime < FrameTime::m_fTime) Zap(*target);
}

void ElectronicGuard::Zap(Character& target) {
    m_fNextZapTime = FrameTime::m_fTime + 1;
    const bool isHead = target.BeHit(*m_pCaster.Get(), m_fAttack, StaticInfo::SpineTeamALayer, QualityGrade::None);
    const bool isMine = m_pCaster->IsLocalPlayer();
    // The damage is done by now in either case; only the effect is left out, for a target who
    // can't be seen and wasn't hit by the local player.
    if (!isMine && !target.m_bIsVisable) return;
    target.BeHitEffect(nullptr, isMine, target.OffsetHipPos(), target.LocalPosCache() - LocalPosCache(), isHead);
}

void BlockingUnit::Describe(Fields& f) {
    SkillUnit::Describe(f);
    f("BulletBlock", &BlockingUnit::m_pBulletBlock);
}

void BlockingUnit::Raise(Character& caster, const Vec3& position) {
    Begin(caster, position);
    // The block needs the team of this cast, as a pooled unit may have served the other side
    // before.
    m_pBulletBlock->m_eTeam = caster.m_eTeam;
}

// The caster's temporary speed runs for just what is left of the shield's time, so both end
// together.
void EnergyShield::CastDamage(Character& caster) {
    Raise(caster, caster.OffsetHipPos() + caster.ForwardCache() * 2.0f);
    caster.m_fTemporarySpeed = -1;
    caster.m_pTemporarySpeedClock.Restart(m_fCollectTime - FrameTime::m_fTime);
}

void EnergyShield::Update() {
    if (IsOver() || !HasCaster()) return Collect();
    const Vec3 place = m_pCaster->OffsetHipPos() + m_pCaster->ForwardCache() * 2.0f;
    // Covers only a share of the way in each frame, so the shield trails a little when he turns:
    // at 0.02 seconds a frame it is a tenth of what remains.
    GetTransform().SetPosition(Lerp(GetTransform().Position(), place, 5 * FrameTime::m_fDeltaTime));
    SetForwardCache(-m_pCaster->ForwardCache());
}

void DecelerationArea::CastDamage(Character& caster, const Magic& magic, const Vec3& position, const Quat& rotation) {
    Begin(caster, position);
    EnterMagicDict(magic);
    GetTransform().SetRotation(rotation);
    m_vCastPos = position;
}

// An enemy gets one buff at a time and none while he is invincible. As this is asked in each
// frame, he gets it as soon as that ends, if he is still inside. The buff is told the area and the
// place of the cast.
void DecelerationArea::Update() {
    if (IsOver()) return Collect();
    for (Character* enemy : Around(5, false)) {
        if (enemy->HasBuff(BuffType::DecelerationAreaBuff)) continue;
        if (!enemy->m_pInvincibleClock.IsOver()) continue;
        Pools::Take<DecelerationAreaBuff>(1)->CastDamage(*enemy, *this, m_vCastPos);
    }
}

void CeleritySpell::CastDamage(Character& caster, const Magic& magic) {
    Begin(caster, caster.GroundPos());
    EnterMagicDict(magic);
}

void CeleritySpell::Update() {
    if (IsOver()) return Collect();
    const auto hasten = [](Character& mate) {
        if (mate.HasBuff(BuffType::Celerity)) return;
        Pools::Take<CelerityBuff>(20)->CastDamage(mate);
    };
    for (Character* mate : Around(4, true)) hasten(*mate);
    // If he stands in the circle he has the buff by now, and hasten passes him over.
    if (HasCaster()) hasten(*m_pCaster.Get());  // wherever he is
}

void ShieldingField::CastDamage(Character& caster) {
    Raise(caster, caster.GroundPos());
    // Gives half a second after the cast in which nobody is held.
    m_fActiveTime = FrameTime::m_fTime + 0.5f;
}

// Who is inside moves freely; who wants to come in is held at the rim.
void ShieldingField::Update() {
    constexpr float kOuter = 4.5f, kInner = 3.5f, kStun = 0.25f;
    if (IsOver()) return Collect();
    // Here it is enough that the caster still exists; unlike the energy shield, the field stays
    // when he dies.
    if (!m_pCaster || FrameTime::m_fTime <= m_fActiveTime) return;
    for (Character* enemy : Around(kOuter, false)) {
        // Holds only those in the ring between 3.5 and 4.5. At a distance of 4, 16 is not below
        // 12.25 and he is stunned; at 3, 9 is below it and he moves freely. The short stun is
        // given again in each frame that he stays in the ring.
        if (SqrLength(enemy->LocalPosCache() - GetTransform().Position()) < kInner * kInner) continue;
        if (Character* body = enemy->GetDrivableOrSelf()) body->Stun(kStun);
    }
}

namespace {

// Where the caster looks: on the ground there, or as far as he can throw.
void CastElectronicGuard(Role& role) {
    constexpr float kReach = 8;
    const Vec3 head = role.OffsetHeadPos(), way = Normalized(role.m_vLookAtPos - head);
    // Only ground stops the throw, not characters. The place is lifted 0.1 off the surface along
    // its normal; without a hit the guard hangs in the air at full reach.
    const RayHit hit = Physics::Raycast(head, way, kReach, StaticInfo::GroundLayerMask);
    const Vec3 place = hit ? hit.m_vPoint + hit.m_vNormal * 0.1f : head + way * kReach;
    Pools::Take<ElectronicGuard>(35)->CastDamage(role, *role.m_pCurrentMagic, place);
}

void CastDecelerationArea(Role& role) {
    Pools::Take<DecelerationArea>(16)->CastDamage(
        role, *role.m_pCurrentMagic, role.GroundPos() + role.ForwardCache() * 5.0f, role.LocalQuaternionCache());
}

// The number given to Take is the time in the world for units that ask IsOver. Clone and Summon
// get 0, as their Update doesn't ask for it: they end with their creatures. EnergyShield takes its
// time from the skill's data instead.
constexpr Skill kEffectSkills[] = {
    {MagicType::HealCircle, [](Role& r) { Pools::Take<HealCircle>(10)->CastDamage(r, *r.m_pCurrentMagic); }},
    {MagicType::EnergyShield, nullptr,
     [](Role& r) { Pools::Take<EnergyShield>(r.m_pInitialMagic->m_fDuration)->CastDamage(r); }},
    {MagicType::SummonChupacabra, nullptr,
     [](Role& r) { Pools::Take<Summon>(0)->CastDamage(r, *r.m_pCurrentMagic, ECharacterType::Chupacabra); }},
    {MagicType::CeleritySpell, nullptr,
     [](Role& r) { Pools::Take<CeleritySpell>(5)->CastDamage(r, *r.m_pCurrentMagic); }},
    {MagicType::SilenceSpell, nullptr, [](Role& r) { Pools::Take<SilenceSpell>(2)->CastDamage(r); }},
    {MagicType::ShieldingField, nullptr, [](Role& r) { Pools::Take<ShieldingField>(5)->CastDamage(r); }},
    {MagicType::ElectronicGuard, nullptr, CastElectronicGuard},
    {MagicType::Clone, nullptr,
     [](Role& r) { Pools::Take<Clone>(0)->CastDamage(r, *r.m_pCurrentMagic, r.m_pInitialMagic->m_iMaxUnitCount); }},
    {MagicType::DecelerationArea, nullptr, CastDecelerationArea},
    {.m_eFamily = MagicType::FasterAttack, .m_pLearn = Work<FasterAttack>},
};

}  // namespace

// Besides the skills, each class that they take from the pools is registered by name, also the
// plain ParticlePoolUnit that ShowMove uses.
void RegisterSkillEffects() {
    for (const Skill& skill : kEffectSkills) RegisterSkill(skill);
    RegisterComponent<ParticlePoolUnit>("ParticlePoolUnit");
    RegisterComponent<FasterAttack>("FasterAttack");
    RegisterComponent<Clone>("Clone");
    RegisterComponent<Summon>("Summon");
    RegisterComponent<SilenceSpell>("SilenceSpell");
    RegisterComponent<HealCircle>("HealCircle");
    RegisterComponent<ElectronicGuard>("ElectronicGuard");
    RegisterComponent<EnergyShield>("EnergyShield");
    RegisterComponent<DecelerationArea>("DecelerationArea");
    RegisterComponent<CeleritySpell>("CeleritySpell");
    RegisterComponent<ShieldingField>("ShieldingField");
}

}  // namespace brakken
