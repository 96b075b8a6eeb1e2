// What talks do to armies: troops change between the player and a town, and fights begin.
#pragma once

namespace brakken {

class Role;

// On the large map: saves the game and leaves for the field where the player meets that band, caravan or lord.
void MeetInBattle(Role& foe, bool isAttacked);

}  // namespace brakken
