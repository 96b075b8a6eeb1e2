// What talks do to armies: troops change between the player and a town, and fights begin.
#pragma once

#include <string>

namespace brakken {

class Role;

// Who would come to help this lord: the player reads it before he decides whether to fight. Empty: nobody.
std::string HelpNear(Role& lord);

// On the large map: saves the game and leaves for the field where the player meets that band, caravan or lord.
void MeetInBattle(Role& foe, bool isAttacked);

}  // namespace brakken
