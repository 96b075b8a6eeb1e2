// Every land there is.
#pragma once

#include "game/match/Landscape.h"

namespace brakken {

LandscapePlan PlainsPlan();

}  // namespace brakken
