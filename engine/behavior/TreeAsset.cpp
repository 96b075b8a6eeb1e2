// Reads tree files:
//
//     variables: {Reach: 2.5}
//     root:
//       task: Selector
//       children:
//         - task: Sequence
//           abort: LowerPriority
//           children:
//             - {task: IsRivalNear, name: Rival, Distance: $Reach}
//             - {task: Strike, Target: Rival}          # a reference to another task by its name
//         - {task: Tree, path: BehaviorTree/Stroll}    # another file's tasks stand in this place
#include "engine/behavior/BehaviorTree.h"
#include "engine/behavior/TreeRun.h"
#include "engine/platform/Log.h"
#include "engine/scene/Templates.h"

#include <algorithm>
#include <unordered_map>

namespace brakken {

namespace {

// Trees by path. A null entry stands for a file that could not be read, so its error is logged
// once and not at each request.
std::unordered_map<std::string, std::shared_ptr<const TreeAsset>>& Known() {
    static std::unordered_map<std::string, std::shared_ptr<const TreeAsset>> known;
    return known;
}

std::string FileOf(std::string_view path) {
    return AssetFolder() + "/trees/" + std::string(path) + ".yaml";
}

// Whatever is neither composite, decorator nor conditional is a leaf, including a class derived
// from Task directly.
ETaskKind KindOf(const Task& task) {
    if (dynamic_cast<const Composite*>(&task)) return ETaskKind::Composite;
    if (dynamic_cast<const Decorator*>(&task)) return ETaskKind::Decorator;
    return dynamic_cast<const Conditional*>(&task) ? ETaskKind::Conditional : ETaskKind::Leaf;
}

// The spelling decides the type: 2.5 becomes a float, but 2 an int. Task::Read wants the exact
// type, so a float field that names a variable written as 2 gets its own constant; 2.0 is needed
// there. What cannot be read as a number stays text.
TreeVariable ReadVariable(const Value& value) {
    if (value.IsList()) {
        Vec3 vector(0);
        detail::ReadNumbers(value, &vector[0], 3);
        return vector;
    }
    const std::string& text = value.Text();
    if (text == "true" || text == "false") return text == "true";
    try {
        return text.find('.') == std::string::npos ? TreeVariable(value.ToInt()) : TreeVariable(value.ToFloat());
    } catch (const ContentError&) {
        return text;
    }
}

}  // namespace

// Reads one file; the trees that it refers to have readers of their own, so that each names its own tasks.
class TreeReader : public ContentReader {
public:
    explicit TreeReader(TreeAsset& asset, int depth = 0) : m_Asset(asset), m_iDepth(depth) {}

    void ReadFile(const Value& file, int parent) {
        const Value& root = file["root"];
        if (root.IsNone()) file.Fail("a tree needs a root");
        for (const auto& [name, value] : file["variables"].Members()) {
            // Done before the nodes, and emplace keeps a name that is already there, so the
            // variables of an outer file win over those of the trees it refers to.
            m_Asset.m_pVariables.emplace_back(name, ReadVariable(value));
        }
        ReadNode(root, parent);
        // Comes last, when m_pTasks holds each task of this file, also those that stand after a
        // reference to them.
        Finish();
    }

    Object* FindObject(const Value& path) override { path.Fail("a tree cannot name objects of a scene"); }

    // The first task with the name wins. What is returned is the original in the asset; TreeRun
    // replaces it with the component's own task when it copies the fields.
    Living* FindNamed(const Value& name) override {
        for (Task* task : m_pTasks) {
            if (task->Name() == name.Text()) return task;
        }
        name.Fail("there is no task named '" + name.Text() + "'");
    }

private:
    // Adds a node and then its children, so a parent always has a lower index than its children
    // and the root of the outermost file is node 0.
    void ReadNode(const Value& entry, int parent) {
        const std::string& typeName = entry["task"].Text();
        if (typeName == "Tree") {
            // Counts nesting only, so a very long chain of files fails in the same way as a
            // circle.
            if (m_iDepth > 16) entry.Fail("trees refer to each other in a circle");
            // The root of the other file becomes a child of `parent`, as if it were written here.
            // Only `path` is used; other keys of this entry are not read.
            return TreeReader(m_Asset, m_iDepth + 1).ReadFile(Value::Load(FileOf(entry["path"].Text())), parent);
        }
        const TaskType* type = FindTaskType(typeName);
        if (!type) entry.Fail("unknown task '" + typeName + "'");

        const int index = static_cast<int>(m_Asset.m_pNodes.size());
        TreeNode& node = m_Asset.m_pNodes.emplace_back();
        node.m_pType = type;
        node.m_pOriginal = type->m_pMake();
        node.m_eKind = KindOf(*node.m_pOriginal);
        node.m_iParent = parent;
        node.m_sPlace = entry.Place();
        // Also drops the separator after the folder, so that messages show a path relative to the
        // assets.
        if (node.m_sPlace.starts_with(AssetFolder())) node.m_sPlace.erase(0, AssetFolder().size() + 1);
        if (parent >= 0) {
            std::vector<int>& siblings = m_Asset.m_pNodes[static_cast<size_t>(parent)].m_pChildren;
            node.m_iIndexInParent = static_cast<int>(siblings.size());
            siblings.push_back(index);
        }
        Task& task = *node.m_pOriginal;  // the node itself moves when more are added
        m_pTasks.push_back(&task);
        for (const auto& [name, value] : entry.Members()) {
            if (name == "task") continue;
            if (name == "name") {
                task.m_sName = value.Text();
            } else if (name == "disabled") {
                task.m_bDisabled = value.ToBool();
            } else if (name == "abort") {
                // Goes by index and not through `node`: if `children` stood before `abort`, the
                // vector may have grown and moved its nodes.
                FieldTraits<EAbort>::Read(m_Asset.m_pNodes[static_cast<size_t>(index)].m_eAbort, value, *this);
            } else if (name == "children") {
                for (const Value& child : value.Items()) ReadNode(child, index);
            } else {
                // Each remaining key must be a field that the type describes, so a misspelt one
                // fails the whole tree.
                const Field* field = type->m_Fields.Find(name);
                if (!field) value.Fail("unknown field '" + name + "' of " + typeName);
                field->m_pRead(static_cast<Described*>(&task), value, *this);
            }
        }
        // Checked only now, as the children may stand anywhere among the keys. A Tree entry counts
        // as one child.
        const size_t children = m_Asset.m_pNodes[static_cast<size_t>(index)].m_pChildren.size();
        const ETaskKind kind = m_Asset.m_pNodes[static_cast<size_t>(index)].m_eKind;
        // TreeRun::Run takes the front of a decorator's children without looking, and relies on
        // this check.
        if (kind == ETaskKind::Decorator && children != 1) entry.Fail(typeName + " needs exactly one child");
        // Relies on the order of ETaskKind: the kinds without children must come before Composite.
        if (kind < ETaskKind::Composite && children > 0) entry.Fail(typeName + " takes no children");
        if (kind == ETaskKind::Composite) static_cast<Composite&>(task).m_iChildCount = static_cast<int>(children);
    }

    TreeAsset& m_Asset;
    std::vector<Task*> m_pTasks;  // of this file alone
    int m_iDepth;
};

std::shared_ptr<const TreeAsset> TreeAsset::Read(const std::string& file) {
    auto asset = std::make_shared<TreeAsset>();
    TreeReader(*asset).ReadFile(Value::Load(file), -1);
    return asset;
}

// Returns null for a tree that cannot be read. Files that a tree refers to are not looked up here;
// their nodes are read into each asset that uses them.
std::shared_ptr<const TreeAsset> TreeAsset::Find(const std::string& path) {
    const auto known = Known().find(path);
    if (known != Known().end()) return known->second;
    std::shared_ptr<const TreeAsset> asset;
    try {
        asset = Read(FileOf(path));
    } catch (const std::exception& error) {
        Log::Error(error.what());
    }
    return Known()[path] = asset;
}

// Sets what is no described field: owner, name, disabled flag and child count. The fields follow
// in CopyFields, because their references need the component's named tasks to exist first.
std::unique_ptr<Task> TreeAsset::MakeTask(size_t index, BehaviorTree& owner) const {
    const TreeNode& node = m_pNodes[index];
    std::unique_ptr<Task> task = node.m_pType->m_pMake();
    task->m_pTree = &owner;
    task->m_sName = node.m_pOriginal->m_sName;
    task->m_bDisabled = node.m_pOriginal->m_bDisabled;
    if (node.m_eKind == ETaskKind::Composite) {
        static_cast<Composite&>(*task).m_iChildCount = static_cast<int>(node.m_pChildren.size());
    }
    return task;
}

void TreeAsset::CopyFields(size_t index, Task& task, const CopyMap& map) const {
    const TreeNode& node = m_pNodes[index];
    node.m_pType->m_Fields.Copy(static_cast<Described*>(&task), static_cast<const Described*>(node.m_pOriginal.get()),
                                map);
}

// Reading stops at the first error, so the list has one entry at most. It reads the file itself
// and leaves the known trees as they are.
std::vector<std::string> CheckTree(const std::string& file) {
    try {
        TreeAsset::Read(file);
        return {};
    } catch (const std::exception& error) {
        return {error.what()};
    }
}

// Runs share ownership of their asset and go on with the old one. Trees that failed are tried
// again at the next request.
void ForgetTrees() {
    Known().clear();
}

}  // namespace brakken
