// All parts of the game, made known to content and started in their order.
#pragma once

namespace brakken {

struct Arguments;

void RegisterRooms();
void StartEngine(bool silent);
// Beyond notices and lobby, into the scene and battle that the arguments ask for.
void StartElsewhere(const Arguments& arguments);

}  // namespace brakken
