#include "game/kinds/driving/Register.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "game/base/core/Pools.h"
#include "game/bodies/items/ItemKinds.h"
#include "game/kinds/combat/ArmedVehicles.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/driving/Seat.h"
#include "game/kinds/driving/VehicleParts.h"
#include "game/kinds/places/SimpleVehicle.h"
#include "game/tables/data/HeavyGuns.h"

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
