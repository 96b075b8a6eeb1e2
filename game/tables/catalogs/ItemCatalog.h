// The records of all items, and what live items share beside their records.
#pragma once

#include "game/tables/data/ItemRecords.h"

#include <map>
#include <set>

namespace brakken {

struct ItemCatalog {
    static ItemCatalog& Instance();

    // Adds every item record, on a fresh table. Skills come first: staves quote them.
    void Fill();

    // Attack parameters that whole families of weapons have in common, one object for each speed.
    const std::shared_ptr<ComplexParam>& SharedParam(float speed);

    const ItemInitial m_pBlankItemInitial;          // the data of treasure boxes
    std::set<EItemType> m_pCurveAppliedAssetTypes;  // models whose motion curves have set their parameters' times

private:
    ItemCatalog();
    std::map<float, std::shared_ptr<ComplexParam>> m_pSharedParam;
};

}  // namespace brakken
