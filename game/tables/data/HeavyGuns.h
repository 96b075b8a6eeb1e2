// Guns that are carried in a pack and set up on the ground: one family, whose grades are guns of their own.
#pragma once

#include "game/tables/data/ItemList.h"

namespace brakken {

inline constexpr EItemType kMachineGun = EItemType::M2Browning, kMortar = EItemType::M2Browning_Gray;

}  // namespace brakken
