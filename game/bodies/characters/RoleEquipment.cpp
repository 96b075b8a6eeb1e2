// What he wears and holds, and how one thing in the hand gives way to another.
#include "engine/animation/Animator.h"
#include "engine/animation/ClipSet.h"
#include "engine/animation/Solvers.h"
#include "engine/platform/Log.h"
#include "engine/scene/Templates.h"
#include "game/base/core/AssetPathTool.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/BagItem.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

namespace brakken {

// The live item of a slot.
Item& Role::LiveItem(StackItem& stack) {
    if (!stack.m_pItem) {
        Item* item = Pools::Take<Item>(stack.m_eItemType, 0);
        item->Init(NextUnitId(), stack.m_eItemType, this, &stack);
        stack.m_pItem = item;
    }
    return *stack.m_pItem;
}

namespace {
// On the large map things aren't live, but a bag has its slots there too.
void TakeOff(StackList& list, StackItem& stack) {
    if (Item* item = stack.m_pItem.Get()) {
        item->UnEquip();
    } else if (BagItem::DecreaseSpaceCheck(list, stack) > 0) {
        BagItem::DecreaseSpace(list, stack);
    }
}
}  // namespace

bool Role::EquipItem(StackItem& stack, bool keepOthers) {
    if (stack.IsEmpty() || stack.m_pItemInitial->m_eEquipType == EEquipType::None) return false;
    Item& item = LiveItem(stack);
    if (!stack.m_bEquip) return false;
    for (size_t i = 0; i < m_pBackPackDataList.size(); ++i) {  // by index: a bag takes its slots along
        StackItem& other = m_pBackPackDataList[i];
        if (keepOthers || &other == &stack || !other.m_bEquip ||
            other.m_pItemInitial->m_eEquipType != stack.m_pItemInitial->m_eEquipType) {
            continue;
        }
        TakeOff(m_pBackPackDataList, other);
        other.m_bEquip = false;
    }
    item.Equip();
    return true;
}

bool Role::UnEquipItem(StackItem& stack) {
    if (stack.IsEmpty() || stack.m_pItemInitial->m_eEquipType == EEquipType::None) return false;
    TakeOff(m_pBackPackDataList, stack);
    return true;
}

bool Role::UnloadShield(StackItem& stack) {
    if (!stack.m_bEquip || !stack.m_pItem || stack.m_pItemInitial->m_eEquipType != EEquipType::Shield) return false;
    stack.m_pItem->UnEquip();
    stack.m_bEquip = false;
    m_pPreShield = stack.m_pItem;
    if (IsLocalPlayer()) News::PlayerChanged();
    return true;
}

// Takes up the shield that had to make way, as soon as it can be held again.
void Role::ReloadPreShield() {
    Item* shield = m_pPreShield.Get();
    StackItem* stack = shield && shield->m_pOwner == this ? shield->m_pStackItem : nullptr;
    if (m_bAnimal || !stack || stack->m_bEquip || !ShouldAutoEquip(m_pBackPackDataList, *stack, IsLocalPlayer()) ||
        !CanCharacterUseItem(*stack->m_pItemInitial, this, *m_pInitialData, m_pCharacterPersist.get(), false)) {
        return;
    }
    stack->m_bEquip = true;
    EquipItem(*stack, false);
    if (IsLocalPlayer()) News::PlayerChanged();
}

void Role::UnLoadAllItem() {
    for (size_t i = 0; i < m_pBackPackDataList.size(); ++i) {  // by index: a worn bag takes its slots along
        if (Item* item = m_pBackPackDataList[i].m_pItem.Get()) item->CollectBeThrow(-1);
    }
    m_pAcitveItem.Clear();
    m_pPreShield.Clear();
}

// Which way the put-away clip reaches: over the shoulder, to the belt, into the pouch.
float Role::PutAwayStyle(const Item& item) {
    if (HasRootItemType(item.m_iRootItemType, ERootItemType::Primary)) return 0;
    return HasAnyFlag(item.m_iRootItemType, StaticInfo::SecondaryMeleeMask) ? 1.0f : 2.0f;
}

// The clips of what he holds, unless they are for another kind of body: a dog's paw in a man's hand. Another set puts
// the animator back to its beginnings, so all that was set is set anew.
void Role::ApplyClips(const ClipSet* clips) {
    if (!clips || (m_pDefaultAOT && clips->m_pRig != m_pDefaultAOT->m_pRig)) clips = m_pDefaultAOT;
    if (!clips || m_pAnimator->Clips() == clips) return;
    const bool blocks = std::exchange(m_iPressBAnimator, 1) == 0;
    m_pAnimator->SetClips(clips);
    RewriteAnimator();
    if (blocks) OnTouchDownB();  // the shield, which has sunk with all else, goes up again
}

void Role::SwitchItem() {
    if (m_pAcitveItem) {
        PutAway();
    } else if (!TakeOut()) {
        return;
    }
    if (IsLocalPlayer()) News::PlayerChanged(PlayerNews::Hand);
}

void Role::PutAway() {
    Item* item = m_pAcitveItem.Get();
    if (item->m_pStackItem && item->m_pStackItem->m_iIndex == m_iDesireSlotIndex) {
        m_iDesireSlotIndex = kNoSlot;  // the same again: the hand stays empty
        ApplyClips(m_pDefaultAOT);
    }
    m_pPreAcitveItem = item;
    item->OnSwitch(false);
    m_pAcitveItem.Clear();
    if (BodySolver* solver = m_pFullBodyIK.Get()) solver->m_Left.m_pTarget.Clear();
    m_bStartFocusIK = false;
}

bool Role::TakeOut() {
    StackItem* stack = Slot(std::exchange(m_iDesireSlotIndex, kNoSlot));
    if (stack && stack->m_iCount > 0) {
        const ItemInitial& record = *stack->m_pItemInitial;
        if (!CanRoleUseItem(record, *this, IsLocalPlayer())) return false;
        if (HasTrunkItemType(record.m_iTrunkItemType, ETrunkItemType::TwoHanded)) {
            for (StackItem& other : m_pBackPackDataList) UnloadShield(other);
        }
        Item& taken = LiveItem(*stack);
        m_pAcitveItem = &taken;
        taken.OnSwitch(true);
        if (IsLocalPlayer()) News::PlayerSlotChanged(*stack);  // a new gun comes loaded
        ReloadPreShield();
    }
    m_eChargeState = EChargeState::End;
    SetPressAAnimator(1);
    Item* item = m_pAcitveItem.Get();
    if (BodySolver* solver = m_pFullBodyIK.Get()) {
        solver->m_Left.m_pTarget = item ? item->m_pLeftIkPos : Ref<Transform>();
    }
    if (AimSolver* solver = m_pAimSolver.Get(); solver && !m_bAnimal) {
        if (!item) {
            solver->m_pAimed.Clear();
        } else if (item->m_eAimType == AimType::Character) {
            solver->m_pAimed = m_pHeadAim;
        } else if (item->m_eAimType == AimType::Item) {
            solver->m_pAimed = item->m_pAim;
        }
    }
    ApplyClips(item ? item->m_pAnimatorOverrideController : m_pDefaultAOT);
    if (item) SetLayerWeightFullBodyAnimator(item->m_bFullBodyAnimation);
    if (!item && m_bAim) SwitchCMV(true);  // an empty hand has no button that would lead out of that view
    return true;
}

void Role::ReloadSlot(int slot) {
    SynchronizeTriggerToOthers(AnimatorAction::Switch, kUpperBodyLayer, slot);
}

float Role::MaxReloadTime() const {
    return m_pAcitveItem->m_pInitialData->m_fReloadTime + m_fAdditionalReloadTime;
}

// For figures on show, which have no backpack.
Item* Role::SimpleLoadOrEquipOrBackPackItem(bool applyClips) {
    const Object* original = Templates::Find(AssetPathTool::Instance()->GetItemTypePath(m_eSimpleLoadItem));
    if (!original) return nullptr;
    const ItemInitial& record = RecordOf(m_eSimpleLoadItem);
    Item* item = World::Copy(*original)->GetComponent<Item>();
    Transform* place = nullptr;
    if (m_bSimpleLoadItem) {
        place = item->m_bLeft ? m_pLeftHand.Get() : m_pRightHand.Get();
        if (!m_bDontDestorySimpleLoadItem && !place->Children().empty()) {
            World::Remove(&place->Children().front()->GetObject());
        }
    } else if (m_bSimpleEquipItem) {
        switch (record.m_eEquipType) {
            case EEquipType::Bag:
                place = m_pBackPack0.Get();
                break;
            case EEquipType::Shield:
                place = m_pLeftHand.Get();
                break;
            case EEquipType::Head:
                place = m_pHeadAim.Get();
                break;
            default:
                Log::Error("EquipHangPos 没有设置");
                break;
        }
    } else if (m_bSimpleBackPackItem) {
        item->GetTransform().SetParent(m_pBackPack0.Get(), false);
        item->GetTransform().SetLocalPose(Vec3(0), kNoRotation);
    }
    if (place) {
        item->GetTransform().SetParent(place, false);
        item->GetTransform().SetLocalPose(item->m_vPosOffset, FromEuler(item->m_vRotOffset));
        if (record.m_eEquipType == EEquipType::Head) item->GetTransform().SetLocalScale(Vec3(1));
    }
    if (applyClips) ApplyClips(item->m_pAnimatorOverrideController);
    return item;
}

}  // namespace brakken
