// Look, quality, size of battles, sound; the ways to save, to leave and to begin anew. What sliders and field say is
// taken over when the panel closes.
#pragma once

#include "game/player/ui/UIBase.h"

#include <functional>
#include <string_view>

namespace brakken {

class Button;
class InputField;
class Slider;
class Text;

class SettingPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void InitArgs(const PanelArgs& args) override;
    void DisablePanel() override;

    void OnSliderChanged();
    void OnLess(Object* button);  // beside a slider
    void OnMore(Object* button);
    void OnSoundSwitch();
    void OnFullScreenOrWindow();
    void OnCustomInputButton();
    void OnSaveGame();
    void OnBackToLobby();
    void OnDeleteArchive();
    void OnSupportNameButton();
    void OnControlInstructionPanel();

private:
    struct Label;
    static const Label kLabels[9];

    void ApplySliders();
    void ApplyMaxPlayerCount();
    void ShowSound();
    void ShowWindow();
    void AskForDeletion(std::string_view question, std::function<void()> yes);

    Ref<Slider> m_pMouseXSensitivitySlider, m_pQualityLevelSlider;
    Ref<InputField> m_pMaxPlayerCountInputField;
    Ref<Button> m_pBackToLobby, m_pSaveGameButton;
    Ref<Text> m_pMouseXSensitivityValue, m_pQualityLevelValue;
    Ref<Text> m_pMaxPlayerCountText, m_pMouseXSensitivityText, m_pQualityLevelText, m_pRecommendText,
        m_pCustomInputText, m_pSupportNameText, m_pBackToLobbyText, m_pSaveGameText, m_pFullScreenOrWindowText,
        m_pSoundSwitchText, m_pDeleteArchiveText;
};

}  // namespace brakken
