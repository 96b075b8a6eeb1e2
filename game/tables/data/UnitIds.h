// Numbers of units and saved characters, and indices that go round.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

// Units get numbers above 20000 in the order they appear; a match begins anew.
int NextUnitId();
void ResetUnitIds();

// Saved characters: the player is 0, mates lie below, records kept in reserve below -20000.
bool IsPlayerId(int id);
constexpr bool IsMateId(int id) {
    return id >= -19999 && id <= -1;
}
constexpr bool IsPlayerOrMateId(int id) {
    return id >= -19999 && id <= 0;
}
constexpr bool IsReserveId(int id) {
    return id < -20000;
}

// Spreads periodic work: each caller gets the next of `period` frames.
int NextFrameSlot(int period);
void ResetFrameSlots();

constexpr int NextCyclicIndex(int index, int count) {
    return index + 1 < count ? index + 1 : 0;
}
constexpr int AdvanceCyclicIndex(int& index, int count) {
    return index = NextCyclicIndex(index, count);
}

// The same for a thing that does not move, from run to run.
int PositionId(const Vec3& position);

}  // namespace brakken
