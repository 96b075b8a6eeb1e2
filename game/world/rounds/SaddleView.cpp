/*
 * Turns, tilts and offsets a third-person view according to the rider and the foe he has locked.
 * Only Turn changes the three fields; Tilt and Frame read them, so Turn has to run before them for
 * a frame to be of one piece. With no foe the share sinks back to 0, and the tilt and the offsets
 * are left as they come in.
 */
#include "game/world/rounds/SaddleView.h"

#include "engine/render/VirtualCamera.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>

namespace brakken {

float SaddleView::Turn(const Role& player, float yaw, bool isDragged) {
    constexpr float kSeconds = 1, kRest = 1.5f;
    constexpr float kAside = 25, kEase = 2, kFastest = 100;  // degrees, and degrees a second
    constexpr float kRoom = 7;                               // metres that he rides on past him
    const Character* foe = player.StrikesFromSaddle() ? player.m_pLockCharacter.Get() : nullptr;
    m_fShare = MoveTowards(m_fShare, foe ? 1 : 0, FrameTime::m_fDeltaTime / kSeconds);
    m_fDragged = isDragged ? kRest : std::max(0.0f, m_fDragged - FrameTime::m_fDeltaTime);
    if (!foe) return yaw;
    const Vec3 way = foe->LocalPosCache() - player.LocalPosCache();
    constexpr float kBeside = 0.4f;  // metres: before him it stays where it was
    const float right = glm::dot(way, AngleAxis(yaw, StaticInfo::m_vUp) * Vec3(1, 0, 0));
    if (std::abs(right) > kBeside) {
        // The way from 1 to -1 is 2, so a change of shoulder takes one second. It goes on while
        // the view is dragged.
        m_fSide = MoveTowards(m_fSide, std::copysign(1.0f, right), 2 * FrameTime::m_fDeltaTime / kSeconds);
    }
    if (m_fDragged > 0) return yaw;
    if (glm::dot(way, player.ForwardCache()) < 0 && SqrLength(way) < kRoom * kRoom) return yaw;
    // The remainder lies between -180 and 180 and so gives the shorter way round: from yaw 350 to
    // a bearing of 10 it is 20, not -340.
    const float aside = std::remainder(std::atan2(way.x, way.z) * kRadToDeg - yaw, 360.0f);
    // Up to 25 degrees this is not positive and the yaw stays. With a full share it is 40 a second
    // at 45 degrees and 100 from 75 on.
    const float speed = std::min((std::abs(aside) - kAside) * kEase, kFastest) * m_fShare;
    return speed > 0 ? yaw + std::copysign(speed, aside) * FrameTime::m_fDeltaTime : yaw;
}

float SaddleView::Tilt(float pitch) const {
    constexpr float kLevel = 6, kSpeed = 60;  // degrees, and degrees a second
    return m_fDragged > 0 ? pitch : MoveTowards(pitch, kLevel, kSpeed * m_fShare * FrameTime::m_fDeltaTime);
}

void SaddleView::Frame(ThirdPersonBody& body) const {
    constexpr Vec3 kShoulder{1.5f, 2.7f, -0.6f}, kLookAt{0.8f, -1.1f, 2};
    const float share = glm::smoothstep(0.0f, 1.0f, m_fShare);
    const Vec3 over(m_fSide, 1, 1);
    body.m_vShoulder = glm::mix(body.m_vShoulder, kShoulder * over, share);
    body.m_vLookAt = glm::mix(body.m_vLookAt, kLookAt * over, share);
}

}  // namespace brakken
