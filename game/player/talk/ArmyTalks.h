#pragma once

#include <string>

namespace brakken {

class Role;

// Who would come to help this lord: the player reads it before he decides whether to fight. Empty: nobody.
std::string HelpNear(Role& lord);

}  // namespace brakken
