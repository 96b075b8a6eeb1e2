// Descriptions hold numbers as they were reckoned, such as 8.400001 and 3.00, and speeds that are "increased reduced".
// Players read no more than two decimals, and one of both words.
#pragma once

#include <string>
#include <string_view>

namespace brakken {

std::string Readable(std::string_view description);

}  // namespace brakken
