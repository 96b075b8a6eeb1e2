#include "game/world/rounds/SaddleView.h"

#include "engine/render/VirtualCamera.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"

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
    if (!foe || m_fDragged > 0) return yaw;
    const Vec3 way = foe->LocalPosCache() - player.LocalPosCache();
    if (glm::dot(way, player.ForwardCache()) < 0 && SqrLength(way) < kRoom * kRoom) return yaw;
    const float aside = std::remainder(std::atan2(way.x, way.z) * kRadToDeg - yaw, 360.0f);
    const float speed = std::min((std::abs(aside) - kAside) * kEase, kFastest) * m_fShare;
    return speed > 0 ? yaw + std::copysign(speed, aside) * FrameTime::m_fDeltaTime : yaw;
}

void SaddleView::Frame(ThirdPersonBody& body) const {
    constexpr Vec3 kShoulder{1.5f, 2.7f, -0.6f}, kLookAt{0.8f, -1.1f, 2};
    const float share = glm::smoothstep(0.0f, 1.0f, m_fShare);
    body.m_vShoulder = glm::mix(body.m_vShoulder, kShoulder, share);
    body.m_vLookAt = glm::mix(body.m_vLookAt, kLookAt, share);
}

}  // namespace brakken
