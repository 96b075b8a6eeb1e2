// What happens when an action begins, and at the marked frames of its animation.
#include "engine/animation/Animator.h"
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

namespace {

// Marks in the clips.
enum EClipEvent {
    // The values are the integers handed to ReceiverAnimEvent, so they must match the numbers set
    // in the clips; one that isn't listed ends in its default case and does nothing.
    kAimStart = 1,
    kHitFrame = 4,
    kAttackEnd = 6,
    kHandOver = 9,  // of a switch
    kTake = 11,
    kMedicine = 15,
    kSwing = 16,
    kCast = 17,
    kDig = 18,
    kChop = 19,
};

// Somebody inside hears him knock, if he is near.
void TellWhoIsInside(const Role& knocker) {
    // Squared, to compare without a root: offsets of 3 and 4 give 25, which already counts as too
    // far.
    constexpr float kSqrHearing = 5 * 5;
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* other : team) {
            if (SqrLength(other->LocalPosCache() - knocker.LocalPosCache()) >= kSqrHearing) continue;
            if (!other->m_pDrivable || !other->m_pDrivable->HearsKnocks()) continue;
            other->m_bHearKnockDoor = true;
            // One listener is enough: the first one found in team order, not the nearest.
            return;
        }
    }
}

}  // namespace

// The argument changes its meaning with the action: a slot index for Switch, an emotion index for
// Emotion, a MagicType for SkillV. The other actions ignore it.
void Role::BeforeReciveTrigger(AnimatorAction action, int argument) {
    Item* item = m_pAcitveItem.Get();
    switch (action) {
        case AnimatorAction::SkillA:
            m_eSkillGroup = kStepD;
            m_pAttackEndClock.Restart();
            if (item) item->OnChargeStart();
            break;
        case AnimatorAction::SkillB:
            SetPressBAnimator(0);
            break;
        case AnimatorAction::SkillC:
            m_bStartFocusIK = false;  // until he has spanned it
            if (m_fCameraSqrDistance < 16) item->PlayAudio(item->m_pReloadAudioClipArray);
            item->m_pCurrentData.m_fReloadTime = MaxReloadTime();
            if (m_bAim && !HasTrunkItemType(item->m_pInitialData->m_iTrunkItemType, ETrunkItemType::Crossbow)) {
                SwitchCMV(false);
            }
            break;
        case AnimatorAction::Switch:
            // Only the wish is noted here. The old item stays active until the clip reaches
            // kHandOver, where SwitchItem is called.
            m_iDesireSlotIndex = argument;
            m_bStartFocusIK = false;
            // Set now, while the item to be put away is still the active one.
            if (item) m_pAnimator->SetFloat(NameHash(StaticInfo::LoadSlot), PutAwayStyle(*item));
            if (m_bAim) SwitchCMV(false);
            break;
        case AnimatorAction::Emotion:
            SetEmotionIndexAnimator(argument);
            StopForInteractive();
            break;
        case AnimatorAction::PickUp:
        case AnimatorAction::Dig:
        case AnimatorAction::Chop:
            m_bStartFocusIK = false;
            // The work itself is done later, when kTake, kDig or kChop arrives and calls Work.
            m_pLoseControlClock.Restart(1.2f);
            StopForInteractive();
            break;
        case AnimatorAction::HelpGetUp:
            if (item && item->m_pStackItem) ReloadSlot(item->m_pStackItem->m_iIndex);  // the same again: a free hand
            m_pLoseControlClock.Restart(6.5f);
            StopForInteractive();
            break;
        case AnimatorAction::SkillV:
            BeginCast(static_cast<MagicType>(argument));
            break;
        case AnimatorAction::KnockDoor:
            TellWhoIsInside(*this);
            // Whoever is inside has been told by now, so the knock of an unseen role still counts;
            // only the sound, the halt and the loss of control are left out.
            if (!m_bIsVisable) break;
            if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayKnockDoor(this);
            StopForInteractive();
            m_pLoseControlClock.Restart(2);
            break;
        default:
            break;
    }
}

void Role::ReceiverAnimEvent(int event) {
    Item* item = m_pAcitveItem.Get();
    switch (event) {
        case kAimStart:
            // While m_pBeBlockClock runs, the marks left in the clip neither start the focus here
            // nor do damage at kHitFrame.
            if (item && item->m_eCurrentAimType != AimType::None && m_pBeBlockClock.IsOver()) m_bStartFocusIK = true;
            break;
        case kHitFrame:
            if (item && m_pBeBlockClock.IsOver()) OnHitFrame(*item);
            break;
        case kAttackEnd:
            m_bStartFocusIK = false;
            // The item is told before m_eChargeState is reset, so during this call the state is
            // still that of the blow.
            if (item) item->SkillEndAEvent();
            m_eChargeState = EChargeState::End;
            m_pRunForbidClock.Restart();
            EndLeap(*this);
            break;
        case kHandOver:
            // Since he reached for it, both hands may have got on a gun, or he has sat down.
            if (item ? !item->m_pStackItem : m_pDrivable && m_pDrivable->KeepsHandsEmpty()) {
                // The wish is dropped together with the switch, so that it isn't carried out at
                // some later moment.
                m_iDesireSlotIndex = kNoSlot;
            } else {
                SwitchItem();
            }
            break;
        case kTake:
            Work(EWork::Take);
            break;
        case kChop:
            Work(EWork::Chop);
            break;
        case kDig:
            Work(EWork::Dig);
            break;
        case kMedicine:
            UseMedicine();
            break;
        case kSwing:
            if (item) item->OnSwing();
            break;
        case kCast:
            // He may have died since the cast began; then the mark passes without effect.
            if (!IsDie() && m_pInitialMagic) ReleaseCast();
            break;
        default:
            break;
    }
}

// The blow lands now, unless the button is held: then the arm stays drawn back until it is let go. Who casts meanwhile
// needs that arm.
void Role::OnHitFrame(Item& item) {
    if (item.m_eCurrentAimType != AimType::None) m_bStartFocusIK = true;
    if (m_bPressA && !item.m_bFullBodyAnimation && CurrentState(kFullBodyLayer) != AnimatorAction::SkillV) {
        SetPressAAnimator(0);
        m_eChargeState = EChargeState::Charging;
    } else if (m_eChargeState == EChargeState::Start) {
        // Leaving Start makes a blow count once: a second kHitFrame in the same clip finds Damage
        // here and does nothing.
        m_eChargeState = EChargeState::Damage;
        if (m_eSkillGroup < kFirstSkill) item.OnDamage();  // a kick throws nothing
    }
}

void Role::Work(EWork work) {
    // A desired item goes before a desired prop. With neither set, TakeDesired runs too and
    // reports the failure to the player.
    if (Usable* thing = m_pDesireInteractiveItem ? nullptr : m_pDesireInteractiveProp.Get()) {
        // Cleared before the call, so a target that is set during BeWorkedOn isn't wiped out
        // afterwards.
        m_pDesireInteractiveProp.Clear();
        thing->BeWorkedOn(*this, work);
    } else {
        TakeDesired();
    }
    EndWork();
}

void Role::TakeDesired() {
    Item* item = m_pDesireInteractiveItem.Get();
    m_pDesireInteractiveItem.Clear();
    // Checked only at this mark, because somebody else may have taken the item while he was
    // bending down for it.
    if (item && !item->m_pOwner && item->m_eCollectState == ECollectState::Active) return TakeItem(*item);
    if (IsLocalPlayer()) News::Tell(TextTable::PickUpFailed);
}

void Role::TakeItem(Item& item) {
    const ItemInitial& record = *item.m_pInitialData;
    const bool isOneOfMany = item.IsOneOfMany(), isThrown = isOneOfMany && !item.m_pConveyorBelt;
    // What a clone throws isn't really there, and what the player and his mates throw in a battle comes back to them.
    const Role* thrower = isThrown ? item.m_pPreOwner.Get() : nullptr;
    const bool comesBack = GameManager::Instance->m_bCombat && thrower && thrower != this &&
                           thrower->IsMateAIOrIsLocalPlayer() && IsMateAIOrIsLocalPlayer();
    // Collected without touching the backpack and without a message. If a mate picks up what the
    // player threw in battle, it ends here; if the player picks up his own throw, thrower equals
    // this and it goes into his backpack.
    if (comesBack || (thrower && thrower->m_bIsClone)) return item.Collect();
    const int count = isOneOfMany ? 1 : record.m_ustPickUpCount;
    std::string message(TextTable::BackpackFull);
    // AddToList is dereferenced below without a test, so room must be established first. Without
    // room the item stays where it is and the message remains BackpackFull.
    if (HasRoomFor(m_pBackPackDataList, record.m_eItemType, count)) {
        message = Format(TextTable::PickedUp, record.m_sName);
        StackItem& stack = *AddToList(m_pBackPackDataList, record.m_eItemType, count, record.m_iEndure);
        const bool wasPlayers = IsLocalPlayer() || (IsMateAI() && thrower && thrower->IsLocalPlayer());
        // It is in a backpack again, so one entry of its type leaves the recover list; otherwise
        // it would be counted in both places.
        if (isThrown && wasPlayers) RemoveOne(Match::Instance()->m_pRecoverItemList, record.m_eItemType);
        // A stack has one live item at most. If it has one already, the item from the ground only
        // adds to the count and is collected; otherwise it becomes the live item of the stack
        // itself.
        if (stack.m_pItem) {
            item.UseImmediateAndBePickUp(false);
            item.Collect();
        } else {
            if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayPickUp(this);
            item.BePickUp(*this, stack, false);
            if (!item.m_bUseImmediate && !m_pAcitveItem) {
                // Must be set before SwitchItem, which takes no argument and goes by this index.
                m_iDesireSlotIndex = stack.m_iIndex;
                SwitchItem();
            }
        }
        WearIfBetter(*this, stack);
    }
    if (!IsLocalPlayer()) return;
    News::Tell(message);
    News::PlayerChanged();
}

// Hands and eyes are free again.
void Role::EndWork() {
    m_bStartFocusIK = m_pAcitveItem && m_pAcitveItem->m_bFocusIK;
    m_eChargeState = EChargeState::End;
    m_pRunForbidClock.Restart();
    // Otherwise a button held since before the work would make the next OnHitFrame charge instead
    // of strike.
    m_bPressA = false;
}

}  // namespace brakken
