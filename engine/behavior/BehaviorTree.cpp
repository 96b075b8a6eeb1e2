/*
 * Runs a behavior tree for an object and keeps its variables, events and last status. SetTree
 * builds a TreeRun from an asset, Tick advances it, and Stop or an exception ends it. Tasks reach
 * the object and the variables through their tree. A task may change the tree in the middle of a
 * tick, so replaced runs are kept until that tick is over.
 */
#include "engine/behavior/BehaviorTree.h"

#include "engine/behavior/TreeRun.h"
#include "engine/platform/Log.h"
#include "engine/scene/Object.h"

#include <algorithm>

namespace brakken {

std::span<const EnumEntry> EnumEntriesOf(EStatus) {
    // Static because the span only points at the entries and must not outlive them.
    static constexpr EnumEntry entries[] = {{0, "Inactive"}, {1, "Failure"}, {2, "Success"}, {3, "Running"}};
    return entries;
}

std::span<const EnumEntry> EnumEntriesOf(EAbort) {
    static constexpr EnumEntry entries[] = {{0, "None"}, {1, "Self"}, {2, "LowerPriority"}, {3, "Both"}};
    return entries;
}

namespace {
// Made at first use, so types can be registered during static initialization in whatever order
// that happens.
std::map<std::string, TaskType, std::less<>>& TaskTypes() {
    static std::map<std::string, TaskType, std::less<>> types;
    return types;
}
}  // namespace

const TaskType* FindTaskType(std::string_view name) {
    const auto found = TaskTypes().find(name);
    return found == TaskTypes().end() ? nullptr : &found->second;
}

TaskType& NewTaskType(std::string_view name) {
    // A known name gives back its existing entry. Entries do not move, so the reference stays good
    // as more types come.
    TaskType& type = TaskTypes()[std::string(name)];
    type.m_sName = name;
    return type;
}

Object& Task::GetObject() const {
    return m_pTree->GetObject();
}

const TreeVariable* Task::FindVariable(std::string_view name) const {
    // The pointer is good only until SetTree replaces the variables.
    const auto found = m_pTree->m_pVariables.find(name);
    return found == m_pTree->m_pVariables.end() ? nullptr : &found->second;
}

void Task::SetVariable(const std::string& name, TreeVariable value) const {
    m_pTree->SetVariable(name, std::move(value));
}

BehaviorTree::BehaviorTree() = default;
BehaviorTree::~BehaviorTree() = default;

void BehaviorTree::Describe(Fields& f) {
    f("Path", &BehaviorTree::m_sPath);
}

void BehaviorTree::OnEnabled() {
    m_bPaused = false;
    // Starts the tree the first time only; later a paused run goes on. Variables set before that
    // are handed over and take precedence over the asset's.
    if (!m_pRun && !m_sPath.empty()) SetTree(m_sPath, std::move(m_pVariables));
}

void BehaviorTree::OnDisabled() {
    m_bPaused = true;
}

// Without end steps: what they would let go of is going too.
void BehaviorTree::OnDestroy() {
    if (m_pRun) m_pRun->m_bStopped = true;
}

void BehaviorTree::SetTree(std::string_view path, Variables variables) {
    if (m_pRun) {
        // End comes before the variables are replaced, so end steps still see the old ones.
        m_pRun->End();
        m_pReplaced.push_back(std::move(m_pRun));
    }
    // During a tick the old run's code is still on the call stack, so Tick drops it afterwards.
    if (!m_bTicking) m_pReplaced.clear();
    m_sPath = path;
    m_pVariables = std::move(variables);
    m_pEvents.clear();
    m_eStatus = EStatus::Inactive;
    const std::shared_ptr<const TreeAsset> asset = path.empty() ? nullptr : TreeAsset::Find(m_sPath);
    if (!asset) return;
    for (const auto& [name, value] : asset->m_pVariables) m_pVariables.emplace(name, value);  // given ones hold
    m_pRun = std::make_unique<TreeRun>(asset, *this);
    m_pRun->Wake();
}

EStatus BehaviorTree::Tick() {
    if (!m_pRun || m_bPaused || m_bTicking) return m_eStatus;
    m_bTicking = true;
    TreeRun* run = m_pRun.get();
    EStatus status = EStatus::Failure;
    try {
        status = run->Tick();
    } catch (const std::exception& error) {
        Log::Error(run->Called(), error);
        run->End();
    }
    // If a task has changed the tree, the old result must not become the new tree's status. The
    // old run still exists here, so the new one cannot have its address.
    if (m_pRun.get() == run) m_eStatus = status;
    m_bTicking = false;
    m_pReplaced.clear();
    return m_eStatus;
}

void BehaviorTree::Stop() {
    if (m_pRun) m_pRun->End();
    m_eStatus = EStatus::Inactive;
}

void BehaviorTree::SendEvent(std::string_view name) {
    // Events wait until a task takes them or SetTree clears them; one sent twice can be taken
    // twice.
    m_pEvents.emplace_back(name);
}

bool BehaviorTree::TakeEvent(std::string_view name) {
    const auto found = std::ranges::find(m_pEvents, name);
    if (found == m_pEvents.end()) return false;
    m_pEvents.erase(found);
    return true;
}

Task* BehaviorTree::FindTask(std::string_view name) const {
    if (!m_pRun) return nullptr;
    for (const auto& task : m_pRun->m_pTasks) {
        // Entries can be null. Of several tasks with the same name, the first is returned, and it
        // belongs to the run.
        if (task && task->Name() == name) return task.get();
    }
    return nullptr;
}

}  // namespace brakken
