// Ladders: who walks up to one and looks at it climbs, until it ends or he is down again.
#include "engine/animation/Solvers.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "game/bodies/characters/Flat.h"
#include "game/bodies/characters/Ladders.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// Shared by the player's way onto a ladder and the agent's. The direction points at the ladder,
// not away from it.
void GripLadder(Role& role, const Vec3& toward) {
    role.SetForwardCache(toward);
    role.SynchronizeBooleanToOthers(StaticInfo::Climb, true);
    role.m_bIsClimb = true;
    // No aiming while he climbs; EndClimb sets the iterations again.
    if (role.m_pAimSolver) role.m_pAimSolver->m_iIterations = 0;
    // Gives him time to get off the ground, or ClimbCheck could take him for someone who has come
    // down again.
    role.m_pClimbExitClock.Restart();
}

void EndClimb(Role& role) {
    role.SynchronizeBooleanToOthers(StaticInfo::Climb, false);
    role.m_bIsClimb = false;
    role.SetAimSolverIterations();
    // Holds ClimbCheck back for a while, so he doesn't grip the ladder again that he has just
    // left.
    role.m_pClimbCheckClock.Restart();
}

}  // namespace

// Null means that there is no ladder before him, which ends a climb. An AI never passes here; its
// agent leads it through TakeHold and LetGoOfLadder.
void Role::ClimbCheck(const RayHit* ladder) {
    if (m_bIsAi || !m_pClimbCheckClock.IsOver()) return;
    if (m_bIsClimb) {
        const bool isDown = m_pClimbExitClock.IsOver() && m_bIsGrounded && m_vMoveVelocity.y < 0;
        if (!ladder || isDown) LeaveLadder();
        return;
    }
    if (!ladder) return;
    const Vec3 way = ladder->m_vPoint - LocalPosCache();
    // Height is ignored: offsets of 1 and 0.9 give 1.81 and he grips, whereas 1 and 1 give 2 and
    // he doesn't.
    if (way.x * way.x + way.z * way.z < 2) EnterLadder(*ladder);
}

void Role::EnterLadder(const RayHit& ladder) {
    Body& body = *m_pCharacterController;
    body.SetGravity(false);
    // Only the height stays free, so he can't drift off sideways.
    body.FreezePosition(true, false, true);
    const Vec3& out = ladder.m_vNormal;
    // Moves him along the normal onto the plane of the ladder, then out by his radius. With the
    // plane at z = 5, its normal along z and a radius of 0.4, he goes from z = 5.8 to 5.4 and
    // keeps x and y.
    const Vec3 place = LocalPosCache() - out * glm::dot(LocalPosCache() - ladder.m_vPoint, out);
    m_pTransform->SetLocalPosition(place + out * m_pInitialData->m_fRadius);
    GripLadder(*this, -out);
}

void Role::LeaveLadder() {
    Body& body = *m_pCharacterController;
    body.SetGravity(true);
    body.FreezePosition(false, false, false);
    // The push up and forward carries him over the edge at the top. It needs the position unfrozen
    // first, or its forward part would be lost.
    if (!m_bIsGrounded && !m_bLoseBalance)
        body.AddForce((StaticInfo::m_vUp + ForwardCache()) * m_pCurrentData.m_fJumpForce);
    EndClimb(*this);
}

bool WaitsForLadder(Role& role) {
    constexpr float kSame = 1, kPatience = 7, kGoesRound = 12;
    constexpr int kMostWait = 2;
    NavAgent& agent = *role.m_pNavMeshAgent;
    const Vec3 foot = agent.NextCorner();
    const auto isHere = [&](const Vec3& place) { return SqrLength(Flat(place - foot)) < kSame * kSame; };
    const float own = SqrLength(Flat(role.LocalPosCache() - foot));
    bool isTaken = false;
    int before = 0;
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        for (const Character* other : team) {
            const NavAgent* theirs = other->m_pNavMeshAgent.Get();
            if (other == &role || other->IsDie() || !theirs) continue;
            isTaken |= (theirs->IsOnLadder() && (isHere(theirs->LinkStart()) || isHere(theirs->LinkEnd()))) ||
                       ((other->m_bIsClimb || other->m_bLoseBalance) && isHere(other->LocalPosCache()));
            // Counts who is nearer to the same foot. At equal distance neither is before the
            // other.
            const bool waits = theirs->IsNearLadder() && isHere(theirs->NextCorner());
            before += waits && SqrLength(Flat(other->LocalPosCache() - foot)) < own;
        }
    }
    if (!isTaken && before == 0) {
        role.m_pAgentLeadsClock.Restart();
        return agent.TakeLadder();
    }
    // With one before him he waits, up to 7 at the ladder; with two he turns away at once.
    if (before < kMostWait && agent.SecondsAtLadder() < kPatience) return true;
    role.m_bFallsBack = false;  // he fights here instead
    agent.ShunLadders(kGoesRound);
    return false;
}

void TakeHold(Role& role) {
    const NavAgent& agent = *role.m_pNavMeshAgent;
    const Vec3 over = Flat(agent.LinkEnd() - agent.LinkStart());
    // Up or down, he faces the same wall. If the way up leads toward +z, the way down leads toward
    // -z and is turned round to +z.
    GripLadder(role, agent.LinkEnd().y > agent.LinkStart().y ? over : -over);
}

// The last step, onto the wall or the ground, is the agent's too.
void LetGoOfLadder(Role& role) {
    EndClimb(role);
    role.m_pAgentLeadsClock.Restart();
}

}  // namespace brakken
