#pragma once

namespace brakken {

void RegisterQuests();

// Its parts, each in the file of its name.
void RegisterQuestConditions();
void RegisterDeliveries();
void RegisterEmptyPurse();
void RegisterFirstFoes();
void RegisterMainQuestSteps();
void RegisterMuster();
void RegisterPeddling();
void RegisterQuestPlaces();
void RegisterQuestScene();
void RegisterQuestCatalog();
void RegisterQuestTalks();

}  // namespace brakken
