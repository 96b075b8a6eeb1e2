// The page about the town that the player is in: whose it is, who lives there, what its dealers sell.
#pragma once

#include "game/player/ui/UIBase.h"

namespace brakken {

class Text;

class TownInfoPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void InitArgs(const PanelArgs& args) override;
    void DisablePanel() override;

private:
    Ref<Text> m_pTownInfoText, m_pTitleNameText;
};

}  // namespace brakken
