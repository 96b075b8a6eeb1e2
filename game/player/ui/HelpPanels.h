// How to play, and whom to thank. Both open from the settings.
#pragma once

#include "game/player/ui/UIBase.h"

namespace brakken {

class ControlInstructionPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;
    void OnClick();  // the next page; after the last it closes

private:
    Ref<Object> m_pGameControllerImageGo, m_pKeyboardImageGo;  // the pages
};

class SupportNamePanel : public UIBase {};

}  // namespace brakken
