/*
 * Gives characters their skills, takes them away again, and ties casting to the animation states
 * of a role. A learnt skill occupies a slot in the character's own list, and a dictionary points
 * to that slot by family. Forgetting ends what the skill has made and then drops the entry, which
 * alone makes the slot free again. The table at the end hooks functions to states, and these keep
 * the skill group, the charge state, the item in hand and the layer weights in step.
 */
#include "game/bodies/characters/Skills.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/CharacterAnimation.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <utility>

namespace brakken {

// The character's own skills come first. As slots are limited and a family is learnt only once,
// they win over those chosen for the level.
void LearnOwnMagic(Character& character) {
    const auto& records = StaticInfo::Instance().m_pMagicInitialData;
    for (const MagicType magic : character.m_pInitialData->m_pMagicList) LearnMagic(character, records[magic]);
    if (character.m_bAnimal) return;
    const GameManager& game = *GameManager::Instance;
    // Whoever is not in TeamA gets the choice of TeamB.
    const std::array chosen = character.m_eTeam == Team::TeamA
                                  ? std::array{game.m_eLevelSelectTeamAMagicAA, game.m_eLevelSelectTeamAMagicAB,
                                               game.m_eLevelSelectTeamAMagicAC}
                                  : std::array{game.m_eLevelSelectTeamBMagicAA, game.m_eLevelSelectTeamBMagicAB,
                                               game.m_eLevelSelectTeamBMagicAC};
    for (const MagicType magic : chosen) {
        if (magic != kNoMagic) LearnMagic(character, records[magic]);
    }
}

// Returns false and changes nothing when no slot is free or the family is already known. The
// dictionary keeps the slot's address, so the slots must not move in memory while skills are
// learnt.
bool LearnMagic(Character& character, const Magic& record) {
    constexpr float kFirstWait = 0.2f;
    const MagicType family = record.m_eAssetMagicType;
    auto& learnt = character.m_pCurrentMagicDict;
    auto& slots = character.m_pMagicCacheList;
    // A slot is free when no dictionary entry points to it, so there is no separate mark to keep
    // up to date.
    const auto isFree = [&learnt](Magic& slot) {
        return std::ranges::none_of(learnt, [&slot](const auto& entry) { return entry.second == &slot; });
    };
    const auto free = std::ranges::find_if(slots, isFree);
    if (free == slots.end() || learnt.contains(family)) return false;
    Magic& slot = *free;
    slot.m_eMagic = record.m_eMagic;
    slot.m_eAssetMagicType = family;
    slot.m_pComplexParam = record.m_pComplexParam;
    // A new skill is ready after a fifth of its cooldown: learnt at 50 with a cooldown of 10, it
    // can be cast from 52.
    slot.m_fCD = FrameTime::m_fTime + kFirstWait * record.m_fCD;
    slot.m_fAttack = record.m_fAttack;
    slot.m_fHeal = record.m_fHeal;
    slot.m_iIndex = static_cast<int>(free - slots.begin());
    slot.m_bAuraOrPassive = record.m_bAuraOrPassive;
    slot.m_pMagicUnitList.clear();
    // Rises and falls with the number of learnt skills and does not name the free slot. After the
    // first of three is forgotten, the next skill goes into slot 0, and its place is kept in
    // m_iIndex.
    ++character.m_iMagicEmptyIndex;
    character.m_bHaveMagic = true;
    learnt.emplace(family, &slot);
    // Comes last, when the slot is filled and can be found in the dictionary.
    if (record.m_bAuraOrPassive) character.AuraOrPassive(record);
    return true;
}

void ForgetMagic(Character& character, MagicType family) {
    const auto found = character.m_pCurrentMagicDict.find(family);
    if (found == character.m_pCurrentMagicDict.end()) return;
    // Done before the erase, which makes `found` invalid. A family that is not learnt has already
    // returned above.
    EndCreations(*found->second);
    character.m_pCurrentMagicDict.erase(found);
    --character.m_iMagicEmptyIndex;
    character.m_bHaveMagic = !character.m_pCurrentMagicDict.empty();
}

// They leave the list by themselves when they end.
void EndCreations(Magic& magic) {
    // The list is moved out first, so units that take themselves off it as they end cannot disturb
    // this loop.
    for (const Ref<PoolUnitBase>& made : std::exchange(magic.m_pMagicUnitList, {})) {
        PoolUnitBase* unit = made.Get();
        if (!unit || !unit->m_bActiveGo) continue;
        if (auto* creature = Object::As<Character>(unit)) {
            // Clones and summoned creatures lose their health instead of being collected, and any
            // other character on the list is left as he is.
            if (creature->m_bIsClone || creature->m_bIsSummon) creature->m_pCurrentData.m_fHealth = 0;
        } else {
            unit->Collect();
        }
    }
}

// Stops the sideways motion of a skill that pushes its caster, and does nothing for other attacks.
// The vertical speed stays, so he goes on falling: (5, -3, 2) becomes (0, -3, 0).
void EndLeap(const Role& role) {
    const ComplexParam* motion = role.m_pInitialMagic ? role.m_pInitialMagic->m_pComplexParam.get() : nullptr;
    if (role.m_eSkillGroup < kFirstSkill || !motion || motion->m_pForceParamList.empty()) return;
    Body& body = *role.m_pCharacterController;
    body.SetVelocity({0, body.Velocity().y, 0});
}

namespace {

void BeginStep(Role& role, MagicType group) {
    // Set before OnChargeStart, so that the item is told when the new step already stands.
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
    // Only medicine goes on from here: it gives control back at once to him and to the mate he was
    // treating, without waiting for their clocks.
    if (!item || !HasRootItemType(item->m_iRootItemType, ERootItemType::Medicine)) return;
    role.m_pLoseControlClock.Reset();
    if (Character* mate = role.m_pDesireInteractiveCharacter.Get()) mate->m_pLoseControlClock.Reset();
    role.m_pDesireInteractiveCharacter.Clear();  // who was struck meanwhile eats the next bite himself
}

void BeginCast(Role& role) {
    if (!role.m_pCurrentMagic) return;
    role.m_eSkillGroup = kFirstSkill;  // whichever it is
    role.SetMagicDirectionAnimator(static_cast<int>(role.m_pCurrentMagic->m_eMagic));
    Item* item = role.m_pAcitveItem.Get();
    if (!item) return role.SetLayerWeightFullBodyAnimator(1);  // empty hands cast too
    role.m_eChargeState = EChargeState::Start;
    // Nothing from an earlier blow may carry over into this cast.
    item->m_pPenetrateUnitHashSet.clear();
    item->m_bSkipFrame = true;
    item->ComplexParamMotion();
    if (item->m_pComplexParam) {
        item->m_pCastStartList.clear();
        item->ComplexParamCastSize();
        // With a complex parameter there is at least one point to cast from, the item's usual one
        // if no other was added.
        if (item->m_pCastStartList.empty()) item->m_pCastStartList.push_back(item->m_pCastStart);
    }
    if (!item->m_bFullBodyAnimation) role.SetLayerWeightFullBodyAnimator(1);
}

void EndCast(Role& role) {
    const Item* item = role.m_pAcitveItem.Get();
    // The same condition as in BeginCast, so the layer is lowered only where a cast would have
    // raised it.
    if (!item || !item->m_bFullBodyAnimation) role.SetLayerWeightFullBodyAnimator(0);
    // Empty hands switch the focus off, an item with m_bFocusIK switches it on, and any other item
    // leaves it as it was.
    if (!item) {
        role.m_bStartFocusIK = false;
    } else if (item->m_bFocusIK) {
        role.m_bStartFocusIK = true;
    }
    role.SetPressAAnimator(1);
    // A blow that he had begun before would go on as slowly as he meditates.
    if (role.m_eSkillGroup == kFirstSkill) role.SetAnimationSpeed(1);
}

void StandExhausted(Role& role) {
    role.StopForAttack();
    role.m_pLoseControlClock.Restart(3);
    if (!role.m_bIsVisable) return;
    // Role::Move returns early while control is lost, so the walking values are set to zero here
    // and not left at their last state.
    for (const char* axis : {"MovementX", "MovementZ"}) role.m_pAnimator->SetFloat(NameHash(axis), 0);
}

// Each row names a layer, a state, and what runs on entering and on leaving it, null for nothing.
// The four step states differ only in the group they set.
constexpr RoleState kSkillStates[] = {
    {kFullBodyLayer, "SkillD", [](Role& role) { BeginStep(role, kStepD); }, nullptr},
    {kFullBodyLayer, "SkillE", [](Role& role) { BeginStep(role, kStepE); }, nullptr},
    {kFullBodyLayer, "SkillF", [](Role& role) { BeginStep(role, kStepF); }, nullptr},
    {kFullBodyLayer, "SkillG", [](Role& role) { BeginStep(role, kStepG); }, nullptr},
    {kUpperBodyLayer, "SkillA", nullptr, EndAttack},
    {kFullBodyLayer, "SkillV", BeginCast, EndCast},
    {kBaseLayer, "Exhausted", StandExhausted, nullptr},
};

}  // namespace

void AttachSkillReceivers(Animator& animator) {
    AttachRoleStates(animator, kSkillStates);
}

}  // namespace brakken
