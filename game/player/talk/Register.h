#pragma once

namespace brakken {

void RegisterTalk();

// Its parts, each in the file of its name.
void RegisterHiring();
void RegisterArmyTalks();
void RegisterRestTalks();
void RegisterPanelTalks();
void RegisterTalkQuestions();
void RegisterTalkTriggers();
void RegisterTalker();
void RegisterStoryClips();
void RegisterStoryPanels();
void RegisterTalkTasks();

}  // namespace brakken
