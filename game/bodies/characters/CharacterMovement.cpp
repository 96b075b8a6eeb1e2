// Two things can move a character: his body, wherever the player may look closely, and his agent. One leads at a time,
// the other follows.
#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/WhichScene.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Animal.h"
#include "game/bodies/characters/CharacterAnimation.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/tables/data/StaticInfo.h"

#include <cmath>

namespace brakken {

namespace {
constexpr float kClimbShare = 0.3f;  // of full speed
}  // namespace

void Character::OnLocomotion(const Vec2& input) {
    if (IsDie()) return;
    const Vec3 way(input.x, 0, input.y);
    if (m_bIsClimb) return Climb(LocalPosCache() + LocalQuaternionCache() * Vec3(input.x, input.y, 0));
    if (IDrivable* drivable = m_pDrivable.Get()) {
        if (const auto* animal = dynamic_cast<const Animal*>(drivable)) {
            return drivable->Move(animal->LocalPosCache() + animal->LocalQuaternionCache() * way);
        }
        const Transform& body = dynamic_cast<Component*>(drivable)->GetTransform();
        return drivable->Move(body.Position() + body.Rotation() * way);
    }
    const Quat ahead =
        IsOnLargeMap() ? AngleAxis(CameraManager::Instance()->m_fX, StaticInfo::m_vUp) : LocalQuaternionCache();
    Move(LocalPosCache() + ahead * way);
}

void Character::Climb(const Vec3& target) {
    if (LoseControl()) return;
    NavAgent* agent = m_pNavMeshAgent.Get();
    const bool isLed = m_bIsAi && agent && agent->IsOnLadder();  // seen or not
    if (m_bIsAi && !isLed && SqrLength(target - m_vClimbDestination) >= 1e-10f) {
        m_vClimbDestination = target;
        SetIsStoppedNavMeshAgent(false);
        if (agent && agent->IsOnMesh()) agent->SetDestination(target);
    }
    Vec3 way = isLed ? agent->DesiredVelocity() : target - LocalPosCache();
    if (SqrLength(way) > 1) way = Normalized(way);
    float& speed = m_pCurrentData.m_fSpeed;
    speed = std::min(speed + m_pInitialData->m_fAcceleration * FrameTime::m_fDeltaTime, MaxSpeed() * kClimbShare);
    m_vMoveVelocity = {way.x * speed, way.y * speed, 0};
    const bool byBody = m_bIsVisable && !isLed;
    SetUpdatePositionNavMeshAgent(!byBody);
    CharacterControllerEnable(byBody);
    UpdateMovementAnimation(m_vMoveVelocity);
    if (byBody) {
        m_pCharacterController->SetVelocity(m_vMoveVelocity);
        if (agent) agent->SetNextPosition(LocalPosCache());
    } else if (agent) {
        agent->SetVelocity(m_vMoveVelocity);
    }
}

// How his steps blend: sideways and forward speed in shares of the fastest, four times as much when he runs.
void Character::UpdateMovementAnimation(const Vec3& velocity) {
    if (!m_bIsVisable) return;
    if (m_bIsClimb) return m_pAnimator->SetFloat(StaticInfo::MovementY, velocity.y / (MaxSpeed() * kClimbShare));
    const Vec3 local = glm::conjugate(LocalQuaternionCache()) * velocity;
    BlendMovement(local.x / MaxSpeed(), local.z / MaxSpeed() * (m_bRun ? 4.0f : 1.0f), velocity);
}

void Character::BlendMovement(float aside, float forward, const Vec3& velocity) {
    constexpr float kSeconds = 0.15f;
    m_pAnimator->SetFloat(kGroundSpeed, glm::length(Vec2(velocity.x, velocity.z)));
    const auto follow = [this](float& value, float target, float& change, int parameter) {
        float next = SmoothDamp(value, target, change, kSeconds, FrameTime::m_fDeltaTime);
        if (!std::isfinite(next)) next = change = 0;
        if (next == value) return;
        value = next;
        m_pAnimator->SetFloat(parameter, value);
    };
    follow(m_fMovementX, aside, m_fMovementXVelocity, StaticInfo::MovementX);
    follow(m_fMovementZ, forward, m_fMovementZVelocity, StaticInfo::MovementZ);
}

// Puts him somewhere else, with what he rides or drives.
void Character::DrivableOrSelfSetPos(const Vec3& position) {
    Character* moved = GetDrivableOrSelf();
    if (!moved) return m_pDrivable->SetPos(position);
    moved->WarpAgent(position);
    moved->TakePlace(position, moved->LocalQuaternionCache());
}

// A new place has no way yet: the next step asks for one.
void Character::WarpAgent(const Vec3& position) {
    if (m_pNavMeshAgent) m_pNavMeshAgent->Warp(position);
    m_vClimbDestination = StaticInfo::InvalidPos;
}

void Character::SetCrouch(bool crouch) {
    if (m_bIsCrouch == crouch) return;
    m_bIsCrouch = crouch;
    if (!m_pInitialData) return;
    const float height = m_pInitialData->m_fHeight * (crouch ? 0.5f : 1.0f);
    if (m_pNavMeshAgent) m_pNavMeshAgent->SetHeight(height);
    if (m_pCapsuleCollider) FitCapsule(height);
}

// The body leads where it shows: near the camera, in the air, in a roll, and for the player.
bool Character::IsChoseCharacterController() const {
    constexpr float kNearSqr = 25;
    if (IsOnLargeMap()) return false;
    const bool isSeen = (!m_bIsGrounded && m_bIsVisable) || m_fCameraSqrDistance < kNearSqr;
    return (isSeen && m_pAgentLeadsClock.IsOver()) || m_bIsJump || m_iId == 0 ||
           !m_pActiveCharacterControllerClock.IsOver() || (m_pRagdoll && m_pRagdoll->GetObject().IsActiveSelf());
}

// Whoever is carried has no body of his own: it would push what carries him about.
void Character::CharacterControllerEnable(bool on) {
    on = on && !m_pDrivable;
    if (m_pCapsuleCollider && m_pCapsuleCollider->IsTrigger() == on) m_pCapsuleCollider->SetTrigger(!on);
    Body* body = m_pCharacterController.Get();
    if (body && body->IsKinematic() == on) body->SetKinematic(!on);
    if (on) SetUpdatePositionNavMeshAgent(false);  // it would pull him out of the air
}

void Character::SetEnabledNavMeshAgent(bool enabled) {
    NavAgent* agent = m_pNavMeshAgent.Get();
    if (agent && agent->IsEnabled() != enabled) agent->SetEnabled(enabled);
}

void Character::SetIsStoppedNavMeshAgent(bool stopped) {
    NavAgent* agent = m_pNavMeshAgent.Get();
    if (agent && agent->IsEnabled() && agent->IsOnMesh()) agent->SetStopped(stopped);
}

void Character::SetUpdatePositionNavMeshAgent(bool update) {
    if (m_pNavMeshAgent) m_pNavMeshAgent->SetMovesObject(update);
}

}  // namespace brakken
