// Without its scene, or what that stands on, there is no game: the program ends, says why, and returns 1.
#pragma once

#include <string_view>

namespace brakken {

void GiveUp(std::string_view why);
void GiveUp(std::string_view what, const std::exception& thrown);
bool HasGivenUp();

}  // namespace brakken
