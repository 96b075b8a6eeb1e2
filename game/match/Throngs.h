#pragma once

namespace brakken {

class Character;

// Enough foes stand round him already: whoever comes from farther off looks for somebody else, if there is one.
bool IsBeset(const Character& target);

}  // namespace brakken
