// His work on the things of a scene: he takes, chops, digs and gathers. An animation shows it, and its marked frame
// does it.
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/Medicine.h"
#include "game/bodies/items/Searched.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/PropLooks.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

// Bent over something for a while.
void Role::Gather(float seconds) {
    m_bStartFocusIK = false;
    m_pLoseControlClock.Restart(seconds);
    StopForInteractive();
    SynchronizeBooleanToOthers(StaticInfo::Gather, true);
    if (!m_pGatherActionClock) m_pGatherActionClock = std::make_unique<ActionClock<>>([this] { OnGatherEnd(); });
    m_pGatherActionClock->Begin(seconds, 1);
}

void Role::OnGatherEnd() {
    Prop* prop = m_pDesireInteractiveProp.Get();
    m_pDesireInteractiveProp.Clear();
    if (prop) {
        prop->PropDestroy(this);
    } else if (IsLocalPlayer()) {
        News::Tell(TextTable::PickUpFailed);
    }
    SynchronizeBooleanToOthers(StaticInfo::Gather, false);
    EndWork();
}

// The blow of an axe or pick, or a hand that reaches out.
void Role::WorkOn(Prop& prop, EWork work) {
    constexpr float kBareHands = 10, kRightTool = 3;
    m_pDesireInteractiveProp.Clear();
    if (work == EWork::Take) {
        if (!prop.IsContainer()) prop.PropDestroy(this);  // whoever only reaches into a chest leaves it there
        return;
    }
    const Item* tool = m_pAcitveItem.Get();
    const ETrunkItemType right = work == EWork::Chop ? ETrunkItemType::Axe : ETrunkItemType::Hammer;
    float damage = tool ? tool->Attack() : kBareHands;
    if (tool && HasTrunkItemType(tool->m_pInitialData->m_iTrunkItemType, right)) damage *= kRightTool;
    PlaySoundAt(work == EWork::Chop ? "Chop" : "Blacksmith", prop.LocalPosCache());
    m_pWorkedProp = &prop;
    prop.BeHit(*this, damage);
}

// One of them is used up, whether it helped or not.
void Role::UseMedicine() {
    auto* medicine = m_pAcitveItem ? Object::As<Medicine>(m_pAcitveItem.Get()) : nullptr;
    if (!medicine) return;
    medicine->OnMedicineEvent(!m_pDesireInteractiveCharacter);
    if (m_pAcitveItem == medicine && medicine->IsUsedUp()) medicine->CollectBeThrow(1);
    m_pDesireInteractiveCharacter.Clear();
    if (IsLocalPlayer()) News::PlayerChanged();
}

void Role::OnTouchDownPickCell(StackItem& cell) {
    Searched* box = Searched::Opened();
    if (box && !LoseInteractive()) Searched::Take(*this, *box, &cell);
}

}  // namespace brakken
