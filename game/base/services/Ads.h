// Ads: when one may come, and what the player gets for watching one.
#pragma once

#include "engine/text/EnumNames.h"
#include "game/base/core/Singleton.h"
#include "game/tables/data/CharacterTypes.h"

#include <string>
#include <string_view>
#include <vector>

namespace brakken {

enum class AdRewardType : uint8_t {
    None,
    TrialCharacter,
    NewItem,
    UnLockLevel,
    Coin,
    ProtectItem,
    InfiniteAmmo,
    GetHero,
    DoubleDailySign,
    ADHealth,
    Revive,
    HealthLifeTime,
    RewardedNoAd,
    ADRoguelikeChoose,
    ADMatchSettleGoldMultiplier,
    ReviveAll,
    HeroRecruit,
    BulkRecruit,
    MercenaryRecruit,
    ADRefreshImmediately,
    SlotMachineCDTime
};
std::span<const EnumEntry> EnumEntriesOf(AdRewardType);

enum class FullScreenAdReason : uint8_t {
    None,
    ReturnLobby,
    QuestComplete,
    EnterCity,
    Combat,
    LeaveCity,
    ShowTransmitPanel,
    LevelSelectPanel,
    NextLevel,
    PlayerDie,
    ShowMatchSettlePanel
};
std::span<const EnumEntry> EnumEntriesOf(FullScreenAdReason);

// What the player gets for a video that was watched to its end. Each room gives what is its own; several may give for
// one kind.
void RegisterReward(AdRewardType kind, void (*give)());

class AdManager : public SingletonComponent<AdManager> {
public:
    static constexpr int kCoolDown = 6;  // seconds between two videos for the same reward

    static void Describe(Fields& f);

    void Init();  // returns at once; ads begin when the configuration is read and the lobby is there
    void InitializeCallback(bool success, const std::string& message);

    // A video that the player chose to watch for a reward. Nothing shows while none is loaded.
    void ShowRewardedAd(AdRewardType reason);
    void ShowRewardedAdDelayed(float delay, AdRewardType reason);
    void RequestCoinReward();
    void ADHealth();

    // A video between two scenes. With `everyNth` only each so many-th request shows one.
    void ShowFullScreenAd(FullScreenAdReason reason, int everyNth = 0);
    void ShowFullScreenAdDelayed(FullScreenAdReason reason, float delay, int everyNth = 0);
    void FullScreenAdLoop(FullScreenAdReason reason, float period, int everyNth);
    void ShowBannerDelayed(float delay);

    void QueueRewardDispatch();  // from any thread
    void DispatchReward();
    void KeepReward() { m_bIsRewarded = false; }  // by who can't give it now

    int m_iFullScreenPostpone = 0;  // requests so far
    std::vector<Ref<Object>> m_pADSwitchGoList;
    ECharacterType m_eRewardHero = kNoCharacter;  // set it before asking for GetHero
    int m_iDoubleDailySign = 1;
    float m_fHealthLifeTime = 1;
    float m_fRewardedNoAdTime = -1;  // real time until which no ads come
    AdRewardType m_eRewardType = AdRewardType::None;

private:
    Routine WaitForLobby();
    Routine ShowRewardedAdAfter(float delay, AdRewardType reason);
    Routine ShowFullScreenAdAfter(FullScreenAdReason reason, float delay, int everyNth);
    Routine ShowFullScreenAds(FullScreenAdReason reason, float period, int everyNth);
    Routine ShowBannerAfter(float delay);
    void RequestAfterCoolDown(const std::string& key, AdRewardType reason);

    bool m_bRewardNoticeShown = false;
    bool m_bIsRewarded = false;
    float m_fShowFullScreenTimeMark = -30;
};

}  // namespace brakken
