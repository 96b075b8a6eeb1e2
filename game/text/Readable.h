// Descriptions hold numbers as they were reckoned, such as 8.400001. Players read no more than two decimals.
#pragma once

#include <string>
#include <string_view>

namespace brakken {

std::string Readable(std::string_view description);

}  // namespace brakken
