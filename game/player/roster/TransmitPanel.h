// Towns that the player can be in at once.
#pragma once

#include "game/player/ui/ListPanels.h"

#include <vector>

namespace brakken {

class Text;

class TransmitRow : public IndexActiveRowView {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, int town);
    void OnClick();

private:
    Ref<Text> m_pSceneNameText;
    int m_iTownOrSceneName = 0;
};

class TransmitPanel : public ScrollViewUIBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void InitArgs(const PanelArgs& args) override;
    void RefreshUI() override;
    void DisablePanel() override;
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

private:
    Ref<Text> m_pTitleNameText;
};

// A list without behaviour of its own.
class CampPanel : public ScrollViewUIBase {};

}  // namespace brakken
