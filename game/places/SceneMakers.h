// What scenes of battles write in one line: `make: {Ranks: ...}`, `make: {Grove: ...}`.
#pragma once

#include "engine/math/Math.h"

#include <string>

namespace brakken {

class Value;

void RegisterRanks();
void RegisterGrove();
void RegisterTownspeople();
void RegisterPropMaker();
void RegisterHomes();
void RegisterWayMakers();

// For makers.
Value Numbers(const Vec3& numbers, const Value& place);
Value TextValue(const std::string& text, const Value& place);
Vec2 ReadPlace(const Value& value);  // x and z

}  // namespace brakken
