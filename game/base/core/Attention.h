// What keeps the player busy, as far as the land minds it. Talks, panels and quests write it; without them he is free.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/Unit.h"

namespace brakken {

class Role;

struct Attention {
    static inline LivingRef<Role> m_pTalkRole;     // whom he talks to
    static inline bool m_bNarratIsFinish = true;   // nobody talks and nobody tells
    static constexpr float kPeace = 12;            // seconds
    static inline Clock m_pPeaceClock{kPeace};     // after a talk nobody stops him on his way for a while
    static inline bool m_bIsWorldCovered = false;  // by panels or a question

    // Where his quests lead him; none without quests.
    static inline Unit* (*m_pLatestTarget)() = nullptr;
    static inline bool (*m_pIsTarget)(const Unit&) = nullptr;
};

}  // namespace brakken
