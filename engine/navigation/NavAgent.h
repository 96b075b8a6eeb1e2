// Somebody who finds his way over the mesh.
//
// The agent moves its object: along the mesh, by the velocity that code sets in each frame, or by its own steering
// toward the destination in frames without one. With SetMovesObject(false) something else moves the object, usually its
// body: then the agent follows it and only plans. Code may place the object at any time; the agent goes on from there.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

#include <memory>

class dtPathCorridor;
class dtQueryFilter;

namespace brakken {

class NavAgent final : public Component {
public:
    NavAgent();
    ~NavAgent() override;

    bool IsOnMesh() const { return m_bOnMesh; }
    bool Warp(const Vec3& position);  // puts agent and object there; false when there is no mesh nearby

    bool SetDestination(const Vec3& destination);  // false when the agent is not on the mesh
    const Vec3& Destination() const { return m_vDestination; }
    bool IsPathPending() const { return m_bPending; }
    bool HasPath() const { return m_bHasPath; }  // stays true after arrival
    void ClearPath();
    bool IsStopped() const { return m_bStopped; }
    void SetStopped(bool stopped) { m_bStopped = stopped; }

    // Toward the next corner, as long as the agent's speed is high; zero on arrival and while stopped.
    const Vec3& DesiredVelocity() const { return m_vDesired; }
    const Vec3& NextCorner() const { return m_vCorner; }
    const Vec3& Velocity() const { return m_vVelocity; }
    void SetVelocity(const Vec3& velocity, bool goesRound = false);  // round what is narrow and right ahead
    const Vec3& NextPosition() const { return m_vPosition; }
    void SetNextPosition(const Vec3& position);

    bool MovesObject() const { return m_bMoves; }
    void SetMovesObject(bool moves) { m_bMoves = moves; }
    void SetTurnsObject(bool turns) { m_bTurns = turns; }

    float Speed() const { return m_fSpeed; }
    void SetSpeed(float speed) { m_fSpeed = speed; }
    float Acceleration() const { return m_fAcceleration; }
    void SetAcceleration(float acceleration) { m_fAcceleration = acceleration; }
    void SetStoppingDistance(float distance) { m_fStoppingDistance = distance; }
    float Radius() const { return m_fRadius; }
    void SetRadius(float radius) { m_fRadius = radius; }
    float Height() const { return m_fHeight; }
    void SetHeight(float height) { m_fHeight = height; }
    float BaseOffset() const { return m_fBaseOffset; }  // of the object from the mesh, which lies 0.07 above the ground
    void SetBaseOffset(float offset) { m_fBaseOffset = offset; }

    void Push(const Vec3& way) { m_vPush += way; }  // aside, in this frame

    // Links: the agent crosses them by its velocity, unless code completes them at once.
    bool IsOnLink() const { return m_bOnLink; }
    int LinkArea() const { return m_iLinkArea; }
    const Vec3& LinkStart() const { return m_vLinkStart; }
    const Vec3& LinkEnd() const { return m_vLinkEnd; }
    void CompleteLink();
    void SetTakesLinks(bool takes) { m_bTakesLinks = takes; }

    // Ladders are for those who climb, and nobody gets on one by himself: code says when, or sends him another way.
    void SetClimbs(bool climbs) { m_bClimbs = climbs; }
    bool IsNearLadder() const { return m_iLadder != 0; }  // his next step is onto it: NextCorner
    bool TakeLadder();                                    // false while he is still some steps away
    float SecondsAtLadder() const { return m_fAtLadder; }
    void ShunLadders(float seconds);
    bool ShunsLadders() const { return m_fShunsLadders > 0; }
    bool IsOnLadder() const;
    const Vec3& FootOfLadder() const { return m_vLinkStart.y < m_vLinkEnd.y ? m_vLinkStart : m_vLinkEnd; }
    bool IsOnRungs() const;  // up or down; else he steps onto it, or off

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Fields& fields);

private:
    friend class Navigation;
    bool IsWide() const;                  // as a vehicle
    const dtQueryFilter* Filter() const;  // of the ways it takes
    void Leave();                         // the mesh goes
    bool Seat(const Vec3& position);      // finds its place on the mesh
    void Glide(const Vec3& wanted);       // along the mesh
    void GoRound(const Vec3& way);
    void Follow(const Vec3& position);
    void Attend();  // sees what has changed since the last frame
    void Ask();     // for a path
    bool IsClear(const Vec3& toward) const;
    float Berth() const;
    Vec3 Round(const Vec3& corner, const Vec3& next) const;
    void GoAlongWalls();
    void Think(float seconds);
    void EnterLink(unsigned link);
    Vec3 NextOnLink() const;
    void Move(float seconds);
    void Show(float seconds, float ground);

    float m_fSpeed = 3.5f;
    float m_fAcceleration = 8;
    float m_fTurnSpeed = 240;  // degrees a second
    float m_fStoppingDistance = 0;
    float m_fRadius = 0.3f;
    float m_fHeight = 1.8f;
    float m_fBaseOffset = 0;
    bool m_bMoves = true;
    bool m_bTurns = true;
    bool m_bUpright = true;

    std::unique_ptr<dtPathCorridor> m_pCorridor;
    bool m_bOnMesh = false;
    bool m_bOnWide = false;  // on the mesh for vehicles
    bool m_bPending = false;
    int m_iChangesSeen = 0;  // of the mesh
    bool m_bHasPath = false;
    bool m_bReachesEnd = false;
    bool m_bCutOff = false;  // the way goes on, but has to be searched from further on
    bool m_bStopped = false;
    bool m_bVelocitySet = false;
    bool m_bGoesRound = false;
    bool m_bTakesLinks = true;
    bool m_bOnLink = false;
    int m_iLinkArea = 0;
    bool m_bClimbs = false;
    float m_fShunsLadders = 0, m_fAtLadder = 0;  // seconds
    unsigned m_iLadder = 0;                      // that is next on its way
    int m_iLadderPart = 0;                       // of three: to where it begins, to its upper end, to where it leads
    float m_fRest = 0;                           // metres to the end of the way, once it is in sight
    float m_fFlight = 0;  // seconds in which a body may still be on its way over a completed link
    int m_iSinking = 0;   // frames since the ground went away below
    Vec3 m_vLinkStart{0}, m_vLinkEnd{0};
    Vec3 m_vPosition{0}, m_vShown{0};
    Vec3 m_vDestination{0}, m_vCorner{0};
    Vec3 m_vAsked{0};  // the destination that the way was searched for
    Vec3 m_vDesired{0}, m_vVelocity{0};
    Vec3 m_vPush{0};    // by those who stand too near
    Vec3 m_vOpen{0};    // where he last looked for walls,
    float m_fOpen = 0;  // and how far he was from the nearest
};

}  // namespace brakken
