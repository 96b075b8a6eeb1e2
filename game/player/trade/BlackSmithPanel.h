// Gear that a smith offers, each a grade higher once it was paid for.
#pragma once

#include "game/player/trade/GoodsRow.h"

#include <vector>

namespace brakken {

class BlackSmithPanel;
class ItemDetailSubPanel;
class Text;

class BlackSmithRow : public GoodsRow {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, EItemType type, BlackSmithPanel& panel);
    void OnClick();

private:
    Ref<Text> m_pNameText, m_pPriceText;
    Ref<BlackSmithPanel> m_pBlackSmithPanel;
};

class BlackSmithPanel : public ScrollViewUIBase {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;
    void RefreshUI() override;
    void DisablePanel() override;
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

    Ref<ItemDetailSubPanel> m_pItemDetailSubPanel;

private:
    std::vector<EItemType> m_pItemTypeList;   // base types
    std::vector<EItemType> m_pShownTypeList;  // what he offers of each now
    Ref<Text> m_pTitleNameText, m_pCoinText;
};

}  // namespace brakken
