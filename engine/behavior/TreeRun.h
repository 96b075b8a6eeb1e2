// The tasks of one tree for one object, and how a tick walks them.
#pragma once

#include "engine/behavior/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace brakken {

enum class ETaskKind : uint8_t { Leaf, Conditional, Composite, Decorator };

// A node of a tree file. Children of a node follow it in tree order.
struct TreeNode {
    const TaskType* m_pType = nullptr;
    ETaskKind m_eKind = ETaskKind::Leaf;
    EAbort m_eAbort = EAbort::None;
    int m_iParent = -1;
    int m_iIndexInParent = 0;
    std::vector<int> m_pChildren;
    std::unique_ptr<Task> m_pOriginal;  // with its authored fields; copied for each object
    std::string m_sPlace;               // file and line, for messages
};

struct TreeAsset {
    std::vector<TreeNode> m_pNodes;
    std::vector<std::pair<std::string, TreeVariable>> m_pVariables;

    static std::shared_ptr<const TreeAsset> Find(const std::string& path);   // kept; none with a logged error
    static std::shared_ptr<const TreeAsset> Read(const std::string& file);   // fails with a ContentError
    std::unique_ptr<Task> MakeTask(size_t node, BehaviorTree& owner) const;  // without its fields
    void CopyFields(size_t node, Task& task, const CopyMap& map) const;
};

struct TreeRun {
    TreeRun(std::shared_ptr<const TreeAsset> asset, BehaviorTree& owner);

    void Wake();
    EStatus Tick();
    void End();
    std::string Called() const;  // the task that was called last, for messages

    struct NodeState {  // four bytes: a soldier has thousands
        bool m_bActive : 1 = false;
        bool m_bAnswered : 1 = false;  // a watched condition whose new answer is taken without asking it twice
        EStatus m_eAnswer : 4 = EStatus::Inactive;
        int m_iRunning : 26 = -1;  // index of the running child
    };
    static_assert(sizeof(NodeState) == 4);
    // A condition that is asked again before each tick, while the node it is anchored at runs.
    struct Watch {
        int m_iCondition;
        int m_iOwner;   // the composite whose abort kind made it watched
        int m_iAnchor;  // where a changed answer takes over
        EStatus m_eAnswer;
    };

    std::shared_ptr<const TreeAsset> m_pAsset;
    BehaviorTree& m_Owner;
    std::vector<std::unique_ptr<Task>> m_pTasks;  // made when they first run; those with a name at once
    CopyMap m_pNamed;
    std::vector<NodeState> m_pStates;
    std::vector<Watch> m_pWatches;
    bool m_bStopped = false;  // during a tick: unwind without further calls
    int m_iCalled = 0;

private:
    Task& TaskOf(int node);
    void Call(int node, void (Task::*step)());  // an error ends only this call
    EStatus Run(int node);
    EStatus RunComposite(int node, Composite& task);
    EStatus RunAllAtOnce(int node, Composite& task);
    void Begin(int node);
    void Finish(int node);
    void EndBelow(int node);
    void AskWatched();
    void TakeOver(const Watch& watch, EStatus answer);
    void Remember(int condition, EStatus answer);
    void MoveWatches(int finished);
    int CompositeAbove(int node) const;
};

}  // namespace brakken
