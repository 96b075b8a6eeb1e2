/*
 * Connects the names that content uses with the classes and methods of the interface. Components
 * come first, each under the string by which a layout asks for it; then the operations that
 * buttons, sliders and other controls can trigger by name. At the end come the hooks into other
 * systems: the check of panel layouts, the painters for portraits and the click sound. The strings
 * are plain text to the compiler, so a renamed class or method keeps its old name in content until
 * the string changes too.
 */
#include "game/player/ui/Register.h"

#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Operation.h"
#include "game/base/core/ContentCheck.h"
#include "game/base/core/Pools.h"
#include "game/base/view/SoundManager.h"
#include "game/player/ui/ButtonSprite.h"
#include "game/player/ui/CoinTypeImage.h"
#include "game/player/ui/Dialog.h"
#include "game/player/ui/FlowText.h"
#include "game/player/ui/HelpPanels.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/InfoUIBuild.h"
#include "game/player/ui/InfoUICharacter.h"
#include "game/player/ui/InfoUIProp.h"
#include "game/player/ui/InfoUITown.h"
#include "game/player/ui/LiftButtons.h"
#include "game/player/ui/LoadingRibbon.h"
#include "game/player/ui/Minimap.h"
#include "game/player/ui/PanelCheck.h"
#include "game/player/ui/Portraits.h"
#include "game/player/ui/SettingPanel.h"
#include "game/player/ui/StaminaToast.h"
#include "game/player/ui/TakeFieldHeroGroup.h"
#include "game/player/ui/TextBlipPoint.h"
#include "game/player/ui/TownInfoPanel.h"
#include "game/player/ui/UIManager.h"

namespace brakken {

void RegisterUIComponents() {
    RegisterComponent<UIManager>("UIManager");
    RegisterComponent<Dialog>("Dialog");
    RegisterComponent<FlowText>("FlowText");
    RegisterComponent<InGamePanel>("InGamePanel");
    RegisterComponent<InfoUICharacter>("InfoUICharacter");
    // The pooled labels are registered together with the path of a template, unlike the plain
    // components around them, which have just a name.
    RegisterPooled<InfoUITown>("InfoUITown", "UI/InfoUITown");
    RegisterPooled<InfoUIProp>("InfoUIProp", "UI/InfoUIProp");
    RegisterPooled<InfoUIBuild>("InfoUIBuild", "UI/InfoUIBuild");
    RegisterComponent<SettingPanel>("SettingPanel");
    ListenForLift();
    // SettingPanel opens this panel and the next through PanelType constants of the same spelling.
    // Those name the template, whereas the string here names the component, so a rename concerns
    // both places.
    RegisterComponent<ControlInstructionPanel>("ControlInstructionPanel");
    RegisterComponent<SupportNamePanel>("SupportNamePanel");
    RegisterComponent<ButtonSprite>("ButtonSprite");
    RegisterComponent<CoinTypeImage>("CoinTypeImage");
    RegisterComponent<StaminaToast>("StaminaToast");
    RegisterComponent<LoadingRibbon>("LoadingRibbon");
    constexpr int kBeforeHud = -1;  // which puts all buttons where the player wants them
    // The order is passed only where it matters; components registered without a number take the
    // default one.
    RegisterComponent<TakeFieldHeroGroup>("TakeFieldHeroGroup", kBeforeHud);
    constexpr int kBeforeMatch = -60;  // the match fills its scene in its first frame; the map shows an empty land
    RegisterComponent<MinimapCamera>("MinimapCamera", kBeforeMatch);
    RegisterComponent<MinimapUi>("MinimapUi");
    RegisterComponent<CharacterBlip>("CharacterBlip");
    RegisterComponent<UnitTextBlip>("UnitTextBlip");
    RegisterComponent<FlagBlip>("FlagBlip");
    RegisterComponent<TextBlipPoint>("TextBlipPoint");
    RegisterComponent<TownInfoPanel>("TownInfoPanel");

    RegisterOperation("OnClose", &UIBase::OnClose);
    // One entry serves the derived panels too: the method is virtual, so a call through this
    // pointer on a SettingPanel runs its override, which also stores the settings.
    RegisterOperation("DisablePanel", &UIBase::DisablePanel);

    RegisterOperation("Yes", &Dialog::Yes);
    RegisterOperation("No", &Dialog::No);
    // The same operation name as for UIBase above, bound to another class. The name alone
    // therefore does not tell which method runs.
    RegisterOperation("DisablePanel", &Dialog::DisablePanel);

    RegisterOperation("OnCommand", &InGamePanel::OnCommandButton);
    RegisterOperation("OnCommandTaker", &InGamePanel::OnCommandTakerButton);
    RegisterOperation("ShowCommandTakers", &InGamePanel::ShowCommandTakers);
    RegisterOperation("ShowSettingPanel", &InGamePanel::ShowSettingPanel);
    // These three belong to the arranging of controls, which SettingPanel::OnCustomInputButton
    // starts through InGamePanel::StartCustomInput.
    RegisterOperation("OnCustomInputScaleChanged", &InGamePanel::OnCustomInputScaleChanged);
    RegisterOperation("OnCustomInputResetButton", &InGamePanel::OnCustomInputResetButton);
    RegisterOperation("OnCustomInputConfirmButton", &InGamePanel::OnCustomInputConfirmButton);

    RegisterOperation("OnSliderChanged", &SettingPanel::OnSliderChanged);
    RegisterOperation("OnTakeField", &TakeFieldHeroGroup::OnTakeField);

    // OnLess and OnMore receive the tapped button as an argument, from which they find their
    // slider; so one pair of operations serves both sliders.
    RegisterOperation("OnLess", &SettingPanel::OnLess);
    RegisterOperation("OnMore", &SettingPanel::OnMore);
    RegisterOperation("OnSoundSwitch", &SettingPanel::OnSoundSwitch);
    RegisterOperation("OnFullScreenOrWindow", &SettingPanel::OnFullScreenOrWindow);
    RegisterOperation("OnCustomInputButton", &SettingPanel::OnCustomInputButton);
    RegisterOperation("OnSaveGame", &SettingPanel::OnSaveGame);
    RegisterOperation("OnBackToLobby", &SettingPanel::OnBackToLobby);
    RegisterOperation("OnDeleteArchive", &SettingPanel::OnDeleteArchive);
    RegisterOperation("OnSupportNameButton", &SettingPanel::OnSupportNameButton);
    RegisterOperation("OnControlInstructionPanel", &SettingPanel::OnControlInstructionPanel);

    RegisterOperation("OnClickMiniMap", &MinimapUi::OnClickMiniMap);

    RegisterOperation("OnClick", &ControlInstructionPanel::OnClick);

    // CheckPanel returns an empty list for pieces in subfolders and for layouts without a UIBase,
    // so every file of the folder may be passed to it.
    AddContentChecker("templates/UI", CheckPanel);
    RegisterPortraits();
    // There is one such hook for all buttons, and an assignment elsewhere would replace this one.
    // The sound manager is looked up at each tap rather than kept, so taps before it exists, or
    // after it is gone, are merely silent.
    Plate::s_pOnTap = [] {
        if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayClick();
    };
}

}  // namespace brakken
