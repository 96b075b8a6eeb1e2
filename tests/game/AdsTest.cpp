/*
 * Runs an advertisement manager inside a small world of game managers and checks what its ads do
 * to coins, time scale and scene objects. Every test opens its own preferences folder and creates
 * the managers anew, while the player's profile and the ad bridge are singletons shared by all of
 * them. Time passes only through Run, so each wait marks a point in the life of an ad. A time
 * scale of 0 is taken as the sign that an ad is on the screen.
 */
#include "engine/platform/Preferences.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/ui/Interface.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/base/services/AdsBridge.h"
#include "game/base/services/RemoteConfig.h"
#include "game/base/services/Services.h"
#include "game/player/menus/Lobby.h"
#include "game/player/menus/Register.h"
#include "game/player/ui/Register.h"
#include "game/player/ui/UIManager.h"

#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

namespace brakken {
namespace {

class AdsTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Time::UseFixedFrames();
        SetAssetFolder("assets");
        RegisterInterfaceComponents();
        RegisterServiceComponents();
        RegisterUIComponents();
        RegisterMenuComponents();
    }
    void SetUp() override {
        m_sFolder = testing::TempDir() + "ads-" + std::to_string(getpid());
        Preferences::Open(m_sFolder);
        Preferences::SetText("DailySign14", "Signed");  // all gifts are taken
        World::Create("GameManager")->AddComponent<GameManager>();
        World::Create("PersistManager")->AddComponent<PersistManager>();
        World::Create("UIManager")->AddComponent<UIManager>();
        World::Create("Configuration")->AddComponent<ServerConfiguration>();
        m_pAds = World::Create("Ads")->AddComponent<AdManager>();
        m_pAds->Init();
    }
    void TearDown() override {
        // The bridge outlives the world, so its ads are dropped before the objects go; otherwise
        // the next test would start with an ad already loaded.
        AdSdkBridge::Instance().m_pFullScreenAd = nullptr;
        AdSdkBridge::Instance().m_pRewardedAd = nullptr;
        World::UnloadAll();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }
    static void Run(float seconds) {
        // Sixty frames make a second and a broken frame is cut off: 4.5 seconds are 270 frames.
        for (int i = 0; i < static_cast<int>(seconds * 60); ++i) World::RunFrame(0);
    }
    void EnterLobby() {
        World::Create("Lobby")->AddComponent<Lobby>();
        Run(2);
    }
    std::string m_sFolder;
    AdManager* m_pAds = nullptr;
    PlayerProfile& m_Profile = PlayerProfile::Instance();
};

TEST_F(AdsTest, AWatchedVideoRewardsOnce) {
    m_Profile.SetCoin(100);
    EnterLobby();
    m_pAds->RequestCoinReward();
    Run(2);
    EXPECT_EQ(Time::Scale(), 0) << "nobody is beaten behind a video";
    // By 6.5 seconds the 500 coins must be there; by 10.5 the video has closed, and closing must
    // not pay again.
    Run(4.5f);
    EXPECT_EQ(m_Profile.GetCoin(), 600);
    Run(4);
    EXPECT_EQ(Time::Scale(), 1) << "it closes by itself";
    EXPECT_EQ(m_Profile.GetCoin(), 600);
    Run(1);
    EXPECT_TRUE(AdSdkBridge::Instance().m_pRewardedAd) << "the next one is loaded";
}

TEST_F(AdsTest, ASkippedVideoRewardsNothing) {
    m_Profile.SetCoin(100);
    EnterLobby();
    m_pAds->ShowRewardedAd(AdRewardType::Coin);
    Run(1);
    World::FindAll<AdScreen>().front()->OnSkip();
    // Longer than a watched video needs to pay, so a reward that merely came late would be
    // noticed.
    Run(10);
    EXPECT_EQ(m_Profile.GetCoin(), 100);
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(AdsTest, FullScreenAdsKeepTheirDistance) {
    EnterLobby();
    Run(30);
    // Tells whether the ad opened at once. Nine seconds pass even when the request is refused,
    // which the later steps count on.
    const auto request = [&](int everyNth) {
        m_pAds->ShowFullScreenAd(FullScreenAdReason::Combat, everyNth);
        const bool shows = Time::Scale() == 0;
        Run(9);  // until it has closed
        return shows;
    };
    EXPECT_FALSE(request(3));  // the first
    EXPECT_FALSE(request(3));
    EXPECT_TRUE(request(3));
    EXPECT_FALSE(request(0)) << "too soon after the last";
    Run(60);
    EXPECT_FALSE(request(0)) << "after one has closed, the next request only loads";
    Run(60);
    // The ad-free time ends five seconds from now. The refused request below uses up nine, so the
    // one after it may show again.
    m_pAds->m_fRewardedNoAdTime = static_cast<float>(Time::RealSinceStart()) + 5;
    EXPECT_FALSE(request(0)) << "bought off";
    EXPECT_TRUE(request(0));
    EXPECT_EQ(m_pAds->m_iFullScreenPostpone, 7);
}

TEST_F(AdsTest, TheConfigurationHidesAdObjects) {
    ServerConfiguration& configuration = *ServerConfiguration::Instance();
    Object* early = World::Create("Early");
    early->AddComponent<ADSwitch>();
    Run(0.1f);
    configuration.LoadConfig("{\"m_bShowAD\":");  // damaged: as without
    EXPECT_TRUE(configuration.m_pConfig->m_bShowAD);
    EXPECT_TRUE(early->IsActive());
    // One object exists before the setting arrives and one comes after it; both have to end up
    // hidden.
    configuration.LoadConfig("{\"m_bShowAD\":false}");
    Object* late = World::Create("Late");
    late->AddComponent<ADSwitch>();
    Run(0.1f);
    EXPECT_FALSE(early->IsActive());
    EXPECT_FALSE(late->IsActive());
}

}  // namespace
}  // namespace brakken
