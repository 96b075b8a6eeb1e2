/*
 * Checks that a game written to Preferences is found again at the next start, and what is saved of
 * it when the stored text is old, damaged or cut off by a kill. A test typically changes the game
 * of one PersistManager, writes it, and looks at what the next one loads. Start() stands between
 * the two: it unloads the world and reopens the store, so only the folder on disk carries anything
 * over. A manager from an earlier Start() is gone after the next, and whatever is needed from it
 * must be copied before.
 */
#include "engine/platform/Preferences.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/SaveRecord.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

#include <filesystem>
#include <fstream>
#include <set>

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

namespace brakken {
namespace {

// The key of the current record. A text that could not be loaded is kept under the same name with
// "Damaged" added.
constexpr const char* kRecord = "SaveDataBrakken";

class SaveTest : public testing::Test {
protected:
    static void SetUpTestSuite() { FillCatalogs(); }
    void SetUp() override {
        m_sFolder = testing::TempDir() + "save-" + std::to_string(getpid());
        // Process numbers come round again, so a folder left by a run that was killed may be in
        // the way.
        std::filesystem::remove_all(m_sFolder);
        Preferences::Open(m_sFolder);
    }
    void TearDown() override {
        // The managers go before the store they write to, and the store before its folder.
        World::UnloadAll();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }
    // As at the start of the program, on what is stored now.
    PersistManager& Start() {
        World::UnloadAll();
        Preferences::Close();
        Preferences::Open(m_sFolder);
        PersistManager& persist = *World::Create("PersistManager")->AddComponent<PersistManager>();
        // Must be set before Init, which loads the record. An old installation has no such entry
        // and reads false, and its record stays plain JSON.
        persist.m_bByteFormatSaveData = Preferences::GetBool("ByteFormatSaveData");
        persist.Init();
        return persist;
    }
    std::string m_sFolder;
};

TEST_F(SaveTest, ANewGameIsComplete) {
    const PersistManager& game = Start();
    ASSERT_EQ(game.m_pCharacterPersistList.size(), 189u);
    // In a new game the place in the list equals the number. This ends as soon as somebody is
    // removed, so elsewhere people are looked up with FindCharacterPersist.
    for (int id = 0; id < 189; ++id) EXPECT_EQ(game.m_pCharacterPersistList[static_cast<size_t>(id)]->m_iId, id);
    const CharacterPersist& player = *game.FindPlayerPersist();
    EXPECT_EQ(player.m_eCharacterType, ECharacterType::LostPerson);
    EXPECT_EQ(player.FlLi.size(), 32u);
    EXPECT_EQ(player.m_pBackPackDataList[3].m_eItemType, EItemType::HuntingSpear);
    // The player's weapon lies in slot 3 but is not in his hand; a lord starts with his equipped.
    EXPECT_FALSE(player.m_pBackPackDataList[3].m_bEquip);
    EXPECT_EQ(player.m_pBackPackDataList[6].m_iCount, 10);

    const CharacterPersist& lastLord = *game.FindCharacterPersist(188);
    EXPECT_EQ(lastLord.m_eCharacterType, ECharacterType::GermanyKnight44);
    EXPECT_EQ(lastLord.Tm, Team::TeamF);
    EXPECT_TRUE(lastLord.m_pBackPackDataList[3].m_bEquip);
    EXPECT_GT(lastLord.FlLi.size(), 0u);
    EXPECT_GT(lastLord.Hl, 0);
    EXPECT_EQ(game.FindCharacterPersist(1)->Tm, Team::TeamB);

    EXPECT_EQ(game.m_pDepositoryPersistList.size(), 50u);
    EXPECT_EQ(game.m_pDepositoryPersistList[49].m_iIndex, 49);
    EXPECT_EQ(game.m_pHeroPersistList, std::vector{ECharacterType::LostPerson});
    EXPECT_EQ(game.m_pTownPersistDict.size(), 180u);
    EXPECT_EQ(game.m_pFormulaPersistList,
              (std::vector{EItemType::Workbench_Gray, EItemType::LogFloor1A1_Gray,
                           EItemType::AdvancedWoodWallDoor1A1_Gray, EItemType::LogWall1A3_Gray}));
    // Compared in the order in which the dictionary is walked, so that order is part of what is
    // expected.
    std::vector<int> wars;
    for (const auto& [team, country] : game.m_pCountryPersistDict) wars.push_back(country.m_iAtWarTeam);
    EXPECT_EQ(wars, (std::vector{128, 136, 132, 192, 192, 176, 254}));
}

TEST_F(SaveTest, AGameComesBackAsItWas) {
    PersistManager& first = Start();
    first.m_pDepositoryPersistList[7] = StackItem(7, EItemType::ForestShield_Green, 1, 5);
    first.m_pDepositoryPersistList[7].m_bEquip = true;
    // 0.1 has no exact binary form, so it comes back the same only if enough digits are written.
    // The scene name below does the same for quotes, a line break and letters outside ASCII.
    first.FindPlayerPersist()->HlRa = 0.1f;
    first.m_pQuestPersistDict[EQuestType::MainQuest0] = {3, 2.5f};
    first.m_sSceneName = "村庄 \"A\"\n";
    first.m_pBuildPersistDict[17].m_pDeployPersistList.emplace_back().StackItemList.push_back({EItemType::Wood, 4});
    first.WriteToPrefs();
    // Taken now, because Start() destroys the first manager. Comparing the whole text also covers
    // fields that no line here names.
    const std::string before = ToJson<PersistDataList>(first);

    const PersistManager& second = Start();
    EXPECT_EQ(ToJson<PersistDataList>(second), before);
    EXPECT_EQ(second.m_eLoadResult, PersistManager::ELoadResult::Good);
    const StackItem& shield = second.m_pDepositoryPersistList[7];
    EXPECT_EQ(shield.m_iIndex, 7);
    // An address means nothing in another run, so loading has to tie the item to its catalog
    // record again.
    EXPECT_EQ(shield.m_pItemInitial, &RecordOf(EItemType::ForestShield_Green));
    EXPECT_EQ(Preferences::GetText(kRecord).substr(0, 4), "eyJt") << "new games are stored as Base64";
}

TEST_F(SaveTest, OldInstallationsKeepPlainJson) {
    PersistDataList old;
    old.m_pCharacterPersistList.push_back(
        std::make_shared<CharacterPersist>(0, ECharacterType::LostPerson, Team::TeamA));
    // Must disappear on loading, both from the main list and from the town's list below, which is
    // why each ends with one person.
    old.m_pCharacterPersistList.push_back(std::make_shared<CharacterPersist>());  // an empty entry
    old.m_pTownPersistDict[17].CharacterPersistList = old.m_pCharacterPersistList;
    std::string text = WriteSaveRecord(old, false);
    const std::string_view newest = ",\"m_pTakeFieldHeroPersistList\":[]";  // which older versions did not write
    // If the field is renamed or is no longer empty, find gives npos and erase throws, so the test
    // cannot pass without having removed anything.
    text.erase(text.find(newest), newest.size());
    Preferences::SetText(kRecord, text);

    PersistManager& game = Start();
    EXPECT_EQ(game.m_pCharacterPersistList.size(), 1u);
    EXPECT_EQ(game.m_pTownPersistDict[17].CharacterPersistList.size(), 1u);
    game.WriteToPrefs();
    // A game loaded from plain JSON is also written back as such; saving does not convert it.
    EXPECT_EQ(Preferences::GetText(kRecord)[0], '{');
    EXPECT_FALSE(Preferences::GetBool("ByteFormatSaveData"));
}

// Whatever stands in the store, the game starts, with the last good state where there is one, and the text is kept.
TEST_F(SaveTest, DamagedRecordsAreNeitherFatalNorLost) {
    PersistManager& first = Start();
    first.m_sSceneName = "Plains_154";
    first.WriteToPrefs();
    const std::string good = Preferences::GetText(kRecord);
    const std::string json = *FromBase64(good);
    // Starts from the good JSON each time and changes the first match only, so each case has one
    // kind of damage.
    const auto changed = [&](std::string_view from, std::string_view to) {
        std::string text = json;
        return text.replace(text.find(from), from.size(), to);
    };
    // Gives the cases below a state that has been loaded well, to which they can come back.
    Start();  // a good load

    // The first three spoil the Base64 text, the others are read as they stand. An empty object is
    // valid JSON and still no game. 99999999999 does not fit a 32-bit number, and 500 is a key
    // with no value to go with it. The zeros show that the text is kept by its length and does not
    // end at the first of them; the million brackets would exhaust the stack of a parser that
    // calls itself for each level.
    const std::pair<const char*, std::string> damages[] = {
        {"cut in the middle", good.substr(0, good.size() / 2)},
        {"cut by one character", good.substr(0, good.size() - 1)},
        {"a strange character", std::string(good).replace(100, 1, "?")},
        {"cut JSON", json.substr(0, json.size() / 3)},
        {"another kind of JSON", "{\"m_pCharacterPersistList\":7}"},
        {"an empty object", "{}"},
        {"a number too large", changed("\"m_iId\":0", "\"m_iId\":99999999999")},
        {"a team that does not exist", changed("\"Tm\":1", "\"Tm\":77")},
        {"keys without values", changed("\"m_Keys\":[1,2", "\"m_Keys\":[1,2,500")},
        {"no text at all", std::string(1000, '\0')},
        {"nested without end", std::string(1'000'000, '[')},
    };
    for (const auto& [what, text] : damages) {
        SCOPED_TRACE(what);
        Preferences::SetText(kRecord, text);
        PersistManager& game = Start();
        EXPECT_EQ(game.m_eLoadResult, PersistManager::ELoadResult::Restored);
        EXPECT_EQ(game.m_sSceneName, "Plains_154");
        EXPECT_EQ(Preferences::GetText("SaveDataBrakkenDamaged"), text);
        // Writes the restored game and loads it once more, so the next case again starts from a
        // good record.
        game.WriteToPrefs();
        EXPECT_EQ(Start().m_eLoadResult, PersistManager::ELoadResult::Good);
    }

    // This removes the good copy too. With nothing to come back to, the result is Lost, and a new
    // game with all its people begins.
    Preferences::DeleteAll();
    Preferences::SetText(kRecord, "x");
    const PersistManager& game = Start();
    EXPECT_EQ(game.m_eLoadResult, PersistManager::ELoadResult::Lost);
    EXPECT_EQ(game.m_pCharacterPersistList.size(), 189u);
}

// The record and its last good copy fill almost all of the file: a bad page spoils one of them.
TEST_F(SaveTest, ABadPageOfTheFileLosesNoGame) {
    constexpr std::streamoff kPage = 4096;
    PersistManager& first = Start();
    first.m_sSceneName = "Plains_154";
    first.WriteToPrefs();
    Start();
    std::set<PersistManager::ELoadResult> results;
    for (const int page : {20, 60, 100, 140}) {
        SCOPED_TRACE(page);
        // The store must be closed before its file is changed from outside, or it could go on
        // working with what it holds in memory.
        World::UnloadAll();
        Preferences::Close();
        // Opened for reading and writing so that the file is not emptied, and closed at the end of
        // the statement, before Start() reads it. Page 20 begins at byte 81920.
        std::fstream(m_sFolder + "/preferences.db", std::ios::in | std::ios::out | std::ios::binary).seekp(page * kPage)
            << std::string(kPage, '\0');
        const PersistManager& game = Start();
        EXPECT_TRUE(Preferences::WasDamaged());
        EXPECT_EQ(game.m_sSceneName, "Plains_154");
        results.insert(game.m_eLoadResult);
    }
    // Both must occur: Good when the page hit something other than the record, Restored when it
    // hit the record itself. If the size of a save changes much, the page numbers may have to be
    // chosen anew.
    EXPECT_EQ(results, (std::set{PersistManager::ELoadResult::Good, PersistManager::ELoadResult::Restored}));
}

TEST_F(SaveTest, UnknownThingsLeaveTheRecord) {
    PersistManager& first = Start();
    first.m_pDepositoryPersistList[2].m_eItemType = static_cast<EItemType>(60'000);
    first.m_pDepositoryPersistList[3].m_iCount = 7;  // of nothing
    first.m_pCharacterPersistList[5]->m_eCharacterType = static_cast<ECharacterType>(5'000);
    first.FindPlayerPersist()->FlLi.push_back(static_cast<ECharacterType>(-4));
    first.WriteToPrefs();
    const PersistManager& second = Start();
    EXPECT_TRUE(second.m_pDepositoryPersistList[2].IsEmpty());
    EXPECT_EQ(second.m_pDepositoryPersistList[3].m_iCount, 0);
    // Person 5 is dropped whole, 189 - 1, while an unknown item only empties its slot, and an
    // unknown soldier leaves the army at its former 32.
    EXPECT_EQ(second.m_pCharacterPersistList.size(), 188u);
    EXPECT_EQ(second.FindPlayerPersist()->FlLi.size(), 32u);
}

// Killed at any moment in a hundred saves, the program finds the last finished one.
TEST_F(SaveTest, AKilledGameFindsItsLastSave) {
    // A finished save must exist before the first round, whose child may be killed before it has
    // written anything.
    Start().WriteToPrefs();
    for (int round = 0; round < 5; ++round) {
        // Closed before the fork, so that parent and child do not share one open store; the child
        // opens its own in Start().
        World::UnloadAll();
        Preferences::Close();
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        const pid_t child = fork();
        if (child == 0) {
            PersistManager& game = Start();
            for (int i = 1; i <= 100; ++i) {
                // The same number goes into two distant places of the record. A mixture of two
                // saves would show them different.
                game.FindPlayerPersist()->Lv = game.m_iConsoleLevel = i;
                game.WriteToPrefs();
                // The number is sent only after the save is finished, so the parent never hears of
                // one that is not yet stored.
                Preferences::Finish();
                if (write(pipe[1], &i, sizeof i) < 0) _exit(1);
            }
            // Leaves without the TearDown of the test, which would delete the folder the parent is
            // still using.
            _exit(0);
        }
        // While the parent held this end open, its reads would never see the end of the pipe after
        // the child's death.
        close(pipe[1]);
        int finished = 0;
        // Round 3, for instance, waits for save 21 and then 3900 microseconds more, so the kill
        // falls at a different moment in each round.
        while (finished < 7 * round && read(pipe[0], &finished, sizeof finished) > 0) {
        }
        usleep(static_cast<useconds_t>(round * 1300));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // Empties the pipe, so that finished holds the last number the child managed to send.
        while (read(pipe[0], &finished, sizeof finished) > 0) {
        }
        close(pipe[0]);

        Preferences::Open(m_sFolder);
        const PersistManager& game = Start();
        EXPECT_EQ(game.m_eLoadResult, PersistManager::ELoadResult::Good);
        // Not equal: the child may die after storing save 15 and before reporting it, when 14 is
        // the last number heard.
        EXPECT_GE(game.m_iConsoleLevel, finished);
        EXPECT_EQ(game.FindPlayerPersist()->Lv, game.m_iConsoleLevel);
    }
}

TEST_F(SaveTest, MatesAreCountedByTheirNumbers) {
    PersistManager& game = Start();
    EXPECT_TRUE(game.PlayerNotHaveMate());
    EXPECT_EQ(game.GeneratorMateId(), -1);
    for (const int id : {-1, -7, -30'000}) {
        const auto mate = std::make_shared<CharacterPersist>(id, ECharacterType::Hero0, Team::TeamA);
        mate->Hidden = id == -7;
        game.m_pCharacterPersistList.push_back(mate);
    }
    // The next number is one below the lowest mate, -7, hidden or not. The person at -30000 is not
    // taken for a mate, or the answer would be -30001. He is missing from MateCount as well: 1
    // without the hidden one, 2 with him.
    EXPECT_EQ(game.GeneratorMateId(), -8);
    EXPECT_EQ(game.MateCount(false), 1);
    EXPECT_EQ(game.MateCount(true), 2);
    EXPECT_EQ(game.GetMateAIAndPlayerCount(), 3);
    game.RemoveCharacterPersist(-7);
    EXPECT_EQ(game.FindCharacterPersist(-7), nullptr);
}

}  // namespace
}  // namespace brakken
