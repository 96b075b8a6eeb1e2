// What may be used only once in a while, also across restarts; and numbers that stay the same for a while.
#pragma once

#include <string>
#include <string_view>

namespace brakken {

void SetCoolDown(std::string_view key, double seconds);
// A stored time that can't be read counts as over; so does one that is farther off than such a pause ever lasts: the
// clock was wrong when it was set.
inline constexpr double kLongestCoolDown = 8 * 24 * 3600;
bool IsCoolDownOver(std::string_view key, double longest = kLongestCoolDown);

// Names this installation; made once.
std::string DeviceUserId();

// From min to max, both included: the same for the key and the bounds within one period of so many seconds.
int StableRandomRange(std::string_view key, int min, int max, float period);

}  // namespace brakken
