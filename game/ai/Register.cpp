/*
 * Calls the registering function of each group of tasks, and that of the marks, so that one call
 * to RegisterMinds covers them all.
 */
#include "game/ai/Register.h"

namespace brakken {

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
    RegisterBackpackTasks();
    RegisterCampaignTasks();
    RegisterMarks();
}

}  // namespace brakken
