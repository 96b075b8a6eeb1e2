// Keeps things lying about: tables of what there may be, and the spawners that lay it down.
#pragma once

#include "game/base/core/Clock.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/data/Weights.h"

#include <string_view>
#include <vector>

namespace brakken {

// A template "ItemTable/Chest" with this component.
class ItemTable : public Component {
public:
    static void Describe(Fields& f);
    std::vector<ItemWeight> ItemWeights;

    // A list to draw from evenly. Fails for a table that nobody wrote.
    static std::vector<EItemType> PickList(std::string_view name);
};

class ItemGenerator : public UnitGenerator {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Generate() override;
    void OnBePickUp() override;
    virtual void BuildItemTypeList();

    std::vector<EItemType> m_pItemTypeList;
    static inline OrderedSet<EItemType> m_pSingletonItemHashSet;  // laid down in this match

protected:
    void IsVisableCheck() override;
    void DistanceCollectUnit() override;
    void DestoryCollectUnit() override;

private:
    bool IsGone() const;
    std::vector<ItemWeight> m_pItemWeightList;
    Clock m_pVisableCheckClock{7};
};

class ItemLadderGenerator : public ItemGenerator {};

void RegisterItemGenerators();

}  // namespace brakken
