// Settings and saved games: one key-value file that survives a crash at any moment.
//
// A value written is read back at once. What was written in a frame goes to disk as one change, in order, on a thread
// of its own; a crash loses at most the last frame's changes.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace brakken {

struct Preferences {
    // Opens or begins the file in this folder. A damaged file is put aside under another name, and a new one begins
    // with what could still be read. Throws when another game has it open.
    static void Open(const std::string& folder);
    static void Close();  // waits until all is on disk
    static bool WasDamaged();
    static bool Fails();  // what was written last is not on disk, nor will be until there is room
    static const std::string& Folder();

    // A value of another kind counts as absent.
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = {});
    static bool GetBool(std::string_view key, bool otherwise = false);  // an int: 1 is true, all else false
    static bool Has(std::string_view key);

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string value);
    // A long one, made on another thread: `make` owns all that it reads.
    static void SetText(std::string_view key, std::function<std::string()> make);
    static void SetBool(std::string_view key, bool value) { SetInt(key, value ? 1 : 0); }
    static void Delete(std::string_view key);
    static void DeleteAll();

    static void HandOver();  // once a frame
    static void Finish();    // waits until all that was written is on disk
};

}  // namespace brakken
