// Verb of play scripts for hands without a plan: whatever they do, the game has to bear it.
#pragma once

namespace brakken {

void RegisterPlayMonkey();

}  // namespace brakken
