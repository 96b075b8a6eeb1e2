// How the player comes to storm a town.
#pragma once

namespace brakken {

class Town;
class Unit;

// Both sides as they stand now, and the place where they meet. Saves the game and leaves for it.
void StormTown(Town& town, const Unit& attacker);

}  // namespace brakken
