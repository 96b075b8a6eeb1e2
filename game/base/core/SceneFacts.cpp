/*
 * Reads from each numbered scene file just the few facts needed before a visit, without loading
 * the scene. NumberedScenes lists the files, ReadFacts cuts out the entry with SceneData and fills
 * the described fields from it, and AllSceneFacts keeps the results of its first call for the rest
 * of the run. CheckSceneFacts holds one file against that list.
 */
#include "game/base/core/SceneFacts.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/text/DeclaredNames.h"
#include "engine/text/Format.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace brakken {

namespace {

struct NoReferences : ContentReader {
    Object* FindObject(const Value& path) override { path.Fail("a scene's facts refer to nothing"); }
};

// The one object with SceneData, as text: to read a whole land for its name would hold up the start.
std::string EntryWithFacts(const std::string& path) {
    std::ifstream file(path);
    std::string entry, line;
    for (size_t above = 0; std::getline(file, line); ++above) {
        if (line.starts_with("- ")) {
            if (entry.find("SceneData:") != std::string::npos) return entry;
            entry.assign(above, '\n');  // faults are told by their line
        }
        entry += line + "\n";
    }
    // The last entry has no successor to end it, so it is looked at here. A file that can't be
    // opened also comes here and gives nothing.
    return entry.find("SceneData:") != std::string::npos ? entry : "";
}

SceneFacts ReadFacts(const std::string& scene) {
    SceneFacts facts;
    facts.m_sScene = scene;
    facts.m_iNumber = SceneNumberOf(scene);
    // Set before the members are read, so that a Picture in the file replaces it.
    facts.m_sPicture = "Scene/" + scene;
    const std::string path = SceneFiles::PathOf(scene);
    const Value entry = Value::Parse(EntryWithFacts(path), path);
    // Without SceneData the scene still counts, with its number and picture but not offered.
    if (entry.Items().empty()) return facts;
    NoReferences reader;
    for (const auto& [name, value] : entry.Items()[0]["SceneData"].Members()) {
        // Members that SceneFacts doesn't describe are skipped, as SceneData holds more than
        // these.
        if (const Field* field = FieldsOf<SceneFacts>().Find(name)) field->m_pRead(&facts, value, reader);
    }
    return facts;
}

}  // namespace

std::span<const EnumEntry> EnumEntriesOf(EBattleground) {
    return DeclaredEntries<EBattleground, EBattleground::None, EBattleground::Siege>();
}

void SceneFacts::Describe(Fields& f) {
    f("Name", &SceneFacts::m_sName);
    f("Ground", &SceneFacts::m_eGround);
    f("IsOffered", &SceneFacts::m_bIsOffered);
    f("Picture", &SceneFacts::m_sPicture);
}

int SceneNumberOf(std::string_view name) {
    const std::vector<std::string_view> parts = SplitBy(name, "_");
    // "Plains_154" gives 154, while "Plains" and "Plains_x" both give -1.
    return parts.size() < 2 ? -1 : ParseInt(parts[1]).value_or(-1);
}

std::vector<std::string> NumberedScenes() {
    std::vector<std::string> scenes;
    for (const auto& file : std::filesystem::directory_iterator(AssetFolder() + "/scenes")) {
        if (file.path().extension() == ".yaml" && SceneNumberOf(file.path().stem().string()) >= 0) {
            scenes.push_back(file.path().stem().string());
        }
    }
    // A folder is listed in no fixed order; the name decides between equal numbers.
    std::ranges::sort(scenes, {}, [](const std::string& scene) { return std::pair(SceneNumberOf(scene), scene); });
    return scenes;
}

const std::vector<SceneFacts>& AllSceneFacts() {
    static const std::vector<SceneFacts> facts = [] {
        std::vector<SceneFacts> result;
        for (const std::string& scene : NumberedScenes()) {
            // A file whose reading throws adds nothing to the list.
            Guard("facts of " + scene, [&] { result.push_back(ReadFacts(scene)); });
        }
        return result;
    }();
    return facts;
}

std::vector<std::string> CheckSceneFacts(const std::string& path) {
    const std::string name = std::filesystem::path(path).stem().string();
    std::vector<std::string> errors;
    // A scene without a number is not in AllSceneFacts, so it is read by itself.
    if (SceneNumberOf(name) < 0) {
        Guard("facts of " + name, [&] {
            if (ReadFacts(name).m_bIsOffered) errors.push_back(path + ": it is offered, but its name has no number");
        });
    }
    for (const SceneFacts& scene : AllSceneFacts()) {
        // Another scene clashes by its number, as Hills_154 would with Plains_154. A name without
        // one gives -1, which no scene in this list has.
        if (scene.m_sScene != name) {
            // Saved games know a scene by its number.
            if (scene.m_iNumber == SceneNumberOf(name))
                errors.push_back(path + ": " + scene.m_sScene + " has its number");
        } else if (scene.m_bIsOffered &&
                   !std::filesystem::exists(AssetFolder() + "/pictures/" + scene.m_sPicture + ".png")) {
            errors.push_back(path + ": it is offered, but there is no assets/pictures/" + scene.m_sPicture + ".png");
        }
    }
    return errors;
}

}  // namespace brakken
