// Recipes that items are made by when their record names no materials of its own.
#pragma once

#include "game/tables/data/ItemRecords.h"

namespace brakken {

// Where item families stand among each other; the first grade of a higher family takes better materials.
struct ItemTierLadder {
    static std::vector<EItemType> m_pTierList;                // base types, lowest first; none has a place so far
    static const std::vector<EItemType> m_pTierMaterialList;  // cheapest first
};

Recipe TierRecipe(EItemType type);                  // for the first grade: metal and two materials of its tier
Recipe UpgradeRecipe(EItemType type, float scale);  // metal by grade, and one of the grade below
Recipe MergeRecipe(EItemType type);                 // two of the grade below

}  // namespace brakken
