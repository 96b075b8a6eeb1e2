// What a character can take and spend: the record of his type, what he wears, and what works for a while.
#include "engine/navigation/NavAgent.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/items/ItemTemplates.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

// On the large map things aren't live, but what he wears still counts, or a meal there would cost him health.
static float HealthOfStoredGear(const StackList& backpack) {
    // Counts slots that are equipped but have no live item, and leaves shields out: a stored
    // helmet of 20 and a shield of 30 give 20.
    float health = 0;
    for (const StackItem& slot : backpack) {
        const ItemInitial* record = slot.m_bEquip && !slot.m_pItem ? slot.m_pItemInitial : nullptr;
        if (record && record->m_eEquipType != EEquipType::Shield) health += record->m_fHealth;
    }
    return health;
}

float Character::MaxHealth() const {
    const float adjustment = IsLocalPlayer() ? StaticInfo::PlayerHPAdjustment : 1;
    const float stored = IsOnLargeMap() ? HealthOfStoredGear(m_pBackPackDataList) : 0;
    // The player's adjustment multiplies only the record of his type, not what gear adds.
    return m_pInitialData->m_fHealth * adjustment + m_fAdditionalHealth + stored;
}

float Character::MaxStamina() const {
    // When the clock's share falls away, StaminaHandle cuts the present stamina down to the lower
    // maximum in its next run.
    return m_fAdditionalStamina + m_pInitialData->m_fStamina + m_pTemporaryStaminaClock.Value();
}

float Character::MaxMana() const {
    return m_fAdditionalMana + m_pInitialData->m_fMana + m_pTemporaryManaClock.Value();
}

float Character::MaxSpeed() const {
    const float speed = m_pInitialData->m_fSpeed + m_fAdditionalSpeed + m_fTemporarySpeed;
    // Only a sum below zero becomes 0.01; exactly zero is returned as it is.
    return speed < 0 ? 0.01f : speed;
}

float Character::MaxSuckBlood() const {
    return m_pInitialData->m_fSuckBlood + m_pTemporarySuckBloodClock.Value();
}

void Character::StaminaHandle() {
    float& stamina = m_pCurrentData.m_fStamina;
    if (m_pAttackEndClock.IsOver() && m_pRunForbidClock.IsOver()) {
        // m_bStaminaRecovered turns false at zero and true only at the maximum. Whoever has spent
        // everything regains 8 a second all the way up, others 4: of 100, an empty store and a
        // half-full one both take 12.5 seconds.
        stamina += FrameTime::m_fDeltaTime * (m_bStaminaRecovered ? 4.0f : 8.0f);
    }
    const float most = MaxStamina();
    if (stamina >= most) {
        stamina = most;
        m_bStaminaRecovered = true;
    } else if (stamina <= 0) {
        stamina = 0;
        // Asked before the flag is cleared, so he pants once for each exhaustion and not in every
        // frame at zero.
        if (m_bStaminaRecovered && IsLocalPlayer()) PlayVoice(FindClips("Pant"));
        m_bStaminaRecovered = false;
    }
    if (IsLocalPlayer() && stamina != most) News::PlayerChanged(PlayerNews::Stamina);
}

void Character::ManaHandle() {
    // Init teaches no magic on the large map, so there mana grows without asking m_bHaveMagic.
    if (!m_bHaveMagic && !IsOnLargeMap()) return;
    const float most = MaxMana();
    float& mana = m_pCurrentData.m_fMana;
    const float share = IsLocalPlayer() ? 0.005f : 0.06f;  // a second
    // Grows by a share of the maximum: of 200, the player regains 1 a second and others 12. The
    // inner max keeps the upper bound from falling below the lower one, which std::clamp doesn't
    // allow.
    mana = std::clamp(mana + most * FrameTime::m_fDeltaTime * share, 0.0f, std::max(most, 0.0f));
    if (IsLocalPlayer() && mana != most) News::PlayerChanged(PlayerNews::Mana);
}

// One tick of a cure, or of bleeding, which may kill.
void Character::OnHealOrInjury() {
    --m_iHealOrInjuryCout;
    m_pCurrentData.m_fHealth += m_fHealOrInjury;
    HealthClamp();
    if (IsLocalPlayer()) News::PlayerChanged(PlayerNews::Health);
    // Restarted only while ticks remain, so a count of 3 gives exactly three.
    if (m_iHealOrInjuryCout > 0) m_pHealOrInjuryClock.Restart();
}

void Character::StopBleeding() {
    // A positive amount is a cure, which goes on.
    if (m_fHealOrInjury > 0) return;
    m_pHealOrInjuryClock.Reset();
    m_iHealOrInjuryCout = 0;
    m_fHealOrInjury = 0;
}

void Character::HealthClamp() {
    // Only the top is limited. Health may fall below zero, which IsDie takes as death.
    m_pCurrentData.m_fHealth = std::min(m_pCurrentData.m_fHealth, MaxHealth());
}

void Character::LevelUp(int exp) {
    constexpr int kLastLevel = 65;
    if (!m_pCharacterPersist || m_pCharacterPersist->Lv >= kLastLevel) return;
    CharacterPersist& record = *m_pCharacterPersist;
    Match& match = *Match::Instance();
    // Everyone who gains experience profits from the player's intellect, in whole steps of five:
    // 23 adds 4.
    if (const Role* player = match.m_pPlayer.Get()) exp += player->m_pCurrentData.m_iIntellect / 5;
    record.Ex += exp;
    // The table is read at the present level, with negative levels taken as 0. One call gives one
    // level at most and the surplus is dropped: with 100 needed, 90 held and 30 gained, he rises
    // and starts again at 0.
    if (StaticInfo::m_pLevelUpExpDict[static_cast<size_t>(std::max(record.Lv, 0))] >= record.Ex) return;
    ++record.Lv;
    record.Ex = 0;
    ++record.TaSP;
    if (IsLocalPlayer()) {
        News::Tell(Format(TextTable::LevelReached, record.Lv));
        News::PlayerChanged(PlayerNews::Health);
    }
    // The namespace is needed because inside this method the plain name means the method itself.
    Pools::Take<brakken::LevelUp>(4)->CastDamage(*this);
}

void Character::AuraOrPassive(const Magic& magic) {
    const auto learn = FindSkill(magic.m_eAssetMagicType).m_pLearn;
    if (!learn) return;
    PoolUnitBase* work = learn(*this, magic);
    // Looked up after learning. If the skill has no entry, its unit is not tied to one here.
    const auto learnt = m_pCurrentMagicDict.find(magic.m_eAssetMagicType);
    if (learnt != m_pCurrentMagicDict.end()) learnt->second->m_pMagicUnitList.emplace_back(work);  // ends with it
}

// Speed, stamina and mana are set, but the lines with += add to what is there. They count on data
// without the record's share in it: a second call on the same data would turn an attack of 10 into
// 20.
void Character::ResetCurrentData(const CharacterPersist*, bool) {
    const CharacterInitial& record = *m_pInitialData;
    CharacterData& now = m_pCurrentData;
    now.m_fSpeed = 0;
    now.m_fStamina = record.m_fStamina;
    now.m_fMana = record.m_fMana;
    now.m_fAttack += record.m_fAttack;
    now.m_fAgility += record.m_fAgility;
    now.m_iIntellect += record.m_iIntellect;
    now.m_iGlamour += record.m_iGlamour;
    now.m_iFortune += record.m_iFortune;
    now.m_fJumpForce += record.m_fJumpForce;
    now.m_fCloseness += record.m_fCloseness;
    if (m_pNavMeshAgent) m_pNavMeshAgent->SetAcceleration(record.m_fAcceleration);
}

}  // namespace brakken
