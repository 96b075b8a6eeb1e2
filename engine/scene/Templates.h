// Things to copy from, by path: "Character/SwordmanA", "UI/Dialog".
//
// A file assets/templates/PATH.yaml wins; else the makers are asked. What was found, and that nothing was found, is
// kept.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Object;
class Transform;
class Value;

struct Templates {
    static Object* Find(std::string_view path);  // none when there is no such template
    static void Release();                       // forgets all that is not in use, found or not

    // Builds what stands behind paths that begin with `prefix` (in a scene of its own: World::CreateTemplate), or none.
    using Maker = std::function<Object*(std::string_view path)>;
    static void AddMaker(std::string prefix, Maker maker);
};

// Root folder of authored files; "assets" beside the program unless set.
const std::string& AssetFolder();
void SetAssetFolder(std::string folder);

// Scene files. Fails with a ContentError that names file, line and name.
struct SceneFiles {
    static bool Exists(std::string_view name);
    static std::string PathOf(std::string_view name);
    // A scene with its short forms written out, and with all made that can be made before it begins. From any thread.
    static Value Read(const std::string& name);
    using Preparation = std::function<void(const std::string& scene, const Value& objects)>;
    static void AddPreparation(Preparation preparation);  // for each scene, on some thread; what it throws is ignored
    // Builds the objects of a file under `parent` (or as roots), awake or as templates.
    static std::vector<Object*> Build(const Value& file, Transform* parent, bool asTemplate);

    // `make: {Ranks: {rows: 5}}` in a scene: a maker returns the objects it stands for, in the notation of the file.
    using Expander = std::function<Value(const Value& arguments)>;
    static void AddExpander(std::string name, Expander expander);

    // Everything that is wrong in a file, without keeping what it builds.
    static std::vector<std::string> Check(const std::string& path, bool isScene);
};

}  // namespace brakken
