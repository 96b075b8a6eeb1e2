// What lies outside backpacks: the player's depository, a chest, the materials of a building. The backpack stands
// beside it.
#pragma once

#include "game/base/core/Unit.h"
#include "game/player/trade/StackItemContainer.h"

namespace brakken {

class DepositoryPanel : public StackItemContainer {
public:
    // `keeper` is whatever the list belongs to, if it may go: the panel then closes. `isRaw`: it feeds a machine.
    static void ShowDepositoryPanel(StackList& list, Unit* keeper = nullptr, bool isRaw = false);

    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // the list, whether it holds raw materials, a Ref<Unit> as keeper
    void Update() override;
    void DisablePanel() override;

    void OnDepositoryCapacity();
    static int PriceOfSlot(size_t slots);  // of one more

private:
    void Enlarge(int price);
    void ShowWork();

    Ref<Unit> m_pKeeper;
    bool m_bHasKeeper = false;
    int m_iShownCount = 0;
    Ref<Text> m_pTitleNameText, m_pDepositoryCapacityText;
    Ref<Object> m_pDepositoryCapacityGo;
};

}  // namespace brakken
