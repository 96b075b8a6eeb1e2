/*
 * Holds at most one loaded ad of each sort and passes the service's answers on to AdManager. A
 * video must be loaded before it can show, so a request that finds none only starts loading.
 * Banners show as soon as they arrive and come again through AdManager's delay, which checks the
 * ad-free time anew.
 */
#include "game/base/services/AdsBridge.h"

#include "engine/platform/Log.h"

namespace brakken {

namespace {

constexpr float kBannerAfterError = 180, kBannerAfterDislike = 60;

void LogFailure(const std::string& error) {
    Log::Info("No ad: " + error);
}

void ShowBannerAfter(float delay) {
    if (AdManager* manager = AdManager::Instance()) manager->ShowBannerDelayed(delay);
}

}  // namespace

void AdSdkBridge::InitSdk() {
    AdService::Start([](bool success, const std::string& message) {
        if (AdManager* manager = AdManager::Instance()) manager->InitializeCallback(success, message);
    });
}

void AdSdkBridge::LoadRewardedVideo(AdRewardType reason) {
    m_eLastRewardType = reason;
    m_pRewardedAd = nullptr;
    const auto keep = [this](std::unique_ptr<Ad> ad) { m_pRewardedAd = std::move(ad); };
    AdService::Load(EAd::Rewarded, keep, LogFailure);
}

void AdSdkBridge::ShowRewardedVideo(AdRewardType reason) {
    m_eLastRewardType = reason;
    // This request shows nothing; the video it loads waits for the next one.
    if (!m_pRewardedAd) return LoadRewardedVideo(reason);
    // Both tell of the same video: the first brings the reward, the second finds nothing asked for.
    const auto reward = [] { AdManager::Instance()->QueueRewardDispatch(); };
    // Loads the next video once this one is closed, so that it is ready for a later request.
    const auto loadNext = [this] { LoadRewardedVideo(m_eLastRewardType); };
    m_pRewardedAd->Show({.m_pCompleted = reward, .m_pRewarded = reward, .m_pClosed = loadNext});
}

void AdSdkBridge::LoadFullScreenVideo(FullScreenAdReason) {
    m_pFullScreenAd = nullptr;
    const auto keep = [this](std::unique_ptr<Ad> ad) { m_pFullScreenAd = std::move(ad); };
    AdService::Load(EAd::FullScreen, keep, LogFailure);
}

void AdSdkBridge::ShowFullScreenVideo(FullScreenAdReason reason) {
    if (!m_pFullScreenAd) return LoadFullScreenVideo(reason);
    // Unlike a rewarded video, a closed one isn't replaced at once: the next request loads, and
    // the one after it can show.
    m_pFullScreenAd->Show({.m_pClosed = [this] { m_pFullScreenAd = nullptr; }});
}

void AdSdkBridge::ShowBanner() {
    m_pBannerAd = nullptr;
    const auto show = [this](std::unique_ptr<Ad> ad) {
        m_pBannerAd = std::move(ad);
        m_pBannerAd->Show({.m_pDisliked = [this] {
            m_pBannerAd = nullptr;
            ShowBannerAfter(kBannerAfterDislike);
        }});
    };
    // A failed load tries again after 180 seconds, a disliked banner is followed by another after
    // 60.
    const auto tryLater = [](const std::string& error) {
        LogFailure(error);
        ShowBannerAfter(kBannerAfterError);
    };
    AdService::Load(EAd::Banner, show, tryLater);
}

}  // namespace brakken
