// What is made of what: which materials are there, which are missing, and taking them. A recipe may ask for any fruit
// or gem; what it names itself is taken first.
#pragma once

#include "game/tables/data/ItemRecords.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <vector>

namespace brakken {

// As it is shown: up to five things one by one, more as counts.
Recipe MaterialsToShow(const Recipe& recipe);

// What lies in a backpack, counted once for many recipes.
class MaterialStock {
public:
    explicit MaterialStock(const StackList& slots);
    Recipe Missing(const Recipe& recipe) const;
    bool Suffices(const Recipe& recipe) const { return Missing(recipe).empty(); }

private:
    struct Kind {
        EItemType m_eType, m_eGroup;
        int m_iCount;
    };
    std::vector<Kind> m_pKinds;
};

// What one slot gives.
struct MaterialShare {
    size_t m_iSlot;
    int m_iCount;
};
// From the last slot to the first. The recipe must be there.
std::vector<MaterialShare> PlanMaterials(const StackList& slots, const Recipe& recipe);

}  // namespace brakken
