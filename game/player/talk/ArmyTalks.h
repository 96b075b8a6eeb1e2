// What talks do to armies: troops change between the player and a town, and fights begin.
#pragma once

#include <string>

namespace brakken {

class Role;

// Whom this one leads on the map, and who would come to help him: the player reads it before he decides whether to
// fight. Empty: they are no foes.
std::string ArmiesAround(Role& leader);

// On the large map: saves the game and leaves for the field where the player meets that band, caravan or lord.
void MeetInBattle(Role& foe, bool isAttacked);

}  // namespace brakken
