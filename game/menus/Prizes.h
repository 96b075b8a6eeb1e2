// Where gifts and prizes go.
#pragma once

#include "game/data/ItemRecords.h"

namespace brakken {

StackList* BackPackForPrizes();  // none while nobody lives who could carry them

}  // namespace brakken
