/*
 * Hands out unit numbers and frame slots from two counters that the whole program shares, each
 * with a reset of its own.
 */
#include "game/tables/data/UnitIds.h"

#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {
constexpr int kFirstUnitId = 20001;
// Starts one below the first number because NextUnitId counts up before it returns, so the first
// unit gets 20001.
int s_iUnitIdSeed = kFirstUnitId - 1;
int s_iFrameSlotCounter = 0;
}  // namespace

int NextUnitId() {
    return ++s_iUnitIdSeed;
}
void ResetUnitIds() {
    s_iUnitIdSeed = kFirstUnitId - 1;
}

bool IsPlayerId(int id) {
    return id == StaticInfo::PlayerId;
}

// With a period of 3 the results run 1, 2, 0, 1. The period must not be 0. Callers with different
// periods advance the same counter.
int NextFrameSlot(int period) {
    return ++s_iFrameSlotCounter % period;
}
void ResetFrameSlots() {
    s_iFrameSlotCounter = 0;
}

// The casts drop fractions towards zero: (1.9, 0.5, -2.7) gives 1 + 0 - 2, or -1. Different places
// can share a number, as (1, 2, 0) and (2, 1, 0) do.
int PositionId(const Vec3& position) {
    return static_cast<int>(position.x) + static_cast<int>(position.y) + static_cast<int>(position.z);
}

}  // namespace brakken
