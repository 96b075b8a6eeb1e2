// One of two places that lead to each other, such as the ends of a ladder: who comes near it stands at the other.
#pragma once

#include "game/base/core/Unit.h"

#include <vector>

namespace brakken {

class Character;

class Passage {
public:
    // Carries over whoever of these people is nearest, once he is here.
    void Lead(Unit& here, Unit& there, const std::vector<Character*>& people);

private:
    LivingRef<Character> m_pNearestCache;
    float m_fNearestCacheTime = 0;
};

}  // namespace brakken
