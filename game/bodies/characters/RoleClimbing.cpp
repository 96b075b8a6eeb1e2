// Ladders: who walks up to one and looks at it climbs, until it ends or he is down again.
#include "engine/animation/Solvers.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "game/bodies/characters/Role.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void Role::ClimbCheck(const RayHit* ladder) {
    if (!m_pClimbCheckClock.IsOver()) return;
    if (m_bIsClimb) {
        const bool isDown = m_pClimbExitClock.IsOver() && m_bIsGrounded && m_vMoveVelocity.y < 0;
        if (!ladder || isDown) LeaveLadder();
        return;
    }
    if (!ladder) return;
    const Vec3 way = ladder->m_vPoint - LocalPosCache();
    if (way.x * way.x + way.z * way.z < 2) EnterLadder(*ladder);
}

void Role::EnterLadder(const RayHit& ladder) {
    Body& body = *m_pCharacterController;
    body.SetGravity(false);
    body.FreezePosition(true, false, true);
    const Vec3& out = ladder.m_vNormal;
    const Vec3 place = LocalPosCache() - out * glm::dot(LocalPosCache() - ladder.m_vPoint, out);
    m_pTransform->SetLocalPosition(place + out * m_pInitialData->m_fRadius);
    SetForwardCache(-out);
    SynchronizeBooleanToOthers(StaticInfo::Climb, true);
    m_bIsClimb = true;
    if (m_pAimSolver) m_pAimSolver->m_iIterations = 0;
    m_pClimbExitClock.Restart();
}

void Role::LeaveLadder() {
    Body& body = *m_pCharacterController;
    body.SetGravity(true);
    body.FreezePosition(false, false, false);
    if (!m_bIsGrounded) body.AddForce((StaticInfo::m_vUp + ForwardCache()) * m_pCurrentData.m_fJumpForce);
    SynchronizeBooleanToOthers(StaticInfo::Climb, false);
    m_bIsClimb = false;
    SetAimSolverIterations();
    m_pClimbCheckClock.Restart();
}

}  // namespace brakken
