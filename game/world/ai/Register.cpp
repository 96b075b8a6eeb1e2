/*
 * Registers the tasks that behaviour trees are built from, one family after another, and adds a
 * content check for the tree files. The check reads a tree and complains when its first node is
 * not a Repeater.
 */
#include "game/world/ai/Register.h"

#include "engine/behavior/TreeRun.h"
#include "engine/text/Value.h"
#include "game/base/core/ContentCheck.h"
#include "game/world/ai/PositionJobs.h"

namespace brakken {

namespace {

// A role whose tree has ended would stand there for ever.
std::vector<std::string> CheckRoot(const std::string& file) {
    try {
        // The first node counts as the root. The file's path goes into the message, so that the
        // complaint tells which tree to mend.
        if (TreeAsset::Read(file)->m_pNodes.front().m_pType->m_sName == "Repeater") return {};
        return {file + ": its root has to be a Repeater"};
    } catch (const ContentError&) {
        return {};  // told by the check of all trees
    }
}

}  // namespace

void RegisterMinds() {
    RegisterBasicTasks();
    RegisterChanceTasks();
    RegisterButtonTasks();
    RegisterOrderTasks();
    RegisterDistanceTasks();
    RegisterViewTasks();
    RegisterHoldingTasks();
    RegisterJudgementTasks();
    RegisterStateTasks();
    RegisterAreaTasks();
    RegisterMoveTasks();
    RegisterFocusTasks();
    RegisterFormationTasks();
    RegisterEscortTasks();
    RegisterBackpackTasks();
    RegisterPropTasks();
    RegisterPlaceTasks();
    RegisterChargeTasks();
    RegisterCampaignTasks();
    RegisterPositionJobs();
    AddContentChecker("trees/BehaviorTree", CheckRoot);
}

}  // namespace brakken
