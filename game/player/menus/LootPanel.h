// What was won or lost, as a grid of seven in a row: the loot of a battle, and the short news of something gained.
#pragma once

#include "game/base/core/Clock.h"
#include "game/player/ui/ListPanels.h"
#include "game/player/ui/StackUnitBase.h"

#include <functional>
#include <optional>
#include <vector>

namespace brakken {

class Text;

class LootCell : public IndexGradeCellView {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, const StackUnitBase* entry);  // none: beyond the end of the list

    std::optional<StackUnitBase> m_pStackUnitBase;

private:
    void ShowContent(const StackUnitBase& entry);

    Ref<Text> m_pNameText, m_pCountText;
    Ref<Object> m_pContainer;     // icon, count and frame
    Ref<Object> m_pBackGroundGo;  // the whole slot
    Ref<Object> m_pFallenGo;      // marks people, who were lost
};

class LootRow : public IndexActiveRowView {
public:
    static void Describe(Fields& f);
    void SetInfo(int firstIndex, const RewardList& list);

private:
    std::vector<Ref<LootCell>> m_pLootCellArray;
};

class LootList : public ScrollViewUIBase {
public:
    static void Describe(Fields& f);
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

protected:
    void Show(const PanelArgs& args, std::string_view title);

    RewardList m_pStackUnitBaseList;

private:
    Ref<Text> m_pTitleNameText;
};

// Stays until the player closes it. Its only argument is a RewardList.
class LootPanel : public LootList {
public:
    void InitArgs(const PanelArgs& args) override;
    void DisablePanel() override;

    std::function<void()> m_pCallBackAction;  // once it is closed

private:
    void FitCard();
};

enum class LootMessageAnchor { None, Top, Bottom };

// Goes by itself after a moment. Its arguments are a RewardList and where to stand. While it is shown it takes no news:
// hide it first.
class LootMessage : public LootList {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;
    void Update() override;

private:
    void FitGlass();

    Clock m_pClock{3};
    Ref<Rectangle> m_pScrollViewRectTransform;
};

}  // namespace brakken
