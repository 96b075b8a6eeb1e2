// Pages outside the game.
#pragma once

#include <string>

namespace brakken {

// Opens the page in the system's browser, if its address is one of the web. Not in repeatable runs.
void OpenPage(const std::string& address);

}  // namespace brakken
