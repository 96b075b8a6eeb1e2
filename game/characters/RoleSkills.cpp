// Skills: whether one can be cast, what it costs, and what it calls into the world.
#include "engine/text/Format.h"
#include "game/characters/Role.h"
#include "game/combat/MeleeWeapon.h"
#include "game/combat/Projectiles.h"
#include "game/core/News.h"
#include "game/core/Pools.h"
#include "game/data/Grades.h"
#include "game/data/StaticInfo.h"
#include "game/driving/AnimalDrivable.h"
#include "game/items/Item.h"
#include "game/match/Match.h"
#include "game/skills/EffectLooks.h"
#include "game/skills/Skill.h"
#include "game/skills/SkillEffects.h"
#include "game/text/GameTexts.h"

namespace brakken {

// The dictionary is keyed by base type, so all types that share one find the same entry. Null
// means that he has not learnt it.
Magic* Role::LearntMagic(MagicType type) const {
    const auto found = m_pCurrentMagicDict.find(GetBaseType(type));
    return found == m_pCurrentMagicDict.end() ? nullptr : found->second;
}

// Why the skill cannot be cast now; empty when it can.
std::string Role::WhyNoMagic(const Magic& learnt) const {
    // Cost and limits come from the static record; the learnt entry gives the key and the list of
    // units he has called.
    const Magic& record = StaticInfo::Instance().m_pMagicInitialData[learnt.m_eMagic];
    if (!m_pSilenceClock.IsOver()) return std::string(TextTable::Silenced);
    if (record.m_fMana > m_pCurrentData.m_fMana) return std::string(TextTable::NotEnoughMana);
    if (record.m_bInfantryOnly && dynamic_cast<AnimalDrivable*>(m_pDrivable.Get())) {
        return std::string(TextTable::MagicWhileRiding);
    }
    // References to units that are gone test as false, so a lost unit frees its place. With a
    // limit of 2 and three entries, one of them gone, two are living and he is full. A limit of 0
    // means none.
    const auto living = std::ranges::count_if(learnt.m_pMagicUnitList, [](const auto& unit) { return bool(unit); });
    const bool isFull = record.m_iMaxUnitCount != 0 && living >= record.m_iMaxUnitCount;
    return isFull ? std::string(TextTable::CannotOwnMore) : std::string();
}

// Asks without changing anything, and BeginCast relies on it having been asked. A skill not learnt
// or a loss of control gives false without a message, even with showMessage.
bool Role::MagicCheck(MagicType magic, bool showMessage) {
    const Magic* learnt = LearntMagic(magic);
    if (!learnt) return false;
    // In the learnt entry m_fCD is the moment when the skill is ready again, not a length. Ready
    // at 108 and asked at 103.5, the wait is 4.5 and the message says 4.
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

// While the hands are busy, signs of what comes circle before them.
void ShowWindUp(const Role& role) {
    const EffectLook* skill = FindSkillLook(EnumName(role.m_pInitialMagic->m_eAssetMagicType));
    const auto& motion = role.m_pInitialMagic->m_pComplexParam;
    if (!role.m_bIsVisable || !skill || skill->m_eSign == ESprite::Puff || !motion) return;
    EffectLook look = *FindEffectLook("WindUp");
    look.m_eSign = skill->m_eSign;
    look.m_iColor = skill->m_iColor;
    // Half the time that the movement binds him, kept between 0.3 and 2.5 seconds: 1.2 gives 0.6,
    // 0.2 gives 0.3 and 8 gives 2.5.
    look.m_fSeconds = std::clamp(motion->m_fLoseControlTime * 0.5f, 0.3f, 2.5f);
    ParticlePoolUnit* unit = Pools::Take<ParticlePoolUnit>("WindUp", 3);
    unit->GetTransform().SetPosition(role.OffsetHipPos() + role.ForwardCache() * 0.45f + Vec3(0, 0.3f, 0));
    auto* signs = unit->GetObject().GetInChildren<ParticleSystem>();
    signs->m_Look = ParticlesOf(look).front();
    signs->Play();
}

}  // namespace

// Tests only that the skill is learnt; mana and cooldown are MagicCheck's affair. The two pointers
// set here stay for ReleaseCast.
void Role::BeginCast(MagicType type) {
    m_pCurrentMagic = LearntMagic(type);
    if (!m_pCurrentMagic) return;
    m_pInitialMagic = &StaticInfo::Instance().m_pMagicInitialData[m_pCurrentMagic->m_eMagic];
    // Mana and cooldown are taken at the beginning, so a cast that never gets to ReleaseCast has
    // cost them too.
    m_pCurrentData.m_fMana -= m_pInitialMagic->m_fMana;
    m_pCurrentMagic->m_fCD = GameManager::m_fTime + m_pInitialMagic->m_fCD;
    // Must follow the setting of m_pInitialMagic, from which it reads sign and duration.
    ShowWindUp(*this);
    if (const auto begin = FindSkill(m_pInitialMagic->m_eAssetMagicType).m_pBegin) begin(*this);
}

// Needs a BeginCast before it, which sets m_pInitialMagic. A skill without a release function does
// nothing here.
void Role::ReleaseCast() {
    if (const auto release = FindSkill(m_pInitialMagic->m_eAssetMagicType).m_pRelease) release(*this);
}

void Role::BeginBarrage() {
    // Made at the first use and kept for the next. The lambda holds this, which is sound because
    // the clock belongs to the same Role.
    if (!m_pBarrageActionClock) {
        m_pBarrageActionClock = std::make_unique<ActionClock<>>([this] { OnBarrage(); });
    }
    // 80 shots, 0.05 seconds apart, make a barrage of about 4 seconds.
    m_pBarrageActionClock->Begin(0.05f, 80);
}

void Role::OnBarrage() {
    // The clock runs on by itself, so his death has to end the remaining shots here.
    if (IsDie()) return m_pBarrageActionClock->Reset();
    // Each shot starts half a unit behind his hips and is aimed anew at what he looks at, so the
    // barrage follows his eyes.
    const Vec3 from = OffsetHipPos() - ForwardCache() * 0.5f;
    Pools::Take<Missile>(4)->Shot(*this, from, Normalized(m_vLookAtPos - from));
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
    // The remaining count goes down with the leaps, so odd and even take turns and with them the
    // side: 45 degrees, then -45.
    const float side = m_pPhantomStepActionClock->m_iRemainCount % 2 ? 45.0f : -45.0f;
    // His forward is read again at each leap of 8 units, so turning between them bends the path.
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
    // 2.25 is 1.5 squared: a rival 1.4 away gives 1.96 and loses his weapon, one at 1.5 keeps it.
    if (SqrLength(rival->LocalPosCache() - LocalPosCache()) >= 2.25f) return;
    item->GetObject().SetLayer(StaticInfo::ObstacleLayer);
    item->InViewBeThrow(StaticInfo::m_vUp * 300.0f, 1);
    item->Optimize(true);
}

}  // namespace brakken
