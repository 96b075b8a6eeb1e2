/*
 * Two pages share one panel, and which of them is active is the whole state: InitArgs puts up the
 * first, OnClick goes on to the second and then closes.
 */
#include "game/player/ui/HelpPanels.h"

#include "engine/scene/Object.h"

namespace brakken {

void ControlInstructionPanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("GameControllerImageGo", &ControlInstructionPanel::m_pGameControllerImageGo);
    f("KeyboardImageGo", &ControlInstructionPanel::m_pKeyboardImageGo);
}

void ControlInstructionPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pGameControllerImageGo->SetActive(true);
    m_pKeyboardImageGo->SetActive(false);
}

void ControlInstructionPanel::OnClick() {
    // Asked before the pages change, or the first click would close the panel at once.
    if (m_pKeyboardImageGo->IsActiveSelf()) return OnClose();
    m_pGameControllerImageGo->SetActive(false);
    m_pKeyboardImageGo->SetActive(true);
}

}  // namespace brakken
