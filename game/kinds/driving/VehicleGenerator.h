// Spawners of vehicles.
#pragma once

#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/data/Weights.h"

namespace brakken {

// A template "VehicleTable/..." with this component.
class VehicleTable : public Component {
public:
    static void Describe(Fields& f);
    std::vector<VehicleWeight> VehicleWeights;
};

class VehicleGenerator : public UnitGenerator {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Generate() override;

    std::vector<VehicleType> m_pVehicleTypeList;
    // Static, so all generators hand the same set to their draws, while each keeps a type list of
    // its own.
    static inline OrderedSet<VehicleType> m_pSingletonVehicleHashSet;

private:
    // Described as "Vehicles"; OnCreate expands it into m_pVehicleTypeList, the list that Generate
    // draws from.
    std::vector<VehicleWeight> m_pVehicleWeightList;
};

}  // namespace brakken
