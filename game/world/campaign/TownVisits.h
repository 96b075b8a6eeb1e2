// How the player comes to storm a town.
#pragma once

namespace brakken {

class Town;

// What awaits the player there now.
struct TownDefence {
    int m_iGarrison = 0;
    int m_iHelpers = 0;  // soldiers of an army outside that joins in
    enum class EOdds { Bad, Even, Good } m_eOdds = EOdds::Even;
};
TownDefence DefenceOf(const Town& town);

// Both sides as they stand now, and the place where they meet. Saves the game and leaves for it.
void StormTown(Town& town);

}  // namespace brakken
