// Buttons and signs around ads, and links to pages outside the game.
#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace brakken {

class Image;
class Text;

// Watch one ad and have peace from the others. Shows how long the peace lasts.
class RewardedNoAdButton : public Component {
public:
    static void Describe(Fields& f);
    void Update() override;
    void OnClick();

private:
    Ref<Text> m_pTextA, m_pTextB;  // the time that is left; the offer
};

// There only in builds for some shops.
class DisableSDKObject : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

private:
    std::vector<std::string> m_sHiddenChannels;
};

// These lead to pages; where there is no address, there is no button.

class GameClubButton : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void ShowButton(bool show);
    void OnGameClub();

private:
    Ref<Text> m_pGameClubText;
    Ref<Image> m_pGameClubImage;
};

class DesktopStoreButton : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void OnGoToDesktopStore();

private:
    Ref<Text> m_pText;
    Ref<Image> m_pImage;
};

class SponsorLink : public Component {
public:
    void OnFirstFrame() override;
    void ShowSponsorLink();
};

}  // namespace brakken
