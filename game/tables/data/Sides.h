// A battle has two sides.
#pragma once

#include "game/tables/data/TownTypes.h"

namespace brakken {

constexpr Team OtherSide(Team side) {
    return side == Team::TeamA ? Team::TeamB : Team::TeamA;
}

}  // namespace brakken
