/*
 * Keeps sale rates sorted by item type, so that both adding and finding can use the same binary
 * search.
 */
#include "game/tables/data/WorldRecords.h"

#include <algorithm>

namespace brakken {

namespace {
// Finds the first entry whose type is not below the one asked for, or the end.
auto PlaceOf(const std::vector<std::pair<EItemType, float>>& rates, EItemType type) {
    return std::ranges::lower_bound(rates, type, {}, &std::pair<EItemType, float>::first);
}
}  // namespace

void SaleRates::Add(EItemType type, float rate) {
    // Inserting at that place keeps the order that Find relies on. A type added twice lands before
    // its older entry, so the newer rate is found.
    m_pRates.emplace(PlaceOf(m_pRates, type), type, rate);
}

float SaleRates::Find(EItemType type) const {
    const auto found = PlaceOf(m_pRates, type);
    // The place found may hold the next higher type, hence the comparison. A missing type gives 0,
    // just like a stored rate of 0.
    return found != m_pRates.end() && found->first == type ? found->second : 0;
}

}  // namespace brakken
