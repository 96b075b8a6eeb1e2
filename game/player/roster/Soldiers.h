// What can be told of a soldier by his type: his nation, how he fights, and what else a recruit could learn.
#pragma once

#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

struct CharacterInitial;

Team TeamNationality(ECharacterType type);                          // TeamF for the last nation and for everybody else
SpecialCharacterKind SpecialTroop(const CharacterInitial& record);  // Infantry, Archer or Cavalry
ECharacterType NextPost(ECharacterType recruit);                    // of his nation; the first follows the last

}  // namespace brakken
