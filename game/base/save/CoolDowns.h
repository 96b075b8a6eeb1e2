// What may be used only once in a while, also across restarts; and numbers that stay the same for a while.
#pragma once

#include <string>
#include <string_view>

namespace brakken {

void SetCoolDown(std::string_view key, double seconds);
bool IsCoolDownOver(std::string_view key);  // a stored time that cannot be read counts as over

// Names this installation; made once.
std::string DeviceUserId();

// From min to max, both included: the same for the key and the bounds within one period of so many seconds.
int StableRandomRange(std::string_view key, int min, int max, float period);

}  // namespace brakken
