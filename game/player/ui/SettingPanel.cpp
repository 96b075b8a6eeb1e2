/*
 * Runs the settings panel: loads the stored values into its controls, and takes them back when it
 * closes. Describe ties the fields to the layout, OnFirstFrame writes the fixed texts, and
 * InitArgs fills sliders and field from GameSettings and Preferences. Moving a slider changes only
 * the number shown; DisablePanel is what writes to the settings. The switches for sound and window
 * act at once instead. The background panels are hidden while this one is open, so each way out
 * has to bring them back.
 */
#include "game/player/ui/SettingPanel.h"

#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Window.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/Settings.h"
#include "game/base/view/SoundManager.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/HudTexts.h"

namespace brakken {

namespace {

// The sensitivity that belongs to a slider value of 1. A stored 60 puts the slider at 1.5, and
// closing the panel turns 1.5 back into 60.
constexpr float kUsualSensitivity = 40;

}  // namespace

// One row per text that never changes: the field's name in the layout, the member that refers to
// it, and what it says. Describe and OnFirstFrame walk the same rows, so a label cannot be bound
// and then forgotten.
struct SettingPanel::Label {
    std::string_view m_sField;
    Ref<Text> SettingPanel::*m_pText;
    std::string_view m_sText;
};

// The header fixes the size at nine. With fewer rows the rest would hold null member pointers,
// which both loops would then use; a new label therefore needs a new size as well.
constexpr SettingPanel::Label SettingPanel::kLabels[] = {
    {"MaxPlayerCountText", &SettingPanel::m_pMaxPlayerCountText, TextTable::MostFighters},
    {"MouseXSensitivityText", &SettingPanel::m_pMouseXSensitivityText, TextTable::Sensitivity},
    {"QualityLevelText", &SettingPanel::m_pQualityLevelText, TextTable::Quality},
    {"RecommendText", &SettingPanel::m_pRecommendText, TextTable::Recommended},
    {"CustomInputText", &SettingPanel::m_pCustomInputText, TextTable::CustomInput},
    {"SupportNameText", &SettingPanel::m_pSupportNameText, TextTable::SpecialThanks},
    {"BackToLobbyText", &SettingPanel::m_pBackToLobbyText, TextTable::BackToLobby},
    {"SaveGameText", &SettingPanel::m_pSaveGameText, TextTable::SaveGame},
    {"DeleteArchiveText", &SettingPanel::m_pDeleteArchiveText, TextTable::DeleteSave},
};

void SettingPanel::Describe(Fields& f) {
    using P = SettingPanel;
    f("MouseXSensitivitySlider", &P::m_pMouseXSensitivitySlider);
    f("MouseXSensitivityValue", &P::m_pMouseXSensitivityValue);
    f("QualityLevelSlider", &P::m_pQualityLevelSlider);
    f("QualityLevelValue", &P::m_pQualityLevelValue);
    f("MaxPlayerCountInputField", &P::m_pMaxPlayerCountInputField);
    f("BackToLobby", &P::m_pBackToLobby);
    f("SaveGameButton", &P::m_pSaveGameButton);
    // This text and the next are bound by hand and not in kLabels, because they change with each
    // switch.
    f("SoundSwitchText", &P::m_pSoundSwitchText);
    f("FullScreenOrWindowText", &P::m_pFullScreenOrWindowText);
    for (const Label& label : kLabels) f(label.m_sField, label.m_pText);
}

void SettingPanel::OnFirstFrame() {
    for (const Label& label : kLabels) (this->*label.m_pText)->SetText(label.m_sText);
    m_pMaxPlayerCountInputField->SetPlaceholder(TextTable::TapToEnter);
    ShowSound();
    ShowWindow();
}

void SettingPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pMouseXSensitivitySlider->SetValue(GameSettings::m_fSensitivity / kUsualSensitivity);
    m_pQualityLevelSlider->SetValue(static_cast<float>(GameSettings::m_iQualityLevel));
    // Writes both numbers from the sliders, so it has to follow the two SetValue calls.
    OnSliderChanged();
    StaticInfo::MaxPlayerCount = GameSettings::WithinPlayerCounts(Preferences::GetInt("MaxPlayerCount"));
    // The field shows both sides together: a setting of 25 appears as 50. ApplyMaxPlayerCount
    // halves it again.
    m_pMaxPlayerCountInputField->SetText(std::to_string(2 * StaticInfo::MaxPlayerCount));

    const GameManager& game = *GameManager::Instance;
    // In a fight that is not a custom battle the way back to the lobby is hidden.
    const bool isBound = game.m_bCombat && !game.IsCustomBattle();
    m_pBackToLobby->GetObject().SetActive(!IsInLobby() && !isBound);
    // Undoes what OnBackToLobby did to the button, in case the panel is shown again.
    m_pBackToLobby->SetInteractable(true);
    m_pSaveGameButton->GetObject().SetActive(IsOnLargeMap());
    UIManager::Instance()->ActiveAllBGPanel(false);
}

void SettingPanel::DisablePanel() {
    UIBase::DisablePanel();
    ApplySliders();
    ApplyMaxPlayerCount();
    UIManager::Instance()->ActiveAllBGPanel(true);
}

void SettingPanel::ApplySliders() {
    GameSettings::m_fSensitivity = m_pMouseXSensitivitySlider->Value() * kUsualSensitivity;
    Preferences::SetFloat("SensitivityX", GameSettings::m_fSensitivity);
    const int level = static_cast<int>(m_pQualityLevelSlider->Value());
    // Sensitivity is stored every time, but quality only if it differs, so that closing the panel
    // untouched does not apply the whole level anew.
    if (level == GameSettings::m_iQualityLevel) return;
    GameSettings::m_iQualityLevel = level;
    Preferences::SetInt("QualityLevel", level);
    GameSettings::Instance().ApplyQualityLevel();
}

// The field counts both sides, the setting one.
void SettingPanel::ApplyMaxPlayerCount() {
    const std::optional<int> count = ParseInt(m_pMaxPlayerCountInputField->GetText());
    // An empty field or one without a number leaves the old setting as it is.
    if (!count) return;
    // Whole-number division: 51 becomes 25 for each side, and the field shows 50 at the next
    // opening if the limits allow 25.
    StaticInfo::MaxPlayerCount = GameSettings::WithinPlayerCounts(*count / 2);
    Preferences::SetInt("MaxPlayerCount", StaticInfo::MaxPlayerCount);
}

void SettingPanel::OnSliderChanged() {
    m_pMouseXSensitivityValue->SetText(FormatFixed(m_pMouseXSensitivitySlider->Value(), 1));
    m_pQualityLevelValue->SetText(std::to_string(static_cast<int>(m_pQualityLevelSlider->Value())));
}

void SettingPanel::OnLess(Object* button) {
    // The slider is found through the parent, so in the layout each of these buttons must share
    // its parent with the slider it moves.
    Slider* slider = button->Parent()->GetInChildren<Slider>();
    // Quality goes in whole levels, sensitivity in tenths; a tenth is 4 in the stored sensitivity.
    // Nothing is stored until the panel closes.
    slider->SetValue(slider->Value() - (slider == m_pQualityLevelSlider.Get() ? 1 : 0.1f));
}

void SettingPanel::OnMore(Object* button) {
    Slider* slider = button->Parent()->GetInChildren<Slider>();
    slider->SetValue(slider->Value() + (slider == m_pQualityLevelSlider.Get() ? 1 : 0.1f));
}

void SettingPanel::OnSoundSwitch() {
    SoundManager::m_bMuteSound = !SoundManager::m_bMuteSound;
    Preferences::SetBool("MuteSound", SoundManager::m_bMuteSound);
    ShowSound();
    GameSettings::Instance().ApplyMute();
}

void SettingPanel::ShowSound() {
    m_pSoundSwitchText->SetText(SoundManager::m_bMuteSound ? TextTable::SoundOn : TextTable::SoundOff);
}

void SettingPanel::OnFullScreenOrWindow() {
    Window::SetFullScreen(!Window::IsFullScreen());
    // Asks the window again instead of storing the wish, so the preference holds the state the
    // window reports after the change.
    Preferences::SetBool("FullScreen", Window::IsFullScreen());
    ShowWindow();
}

void SettingPanel::ShowWindow() {
    m_pFullScreenOrWindowText->SetText(Window::IsFullScreen() ? TextTable::FullScreen : TextTable::Window);
}

void SettingPanel::OnCustomInputButton() {
    // The panel closes first, so its values are taken over and it does not cover the controls that
    // are to be arranged.
    OnClose();
    UIManager::Instance()->ActiveAllBGPanel(true);
    if (IsInLobby()) return UIManager::Instance()->ShowDialog(TextTable::CustomInputOnlyInGame, {}, {});
    InGamePanel::Instance()->StartCustomInput();
}

void SettingPanel::OnSaveGame() {
    if (IsInLobby()) return UIManager::Instance()->ShowDialog(TextTable::SaveOnlyInGame, {}, {});
    PersistManager::Instance()->SaveAll(true);
}

void SettingPanel::OnBackToLobby() {
    if (GameManager::Instance->m_pWorldLoadOperation) return;  // he sleeps, and would wake up elsewhere
    // Saved before the loading begins, while the scene to be left is still there.
    PersistManager::Instance()->SaveAll(true, true);
    // The panel is not closed on this way, so the sliders are taken over here.
    ApplySliders();
    World::LoadInBackground(World::BuildList().at(StaticInfo::LobbySceneId));
    // Prevents a second tap from starting the loading again.
    m_pBackToLobby->SetInteractable(false);
}

// Asks twice; then nothing is left of the player, and the game ends.
void SettingPanel::OnDeleteArchive() {
    // Closing stores the sliders and the player count, so it has to come before the deletion;
    // otherwise it would write preferences anew after they had been wiped.
    DisablePanel();
    // Yes to the first question only opens the second. The lambda keeps this, so the panel object
    // has to live on, though closed, until the answer comes.
    AskForDeletion(TextTable::DeleteSaveNow, [this] {
        AskForDeletion(TextTable::DeleteSaveForGood, [] {
            UIManager::Instance()->HideDialog();
            Preferences::DeleteAll();
            Input::Quit();
            UIManager::Instance()->ActiveAllBGPanel(true);
        });
    });
}

// Only the answer no is handled here: it hides the dialog and brings the background back. Whoever
// passes yes has to do both itself, as the last step of the deletion does.
void SettingPanel::AskForDeletion(std::string_view question, std::function<void()> yes) {
    UIManager::Instance()->ActiveAllBGPanel(false);
    UIManager::Instance()->ShowDialog(question, std::move(yes), [] {
        UIManager::Instance()->HideDialog();
        UIManager::Instance()->ActiveAllBGPanel(true);
    });
}

void SettingPanel::OnSupportNameButton() {
    OnClose();
    UIManager::Instance()->ShowSurface(PanelType::SupportNamePanel);
}

void SettingPanel::OnControlInstructionPanel() {
    // Unlike the way to the names, this one does not close the settings first.
    UIManager::Instance()->ShowSurface(PanelType::ControlInstructionPanel);
}

}  // namespace brakken
