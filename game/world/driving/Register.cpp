/*
 * Registers vehicles, their parts and the heavy guns under their names, and sets the friction of
 * hulls.
 */
#include "game/world/driving/Register.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "game/base/core/Pools.h"
#include "game/tables/data/HeavyGuns.h"
#include "game/world/driving/ArmedVehicles.h"
#include "game/world/driving/MountedWeapon.h"
#include "game/world/driving/Seat.h"
#include "game/world/driving/SimpleVehicle.h"
#include "game/world/driving/VehicleParts.h"
#include "game/world/items/ItemKinds.h"

namespace brakken {

void RegisterDriving() {
    // Set on the entry named "Hull" and not on a single vehicle, so it holds for whatever takes
    // its friction from that entry.
    Friction::Of("Hull").m_fGrip = 0;  // glides along trees and rocks
    RegisterComponent<Vehicle>("Vehicle");
    RegisterComponent<Tank>("Tank");
    RegisterComponent<Helicopter>("Helicopter");
    RegisterComponent<SimpleVehicle>("SimpleVehicle");
    RegisterComponent<VehicleDamageArea>("VehicleDamageArea");
    RegisterComponent<Seat>("Seat");
    RegisterComponent<RunningGear>("RunningGear");
    RegisterComponent<Turret>("Turret");
    // Both guns are registered as item classes, each with the list of item kinds it serves, here
    // just one, and with the grip "Use".
    RegisterItemClass<MachineGun>("MachineGun", {kMachineGun}, Grip{"Use"});
    RegisterItemClass<Mortar>("Mortar", {kMortar}, Grip{"Use"});
    RegisterPooled<MortarShell>("MortarShell", "Projectile/MortarShell");
    RegisterMounting();
}

}  // namespace brakken
