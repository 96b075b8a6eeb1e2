// A list of slots as a grid: backpacks, depositories, chests, the queue of a work table.
//
// One slot is selected in all of them together. A tap on a second one moves what was selected there, also into the
// other open grid.
#pragma once

#include "game/player/trade/Goods.h"
#include "game/player/ui/ListPanels.h"

namespace brakken {

class ItemDetailSubPanel;
class StackItemContainer;
class Text;

class StackItemCell : public IndexGradeStackItemCellView {
public:
    static void Describe(Fields& f);
    virtual void SetInfo(int index, StackItem* slot, StackItemContainer& container);  // none: beyond the end
    virtual void OnClick();
    void RefreshSelected();
    void ShowWarning(float alpha);  // 0 hides it

    StackItem* m_pSlot = nullptr;
    Ref<StackItemContainer> m_pStackItemContainer;

protected:
    void ShowContent(StackItem& slot);

    Ref<Text> m_pNameText, m_pCountText, m_pEquipTypeText;
    Ref<Object> m_pContainer, m_pBackGroundGo, m_pSelectedImageGo;
    Ref<Image> m_pWarnningImage;
};

class StackItemRow : public IndexActiveRowView {
public:
    static void Describe(Fields& f);
    void SetInfo(int firstIndex, StackList& list, StackItemContainer& container);

    std::vector<Ref<StackItemCell>> m_pStackItemCellArray;
};

class StackItemContainer : public ScrollViewUIBase {
public:
    static constexpr int kCellsPerRow = 4;

    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // the list
    void RefreshUI() override;
    void DisablePanel() override;
    void OnDisabled() override;
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

    virtual void OnCellClicked(int index, StackItem& slot);
    void OnArrangement();
    void OnSwap();  // only tells how things are moved
    void HideDetail();
    // Tells the player that a worn bag is not empty, and shows where.
    void RefuseFullBag(const StackItem& bag);

    virtual SlotOwner Owner() const { return {}; }
    virtual int KeptSlots() const { return 0; }  // that arranging leaves alone
    bool Has(const StackItem* slot) const;

    static void Select(StackItem* slot, StackItemContainer* container);
    static void Deselect() { Select(nullptr, nullptr); }
    // What the fallen carries isn't saved: both sides of an exchange are, while he lives.
    static void SaveExchange();

    StackList* m_pStackItemList = nullptr;  // its owner's
    Ref<ItemDetailSubPanel> m_pItemDetailSubPanel;
    static inline StackItem* m_pSelectedStackItem = nullptr;
    static inline Ref<StackItemContainer> m_pSelectedContainer;

protected:
    virtual void ShowWarnningCell(const StackItem& /*bag*/) {}

    Ref<Text> m_pCoinText, m_pArrangementText;
};

}  // namespace brakken
