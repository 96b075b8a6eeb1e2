#pragma once

namespace brakken {

class Character;

// Enough foes stand round him already: whoever comes from farther off waits for his turn.
bool IsBeset(const Character& target);

// So many are nearer to the player than this foe of his that a fight against all of them would be over at once.
bool IsOthersTurn(const Character& attacker);

}  // namespace brakken
