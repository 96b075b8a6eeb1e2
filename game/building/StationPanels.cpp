/*
 * Connects buildings with the user interface. Stations and boxes hand their own lists to the
 * panels, while running stations ask whether the player is watching them and report progress
 * through static fields of the queue container. Two talk actions open a panel for the building
 * that the dialogue manager holds as the one in use.
 */
#include "game/building/StationPanels.h"

#include "game/building/Stations.h"
#include "game/talk/DialogueManager.h"
#include "game/talk/TalkActions.h"
#include "game/trade/DepositoryPanel.h"
#include "game/trade/Trader.h"
#include "game/trade/WorkTablePanel.h"
#include "game/ui/UIManager.h"

namespace brakken {

using Queue = WorkTableQueueItemContainer;

void ShowWorkTable(WorkTable& station, bool withLearnt, bool chooses) {
    WorkStation shown;
    shown.m_pBuild = &station;
    shown.m_eItemType = station.m_eItemType;
    // Pointers into the station, so that the panel works on the real queue and stock; they hold
    // only as long as the station lives.
    shown.m_pQueueItemList = &station.m_pQueueItemList;
    shown.m_pStackItemList = &station.m_pStackItemList;
    shown.m_pSetMakeTime = [&station](float time) { station.m_fMakeTime = time; };
    // Only a Compositor takes a product type; for other stations this callback is left unset.
    if (auto* machine = dynamic_cast<Compositor*>(&station)) {
        shown.m_pSetProductType = [machine](EItemType type) { machine->SetProductType(type); };
    }
    WorkTablePanel::ShowWorkTablePanel(station.m_pInitialData->m_pWorkTableItemTypeList, shown, withLearnt, chooses);
}

void ShowContainer(Build& box) {
    DepositoryPanel::ShowDepositoryPanel(box.m_pStackItemList, &box);
}

// True only if the queue is active, the panel is open and its container belongs to this very
// station; another station of the same kind doesn't count.
bool IsWatched(const WorkTable& station) {
    if (!Queue::m_bActive || !UIManager::Instance()) return false;
    const auto* panel = UIManager::Instance()->GetActiveUIBase<WorkTablePanel>(PanelType::WorkTablePanel);
    return panel && panel->m_pWorkTableQueueItemContainer &&
           panel->m_pWorkTableQueueItemContainer->m_pBuild == &station;
}

StackList* ReceiverOfWatched() {
    return Trader::BackPack();
}

// These fields are static, one set for the whole game, so only the station for which IsWatched
// holds should write them.
void ShowProgress(StackItem* order, float readyTime) {
    Queue::m_pCurrentQueueStackItem = order;
    Queue::m_fMakeTime = readyTime;
}

void RefreshWatched() {
    for (const PanelType panel : {PanelType::WorkTablePanel, PanelType::BackPackPanel}) {
        UIManager::Instance()->RefreshUIBase(panel);
    }
}

namespace {

// A machine that works by itself asks the player what he wants of it.
template <class T>
T* Used() {
    // Null if no building is in use or it is of another type; the actions below then do nothing.
    Unit* build = DialogueManager::Instance()->m_pInteractBuild.Get();
    return build ? Object::As<T>(build) : nullptr;
}
void ChooseProduct() {
    if (Compositor* machine = Used<Compositor>()) ShowWorkTable(*machine, false, true);
}
void OpenBox() {
    if (Build* build = Used<Build>()) DepositoryPanel::ShowDepositoryPanel(build->m_pStackItemList, build, true);
}

}  // namespace

// Talks find these actions by their text, so the names here must match those that the talks use.
void RegisterBuildingTalks() {
    RegisterTalkAction("ShowWorkTablePanelCompositor", ChooseProduct);
    RegisterTalkAction("Crate", OpenBox);
}

}  // namespace brakken
