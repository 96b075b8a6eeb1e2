/*
 * Loads the settings and the places of the HUD buttons twice from a temporary preferences folder,
 * first with nothing stored to see the defaults, then with a few values written.
 */
#include "engine/platform/Preferences.h"
#include "game/base/services/Settings.h"
#include "game/player/ui/HudPlaces.h"
#include "game/tables/data/StaticInfo.h"

#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

namespace brakken {
namespace {

TEST(GameSettingsTest, ReadsWhatThePlayerChose) {
    const std::string folder = testing::TempDir() + "settings-" + std::to_string(getpid());
    Preferences::Open(folder);
    const auto load = [] {
        GameSettings::Instance().LoadSettings();
        HudPlaces::Instance().Load();
    };
    // The reference is taken once and shows the result of both loads.
    const auto& places = HudPlaces::Instance().m_pInputButtonDataDict;
    load();
    EXPECT_EQ(GameSettings::m_fSensitivity, 40);
    EXPECT_EQ(GameSettings::m_iQualityLevel, 0);
    EXPECT_EQ(StaticInfo::MaxPlayerCount, 50);
    EXPECT_FALSE(places.at(HudButtonId::AA).m_vCustomPos);

    Preferences::SetInt("MaxPlayerCount", 51);
    Preferences::SetFloat("CIButtonAAX", 12);
    Preferences::SetFloat("CIFixedJoystickX", -3);
    Preferences::SetFloat("CIFixedJoystickS", 1.5f);
    load();
    EXPECT_EQ(StaticInfo::MaxPlayerCount, 51);
    // Only the X of this button was stored, so the missing Y counts as 0. Before anything was
    // stored there was no custom position at all, which differs from one at (0, 0).
    EXPECT_EQ(places.at(HudButtonId::AA).m_vCustomPos, Vec2(12, 0));
    EXPECT_EQ(places.at(HudButtonId::FixedJoystick).m_fCustomScale, 1.5f);
    Preferences::Close();
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace brakken
