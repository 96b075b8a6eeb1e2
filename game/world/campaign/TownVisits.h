// How the player comes to storm a town.
#pragma once

namespace brakken {

class Town;

// Both sides as they stand now, and the place where they meet. Saves the game and leaves for it.
void StormTown(Town& town);

}  // namespace brakken
