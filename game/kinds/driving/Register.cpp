/*
 * Makes the driving components known by name and takes the grip from the hull's friction, a
 * setting shared by whatever uses that name. The generator alone is registered with an explicit
 * order, kSpawnerOrder.
 */
#include "game/kinds/driving/Register.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "game/kinds/driving/Seat.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/kinds/driving/VehicleGenerator.h"
#include "game/kinds/driving/VehicleParts.h"

namespace brakken {

void RegisterDriving() {
    Friction::Of("Hull").m_fGrip = 0;  // glides along trees and rocks
    RegisterComponent<Vehicle>("Vehicle");
    RegisterComponent<VehicleDamageArea>("VehicleDamageArea");
    RegisterComponent<Seat>("Seat");
    RegisterComponent<RunningGear>("RunningGear");
    RegisterComponent<VehicleTable>("VehicleTable");
    RegisterComponent<VehicleGenerator>("VehicleGenerator", kSpawnerOrder);
}

}  // namespace brakken
