/*
 * Lends characters strength or slowness for as long as a cause lasts. StrikeAura looks around its
 * owner each frame and hands a pooled StrikeAuraBuff to mates without one; the buff then watches
 * its source by itself and gives itself back when the bond breaks. DecelerationAreaBuff does
 * likewise for an area. Both keep short clocks on the owner running by restarting them each frame,
 * and reset them in OnPush. BloodFrenzy serves its owner alone.
 */
#include "game/kinds/skills/Auras.h"

#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

void StrikeAuraBuff::CastDamage(Character& owner, float attack, Character& source, BuffUnitBase& aura) {
    Begin(owner, BuffType::StrikeAuraBuff, EAnchor::Head);
    ShowFrom(0);
    m_pSource = &source;
    m_pAura = &aura;
    // The bonus would end with this time; Update restarts the clock each frame while the bond
    // holds.
    owner.m_pTemporaryAttackClock.SetTemporary(TimeLeft(), attack);
}

void StrikeAuraBuff::Update() {
    constexpr float kReach = 10;
    if (!Follow()) return;
    Character& owner = *m_pOwner.Get();
    const Character* source = m_pSource.Get();
    // Needs the aura, a living source and at most 10 between them. This reach must match the one
    // in StrikeAura::Update: were that 12, a mate at 11 would gain and lose the buff over and
    // over.
    const bool holds = m_pAura && source && !source->IsDie() &&
                       SqrLength(source->LocalPosCache() - owner.LocalPosCache()) <= kReach * kReach;
    if (!holds) return Collect();
    owner.m_pTemporaryAttackClock.Restart();
}

void StrikeAuraBuff::OnPush() {
    BuffUnitBase::OnPush();
    // Without this the bonus would last until its clock ran out. The owner is read after the
    // base's OnPush, which must therefore leave m_pOwner alone.
    if (Character* owner = m_pOwner.Get()) owner->m_pTemporaryAttackClock.Reset();
}

void DecelerationAreaBuff::CastDamage(Character& owner, DecelerationArea& area, const Vec3& center) {
    owner.StopMove();
    Begin(owner, BuffType::DecelerationAreaBuff, EAnchor::Feet);
    m_pArea = &area;
    // The centre is a copy, so the distance is measured from where the area was at the cast.
    m_vAreaCenter = center;
    SpeedOwnerUp(-3, 0.6f, 2.5f);
}

void DecelerationAreaBuff::Update() {
    constexpr float kReach = 5;
    if (!Follow()) return;
    Character& owner = *m_pOwner.Get();
    // Ends once the area is gone or its centre is more than 5 away (squared, 25).
    if (!m_pArea || SqrLength(owner.LocalPosCache() - m_vAreaCenter) > kReach * kReach) return Collect();
    owner.m_pTemporarySpeedClock.Restart();
    owner.m_pTemporaryAnimationSpeedClock.Restart();
    owner.m_pTemporaryGunRecoilSpeedClock.Restart();
}

void DecelerationAreaBuff::OnPush() {
    BuffUnitBase::OnPush();
    Character* owner = m_pOwner.Get();
    if (!owner) return;
    // The speed itself is cleared along with the three clocks that Update kept going, so that the
    // slowness ends at once.
    owner->m_fTemporarySpeed = 0;
    owner->m_pTemporarySpeedClock.Reset();
    owner->m_pTemporaryAnimationSpeedClock.Reset();
    owner->m_pTemporaryGunRecoilSpeedClock.Reset();
}

void StrikeAura::CastDamage(Character& owner, const Magic& magic) {
    Begin(owner, BuffType::None, EAnchor::Ground);
    // Decides the effect's colours or looks by side: the local player's own aura counts as
    // friendly whatever his team.
    const bool isMate = owner.IsLocalPlayer() || owner.m_eTeam == Match::Instance()->m_ePlayerTeam;
    SetEffectSide(GetObject(), !isMate);
    ShowFrom(0);  // he may come near later
    m_fAttack = magic.m_fAttack;
}

void StrikeAura::Update() {
    constexpr float kReach = 10;
    if (!Follow()) return;
    Character& source = *m_pOwner.Get();
    Match& match = *Match::Instance();
    const auto strengthen = [&](Character& mate) {
        // One buff to a mate, even where two auras overlap; the second aura can step in when the
        // first one's buff is gone.
        if (mate.HasBuff(BuffType::StrikeAuraBuff)) return;
        Pools::Take<StrikeAuraBuff>(1)->CastDamage(mate, m_fAttack, source, *this);
    };
    Lent<Character*> mates;
    match.GetRangeUnit(source, match.RefreshUsableCharacterList(source.m_eTeam, true, true), kReach, mates);
    for (Character* mate : mates) strengthen(*mate);
    // The source gets it too; if the search has already returned him, the test in `strengthen`
    // stops a second one.
    strengthen(source);
}

void BloodFrenzy::CastDamage(Character& owner, const Magic& magic) {
    // Begin isn't called here, so Update checks the owner itself instead of relying on Follow.
    m_pOwner = &owner;
    m_fShare = magic.m_fAttack;
}

void BloodFrenzy::Update() {
    Character* owner = m_pOwner.Get();
    if (!owner || owner->IsDie()) return Collect();
    // Renewed each frame, so it runs on for up to 3 after the last Update.
    owner->m_pTemporarySuckBloodClock.SetTemporary(3, m_fShare);
    const bool drinks = owner->HasBuff(BuffType::Heal);
    // Shown only on the frame the healing starts: no, yes, yes, no, yes shows it twice.
    if (drinks && !m_bDrank) ShowMove("DrinkBlood", *owner, 0.4f);
    m_bDrank = drinks;
}

namespace {

// The first two rows ask HasBuff first, so that using the skill again while its buff lasts takes
// nothing from the pool.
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

void RegisterAuras() {
    for (const Skill& skill : kBuffSkills) RegisterSkill(skill);
    RegisterComponent<StrikeAuraBuff>("StrikeAuraBuff");
    RegisterComponent<DecelerationAreaBuff>("DecelerationAreaBuff");
    RegisterComponent<StrikeAura>("StrikeAura");
    RegisterComponent<BloodFrenzy>("BloodFrenzy");
}

}  // namespace brakken
