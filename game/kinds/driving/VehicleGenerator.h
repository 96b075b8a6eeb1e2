// Spawners of vehicles.
#pragma once

#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/data/Weights.h"

namespace brakken {

class VehicleGenerator : public UnitGenerator {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Generate() override;

    std::vector<VehicleType> m_pVehicleTypeList;
    static inline OrderedSet<VehicleType> m_pSingletonVehicleHashSet;

private:
    std::vector<VehicleWeight> m_pVehicleWeightList;
};

}  // namespace brakken
