#pragma once

namespace brakken {

void RegisterMatchComponents();
void RegisterMatchRewards();

// What scenes of battles write in one line: `make: {Ranks: ...}`.
void RegisterRanks();
void RegisterMantlets();

}  // namespace brakken
