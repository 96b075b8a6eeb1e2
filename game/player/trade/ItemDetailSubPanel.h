// One item in full, and what can be done with it here: it stands between a panel of goods and its neighbour, and is
// told by one of them what it shows. Which buttons it has depends on the panels that are open.
#pragma once

#include "game/player/ui/ListPanels.h"

#include <memory>
#include <string>

namespace brakken {

class BlackSmithPanel;
class ShopPanel;
class Slider;
class StackItemContainer;
class Text;
class WorkTableCell;
class WorkTablePanel;

class ItemDetailSubPanel : public IndexGradeItemCellView {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;

    // Of rows: a second tap on the same one closes it.
    void SetInfo(int index, ShopPanel& shop, const ItemInitial& record, std::shared_ptr<ShopItemData> good);
    void SetInfo(int index, WorkTablePanel& table, const ItemInitial& record);
    void SetInfo(int index, BlackSmithPanel& smith, const ItemInitial& record);
    // Of a slot.
    void SetInfo(int index, StackItemContainer& container, StackItem& slot);

    bool Shows(const ItemInitial& record) const { return IsInEffect() && m_pItemInitial == &record; }

    void OnBuyOrSale();
    void OnSell();  // the whole slot
    void OnThrow();
    void OnEquip();
    void OnSwitch();  // uses it
    void OnDeposit();
    void OnTake();
    void OnMake();
    void OnAdd();
    void OnSubtract();
    void OnBuyCountChanged(float value);

    void ShowMeansToMake();

    static bool IsAnyShown() { return !s_pShown.empty(); }
    static void HideAll();

    int m_iTotalPrice = 0;

private:
    struct Caption;
    static const Caption kCaptions[7];

    void ShowOrClose(const ItemInitial& record);
    void ShowItemInfo(int index, const ItemInitial& record);
    void ShowButtons();
    void MarkLikeliest();
    void ShowCount(int most, int value, bool isShown);
    void RefreshDescription();
    void AddMaterials();

    int Count() const;
    StackItem* Slot() const;  // none when it is no longer there, or the player can't do anything with it
    bool MayLeave(const StackItem& slot) const;
    void Buy();
    void SellFromSlot(int count);
    void Upgrade();
    void HandOver(StackItem& slot, StackItemContainer& target);
    void Hide();
    void AfterTrade();

    Ref<ShopPanel> m_pShopPanel;
    Ref<StackItemContainer> m_pStackItemContainer;
    Ref<BlackSmithPanel> m_pBlackSmithPanel;
    Ref<WorkTablePanel> m_pWorkTablePanel;
    StackItem* m_pStackItem = nullptr;
    std::shared_ptr<ShopItemData> m_pShopItemData;

    Ref<Text> m_pNameText, m_pDescriptionText, m_pTotalPriceText, m_pBuyOrSaleCountText;
    Ref<Slider> m_pBuyCountSlider;
    Ref<Object> m_pBuyOrSaleCountGo, m_pBuyOrSaleButtonGo, m_pThrowButtonGo, m_pEquipButtonGo, m_pDepositButtonGo,
        m_pTakeButtonGo, m_pSwitchButtonGo, m_pSellButtonGo, m_pMakeButtonGo, m_pWorkTableCellGroupGo;
    Ref<Text> m_pEquipText, m_pMakeText, m_pThrowText, m_pDepositText, m_pSellText, m_pTakeText, m_pSwitchText;
    std::vector<Ref<WorkTableCell>> m_pWorkTableCellList;

    static inline std::vector<ItemDetailSubPanel*> s_pShown;
};

}  // namespace brakken
