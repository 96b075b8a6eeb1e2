// Skills: whether one can be cast, what it costs, and what it calls into the world.
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/text/Format.h"
#include "game/characters/Role.h"
#include "game/combat/MeleeWeapon.h"
#include "game/combat/Projectiles.h"
#include "game/core/News.h"
#include "game/data/Grades.h"
#include "game/data/StaticInfo.h"
#include "game/driving/AnimalDrivable.h"
#include "game/items/Item.h"
#include "game/match/Match.h"
#include "game/skills/Buffs.h"
#include "game/skills/CharacterEffects.h"
#include "game/skills/EffectLooks.h"
#include "game/skills/SkillEffects.h"
#include "game/text/GameTexts.h"

#include <span>

namespace brakken {

Magic* Role::LearntMagic(MagicType type) const {
    const auto found = m_pCurrentMagicDict.find(GetBaseType(type));
    return found == m_pCurrentMagicDict.end() ? nullptr : found->second;
}

// Why the skill cannot be cast now; empty when it can.
std::string Role::WhyNoMagic(const Magic& learnt) const {
    const Magic& record = StaticInfo::Instance().m_pMagicInitialData[learnt.m_eMagic];
    if (!m_pSilenceClock.IsOver()) return std::string(TextTable::Silenced);
    if (record.m_fMana > m_pCurrentData.m_fMana) return std::string(TextTable::NotEnoughMana);
    if (record.m_bInfantryOnly && dynamic_cast<AnimalDrivable*>(m_pDrivable.Get())) {
        return std::string(TextTable::MagicWhileRiding);
    }
    const auto living = std::ranges::count_if(learnt.m_pMagicUnitList, [](const auto& unit) { return bool(unit); });
    const bool isFull = record.m_iMaxUnitCount != 0 && living >= record.m_iMaxUnitCount;
    return isFull ? std::string(TextTable::CannotOwnMore) : std::string();
}

bool Role::MagicCheck(MagicType magic, bool showMessage) {
    const Magic* learnt = LearntMagic(magic);
    if (!learnt) return false;
    const float wait = learnt->m_fCD - GameManager::m_fTime;
    if (wait > 0) {
        if (showMessage) {
            News::Tell(Format(TextTable::CoolingDown, static_cast<int>(wait)), 1, false);
        }
        return false;
    }
    if (LoseControl()) return false;
    if (const std::string reason = WhyNoMagic(*learnt); !reason.empty()) {
        if (showMessage) News::Tell(reason);
        return false;
    }
    return m_iPressAAnimator == 1;  // no blow is held back
}

namespace {

Vec3 TowardLookAt(const Role& role, const Vec3& from) {
    return Normalized(role.m_vLookAtPos - from);
}

// The puff of smoke where somebody vanishes or appears.
void Puff(UnitPool<ParticlePoolUnit>& pool, const Role& role) {
    pool.Pop(3)->GetTransform().SetPosition(role.m_pTransform->Position());
}

// Faces where he faces; `ahead` of his hips.
void ShowMove(UnitPool<ParticlePoolUnit>& pool, const Role& role, float ahead) {
    if (!role.m_bIsVisable) return;
    pool.Pop(2)->GetTransform().SetLocalPose(role.OffsetHipPos() + role.ForwardCache() * ahead,
                                             LookRotation(role.ForwardCache()));
}

// While the hands are busy, signs of what comes circle before them.
void ShowWindUp(const Role& role) {
    const EffectLook* skill = FindSkillLook(EnumName(role.m_pInitialMagic->m_eAssetMagicType));
    const auto& motion = role.m_pInitialMagic->m_pComplexParam;
    if (!role.m_bIsVisable || !skill || skill->m_eSign == ESprite::Puff || !motion) return;
    EffectLook look = *FindEffectLook("WindUp");
    look.m_eSign = skill->m_eSign;
    look.m_iColor = skill->m_iColor;
    look.m_fSeconds = std::clamp(motion->m_fLoseControlTime * 0.5f, 0.3f, 2.5f);
    ParticlePoolUnit* unit = Match::Instance()->m_pWindUpPool.Pop(3);
    unit->GetTransform().SetPosition(role.OffsetHipPos() + role.ForwardCache() * 0.45f + Vec3(0, 0.3f, 0));
    auto* signs = unit->GetObject().GetInChildren<ParticleSystem>();
    signs->m_Look = ParticlesOf(look).front();
    signs->Play();
}

// Undoes the last wound, the more the fresher it is, and leaps back.
void FlashBack(Role& role) {
    Match& match = *Match::Instance();
    const float since = GameManager::m_fTime - role.m_fBeAttackedTime;
    const float heal = role.m_pInitialMagic->m_fHeal * (1 - std::min(since / 10, 1.0f));
    if (heal <= 0) {
        if (role.IsLocalPlayer()) News::Tell(TextTable::NotAttackedNoRecovery);
    } else if (!role.HasBuff(BuffType::Heal)) {
        match.m_pHealBuffPool.Pop(2)->CastDamage(role, 0.01f, 1, heal, false);
    }
    const Vec3 place = role.LocalPosCache();
    Puff(match.m_pFlashBackPool, role);
    for (const float distance : {10.0f, 5.0f}) {
        Vec3 found;
        if (!Navigation::NearestPoint(place - role.ForwardCache() * distance + Vec3(0, 5, 0), 30, found)) continue;
        role.DrivableOrSelfSetPos(found);
        return Puff(match.m_pFlashBackPool, role);
    }
}

void SupportTeleportation(Role& role) {
    Match& match = *Match::Instance();
    Puff(match.m_pSupportTeleportationPool, role);
    match.GetRangeUnit(role, match.RefreshUsableCharacterList(role.m_eTeam, true, true), 900,
                       match.m_pCacheCharacterList);
    const Character* mate = match.GetLookAtCharacter(role, match.m_pCacheCharacterList);
    if (!mate) {
        if (role.IsLocalPlayer()) News::Tell(TextTable::TooFar);
        return;
    }
    role.DrivableOrSelfSetPos(mate->LocalPosCache() + Normalized(role.LocalPosCache() - mate->LocalPosCache()) * 2.0f);
    Puff(match.m_pSupportTeleportationPool, role);
}

void ElectronicGuard(Role& role) {
    constexpr float kReach = 8;
    const Vec3 head = role.OffsetHeadPos(), way = TowardLookAt(role, head);
    const RayHit hit = Physics::Raycast(head, way, kReach, StaticInfo::GroundLayerMask);
    const Vec3 place = hit ? hit.m_vPoint + hit.m_vNormal * 0.1f : head + way * kReach;
    Match::Instance()->m_pElectronicGuardPool.Pop(35)->CastDamage(role, *role.m_pCurrentMagic, place);
}

void TrackHeal(Role& role) {
    constexpr float kReach = 10;
    Character* mate = Match::Instance()->GetNearestCharacter(role, true);
    if (mate && SqrLength(mate->LocalPosCache() - role.LocalPosCache()) < kReach * kReach) {
        Match::Instance()->m_pTrackHealPool.Pop(0)->CastDamage(role, *mate, *role.m_pCurrentMagic);
    } else if (role.IsLocalPlayer()) {
        News::Tell(Format(TextTable::NoMateInRange, static_cast<int>(kReach)));
    }
}

void KnockDownStone(Role& role) {
    const Vec3 from = role.OffsetHeadPos() + Vec3(0, 2, 0);
    Match::Instance()->m_pKnockDownStonePool.Pop(3.5f)->CastDamage(role, from, TowardLookAt(role, from),
                                                                   *role.m_pCurrentMagic);
}

void HealSelf(Role& role) {
    if (role.HasBuff(BuffType::Heal)) return;
    ShowMove(Match::Instance()->m_pHealSelfPool, role, 0);
    Match::Instance()->m_pHealBuffPool.Pop(2)->CastDamage(role, 0.5f, 4, role.m_pInitialMagic->m_fHeal, false);
}

struct Cast {
    MagicType m_eFamily;
    void (*m_pAct)(Role& role);
};

// These work as soon as the cast begins,
constexpr Cast kAtOnce[] = {
    {MagicType::HealCircle,
     [](Role& r) { Match::Instance()->m_pHealCirclePool.Pop(10)->CastDamage(r, *r.m_pCurrentMagic); }},
    {MagicType::FlashBack, FlashBack},
    {MagicType::SupportTeleportation, SupportTeleportation},
    {MagicType::Meditate, [](Role& r) { Match::Instance()->m_pMeditatePool.Pop(5)->CastDamage(r); }},
    {MagicType::Nothingness,
     [](Role& r) {
         if (!r.HasBuff(BuffType::Nothingness)) Match::Instance()->m_pNothingnessPool.Pop(4)->CastDamage(r);
     }},
    {MagicType::Barrage, [](Role& r) { r.BeginBarrage(); }},
    {MagicType::DashMove, [](Role& r) { ShowMove(Match::Instance()->m_pDashMovePool, r, -0.2f); }},
    {MagicType::SlideShovel, [](Role& r) { ShowMove(Match::Instance()->m_pSlideShovelPool, r, -0.2f); }},
    {MagicType::PhantomStep, [](Role& r) { r.BeginPhantomStep(); }},
};

// these when the hands let go.
constexpr Cast kReleased[] = {
    {MagicType::EchoStomp,
     [](Role& r) { Match::Instance()->m_pEchoStompPool.Pop(10)->CastDamage(r, *r.m_pCurrentMagic); }},
    {MagicType::EnergyShield,
     [](Role& r) { Match::Instance()->m_pEnergyShieldPool.Pop(r.m_pInitialMagic->m_fDuration)->CastDamage(r); }},
    {MagicType::SummonChupacabra,
     [](Role& r) {
         Match::Instance()->m_pSummonPool.Pop(0)->CastDamage(r, *r.m_pCurrentMagic, ECharacterType::Chupacabra);
     }},
    {MagicType::CeleritySpell,
     [](Role& r) { Match::Instance()->m_pCeleritySpellPool.Pop(5)->CastDamage(r, *r.m_pCurrentMagic); }},
    {MagicType::AssaultBuff,
     [](Role& r) {
         if (!r.HasBuff(BuffType::Assault)) Match::Instance()->m_pAssaultBuffPool.Pop(10)->CastDamage(r);
     }},
    {MagicType::HealSelf, HealSelf},
    {MagicType::Stealth, [](Role& r) { Match::Instance()->m_pStealthPool.Pop(0)->CastDamage(r); }},
    {MagicType::SilenceSpell, [](Role& r) { Match::Instance()->m_pSilencePool.Pop(2)->CastDamage(r); }},
    {MagicType::ShieldingField, [](Role& r) { Match::Instance()->m_pShieldingFieldPool.Pop(5)->CastDamage(r); }},
    {MagicType::ElectronicGuard, ElectronicGuard},
    {MagicType::Clone,
     [](Role& r) {
         Match::Instance()->m_pClonePool.Pop(0)->CastDamage(r, *r.m_pCurrentMagic, r.m_pInitialMagic->m_iMaxUnitCount);
     }},
    {MagicType::StealCoin, [](Role& r) { Match::Instance()->m_pStealCoinPool.Pop(2)->CastDamage(r); }},
    {MagicType::TrackHeal, TrackHeal},
    {MagicType::DecelerationArea,
     [](Role& r) {
         Match::Instance()->m_pDecelerationAreaPool.Pop(16)->CastDamage(
             r, *r.m_pCurrentMagic, r.LocalPosCache() + r.ForwardCache() * 5.0f, r.LocalQuaternionCache());
     }},
    {MagicType::Disarm, [](Role& r) { r.Disarm(); }},
    {MagicType::Taunt, [](Role& r) { Match::Instance()->m_pTauntSpellPool.Pop(1)->CastDamage(r); }},
    {MagicType::KnockDownStone, KnockDownStone},
    {MagicType::Pounce, [](Role& r) { ShowMove(Match::Instance()->m_pPouncePool, r, 1); }},
    {MagicType::RightKick, [](Role& r) { ShowMove(Match::Instance()->m_pRightKickPool, r, 0.9f); }},
};

void Act(std::span<const Cast> casts, Role& role) {
    for (const Cast& cast : casts) {
        if (cast.m_eFamily == role.m_pInitialMagic->m_eAssetMagicType) return cast.m_pAct(role);
    }
}

}  // namespace

void Role::BeginCast(MagicType type) {
    m_pCurrentMagic = LearntMagic(type);
    if (!m_pCurrentMagic) return;
    m_pInitialMagic = &StaticInfo::Instance().m_pMagicInitialData[m_pCurrentMagic->m_eMagic];
    m_pCurrentData.m_fMana -= m_pInitialMagic->m_fMana;
    m_pCurrentMagic->m_fCD = GameManager::m_fTime + m_pInitialMagic->m_fCD;
    ShowWindUp(*this);
    Act(kAtOnce, *this);
}

void Role::ReleaseCast() {
    Act(kReleased, *this);
}

void Role::BeginBarrage() {
    if (!m_pBarrageActionClock) {
        m_pBarrageActionClock = std::make_unique<ActionClock<>>([this] { OnBarrage(); });
    }
    m_pBarrageActionClock->Begin(0.05f, 80);
}

void Role::OnBarrage() {
    if (IsDie()) return m_pBarrageActionClock->Reset();
    const Vec3 from = OffsetHipPos() - ForwardCache() * 0.5f;
    Match::Instance()->m_pMissilePool.Pop(4)->Shot(*this, from, TowardLookAt(*this, from));
}

// Three leaps forward, to the left, to the right, to the left.
void Role::BeginPhantomStep() {
    if (!m_pPhantomStepActionClock) {
        m_pPhantomStepActionClock = std::make_unique<ActionClock<>>([this] { OnPhantomStep(); });
    }
    m_pPhantomStepActionClock->Begin(1, 3);
}

void Role::OnPhantomStep() {
    if (IsDie()) return m_pPhantomStepActionClock->Reset();
    const float side = m_pPhantomStepActionClock->m_iRemainCount % 2 ? 45.0f : -45.0f;
    DrivableOrSelfSetPos(LocalPosCache() + AngleAxis(side, StaticInfo::m_vUp) * ForwardCache() * 8.0f);
}

// Knocks the weapon out of the nearest enemy's hand.
void Role::Disarm() {
    const Character* rival = Match::Instance()->GetNearestCharacter(*this, false);
    if (!rival) {
        if (IsLocalPlayer()) News::Tell(Format(TextTable::ActionFailedTooFar, 2));
        return;
    }
    Item* item = rival->m_pAcitveItem.Get();
    if (!item || Object::As<HandWeapon>(item)) return;  // fists and claws stay where they grow
    if (SqrLength(rival->LocalPosCache() - LocalPosCache()) >= 2.25f) return;
    item->GetObject().SetLayer(StaticInfo::ObstacleLayer);
    item->InViewBeThrow(StaticInfo::m_vUp * 300.0f, 1);
    item->Optimize(true);
}

}  // namespace brakken
