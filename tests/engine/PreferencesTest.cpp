/*
 * Checks that stored preferences survive closing, damage to their file, a blocked path and a
 * killed process. Tests write through Preferences, close it, sometimes spoil the files by hand,
 * then open it again and compare, since only a fresh Open shows what reached the disk. Preferences
 * is one shared state for the whole program, so it has to be closed before its files are touched
 * and before the next test begins.
 */
#include "engine/platform/Preferences.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

namespace brakken {
namespace {

class PreferencesTest : public testing::Test {
protected:
    // The process id keeps test programs that run side by side out of each other's folder. Opening
    // is left to the tests, as some must first put something in the way.
    void SetUp() override {
        m_sFolder = testing::TempDir() + "preferences-" + std::to_string(getpid());
        std::filesystem::remove_all(m_sFolder);
    }
    void TearDown() override {
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }
    void Reopen() {
        Preferences::Close();
        Preferences::Open(m_sFolder);
    }
    std::string m_sFolder;
};

TEST_F(PreferencesTest, ValuesComeBackWithTheirKind) {
    Preferences::Open(m_sFolder);
    Preferences::SetInt("Coin", 12);
    Preferences::SetFloat("PlayedTime", 1.5f);
    Preferences::SetText("Name", "陌生人");
    Preferences::SetInt("Two", 2);
    Preferences::SetInt("Gone", 1);
    Preferences::Delete("Gone");
    for (int pass = 0; pass < 2; ++pass) {  // from memory, then from disk
        EXPECT_EQ(Preferences::GetInt("Coin"), 12);
        EXPECT_EQ(Preferences::GetFloat("PlayedTime"), 1.5f);
        EXPECT_EQ(Preferences::GetText("Name"), "陌生人");
        EXPECT_FALSE(Preferences::GetBool("Two", true)) << "only 1 is true";
        EXPECT_FALSE(Preferences::Has("Gone"));
        EXPECT_EQ(Preferences::GetText("Coin", "none"), "none") << "an int is no text";
        Reopen();
    }
    Preferences::SetText("Coin", "MTI=");  // a key may change its kind
    // The new value is set right after the clearing, in the same session, so the two must reach
    // the disk in that order or "After" would be lost.
    Preferences::DeleteAll();
    Preferences::SetInt("After", 1);
    Reopen();
    EXPECT_FALSE(Preferences::Has("Coin"));
    EXPECT_EQ(Preferences::GetInt("After"), 1);
}

TEST_F(PreferencesTest, ADamagedFileIsPutAside) {
    std::filesystem::create_directories(m_sFolder);
    // These bytes are no database at all, so the file is renamed and a new one takes its place,
    // which must then work as usual.
    std::ofstream(m_sFolder + "/preferences.db") << std::string(5000, 'x');
    Preferences::Open(m_sFolder);
    EXPECT_TRUE(Preferences::WasDamaged());
    EXPECT_TRUE(std::filesystem::exists(m_sFolder + "/preferences.db.damaged1"));
    Preferences::SetInt("Coin", 3);
    Reopen();
    EXPECT_FALSE(Preferences::WasDamaged());
    EXPECT_EQ(Preferences::GetInt("Coin"), 3);
}

TEST_F(PreferencesTest, ABadPageSpoilsOnlyWhatStoodThere) {
    constexpr size_t kPage = 4096;
    Preferences::Open(m_sFolder);
    for (const char key : {'a', 'b', 'c'}) Preferences::SetText(std::string(1, key), std::string(20 * kPage, key));
    Preferences::SetInt("Coin", 3);
    Preferences::Close();

    std::fstream file(m_sFolder + "/preferences.db", std::ios::in | std::ios::out | std::ios::binary);
    const std::string bytes((std::istreambuf_iterator<char>(file)), {});
    // Finds the first page with a long run of b and goes three further, well inside a value 20
    // pages long. A run found at byte 90112 is on page 22, so page 25 is wiped. Reading through
    // istreambuf_iterator sets no end flag on the stream, so the seekp that follows still works.
    const size_t bad = bytes.find(std::string(kPage / 2, 'b')) / kPage + 3;
    file.seekp(static_cast<std::streamoff>(bad * kPage)) << std::string(kPage, '\0');
    file.close();

    Preferences::Open(m_sFolder);
    EXPECT_TRUE(Preferences::WasDamaged());
    // The first pass reads what the repair saved, the second what it left on disk. The last Reopen
    // must find no damage any more.
    for (int pass = 0; pass < 2; ++pass) {
        EXPECT_EQ(Preferences::GetInt("Coin"), 3);
        EXPECT_EQ(Preferences::GetText("a").size(), 20 * kPage);
        EXPECT_FALSE(Preferences::Has("b"));
        EXPECT_EQ(Preferences::GetText("c").size(), 20 * kPage);
        Reopen();
    }
    EXPECT_FALSE(Preferences::WasDamaged());

    Preferences::Close();
    // The texts a and c alone need 40 pages, so a cut at 30 goes through the stored values.
    std::filesystem::resize_file(m_sFolder + "/preferences.db", 30 * kPage);
    Preferences::Open(m_sFolder);
    EXPECT_TRUE(Preferences::WasDamaged());
    EXPECT_EQ(Preferences::GetInt("Coin"), 3);
}

TEST_F(PreferencesTest, AFileThatCannotBeOpenedNowIsKept) {
    Preferences::Open(m_sFolder);
    Preferences::SetInt("Coin", 3);
    Preferences::Close();
    std::filesystem::create_directory(m_sFolder + "/preferences.db-wal");  // in the way of the log
    Preferences::Open(m_sFolder);
    EXPECT_TRUE(Preferences::Fails());
    EXPECT_EQ(Preferences::GetInt("Coin"), 3);  // to be seen, but not to be changed
    Preferences::SetInt("Coin", 4);
    Preferences::Close();
    // The directory is removed only after Close. The 4 was set while the file could not be
    // written, so the old 3 must still stand there.
    std::filesystem::remove(m_sFolder + "/preferences.db-wal");
    Preferences::Open(m_sFolder);
    EXPECT_EQ(Preferences::GetInt("Coin"), 3);
}

TEST_F(PreferencesTest, AGameThatBeganWithoutRoomIsSavedOnceThereIsSome) {
    std::filesystem::create_directories(m_sFolder + "/preferences.db");  // in the way of the file
    Preferences::Open(m_sFolder);
    Preferences::SetInt("Coin", 3);
    Preferences::Finish();
    EXPECT_TRUE(Preferences::Fails());
    std::filesystem::remove(m_sFolder + "/preferences.db");
    // Coin was set while nothing could be saved, so it has to be kept in memory and written along
    // with this later value.
    Preferences::SetInt("Exp", 4);
    Reopen();
    EXPECT_EQ(Preferences::GetInt("Coin"), 3);
    EXPECT_EQ(Preferences::GetInt("Exp"), 4);
}

// Killed at any moment, the file holds whole frames only, and every frame that was finished.
TEST_F(PreferencesTest, AKilledProgramLeavesWholeFrames) {
    for (int round = 0; round < 10; ++round) {
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        // Preferences is closed in the parent at this point, in every round, so the child alone
        // has the file open.
        const pid_t child = fork();
        if (child == 0) {
            Preferences::Open(m_sFolder);
            // Counting goes on from the last round, as the folder is kept between rounds. First is
            // set before the large text and Last after it, so a frame saved in part would show as
            // a difference between them.
            for (int i = Preferences::GetInt("First") + 1;; ++i) {
                Preferences::SetInt("First", i);
                Preferences::SetText("Save", std::string(200'000, static_cast<char>('a' + i % 26)));
                Preferences::SetInt("Last", i);
                Preferences::Finish();
                // The number is sent only after Finish, so whatever the parent reads must already
                // be on disk.
                if (write(pipe[1], &i, sizeof i) < 0) _exit(1);
            }
        }
        // The parent has to give up its own writing end, or the read that empties the pipe would
        // never see its end and would wait forever.
        close(pipe[1]);
        int finished = 0;
        for (int i = 0; i <= round; ++i)
            ASSERT_EQ(read(pipe[0], &finished, sizeof finished), static_cast<ssize_t>(sizeof finished));
        // Waits of 0 to 2.7 milliseconds let the kill fall at different points of a frame.
        usleep(static_cast<useconds_t>(round * 300));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(pipe[0], &finished, sizeof finished) > 0) continue;
        close(pipe[0]);
        Preferences::Open(m_sFolder);
        EXPECT_FALSE(Preferences::WasDamaged());
        const int last = Preferences::GetInt("Last");
        // last may be ahead of finished, as the child can die between Finish and write.
        EXPECT_GE(last, finished);
        EXPECT_EQ(Preferences::GetInt("First"), last);
        EXPECT_EQ(Preferences::GetText("Save")[0], 'a' + last % 26);
        Preferences::Close();
    }
}

}  // namespace
}  // namespace brakken
