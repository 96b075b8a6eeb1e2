// What the player agrees to at the first start, before anything of him is read or counted.
#pragma once

#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "game/player/ui/UIBase.h"

#include <memory>

namespace brakken {

class Text;
struct SceneLoad;

// Shown until it was accepted once, and again from the settings. Refusing ends the game.
class PrivacyPolicyPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Update() override;
    void InitArgs(const PanelArgs& args) override;
    void OnYes();
    void OnNo();
    void OnURL();  // the whole policy, as a page

    // The game goes on: everything loads, then the lobby opens or the next notice shows.
    static void PrivacyPolicyConfirm();

    static inline bool m_bIgnoreSend = false;  // shown from the settings: the game is running already

private:
    Ref<Text> m_pContentText;
    Ref<Object> m_pYesButton, m_pNoButton, m_pConfirmButton;
    Ref<Rectangle> m_pURLButton;
    Ref<ScrollView> m_pScrollRect;
};

// What the phone is asked for. The lobby loads behind it.
class PermissionUsagePanel : public UIBase {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;
    void OnYes();
    void OnNo();

private:
    Ref<Text> m_pContentText;
    Ref<Object> m_pYesButton, m_pNoButton;
    std::shared_ptr<SceneLoad> m_pLobbyLoad;
};

// In the settings.
class PrivacyPolicyPanelButton : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void ShowShowPrivacyPolicyPanelButton();

private:
    Ref<Text> m_pText;
};

// Advice on healthy play. On weekend nights a word on copies follows.
class CPR : public Component {
public:
    void OnFirstFrame() override;

private:
    Routine ShowCPR();
};

}  // namespace brakken
