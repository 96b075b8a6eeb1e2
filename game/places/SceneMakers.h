// What scenes of battles write in one line: `make: {Ranks: ...}`, `make: {Grove: ...}`.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

class Value;

void RegisterRanks();
void RegisterMantlets();
void RegisterGrove();
void RegisterFlocks();
void RegisterFowl();
void RegisterTownspeople();
void RegisterPropMaker();
void RegisterHomes();
void RegisterStorehouse();
void RegisterCounters();
void RegisterWayMakers();

Vec2 ReadPlace(const Value& value);  // x and z

}  // namespace brakken
