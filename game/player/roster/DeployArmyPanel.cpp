/*
 * Shows the garrison of the current town beside the party and moves a tapped soldier into the
 * party. Both panels work on the saved lists themselves, so a move changes these at once, and
 * closing this panel writes them out.
 */
#include "game/player/roster/DeployArmyPanel.h"

#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/kinds/building/SimpleBuildings.h"
#include "game/player/roster/PartnerPanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/MenuTexts.h"

namespace brakken {

namespace {

class ConsolePanel : public NewsListener {
    void PlayerUses(Unit& building) override {
        if (Object::As<Console>(&building)) DeployArmyPanel::ShowDeployArmyPanel();
    }
};

}  // namespace

void DeployArmyPanel::ListenToConsoles() {
    // Static, so the listener is made on the first call and lives on; further calls add no second
    // one.
    static ConsolePanel s_Panel;
}

void DeployArmyPanel::ShowDeployArmyPanel() {
    UIManager::Instance()->ShowSurface(PanelType::DeployArmyPanel);
    PartnerPanel::ShowPartnerPanel();
}

std::string_view DeployArmyPanel::Title() const {
    return TextTable::Garrison;
}

void DeployArmyPanel::InitArgs(const PanelArgs& args) {
    UIManager::Instance()->ActiveInGamePanel(false);
    UIManager::Instance()->ActiveLobbyPanel(false);
    SetScrollData(Soldiers(), 1);
    CharacterContainer::InitArgs(args);
}

void DeployArmyPanel::DisablePanel() {
    CharacterContainer::DisablePanel();
    UIManager::Instance()->ActiveInGamePanel(true);
    PersistManager::Instance()->SaveAll(true);
}

std::vector<ECharacterType>& DeployArmyPanel::Soldiers() const {
    return PersistManager::Instance()->FindCurrentTownPersist().FlLi;
}

void DeployArmyPanel::OnPerson(int index) {
    auto* party = UIManager::Instance()->GetActiveUIBase<PartnerPanel>(PanelType::PartnerPanel);
    // Without the party panel there is no move, and the garrison stays as it is.
    if (!party) return;
    std::vector<ECharacterType>& garrison = Soldiers();
    const ECharacterType type = PersonAt(index);
    // The type was copied before this, as erasing shifts the rows. Of several alike the first
    // goes, which makes no difference.
    garrison.erase(std::ranges::find(garrison, type));
    PersistManager::Instance()->FindPlayerPersist()->FlLi.push_back(type);
    party->Rebuild();
    Rebuild();
}

}  // namespace brakken
