// The player is never pushed about: his people go round him, and whoever stands where he wants to go steps aside.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

class Character;

// The way for somebody on foot or a beast that was to go that way.
Vec3 WayRoundPlayer(const Character& self, const Vec3& way, const Vec3& destination);

}  // namespace brakken
