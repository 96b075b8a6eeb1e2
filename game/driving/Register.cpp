#include "game/driving/Register.h"

#include "game/driving/Vehicle.h"

namespace brakken {

void RegisterDriving() {
    RegisterVehicles();
    RegisterMounting();
}

}  // namespace brakken
