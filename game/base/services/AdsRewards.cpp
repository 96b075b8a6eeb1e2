// Rewards for videos, and those that need no other room.
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/base/services/AdsBridge.h"
#include "game/base/services/Analytics.h"
#include "game/base/services/Services.h"
#include "game/tables/data/Lists.h"
#include "game/tables/text/GameTexts.h"

#include <utility>
#include <vector>

namespace brakken {

namespace {

using Reward = std::pair<AdRewardType, void (*)()>;
// Made on the first call, so a registration can come before other statics of the program are set
// up.
std::vector<Reward>& Rewards() {
    static std::vector<Reward> rewards;
    return rewards;
}

void GiveCoins() {
    constexpr int kCoins = 500;
    SetCoolDown("CoinTime", AdManager::kCoolDown);
    PlayerProfile::Instance().AddCoins(kCoins);
    News::Tell(TextTable::CoinsRewarded);
}

void GiveQuiet() {
    constexpr float kNoAdTime = 500, kBannerAfterNoAd = 560;
    AdManager& ads = *AdManager::Instance();
    // An end point, not a length: won at second 100, the quiet lasts until second 600. The banner
    // is asked for with 560, which is 60 more than the quiet, so that it falls after the end.
    ads.m_fRewardedNoAdTime = FrameTime::m_fRealtimeSinceStartup + kNoAdTime;
    AdSdkBridge::Instance().HideBanners();
    ads.ShowBannerDelayed(kBannerAfterNoAd);
}

}  // namespace

void RegisterReward(AdRewardType kind, void (*give)()) {
    AddUnique(Rewards(), Reward(kind, give));
}

void AdManager::DispatchReward() {
    // Set before the functions run, so that one of them can clear it to hold the reward back; then
    // no event is sent and the kind stays set.
    m_bIsRewarded = true;
    News::Tell({}, 0, true);  // he has seen it to the end: how long he must watch is no longer news
    for (const auto& [kind, give] : Rewards()) {
        if (kind == m_eRewardType) give();
    }
    if (!m_bIsRewarded) return;
    // The name has to be taken before the kind is reset.
    Analytics::SendEvent(EnumName(m_eRewardType));
    m_eRewardType = AdRewardType::None;
}

void RegisterServiceRewards() {
    RegisterReward(AdRewardType::Coin, GiveCoins);
    RegisterReward(AdRewardType::RewardedNoAd, GiveQuiet);
}

}  // namespace brakken
