// Whose backpack stands beside a shop, a work table or a depository: the player's, or that of a mate whom he chooses
// first.
#pragma once

#include "game/player/trade/Goods.h"
#include "game/tables/data/ItemRecords.h"

#include <functional>

namespace brakken {

struct Trader {
    static inline int m_iSelectedId = 0;  // of the saved character

    // Opens a trade and the backpack beside it; with mates the chooser asks first, and again when the trade closes.
    static void Begin(std::function<void()> openTrade);
    static void BeginAlone(const std::function<void()>& openTrade);  // the player himself, whoever is with him
    // What the chooser calls. False when that one is no longer there.
    static bool Choose(int id);
    // The trade has closed. True when the chooser is open again.
    static bool Return();
    static void Reset();  // no trade waits any more, and the player trades himself

    // Of the chosen one, or else of the player; none when he is dead.
    static StackList* GetSelectedPartnerBackPack();
    static SlotOwner Owner();
};

// Shows what lies behind panels, once none is open any more that covers it.
void ShowWorldBehindPanels();

}  // namespace brakken
