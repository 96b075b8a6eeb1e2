/*
 * Checks how the player's profile survives a trip through the stored preferences. The tests write
 * through the setters or straight into Preferences, call Load, and look at what the profile then
 * holds. The fixture opens Preferences on a folder of its own, but the profile is a single shared
 * instance.
 */
#include "engine/platform/Preferences.h"
#include "engine/scene/World.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/tables/data/ItemList.h"

#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

namespace brakken {
namespace {

class ProfileTest : public testing::Test {
protected:
    void SetUp() override {
        // The process id keeps test processes that run at the same time out of one another's
        // folder.
        m_sFolder = testing::TempDir() + "profile-" + std::to_string(getpid());
        Preferences::Open(m_sFolder);
        m_pPersist = World::Create("PersistManager")->AddComponent<PersistManager>();
    }
    void TearDown() override {
        World::UnloadAll();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }
    std::string m_sFolder;
    PersistManager* m_pPersist = nullptr;
    PlayerProfile& m_Profile = PlayerProfile::Instance();
};

TEST_F(ProfileTest, ValuesAreStoredInTheFormOfTheSave) {
    m_Profile.SetCoin(1500);
    EXPECT_EQ(Preferences::GetInt("Coin"), 1500);
    m_pPersist->m_bByteFormatSaveData = true;  // the form changes with the first new game
    // The coin is still stored as a plain number here, so this load meets the old form with the
    // new flag set.
    m_Profile.Load();
    EXPECT_EQ(m_Profile.GetCoin(), 1500);

    m_Profile.SetCoin(1500);
    m_Profile.SetArmyExp(-3);
    EXPECT_EQ(Preferences::GetText("Coin"), "MTUwMA==");
    // Cleared past the setters, which would store the zeros too; Load has to bring both numbers
    // back.
    m_Profile.m_iCoin = m_Profile.m_iArmyExp = 0;
    m_Profile.Load();
    EXPECT_EQ(m_Profile.GetCoin(), 1500);
    EXPECT_EQ(m_Profile.m_iArmyExp, -3);

    m_Profile.SetCoin(-5);
    EXPECT_EQ(m_Profile.GetCoin(), 0);
    Preferences::SetText("Coin", "?");
    m_Profile.Load();
    EXPECT_EQ(m_Profile.GetCoin(), 0);
}

TEST_F(ProfileTest, UnlockedWeaponsSurviveAndDamagedOnesAreForgotten) {
    // 300 does not fit into one byte and -1 needs its sign, so the round trip tests width and
    // sign.
    const WeaponUnlocks weapons{{EItemType::Saber, {3, 1}}, {EItemType::Bow, {7, 0}}, {EItemType::Can, {300, -1}}};
    const std::vector<uint8_t> bytes = BinarySerializer::ToBytes(weapons);
    Preferences::SetText("ADWeapon", BinarySerializer::JoinBytes(bytes, '_'));
    m_Profile.Load();
    ASSERT_EQ(m_Profile.m_pADWeaponDict.size(), 3u);
    EXPECT_EQ(m_Profile.m_pADWeaponDict[EItemType::Can].m_iADUnlockCount, 300);
    EXPECT_EQ(m_Profile.m_pADWeaponDict[EItemType::Can].m_iADCurrentCount, -1);
    // Even an empty table takes some bytes, which is why the cut to zero bytes below can be
    // refused.
    EXPECT_FALSE(BinarySerializer::ToBytes(LevelUnlocks{}).empty());

    // Cut anywhere or changed anywhere: refused, or a table of the same size with another number in it.
    for (size_t i = 0; i < bytes.size(); ++i) {
        EXPECT_THROW(BinarySerializer::FromBytes(std::span(bytes).first(i)), std::runtime_error);
        std::vector<uint8_t> changed = bytes;
        // Flips the highest bit of one byte. A throw is allowed but not demanded, as long as no
        // more than three entries come out.
        changed[i] ^= 0x80;
        try {
            EXPECT_LE(BinarySerializer::FromBytes(changed).size(), 3u);
        } catch (const std::runtime_error&) {
        }
    }
    for (const char* text : {"1_2_300", "a", "1__2", "0_1_0"}) {
        Preferences::SetText("ADWeapon", text);
        // Load must not throw on such text, and it drops what it held: the three weapons from
        // above are gone after the first round.
        m_Profile.Load();
        EXPECT_TRUE(m_Profile.m_pADWeaponDict.empty()) << text;
    }
}

}  // namespace
}  // namespace brakken
