#pragma once

namespace brakken {

void RegisterMinds();  // all tasks that trees are made of

// The families, each beside its tasks.
void RegisterBasicTasks();
void RegisterChanceTasks();
void RegisterButtonTasks();
void RegisterOrderTasks();
void RegisterDistanceTasks();
void RegisterViewTasks();
void RegisterHoldingTasks();
void RegisterJudgementTasks();
void RegisterStateTasks();
void RegisterAreaTasks();
void RegisterMoveTasks();
void RegisterFocusTasks();
void RegisterFormationTasks();
void RegisterEscortTasks();
void RegisterBackpackTasks();
void RegisterPropTasks();
void RegisterPlaceTasks();
void RegisterChargeTasks();
void RegisterCampaignTasks();

}  // namespace brakken
