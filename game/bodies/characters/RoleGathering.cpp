// What his hands do for longer than a moment: he gathers, searches, and heals.
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/Medicine.h"
#include "game/bodies/items/Searched.h"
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
    Usable* thing = m_pDesireInteractiveProp.Get();
    m_pDesireInteractiveProp.Clear();
    if (thing) {
        thing->BeWorkedOn(*this, EWork::Gather);
    } else if (IsLocalPlayer()) {
        News::Tell(TextTable::PickUpFailed);
    }
    SynchronizeBooleanToOthers(StaticInfo::Gather, false);
    EndWork();
}

// One of them is used up, whether it helped or not.
void Role::UseMedicine() {
    auto* medicine = m_pAcitveItem ? Object::As<Medicine>(m_pAcitveItem.Get()) : nullptr;
    if (!medicine) return;
    medicine->OnMedicineEvent(!m_pDesireInteractiveCharacter);
    if (m_pAcitveItem == medicine && medicine->IsUsedUp()) medicine->CollectBeThrow(1);
    m_pDesireInteractiveCharacter.Clear();
    if (!IsLocalPlayer()) return;
    News::PlayerChanged();
    News::PlayerChanged(PlayerNews::Hand);
}

void Role::OnTouchDownPickCell(StackItem& cell) {
    Searched* box = Searched::Opened();
    if (box && !LoseInteractive()) Searched::Take(*this, *box, &cell);
}

}  // namespace brakken
