// What is made of what: which materials are there, which are missing, and taking them. A recipe may ask for any fruit
// or gem; what it names itself is taken first.
#pragma once

#include "game/data/ItemRecords.h"

#include <functional>
#include <map>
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

// The way to goods that are made in several steps: what has to be found for them, and what can be made of what is
// there.
class MakingPlan {
public:
    MakingPlan(const StackList& backpack, const StackList& elsewhere);  // what is being made, and what is stored
    void Want(EItemType type, int count);

    std::vector<EItemType> m_pMissing;    // ores, and whatever nobody makes
    std::vector<EItemType> m_pElsewhere;  // made or stored, to be fetched
    EItemType m_eNext = EItemType::None;  // of its steps the earliest

private:
    std::map<EItemType, int> m_pInHand, m_pLeftInHand, m_pLeftElsewhere;
};

}  // namespace brakken
