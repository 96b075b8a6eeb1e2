#pragma once

namespace brakken {

class Character;

// Those who have won with him and are too far off to be seen come up behind him, where nobody looks yet: the view is
// about to turn to that side, which lies so many degrees round.
void BringCompany(const Character& victor, float yaw);

}  // namespace brakken
