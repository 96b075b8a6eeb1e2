/*
 * Gives a shield its life on the arm: it takes damage in place of its holder until its own health
 * is gone. Equip, UnEquip and DetachFromOwner keep the holder's m_pAcitveShield and the collider's
 * trigger state in step, so a change to one concerns all three. Block wears the shield down and
 * removes it when it breaks, while Splinter only shows the hit.
 */
#include "game/bodies/items/Shield.h"

#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/base/look/figures/Skeleton.h"
#include "game/base/look/items/Items.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemTemplates.h"
#include "game/bodies/match/Match.h"

#include <algorithm>
#include <iterator>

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
    m_pOwner->m_pAcitveShield.Clear();
    SetIsTriggerCollider(false);
}

void Shield::DetachFromOwner() {
    // Fetched first, because the base may clear m_pOwner.
    Role* owner = m_pOwner.Get();
    EquipItem::DetachFromOwner();
    SetIsTriggerCollider(false);
    if (!owner) return;
    // Cleared only if it is this shield: the holder may have another one up by now.
    if (owner->m_pAcitveShield == this) owner->m_pAcitveShield.Clear();
    if (owner->m_pPreShield == this) owner->m_pPreShield.Clear();
}

void Shield::OnPush() {
    EquipItem::OnPush();
    // The list is emptied before the first arrow is collected, so nothing that Collect does to
    // m_pArrowList can disturb the loop. Arrows that are gone already give null.
    for (const LivingRef<PoolUnitBase>& arrow : std::exchange(m_pArrowList, {})) {
        if (PoolUnitBase* stuck = arrow.Get()) stuck->Collect();
    }
}

void Shield::Block(float damage, const Character& attacker) {
    constexpr float kHearingSqrDistance = 20;
    // Kept in a local, since it is still needed after CollectBeThrow has taken the shield away.
    Role* owner = m_pOwner.Get();
    if (!owner) return;
    m_pCurrentData.m_fHealth -= damage;
    // At 30 health a blow of 20 leaves 10 and ends in a sound and a recoil; another of 10 leaves
    // 0, and the shield breaks.
    if (m_pCurrentData.m_fHealth > 0) {
        // Heard within about 4.5 units of the camera, or from any distance if the player struck
        // the blow himself.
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

// Shields are drawn for the forearm, and hang on the hand.
void Shield::Furnish(const ItemInitial& record, const ItemLook& look) {
    EquipItem::Furnish(record, look);
    const auto& bones = HumanBones();
    const ModelBone &hand = bones[bones::kHandL], &item = bones[bones::kItemL], &arm = bones[bones::kShieldL];
    // The item bone's pose is given relative to the hand, so it is first brought into the space of
    // the hand and the forearm. `back` leads from there into the item bone's own space; with both
    // offsets the shield hangs on the hand but lies where the forearm bone is.
    const Vec3 grip = hand.m_vPosition + hand.m_qRotation * item.m_vPosition;
    const Quat back = glm::inverse(hand.m_qRotation * item.m_qRotation);
    m_vPosOffset = back * (arm.m_vPosition - grip);
    m_vRotOffset = ToEuler(back * arm.m_qRotation);
    m_pBeBlockAudioClipArray = FindClips("HitShield");  // on the boards, or on the boss and rim
    std::ranges::copy(FindClips("Clash"), std::back_inserter(m_pBeBlockAudioClipArray));
}

void Splinter(const Shield& shield, const Vec3& point, const Vec3& attacker) {
    constexpr float kSeenSqrDistance = 900, kBeforeShield = 0.08f;
    const Role* holder = shield.m_pOwner.Get();
    // Nothing is spawned without a visible holder, or more than 30 units from the camera.
    if (!holder || !holder->m_bIsVisable || holder->m_fCameraSqrDistance > kSeenSqrDistance) return;
    const Vec3 toward = Normalized(attacker - point);
    Transform& splinters = Pools::Take<ParticlePoolUnit>("Impact/Shield", 1)->GetTransform();
    // Set slightly off the hit point, toward the attacker, so that the splinters do not start
    // inside the shield.
    splinters.SetPose(point + toward * kBeforeShield, LookRotation(toward));
}

}  // namespace brakken
