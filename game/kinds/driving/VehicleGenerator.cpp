/*
 * Draws a vehicle type from a weighted list and places a copy of that type's template. The list is
 * expanded once on creation; Generate then draws from it and gives each copy its unit id and type.
 */
#include "game/kinds/driving/VehicleGenerator.h"

#include "game/base/core/AssetPathTool.h"
#include "game/kinds/driving/Vehicle.h"

namespace brakken {

void VehicleTable::Describe(Fields& f) {
    f("Vehicles", &VehicleTable::VehicleWeights);
}

void VehicleGenerator::Describe(Fields& f) {
    UnitGenerator::Describe(f);
    f("Vehicles", &VehicleGenerator::m_pVehicleWeightList);
}

void VehicleGenerator::OnCreate() {
    UnitGenerator::OnCreate();
    if (IsAlive()) ParseAndExpand(m_pVehicleWeightList, m_pVehicleTypeList);
}

void VehicleGenerator::Generate() {
    const VehicleType* type = Draw(m_pVehicleTypeList, m_pSingletonVehicleHashSet);
    // A failed draw or the type None places nothing and takes no unit id.
    if (!type || *type == VehicleType::None) return;
    auto* vehicle = PlaceCopy<Vehicle>(AssetPathTool::GetVehicleTypePath(*type));
    if (vehicle) vehicle->Init(NextUnitId(), *type);
}

}  // namespace brakken
