#pragma once

#include <string>
#include <vector>

namespace brakken {

// Makes the panel of this file as the game does when it is first shown; says what fails. Nothing for other layouts.
std::vector<std::string> CheckPanel(const std::string& path);

}  // namespace brakken
