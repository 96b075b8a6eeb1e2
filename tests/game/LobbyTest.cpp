// The lobby, and battles that the player sets up there.
#include "engine/platform/Preferences.h"
#include "engine/render/Sky.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/kinds/places/SceneData.h"
#include "game/player/menus/LevelSelectPanel.h"
#include "game/player/menus/Lobby.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"
#include "tests/game/InterfaceScene.h"

#include <filesystem>

namespace brakken {
namespace {

// Runs the lobby against a folder of preferences made for this fixture and checks what it leaves
// in the managers. SetUp opens the folder before the interface starts, then adds the ad, scene and
// save managers with two saved characters. Enter puts a fresh lobby into the world and runs a
// frame, after which a test calls the lobby's handlers or works its panels through Part and
// Choose. Results are read from GameManager, Preferences, PlayerProfile, AdManager and StaticInfo.
// Some of that state is static and outlives the fixture, so the tests that change it put it back.
class LobbyTest : public InterfaceScene {
protected:
    static void SetUpTestSuite() {
        // The catalogs belong to a singleton, so another suite in the same process may have filled
        // them already.
        if (StaticInfo::Instance().m_pCharacterInitialData.size() == 0) FillCatalogs();
        InterfaceScene::SetUpTestSuite();
    }
    void SetUp() override {
        // The process id keeps test processes that run side by side out of each other's folder.
        m_sFolder = testing::TempDir() + "lobby-" + std::to_string(getpid());
        Preferences::Open(m_sFolder);
        InterfaceScene::SetUp();
        Object* managers = World::Create("Others");
        managers->AddComponent<AdManager>();
        managers->AddComponent<SceneDataManager>()->Init();
        m_pPersist = managers->AddComponent<PersistManager>();
        for (const int id : {0, 1}) {
            const auto saved = std::make_shared<CharacterPersist>();
            saved->m_iId = id;
            // Any place but the origin will do: a position that has been reset to zero can then be
            // told from one left alone.
            saved->Pos = {7, 8, 9};
            m_pPersist->m_pCharacterPersistList.push_back(saved);
        }
    }
    void TearDown() override {
        InterfaceScene::TearDown();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }
    // Replaces the lobby that is there, if any, and runs one frame so that the new one starts.
    // Without takesGift the daily panel is put away and the lobby panel switched on, as if the
    // player had dealt with the gift. With takesGift the panel stays as the lobby left it, open or
    // not.
    static Lobby& Enter(bool takesGift = false) {
        if (Lobby* old = Lobby::Instance()) World::RemoveNow(&old->GetObject());
        Lobby* lobby = World::Create("Lobby")->AddComponent<Lobby>();
        // Set before the first frame, so that the lobby has its container when it starts.
        lobby->m_pRootContainer = &lobby->GetObject();
        Frame();
        if (!takesGift) {
            UIManager::Instance()->HideSurface(PanelType::DailySignPanel);
            UIManager::Instance()->ActiveLobbyPanel(true);
        }
        return *lobby;
    }
    // Goes by the place in the list, which is the same as the id for the two records made in
    // SetUp.
    int SavedX(size_t index) const { return m_pPersist->m_pCharacterPersistList[index]->Pos.x; }
    static GameManager& Game() { return *GameManager::Instance; }

    // Both the panel and the path have to exist, because the results are dereferenced at once.
    static Object& Part(std::string_view panel, std::string_view path) {
        return World::Find(panel)->GetTransform().Find(path)->GetObject();
    }
    static Object& Part(std::string_view path) { return Part("LevelSelectPanel", path); }
    // Finds the option by its caption, so a test does not depend on the order of the catalog. A
    // missing caption fails the test but leaves just this function: the caller goes on with the
    // old value in the dropdown.
    static void Choose(std::string_view field, std::string_view option) {
        auto* dropdown = Part(field).GetComponent<Dropdown>();
        const auto& options = dropdown->Options();
        const auto found = std::ranges::find(options, option);
        ASSERT_NE(found, options.end()) << option;
        dropdown->SetValue(static_cast<int>(found - options.begin()));
    }

    std::string m_sFolder;
    // Today as the daily panel writes it. It is static so that a lambda without captures can read
    // it.
    static inline std::string s_sToday;
    PersistManager* m_pPersist = nullptr;
};

TEST_F(LobbyTest, BeginsWithACleanSheet) {
    // Three leftovers of an earlier battle, each different from what the lobby should set.
    Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
    Game().m_bCombat = true;
    Game().m_eLevelSelectPrimaryItemTypeTeamB = EItemType::Bow;
    Lobby& lobby = Enter();
    EXPECT_EQ(Game().m_eMatchConditionFinish, EMatchConditionFinish::Strategy);
    EXPECT_FALSE(Game().m_bCombat);
    EXPECT_EQ(Game().m_eLevelSelectPrimaryItemTypeTeamB, EItemType::None);

    EXPECT_EQ(SavedX(1), 0) << "old positions are repaired";
    // Both records get a place again. The second visit leaves them at 5, while the first had
    // turned 7 into 0.
    m_pPersist->m_pCharacterPersistList[0]->Pos = m_pPersist->m_pCharacterPersistList[1]->Pos = {5, 5, 5};
    Enter();
    EXPECT_EQ(SavedX(1), 5) << "once";
    lobby.BugFix();
    EXPECT_EQ(SavedX(0), 0);
    EXPECT_EQ(SavedX(1), 5) << "the player's only";
}

// The sky is made once and the lobby sets it on each visit. With nothing saved it gets day 1 and
// hour 10.
TEST_F(LobbyTest, TheSkyGoesOnFromTheSavedDay) {
    const Sky& sky = *World::Create("Sky")->AddComponent<Sky>();
    Enter();
    EXPECT_EQ(sky.m_iDay, 1);
    EXPECT_EQ(sky.Hour(), 10);
    Preferences::SetInt("DogDay", 200);
    Preferences::SetInt("DogHour", 23);
    Enter();
    EXPECT_EQ(sky.m_iDay, 200);
    EXPECT_EQ(sky.Hour(), 23);
    Preferences::SetInt("DogDay", -200);  // no such day
    Enter();
    EXPECT_EQ(sky.m_iDay, 1);
}

// Each of the entries DailySign1 to DailySign14 stands for one day's gift. An entry that holds
// today's date is a gift still to be taken, so the test moves through the days by rewriting
// entries instead of the clock.
TEST_F(LobbyTest, GivesOneGiftADay) {
    const auto player = m_pPersist->m_pCharacterPersistList[0];
    // A single empty slot: the first gift fills it, which matters for the axes further down.
    player->m_pBackPackDataList.emplace_back(0);
    const auto sign = [&] {
        m_pUI->GetActiveUIBase<UIBase>(PanelType::DailySignPanel)->OnClose();
        Frame(30);
    };
    // As if so many days had gone by.
    const auto wait = [](int days) {
        // Entries before the chosen day stay as they are. wait(1) puts today into DailySign2 and
        // "later" into 3 to 14; wait(3) then puts today into DailySign4, and DailySign3 keeps its
        // "later" as a day that was missed.
        for (int day = days; day < 14; ++day) {
            Preferences::SetText("DailySign" + std::to_string(day + 1), day == days ? s_sToday : "later");
        }
    };
    PlayerProfile::Instance().SetCoin(100);

    Enter(true);
    // Read from what the lobby wrote, so the test need not know the format of the date, and read
    // before the gift is taken, while the entry still holds it.
    s_sToday = Preferences::GetText("DailySign1");
    ASSERT_TRUE(m_pUI->UIBaseIsActive(PanelType::DailySignPanel));
    sign();
    EXPECT_EQ(player->m_pBackPackDataList[0].m_eItemType, EItemType::ProtectiveDagger);
    BeginScene();
    Enter(true);
    EXPECT_FALSE(m_pUI->UIBaseIsActive(PanelType::DailySignPanel)) << "once a day";

    wait(1);
    BeginScene();
    Enter(true);
    AdManager::Instance()->m_iDoubleDailySign = 2;
    sign();
    // The 100 coins from above and 10000 from the gift. One of the two doublings is spent on it.
    EXPECT_EQ(PlayerProfile::Instance().m_iCoin, 10100);
    EXPECT_EQ(AdManager::Instance()->m_iDoubleDailySign, 1);

    wait(3);  // the third day was missed
    BeginScene();
    AdManager::Instance()->m_iDoubleDailySign = 2;
    // The counter is also the number of free slots. With 0 and then 1 free the doubled gift does
    // not fit and the entry keeps its date; after each try one more slot is added. The visit after
    // the loop finds slots 1 and 2 empty, and each axe takes one of them.
    for (int free = 0; free < 2; ++free) {
        Enter(true);
        sign();
        EXPECT_EQ(Preferences::GetText("DailySign4"), s_sToday) << "no room for two axes: they wait";
        player->m_pBackPackDataList.emplace_back(free + 1);
        BeginScene();
    }
    Enter(true);
    sign();
    for (const size_t slot : {1, 2}) {
        EXPECT_EQ(player->m_pBackPackDataList[slot].m_eItemType, EItemType::VikingAxe);
        EXPECT_EQ(player->m_pBackPackDataList[slot].m_iCount, 1);
    }
    EXPECT_TRUE(m_pPersist->m_pHeroPersistList.empty());
}

TEST_F(LobbyTest, AGiftTakesThePlaceOfWhatIsWorn) {
    const auto player = m_pPersist->m_pCharacterPersistList[0];
    player->m_eCharacterType = ECharacterType::LostPerson;
    player->SmSP = player->MaSP = player->ItSP = player->GgSP = player->FtSP = 50;
    StackList& backpack = player->m_pBackPackDataList;
    // The old helmet is worn in slot 0 and slot 1 is free, so the gift has room and the two
    // compete for the same head.
    backpack.emplace_back(0, EItemType::InfantryHelmet_Gray, 1, 0).m_bEquip = true;
    backpack.emplace_back(1);
    Enter(true);
    // Makes today the tenth day while the panel is already open. The date has to be copied before
    // the first entry is overwritten. The gift follows these entries because they are read when
    // the panel closes.
    Preferences::SetText("DailySign10", Preferences::GetText("DailySign1"));
    Preferences::SetText("DailySign1", "Signed");
    m_pUI->GetActiveUIBase<UIBase>(PanelType::DailySignPanel)->OnClose();
    EXPECT_EQ(backpack[1].m_eItemType, EItemType::InfantryHelmet_Blue);
    EXPECT_TRUE(backpack[1].m_bEquip);
    EXPECT_FALSE(backpack[0].m_bEquip) << "nobody wears two helmets";
}

// Until the player has three heroes every turn wins one; then comes a long pause.
TEST_F(LobbyTest, SlotMachineWinsAHeroForBeginners) {
    Enter().OnShowSlotMachinePanel();
    Frame();
    auto* button = Part("SlotMachinePanel", "MachineBody/SpinButton").GetComponent<Button>();
    button->Click();
    // The button is locked while the machine turns. The limit of 600 frames lets a turn that does
    // not end fail below instead of hanging the run.
    for (int i = 0; i < 600 && !button->IsInteractable(); ++i) Frame();
    EXPECT_EQ(m_pPersist->m_pHeroPersistList.size(), 1u);
    EXPECT_GT(FrameTime::m_fSlotMachineCDTime, FrameTime::m_fPlayedTime + 28000);
    // During the pause a click starts no turn, so the button stays usable and a dialog opens.
    button->Click();
    EXPECT_TRUE(button->IsInteractable()) << "it asks whether to watch an ad";
    EXPECT_TRUE(m_pUI->DialogIsActive());
    // The time is static; left as it is, the pause would reach into later tests.
    FrameTime::m_fSlotMachineCDTime = 0;
}

// The handler takes the mode from the name of the object, here "Flag". It has to bear a null
// object and a toggle that is off, and neither may change the Strategy that the lobby set on
// entering.
TEST_F(LobbyTest, ToggleChoosesTheModeItIsNamedAfter) {
    Lobby& lobby = Enter();
    Object* toggle = World::Create("Flag");
    lobby.OnMatchConditionFinishChange(nullptr);
    toggle->AddComponent<Toggle>();
    lobby.OnMatchConditionFinishChange(toggle);
    EXPECT_EQ(Game().m_eMatchConditionFinish, EMatchConditionFinish::Strategy) << "it is off";
    toggle->GetComponent<Toggle>()->SetOn(true);
    lobby.OnMatchConditionFinishChange(toggle);
    EXPECT_EQ(Game().m_eMatchConditionFinish, EMatchConditionFinish::Flag);
}

TEST_F(LobbyTest, LevelSelectionHandsOverWhatIsChosen) {
    World::SetBuildList({"Loading", "Lobby", "World"});
    Enter().ShowLevelSelectPanel();
    Frame(2);
    Part("TeamA/Count").GetComponent<InputField>()->SetText("80");
    // Text that is no number hands over -1, the same value as when no size has been chosen.
    Part("TeamB/Count").GetComponent<InputField>()->SetText("many");
    Choose("TeamA/Fields/CharacterType", "资深英格兰长弓兵");
    Choose("TeamA/Fields/PrimaryItem", "长弓");
    Choose("TeamB/Fields/HeadItem", "步兵头盔");
    // The marks fill up to the chosen difficulty: choosing 1 also fills 0 and leaves 2 empty.
    Part("Level/Body/Difficulty/Difficulty_1").GetComponent<Toggle>()->SetOn(true);
    EXPECT_EQ(StaticInfo::PlayerHPAdjustment, 4);
    EXPECT_TRUE(Part("Level/Body/Difficulty/Difficulty_0/Filled").IsActive());
    EXPECT_FALSE(Part("Level/Body/Difficulty/Difficulty_2/Filled").IsActive());

    // Closing the panel is what hands the choices to the game manager, so they are checked after
    // it.
    m_pUI->GetUIBase<LevelSelectPanel>(PanelType::LevelSelectPanel)->DisablePanel();
    EXPECT_EQ(Game().m_eMatchConditionFinish, EMatchConditionFinish::KillAll);
    EXPECT_EQ(Game().m_iLevelSelectTeamACount, 80);
    EXPECT_EQ(Game().m_iLevelSelectTeamBCount, -1);
    EXPECT_EQ(Game().m_eLevelSelectTeamACharacterType, ECharacterType::EnglandArcher_Green);
    EXPECT_EQ(Game().m_eLevelSelectTeamBCharacterType, ECharacterType::None);
    EXPECT_EQ(RecordOf(Game().m_eLevelSelectPrimaryItemTypeTeamA).m_sName, "长弓");
    EXPECT_EQ(RecordOf(Game().m_eLevelSelectHeadItemTypeTeamB).m_sName, "步兵头盔");
    // No place was chosen above, so this is the one the panel takes by itself.
    EXPECT_EQ(Game().m_sSceneNameForShow, "Plains_154");
    // Both adjustments are static and would change the health in later tests.
    StaticInfo::PlayerHPAdjustment = StaticInfo::RivalHPAdjustment = 1;

    // Another visit finds the choices, until they are reset.
    TearDown();
    // The old folder of preferences has been removed by now, so the choices do not come from
    // there. gtest calls TearDown once more at the end, which matches this second SetUp.
    SetUp();
    Enter().ShowLevelSelectPanel();
    Frame(2);
    EXPECT_EQ(Part("TeamA/Fields/CharacterType").GetComponent<Dropdown>()->Caption(), "资深英格兰长弓兵");
    m_pUI->GetUIBase<LevelSelectPanel>(PanelType::LevelSelectPanel)->OnResetValue();
    EXPECT_EQ(Part("TeamA/Fields/CharacterType").GetComponent<Dropdown>()->Caption(), "默认");
    EXPECT_EQ(Part("TeamB/Fields/HeadItem").GetComponent<Dropdown>()->Caption(), "默认");
    // Closing hands over again, now with everything at its default, and so overwrites the helmet
    // from the first visit.
    m_pUI->GetUIBase<LevelSelectPanel>(PanelType::LevelSelectPanel)->DisablePanel();
    EXPECT_EQ(Game().m_eLevelSelectHeadItemTypeTeamB, EItemType::None) << "nobody wears the helmet of the last battle";
    StaticInfo::PlayerHPAdjustment = StaticInfo::RivalHPAdjustment = 1;
}

}  // namespace
}  // namespace brakken
