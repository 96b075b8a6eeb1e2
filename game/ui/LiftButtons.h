// In what flies, the buttons to jump and to crouch lead up and down, and show it; in a tank they are away.
#pragma once

namespace brakken {

void ListenForLift();

}  // namespace brakken
