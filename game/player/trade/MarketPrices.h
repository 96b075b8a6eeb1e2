// What goods cost: each town has prices of its own, and each trade there moves them for a while.
#pragma once

#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

struct ItemInitial;

struct MarketPrices {
    static float GetTownFactor(ETown town);  // 0 until the town's first trade or visit
    static void InitTownFactor(ETown town);  // rolls it, once for each town
    static float GetBaseSaleRate(ETown town, EItemType item);
    static float GetPriceRate(ETown town, EItemType item);
    static void RecordTrade(ETown town, EItemType item, int count);  // below 0: the player sold
    static bool IsScrapSale(const ItemInitial& item);                // nobody here wants it

    // In coins, in the town where the player is. A charming player buys cheaper and sells dearer.
    static int UnitPrice(const ItemInitial& item);
    static int PriceToBuy(const ItemInitial& item, int count);
    static int PriceToSell(const ItemInitial& item, int count);
};

}  // namespace brakken
