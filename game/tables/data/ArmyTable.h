// The armies of all nations by level, drawn anew at each start of the game.
#pragma once

namespace brakken {

void FillArmyTable();

}  // namespace brakken
