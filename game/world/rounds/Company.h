#pragma once

namespace brakken {

class Character;

// How many of his men are seen behind him by who faces him and looks that way, in degrees.
int CountCompany(const Character& victor, float yaw);

// Those who have won with him and are too far off to be seen come up behind him, where nobody looks yet: the view is
// about to turn to that side, which lies so many degrees round.
void BringCompany(const Character& victor, float yaw);

}  // namespace brakken
