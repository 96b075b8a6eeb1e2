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

// The way to goods that are made in several steps: what has to be found for them, and what can be made of what is
// there.
class MakingPlan {
public:
    MakingPlan(const StackList& backpack, const StackList& elsewhere);  // what is being made, and what is stored
    void Want(EItemType type, int count);

    // The earliest step that can be done now; none, type None.
    StackItem Next() const { return m_pSteps.empty() ? StackItem() : m_pSteps.front(); }
    // How many of a product can be made now, of those that are still wanted; none when it is no step at all.
    std::optional<int> HowMany(EItemType product) const;

    Recipe m_pMissing;                    // ores, and whatever nobody makes
    Recipe m_pSteps;                      // that can be done now, the earliest first
    Recipe m_pToMake;                     // whether or not there are materials for it yet
    std::vector<EItemType> m_pElsewhere;  // made or stored, to be fetched

private:
    int TakeOrMake(EItemType type, int count);  // gives how many he has in hand

    std::map<EItemType, int> m_pLeftInHand, m_pLeftElsewhere;
    std::set<EItemType> m_pProducts;
};

}  // namespace brakken
