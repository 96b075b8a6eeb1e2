/*
 * Adds the link to its vehicle to Unit's described fields.
 */
#include "game/kinds/driving/Seat.h"

#include "game/kinds/driving/Vehicle.h"

namespace brakken {

void Seat::Describe(Fields& f) {
    Unit::Describe(f);
    f("Vehicle", &Seat::m_pVehicle);
}

}  // namespace brakken
