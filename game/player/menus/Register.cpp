/*
 * Binds text names to component types and to their methods, so that content can refer to C++ code
 * by name. One function does it in three steps: first the component types, then the video rewards
 * and the listener for news, then the operations. Nothing is opened or shown here; the bindings
 * wait until a name is looked up. The strings are what content must match, while the C++ names
 * beside them serve the compiler.
 */
#include "game/player/menus/Register.h"

#include "engine/scene/ComponentType.h"
#include "engine/ui/Operation.h"
#include "game/player/menus/CoinText.h"
#include "game/player/menus/Confetti.h"
#include "game/player/menus/Consent.h"
#include "game/player/menus/DailySignPanel.h"
#include "game/player/menus/HudShortcuts.h"
#include "game/player/menus/LevelSelectPanel.h"
#include "game/player/menus/Loading.h"
#include "game/player/menus/Lobby.h"
#include "game/player/menus/LootPanel.h"
#include "game/player/menus/MatchSettlePanel.h"
#include "game/player/menus/NewsReader.h"
#include "game/player/menus/SlotMachine.h"
#include "game/player/menus/TownButtons.h"
#include "game/player/menus/Unopened.h"

namespace brakken {

// Call it once, because ListenToNews among its steps is to be called once. A new panel needs a
// RegisterComponent line, and a RegisterOperation line for each method that content is to call by
// name.
void RegisterMenuComponents() {
    RegisterComponent<Loading>("Loading");
    RegisterComponent<Tips>("Tips");
    RegisterComponent<PrivacyPolicyPanel>("PrivacyPolicyPanel");
    RegisterComponent<PermissionUsagePanel>("PermissionUsagePanel");
    RegisterComponent<PrivacyPolicyPanelButton>("PrivacyPolicyPanelButton");
    RegisterComponent<CPR>("CPR");
    RegisterComponent<Lobby>("Lobby");
    RegisterComponent<CoinText>("CoinText");
    RegisterComponent<LevelSelectPanel>("LevelSelectPanel");
    RegisterComponent<MatchSettlePanel>("MatchSettlePanel");
    RegisterComponent<LootPanel>("LootPanel");
    RegisterComponent<LootMessage>("LootMessage");
    RegisterComponent<LootRow>("LootRow");
    RegisterComponent<LootCell>("LootCell");
    // Panel, row and cell are components of their own, so each needs its own line; registering the
    // panel does not bring in its parts.
    RegisterComponent<DailySignPanel>("DailySignPanel");
    RegisterComponent<DailySignRow>("DailySignRow");
    RegisterComponent<DailySignCell>("DailySignCell");
    RegisterComponent<SlotMachine>("SlotMachine");
    RegisterComponent<Confetti>("Confetti");
    // Reel::Fill copies a cell template and uses its ReelItem without a null check, so the type
    // has to be known before a machine opens.
    RegisterComponent<Reel>("Reel");
    RegisterComponent<ReelItem>("ReelItem");
    RegisterComponent<RoguelikeChoosePanel>("RoguelikeChoosePanel");
    RegisterComponent<RoguelikeChooseCell>("RoguelikeChooseCell");
    RegisterComponent<OpenRoomPanel>("OpenRoomPanel");
    RegisterComponent<LobbyPoint>("LobbyPoint");

    RegisterComponent<HudShortcuts>("HudShortcuts");
    RegisterComponent<TownButtons>("TownButtons");

    // These two bind functions instead of names: one ties video rewards to what they give, the
    // other starts the listening for news.
    RegisterPanelRewards();
    ListenToNews();

    // OnYes and OnNo are registered for this panel and again for PermissionUsagePanel. The name
    // alone therefore does not single out a method; the class in the member pointer tells them
    // apart.
    RegisterOperation("OnYes", &PrivacyPolicyPanel::OnYes);
    RegisterOperation("OnNo", &PrivacyPolicyPanel::OnNo);
    RegisterOperation("OnURL", &PrivacyPolicyPanel::OnURL);
    RegisterOperation("OnYes", &PermissionUsagePanel::OnYes);
    RegisterOperation("OnNo", &PermissionUsagePanel::OnNo);
    // The doubled word stands in both the string and the method. A string is matched as text, so
    // changing it here alone would cut off content that uses it.
    RegisterOperation("ShowShowPrivacyPolicyPanelButton", &PrivacyPolicyPanelButton::ShowShowPrivacyPolicyPanelButton);

    RegisterOperation("Confirm", &Lobby::Confirm);
    RegisterOperation("ShowLevelSelectPanel", &Lobby::ShowLevelSelectPanel);
    RegisterOperation("ShowSettingPanel", &Lobby::ShowSettingPanel);
    RegisterOperation("ShowTavernPanel", &Lobby::ShowTavernPanel);
    RegisterOperation("ShowHeroPanel", &Lobby::ShowHeroPanel);
    RegisterOperation("OnShowSlotMachinePanel", &Lobby::OnShowSlotMachinePanel);
    RegisterOperation("ShowShopPanel", &Lobby::ShowShopPanel);
    RegisterOperation("ShowBlackSmith", &Lobby::ShowBlackSmith);
    RegisterOperation("ShowDepositoryPanel", &Lobby::ShowDepositoryPanel);
    RegisterOperation("ShowWorkTablePanel", &Lobby::ShowWorkTablePanel);
    RegisterOperation("NotYetOpen", &Lobby::NotYetOpen);
    // The operations with AD in their names are entry points for content. Their callbacks, such as
    // OnADNewItemCallback, are called from PanelRewards.cpp and need no name here.
    RegisterOperation("OnADCoin", &Lobby::OnADCoin);
    RegisterOperation("OnADNewItem", &Lobby::OnADNewItem);
    RegisterOperation("OnADCharaceter", &Lobby::OnADCharaceter);
    RegisterOperation("BugFix", &Lobby::BugFix);
    RegisterOperation("DeleteArchive", &Lobby::DeleteArchive);
    RegisterOperation("OnMatchConditionFinishChange", &Lobby::OnMatchConditionFinishChange);
    RegisterOperation("OnBuildLevelChange", &Lobby::OnBuildLevelChange);

    RegisterOperation("OnDoubleDailySign", &DailySignPanel::OnDoubleDailySign);
    // The machine's one operation: stopping the reels, paying and freeing the button all follow
    // from it.
    RegisterOperation("OnSpin", &SlotMachine::OnSpin);

    RegisterOperation("OnLeft", &LevelSelectPanel::OnLeft);
    RegisterOperation("OnRight", &LevelSelectPanel::OnRight);
    // The spelling is part of the name and has to stay the same as in content.
    RegisterOperation("OnDifficultyChanage", &LevelSelectPanel::OnDifficultyChanage);
    RegisterOperation("OnResetValue", &LevelSelectPanel::OnResetValue);
    RegisterOperation("OnAdUnLockLevel", &LevelSelectPanel::OnAdUnLockLevel);

    RegisterOperation("ShowBackPackPanel", &HudShortcuts::ShowBackPackPanel);
    // Lobby has operations called ShowWorkTablePanel and OnADCoin as well; these lines bind the
    // HUD's own methods under the same names.
    RegisterOperation("ShowWorkTablePanel", &HudShortcuts::ShowWorkTablePanel);
    RegisterOperation("ShowPartnerPanel", &HudShortcuts::ShowPartnerPanel);
    RegisterOperation("OnMarket", &HudShortcuts::OnMarket);
    RegisterOperation("OnADCoin", &HudShortcuts::OnADCoin);
    RegisterOperation("OnADHealth", &HudShortcuts::OnADHealth);
    RegisterOperation("ShowNewItemAD", &HudShortcuts::ShowNewItemAD);
    RegisterOperation("OnChallengeBoss", &HudShortcuts::OnChallengeBoss);
    RegisterOperation("ShowEnterCity", &TownButtons::ShowEnterCity);
    RegisterOperation("ShowLeave", &TownButtons::ShowLeave);
    RegisterOperation("OnCombat", &TownButtons::OnCombat);
    RegisterOperation("ShowCityInfoPanel", &TownButtons::ShowCityInfoPanel);
}

}  // namespace brakken
