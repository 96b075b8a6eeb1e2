#pragma once

namespace brakken {

class Character;

// Enough foes stand round him already: whoever comes from farther off looks for somebody else, if there is one.
bool IsBeset(const Character& target);

// So many are nearer to the player than this foe of his that a fight against all of them would be over at once.
bool IsOthersTurn(const Character& attacker);

// The captain of a band looks for the player, and the player's men leave him to him; not when he fights and is in need,
// nor in his first battle when he is in need.
bool SeeksPlayer(const Character& foe);
bool IsLeftToPlayer(const Character& foe, const Character& mate);

// The player has felled him: his band fights on without caution.
void LoseHeart(const Character& captain);

}  // namespace brakken
