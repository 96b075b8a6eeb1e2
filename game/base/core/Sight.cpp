/*
 * Tests sight and shots with a straight line between two units, open when nothing on the chosen
 * layers lies across it; triggers don't count. Positions come from the cache of the frame, so a
 * later move may not show yet.
 */
#include "game/base/core/Sight.h"

#include "engine/physics/Physics.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

Vec3 EyeOf(const Unit& unit) {
    return unit.LocalPosCache() + Vec3(0, unit.m_fFocusOffset, 0);
}

bool IsInView(const Unit& from, const Unit& to) {
    return !Physics::Linecast(EyeOf(from), EyeOf(to), StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask,
                              ETriggers::Ignore);
}

// Arrows hardly bend.
bool IsInShot(const Unit& from, const Unit& to) {
    // With both units' eyes at 1.5, the line runs from 1.2 to a hip at 0.825.
    constexpr float kWeapon = 0.8f;  // of the height of the eyes
    return !Physics::Linecast(from.LocalPosCache() + Vec3(0, from.m_fFocusOffset * kWeapon, 0),
                              to.LocalPosCache() + Vec3(0, to.HipHeight(), 0),
                              StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask | StaticInfo::ObstacleLayerMask,
                              ETriggers::Ignore);
}

}  // namespace brakken
