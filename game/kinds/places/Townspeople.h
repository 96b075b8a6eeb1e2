// Whom one finds in which town.
#pragma once

#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

struct Townspeople {
    static ECharacterType FoodDealerOf(ETown town);
    static ECharacterType WeaponDealerOf(ETown town);  // none in some
    static ECharacterType HeroOf(ETown town);          // as long as he has not joined anybody
};

}  // namespace brakken
