// What a dealer has today. Goods stay for a while, also over restarts; the backpack stands beside them.
#pragma once

#include "game/player/trade/GoodsRow.h"

#include <memory>
#include <string>

namespace brakken {

class Character;
class ItemDetailSubPanel;
class ShopPanel;
class Text;

class ShopRow : public GoodsRow {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, const std::shared_ptr<ShopItemData>& good, ShopPanel& panel);
    void OnClick();

private:
    Ref<Text> m_pNameText, m_pPriceText;
    Ref<ShopPanel> m_pShopPanel;
    std::shared_ptr<ShopItemData> m_pShopItemData;
};

class ShopPanel : public ScrollViewUIBase {
public:
    static constexpr int kLobbyShop = -9999;

    static void ShowShopPanel(const ShopGoods& goods, int shopId);
    static void ShowShopPanel(const Character& dealer);
    static void ShowLobbyShop();  // what the dealers of the player's town have

    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // the ShopGoods, the shop's number
    void RefreshUI() override;
    void DisablePanel() override;
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

    void ShopRefresh();  // new goods, if it is time
    void SaveData() const;
    bool TakeFromStock(const std::shared_ptr<ShopItemData>& good);  // one purchase; true when it was the last
    void OnADRefreshImmediately();

    int m_iShopId = kLobbyShop;
    ShopGoods m_pShopItemDataList;
    Ref<ItemDetailSubPanel> m_pItemDetailSubPanel;

private:
    void Roll();

    ShopGoods m_pArgsShopItemDataTempList;
    Ref<Text> m_pTitleNameText, m_pCoinText;
};

// The lobby's shop and the open one may draw new goods; that one does so at once.
void ResetShopRefreshTimes();

}  // namespace brakken
