/*
 * Decides when an ad may show and leaves loading and showing to AdSdkBridge. Init waits for the
 * configuration and the lobby, then starts the SDK, the first banner and the endless loop of
 * full-screen videos. Delays are routines that wait and then call the plain method, so its checks
 * use the state at that later moment. Rewards come back through QueueRewardDispatch, which moves
 * them to the main thread.
 */
#include "game/base/services/Ads.h"

#include "engine/scene/Fields.h"
#include "engine/text/DeclaredNames.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/services/AdsBridge.h"
#include "game/base/services/RemoteConfig.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

namespace {

constexpr float kFullScreenGap = 60;      // seconds of game time
constexpr float kFullScreenPeriod = 480;  // of the ads that come by themselves
constexpr float kFirstBanner = 20;

}  // namespace

// The two values are the ends of the range; a kind added behind the last one must take its place
// here.
std::span<const EnumEntry> EnumEntriesOf(AdRewardType) {
    return DeclaredEntries<AdRewardType, AdRewardType::None, AdRewardType::SlotMachineCDTime>();
}
std::span<const EnumEntry> EnumEntriesOf(FullScreenAdReason) {
    return DeclaredEntries<FullScreenAdReason, FullScreenAdReason::None, FullScreenAdReason::ShowMatchSettlePanel>();
}

void AdManager::Describe(Fields& f) {
    f("FullScreenPostpone", &AdManager::m_iFullScreenPostpone);
    f("ADSwitchGoList", &AdManager::m_pADSwitchGoList);
    f("HealthLifeTime", &AdManager::m_fHealthLifeTime);
    f("RewardedNoAdTime", &AdManager::m_fRewardedNoAdTime);
    f("RewardType", &AdManager::m_eRewardType);
}

void AdManager::Init() {
    Launch(WaitForLobby());
}

Routine AdManager::WaitForLobby() {
    while (!ServerConfiguration::Instance() || !ServerConfiguration::Instance()->m_pConfig) co_await NextFrame();
    while (!IsInLobby()) co_await NextFrame();
    co_await Seconds(0.2f);
    AdSdkBridge::Instance().InitSdk();
    ShowBannerDelayed(kFirstBanner);
    FullScreenAdLoop(FullScreenAdReason::None, kFullScreenPeriod, 0);
}

// Loads one video of each sort ahead, since the bridge can only show what it already holds.
void AdManager::InitializeCallback(bool, const std::string&) {
    AdSdkBridge::Instance().LoadFullScreenVideo(FullScreenAdReason::None);
    AdSdkBridge::Instance().LoadRewardedVideo(AdRewardType::None);
}

void AdManager::ShowRewardedAd(AdRewardType reason) {
    if (!m_bRewardNoticeShown) News::Tell(TextTable::WatchAdToTheEnd, 4);
    // The flag spares one notice only, so it is cleared for the next request.
    m_bRewardNoticeShown = false;
    m_eRewardType = reason;
    AdSdkBridge::Instance().ShowRewardedVideo(reason);
}

void AdManager::ShowRewardedAdDelayed(float delay, AdRewardType reason) {
    Launch(ShowRewardedAdAfter(delay, reason));
}

Routine AdManager::ShowRewardedAdAfter(float delay, AdRewardType reason) {
    // The notice comes before the wait, to be read in time. The flag keeps ShowRewardedAd from
    // repeating it.
    m_bRewardNoticeShown = true;
    News::Tell(TextTable::WatchAdToTheEnd, 4);
    co_await Seconds(delay);
    ShowRewardedAd(reason);
}

void AdManager::RequestCoinReward() {
    RequestAfterCoolDown("CoinTime", AdRewardType::Coin);
}
void AdManager::ADHealth() {
    RequestAfterCoolDown("ADHealth", AdRewardType::ADHealth);
}

void AdManager::RequestAfterCoolDown(const std::string& key, AdRewardType reason) {
    if (IsCoolDownOver(key, kCoolDown)) return ShowRewardedAdDelayed(1, reason);
    News::Tell(Format(TextTable::AdCoolingDown, kCoolDown));
}

void AdManager::ShowFullScreenAd(FullScreenAdReason reason, int everyNth) {
    // Counted before any check, so refused requests count too. With everyNth 3, requests 3, 6 and
    // 9 get past the test below, and 0 switches that test off.
    ++m_iFullScreenPostpone;
    if (m_fRewardedNoAdTime > FrameTime::m_fRealtimeSinceStartup) return;
    if (everyNth != 0 && m_iFullScreenPostpone % everyNth != 0) return;
    // After a video at 100 seconds the next may come at 160. As the mark starts at -30, the first
    // may come at 30.
    if (FrameTime::m_fTime - m_fShowFullScreenTimeMark < kFullScreenGap) return;
    m_fShowFullScreenTimeMark = FrameTime::m_fTime;
    AdSdkBridge::Instance().ShowFullScreenVideo(reason);
}

void AdManager::ShowFullScreenAdDelayed(FullScreenAdReason reason, float delay, int everyNth) {
    Launch(ShowFullScreenAdAfter(reason, delay, everyNth));
}

Routine AdManager::ShowFullScreenAdAfter(FullScreenAdReason reason, float delay, int everyNth) {
    co_await Seconds(delay);
    ShowFullScreenAd(reason, everyNth);
}

void AdManager::FullScreenAdLoop(FullScreenAdReason reason, float period, int everyNth) {
    Launch(ShowFullScreenAds(reason, period, everyNth));
}

Routine AdManager::ShowFullScreenAds(FullScreenAdReason reason, float period, int everyNth) {
    while (true) {
        co_await Seconds(period);
        if (m_fRewardedNoAdTime < FrameTime::m_fRealtimeSinceStartup) {
            News::Tell(TextTable::AdIsComing, 1.8f, true);
        }
        // Leaves time to read the notice. A round thus lasts the period and two seconds more, 482
        // with the usual 480.
        co_await Seconds(2);
        ShowFullScreenAd(reason, everyNth);
    }
}

void AdManager::ShowBannerDelayed(float delay) {
    Launch(ShowBannerAfter(delay));
}

Routine AdManager::ShowBannerAfter(float delay) {
    co_await Seconds(delay);
    // Asked after the wait, as ad-free time may have been earned meanwhile.
    if (m_fRewardedNoAdTime <= FrameTime::m_fRealtimeSinceStartup) AdSdkBridge::Instance().ShowBanner();
}

void AdManager::QueueRewardDispatch() {
    World::RunOnMainThread([] {
        // Looked up when the call runs on the main thread, because the manager may be gone by
        // then.
        if (AdManager* manager = Instance()) manager->DispatchReward();
    });
}

}  // namespace brakken
