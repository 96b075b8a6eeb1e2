/*
 * Makes the driving classes known by name through one call to RegisterDriving. Vehicles and their
 * parts go in as plain components, the machine gun and the mortar as item classes with a grip, and
 * the mortar's shell as a pooled object with its path. The offer to mount nearby animals is added
 * last.
 */
#include "game/driving/Register.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "game/core/Pools.h"
#include "game/data/HeavyGuns.h"
#include "game/driving/ArmedVehicles.h"
#include "game/driving/MountedWeapon.h"
#include "game/driving/Seat.h"
#include "game/driving/SimpleVehicle.h"
#include "game/driving/VehicleParts.h"
#include "game/items/ItemKinds.h"

namespace brakken {

void RegisterDriving() {
    Friction::Of("Hull").m_fGrip = 0;  // glides along trees and rocks
    RegisterComponent<Vehicle>("Vehicle");
    RegisterComponent<Tank>("Tank");
    RegisterComponent<Helicopter>("Helicopter");
    RegisterComponent<SimpleVehicle>("SimpleVehicle");
    RegisterComponent<VehicleDamageArea>("VehicleDamageArea");
    RegisterComponent<Seat>("Seat");
    RegisterComponent<RunningGear>("RunningGear");
    RegisterComponent<Turret>("Turret");
    RegisterItemClass<MachineGun>("MachineGun", {kMachineGun}, Grip{"Use"});
    RegisterItemClass<Mortar>("Mortar", {kMortar}, Grip{"Use"});
    RegisterPooled<MortarShell>("MortarShell", "Projectile/MortarShell");
    RegisterMounting();
}

}  // namespace brakken
