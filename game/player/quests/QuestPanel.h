// The log: all quests that the player has taken, and beside them the one he looks at, which he can follow or give up.
#pragma once

#include "game/player/ui/ListPanels.h"
#include "game/tables/data/TownTypes.h"

#include <memory>
#include <vector>

namespace brakken {

class QuestDetailSubPanel;
class Text;
struct Quest;

class QuestPanel : public ScrollViewUIBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void InitArgs(const PanelArgs& args) override;
    void RefreshUI() override;
    void DisablePanel() override;
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;
    void OnDestroy() override { m_bIsShowing = false; }

    void Rebuild();

    static inline bool m_bIsShowing = false;  // then all quests of the list are current
    std::vector<std::shared_ptr<Quest>> m_pQuestList;
    Ref<QuestDetailSubPanel> m_pQuestDetailSubPanel;

private:
    Ref<Text> m_pTitleNameText, m_pMainText;
};

class QuestRow : public IndexActiveRowView {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, const std::shared_ptr<Quest>& quest, QuestPanel& panel);
    void OnClick();

private:
    Ref<Text> m_pContentText, m_pSceneNameText, m_pMainText;
    Ref<Object> m_pMainTextGo;
    Ref<QuestPanel> m_pPanel;
    std::shared_ptr<Quest> m_pQuest;
};

class QuestDetailSubPanel : public Component {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, const std::shared_ptr<Quest>& quest, QuestPanel& panel);
    void OnAbandon();
    void OnTop();
    void Hide();
    bool Shows(const Quest& quest) const;

private:
    Ref<Text> m_pNameText, m_pDescriptionText, m_pAbandonText, m_pTopText;
    Ref<QuestPanel> m_pPanel;
    std::shared_ptr<Quest> m_pQuest;
    int m_iIndex = -1;
};

void RegisterQuestPanel();

}  // namespace brakken
