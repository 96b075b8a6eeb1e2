// How a play script fights: it sees what the player sees, and does what his fingers can.
#pragma once

namespace brakken {

void RegisterPlayBuilding();
void RegisterPlayFights();
void RegisterPlaySieges();
void RegisterPlaySkills();

}  // namespace brakken
