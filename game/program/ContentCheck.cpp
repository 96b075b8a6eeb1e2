/*
 * Reads the game's YAML assets without playing and prints what is wrong with them. A table pairs
 * folders of the assets with functions that take a path and return messages; CheckContent walks
 * the table and tells by its result whether no message came. AddContentChecker appends to the same
 * table, so it has to be called before CheckContent to have any effect on it.
 */
#include "game/program/ContentCheck.h"

#include "engine/animation/StateMachine.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/scene/Templates.h"
#include "engine/sound/AudioClip.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace brakken {

namespace {

// Gives at most one message: the first exception ends the reading, so a second fault in that file
// shows only when the first is gone.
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
        const Rig& rig = Rig::Get(path.parent_path().filename());
        if (path.stem() != "Rig" && path.stem() != "Poses") FindClip(rig, path.stem());
    });
}

std::vector<std::string> CheckAnimator(const std::filesystem::path& path) {
    return ErrorOf([&path] {
        if (path.stem() == "ClipSets") {
            ClipSet::Names();
        } else {
            StateMachine::Get(path.stem());
        }
    });
}

// Built at the first call, so that a folder can be added whatever the order of static
// initialization.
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

}  // namespace

void AddContentChecker(std::string folder, ContentChecker checker) {
    Checkers().emplace_back(std::move(folder), std::move(checker));
}

bool CheckContent() {
    int files = 0;
    int errors = 0;
    // The loop refers into the vector itself, so no checker may add another while it runs.
    for (const auto& [folder, check] : Checkers()) {
        const std::filesystem::path root = AssetFolder() + "/" + folder;
        if (!std::filesystem::exists(root)) continue;
        std::vector<std::string> paths;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
            if (entry.path().extension() == ".yaml") paths.push_back(entry.path().string());
        }
        // Directories are walked in no particular order; sorted, two runs print their errors
        // alike.
        std::sort(paths.begin(), paths.end());
        for (const std::string& path : paths) {
            ++files;
            for (const std::string& error : check(path)) {
                ++errors;
                std::printf("%s\n", error.c_str());
            }
        }
    }
    std::printf("%d files of content, %d errors\n", files, errors);
    return errors == 0;
}

}  // namespace brakken
