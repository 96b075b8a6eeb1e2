// Where the game is, as far as rules differ there.
#pragma once

namespace brakken {

bool IsOnLargeMap();
bool IsInShelter();
bool IsInLobby();

}  // namespace brakken
