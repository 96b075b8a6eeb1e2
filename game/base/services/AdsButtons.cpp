/*
 * Switches buttons and signs on or off by the time without ads and by the service settings, and
 * opens outside pages when pressed. The quiet time is read anew in each Update, while the settings
 * are looked at once, on creation or on the first frame. A press on the ad button only asks
 * AdManager for the video; the time shown changes later, when the reward moves the end of the
 * quiet.
 */
#include "game/base/services/AdsButtons.h"

#include "engine/platform/Browser.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/services/Ads.h"
#include "game/base/services/ServiceSettings.h"
#include "game/tables/data/Lists.h"
#include "game/tables/text/GameTexts.h"

#include <cmath>

namespace brakken {

void RewardedNoAdButton::Describe(Fields& f) {
    f("TextA", &RewardedNoAdButton::m_pTextA);
    f("TextB", &RewardedNoAdButton::m_pTextB);
}

void RewardedNoAdButton::Update() {
    const AdManager* ads = AdManager::Instance();
    // The manager keeps a moment on the real-time clock, not a duration, so the rest is a
    // difference; with no manager it counts as 0 and the offer shows.
    const float left = ads ? ads->m_fRewardedNoAdTime - FrameTime::m_fRealtimeSinceStartup : 0;
    m_pTextA->SetEnabled(left > 0);
    m_pTextB->SetEnabled(left <= 0);
    if (left <= 0) return;
    const float seconds = std::fmod(left, 60.0f);
    // With 125.7 seconds left this passes 2, "0" and 5: a lone digit gets a zero before it, and
    // the fraction is cut off.
    m_pTextA->SetText(Format(TextTable::AdFreeTimeLeft, static_cast<int>(left / 60), seconds < 10 ? "0" : "",
                             static_cast<int>(seconds)));
}

void RewardedNoAdButton::OnClick() {
    AdManager::Instance()->ShowRewardedAd(AdRewardType::RewardedNoAd);
}

void DisableSDKObject::Describe(Fields& f) {
    f("HiddenChannels", &DisableSDKObject::m_sHiddenChannels);
}

void DisableSDKObject::OnCreate() {
    const std::string& channel = ServiceSettings::Get().m_sChannel;
    const bool isHidden = Contains(m_sHiddenChannels, channel);
    GetObject().SetActive(!isHidden);
}

void GameClubButton::Describe(Fields& f) {
    f("GameClubText", &GameClubButton::m_pGameClubText);
    f("GameClubImage", &GameClubButton::m_pGameClubImage);
}

void GameClubButton::OnFirstFrame() {
    m_pGameClubText->SetText(TextTable::PlayerGroup);
    GetObject().SetActive(!ServiceSettings::Get().m_sPlayerGroupPage.empty());
}

// Only the drawing goes; the object stays active, so this does not undo the choice made in
// OnFirstFrame.
void GameClubButton::ShowButton(bool show) {
    m_pGameClubText->SetEnabled(show);
    m_pGameClubImage->SetEnabled(show);
}

void GameClubButton::OnGameClub() {
    OpenPage(ServiceSettings::Get().m_sPlayerGroupPage);
}

void DesktopStoreButton::Describe(Fields& f) {
    f("Text", &DesktopStoreButton::m_pText);
    f("Image", &DesktopStoreButton::m_pImage);
}

void DesktopStoreButton::OnFirstFrame() {
    m_pText->SetText(TextTable::DesktopStore);
    m_pText->SetEnabled(true);
    m_pImage->SetEnabled(true);
    GetObject().SetActive(!ServiceSettings::Get().m_sDesktopStorePage.empty());
}

void DesktopStoreButton::OnGoToDesktopStore() {
    OpenPage(ServiceSettings::Get().m_sDesktopStorePage);
}

void SponsorLink::OnFirstFrame() {
    GetObject().SetActive(!ServiceSettings::Get().m_sSponsorPage.empty());
}

void SponsorLink::ShowSponsorLink() {
    OpenPage(ServiceSettings::Get().m_sSponsorPage);
}

}  // namespace brakken
