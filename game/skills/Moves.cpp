// Skills that move the body of whoever casts them, or that his hands do.
#include "game/skills/Moves.h"

#include "engine/navigation/Navigation.h"
#include "game/characters/Role.h"
#include "game/combat/Projectiles.h"
#include "game/core/News.h"
#include "game/core/Pools.h"
#include "game/data/StaticInfo.h"
#include "game/match/Match.h"
#include "game/skills/Buffs.h"
#include "game/skills/Skill.h"
#include "game/skills/SkillEffects.h"
#include "game/text/GameTexts.h"

namespace brakken {

namespace {

// The puff of smoke where somebody vanishes or appears.
void Puff(std::string_view effect, const Role& role) {
    Pools::Take<ParticlePoolUnit>(effect, 3)->GetTransform().SetPosition(role.m_pTransform->Position());
}

// Faces where he faces; `ahead` of his hips.
void ShowMove(std::string_view effect, const Role& role, float ahead) {
    // Nothing is taken from the pool for somebody who is not visible.
    if (!role.m_bIsVisable) return;
    Pools::Take<ParticlePoolUnit>(effect, 2)->GetTransform().SetLocalPose(
        role.OffsetHipPos() + role.ForwardCache() * ahead, LookRotation(role.ForwardCache()));
}

// Undoes the last wound, the more the fresher it is, and leaps back.
void FlashBack(Role& role) {
    const float since = GameManager::m_fTime - role.m_fBeAttackedTime;
    // Fades over ten seconds: with m_fHeal at 100, a wound 4 seconds old gives back 60, and one of
    // 10 seconds or more gives nothing.
    const float heal = role.m_pInitialMagic->m_fHeal * (1 - std::min(since / 10, 1.0f));
    if (heal <= 0) {
        if (role.IsLocalPlayer()) News::Tell(TextTable::NotAttackedNoRecovery);
    } else if (!role.HasBuff(BuffType::Heal)) {
        Pools::Take<HealBuff>(2)->CastDamage(role, 0.01f, 1, heal, false);
    }
    // Place and first puff are taken before he moves, so the smoke marks where he vanished.
    const Vec3 place = role.LocalPosCache();
    Puff("FlashBack", role);
    // Tries ten back, then five, and takes the first for which the navigation finds a point,
    // searching from 5 above. If neither works he stays where he is, and there is no second puff.
    for (const float distance : {10.0f, 5.0f}) {
        Vec3 found;
        if (!Navigation::NearestPoint(place - role.ForwardCache() * distance + Vec3(0, 5, 0), 30, found)) continue;
        role.DrivableOrSelfSetPos(found);
        return Puff("FlashBack", role);
    }
}

// Needs a running match, as the instance is used without a check.
void SupportTeleportation(Role& role) {
    Match& match = *Match::Instance();
    Puff("SupportTeleportation", role);
    // The match's own list holds those in range and is read by the next call, so nothing that
    // refills it may come between.
    match.GetRangeUnit(role, match.RefreshUsableCharacterList(role.m_eTeam, true, true), 900,
                       match.m_pCacheCharacterList);
    const Character* mate = match.GetLookAtCharacter(role, match.m_pCacheCharacterList);
    if (!mate) {
        if (role.IsLocalPlayer()) News::Tell(TextTable::TooFar);
        return;
    }
    // Lands 2 units from the mate, on the side he comes from: from x 0 to a mate at x 10 he
    // arrives at 8.
    role.DrivableOrSelfSetPos(mate->LocalPosCache() + Normalized(role.LocalPosCache() - mate->LocalPosCache()) * 2.0f);
    Puff("SupportTeleportation", role);
}

void HealSelf(Role& role) {
    // Asked before the effect is shown, so a cast during a running heal shows and does nothing.
    if (role.HasBuff(BuffType::Heal)) return;
    ShowMove("HealSelf", role, 0);
    Pools::Take<HealBuff>(2)->CastDamage(role, 0.5f, 4, role.m_pInitialMagic->m_fHeal, false);
}

// An entry has two places for functions, and `nullptr` leaves the first one empty. A negative
// distance in ShowMove puts the effect behind the hips, as for DashMove and SlideShovel.
constexpr Skill kSkills[] = {
    {MagicType::FlashBack, FlashBack},
    {MagicType::SupportTeleportation, SupportTeleportation},
    {MagicType::HealSelf, nullptr, HealSelf},
    {MagicType::Barrage, [](Role& r) { r.BeginBarrage(); }},
    {MagicType::PhantomStep, [](Role& r) { r.BeginPhantomStep(); }},
    {MagicType::Disarm, nullptr, [](Role& r) { r.Disarm(); }},
    {MagicType::DashMove, [](Role& r) { ShowMove("DashMove", r, -0.2f); }},
    {MagicType::SlideShovel, [](Role& r) { ShowMove("SlideShovel", r, -0.2f); }},
    {MagicType::Pounce, nullptr, [](Role& r) { ShowMove("Pounce", r, 1); }},
    {MagicType::RightKick, nullptr, [](Role& r) { ShowMove("RightKick", r, 0.9f); }},
};

}  // namespace

void RegisterMoves() {
    // The entries live as long as the program, so references to them stay valid. A new move needs
    // only its row in the table.
    for (const Skill& skill : kSkills) RegisterSkill(skill);
}

}  // namespace brakken
