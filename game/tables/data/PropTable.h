// How each kind of thing in a scene reacts.
#pragma once

#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/PropTypes.h"

namespace brakken {

void FillPropTable();
EPropType QuarryOf(EItemType ore);  // None of whatever is no ore

}  // namespace brakken
