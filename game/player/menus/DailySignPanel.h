// Gifts for those who come back: one a day, for fourteen days from the first visit on. A missed day is lost.
#pragma once

#include "game/player/ui/ListPanels.h"
#include "game/player/ui/StackUnitBase.h"

#include <vector>

namespace brakken {

class Text;

class DailySignCell : public IndexGradeCellView {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, const StackUnitBase* entry);

private:
    Ref<Text> m_pNameText, m_pDayText;
    Ref<Object> m_pContainer, m_pBackGroundGo;
    Ref<Object> m_pSelectedImageGo, m_pSignedTextGo;  // marks of today, and of what was taken
};

class DailySignRow : public IndexActiveRowView {
public:
    static void Describe(Fields& f);
    void SetInfo(int firstIndex, const RewardList& list);

private:
    std::vector<Ref<DailySignCell>> m_pDailySignCellArray;
};

class DailySignPanel : public ScrollViewUIBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void InitArgs(const PanelArgs& args) override;  // goes at once when there is nothing for today
    void OnClose() override;                        // takes today's gift
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

    void OnDoubleDailySign();  // for a video

private:
    RewardList m_pStackUnitBaseList;  // by day
    Ref<Text> m_pTitleNameText, m_pConfirmText, m_pDoubleDailySignText;
};

}  // namespace brakken
