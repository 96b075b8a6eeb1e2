// In what flies, the buttons to jump and to crouch lead up and down, and show it; in the saddle or in a tank they are
// away. Behind a gun that can be carried on, the one to roll folds it up. The one to get off shows what one leaves.
#pragma once

namespace brakken {

void ListenForLift();

}  // namespace brakken
