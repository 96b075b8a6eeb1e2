// Holds the ads that are loaded, at most one of a kind, and turns what happens to them into effects of the game.
#pragma once

#include "game/base/services/Ads.h"
#include "game/base/services/AdsService.h"

namespace brakken {

class AdSdkBridge : public Singleton<AdSdkBridge> {
public:
    void InitSdk();

    // Showing without a loaded video loads one and shows nothing. After a rewarded video the next one loads at once;
    // after a full-screen video the next request does it.
    void LoadRewardedVideo(AdRewardType reason);
    void ShowRewardedVideo(AdRewardType reason);
    void LoadFullScreenVideo(FullScreenAdReason reason);
    void ShowFullScreenVideo(FullScreenAdReason reason);
    void ShowBanner();
    void HideBanners() { m_pBannerAd = nullptr; }

    std::unique_ptr<Ad> m_pBannerAd, m_pFullScreenAd, m_pRewardedAd;

private:
    AdRewardType m_eLastRewardType = AdRewardType::None;
};

}  // namespace brakken
