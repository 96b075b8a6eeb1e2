// Vehicles that stand ready when a battle begins.
#pragma once

#include "game/tables/data/WorldRecords.h"

#include <vector>

namespace brakken {

class TeamPoint;
class Vehicle;

// Where there is room near `place`, looking along `facing`. None: there is not.
Vehicle* ParkVehicle(VehicleType type, const Vec3& place, const Quat& facing);
// So many, one side after the other, behind the ranks.
void ParkVehicles(VehicleType type, int count, const std::vector<TeamPoint*>& ours,
                  const std::vector<TeamPoint*>& theirs);

}  // namespace brakken
