/*
 * Copies learnt skills into a character's slots and ties attacks, casts and exhaustion to animator
 * states. AttachSkillReceivers hands the state table to the animator, and the callbacks in a row
 * then begin or end what its state stands for. They keep no data of their own but work on the Role
 * and its active item, which they test for null first, as a role may hold none.
 */
#include "game/skills/Skills.h"

#include "engine/animation/Animator.h"
#include "game/characters/CharacterAnimation.h"
#include "game/characters/Role.h"
#include "game/data/Grades.h"
#include "game/data/ItemClasses.h"
#include "game/data/StaticInfo.h"
#include "game/items/Item.h"

namespace brakken {

void LearnMagic(Character& character, const Magic& record) {
    constexpr float kFirstWait = 0.2f;
    const MagicType family = record.m_eAssetMagicType;
    auto& slots = character.m_pMagicCacheList;
    const auto index = static_cast<size_t>(character.m_iMagicEmptyIndex);
    // A full set of slots or a family already learnt ends the call without telling the caller. A
    // negative index would turn into a huge one and be refused too.
    if (index >= slots.size() || character.m_pCurrentMagicDict.contains(family)) return;
    Magic& slot = slots[index];
    slot.m_eMagic = record.m_eMagic;
    slot.m_eAssetMagicType = family;
    slot.m_pComplexParam = record.m_pComplexParam;
    // In the record m_fCD is a length of time, in the slot the moment the skill is ready: a
    // cool-down of 10 learnt at time 30 gives 32.
    slot.m_fCD = GameManager::m_fTime + kFirstWait * record.m_fCD;
    slot.m_fAttack = record.m_fAttack;
    slot.m_fHeal = record.m_fHeal;
    slot.m_iIndex = character.m_iMagicEmptyIndex++;
    slot.m_bAuraOrPassive = record.m_bAuraOrPassive;
    character.m_bHaveMagic = true;
    // Holds the address of the slot, so the slots must stay where they are in memory.
    character.m_pCurrentMagicDict.emplace(family, &slot);
    if (record.m_bAuraOrPassive) character.AuraOrPassive(record);
}

namespace {

void BeginStep(Role& role, MagicType group) {
    role.m_eSkillGroup = group;
    role.m_pAttackEndClock.Restart();
    if (Item* item = role.m_pAcitveItem.Get()) item->OnChargeStart();
}

void EndAttack(Role& role) {
    role.m_bStartFocusIK = false;
    role.m_eChargeState = EChargeState::End;
    role.m_bPressA = false;
    role.m_pRunForbidClock.Restart();
    const Item* item = role.m_pAcitveItem.Get();
    // Other items are done here; with medicine the clocks of both the role and its partner are
    // reset.
    if (!item || !HasRootItemType(item->m_iRootItemType, ERootItemType::Medicine)) return;
    role.m_pLoseControlClock.Reset();
    if (Character* mate = role.m_pDesireInteractiveCharacter.Get()) mate->m_pLoseControlClock.Reset();
}

void BeginCast(Role& role) {
    if (!role.m_pCurrentMagic) return;
    role.m_eSkillGroup = MagicType::HealCircle_Gray;  // any skill
    role.SetMagicDirectionAnimator(static_cast<int>(role.m_pCurrentMagic->m_eMagic));
    Item* item = role.m_pAcitveItem.Get();
    if (!item) return;
    role.m_eChargeState = EChargeState::Start;
    item->m_pPenetrateUnitHashSet.clear();
    item->m_bSkipFrame = true;
    item->ComplexParamMotion();
    if (item->m_pComplexParam) {
        item->m_pCastStartList.clear();
        item->ComplexParamCastSize();
        // ComplexParamCastSize may leave the list empty; the item's single start then stands in,
        // so there is at least one.
        if (item->m_pCastStartList.empty()) item->m_pCastStartList.push_back(item->m_pCastStart);
    }
    if (!item->m_bFullBodyAnimation) role.SetLayerWeightFullBodyAnimator(1);
}

void EndCast(Role& role) {
    const Item* item = role.m_pAcitveItem.Get();
    if (item && !item->m_bFullBodyAnimation) role.SetLayerWeightFullBodyAnimator(0);
    if (!item) {
        // Without an item the focus is switched off. An item with m_bFocusIK switches it on, and
        // one without leaves it as it was.
        role.m_bStartFocusIK = false;
    } else if (item->m_bFocusIK) {
        role.m_bStartFocusIK = true;
    }
    role.SetPressAAnimator(1);
}

void StandExhausted(Role& role) {
    role.StopForAttack();
    role.m_pLoseControlClock.Restart(3);
    if (!role.m_bIsVisable) return;
    for (const char* axis : {"MovementX", "MovementZ"}) role.m_pAnimator->SetFloat(NameHash(axis), 0);
}

constexpr RoleState kStates[] = {
    {kFullBodyLayer, "SkillD", [](Role& role) { BeginStep(role, MagicType::SkillD0); }, nullptr},
    {kFullBodyLayer, "SkillE", [](Role& role) { BeginStep(role, MagicType::SkillE0); }, nullptr},
    {kFullBodyLayer, "SkillF", [](Role& role) { BeginStep(role, MagicType::SkillF0); }, nullptr},
    {kFullBodyLayer, "SkillG", [](Role& role) { BeginStep(role, MagicType::SkillG0); }, nullptr},
    {kUpperBodyLayer, "SkillA", nullptr, EndAttack},
    {kFullBodyLayer, "SkillV", BeginCast, EndCast},
    {kBaseLayer, "Exhausted", StandExhausted, nullptr},
};

}  // namespace

void AttachSkillReceivers(Animator& animator) {
    AttachRoleStates(animator, kStates);
}

}  // namespace brakken
