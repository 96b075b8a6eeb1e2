// A behaviour tree that runs for one object.
//
// Trees are files of tasks (assets/trees/PATH.yaml), read once; each component has task objects of its own, whose
// fields last between runs. Nothing runs but in Tick.
#pragma once

#include "engine/behavior/Task.h"
#include "engine/scene/Component.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class BehaviorTree : public Component {
public:
    using Variables = std::map<std::string, TreeVariable, std::less<>>;

    BehaviorTree();
    ~BehaviorTree() override;
    static void Describe(Fields& f);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroy() override;

    // Ends what runs and takes another tree; the variables are set before its tasks wake. The same path again begins
    // anew.
    void SetTree(std::string_view path, Variables variables = {});
    const std::string& Path() const { return m_sPath; }

    // Asks watched conditions again, then goes on until only running leaves remain; each leaf updates once at most.
    EStatus Tick();
    EStatus Status() const { return m_eStatus; }

    void Stop();  // ends all running tasks; the next tick begins at the root

    void SetVariable(std::string_view name, TreeVariable value) {
        m_pVariables.insert_or_assign(std::string(name), std::move(value));
    }

    void SendEvent(std::string_view name);
    bool TakeEvent(std::string_view name);  // true once for each event sent

    Task* FindTask(std::string_view name) const;

private:
    friend class Task;
    std::string m_sPath;
    Variables m_pVariables;
    std::vector<std::string> m_pEvents;
    std::unique_ptr<TreeRun> m_pRun;
    std::vector<std::unique_ptr<TreeRun>> m_pReplaced;  // a task may change the tree it runs in
    EStatus m_eStatus = EStatus::Inactive;
    bool m_bPaused = true;
    bool m_bTicking = false;
};

void RegisterBehaviorComponents();
std::vector<std::string> CheckTree(const std::string& file);  // what is wrong in a tree file
void ForgetTrees();                                           // files are read anew

}  // namespace brakken
