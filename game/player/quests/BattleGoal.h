// What a battle wants of the player: a line and how it stands, where a quest's text is otherwise, and whom the mark
// leads to.
#pragma once

#include "game/base/core/Unit.h"

#include <string>

namespace brakken {

class Character;

std::string GoalOfBattle();  // in a few words

class BattleGoal {
public:
    Unit* Show();  // once a frame of a battle; none: the foe is before his eyes

private:
    void Write() const;
    bool IsWorthKeeping() const;
    static Character* ChooseFoe();

    LivingRef<Character> m_pFoe;
};

}  // namespace brakken
