// What is in a box or a chest that the player stands before, as far as he has searched it.
#pragma once

#include "game/base/core/Unit.h"
#include "game/player/trade/StackItemContainer.h"

namespace brakken {

class Searched;

class TreasureBoxCell : public StackItemCell {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, StackItem* slot, StackItemContainer& container) override;
    void OnClick() override;
    void ShowSearch(int searched);  // up to this slot

private:
    Ref<Object> m_pSearchBGImageGo, m_pSearchImageGo;
};

class TreasureBoxPanel : public StackItemContainer {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // a Ref<Unit> that can be searched
    void RefreshUI() override;
    void DisablePanel() override { UIBase::DisablePanel(); }
    void Update() override;
    void OnCellClicked(int, StackItem&) override {}

    void OnPickOnOrOff();
    void OnAddAllToSpaceSlot();
    int SearchIndex() const;

private:
    Searched* Source() const;

    Ref<Unit> m_pSource;
    int m_iShownIndex = -1;
    Ref<Object> m_pPickOnGo, m_pPickOffGo, m_pScrollViewGo, m_pAddAllToSpaceSlotButtonGo;
    Ref<Image> m_pTreasureBoxPanelImage;
};

}  // namespace brakken
