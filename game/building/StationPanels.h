// The panels that buildings open for the player.
#pragma once

#include "game/data/ItemRecords.h"

namespace brakken {

class Build;
class WorkTable;

// What can be made there; `chooses`: only what it is to make by itself.
void ShowWorkTable(WorkTable& station, bool withLearnt, bool chooses);
void ShowContainer(Build& box);

// Whether the player looks at the queue of this station now. Then he gets what it finishes.
bool IsWatched(const WorkTable& station);
StackList* ReceiverOfWatched();
void ShowProgress(StackItem* order, float readyTime);  // of the station that he looks at
void RefreshWatched();

void RegisterBuildingTalks();

}  // namespace brakken
