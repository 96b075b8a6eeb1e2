// Casting: whether a skill is ready, what it costs, and when it works. What it does stands in game/kinds/skills.
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

// The dictionary is keyed by family, so the type is reduced to its base first. Null means nothing
// of that family is learnt, and both MagicCheck and BeginCast test for it.
Magic* Role::LearntMagic(MagicType type) const {
    const auto found = m_pCurrentMagicDict.find(GetBaseType(type));
    return found == m_pCurrentMagicDict.end() ? nullptr : found->second;
}

// Why the skill cannot be cast now; empty when it can.
std::string Role::WhyNoMagic(const Magic& learnt) const {
    // Mana cost, unit limit and the infantry flag come from the record, since LearnMagic does not
    // copy them into the slot.
    const Magic& record = RecordOf(learnt.m_eMagic);
    if (!m_pSilenceClock.IsOver()) return std::string(TextTable::Silenced);
    if (record.m_fMana > m_pCurrentData.m_fMana) return std::string(TextTable::NotEnoughMana);
    if (record.m_bInfantryOnly && dynamic_cast<const AnimalDrivable*>(m_pDrivable.Get())) {
        return std::string(TextTable::MagicWhileRiding);
    }
    // References whose unit is gone test false and do not count: three entries with one gone make
    // two living, which is full at a maximum of 2. A maximum of 0 means no limit.
    const auto living = std::ranges::count_if(learnt.m_pMagicUnitList, [](const auto& unit) { return bool(unit); });
    const bool isFull = record.m_iMaxUnitCount != 0 && living >= record.m_iMaxUnitCount;
    return isFull ? std::string(TextTable::CannotOwnMore) : std::string();
}

bool Role::MagicCheck(MagicType magic, bool showMessage) {
    const Magic* learnt = LearntMagic(magic);
    if (!learnt) return false;
    // In a learnt slot m_fCD is the moment when the skill is ready again, while in the record it
    // is a length in seconds. Cast at 100 with a record of 8 gives 108, so at 105.3 the wait is
    // 2.7 and the message says 2.
    const float wait = learnt->m_fCD - FrameTime::m_fTime;
    if (wait > 0) {
        if (showMessage) {
            News::Tell(Format(TextTable::CoolingDown, static_cast<int>(wait)), 1, false);
        }
        return false;
    }
    // Refused without a message, even when showMessage is set.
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
    // A copy, so that the sign, colour and duration set below do not change the shared look.
    EffectLook look = *FindEffectLook("WindUp");
    look.m_eSign = skill->m_eSign;
    look.m_iColor = skill->m_iColor;
    // Half as long as the motion takes control away, within bounds: 2 seconds give 1, 0.4 give
    // 0.3, and 8 give 2.5.
    look.m_fSeconds = std::clamp(motion->m_fLoseControlTime * 0.5f, 0.3f, 2.5f);
    ParticlePoolUnit* unit = Pools::Take<ParticlePoolUnit>("WindUp", 3);
    unit->GetTransform().SetPosition(role.OffsetHipPos() + role.ForwardCache() * 0.45f + Vec3(0, 0.3f, 0));
    auto* signs = unit->GetObject().GetInChildren<ParticleSystem>();
    signs->m_Look = ParticlesOf(look).front();
    signs->Play();
}

}  // namespace

// Takes mana and starts the cooldown without testing either, which is the work of MagicCheck. Both
// magic pointers are set before the skill's begin act runs, because the acts read them.
void Role::BeginCast(MagicType type) {
    m_pCurrentMagic = LearntMagic(type);
    if (!m_pCurrentMagic) return;
    m_pInitialMagic = &RecordOf(m_pCurrentMagic->m_eMagic);
    m_pCurrentData.m_fMana -= m_pInitialMagic->m_fMana;
    // The cooldown runs from the beginning of the cast, not from its release.
    m_pCurrentMagic->m_fCD = FrameTime::m_fTime + m_pInitialMagic->m_fCD;
    ShowWindUp(*this);
    if (const auto begin = FindSkill(m_pInitialMagic->m_eAssetMagicType).m_pBegin) begin(*this);
    if (!m_pModel->GetObject().IsActive()) ReleaseCast();  // inside a machine no hands show when
}

// Needs the m_pInitialMagic that BeginCast has set. A family without a release act does nothing
// here.
void Role::ReleaseCast() {
    if (const auto release = FindSkill(m_pInitialMagic->m_eAssetMagicType).m_pRelease) release(*this);
}

}  // namespace brakken
