// What units see of each other.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

class Unit;

Vec3 EyeOf(const Unit& unit);
bool IsInView(const Unit& from, const Unit& to);  // neither land nor houses lie between their eyes
bool IsInShot(const Unit& from, const Unit& to);  // nothing firm stands between his weapon and the other's hip

}  // namespace brakken
