// Pages outside the game.
#pragma once

#include <string>
#include <string_view>

namespace brakken {

// Opens the page in the system's browser, if its address is one of the web. Not in repeatable runs.
void OpenPage(const std::string& address);

// The address with one more thing that the page is told: "?name=value". None stays none.
std::string WithParameter(std::string address, std::string_view name, std::string_view value);

}  // namespace brakken
