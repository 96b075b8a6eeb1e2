// Tasks that let a role speak.
#include "game/base/core/Clock.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/world/ai/Tasks.h"

namespace brakken {

namespace {

// Does what the end of a talk would do, once a second at most.
class DialogueAction : public ImmediateAction {
public:
    static void Describe(Fields& f) { f("Dialogue", &DialogueAction::m_sDialogue); }
    bool Act() override {
        if (!m_pTimeClock.IsOver()) return false;
        m_pTimeClock.Restart();
        DialogueManager::CallBackAction(m_sDialogue);
        return true;
    }

private:
    std::string m_sDialogue;
    Clock m_pTimeClock{1};
};

// Opens this talk, unless somebody talks already.
class AnswerAction : public ImmediateAction {
public:
    static void Describe(Fields& f) { f("DialogueContainer", &AnswerAction::m_sDialogueContainer); }
    bool Act() override {
        DialogueManager& talks = *DialogueManager::Instance();
        const auto talk = DialogueContainer::Find(m_sDialogueContainer);
        if (!talk || !talks.m_bNarratIsFinish) return false;
        talks.ShowTalkCore(talk, -1);
        return true;
    }

private:
    std::string m_sDialogueContainer;  // its name
};

}  // namespace

void RegisterTalkTasks() {
    RegisterTask<DialogueAction>("Dialogue");
    RegisterTask<AnswerAction>("Answer");
}

}  // namespace brakken
