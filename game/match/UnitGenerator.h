// Points that keep producing units while the player is near.
#pragma once

#include "game/core/Unit.h"

#include <unordered_set>

namespace brakken {

class UnitGenerator : public Point {
public:
    std::unordered_set<Unit*> m_pGeneratedHashSet;  // attached to it still
    float m_fGenerateTime = 0;                      // when the next one may come
    float m_fMaxGenerateTime = 8;
    float m_fMimGenerateTime = 0;
    bool m_bWaitBeforeCollected = true;
};

}  // namespace brakken
