/*
 * Checks the authored content by loading it and gathers what fails as lines of text. CheckContent
 * goes through the table of folders and checkers, gives each yaml file to the checker of its
 * folder, and at last lets CheckCatalogs fill the game's tables and make the models they name.
 * ErrorOf turns exceptions into such lines, so one bad file doesn't hide the next. Checkers added
 * by AddContentChecker take part only if they are there before CheckContent starts.
 */
#include "game/base/core/ContentCheck.h"

#include "engine/animation/StateMachine.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/platform/Log.h"
#include "engine/scene/Templates.h"
#include "engine/sound/AudioClip.h"
#include "engine/ui/Signs.h"
#include "game/base/core/AssetPathTool.h"
#include "game/base/look/items/Items.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>

namespace brakken {

namespace {

// The first exception ends the reading, so a file with several faults shows one at a time. Only
// what derives from std::exception is caught.
template <class Read>
std::vector<std::string> ErrorOf(const Read& read) {
    try {
        read();
        return {};
    } catch (const std::exception& error) {
        return {error.what()};
    }
}

// assets/clips/RIG/NAME.yaml; poses are read with the clips that use them.
std::vector<std::string> CheckClip(const std::filesystem::path& path) {
    return ErrorOf([&path] {
        // The folder names the rig and the file the clip: clips/Wolf/Run.yaml asks rig Wolf for
        // Run. The rig is fetched for Rig.yaml and Poses.yaml too, so its own errors show there.
        const Rig& rig = Rig::Get(path.parent_path().filename());
        if (path.stem() != "Rig" && path.stem() != "Poses") FindClip(rig, path.stem());
    });
}

std::vector<std::string> CheckAnimator(const std::filesystem::path& path) {
    return ErrorOf([&path] {
        // Fetched before the return below, so an error in reading the names is also reported for
        // ClipSets.yaml itself.
        const std::vector<std::string> sets = ClipSet::Names();
        if (path.stem() == "ClipSets") return;
        // Some figures lack a clip and skip what it shows; one that all lack is written wrong.
        for (const std::string& clip : StateMachine::Get(path.stem()).m_pClipNames) {
            const auto has = [&clip](const std::string& set) { return ClipSet::Get(set).Find(clip) != nullptr; };
            if (std::ranges::none_of(sets, has)) throw ContentError(path.string() + ": no figure has a clip " + clip);
        }
    });
}

// Built at the first call, so checkers can be added even while other globals are still being set
// up. It is handed out by reference, as additions must last.
std::vector<std::pair<std::string, ContentChecker>>& Checkers() {
    static std::vector<std::pair<std::string, ContentChecker>> checkers{
        {"scenes", [](const std::string& path) { return SceneFiles::Check(path, true); }},
        {"templates", [](const std::string& path) { return SceneFiles::Check(path, false); }},
        {"clips", CheckClip},
        {"animators", CheckAnimator},
        {"sounds", CheckSounds},
        {"trees", CheckTree},
    };
    return checkers;
}

// New names come last: each of them needs a row, which serves all its grades.
template <class Key, class Record>
void FindNamesWithoutRow(const RecordTable<Key, Record>& table, std::vector<std::string>& errors) {
    int last = std::ranges::max(EnumEntriesOf(Key{}), {}, &EnumEntry::value).value;  // the end of the list
    // Walks down from the end to the last entry that has a row. With the end at 10 and a row for
    // 7, it looks at 9 and 8 and stops at 7; gaps further down are not seen. The table needs at
    // least one row, for that is what ends the loop.
    while (!table.Find(static_cast<Key>(--last))) {
        const std::string name(EnumName(static_cast<Key>(last)));
        if (name.find('_') != name.npos) continue;
        errors.push_back("no table in game/tables/catalogs has a row for " + name);
    }
}

// Fills the tables of the game and makes what they name, each kind once.
std::vector<std::string> CheckCatalogs(int& things) {
    std::vector<std::string> errors = ErrorOf(FillCatalogs);
    // Tables that are only half filled would bring a flood of errors that merely follow from the
    // first.
    if (!errors.empty()) return errors;
    FindNamesWithoutRow(StaticInfo::Instance().m_pItemInitialData, errors);
    FindNamesWithoutRow(StaticInfo::Instance().m_pMagicInitialData, errors);
    FindNamesWithoutRow(StaticInfo::Instance().m_pCharacterInitialData, errors);
    for (const Magic& magic : StaticInfo::Instance().m_pMagicInitialData) {
        if (IsSign(magic.m_sSign)) continue;
        const std::string name(EnumName(magic.m_eAssetMagicType));
        errors.push_back("there is no sign '" + magic.m_sSign + "' for the button of " + name);
    }
    // Compares the count of logged errors before and after, so a path gets one complaint at most:
    // "nothing makes" if the search failed silently, "can't be made" if something was logged, even
    // when a template came back.
    const auto make = [&](const std::string& path) {
        ++things;
        const int before = Log::ErrorCount();
        if (!Templates::Find(path) && Log::ErrorCount() == before) errors.push_back("nothing makes '" + path + "'");
        if (Log::ErrorCount() > before) errors.push_back("'" + path + "' can't be made");
    };
    // Many share one model.
    std::set<std::string> models;
    for (const ItemInitial& item : StaticInfo::Instance().m_pItemInitialData) {
        const EItemType model = item.m_eAssetItemType;
        const bool isNew = models.insert(AssetPathTool::GetItemTypePath(model)).second;
        // Those without a name are parts of vehicles.
        if (isNew && !item.m_sName.empty() && !FindItemLook(model).m_pMesh) {
            errors.push_back("nothing in game/base/look draws the item " + std::string(EnumName(model)));
        }
    }
    // Characters can share the set with items, since their paths begin with another kind.
    for (const CharacterInitial& character : StaticInfo::Instance().m_pCharacterInitialData) {
        models.insert(AssetPathTool::GetCharacterTypePath(character.m_eAssetCharacterType));
    }
    std::ranges::for_each(models, make);
    return errors;
}

}  // namespace

// Adds to what is there and replaces nothing: a folder entered twice has its files checked by
// both.
void AddContentChecker(std::string folder, ContentChecker checker) {
    Checkers().emplace_back(std::move(folder), std::move(checker));
}

bool CheckContent() {
    std::set<std::string> files;   // some have several checkers
    std::set<std::string> errors;  // what many share fails in each of them
    const auto tell = [&errors](const std::vector<std::string>& found) {
        for (const std::string& error : found) {
            // The set both holds back repeats and gives the number of errors at the end.
            if (errors.insert(error).second) std::printf("%s\n", error.c_str());
        }
    };
    for (const auto& [folder, check] : Checkers()) {
        const std::filesystem::path root = AssetFolder() + "/" + folder;
        // A folder that doesn't exist is no error, but walking through it would throw.
        if (!std::filesystem::exists(root)) continue;
        std::vector<std::string> paths;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
            if (entry.path().extension() == ".yaml") paths.push_back(entry.path().string());
        }
        // The order in which a directory is walked is not fixed; sorting keeps the output the same
        // from run to run.
        std::ranges::sort(paths);
        for (const std::string& path : paths) {
            files.insert(path);
            // Nothing is caught here: a checker has to return its errors, as an exception would
            // end the whole check.
            tell(check(path));
        }
    }
    int things = 0;
    tell(CheckCatalogs(things));
    std::printf("%zu files of content, %d things from the catalogs, %zu errors\n", files.size(), things, errors.size());
    return errors.empty();
}

}  // namespace brakken
