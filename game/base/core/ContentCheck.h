// Reads every authored file as the game would and names all that is wrong.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace brakken {

// Checks the files of one folder of assets; returns what is wrong, a line each.
using ContentChecker = std::function<std::vector<std::string>(const std::string& path)>;
void AddContentChecker(std::string folder, ContentChecker checker);

// Prints errors and a closing line; true when all is well.
bool CheckContent();

}  // namespace brakken
