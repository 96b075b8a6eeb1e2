// What the eye knows a side by: marks on the ground, flags, names.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

enum class Team;

Color TeamColor(Team team);

}  // namespace brakken
