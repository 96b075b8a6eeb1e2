// One step of walking: where to, how fast, facing what, and by body or by agent.
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Flat.h"
#include "game/bodies/characters/Ladders.h"
#include "game/bodies/characters/MakeWay.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

// Ways that are taken as the agent goes; all others are jumped.
constexpr int kWalkedLink = 28, kJumpedLinkA = 29, kJumpedLinkB = 31;

bool IsDrop(const NavAgent& agent) {
    const int area = agent.LinkArea();
    return area != kJumpedLinkA && area != kJumpedLinkB && agent.LinkStart().y - agent.LinkEnd().y > 1;
}

// Flung onto a roof or a battlement he finds no way down. Those who came into play up there are posted there.
bool IsStranded(const Role& role, const NavAgent& agent, const Vec3& target) {
    constexpr float kStorey = 1.5f;
    const float height = role.LocalPosCache().y;
    return agent.DesiredVelocity() == Vec3(0) && !agent.IsStopped() && height - target.y > kStorey &&
           height - role.m_vGeneratorPos.y > kStorey;
}

// Fallen off a wall onto a ledge he still means to take the way above.
bool IsBelowHisWay(const Role& role, const NavAgent& agent) {
    constexpr float kLedge = 1;
    return agent.NextPosition().y - role.LocalPosCache().y > kLedge;
}

// Whoever stands nearer to a fence leaps first, and nobody onto the heads of others if he can wait.
bool IsHisTurn(const Role& role, bool isPatient) {
    constexpr float kWidth = 0.7f, kHeight = 1.5f;
    const Vec3& landing = role.m_pNavMeshAgent->LinkEnd();
    const float own = SqrLength(Flat(role.LocalPosCache() - landing));
    const auto isBefore = [&](const Character* other) {
        const NavAgent* theirs = other->m_pNavMeshAgent.Get();
        const Vec3 apart = other->LocalPosCache() - landing;
        const float way = SqrLength(Flat(apart));
        const bool waits = theirs && theirs->IsOnLink() && theirs->LinkEnd() == landing && !theirs->IsStopped();
        return other != &role && !other->IsDie() &&
               ((waits && other->m_bIsGrounded && way < own) ||
                (isPatient && std::abs(apart.y) < kHeight && way < kWidth * kWidth));
    };
    return std::ranges::none_of(Match::Instance()->m_pAllCharacterDict,
                                [&](const auto& team) { return std::ranges::any_of(team, isBefore); });
}

constexpr float kLeap = 1.5f;  // seconds

void LeapOff(Role& role) {
    role.m_bIsJump = role.m_bIsGrounded;
    role.m_pActiveCharacterControllerClock.Restart(kLeap);
}

}  // namespace

// The way to walk for somebody led by a tree: along the path, or on as before while there is none.
Vec3 Role::FollowPath(const Vec3& target) {
    constexpr float kPatience = 4;
    NavAgent* agent = m_pNavMeshAgent.Get();
    if (!agent) return Flat(target - LocalPosCache());
    // Whoever was stopped for a while goes on, also toward the same target.
    if ((SqrLength(target - m_vClimbDestination) >= 1e-10f || agent->IsStopped()) &&
        FrameTime::m_iTimeframeCountRemainder5 == m_iDestinationTickOffset) {
        m_vClimbDestination = target;
        SetIsStoppedNavMeshAgent(false);
        if (agent->IsOnMesh()) agent->SetDestination(target);
    }

    agent->SetClimbs(GameManager::Instance->m_bCombat && !m_bAnimal);
    if (agent->IsNearLadder()) return WaitsForLadder(*this) ? Vec3(0) : Flat(agent->DesiredVelocity());
    if (agent->IsOnLadder()) {
        m_pAgentLeadsClock.Restart();
        if (agent->IsOnRungs()) TakeHold(*this);
        return Flat(agent->DesiredVelocity());
    }
    if (agent->IsOnLink()) {
        constexpr float kWaits = 2.5f, kUp = 0.5f;
        const Vec3 way = Flat(agent->DesiredVelocity());
        if (agent->LinkArea() == kWalkedLink || IsDrop(*agent) || !m_bIsVisable) return way;
        // In the air, on the fence or on another's head he only goes on.
        const bool isUp = !m_pJumpClock.IsOver() || LocalPosCache().y > agent->LinkStart().y + kUp;
        if (m_bInJumpTrigger || isUp) return way;
        m_pActiveCharacterControllerClock.Restart(StaticInfo::JumpActiveCharacterControllerTime);
        m_bInJumpTrigger = IsHisTurn(*this, m_fNoPathTime < kWaits);
        m_fNoPathTime = m_bInJumpTrigger ? 0 : m_fNoPathTime + FrameTime::m_fDeltaTime;
        return m_bInJumpTrigger ? way : Vec3(0);
    }
    if (agent->IsPathPending() || !agent->HasPath()) {
        const Vec3 way = Flat(m_vLastMoveVector);
        m_fNoPathTime += FrameTime::m_fDeltaTime;
        if (m_fNoPathTime >= 5) {
            m_fNoPathTime = 0;
            m_vLastMoveVector = target - LocalPosCache();
            m_vClimbDestination.y += 0.1f;  // has the target sent again
            if (!agent->IsOnMesh() && glm::distance(target, LocalPosCache()) > 1) LeapOff(*this);
        }
        return way;
    }
    m_vLastMoveVector = agent->DesiredVelocity();
    const bool isOnLedge = IsBelowHisWay(*this, *agent);
    if (!isOnLedge && !IsStranded(*this, *agent, target)) {
        m_fNoPathTime = 0;
    } else if ((m_fNoPathTime += FrameTime::m_fDeltaTime) > kPatience) {
        if (m_fNoPathTime > kPatience + kLeap) m_fNoPathTime = 0;
        LeapOff(*this);
        const Vec3 way = Flat(isOnLedge ? LocalPosCache() - agent->NextPosition() : target - LocalPosCache());
        m_vLastMoveVector =
            isOnLedge || glm::length(way) > 1 ? Normalized(way) : ForwardCache();  // or his foe waits just below
    }
    return Flat(m_vLastMoveVector);
}

void Role::Move(const Vec3& target) {
    if (LoseControl()) return;
    const bool isLargeMap = IsOnLargeMap();
    m_vMoveStartForward = ForwardCache();
    Vec3 way;
    if (m_bIsAi) {
        way = FollowPath(target);
        if (!isLargeMap) way = WayRoundPlayer(*this, way, m_vAIDestination);
        if (!isLargeMap) m_vToWardDir = Normalized(m_vAIFocusPos - LocalPosCache());
    } else {
        way = target - LocalPosCache();
        if (!isLargeMap) m_vToWardDir = CameraManager::Instance()->ForwardCache();
    }
    if (SqrLength(way) > 1) way = Normalized(way);

    // The player runs ahead wherever he looks, up at the walls or down at his feet.
    SpeedUp(glm::dot(way, m_bIsAi ? m_vToWardDir : Normalized(Flat(m_vToWardDir))));
    if (!isLargeMap) {
        RotateHandle();
    } else if (!m_bIsClimb && way != Vec3(0)) {
        const float step = m_pInitialData->m_fAngleSpeed * FrameTime::m_fDeltaTime;
        if (Angle(m_vMoveStartForward, way) >= 1.5f * step) Turn(m_vMoveStartForward, way, step);
    }
    const float speed = CalculateSpeed();
    m_vMoveVelocity.x = way.x * speed;
    m_vMoveVelocity.z = way.z * speed;
    CalculateCharacterPos();
    FootStepSoundHandle();
    LockHandle();
}

// `along`: how far he goes where he looks. Running begins at full speed, straight ahead, with nothing else to do.
void Role::SpeedUp(float along) {
    float& speed = m_pCurrentData.m_fSpeed;
    speed += m_pInitialData->m_fAcceleration * FrameTime::m_fDeltaTime;
    const Item* item = m_pAcitveItem.Get();
    float limit = (item ? std::clamp((along + 1.5f) * 0.5f, 0.25f, 0.6f) : 0.65f) * MaxSpeed();
    if (m_bOnSlope) limit *= m_fGroundSlopeDot;
    if (limit >= speed) {
        m_bRun = false;
        return;
    }
    speed = limit;
    m_bRun = IsOnLargeMap() ||
             (along > 0.95f && !m_bPressA && m_bIsGrounded && m_bStaminaRecovered && !m_bIsCrouch && !m_bAim &&
              m_eChargeState == EChargeState::End && m_pRunForbidClock.IsOver() && !(item && IsReloading(*item)));
}

// By so many degrees, the short way from one direction toward the other.
void Role::Turn(const Vec3& from, const Vec3& to, float degrees) {
    const bool isRight = from.z * to.x - from.x * to.z >= 0;
    SetLocalQuaternionCache(AngleAxis(isRight ? degrees : -degrees, StaticInfo::m_vUp) * LocalQuaternionCache());
}

void Role::RotateHandle() {
    m_vToWardDir.y = 0;
    if (m_bIsClimb || SqrLength(m_vToWardDir) < 1e-10f) return;
    const Vec3 forward = ForwardCache();
    const float step = m_pInitialData->m_fAngleSpeed * FrameTime::m_fDeltaTime;
    if (Angle(forward, m_vToWardDir) < 1.5f * step) {
        SetForwardCache(m_vToWardDir);
    } else {
        Turn(forward, m_vToWardDir, step);
    }
}

float Role::CalculateSpeed() const {
    float speed = m_pCurrentData.m_fSpeed;
    if (m_bIsCrouch) speed *= 0.7f;
    if (m_bAim) speed *= 0.7f;
    if (m_pAcitveItem && m_pAcitveItem->m_pCurrentData.m_fReloadTime > 0) speed *= 0.8f;
    if (m_bRun) speed *= 1.5f;
    return speed;
}

void Role::CalculateCharacterPos() {
    NavAgent* agent = m_pNavMeshAgent.Get();
    Body* body = m_pCharacterController.Get();
    if (!IsChoseCharacterController()) {
        CharacterControllerEnable(false);
        SetUpdatePositionNavMeshAgent(true);
        if (!agent) return;
        if (m_bIsVisable) UpdateMovementAnimation(agent->Velocity());
        agent->SetVelocity(m_vMoveVelocity, !m_bIsAi);
        return;
    }
    SetUpdatePositionNavMeshAgent(false);
    CharacterControllerEnable(true);
    if (!body) return;
    if (m_bIsJump && m_bIsGrounded && m_pJumpClock.IsOver()) {
        m_pActiveCharacterControllerClock.Restart(StaticInfo::JumpActiveCharacterControllerTime);
        m_bIsJump = m_bInJumpTrigger = m_bIsGrounded = false;
        m_pJumpClock.Restart();
        if (m_bIsAi) body->SetVelocity(Flat(body->Velocity()));  // a throng may push him up as well
        body->AddForce(StaticInfo::m_vUp * m_pCurrentData.m_fJumpForce);
    }
    UpdateMovementAnimation(body->Velocity());
    GiveWay();
    body->StandFirm(!m_bIsAi);
    // Whoever has jumped flies on, whatever crosses his mind up there.
    constexpr float kFlight = 0.9f;
    const bool flies = m_bIsAi && m_pJumpClock.Elapsed() < kFlight;
    if (flies && Flat(m_vMoveVelocity) == Vec3(0)) m_vMoveVelocity = body->Velocity();
    m_vMoveVelocity.y = body->Velocity().y;
    body->SetVelocity(m_vMoveVelocity);
    if (agent) agent->SetNextPosition(LocalPosCache());
}

// Some gaps on the way are too narrow for a body: the agent leads him through.
void Role::GiveWay() {
    constexpr float kPatience = 1, kBlockedShare = 0.15f;
    const float wanted = glm::length(Flat(m_vMoveVelocity));
    const bool pushes = m_bIsAi && wanted > 0.5f;
    if (pushes && m_fPushTime > 0 && (m_fPushTime += FrameTime::m_fDeltaTime) < kPatience) return;
    const Vec3 place = LocalPosCache();
    if (pushes && m_fPushTime > 0 && glm::distance(place, m_vPushStart) < kBlockedShare * wanted * kPatience) {
        m_pAgentLeadsClock.Restart();
    }
    m_fPushTime = pushes ? FrameTime::m_fDeltaTime : 0;
    m_vPushStart = place;
}

void Role::StopMove() {
    if (!IsInPlay()) return;
    m_pCurrentData.m_fSpeed = 0;
    m_vAIDestination = LocalPosCache();
    SetIsStoppedNavMeshAgent(true);
    m_vClimbDestination = StaticInfo::InvalidPos;
    StandStill();
}

void Role::FootStepSoundHandle() {
    if (m_bAnimal) return;
    if (m_fCameraSqrDistance >= 100 || !m_bIsGrounded || m_bIsCrouch) {
        m_fFootstepSoundTime = 1;  // the first step after landing sounds at once
        return;
    }
    const float forward = std::abs(m_fMovementZ), aside = std::abs(m_fMovementX);
    if (forward <= 0.001f && aside <= 0.001f) {
        m_fFootstepSoundTime = 0;
        return;
    }
    float pace = std::min(forward + aside, 1.1f);
    if (pace < 0.15f) pace *= 3;
    m_fFootstepSoundTime += pace * FrameTime::m_fDeltaTime;
    if (m_fFootstepSoundTime <= 0.35f) return;
    m_fFootstepSoundTime = 0;
    PlayOneOf(m_pFootStepAudioClipArray, m_pFootstepAudioSource.Get());
}

void Role::LockHandle() {
    if (!m_bIsLock) return;
    const Character* target = m_pLockCharacter.Get();
    if (!target || target->IsDie() || SqrLength(target->LocalPosCache() - LocalPosCache()) >= 400) {
        SetLockCharacter(nullptr);
    }
}

}  // namespace brakken
