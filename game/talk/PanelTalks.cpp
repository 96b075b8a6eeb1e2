// Talks that open a panel: trade, work, the store, the party.
#include "game/characters/Role.h"
#include "game/match/Match.h"
#include "game/save/PersistManager.h"
#include "game/talk/DialogueManager.h"
#include "game/talk/Register.h"
#include "game/talk/TalkActions.h"
#include "game/trade/BackPackPanel.h"
#include "game/trade/DepositoryPanel.h"
#include "game/trade/ShopPanel.h"
#include "game/trade/WorkTablePanel.h"
#include "game/ui/UIManager.h"

namespace brakken {

namespace {

// The other side of the running talk, asked for anew at each call. There may be none, so the
// actions that need him test for null first and then open nothing.
Role* Partner() {
    return DialogueManager::Instance()->m_pTalkRole.Get();
}

void ShowShopPanel() {
    if (Partner()) ShopPanel::ShowShopPanel(*Partner());
}
// Serves the blacksmith and the cook alike: what can be made comes from the list in the partner's
// own record, so neither needs an action of his own.
void ShowWorkTable() {
    if (Partner()) WorkTablePanel::ShowWorkTablePanel(Partner()->m_pInitialData->m_pWorkTableItemTypeList, {}, false);
}
void ShowPartnerBackPack() {
    if (!Partner()) return;
    // Held before the first panel opens, so that both calls belong to one talk, whatever opening
    // does to DialogueManager.
    Role& partner = *Partner();
    BackPackPanel::ShowBackPackPanel();
    PartnerBackPackPanel::ShowPartnerBackPackPanel(partner);
}
void ShowStore() {
    DepositoryPanel::ShowDepositoryPanel(PersistManager::Instance()->m_pDepositoryPersistList);
}

// Without a player in the match nothing opens. Both panels get the addresses of lists inside the
// save, not copies, so the save has to outlive them.
void ShowDeployArmyPanel() {
    PersistManager& saved = *PersistManager::Instance();
    if (!Match::Instance()->m_pPlayer) return;
    UIManager::Instance()->ShowSurface(PanelType::DeployArmyPanel, {&saved.FindCurrentTownPersist().FlLi});
    UIManager::Instance()->ShowSurface(PanelType::PartnerPanel, {&saved.m_pCharacterPersistList});
}

}  // namespace

void RegisterPanelTalks() {
    RegisterTalkAction("ShowShopPanel", ShowShopPanel);
    RegisterTalkAction("ShowWorkTablePanelBlacksmith", ShowWorkTable);
    RegisterTalkAction("ShowWorkTablePanelCooker", ShowWorkTable);
    RegisterTalkAction("PartnerBackPackPanel", ShowPartnerBackPack);
    RegisterTalkAction("DepositoryPanel", ShowStore);
    RegisterTalkAction("ShowDeployArmyPanel", ShowDeployArmyPanel);
}

}  // namespace brakken
