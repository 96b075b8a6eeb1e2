/*
 * Turns the view by as much as the bearing to the aimed foe has changed since the last call.
 */
#include "game/world/rounds/AimView.h"

#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"

#include <algorithm>
#include <cmath>

namespace brakken {

float AimView::Follow(const Role& player) {
    constexpr float kFastest = 120;  // degrees a second
    const Character* foe = player.AimedFoe();
    const Vec3 way = foe ? foe->LocalPosCache() - player.LocalPosCache() : Vec3(0);
    const float bearing = std::atan2(way.x, way.z) * kRadToDeg;
    const float before = std::exchange(m_fBearing, bearing);
    // A new foe gives no turn in his first frame, since the old bearing belonged to another.
    const bool isSame = foe && m_pFoe == foe;
    m_pFoe = foe;
    const float most = kFastest * FrameTime::m_fDeltaTime;
    // From 179 to -179 degrees is a turn of 2, not of -358.
    return isSame ? std::clamp(std::remainder(bearing - before, 360.0f), -most, most) : 0;
}

}  // namespace brakken
