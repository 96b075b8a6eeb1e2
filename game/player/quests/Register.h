#pragma once

namespace brakken {

void RegisterQuests();

// Its parts, each in the file of its name.
void RegisterQuestConditions();
void RegisterDeliveries();
void RegisterMainQuestSteps();
void RegisterQuestScene();
void RegisterQuestCatalog();
void RegisterQuestTalks();

}  // namespace brakken
