// Builds objects from authored files.
//
//     - name: Gate
//       template: Prop/Gate          # copied first; everything beside it overrides
//       position: [0, 0, 12]
//       rotation: [0, 90, 0]
//       Door: {OpenAngle: 80}        # a component with its fields
//       children:
//         - {name: Hinge}            # a child of the template by that name is changed, else a new one is made
//         - {name: Frame/Lock}       # further down in the template
//     - make: {Ranks: {rows: 5}}     # whatever the maker of that name writes out
#include "engine/platform/Parallel.h"
#include "engine/scene/Templates.h"
#include "engine/scene/WorldState.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <map>
#include <optional>

namespace brakken {

namespace {

// A static inside a function is made on first use, so a maker can be registered even while other
// statics are still being set up.
std::map<std::string, SceneFiles::Expander, std::less<>>& Expanders() {
    static std::map<std::string, SceneFiles::Expander, std::less<>> expanders;
    return expanders;
}

std::vector<SceneFiles::Preparation>& Preparations() {
    static std::vector<SceneFiles::Preparation> preparations;
    return preparations;
}

std::string s_sAssetFolder = "assets";

}  // namespace

const std::string& AssetFolder() {
    return s_sAssetFolder;
}
void SetAssetFolder(std::string folder) {
    s_sAssetFolder = std::move(folder);
}

std::string SceneFiles::PathOf(std::string_view name) {
    return AssetFolder() + "/scenes/" + std::string(name) + ".yaml";
}
bool SceneFiles::Exists(std::string_view name) {
    // An empty name would otherwise ask for a file called just ".yaml".
    return !name.empty() && std::filesystem::exists(PathOf(name));
}
void SceneFiles::AddExpander(std::string name, Expander expander) {
    // A later expander of the same name replaces the earlier one.
    Expanders()[std::move(name)] = std::move(expander);
}

void SceneFiles::AddPreparation(Preparation preparation) {
    Preparations().push_back(std::move(preparation));
}

namespace {

// What a short form stands for.
Value Expand(const Value& make) {
    // In `make: {Ranks: {rows: 5}}` the single member names the expander, Ranks, and its value
    // {rows: 5} is handed over as the arguments. The result may be one object as a map, or a list
    // of them.
    if (!make.IsMap() || make.Members().size() != 1) make.Fail("expected one maker with its arguments");
    const auto& [name, arguments] = make.Members().front();
    const auto found = Expanders().find(name);
    if (found == Expanders().end()) make.Fail("nothing makes '" + name + "'");
    return found->second(arguments);
}

std::optional<std::vector<Value>> TryToExpand(const Value& make) {
    try {
        Value made = Expand(make);
        // A single made object becomes a list of one, so WriteOut can treat both results alike.
        return made.IsMap() ? std::vector{std::move(made)} : std::move(made.Items());
    } catch (const ContentError&) {
        return std::nullopt;
    }
}

// What can't be made stays as it is: building the scene will tell.
void WriteOut(std::vector<Value>& objects) {
    // Collected in a new list, since one entry can become several while the order has to stay: A,
    // a maker of B and C, then D become A, B, C, D. The parts are written out before they are
    // added, because a maker's output may hold further makers.
    std::vector<Value> all;
    for (Value& object : objects) {
        const Value* make = object.Find("make");
        if (auto parts = make ? TryToExpand(*make) : std::nullopt) {
            WriteOut(*parts);
            std::ranges::move(*parts, std::back_inserter(all));
            continue;
        }
        if (Value* children = object.Find("children")) WriteOut(children->Items());
        all.push_back(std::move(object));
    }
    objects = std::move(all);
}

// Whoever misses what it should have made makes it then, or tells what is wrong with it.
void TryToPrepare(const SceneFiles::Preparation& preparation, const std::string& scene, const Value& objects) {
    try {
        preparation(scene, objects);
    } catch (const std::exception&) {
    }
}

}  // namespace

Value SceneFiles::Read(const std::string& name) {
    Value file = Value::Load(PathOf(name));
    Value* named = file.Find("objects");
    Value& objects = named ? *named : file;
    // `objects` refers into `file`, so the expansion changes what is returned. It comes before the
    // preparations, which thereby see the written-out objects and not the short forms.
    WriteOut(objects.Items());
    // Preparations can run at the same time as one another, so none may count on another having
    // finished, and state they share needs its own guard.
    ParallelFor(Preparations().size(), 1, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) TryToPrepare(Preparations()[i], name, objects);
    });
    return file;
}

// Builds the objects of one file, overriding copies of templates on the way. It is also the reader
// handed to component fields, which can look up objects through FindObject. One builder serves one
// Run, as the tops and the template depth belong to that file alone.
class SceneBuilder : public ContentReader {
public:
    SceneBuilder(Scene& scene, Transform* parent, std::vector<std::string>* errors)
        : m_Scene(scene), m_pParent(parent), m_pErrors(errors) {}

    void BuildAll(const Value& file) {
        // Three shapes are taken: a map with `objects`, a plain list, and a map that is itself the
        // one object.
        const Value& objects = file.IsMap() && file.Find("objects") ? file["objects"] : file;
        if (objects.IsMap()) {
            BuildEntry(objects, m_pParent);
        } else {
            for (const Value& entry : objects.Items()) BuildEntry(entry, m_pParent);
        }
        // Comes after the last entry, when FindObject can reach every object of the file.
        Tolerate([this] { Finish(); });
    }

    Object* FindObject(const Value& path) override {
        const std::string_view text = path.Text();
        const size_t slash = text.find('/');
        // "Gate/Hinge" is split at the first slash: a top named Gate is sought, then Hinge below
        // it. If that Gate has no Hinge the search goes on, as another top may bear the same name.
        // Only tops of this run are searched, not the rest of the scene.
        for (Object* top : m_pTops) {
            if (text == "." && m_pTops.size() == 1) return top;
            if (top->Name() == text.substr(0, slash)) {
                if (slash == std::string_view::npos) return top;
                if (Transform* found = top->GetTransform().Find(text.substr(slash + 1))) return &found->GetObject();
            }
            // In a template paths may leave out the name of its top.
            if (m_pTops.size() == 1) {
                if (Transform* found = top->GetTransform().Find(text)) return &found->GetObject();
            }
        }
        path.Fail("there is no object '" + path.Text() + "'");
    }

    static std::vector<Object*> Run(const Value& file, Transform* parent, bool asTemplate,
                                    std::vector<std::string>* errors) {
        // A parent decides the scene, whatever `asTemplate` says; without one, templates go to
        // their own scene and the rest to the active one.
        Scene& scene = parent       ? parent->GetObject().GetScene()
                       : asTemplate ? World::Get().m_Templates
                                    : World::ActiveScene();
        SceneBuilder builder(scene, parent, errors);
        try {
            builder.BuildAll(file);
        } catch (...) {
            // A failed build leaves nothing behind: removing the tops takes back what was built so
            // far, and the caller still gets the error.
            for (Object* object : builder.m_pTops) World::RemoveNow(object);
            throw;
        }
        // Activity is applied once, when all fields have been read, so that no component starts on
        // half-read values.
        World::ApplyActivity(builder.m_pTops);
        return builder.m_pTops;
    }

private:
    // While checking, an error is noted and the rest is still read.
    void Tolerate(const std::function<void()>& step) {
        // Without an error list the exception passes through to Run, which undoes the build. With
        // one, only the failed step is lost, so two bad fields in one component give two errors.
        if (!m_pErrors) return step();
        try {
            step();
        } catch (const std::exception& error) {
            m_pErrors->push_back(error.what());
        }
    }

    void BuildEntry(const Value& entry, Transform* parent) {
        if (entry.Find("make")) {
            Tolerate([&] {
                const Value made = Expand(entry["make"]);
                if (made.IsMap()) return BuildEntry(made, parent);
                // Everything made takes the place of the `make` entry, under the same parent, and
                // may itself be a `make` again.
                for (const Value& item : made.Items()) BuildEntry(item, parent);
            });
            return;
        }
        if (!entry.IsMap()) {
            Tolerate([&] { entry.Fail("expected an object"); });
            return;
        }
        Object* object = nullptr;
        // Only inside a template does a name refer to a child that is already there; elsewhere two
        // entries of one name make two objects. An entry with a template of its own is new in
        // either case.
        if (!entry.Find("template") && parent) {
            if (Transform* known = parent->Find(entry["name"].Text()); known && m_iTemplateDepth > 0) {
                object = &known->GetObject();
            }
        }
        // Passes false because nothing was copied for this entry; the depth of the template around
        // it still counts.
        if (object) return Fill(*object, entry, false);
        // A slash separates the steps of a path, so a path that found no child is an error and not
        // the name of a new object.
        if (entry["name"].Text().find('/') != std::string::npos) {
            Tolerate([&] { entry["name"].Fail("the template has no '" + entry["name"].Text() + "'"); });
            return;
        }

        const Value& path = entry["template"];
        const Object* original = nullptr;
        if (!path.IsNone()) {
            original = Templates::Find(path.Text());
            // While building, this failure ends the run. While checking, it is noted and a bare
            // object stands in, so that the rest of the entry is still read.
            if (!original) Tolerate([&] { path.Fail("there is no template '" + path.Text() + "'"); });
        }
        object = original ? World::CopyAsleep(*original, m_Scene, parent)
                          : World::NewObject(entry["name"].Text(), m_Scene, parent);
        // Has to come before Fill: if that throws, Run removes only what is listed here. Deeper
        // objects have another parent and go with their top.
        if (parent == m_pParent) m_pTops.push_back(object);
        Fill(*object, entry, original != nullptr);
    }

    void Fill(Object& object, const Value& entry, bool fromTemplate) {
        m_iTemplateDepth += fromTemplate;
        Transform& transform = object.GetTransform();
        // Members are applied in the order of the file. Any key that is not one of the fixed names
        // below is taken for a component.
        for (const auto& member : entry.Members()) {
            const std::string& name = member.first;
            const Value& value = member.second;
            Tolerate([&] {
                Vec3 vector(0);
                if (name == "name") {
                    // An entry that found its object by path must not rename it to that path:
                    // "Frame/Lock" has its last slash at 5, so the text from 6 on, "Lock", is
                    // kept. Without a slash, npos + 1 wraps round to 0 and the whole name stays.
                    object.SetName(value.Text().substr(value.Text().rfind('/') + 1));
                } else if (name == "template") {
                } else if (name == "position") {
                    detail::ReadNumbers(value, &vector[0], 3);
                    transform.SetLocalPosition(vector);
                } else if (name == "rotation") {
                    detail::ReadNumbers(value, &vector[0], 3);
                    transform.SetLocalEuler(vector);
                } else if (name == "scale") {
                    if (value.IsText()) {
                        // A single number scales all three axes: 2 becomes (2, 2, 2).
                        vector = Vec3(value.ToFloat());
                    } else {
                        detail::ReadNumbers(value, &vector[0], 3);
                    }
                    transform.SetLocalScale(vector);
                } else if (name == "layer") {
                    const int layer = FindLayer(value.Text());
                    if (layer < 0) value.Fail("unknown layer '" + value.Text() + "'");
                    // Children keep their own layers; each entry sets its own.
                    object.SetLayer(layer);
                } else if (name == "active") {
                    // Written straight to the field, as SetActive would apply it at once, in the
                    // middle of reading. Run does that at the end.
                    object.m_bActiveSelf = value.ToBool();
                } else if (name == "children") {
                    for (const Value& child : value.Items()) BuildEntry(child, &transform);
                } else {
                    ReadComponent(object, name, value);
                }
            });
        }
        m_iTemplateDepth -= fromTemplate;
    }

    void ReadComponent(Object& object, const std::string& name, const Value& value) {
        const ComponentType* type = FindComponentType(name);
        if (!type) value.Fail("unknown component or property '" + name + "'");
        Component* component = nullptr;
        // A component copied from the template is changed rather than doubled. The type must match
        // exactly, a derived one doesn't count, and of several the last is taken.
        for (const auto& known : object.Components()) {
            if (&known->Type() == type) component = known.get();
        }
        if (!component) component = World::NewComponent(object, *type);
        // A component named without fields is still added, with its defaults, or stays as the
        // template had it.
        if (value.IsNone()) return;
        if (!value.IsMap()) value.Fail("expected fields of " + name);
        for (const auto& member : value.Members()) {
            Tolerate([&] {
                const Value& field = member.second;
                if (member.first == "enabled") {
                    // Set directly, without the refresh that SetEnabled would cause, for other
                    // fields may still be unread.
                    component->m_bEnabled = field.ToBool();
                    return;
                }
                const Field* known = type->m_Fields.Find(member.first);
                if (!known) field.Fail("unknown field '" + member.first + "' of " + name);
                known->m_pRead(static_cast<Described*>(component), field, *this);
            });
        }
    }

    Scene& m_Scene;
    Transform* m_pParent;
    std::vector<std::string>* m_pErrors;
    std::vector<Object*> m_pTops;
    // How many templates enclose the entry being read; above 0, names of children may refer to
    // copied ones.
    int m_iTemplateDepth = 0;
};

std::vector<Object*> SceneFiles::Build(const Value& file, Transform* parent, bool asTemplate) {
    return SceneBuilder::Run(file, parent, asTemplate, nullptr);
}

std::vector<std::string> SceneFiles::Check(const std::string& path, bool isScene) {
    std::vector<std::string> errors;
    try {
        const Value file = Value::Load(path);
        // Even a scene is built as a template here, which keeps it out of the active scene. The
        // objects exist only for the check and are removed below.
        const std::vector<Object*> objects = SceneBuilder::Run(file, nullptr, true, &errors);
        if (!isScene && objects.size() != 1) errors.push_back(path + ": a template is one object");
        for (Object* object : objects) World::RemoveNow(object);
    } catch (const std::exception& error) {
        errors.push_back(error.what());
    }
    return errors;
}

// Templates.

namespace {

struct Maker {
    std::string m_sPrefix;
    Templates::Maker m_pMake;
};
std::vector<Maker>& Makers() {
    static std::vector<Maker> makers;
    return makers;
}
// Held as Refs, so a template destroyed elsewhere reads as none instead of leaving a dangling
// pointer.
std::map<std::string, Ref<Object>, std::less<>>& Known() {
    static std::map<std::string, Ref<Object>, std::less<>> known;
    return known;
}

Object* LoadTemplate(std::string_view path) {
    const std::string file = AssetFolder() + "/templates/" + std::string(path) + ".yaml";
    // An authored file wins over every maker. Of several objects in it only the first becomes the
    // template; an empty list gives none.
    if (std::filesystem::exists(file)) {
        const std::vector<Object*> objects = SceneFiles::Build(Value::Load(file), nullptr, true);
        return objects.empty() ? nullptr : objects.front();
    }
    for (const Maker& maker : Makers()) {
        if (!path.starts_with(maker.m_sPrefix)) continue;
        // A maker that returns null passes the path on to the next one whose prefix fits.
        if (Object* made = maker.m_pMake(path)) return made;
    }
    return nullptr;
}

}  // namespace

// The latest is asked first.
void Templates::AddMaker(std::string prefix, Maker maker) {
    Makers().insert(Makers().begin(), {std::move(prefix), std::move(maker)});
}

Object* Templates::Find(std::string_view path) {
    // A path with ".." could lead out of the template folder.
    if (path.empty() || path.find("..") != std::string_view::npos) return nullptr;
    const auto known = Known().find(path);
    // A known path is never loaded again, even if it led to nothing or its object is gone by now:
    // the answer is then null until Release.
    if (known != Known().end()) return known->second.Get();
    Object* found = nullptr;
    Guard("template", [&] { found = LoadTemplate(path); });
    // Failures are stored as well, so a missing template is searched for only once. Templates used
    // inside this one have already entered themselves through their own Find.
    Known().emplace(path, found);
    return found;
}

void Templates::Release() {
    for (const auto& [path, object] : Known()) World::RemoveNow(object.Get());
    // Forgets failures too, so the next Find looks at the files and makers afresh.
    Known().clear();
}

}  // namespace brakken
