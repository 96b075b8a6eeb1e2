/*
 * Stores the starting records of the tank and the helicopter in the shared vehicle table, each
 * under the type that the record itself carries.
 */
#include "game/tables/catalogs/WorldCatalogs.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void FillVehicleCatalog() {
    auto& table = StaticInfo::Instance().m_pVehicleInitialData;
    for (const VehicleData& vehicle : {VehicleData{VehicleType::Tank, "坦克", 900, 30, 100000},
                                       VehicleData{VehicleType::Helicopter, "直升飞机", 700, 30, 100000}}) {
        table.Add(vehicle.m_eVehicleType, vehicle);
    }
}

}  // namespace brakken
