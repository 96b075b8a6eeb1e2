/*
 * Moves people who either stroll or behave like full soldiers. Init settles which, and speed and
 * movement animation follow that choice: one branch leaves the work to Role, the other has slower
 * sums of its own. Steps for turning on the spot are added after either branch.
 */
#include "game/bodies/characters/Villager.h"

#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/services/Settings.h"
#include "game/bodies/characters/CharacterAnimation.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void Villager::Describe(Fields& f) {
    Role::Describe(f);
    f("BodyDetail", &Villager::m_pBodyDetailGo);
}

void Villager::OnCreate() {
    Role::OnCreate();
    if (Object* detail = m_pBodyDetailGo.Get()) detail->SetActive(GameSettings::m_iQualityLevel > 0);
}

void Villager::Init(const Spawn& spawn) {
    Role::Init(spawn);
    m_bHyper = IsMateAIOrIsLocalPlayer() || IsOnLargeMap() || GameManager::Instance->m_bCombat;
}

float Villager::CalculateSpeed() const {
    if (m_bHyper) return Role::CalculateSpeed();
    // A strolling speed of 5 gives 1.5 at a walk, 1.95 at a run and 1.05 when crouched.
    return m_pCurrentData.m_fSpeed * (m_bIsCrouch ? 0.7f : 1.0f) * (m_bRun ? 1.3f : 1.0f) * 0.3f;
}

void Villager::UpdateMovementAnimation(const Vec3& velocity) {
    if (m_bIsClimb || !m_bIsVisable) return Role::UpdateMovementAnimation(velocity);
    if (m_bHyper) {
        Role::UpdateMovementAnimation(velocity);
    } else {
        const Vec3 local = glm::conjugate(LocalQuaternionCache()) * velocity / MaxSpeed();
        const bool hurries = Match::Instance()->m_fHyperTime > FrameTime::m_fTime;
        BlendMovement(local.x, local.z * (m_bRun ? 4.0f : hurries ? 20.0f : 1.0f), velocity);
    }
    // Whoever turns on the spot steps round.
    constexpr float kStanding = 0.3f, kReach = 0.5f, kHaste = 1.5f;  // m/s; wide quick steps
    // A frame without length is left out because the time is a divisor below.
    if (SqrLength(velocity) > kStanding * kStanding || FrameTime::m_fDeltaTime <= 0) return;
    const Vec3 forward = ForwardCache();
    // For level directions of length 1 this is the sine of the angle between them, which for small
    // turns is nearly the angle in radians. A turn of 0.02 in 0.02 seconds makes 0.5 m/s below.
    const float turned = m_vMoveStartForward.z * forward.x - m_vMoveStartForward.x * forward.z;  // in this frame
    const float speed = turned / FrameTime::m_fDeltaTime * kReach;
    m_pAnimator->SetFloat(StaticInfo::MovementX, m_fMovementX + speed / MaxSpeed());
    m_pAnimator->SetFloat(kGroundSpeed, std::abs(speed) * kHaste);
}

}  // namespace brakken
