/*
 * Lets a carried shield take damage in its owner's place until its health is used up. Equip and
 * UnEquip keep the owner's m_pAcitveShield in step, Block wears it down, and OnPush collects the
 * arrows stuck in it.
 */
#include "game/kinds/combat/Shield.h"

#include "engine/sound/AudioSource.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"

namespace brakken {

void Shield::Describe(Fields& f) {
    EquipItem::Describe(f);
    f("BeBlockAudioClipArray", &Shield::m_pBeBlockAudioClipArray);
}

// Wherever it is carried, blows and shots find it.
void Shield::InSlot() {
    EquipItem::InSlot();
    SetEnabledCollider(true);
}

void Shield::Equip() {
    EquipItem::Equip();
    m_pOwner->m_pAcitveShield = this;
    SetIsTriggerCollider(true);
}

void Shield::UnEquip() {
    EquipItem::UnEquip();
    // m_pOwner is read after the base call, so EquipItem::UnEquip must leave it set.
    m_pOwner->m_pAcitveShield.Clear();
    SetIsTriggerCollider(false);
}

void Shield::DetachFromOwner() {
    // Fetched before the base call, which may clear m_pOwner; the owner's two references are still
    // to be dropped.
    Role* owner = m_pOwner.Get();
    EquipItem::DetachFromOwner();
    SetIsTriggerCollider(false);
    if (!owner) return;
    if (owner->m_pAcitveShield == this) owner->m_pAcitveShield.Clear();
    if (owner->m_pPreShield == this) owner->m_pPreShield.Clear();
}

void Shield::OnPush() {
    EquipItem::OnPush();
    // The list is emptied before the loop, so nothing that Collect sets off can change it
    // underway.
    for (const LivingRef<PoolUnitBase>& arrow : std::exchange(m_pArrowList, {})) {
        if (PoolUnitBase* stuck = arrow.Get()) stuck->Collect();
    }
}

// With 10 health, a damage of 4 leaves 6 and it holds; exactly 10 breaks it. Without an owner it
// takes none.
void Shield::Block(float damage, const Character& attacker) {
    constexpr float kHearingSqrDistance = 20;
    Role* owner = m_pOwner.Get();
    if (!owner) return;
    m_pCurrentData.m_fHealth -= damage;
    if (m_pCurrentData.m_fHealth > 0) {
        if (owner->m_fCameraSqrDistance < kHearingSqrDistance || attacker.IsLocalPlayer()) {
            PlayAudio(m_pBeBlockAudioClipArray);
        }
        if (owner->m_bIsVisable) owner->SynchronizeTriggerToOthers(AnimatorAction::BlockRecoil, kShieldLayer);
        return;
    }
    if (owner->IsLocalPlayer()) Match::Instance()->m_pRecoverItemList.push_back(m_eItemType);
    owner->SetPressBAnimator(1);
    CollectBeThrow(-1);
    if (owner->IsLocalPlayer()) News::PlayerChanged();
}

}  // namespace brakken
