#pragma once

namespace brakken {

class Role;

// On the map the player hears who would come to help a lord, before he decides whether to fight.
void TellOfGarrisonBehind(Role& lord);

}  // namespace brakken
