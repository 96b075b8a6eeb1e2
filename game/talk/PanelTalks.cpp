// Talks that open a panel: trade, work, the store, the party.
#include "game/characters/Role.h"
#include "game/match/Match.h"
#include "game/save/PersistManager.h"
#include "game/talk/DialogueManager.h"
#include "game/talk/Register.h"
#include "game/talk/TalkActions.h"
#include "game/ui/UIManager.h"

namespace brakken {

namespace {

// The panel is told whom the player talks to.
template <const PanelType& Panel>
void ShowWithPartner() {
    Role* partner = DialogueManager::Instance()->m_pTalkRole.Get();
    if (partner) UIManager::Instance()->ShowSurface(Panel, {partner, false});
}

void ShowDeployArmyPanel() {
    PersistManager& saved = *PersistManager::Instance();
    if (!Match::Instance()->m_pPlayer) return;
    UIManager::Instance()->ShowSurface(PanelType::DeployArmyPanel, {&saved.FindCurrentTownPersist().FlLi});
    UIManager::Instance()->ShowSurface(PanelType::PartnerPanel, {&saved.m_pCharacterPersistList});
}

void ShowStore() {
    UIManager::Instance()->ShowSurface(PanelType::DepositoryPanel,
                                       {&PersistManager::Instance()->m_pDepositoryPersistList, false});
}

// The machine or chest that the player has used.
template <const PanelType& Panel>
void ShowWithBuild() {
    Unit* build = DialogueManager::Instance()->m_pInteractBuild.Get();
    if (build) UIManager::Instance()->ShowSurface(Panel, {build, true});
}

}  // namespace

void RegisterPanelTalks() {
    RegisterTalkAction("ShowShopPanel", ShowWithPartner<PanelType::ShopPanel>);
    RegisterTalkAction("ShowWorkTablePanelBlacksmith", ShowWithPartner<PanelType::WorkTablePanel>);
    RegisterTalkAction("ShowWorkTablePanelCooker", ShowWithPartner<PanelType::WorkTablePanel>);
    RegisterTalkAction("PartnerBackPackPanel", ShowWithPartner<PanelType::PartnerBackPackPanel>);
    RegisterTalkAction("ShowWorkTablePanelCompositor", ShowWithBuild<PanelType::WorkTablePanel>);
    RegisterTalkAction("Crate", ShowWithBuild<PanelType::DepositoryPanel>);
    RegisterTalkAction("DepositoryPanel", ShowStore);
    RegisterTalkAction("ShowDeployArmyPanel", ShowDeployArmyPanel);
}

}  // namespace brakken
