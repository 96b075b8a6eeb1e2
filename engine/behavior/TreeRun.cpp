/*
 * Runs the tasks of one component through a tree asset that is only read. Tasks and node states
 * lie in two vectors with the same index as the asset's nodes. Each tick first asks the watched
 * conditions; a changed answer ends what runs and prepares the path to that condition, then Run
 * goes down from node 0 and keeps running children in the states for the next tick. Conditions
 * enter the watch list when they answer and move up or leave it when their composite finishes. Any
 * task may stop the tree, so code that has called one must look at m_bStopped before it goes on.
 */
#include "engine/behavior/TreeRun.h"

#include "engine/behavior/BehaviorTree.h"
#include "engine/platform/Log.h"
#include "engine/scene/World.h"

namespace brakken {

// Two passes, because a field may refer to a task further down: first all named tasks are made and
// mapped from their originals, then their fields are copied with the full map. Unnamed tasks stay
// null until TaskOf needs them.
TreeRun::TreeRun(std::shared_ptr<const TreeAsset> asset, BehaviorTree& owner)
    : m_pAsset(std::move(asset)), m_Owner(owner), m_pTasks(m_pAsset->m_pNodes.size()), m_pStates(m_pTasks.size()) {
    m_pWatches.reserve(16);
    // Others may refer to those with a name, which is therefore complete from the beginning.
    for (size_t i = 0; i < m_pTasks.size(); ++i) {
        const Task* original = m_pAsset->m_pNodes[i].m_pOriginal.get();
        if (original->m_sName.empty()) continue;
        m_pTasks[i] = m_pAsset->MakeTask(i, owner);
        m_pNamed[original] = m_pTasks[i].get();
    }
    for (size_t i = 0; i < m_pTasks.size(); ++i) {
        if (m_pTasks[i]) m_pAsset->CopyFields(i, *m_pTasks[i], m_pNamed);
    }
}

// A soldier's tree has hundreds of tasks, of which most never run in his life.
Task& TreeRun::TaskOf(int node) {
    const auto index = static_cast<size_t>(node);
    if (!m_pTasks[index]) {
        m_pTasks[index] = m_pAsset->MakeTask(index, m_Owner);
        m_pAsset->CopyFields(index, *m_pTasks[index], m_pNamed);
        // Wake comes after the fields are copied, as it reads them. Named tasks do not pass
        // through here and are woken by TreeRun::Wake.
        Call(node, &Task::Wake);
    }
    return *m_pTasks[index];
}

// Decorators in between are skipped, so a condition below an Inverter still belongs to the
// composite above it. Gives -1 if there is none.
int TreeRun::CompositeAbove(int node) const {
    for (int at = m_pAsset->m_pNodes[static_cast<size_t>(node)].m_iParent; at >= 0;
         at = m_pAsset->m_pNodes[static_cast<size_t>(at)].m_iParent) {
        if (m_pAsset->m_pNodes[static_cast<size_t>(at)].m_eKind == ETaskKind::Composite) return at;
    }
    return -1;
}

void TreeRun::Wake() {
    for (size_t i = 0; i < m_pTasks.size(); ++i) {
        if (m_pTasks[i]) Call(static_cast<int>(i), &Task::Wake);
    }
}

EStatus TreeRun::Tick() {
    // Clears the sign of an earlier stop, without which Run would give up at once.
    m_bStopped = false;
    AskWatched();
    return m_bStopped ? EStatus::Inactive : Run(0);
}

void TreeRun::End() {
    // Set before any task is ended: if a task called this, the Run calls still on the stack see it
    // and return without touching the tree further.
    m_bStopped = true;
    if (!m_pStates.empty()) EndBelow(0);
    m_pWatches.clear();
}

std::string TreeRun::Called() const {
    const auto index = static_cast<size_t>(m_iCalled);
    return m_pAsset->m_pNodes[index].m_pType->m_sName + " (" + m_pAsset->m_pNodes[index].m_sPlace + ") in " +
           m_Owner.Path() + ", " + Whose(m_Owner);
}

// Used for Wake and End, where an exception is logged and the rest goes on, so one failing End
// does not keep other tasks from ending. Start and Update are called directly; their exceptions
// leave Tick, with m_iCalled still naming the task.
void TreeRun::Call(int node, void (Task::*step)()) {
    m_iCalled = node;
    try {
        (m_pTasks[static_cast<size_t>(node)].get()->*step)();
    } catch (const std::exception& error) {
        Log::Error(Called(), error);
    }
}

void TreeRun::Begin(int node) {
    NodeState& state = m_pStates[static_cast<size_t>(node)];
    // Active before Start is called, so a task that stops the tree or throws there still gets its
    // End.
    state.m_bActive = true;
    state.m_iRunning = -1;
    Task& task = TaskOf(node);
    m_iCalled = node;
    task.Start();
}

void TreeRun::Finish(int node) {
    NodeState& state = m_pStates[static_cast<size_t>(node)];
    if (!state.m_bActive) return;
    // Cleared before End is called, so a task that stops the tree from its End is not ended a
    // second time.
    state.m_bActive = false;
    state.m_bAnswered = false;
    state.m_iRunning = -1;
    Call(node, &Task::End);
}

// Ends the running tasks from here down, leaves first.
void TreeRun::EndBelow(int node) {
    // An inactive node has nothing running below it, so the whole branch can be skipped.
    if (!m_pStates[static_cast<size_t>(node)].m_bActive) return;
    for (const int child : m_pAsset->m_pNodes[static_cast<size_t>(node)].m_pChildren) EndBelow(child);
    std::erase_if(m_pWatches, [node](const Watch& watch) { return watch.m_iAnchor == node; });
    Finish(node);
}

EStatus TreeRun::Run(int node) {
    const auto index = static_cast<size_t>(node);
    const TreeNode& info = m_pAsset->m_pNodes[index];
    Task& task = TaskOf(node);
    if (task.m_bDisabled) return EStatus::Inactive;

    NodeState& state = m_pStates[index];
    EStatus status;
    // TakeOver has already asked this condition. Its answer is used up here without another Start,
    // and it is watched again from its own composite.
    if (state.m_bAnswered) {
        state.m_bAnswered = false;
        Remember(node, state.m_eAnswer);
        return state.m_eAnswer;
    }
    if (!state.m_bActive) Begin(node);
    // Start may have stopped the tree.
    if (m_bStopped) return EStatus::Inactive;

    switch (info.m_eKind) {
        case ETaskKind::Composite: {
            Composite& composite = static_cast<Composite&>(task);
            status = composite.RunsAllAtOnce() ? RunAllAtOnce(node, composite) : RunComposite(node, composite);
            break;
        }
        case ETaskKind::Decorator: {
            Decorator& decorator = static_cast<Decorator&>(task);
            const int child = info.m_pChildren.front();
            // A child whose answer is waiting after TakeOver counts as going on, though it is not
            // active, so MayRun is not asked for it.
            const bool goesOn =
                m_pStates[static_cast<size_t>(child)].m_bActive || m_pStates[static_cast<size_t>(child)].m_bAnswered;
            if (!goesOn && !decorator.MayRun()) {
                status = EStatus::Failure;
                break;
            }
            if (goesOn && (status = decorator.Cut()) != EStatus::Inactive) {
                EndBelow(child);
                break;
            }
            status = Run(child);
            // If Decide turns the answer into Running, the decorator stays active over an inactive
            // child, and the next tick asks MayRun and begins the child again.
            if (!m_bStopped && status != EStatus::Running) status = decorator.Decide(status);
            break;
        }
        default:
            m_iCalled = node;
            status = task.Update();
            break;
    }
    if (m_bStopped) return EStatus::Inactive;
    if (status == EStatus::Running) return status;
    // Must come before the parent finishes, since MoveWatches then decides whether this watch is
    // kept.
    if (info.m_eKind == ETaskKind::Conditional) Remember(node, status);
    if (info.m_eKind == ETaskKind::Composite) MoveWatches(node);
    Finish(node);
    // Inactive is kept for disabled tasks. A composite whose children are all disabled therefore
    // answers Success.
    return status == EStatus::Inactive ? EStatus::Success : status;
}

EStatus TreeRun::RunComposite(int node, Composite& task) {
    const TreeNode& info = m_pAsset->m_pNodes[static_cast<size_t>(node)];
    NodeState& state = m_pStates[static_cast<size_t>(node)];
    EStatus last = EStatus::Inactive;
    // Several children can run in one tick. If the second child is running, m_iRunning stays 1 and
    // the next tick goes straight on with it, without asking CanExecute or CurrentChild.
    // CanExecute has to become false at some point, or the tick never ends.
    while (state.m_iRunning >= 0 || task.CanExecute()) {
        if (state.m_iRunning < 0) {
            state.m_iRunning = task.CurrentChild();
            // A negative index becomes a huge one in the cast, so this check catches both sides.
            if (static_cast<size_t>(state.m_iRunning) >= info.m_pChildren.size()) {
                state.m_iRunning = -1;
                return EStatus::Failure;
            }
        }
        const EStatus status = Run(info.m_pChildren[static_cast<size_t>(state.m_iRunning)]);
        if (m_bStopped || status == EStatus::Running) return status;
        state.m_iRunning = -1;
        if (status != EStatus::Inactive) last = status;  // else it is disabled, and has no say
        task.ChildExecuted(status);
    }
    return task.Result(last);
}

EStatus TreeRun::RunAllAtOnce(int node, Composite& task) {
    const TreeNode& info = m_pAsset->m_pNodes[static_cast<size_t>(node)];
    NodeState& state = m_pStates[static_cast<size_t>(node)];
    // m_iRunning serves here only as a mark that the first pass has begun, in which all children
    // may start.
    const bool first = state.m_iRunning < 0;
    state.m_iRunning = 0;
    for (const int child : info.m_pChildren) {
        if (!first && !m_pStates[static_cast<size_t>(child)].m_bActive) continue;  // it has ended before
        const EStatus status = Run(child);
        if (m_bStopped) return EStatus::Inactive;
        if (status == EStatus::Running) continue;
        task.ChildExecuted(status);
        if (task.CanExecute()) continue;
        // Children that have ended are inactive and passed over, so only those still running get
        // their End.
        for (const int other : info.m_pChildren) EndBelow(other);
        return task.Result(status);
    }
    return EStatus::Running;
}

// Watched conditions.

void TreeRun::Remember(int condition, EStatus answer) {
    const int owner = CompositeAbove(condition);
    if (owner < 0 || m_pAsset->m_pNodes[static_cast<size_t>(owner)].m_eAbort == EAbort::None) return;
    for (Watch& watch : m_pWatches) {
        if (watch.m_iCondition != condition) continue;
        // There is one watch for each condition. A new answer also brings the anchor back from a
        // composite further up to its owner, which is running again.
        watch = {condition, owner, owner, answer};
        return;
    }
    m_pWatches.push_back({condition, owner, owner, answer});
}

// A composite has finished. Its conditions go on being watched where they may end what runs after it.
void TreeRun::MoveWatches(int finished) {
    const EAbort abort = m_pAsset->m_pNodes[static_cast<size_t>(finished)].m_eAbort;
    const bool watchesOn = abort == EAbort::LowerPriority || abort == EAbort::Both;
    const int above = watchesOn ? CompositeAbove(finished) : -1;
    if (above >= 0) {
        for (Watch& watch : m_pWatches) {
            if (watch.m_iAnchor == finished) watch.m_iAnchor = above;
        }
    } else {
        std::erase_if(m_pWatches, [finished](const Watch& watch) { return watch.m_iAnchor == finished; });
    }
}

void TreeRun::AskWatched() {
    for (size_t i = 0; i < m_pWatches.size(); ++i) {  // by index: a task may stop the tree, which empties the list
        const Watch watch = m_pWatches[i];
        const EAbort abort = m_pAsset->m_pNodes[static_cast<size_t>(watch.m_iOwner)].m_eAbort;
        // The anchor equals the owner as long as the owner itself runs; LowerPriority counts only
        // after that.
        if (watch.m_iAnchor == watch.m_iOwner && abort == EAbort::LowerPriority) continue;
        Task& condition = TaskOf(watch.m_iCondition);
        if (condition.m_bDisabled) continue;
        m_iCalled = watch.m_iCondition;
        condition.Start();
        const EStatus answer = condition.Update();
        condition.End();
        if (m_bStopped) return;
        // The first change decides the tick. TakeOver alters the list, so the loop cannot go on
        // after it.
        if (answer != watch.m_eAnswer) return TakeOver(watch, answer);
    }
}

// Ends what runs below the anchor and makes the condition's branch the running one, with its answer at hand.
void TreeRun::TakeOver(const Watch& watch, EStatus answer) {
    const std::vector<TreeNode>& nodes = m_pAsset->m_pNodes;
    std::vector<int> path{watch.m_iCondition};
    while (path.back() != watch.m_iAnchor) path.push_back(nodes[static_cast<size_t>(path.back())].m_iParent);

    // The last entry of the path is the anchor, so the one before it is the anchor's child that
    // holds the condition.
    const int branch = nodes[static_cast<size_t>(path[path.size() - 2])].m_iIndexInParent;
    for (const int child : nodes[static_cast<size_t>(watch.m_iAnchor)].m_pChildren) EndBelow(child);
    // Conditions further down the order no longer have a say over what runs now.
    std::erase_if(m_pWatches, [&](const Watch& other) {
        if (other.m_iAnchor != watch.m_iAnchor) return false;
        int at = other.m_iCondition;
        while (nodes[static_cast<size_t>(at)].m_iParent != watch.m_iAnchor)
            at = nodes[static_cast<size_t>(at)].m_iParent;
        // The condition's own watch goes too; Run enters it again when it uses the waiting answer.
        return nodes[static_cast<size_t>(at)].m_iIndexInParent >= branch;
    });
    // From the anchor down to the condition's parent. Begin has to come first, as it resets
    // m_iRunning and calls Start, which would undo what ConditionalAbort sets.
    for (size_t i = path.size() - 1; i > 0; --i) {
        const int node = path[i];
        if (!m_pStates[static_cast<size_t>(node)].m_bActive) Begin(node);
        const int child = nodes[static_cast<size_t>(path[i - 1])].m_iIndexInParent;
        m_pStates[static_cast<size_t>(node)].m_iRunning = child;
        if (nodes[static_cast<size_t>(node)].m_eKind == ETaskKind::Composite) {
            static_cast<Composite&>(TaskOf(node)).ConditionalAbort(child);
        }
    }
    NodeState& state = m_pStates[static_cast<size_t>(watch.m_iCondition)];
    state.m_bAnswered = true;
    state.m_eAnswer = answer;
}

}  // namespace brakken
