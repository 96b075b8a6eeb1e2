// Marks where somebody could sit on a vehicle.
#pragma once

#include "game/base/core/Unit.h"

namespace brakken {

class Vehicle;

class Seat : public Unit {
public:
    static void Describe(Fields& f);
    Ref<Vehicle> m_pVehicle;
};

}  // namespace brakken
