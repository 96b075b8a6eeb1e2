// While the player draws his bow, the view goes along with whom he aims at: his thumb only has to find him.
#pragma once

#include "game/bodies/characters/Character.h"

namespace brakken {

class Role;

class AimView {
public:
    float Follow(const Role& player);  // degrees to turn in this frame

private:
    LivingRef<const Character> m_pFoe;
    float m_fBearing = 0;
};

}  // namespace brakken
