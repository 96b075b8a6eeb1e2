// What the player finds when the game begins.
#pragma once

#include "game/tables/data/SaveRecords.h"

namespace brakken {

// Fills an empty record. Needs the static records of characters, items, armies and towns.
void FillNewGame(PersistDataList& game);

EItemType DrawMeleeWeapon();  // as lords carry them

}  // namespace brakken
