#include "game/player/ui/HelpPanels.h"

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "game/bodies/match/Match.h"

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
    if (m_pKeyboardImageGo->IsActiveSelf()) return OnClose();
    m_pGameControllerImageGo->SetActive(false);
    m_pKeyboardImageGo->SetActive(true);
}

// Nobody dies while he reads whom to thank.
void SupportNamePanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    if (Match::Instance()) Time::Hold(this);
}

}  // namespace brakken
