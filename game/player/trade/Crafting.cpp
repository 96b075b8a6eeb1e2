/*
 * Works out how the stacks of a backpack can answer a recipe. Both the check for what is missing
 * and the plan of which slots give something work on a copy of the recipe, whose counts Answer
 * lowers until nothing is open or nothing is left to give. A stack can answer an entry by its own
 * type or by its group.
 */
#include "game/player/trade/Crafting.h"

#include "game/tables/data/Lists.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr int kShownSingly = 5;

StackItem* Entry(Recipe& recipe, EItemType type) {
    // Entries already answered have a count of 0 and are passed over, which is what lets the loop
    // in Answer move on and end.
    const auto found = std::ranges::find_if(
        recipe, [type](const StackItem& entry) { return entry.m_eItemType == type && entry.m_iCount > 0; });
    return type == kNoItem || found == recipe.end() ? nullptr : &*found;
}

// Lets things of a type answer what is still asked for; gives how many of them went.
int Answer(Recipe& needs, EItemType type, int count) {
    int used = 0;
    // A type may stand in several entries. With 4 things for entries of 2 and 3, the first takes
    // 2, the second takes 2 and still asks for 1, and the result is 4.
    while (StackItem* entry = used < count ? Entry(needs, type) : nullptr) {
        const int taken = std::min(entry->m_iCount, count - used);
        entry->m_iCount -= taken;
        used += taken;
    }
    return used;
}

EItemType GroupOf(const StackItem& slot) {
    return slot.m_pItemInitial->m_eSubTypeOrProduct;
}

}  // namespace

Recipe MaterialsToShow(const Recipe& recipe) {
    int sum = 0;
    for (const StackItem& entry : recipe) sum += entry.m_iCount;
    // Entries of 2 and 3 add up to 5 and become five entries of one; 3 and 3 add up to 6 and stay
    // as counts.
    if (sum > kShownSingly) return recipe;
    Recipe single;
    for (const StackItem& entry : recipe)
        single.insert(single.end(), static_cast<size_t>(entry.m_iCount), {entry.m_eItemType, 1});
    return single;
}

MaterialStock::MaterialStock(const StackList& slots) {
    for (const StackItem& slot : slots) {
        if (slot.IsEmpty()) continue;
        const auto known = std::ranges::find(m_pKinds, slot.m_eItemType, &Kind::m_eType);
        if (known != m_pKinds.end()) {
            known->m_iCount += slot.m_iCount;
        } else {
            m_pKinds.push_back({slot.m_eItemType, GroupOf(slot), slot.m_iCount});
        }
    }
}

Recipe MaterialStock::Missing(const Recipe& recipe) const {
    Recipe needs = recipe;
    for (const Kind& kind : m_pKinds) {
        const int used = Answer(needs, kind.m_eType, kind.m_iCount);
        // Only the remainder may answer for the group, so nothing counts twice: of 5 things, 3
        // used by their own type leave 2.
        Answer(needs, kind.m_eGroup, kind.m_iCount - used);
    }
    std::erase_if(needs, [](const StackItem& entry) { return entry.m_iCount <= 0; });
    return needs;
}

std::vector<MaterialShare> PlanMaterials(const StackList& slots, const Recipe& recipe) {
    Recipe needs = recipe;
    std::vector<MaterialShare> plan;
    const auto take = [&](bool byGroup) {
        for (size_t i = slots.size(); i-- > 0;) {
            const StackItem& slot = slots[i];
            if (slot.IsEmpty()) continue;
            const auto known = std::ranges::find(plan, i, &MaterialShare::m_iSlot);
            const int planned = known == plan.end() ? 0 : known->m_iCount;
            const int used = Answer(needs, byGroup ? GroupOf(slot) : slot.m_eItemType, slot.m_iCount - planned);
            if (used == 0) continue;
            if (known == plan.end()) {
                plan.push_back({i, used});
            } else {
                known->m_iCount += used;
            }
        }
    };
    // All slots answer by type before one answers by group. In a single pass, an entry for a group
    // could use up what a named entry needs. A slot of 5 that gave 3 in the first pass offers 2 in
    // the second, and its one share grows.
    take(false);
    take(true);
    return plan;
}

}  // namespace brakken
