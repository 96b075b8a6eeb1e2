/*
 * Listens for the news that the player uses a building and opens the panel that fits it. A work
 * table is wrapped in a WorkStation, a bundle of pointers and callbacks, so that WorkTablePanel
 * can read its queue and set its times; a crate hands over its list directly.
 */
#include "game/player/trade/StationPanels.h"

#include "game/base/core/News.h"
#include "game/kinds/building/SimpleBuildings.h"
#include "game/kinds/building/Stations.h"
#include "game/player/trade/DepositoryPanel.h"
#include "game/player/trade/WorkTablePanel.h"
#include "game/player/ui/UIManager.h"

namespace brakken {

namespace {

// What can be made there; `chooses`: only what it is to make by itself.
void ShowWorkTable(WorkTable& station, bool withLearnt, bool chooses) {
    WorkStation shown;
    shown.m_pBuild = &station;
    shown.m_eItemType = station.m_eItemType;
    shown.m_pQueueItemList = &station.m_pQueueItemList;
    shown.m_pStackItemList = &station.m_pStackItemList;
    // The callbacks hold the station by reference and are valid only while it exists, so a caller
    // has to test the WorkStation first.
    shown.m_pSetMakeTime = [&station](float time) { station.m_fMakeTime = time; };
    if (auto* machine = dynamic_cast<Compositor*>(&station)) {
        shown.m_pSetProductType = [machine](EItemType type) { machine->SetProductType(type); };
    }
    shown.m_pWatch = [&station](StackList* backpack) {
        // BeWatched runs before the order and its time are read, so the pair shows the state after
        // it.
        station.BeWatched(backpack);
        return std::pair(station.CurrentOrder(), station.m_fMakeTime);
    };
    WorkTablePanel::ShowWorkTablePanel(station.m_pInitialData->m_pWorkTableItemTypeList, shown, withLearnt, chooses);
}

class StationPanels : public NewsListener {
    // A machine that works by itself asks in words what the player wants of it.
    void PlayerUses(Unit& building) override {
        auto* station = Object::As<WorkTable>(&building);
        if (station && !Object::As<Compositor>(&building)) {
            ShowWorkTable(*station, Object::As<Workbench>(&building) != nullptr, false);
        }
        if (auto* box = Object::As<Crate>(&building)) {
            DepositoryPanel::ShowDepositoryPanel(box->m_pStackItemList, box);
        }
    }
    void WorkGoesOn() override {
        for (const PanelType panel : {PanelType::WorkTablePanel, PanelType::BackPackPanel}) {
            UIManager::Instance()->RefreshUIBase(panel);
        }
    }
};

}  // namespace

void ChooseProduct(Compositor& machine) {
    ShowWorkTable(machine, false, true);
}

void RegisterStationPanels() {
    // Built on the first call only, and kept until the program ends.
    static StationPanels s_Panels;
}

}  // namespace brakken
