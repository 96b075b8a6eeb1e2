/*
 * Works the settings panel like a player and checks what reaches Preferences and the static
 * settings. Each test begins with the panel open over a preferences folder named after the
 * process, which is deleted afterwards. The field and the slider are read back after Close,
 * because the panel takes their values over when it closes. Deleting the saved game goes through
 * two dialogs instead, with frames run between the answers.
 */
#include "engine/platform/Preferences.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "game/base/services/Settings.h"
#include "game/player/ui/SettingPanel.h"
#include "game/tables/data/StaticInfo.h"
#include "tests/game/InterfaceScene.h"

#include <filesystem>

#include <unistd.h>

namespace brakken {
namespace {

class SettingPanelTest : public InterfaceScene {
protected:
    void SetUp() override {
        m_sFolder = testing::TempDir() + "panel-" + std::to_string(getpid());
        // Preferences open before the scene is set up and close after it is torn down, so whatever
        // the scene reads or stores in between uses the temporary folder.
        Preferences::Open(m_sFolder);
        InterfaceScene::SetUp();
        m_pUI->ShowSurface(PanelType::SettingPanel);
        Frame();
    }
    void TearDown() override {
        InterfaceScene::TearDown();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }
    void Close() {
        m_pUI->CloseActiveUIBase(PanelType::SettingPanel);
        Frame(20);
    }
    std::string m_sFolder;
};

TEST_F(SettingPanelTest, TheFieldCountsBothSides) {
    InputField* field = World::Find("Field")->GetComponent<InputField>();
    struct Case {
        const char* m_sTyped;
        int m_iEachSide;
        const char* m_sShownNext;
    };
    // The field shows both sides together and half is stored: 101 / 2 gives 50, shown as 100 next
    // time. Each side is held between 50 and 1000, so 40 becomes 50. Text that is no number keeps
    // the last value, so "many" has to follow the 1000.
    for (const Case& c : {Case{"300", 150, "300"},
                          {"101", 50, "100"},
                          {"40", 50, "100"},
                          {"99999", 1000, "2000"},
                          {"many", 1000, "2000"}}) {
        field->SetText(c.m_sTyped);
        Close();
        EXPECT_EQ(Preferences::GetInt("MaxPlayerCount"), c.m_iEachSide) << c.m_sTyped;
        EXPECT_EQ(StaticInfo::MaxPlayerCount, c.m_iEachSide) << c.m_sTyped;
        m_pUI->ShowSurface(PanelType::SettingPanel);
        EXPECT_EQ(field->GetText(), c.m_sShownNext) << c.m_sTyped;
    }
}

TEST_F(SettingPanelTest, SlidersCountOnceItCloses) {
    Object* quality = World::Find("Quality");
    quality->GetInChildren<Slider>()->SetValue(2);
    EXPECT_EQ(GameSettings::m_iQualityLevel, 0);
    Close();
    EXPECT_EQ(GameSettings::m_iQualityLevel, 2);
    EXPECT_EQ(Preferences::GetInt("QualityLevel"), 2);
    // The level is static and would otherwise carry over into later tests.
    GameSettings::m_iQualityLevel = 0;
}

TEST_F(SettingPanelTest, NothingIsDeletedWithoutTwoAnswers) {
    Preferences::SetInt("Coin", 5);
    SettingPanel* panel = m_pUI->GetUIBase<SettingPanel>(PanelType::SettingPanel);
    panel->OnDeleteArchive();
    Frame(30);
    Tap("Yes");
    EXPECT_EQ(Preferences::GetInt("Coin"), 5);
    Frame(30);
    Tap("No");
    Frame(20);
    EXPECT_FALSE(m_pUI->DialogIsActive());
    EXPECT_EQ(Preferences::GetInt("Coin"), 5);

    panel->OnDeleteArchive();
    Frame(30);
    Tap("Yes");
    // No frame runs between these taps, so the second must not count as the second answer.
    Tap("Yes");
    EXPECT_TRUE(Preferences::Has("Coin")) << "a thumb that tapped twice has not read the second question";
    Frame(30);
    Tap("Yes");
    EXPECT_FALSE(Preferences::Has("Coin"));
}

}  // namespace
}  // namespace brakken
