// The buttons. Players and trees press the same ones; only players are told why nothing happens.
#include "engine/animation/Animator.h"
#include "engine/render/VirtualCamera.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/Readable.h"

#include <utility>

namespace brakken {

// Turns button presses into changes of the role's state, calls on the held item and triggers for
// the animator. The attack button passes through three handlers in turn: one prepares the charge,
// one keeps it going while the button is held, one ends it on release. What m_pAcitveItem holds
// decides much of this, and as the hand may be empty, the button handlers check it first. Slots go
// through TakeSlot, which either triggers the Switch animation or toggles worn gear at once. A
// refused action passes its reason here, and only the local player gets to read it.
void Role::Refuse(std::string_view reason) const {
    if (IsLocalPlayer()) News::Tell(reason, 0.5f, false);
}

// Why he cannot use what he holds; empty when he can.
std::string_view Role::WhyNoAttack(const Item& item) const {
    // An item that costs mana is judged by mana and riding alone; the infantry-only flag is not
    // asked. At a cost of 5, someone with 4 left gets NotEnoughMana, while exactly 5 is enough on
    // foot.
    if (item.m_pInitialData->m_fMana != 0) {
        if (item.m_pInitialData->m_fMana > m_pCurrentData.m_fMana) return TextTable::NotEnoughMana;
        return m_pDrivable ? TextTable::StaffWhileRiding : "";
    }
    const bool onFoot = HasTrunkItemType(item.m_pInitialData->m_iTrunkItemType, ETrunkItemType::InfantryOnly);
    return onFoot && m_pDrivable ? TextTable::WeaponWhileRiding : "";
}

void Role::OnTouchDownA() {
    if (LoseInput()) return;
    Item* item = m_pAcitveItem.Get();
    if (item && !m_bIsClimb) {
        // The text comes with each refused press, but the Exhausted animation only when its clock
        // has run out, so hammering the button does not start it over and over.
        if (m_pCurrentData.m_fStamina <= 0) {
            if (m_pExhaustedClock.IsOver()) {
                m_pExhaustedClock.Restart();
                SynchronizeTriggerToOthers(AnimatorAction::Exhausted, kBaseLayer);
            }
            return Refuse(TextTable::NotEnoughStamina);
        }
        // A refusal leaves before OnChargePrepare and before stealth ends. Character::Use builds
        // on this: it looks at m_eChargeState after the press and forgets the patient if no charge
        // was started.
        if (const std::string_view reason = WhyNoAttack(*item); !reason.empty()) return Refuse(reason);
        item->OnChargePrepare();
    }
    // Also reached with an empty hand or on a ladder, so the press ends stealth there too.
    SetStealthState(StealthState::None);
}

void Role::OnPressedA() {
    if (LoseControl()) return;
    // The button counts as held even with an empty hand, during a reload or on a ladder; only the
    // charging is withheld.
    m_bPressA = true;
    Item* item = m_pAcitveItem.Get();
    if (item && item->m_pCurrentData.m_fReloadTime <= 0 && !m_bIsClimb) item->OnCharging();
}

void Role::OnTouchUpA() {
    // Control is not asked for here, so a release still ends the press and the charge when he has
    // lost control in the meantime.
    m_bPressA = false;
    Item* item = m_pAcitveItem.Get();
    if (!item) return;
    item->OnChargeEnd();
    if (item->m_bSingleShellLoad && item->m_pCurrentData.m_iMagAmmo > 2) m_bSingleShellReload = false;
}

// A shield that sinks, or still shakes from a blow, goes up again.
void Role::OnTouchDownB() {
    if (LoseControl() || !m_pAcitveShield) return;
    const AnimatorAction arm = CurrentState(kShieldLayer);
    // Raising takes two steps. From another state only the trigger is sent and m_iPressBAnimator
    // stays as it is; while that is not 0, OnPressedB keeps calling, and once the arm has reached
    // SkillB the second step sets it to 0.
    if (arm != AnimatorAction::SkillB && arm != AnimatorAction::BlockRecoil) {
        return SynchronizeTriggerToOthers(AnimatorAction::SkillB, kShieldLayer);
    }
    // SkillB together with 1 means the button was let go and the shield is on its way down. The
    // test has to come before SetPressBAnimator(0).
    if (arm == AnimatorAction::SkillB && m_iPressBAnimator == 1) m_pAnimator->Play(NameHash("SkillB"), kShieldLayer);
    SetPressBAnimator(0);
}

// Pressed while he rolls or gets up, it raises the shield as soon as he can.
void Role::OnPressedB() {
    m_bPressB = true;
    if (m_iPressBAnimator != 0) OnTouchDownB();
}

void Role::OnTouchUpB() {
    m_bPressB = false;
    SetPressBAnimator(1);
}

void Role::OnTouchDownC() {
    Item* item = m_pAcitveItem.Get();
    if (item && !LoseControl()) item->OnTouchDownC(*this);
}

void Role::Reload(Item& gun) {
    if (IsReloading(gun) || !BackPackHaveConsumeItemType(*gun.m_pInitialData)) return;
    // StartReload and MaxReloadTime work on m_pAcitveItem, not on the argument, so the gun passed
    // in must be the one in his hand.
    StartReload();
    if (!gun.m_bSingleShellLoad) return;
    if (!m_pSingleShellReloadActionClock) {
        m_pSingleShellReloadActionClock = std::make_unique<ActionClock<>>([this] { SingleShellReload(); });
    }
    // StartReload accounts for one shell, hence the - 1. A magazine of 8 with 3 rounds left gives
    // 8 - 3 - 1 = 4 more; with a single round missing the result is 0 and no clock is begun.
    const int missing = gun.m_pInitialData->m_iMagAmmo - gun.m_pCurrentData.m_iMagAmmo - 1;
    if (missing <= 0 || !m_pSingleShellReloadActionClock->IsOver()) return;
    m_bSingleShellReload = true;
    m_pSingleShellReloadActionClock->Begin(MaxReloadTime() + 0.5f, missing);
}

// Unseen, it takes its time without the animation.
void Role::StartReload() {
    if (m_bIsVisable) {
        SynchronizeTriggerToOthers(AnimatorAction::SkillC, kUpperBodyLayer);
    } else {
        // This is the value OnPressedA tests, so charging waits until it is back at 0.
        m_pAcitveItem->m_pCurrentData.m_fReloadTime = MaxReloadTime();
    }
}

void Role::Roll(const Item& weapon) {
    if (!m_bIsVisable || !m_bIsGrounded) return;
    if (m_pCurrentData.m_fStamina < 2 || !m_bStaminaRecovered) return Refuse(TextTable::NotEnoughStamina);
    // The roll plays on the base layer, but the layer the weapon animates on must be idle;
    // otherwise the press is dropped without a message.
    const int layer = weapon.m_bFullBodyAnimation ? kFullBodyLayer : kUpperBodyLayer;
    if (CurrentState(layer) == AnimatorAction::Idle) SynchronizeTriggerToOthers(AnimatorAction::Roll, kBaseLayer);
}

void Role::OnTouchDownD() {
    if (!m_pJumpClock.IsOver() || LoseControl()) return;
    if (m_bIsCrouch) return OnTouchDownE();
    // Those run by the AI may jump without ground under them, players may not.
    if (!m_bIsAi && !m_bIsGrounded) return;
    m_bIsJump = true;
    m_pRunForbidClock.Restart();
}

void Role::OnTouchDownE() {
    if (LoseControl() || m_bUseModelHeightRadius || !m_pCrouchClock.IsOver() || !m_bIsGrounded || m_pDrivable) return;
    SetCrouch(!m_bIsCrouch);
    // TakeSlot waits for this same clock, so slots cannot be changed during these 0.15 seconds
    // either.
    m_pLoseControlClock.Restart(0.15f);
    StopForInteractive();
    if (IsLocalPlayer()) Match::Instance()->FollowTransOffset();
    SynchronizeBooleanToOthers(StaticInfo::CrouchHash, m_bIsCrouch);
    m_pCrouchClock.Restart();
}

void Role::OnTouchDownG() {
    SynchronizeTriggerToOthers(AnimatorAction::Throw, kUpperBodyLayer);
}

void Role::OnTouchDownJ() {
    if (IDrivable* drivable = m_pDrivable.Get()) drivable->DriverExit(*this);
}

void Role::OnTouchDownM() {
    if (m_bIsVisable && m_bIsGrounded && !LoseControl()) {
        SynchronizeTriggerToOthers(AnimatorAction::Emotion, kBaseLayer, m_iEmotionIndex);
    }
}

const StackItem* Role::Slot(int index) const {
    return index >= 0 && index < static_cast<int>(m_pBackPackDataList.size())
               ? &m_pBackPackDataList[static_cast<size_t>(index)]
               : nullptr;
}

StackItem* Role::Slot(int index) {
    // The role is not const here; as_const only picks the other overload, so that the bounds check
    // stands in one place.
    return const_cast<StackItem*>(std::as_const(*this).Slot(index));
}

// Also by somebody who lies on the ground, once he has come to himself.
void Role::TakeSlot(int index) {
    // LoseSwitch must come first: it turns down missing and empty slots, which makes the
    // dereference below possible. It lets -1 through, so callers must pass a real index.
    if (!m_pLoseControlClock.IsOver() || LoseSwitch(index)) return;
    StackItem& stack = *Slot(index);
    if (stack.m_pItemInitial->m_eEquipType == EEquipType::None) {
        return SynchronizeTriggerToOthers(AnimatorAction::Switch, kUpperBodyLayer, index);
    }
    ToggleEquip(stack, m_pBackPackDataList, this);
    if (IsLocalPlayer()) News::PlayerChanged();
}

void Role::ToggleEquipSlot0() {
    const StackItem* stack = Slot(0);
    // Something for the hand in slot 0 is left alone, since TakeSlot would switch to it instead of
    // toggling it.
    if (stack && !stack->IsEmpty() && stack->m_pItemInitial->m_eEquipType != EEquipType::None) TakeSlot(0);
}

// -1 asks about switching as such.
bool Role::LoseSwitch(int index) const {
    const StackItem* slot = Slot(index);
    if (index != -1 && (!slot || slot->IsEmpty())) return true;
    if (m_pReloadSlotActionClock && !m_pReloadSlotActionClock->IsOver()) return true;
    const Item* item = m_pAcitveItem.Get();
    if (!item) return m_pDrivable && m_pDrivable->KeepsHandsEmpty();
    if (!item->m_pStackItem) return true;  // both hands are on the gun of a vehicle, or a heavy one
    // Only items that animate the full body must be idle first; others can be switched in
    // mid-movement.
    return item->m_bFullBodyAnimation && CurrentState(kFullBodyLayer) != AnimatorAction::Idle;
}

const Magic* Role::MagicInSlot(int slot) const {
    // The dictionary is keyed by family, not by slot, so the slot is searched for; callers must
    // expect null.
    for (const auto& [family, magic] : m_pCurrentMagicDict) {
        if (magic->m_iIndex == slot) return magic;
    }
    return nullptr;
}

void Role::CastSlot(int slot) {
    const Magic* magic = MagicInSlot(slot);
    if (magic && MagicCheck(magic->m_eMagic, true)) SpellMagic(magic->m_eMagic);
}

void Role::ShowMagicTip(int slot) {
    m_fMagicTipTime += FrameTime::m_fDeltaTime;
    if (m_fMagicTipTime <= 2) return;
    // Starts over even if the slot is empty. With calls going on, the tip comes again after two
    // more seconds.
    m_fMagicTipTime = 0;
    constexpr float kTimeToRead = 4;
    if (const Magic* magic = MagicInSlot(slot)) {
        News::Tell(Readable(RecordOf(magic->m_eMagic).m_sDescription), kTimeToRead);
    }
}

void Role::SwitchCMV(bool reset) {
    constexpr float kPlainLens = 35;
    CameraManager* cameras = CameraManager::Instance();
    if (!IsLocalPlayer() || !cameras) return;
    const auto show = [](const Ref<VirtualCamera>& camera, bool on) { camera->GetObject().SetActive(on); };
    Item* item = m_pAcitveItem.Get();
    if (reset) {
        m_bAim = false;
        show(cameras->m_pNormalCMV, true);
        show(cameras->m_pAimCMV, false);
        show(cameras->m_pVehicleCMV, false);
    } else if (m_pDrivable && !m_pDrivable->IsAimedFrom()) {
        m_bAim = false;
        show(cameras->m_pNormalCMV, false);
        show(cameras->m_pAimCMV, false);
        show(cameras->m_pVehicleCMV, true);
    } else if (item) {
        // The normal camera's own state is the toggle: if it is on, he now aims and it goes off;
        // if it is off, it comes back. It must be read before the next line changes it.
        m_bAim = cameras->m_pNormalCMV->GetObject().IsActiveSelf();
        show(cameras->m_pNormalCMV, !m_bAim);
        show(cameras->m_pAimCMV, m_bAim);
        const float lens = item->m_pInitialData->m_fFieldOfView;  // armour, bags, walls have none
        if (m_bAim) cameras->m_pAimCMV->m_fFieldOfView = lens > 0 ? lens : kPlainLens;
    }
    // Runs after m_bAim is settled, whichever branch was taken. Without an item the crosshair is
    // removed instead.
    if (item) return item->OnAim();
    News::PlayerSees(Crosshair::None);
}

}  // namespace brakken
