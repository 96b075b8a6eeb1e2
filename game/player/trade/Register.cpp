/*
 * Binds the trade screens' classes and handlers to text names, so that they can be looked up by
 * string where no C++ type is at hand. RegisterTrade first names component classes, then calls the
 * station panels' own registration, and last names the methods that can be called as operations.
 * It keeps no state of its own.
 */
#include "game/player/trade/Register.h"

#include "engine/scene/ComponentType.h"
#include "engine/ui/Operation.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/BlackSmithPanel.h"
#include "game/player/trade/DepositoryPanel.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/trade/StationPanels.h"
#include "game/player/trade/TreasureBoxPanel.h"
#include "game/player/trade/WeaponDepotPanel.h"
#include "game/player/trade/WorkTablePanel.h"

namespace brakken {

void RegisterTrade() {
    // Each string here repeats the name of its class, but nothing ties the two together: after a
    // rename the old string stays the key until it is changed too, and whatever refers to it by
    // text has to change with it.
    RegisterComponent<StackItemCell>("StackItemCell");
    RegisterComponent<StackItemRow>("StackItemRow");
    RegisterComponent<ItemDetailSubPanel>("ItemDetailSubPanel");
    RegisterComponent<BackPackPanel>("BackPackPanel");
    RegisterComponent<PartnerBackPackPanel>("PartnerBackPackPanel");
    RegisterComponent<DepositoryPanel>("DepositoryPanel");
    RegisterComponent<ShopPanel>("ShopPanel");
    RegisterComponent<ShopRow>("ShopRow");
    RegisterComponent<WorkTablePanel>("WorkTablePanel");
    RegisterComponent<WorkTableRow>("WorkTableRow");
    RegisterComponent<WorkTableCell>("WorkTableCell");
    RegisterComponent<WorkTableQueueItemContainer>("WorkTableQueueItemContainer");
    RegisterComponent<MakeStackItemCell>("MakeStackItemCell");
    RegisterComponent<BlackSmithPanel>("BlackSmithPanel");
    RegisterComponent<BlackSmithRow>("BlackSmithRow");
    RegisterComponent<WeaponDepotPanel>("WeaponDepotPanel");
    RegisterComponent<TreasureBoxPanel>("TreasureBoxPanel");
    RegisterComponent<TreasureBoxCell>("TreasureBoxCell");

    RegisterStationPanels();

    // The same name serves several classes; the member pointer tells which class an entry belongs
    // to, so a handler's name need only be unique within its class.
    RegisterOperation("OnClick", &StackItemCell::OnClick);
    RegisterOperation("OnClick", &ShopRow::OnClick);
    RegisterOperation("OnClick", &WorkTableRow::OnClick);
    RegisterOperation("OnClick", &BlackSmithRow::OnClick);
    // Bound through StackItemContainer, which is not itself among the components registered above.
    RegisterOperation("OnArrangement", &StackItemContainer::OnArrangement);
    RegisterOperation("OnSwap", &StackItemContainer::OnSwap);
    RegisterOperation("OnDepositoryCapacity", &DepositoryPanel::OnDepositoryCapacity);
    RegisterOperation("ShowTalentPanel", &BackPackPanel::ShowTalentPanel);
    RegisterOperation("OnADRefreshImmediately", &ShopPanel::OnADRefreshImmediately);

    // These handlers take no arguments. OnBuyCountChanged, which takes a float, is not among them.
    RegisterOperation("OnBuyOrSale", &ItemDetailSubPanel::OnBuyOrSale);
    RegisterOperation("OnSell", &ItemDetailSubPanel::OnSell);
    RegisterOperation("OnThrow", &ItemDetailSubPanel::OnThrow);
    RegisterOperation("OnEquip", &ItemDetailSubPanel::OnEquip);
    RegisterOperation("OnSwitch", &ItemDetailSubPanel::OnSwitch);
    RegisterOperation("OnDeposit", &ItemDetailSubPanel::OnDeposit);
    RegisterOperation("OnTake", &ItemDetailSubPanel::OnTake);
    RegisterOperation("OnMake", &ItemDetailSubPanel::OnMake);
    RegisterOperation("OnAdd", &ItemDetailSubPanel::OnAdd);
    RegisterOperation("OnSubtract", &ItemDetailSubPanel::OnSubtract);

    RegisterOperation("OnPickOnOrOff", &TreasureBoxPanel::OnPickOnOrOff);
    RegisterOperation("OnAddAllToSpaceSlot", &TreasureBoxPanel::OnAddAllToSpaceSlot);
    RegisterOperation("OnLeft", &WeaponDepotPanel::OnLeft);
    RegisterOperation("OnRight", &WeaponDepotPanel::OnRight);
    RegisterOperation("ShowRewardAD", &WeaponDepotPanel::ShowRewardAD);
}

}  // namespace brakken
