/*
 * Ties the talk code to the engine at start-up. RegisterTalk hands over the components first, then
 * the operations of TalkPanel and NarratPanel under their names, and at last calls the other
 * parts, which register their own actions, clips and panels. The strings are keys, so their
 * spelling, odd or not, has to match wherever the same names are used.
 */
#include "game/player/talk/Register.h"

#include "engine/scene/ComponentType.h"
#include "engine/ui/Operation.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/NarratPanel.h"
#include "game/player/talk/TalkPanel.h"

namespace brakken {

void RegisterTalk() {
    RegisterComponent<DialogueManager>("DialogueManager");
    RegisterComponent<TalkPanel>("TalkPanel");
    RegisterComponent<NarratPanel>("NarratPanel");
    RegisterComponent<TurnsView>("TurnsView");
    // OnSeletedA to OnSeletedC are registered once more in RegisterStoryPanels, there for
    // ConversationNarratePanel.
    RegisterOperation("OnTalkClose", &TalkPanel::OnTalkClose);
    RegisterOperation("OnSeletedA", &TalkPanel::OnSeletedA);
    RegisterOperation("OnSeletedB", &TalkPanel::OnSeletedB);
    RegisterOperation("OnSeletedC", &TalkPanel::OnSeletedC);
    RegisterOperation("OnSeletedD", &TalkPanel::OnSeletedD);
    RegisterOperation("OnSeletedE", &TalkPanel::OnSeletedE);
    RegisterOperation("OnADHeroRecruit", &TalkPanel::OnADHeroRecruit);
    RegisterOperation("OnADBulkRecruit", &TalkPanel::OnADBulkRecruit);
    RegisterOperation("OnADMercenaryRecruit", &TalkPanel::OnADMercenaryRecruit);
    RegisterOperation("OnNarratClose", &NarratPanel::OnNarratClose);
    RegisterHiring();
    RegisterArmyTalks();
    RegisterRestTalks();
    RegisterPanelTalks();
    RegisterTalkQuestions();
    RegisterTalkTriggers();
    RegisterTalker();
    RegisterStoryClips();
    RegisterStoryPanels();
    RegisterTalkTasks();
    RegisterDialogueCheck();
}

}  // namespace brakken
