// What may be used only once in a while, also across restarts; and numbers that stay the same for a while.
#pragma once

#include <string>
#include <string_view>

namespace brakken {

void SetCoolDown(std::string_view key, double seconds);
// With the seconds that it was set for: a time that is farther off was stored while the clock was wrong, and counts as
// over. So does one that can't be read.
bool IsCoolDownOver(std::string_view key, double seconds);

// Names this installation; made once.
std::string DeviceUserId();

// From min to max, both included: the same for the key and the bounds within one period of so many seconds.
int StableRandomRange(std::string_view key, int min, int max, float period);

}  // namespace brakken
