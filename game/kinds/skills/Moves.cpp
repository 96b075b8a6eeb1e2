// Skills that move the body of whoever casts them, or that his hands do.
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MeleeWeapon.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/combat/Projectiles.h"
#include "game/kinds/skills/Series.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <cmath>

namespace brakken {

namespace {

// The puff of smoke where somebody vanishes or appears.
void Puff(std::string_view effect, const Role& role) {
    // Reads the position at the moment of the call, so a move is marked at both ends by one call
    // before it and one after.
    Pools::Take<ParticlePoolUnit>(effect, 3)->GetTransform().SetPosition(role.m_pTransform->Position());
}

// Undoes the last wound, the more the fresher it is, and leaps back.
void FlashBack(Role& role) {
    const float since = FrameTime::m_fTime - role.m_fBeAttackedTime;
    // With a heal value of 100, a wound of 4 seconds ago gives back 60; after 10 seconds or more
    // nothing is left.
    const float heal = role.m_pInitialMagic->m_fHeal * (1 - std::min(since / 10, 1.0f));
    // Neither a wound that is too old nor a Heal buff already at work keeps him from leaping; they
    // only leave out the cure.
    if (heal <= 0) {
        if (role.IsLocalPlayer()) News::Tell(TextTable::NotAttackedNoRecovery);
    } else if (!role.HasBuff(BuffType::Heal)) {
        Pools::Take<HealBuff>(2)->CastDamage(role, 0.01f, 1, heal, false);
    }
    // Both tries below measure from this one place.
    const Vec3 place = role.LocalPosCache();
    Puff("FlashBack", role);
    // The longer leap first, and the first that finds a place to stand ends it. If both fail he
    // stays where he is, with only the first puff to see.
    for (const float distance : {10.0f, 5.0f}) {
        Vec3 found;
        if (!Navigation::NearestPoint(place - role.ForwardCache() * distance + Vec3(0, 5, 0), 30, found)) continue;
        role.DrivableOrSelfSetPos(found);
        return Puff("FlashBack", role);
    }
}

// Nobody comes to stand in a hill, in a house or beyond the land.
void Leap(Role& role, Vec3 place) {
    constexpr float kOver = 20, kStep = 0.3f, kStorey = 1;
    // Holds the place by reference, so every call has to come before the place is changed below.
    const auto ground = [&place](float above, float length) {
        return Physics::Raycast(place + StaticInfo::m_vUp * above, StaticInfo::m_vDown, length,
                                StaticInfo::GroundLayerMask, ETriggers::Ignore);
    };
    // The ray starts 20 above and ends 0.3 above the place (20 - 0.3 = 19.7 long), so a hit means
    // that there is ground over his head.
    const bool isBuried = static_cast<bool>(ground(kOver, kOver - kStep));
    Vec3 free;
    const bool isFree = Navigation::NearestPoint(place, free);
    // The walkable point is taken if he would be buried, if there is no ground beneath him, or if
    // it lies less than 1 higher or lower. Otherwise it belongs to another storey, say 3 further
    // down, and he keeps the place that was asked for.
    if (isFree && (isBuried || !ground(kStep, kUnlimited) || std::abs(free.y - place.y) < kStorey)) place = free;
    role.DrivableOrSelfSetPos(place);
}

void SupportTeleportation(Role& role) {
    Match& match = *Match::Instance();
    // Before the search, so the smoke rises even if no mate is found.
    Puff("SupportTeleportation", role);
    Lent<Character*> mates;
    match.GetRangeUnit(role, match.RefreshUsableCharacterList(role.m_eTeam, true, true), 900, mates);
    const Character* mate = match.GetLookAtCharacter(role, mates);
    if (!mate) {
        if (role.IsLocalPlayer()) News::Tell(TextTable::TooFar);
        return;
    }
    // He comes to stand 2 short of the mate, on the side that he came from: from 0 toward a mate
    // at 50 he lands at 48, not inside him.
    Leap(role, mate->LocalPosCache() + Normalized(role.LocalPosCache() - mate->LocalPosCache()) * 2.0f);
    Puff("SupportTeleportation", role);
}

void HealSelf(Role& role) {
    // Before the effect is shown, so a second cast during a cure shows and does nothing.
    if (role.HasBuff(BuffType::Heal)) return;
    ShowMove("HealSelf", role, 0);
    Pools::Take<HealBuff>(2)->CastDamage(role, 0.5f, 4, role.m_pInitialMagic->m_fHeal, false);
}

// Missiles from behind his back, one after the other.
void Barrage(Role& role) {
    constexpr int kHeard = 6;  // one in so many
    // 80 missiles at 0.05 seconds each take 4 seconds. Place and view are read anew for every one,
    // so he can turn the stream while it lasts.
    Series::Begin(role, 0.05f, 80, [](Role& caster, int left) {
        const Vec3 from = caster.OffsetHipPos() - caster.ForwardCache() * 0.5f;
        Missile& missile = *Pools::Take<Missile>(4);
        missile.Shot(caster, from, ViewFrom(caster, from));
        if (left % kHeard == 0) missile.PlayFlyAudio();
    });
}

// Three leaps forward: to the left, to the right, to the left.
void PhantomStep(Role& role) {
    constexpr float kAside = 45, kLength = 8;
    Series::Begin(role, 1, 3, [](Role& caster, int left) {
        // The count changes between odd and even with each call, and the side with it. A leap of 8
        // at 45 degrees brings him about 5.7 forward and 5.7 aside.
        const Quat aside = AngleAxis(left % 2 ? kAside : -kAside, StaticInfo::m_vUp);
        // Leap checks the ground each time, and the next step starts from wherever it has put him.
        Leap(caster, caster.LocalPosCache() + aside * caster.ForwardCache() * kLength);
    });
}

// Knocks the weapon out of the nearest enemy's hand.
void Disarm(Role& role) {
    constexpr float kReachSqr = 2.25f;
    const Character* rival = Match::Instance()->GetNearestCharacter(role, false);
    if (!rival) {
        if (role.IsLocalPlayer()) News::Tell(Format(TextTable::ActionFailedTooFar, 2));
        return;
    }
    Item* item = rival->m_pAcitveItem.Get();
    if (!item || Object::As<HandWeapon>(item)) return;  // fists and claws stay where they grow
    // Null for all other weapons, which can then be knocked away; a mounted one is spared only
    // while it is deployed.
    const auto* gun = dynamic_cast<const MountedWeapon*>(item);
    if (gun && gun->m_bIsDeployed) return;  // and guns where they stand
    // A reach of 1.5 (1.5 * 1.5 = 2.25), with the height counted in; at exactly that distance it
    // already fails, and without a message.
    if (SqrLength(rival->LocalPosCache() - role.LocalPosCache()) >= kReachSqr) return;
    item->GetObject().SetLayer(StaticInfo::ObstacleLayer);
    item->InViewBeThrow(StaticInfo::m_vUp * 300.0f, 1);
    item->Optimize(true);
}

// The place within an entry counts: nullptr leaves the second member empty, so that the function
// becomes the third.
constexpr Skill kMoveSkills[] = {
    {MagicType::FlashBack, FlashBack},
    {MagicType::SupportTeleportation, SupportTeleportation},
    {MagicType::HealSelf, nullptr, HealSelf},
    {MagicType::Barrage, Barrage},
    {MagicType::PhantomStep, PhantomStep},
    {MagicType::Disarm, nullptr, Disarm},
    {MagicType::DashMove, [](Role& r) { ShowMove("DashMove", r, -0.2f); }},
    {MagicType::SlideShovel, [](Role& r) { ShowMove("SlideShovel", r, -0.2f); }},
    {MagicType::Pounce, nullptr, [](Role& r) { ShowMove("Pounce", r, 1); }},
    {MagicType::RightKick, nullptr, [](Role& r) { ShowMove("RightKick", r, 0.9f); }},
};

}  // namespace

void RegisterMoves() {
    for (const Skill& skill : kMoveSkills) RegisterSkill(skill);
}

}  // namespace brakken
