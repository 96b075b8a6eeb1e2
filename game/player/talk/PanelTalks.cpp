// Talks that open a panel: trade, work, the store, the party.
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/building/Stations.h"
#include "game/player/roster/DeployArmyPanel.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/player/talk/TalkActions.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/DepositoryPanel.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/trade/StationPanels.h"
#include "game/player/trade/WorkTablePanel.h"

namespace brakken {

namespace {

// Null if the talk was begun without a character or with one that is no Role, so the actions check
// it before use.
Role* Partner() {
    return DialogueManager::Instance()->m_pTalkRole.Get();
}

void ShowShopPanel() {
    if (Partner()) ShopPanel::ShowShopPanel(*Partner());
}
// Serves blacksmith and cook alike: what can be made comes from the partner's own record, not from
// the name of the action.
void ShowWorkTable() {
    if (Partner()) WorkTablePanel::ShowWorkTablePanel(Partner()->m_pInitialData->m_pWorkTableItemTypeList);
}
void ShowPartnerBackPack() {
    // The partner is fetched once, before any panel opens, so a change of m_pTalkRole in between
    // wouldn't matter.
    if (!Partner()) return;
    Role& partner = *Partner();
    BackPackPanel::ShowBackPackPanel();
    PartnerBackPackPanel::ShowPartnerBackPackPanel(partner);
}
void ShowStore() {
    DepositoryPanel::ShowDepositoryPanel(PersistManager::Instance()->m_pDepositoryPersistList);
}

// About a building that he uses.
template <class T>
T* Used() {
    // The building used last need not be of the type asked for. Then, as when there is none, this
    // gives null and the actions do nothing.
    Unit* build = DialogueManager::Instance()->m_pInteractBuild.Get();
    return build ? Object::As<T>(build) : nullptr;
}
void ShowProducts() {
    if (Compositor* machine = Used<Compositor>()) ChooseProduct(*machine);
}
void OpenBox() {
    if (Build* build = Used<Build>()) DepositoryPanel::ShowDepositoryPanel(build->m_pStackItemList, build, true);
}

}  // namespace

// These names are the words at the end of talk nodes, so renaming one means changing the talks as
// well. ExecuteEndAction splits its text at underscores; none of the names contains one.
void RegisterPanelTalks() {
    RegisterTalkAction("ShowShopPanel", ShowShopPanel);
    RegisterTalkAction("ShowWorkTablePanelBlacksmith", ShowWorkTable);
    RegisterTalkAction("ShowWorkTablePanelCooker", ShowWorkTable);
    RegisterTalkAction("PartnerBackPackPanel", ShowPartnerBackPack);
    RegisterTalkAction("DepositoryPanel", ShowStore);
    RegisterTalkAction("ShowWorkTablePanelCompositor", ShowProducts);
    RegisterTalkAction("Crate", OpenBox);
    RegisterTalkAction("ShowDeployArmyPanel", DeployArmyPanel::ShowDeployArmyPanel);
}

}  // namespace brakken
