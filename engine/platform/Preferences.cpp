/*
 * A store of keys and values that is read from memory and saved to an SQLite file by a thread of
 * its own. Set and Delete change the values at once and note a Change; HandOver queues the changes
 * gathered so far as one bunch, and the writing thread saves each bunch in one transaction. The
 * values and the gathered changes have no lock, so they belong to a single thread, the one that
 * also opens and closes the store. Changes that couldn't be written stay in memory and go with the
 * next bunch.
 */
#include "engine/platform/Preferences.h"

#include "engine/platform/Log.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <iterator>
#include <memory>
#include <mutex>
#include <ranges>
#include <stdexcept>
#include <thread>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <variant>
#include <vector>

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

namespace brakken {

namespace {

// Made by whoever reads it first: mostly the writing thread, while the game goes on.
class LazyText {
public:
    // The function may run on the writing thread, and later than the call that gave it, so it must
    // own or share what it reads.
    explicit LazyText(std::function<std::string()> make) : m_pMake(std::move(make)) {}
    explicit LazyText(std::string text) : m_sText(std::move(text)) {}
    const std::string& Get() const {
        // A second reader waits until the first has made the text. The function is dropped after
        // use, and with it what it holds.
        std::call_once(m_Made, [this] {
            if (m_pMake) m_sText = std::exchange(m_pMake, nullptr)();
        });
        return m_sText;
    }

private:
    // Mutable, as the text is shared as const and yet filled at the first reading.
    mutable std::once_flag m_Made;
    mutable std::function<std::string()> m_pMake;
    mutable std::string m_sText;
};

// Texts are shared with the writing thread: a save of half a megabyte is not copied.
using Text = std::shared_ptr<const LazyText>;
using Entry = std::variant<std::monostate, int, float, Text>;  // monostate deletes

struct Change {
    std::string m_sKey;  // empty with a deletion: everything
    Entry m_Value;
    Entry m_Before{};  // a long text is given back on the writing thread too
};

struct TextHash {
    using is_transparent = void;
    // Together with equal_to<> this lets a string_view be looked up without making a string of it.
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

using Values = std::unordered_map<std::string, Entry, TextHash, std::equal_to<>>;

// The queue, m_bStopping and m_bWriting are shared with the writing thread under m_Lock, and
// m_bFails is atomic. The file belongs to that thread from the end of Open until Close has joined
// it.
class Store {
public:
    std::string m_sFolder;
    bool m_bWasDamaged = false;
    std::atomic<bool> m_bFails = false;
    Values m_pValues;
    std::vector<Change> m_pChanges;  // of this frame

    // Takes the folder's lock, reads the file and starts the writing thread. A damaged file is
    // replaced by a new one with what could be saved of it. If nothing can be written, the game
    // still starts with the values that can be read.
    void Open(const std::string& folder) {
        m_sFolder = folder;
        std::error_code error;
        std::filesystem::create_directories(folder, error);
        Lock(folder + "/lock");
        const std::string path = Path();
        int result = OpenFile(path, m_pValues);
        // These results speak of the content. Others, such as a busy file or a full disk, must not
        // lead to a replacement.
        if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR) {
            Salvage(path);
            // Written whole before it takes the place of the damaged one: who ends the game now loses nothing.
            const std::string fresh = path + ".new";
            // Leftovers of an earlier try, whose journal would otherwise be applied to the new
            // file.
            for (const char* part : {"", "-wal", "-journal"}) std::filesystem::remove(fresh + part, error);
            std::vector<Change> saved;
            // Copied because OpenFile below clears m_pValues. Texts are shared, so only their
            // pointers are copied.
            for (const auto& [key, value] : m_pValues) saved.push_back({key, value});
            const bool isKept = OpenFile(fresh, m_pValues) == SQLITE_OK && Write(saved);
            // Closing brings the write-ahead log into the main file, so that renaming this one
            // file moves everything.
            CloseFile();
            if (isKept) {
                PutAside(path);
                // The rename replaces the old file in one step; at no moment is there none under
                // this name.
                std::filesystem::rename(fresh, path, error);
            }
            m_bWasDamaged = true;
            // Opened again under its final name, which also fills m_pValues anew. SQLITE_FULL
            // stands here for whatever kept the copy from being written.
            result = isKept ? OpenFile(path, m_pValues) : SQLITE_FULL;
        }
        m_bFails = result != SQLITE_OK;
        if (m_bFails) {  // a full disk, say: what is in the file is shown, and stays there for another day
            OnlyRead(path);
            Log::Error("Nothing can be saved in " + folder + ": " + sqlite3_errstr(result));
        }
        m_bStopping = false;
        m_Thread = std::thread([this] { Run(); });
    }

    // The order counts: the last changes are queued before the stop, the thread has ended before
    // the file is closed, and the folder's lock goes last, so that another game can't open a file
    // still in use. Does nothing if the store isn't open.
    void Close() {
        if (!m_Thread.joinable()) return;
        HandOver();
        {
            const std::lock_guard lock(m_Lock);
            m_bStopping = true;
        }
        m_Changed.notify_all();
        m_Thread.join();
        CloseFile();
        m_pValues.clear();
        m_bWasDamaged = m_bFails = false;
        // Closing the descriptor gives up the lock.
        if (m_iLock >= 0) close(m_iLock);
        m_iLock = -1;
    }

    // What is handed over together is saved together or not at all, so values that depend on each
    // other should be set before the same call.
    void HandOver() {
        if (m_pChanges.empty()) return;
        {
            const std::lock_guard lock(m_Lock);
            m_pQueue.push_back(std::move(m_pChanges));
        }
        // A moved-from vector has no promised content; this makes it empty for sure.
        m_pChanges.clear();
        m_Changed.notify_all();
    }

    void Finish() {
        HandOver();
        std::unique_lock lock(m_Lock);
        // Both are asked, since a bunch leaves the queue before it is written. The wait ends after
        // a failed attempt too: m_bFails tells which it was.
        m_Changed.wait(lock, [this] { return m_pQueue.empty() && !m_bWriting; });
    }

private:
    std::string Path() const { return m_sFolder + "/preferences.db"; }

    bool Run(const char* sql) { return sqlite3_exec(m_pFile, sql, nullptr, nullptr, nullptr) == SQLITE_OK; }

    // Two games that write the same file would mix their values: goods of one, coins of the other.
    void Lock(const std::string& path) {
        m_iLock = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
        // Only EWOULDBLOCK means that another holds the lock. If the lock can't be made or isn't
        // supported, the game goes on without it.
        if (m_iLock < 0 || flock(m_iLock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
        close(std::exchange(m_iLock, -1));
        throw std::runtime_error("The game is already running with the saves in " + m_sFolder);
    }

    void OnlyRead(const std::string& path) {
        // An immutable file is read without locks, journal or shared memory, so nothing has to be
        // written beside it.
        const bool opens = sqlite3_open_v2(("file:" + path + "?immutable=1").c_str(), &m_pFile,
                                           SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr) == SQLITE_OK;
        if (!opens || !ReadAll(m_pValues)) m_pValues.clear();
        // With m_pFile null, the writing thread tries to open the file again at the next change.
        CloseFile();
    }

    // A bad page spoils few values: the others are found from both ends.
    void Salvage(const std::string& path) {
        m_pValues.clear();
        if (sqlite3_open(path.c_str(), &m_pFile) == SQLITE_OK) {
            Run("PRAGMA writable_schema=ON");  // else a file that was cut short isn't read at all
            // The first pass stops at the bad page, the second comes from the other end. With keys
            // a to z and m unreadable, they give a to l and z down to n. Their results don't
            // matter, as whatever was found stays in the map.
            ReadAll(m_pValues);
            ReadAll(m_pValues, "DESC");
        }
        CloseFile();
    }

    // Leaves m_pFile open on success and null on failure. The values are replaced either way.
    int OpenFile(const std::string& path, Values& values) {
        constexpr int kPatience = 2000;  // milliseconds, while another program closes the file
        values.clear();
        // The first step that fails ends the chain. Exclusive locking has to come before WAL, or
        // SQLite would set up the shared memory file after all. FULL syncs the log at each commit,
        // so a saved bunch outlasts a loss of power.
        const bool good = sqlite3_open(path.c_str(), &m_pFile) == SQLITE_OK &&
                          sqlite3_busy_timeout(m_pFile, kPatience) == SQLITE_OK &&
                          Run("PRAGMA locking_mode=EXCLUSIVE") &&  // needs no room for a file that games share
                          Run("PRAGMA journal_mode=WAL") && Run("PRAGMA synchronous=FULL") &&
                          Run("CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID") &&
                          ReadAll(values);
        // Read before the file is closed, since the code belongs to the connection.
        const int result = good ? SQLITE_OK : sqlite3_errcode(m_pFile);
        if (!good) CloseFile();
        return result;
    }

    // A game that began on a full disk is written whole once there is room. What stands in a file is left alone: the
    // game goes on from something else.
    bool IsOpen() {
        Values found;
        // A file with values is closed again, so this answers false and the changes stay unsaved.
        // An empty or new file stays open and takes them.
        if (!m_pFile && OpenFile(Path(), found) == SQLITE_OK && !found.empty()) CloseFile();
        return m_pFile;
    }

    void CloseFile() {
        // Closing null does nothing, so this can be called in any state.
        sqlite3_close(m_pFile);
        m_pFile = nullptr;
    }

    // True only if the last row was reached. Rows read before an error stay in the map, which
    // Salvage relies on.
    bool ReadAll(Values& values, const char* order = "ASC") {
        const std::string sql = std::string("SELECT key, value FROM preferences ORDER BY key ") + order;
        sqlite3_stmt* row = nullptr;
        if (sqlite3_prepare_v2(m_pFile, sql.c_str(), -1, &row, nullptr) != SQLITE_OK) return false;
        const auto text = [row](int column) {
            // The text is asked for before its length, as SQLite may convert the value first. The
            // length keeps zero bytes within a text.
            const auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
            return std::string(bytes ? bytes : "", static_cast<size_t>(sqlite3_column_bytes(row, column)));
        };
        int result;
        while ((result = sqlite3_step(row)) == SQLITE_ROW) {
            Entry& value = values[text(0)];
            switch (sqlite3_column_type(row, 1)) {
                case SQLITE_INTEGER:
                    value = sqlite3_column_int(row, 1);
                    break;
                case SQLITE_FLOAT:
                    value = static_cast<float>(sqlite3_column_double(row, 1));
                    break;
                default:
                    value = std::make_shared<const LazyText>(text(1));
                    break;
            }
        }
        sqlite3_finalize(row);
        return result == SQLITE_DONE;
    }

    // Takes the first free number, so files put aside earlier are kept.
    static void PutAside(const std::string& path) {
        std::error_code error;
        std::string aside;
        for (int i = 1; aside.empty() || std::filesystem::exists(aside); ++i)
            aside = path + ".damaged" + std::to_string(i);
        // The log goes along under the matching name: it may hold the latest values of the old
        // file, and must not be applied to the new one.
        std::filesystem::rename(path + "-wal", aside + "-wal", error);
        // A second name instead of a move: the file stays in its place until the rename in Open
        // replaces it.
        std::filesystem::create_hard_link(path, aside, error);
        if (error) std::filesystem::copy_file(path, aside, error);  // on cards that know no links
        std::filesystem::remove(path + "-shm", error);
        Log::Error("The saved game could not be read and was put aside as " + aside);
    }

    // The writing thread: takes one bunch at a time, writes it without the lock and keeps what
    // failed for the next round.
    void Run() {
        std::unique_lock lock(m_Lock);
        std::vector<Change> unsaved;
        while (true) {
            m_Changed.wait(lock, [this] { return m_bStopping || !m_pQueue.empty(); });
            // Awake with an empty queue means that the store is closing.
            const bool isEnd = m_pQueue.empty();
            if (isEnd && unsaved.empty()) return;
            // What could not be written goes with the next change, or is tried once more at the end: the file never
            // holds one without the other.
            std::vector<Change> changes = std::exchange(unsaved, {});
            if (!isEnd) {
                std::ranges::move(m_pQueue.front(), std::back_inserter(changes));
                m_pQueue.pop_front();
            }
            // Set before the lock is released, so that Finish never sees an empty queue without it
            // while a bunch is being written.
            m_bWriting = true;
            lock.unlock();
            // Set anew with each attempt, so a later success clears the failure.
            m_bFails = !IsOpen() || !Write(changes);
            if (m_bFails) {
                if (m_pFile) {
                    // Before the rollback, which would replace the message.
                    Log::Error(std::string("Saving failed: ") + sqlite3_errmsg(m_pFile));
                    Run("ROLLBACK");
                }
                unsaved = Newest(std::move(changes));
            }
            lock.lock();
            m_bWriting = false;
            m_Changed.notify_all();
            // At the end there is one attempt only; a full disk doesn't keep the game from
            // closing.
            if (isEnd) return;
        }
    }

    // The last change of each key, in their order: a disk that stays full costs no memory.
    static std::vector<Change> Newest(std::vector<Change> changes) {
        // Goes from the back and keeps the first it meets of each key: a=1, b=2, a=3 becomes b=2,
        // a=3. A deletion of everything is kept as well but ends the walk, as nothing before it
        // matters.
        std::unordered_set<std::string> seen;
        std::vector<Change> newest;
        for (Change& change : std::views::reverse(changes)) {
            // Asked before the change is moved away.
            const bool isAll = change.m_sKey.empty();
            if (seen.insert(change.m_sKey).second) newest.push_back(std::move(change));
            if (isAll) break;  // what came before is deleted
        }
        std::ranges::reverse(newest);
        return newest;
    }

    // Writes all changes in one transaction. After a failure that transaction may still be open;
    // the caller rolls it back or closes the file.
    bool Write(const std::vector<Change>& changes) {
        // Asks for the right to write at once instead of at the first change.
        if (!Run("BEGIN IMMEDIATE")) return false;
        sqlite3_stmt* store = nullptr;
        sqlite3_stmt* erase = nullptr;
        bool good =
            sqlite3_prepare_v2(m_pFile, "REPLACE INTO preferences VALUES (?1, ?2)", -1, &store, nullptr) == SQLITE_OK &&
            sqlite3_prepare_v2(m_pFile, "DELETE FROM preferences WHERE key = ?1", -1, &erase, nullptr) == SQLITE_OK;
        for (const Change& change : changes) {
            if (!good) break;
            const bool deletes = std::holds_alternative<std::monostate>(change.m_Value);
            if (deletes && change.m_sKey.empty()) {
                good = Run("DELETE FROM preferences");
                continue;
            }
            sqlite3_stmt* statement = deletes ? erase : store;
            // STATIC means that SQLite doesn't copy the bytes; they live in the change, which
            // outlasts the step.
            sqlite3_bind_text(statement, 1, change.m_sKey.data(), static_cast<int>(change.m_sKey.size()),
                              SQLITE_STATIC);
            if (const int* number = std::get_if<int>(&change.m_Value)) sqlite3_bind_int(statement, 2, *number);
            if (const float* number = std::get_if<float>(&change.m_Value))
                sqlite3_bind_double(statement, 2, static_cast<double>(*number));
            if (const Text* text = std::get_if<Text>(&change.m_Value)) {
                // A lazy text that nobody has read yet is made here, off the game's thread.
                const std::string& bytes = (*text)->Get();
                sqlite3_bind_text(statement, 2, bytes.data(), static_cast<int>(bytes.size()), SQLITE_STATIC);
            }
            good = sqlite3_step(statement) == SQLITE_DONE;
            // A statement must be reset before it can be bound again for the next change.
            sqlite3_reset(statement);
        }
        sqlite3_finalize(store);
        sqlite3_finalize(erase);
        return good && Run("COMMIT");
    }

    // Null while no file can be written.
    sqlite3* m_pFile = nullptr;
    std::thread m_Thread;
    std::mutex m_Lock;
    std::condition_variable m_Changed;
    std::deque<std::vector<Change>> m_pQueue;
    bool m_bStopping = false;
    bool m_bWriting = false;
    int m_iLock = -1;
};

// Never deleted: a joinable thread destroyed at the program's end would terminate it.
Store& TheStore() {
    static Store* store = new Store;
    return *store;
}

template <class T>
const T* Find(std::string_view key) {
    const auto found = TheStore().m_pValues.find(key);
    // A value of another type counts as missing: what was set as int isn't found as float, and the
    // getter gives its default.
    return found == TheStore().m_pValues.end() ? nullptr : std::get_if<T>(&found->second);
}

void Set(std::string_view key, Entry value) {
    // The map gets the new value at once, so a getter sees it before it is saved. The old one
    // travels with the change, so freeing a long text doesn't hold up the game.
    Entry before = std::exchange(TheStore().m_pValues[std::string(key)], value);
    TheStore().m_pChanges.push_back({std::string(key), std::move(value), std::move(before)});
}

}  // namespace

void Preferences::Open(const std::string& folder) {
    TheStore().Open(folder);
}
void Preferences::Close() {
    TheStore().Close();
}
bool Preferences::WasDamaged() {
    return TheStore().m_bWasDamaged;
}
bool Preferences::Fails() {
    return TheStore().m_bFails;
}
const std::string& Preferences::Folder() {
    return TheStore().m_sFolder;
}

int Preferences::GetInt(std::string_view key, int otherwise) {
    const int* value = Find<int>(key);
    return value ? *value : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
    const float* value = Find<float>(key);
    return value ? *value : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
    const Text* value = Find<Text>(key);
    return value ? (*value)->Get() : std::string(otherwise);
}

bool Preferences::GetBool(std::string_view key, bool otherwise) {
    // Bools are kept as ints, and only 1 is true.
    return GetInt(key, otherwise ? 1 : 0) == 1;
}
bool Preferences::Has(std::string_view key) {
    return TheStore().m_pValues.contains(key);
}
void Preferences::SetInt(std::string_view key, int value) {
    Set(key, value);
}
void Preferences::SetFloat(std::string_view key, float value) {
    Set(key, value);
}
void Preferences::SetText(std::string_view key, std::string value) {
    Set(key, std::make_shared<const LazyText>(std::move(value)));
}
void Preferences::SetText(std::string_view key, std::function<std::string()> make) {
    // The function is called once, by GetText or by the writing thread, whichever comes first.
    Set(key, std::make_shared<const LazyText>(std::move(make)));
}

void Preferences::Delete(std::string_view key) {
    const auto found = TheStore().m_pValues.find(key);
    // A key that isn't there causes no write.
    if (found == TheStore().m_pValues.end()) return;
    TheStore().m_pValues.erase(found);
    TheStore().m_pChanges.push_back({std::string(key), {}});
}

void Preferences::DeleteAll() {
    TheStore().m_pValues.clear();
    // Stands in the list in its turn: values set before it are deleted, those set after it in the
    // same bunch stay.
    TheStore().m_pChanges.push_back({{}, {}});
}

void Preferences::HandOver() {
    TheStore().HandOver();
}
void Preferences::Finish() {
    TheStore().Finish();
}

}  // namespace brakken
