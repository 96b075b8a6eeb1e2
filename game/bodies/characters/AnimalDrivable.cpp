/*
 * Makes a beast that can be ridden, steered and driven into people. Use leads to DriverEnter,
 * which ties rider and mount together, and DriverExit parts them; both keep the match's lists in
 * step with team and rider. In Move, Steer says where to turn and how far the target lies ahead,
 * which decides between speeding up and slowing down; TurnToWard then turns the beast, and either
 * its body or its agent carries it on. Horse adds fright, hoofbeats and wounds by body part.
 */
#include "game/bodies/characters/AnimalDrivable.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/animation/Solvers.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Random.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/Attention.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/MakeWay.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace brakken {

namespace {
constexpr float kWalk = 1.75f;  // m/s, reached quickly
}  // namespace

void AnimalDrivable::Describe(Fields& f) {
    Animal::Describe(f);
    f("RidePos", &AnimalDrivable::m_pRidePos);
    f("SeatGo", &AnimalDrivable::m_pSeatGo);
}

void AnimalDrivable::OnFirstFrame() {
    Animal::OnFirstFrame();
    // Gives mounts created in a row the numbers 0 to 7, so that FollowPath doesn't ask for all
    // their paths in the same frame.
    m_iMoveTickOffset = FrameTime::m_iAnimalDrivableMoveOffsetCounter++ % 8;
}

void AnimalDrivable::Init(const Spawn& spawn) {
    Animal::Init(spawn);
    // Puts the whole MountLife part back to its defaults, so that nothing of an earlier spawn
    // stays in it.
    static_cast<MountLife&>(*this) = {};
    EnterList(m_eTeam);
    m_bRun = true;
}

// Leaves the old list first, so that a mount is in one list at most. The listed team is kept apart
// from m_eTeam, as the two can differ: a fighter without a rider is listed under None but keeps
// its team.
void AnimalDrivable::EnterList(Team team) {
    LeaveList();
    m_eListedTeam = team;
    Match::Instance()->m_pAllAnimalDrivableDict[team].push_back(this);
}

// Team::End means that it is in no list, so a second call does nothing.
void AnimalDrivable::LeaveList() {
    if (m_eListedTeam != Team::End) std::erase(Match::Instance()->m_pAllAnimalDrivableDict[m_eListedTeam], this);
    m_eListedTeam = Team::End;
}

// Riding.

namespace {

// Beasts with room for a backpack fight by themselves: without a rider they stand in the match's
// list of characters, with one they don't.
bool IsFighter(const Character& animal) {
    return animal.m_pInitialData->m_iBackPackCount != 0;
}

// The player's view and his button to get off.
void ShowRiding(const Role& role, Transform& followed, bool rides) {
    if (!role.IsLocalPlayer()) return;
    News::PlayerRides(rides);
    if (CameraManager* camera = CameraManager::Instance()) camera->m_pFollowTrans->SetParent(&followed);
}

// While he sits, CarryRider sets his position each frame, so his own agent and controller are
// switched off and come back when he stands.
void SitOrStand(Role& role, bool sits) {
    constexpr float kSittingClamp = 0.45f, kStandingClamp = 0.65f;
    if (AimSolver* solver = role.m_pAimSolver.Get()) solver->m_fClamp = sits ? kSittingClamp : kStandingClamp;
    role.SetRideAnimator(sits);
    role.SetEnabledNavMeshAgent(!sits);
    role.CharacterControllerEnable(!sits);
}

// Nobody rides behind a tower shield.
void PutLargeShieldAway(Role& role) {
    for (StackItem& stack : role.m_pBackPackDataList) {
        const bool isLarge = stack.m_bEquip && !stack.IsEmpty() &&
                             HasTrunkItemType(stack.m_pItemInitial->m_iTrunkItemType, ETrunkItemType::LargeShield);
        if (isLarge && role.UnloadShield(stack) && role.IsLocalPlayer()) {
            News::Tell(TextTable::LargeShieldWhileRiding);
        }
    }
}

// The flank on which he mounted, the left one when he came riding: before or behind it he would push it along.
Vec3 FlankToward(const AnimalDrivable& animal, const Vec3& way) {
    const Vec3 right = animal.LocalQuaternionCache() * Vec3(1, 0, 0);
    return glm::dot(way, right) > 0.01f ? right : -right;
}

// Where he gets off; not in a wall, nor beyond the edge of the land. Between two walls he stands behind it or before
// it; where that is barred, too, it has to make way.
Vec3 PlaceBeside(const AnimalDrivable& animal, const Vec3& rider, const Vec3& flank) {
    // Tries the given flank, the other one, behind and before. The ray reaches 0.4 metres beyond
    // the step, 1.4 for a flank, so that his body fits before a wall; a second ray must find
    // ground below. If all four fail, he stays where he is.
    constexpr float kBody = 0.4f, kBehind = 1.6f, kDeep = 100;
    const LayerMask walls = StaticInfo::ObstacleLayerMask | StaticInfo::BuildLayerMask | StaticInfo::PropLayerMask;
    const Vec3 behind = -animal.ForwardCache() * kBehind;
    for (const Vec3& way : {flank, -flank, behind, -behind}) {
        if (!Physics::Raycast(rider, way, glm::length(way) + kBody, walls, ETriggers::Ignore) &&
            Physics::Raycast(rider + way, {0, -1, 0}, kDeep, StaticInfo::GroundLayerMask, ETriggers::Ignore)) {
            return rider + way;
        }
    }
    return rider;
}

}  // namespace

// Where it stands it keeps people off. Ridden, it is no wider than its flanks, or it would fit through no gate.
float AnimalDrivable::HalfWidth() const {
    constexpr float kFlanks = 0.65f;
    // With a rider a radius of 1 becomes 0.65, while one of 0.5 stays as it is.
    return m_pOwner ? std::min(kFlanks, m_pInitialData->m_fRadius) : m_pInitialData->m_fRadius;
}

void AnimalDrivable::TakeRoom() {
    CapsuleCollider& capsule = *m_pCapsuleCollider;
    // The capsule is measured before scaling, hence the division: 0.65 metres at a scale of 1.3
    // are 0.5.
    capsule.SetCapsule(capsule.Center(), HalfWidth() / capsule.GetTransform().Scale().y, capsule.Height());
}

void AnimalDrivable::DriverEnter(Role& role, bool loading) {
    // Must come before the team changes below, as the mount is still listed under its old one.
    if (IsFighter(*this)) std::erase(Match::Instance()->m_pAllCharacterDict[m_eTeam], this);
    // When loading, team, layer and list are left as they are.
    if (!loading) {
        EnterList(role.m_eTeam);
        SetFullBodyLayer(role.m_eTeam);
        m_eTeam = role.m_eTeam;
    }
    if (m_pSeatGo) m_pSeatGo->SetActive(false);
    // Kept for DriverExit, which lets him off on the flank he came from.
    m_vDriverOffset = Normalized(role.LocalPosCache() - LocalPosCache());
    // From the seat to where he stood, the start of his swing in CarryRider. Zero when loading, so
    // that he sits at once.
    m_vMountingWay = loading ? Vec3(0) : role.LocalPosCache() - m_pRidePos->Position();
    m_fMountedTime = FrameTime::m_fTime;
    m_pOwner = &role;
    if (role.IsLocalPlayer()) SetModelVisible(m_bIsVisable = true);  // the camera may still be on its way to them
    if (m_pSkinnedMeshRenderer) m_pSkinnedMeshRenderer->m_pBearer = role.m_pSkinnedMeshRenderer.Get();
    role.m_pDrivable = this;
    role.m_bRun = false;
    ShowRiding(role, *m_pModel, true);
    SitOrStand(role, true);
    // Only after m_pOwner is set, since HalfWidth asks whether there is a rider.
    TakeRoom();
    PutLargeShieldAway(role);
}

void AnimalDrivable::DriverExit(Role& role) {
    constexpr float kSecondsKept = 5;
    // A dead mount stays out of the lists; a living one comes back below under Team::None.
    LeaveList();
    if (m_pSeatGo) m_pSeatGo->SetActive(true);
    if (!IsDie()) {
        if (IsFighter(*this)) {
            // A fighter keeps the team its rider gave it and is a character of its own again;
            // other mounts go back to no team.
            Match::Instance()->m_pAllCharacterDict[m_eTeam].push_back(this);
        } else {
            SetFullBodyLayer(Team::TeamA);  // as new ones have it
            m_eTeam = Team::None;
        }
        EnterList(Team::None);
        StopMove();  // it waits
    }
    ShowRiding(role, *role.m_pTransform, false);
    if (m_pSkinnedMeshRenderer) m_pSkinnedMeshRenderer->m_pBearer.Clear();
    role.m_pDrivable.Clear();
    SitOrStand(role, false);
    if (!role.IsDie()) {
        constexpr float kFalls = 1;  // seconds; his agent would stand on the ground at once
        if (role.m_bIsVisable) {
            role.m_pActiveCharacterControllerClock.Restart(kFalls);
            role.SetUpdatePositionNavMeshAgent(false);
        }
        // The search starts from his place in the saddle, as nothing has moved him yet.
        role.DrivableOrSelfSetPos(PlaceBeside(*this, role.LocalPosCache(), FlankToward(*this, m_vDriverOffset)));
        role.ReloadPreShield();
    }
    m_pOwner.Clear();
    // After the owner is cleared, so that it takes its full width again.
    TakeRoom();
    // For five seconds OnlyLocalAIExecute will not collect it, even out of sight.
    m_fCollectableTime = FrameTime::m_fTime + kSecondsKept;
}

// In the model's own measure, from its origin; 0 without a rider.
float AnimalDrivable::RiderHeight() const {
    return m_pOwner ? m_pModel->ToLocal(m_pOwner->LocalPosCache()).y : 0;
}

void AnimalDrivable::CarryRider(Role& rider) {
    constexpr float kSwingsUp = 0.35f, kOver = 0.35f;  // seconds; metres above the straight way
    const float done = Clamp01((FrameTime::m_fTime - m_fMountedTime) / kSwingsUp);
    Vec3 place = m_pRidePos->Position();
    // What is left of the way shrinks to nothing while an arc lifts him. Halfway through the 0.35
    // seconds, half the way is left and he is 0.35 metres above it.
    if (done < 1 && m_vMountingWay != Vec3(0)) {
        place += m_vMountingWay * (1 - glm::smoothstep(0.0f, 1.0f, done)) + Vec3(0, kOver * std::sin(done * kPi), 0);
    }
    rider.m_pTransform->SetLocalPosition(place);
    rider.SetLocalQuaternionCache(LocalQuaternionCache());
}

// Each frame.

void AnimalDrivable::OnlyLocalPlayerExecute() {
    if (Role* rider = m_pOwner.Get()) CarryRider(*rider);
}

void AnimalDrivable::OnlyLocalAIExecute() {
    // A ridden mount decides nothing here; it only carries.
    if (Role* rider = m_pOwner.Get()) return CarryRider(*rider);
    constexpr float kStands = 0.01f;
    if (IsRestless()) {
        Animal::OnlyLocalAIExecute();
    } else if (m_pCurrentData.m_fSpeed > 0 || (m_bIsVisable && m_fMovementZ > kStands)) {
        // Its own place as the target makes Steer answer -1, and Move slows it down.
        Move(LocalPosCache());  // its legs come to a stand, too
    }
    // One without a rider is cleared away in combat only, when nobody sees it and the time set by
    // DriverExit is over.
    if (GameManager::Instance->m_bCombat && !m_bIsVisable && m_fCollectableTime < FrameTime::m_fTime) Collect();
}

void AnimalDrivable::Acceleration() {
    float& speed = m_pCurrentData.m_fSpeed;
    // Five times as quick below a walk: with an acceleration of 2, it walks after about 0.18
    // seconds.
    speed += m_pInitialData->m_fAcceleration * FrameTime::m_fDeltaTime * (speed < kWalk ? 5.0f : 1.0f);
}

void AnimalDrivable::Deceleration() {
    constexpr float kSlow = 2, kStanding = 0.02f;
    float& speed = m_pCurrentData.m_fSpeed;
    if (speed > 0) {
        // Brakes four times as hard as it speeds up, and below 2 m/s loses another 4 percent each
        // frame. What falls under 0.02, or below zero, becomes 0, so it never runs backwards.
        speed -= 4 * m_pInitialData->m_fAcceleration * FrameTime::m_fDeltaTime;
        if (speed < kSlow) speed *= 0.96f;
    }
    if (speed < kStanding) speed = 0;
}

// Where it is to go; the result tells how far this is ahead: 1 straight on, -1 back. One that is there stops, and does
// not go round and round.
float AnimalDrivable::Steer(const Vec3& target, bool byAgent) {
    if (byAgent) {
        constexpr float kNearest = 0.4f, kSecondsToStop = 0.25f;
        const float ahead = FollowPath(target);
        const Vec3 way = target - LocalPosCache();
        // The faster it is, the earlier it has to stop: 1.5 metres before the target at 6 m/s, 0.4
        // at a walk.
        const float near = std::max(kNearest, kSecondsToStop * m_pCurrentData.m_fSpeed);
        if (way.x * way.x + way.z * way.z > near * near) return ahead;
        m_vToWardDir = LookOut();
        return -1;
    }
    m_vToWardDir = target - LocalPosCache();
    // Turned into the mount's own frame, z of the unit vector is the cosine of the angle to the
    // target: 1 ahead, 0 at its side.
    return Normalized(glm::conjugate(LocalQuaternionCache()) * m_vToWardDir).z;
}

// Where it turns as it stands: its side to a foe who is near enough to be struck; who waits on order faces one afar.
Vec3 AnimalDrivable::LookOut() const {
    // Squares of about 3.5 and 6 metres. A zero vector as the result means that it has nothing to
    // turn to.
    constexpr float kSqrNear = 12, kSqrFar = 36;
    const Role* rider = m_pOwner.Get();
    if (!rider || m_pCurrentData.m_fSpeed > 0) return Vec3(0);
    const Vec3 way = rider->m_vAIFocusPos - LocalPosCache();
    const float sqrDistance = SqrLength(way);
    if (sqrDistance > kSqrFar && rider->m_iCommand != 0) return way;
    if (sqrDistance > kSqrNear || !GameManager::Instance->m_bCombat) return Vec3(0);
    // At a right angle to the foe; of the two sides, the one it has to turn less for.
    const Vec3 side(way.z, 0, -way.x);
    return glm::dot(side, ForwardCache()) > 0 ? side : -side;
}

float AnimalDrivable::FollowPath(const Vec3& target) {
    NavAgent& agent = *m_pNavMeshAgent;
    // A new path is asked for only when the target has changed, and only in this mount's one frame
    // out of eight.
    if (SqrLength(target - m_vClimbDestination) >= 1e-10f &&
        FrameTime::m_iTimeframeCountRemainder8 == m_iMoveTickOffset) {
        m_vClimbDestination = target;
        SetIsStoppedNavMeshAgent(false);
        if (agent.IsOnMesh()) agent.SetDestination(target);
    }
    if (!agent.IsPathPending() && agent.HasPath()) {
        m_fNoPathTime = 0;
    } else if ((m_fNoPathTime += FrameTime::m_fDeltaTime) >= 5) {
        m_fNoPathTime = 0;
        // Differing by 0.1 is enough to pass the comparison above when its frame comes round
        // again.
        m_vClimbDestination.y += 0.1f;  // has the target sent again
    }
    // It turns toward the next corner, but the result is measured against the velocity the agent
    // wants.
    m_vToWardDir = agent.NextCorner() - LocalPosCache();
    return Normalized(glm::conjugate(LocalQuaternionCache()) * agent.DesiredVelocity()).z;
}

// At this speed it would go round and round the place, the more so when that is somebody who moves.
bool AnimalDrivable::IsTooFastFor(const Vec3& place) const {
    constexpr float kMargin = 2;
    const Vec3 way = place - LocalPosCache(), forward = ForwardCache();
    const float aside = std::fabs(forward.z * way.x - forward.x * way.z);
    const float turn = glm::radians(m_pInitialData->m_fAngleSpeed);
    // A place lies inside the turning circle when its squared distance is less than twice the
    // radius, speed / turn, times its distance aside; the margin doubles the circle. At 6 m/s and
    // 90 degrees a second, a place 4 metres ahead and 2 aside gives 48 against 31.4, so it is too
    // fast. Straight ahead, aside is 0 and no speed is too high.
    return 2 * kMargin * m_pCurrentData.m_fSpeed * aside > turn * (way.x * way.x + way.z * way.z);
}

void AnimalDrivable::Move(const Vec3& target) {
    constexpr float kClear = 0.5f;
    if (IsDie()) return;
    // A player in the saddle steers directly, even if the mount itself is led by the AI.
    const bool byAgent = m_bIsAi && (!m_pOwner || m_pOwner->m_bIsAi);
    float ahead = Steer(target, byAgent);
    float& speed = m_pCurrentData.m_fSpeed;
    bool isTight = false;
    if (byAgent && m_pOwner && !IsOnLargeMap()) {
        constexpr float kSharpTurn = 30, kTrot = 2.5f;
        const Vec3 way = WayRoundPlayer(*this, m_vToWardDir, target);
        // WayRoundPlayer hands back the same direction when nothing is in the way, so a difference
        // means a detour.
        const bool goesRound = way != m_vToWardDir;
        m_vToWardDir = way;
        if (goesRound && way != Vec3(0)) ahead = glm::dot(way, ForwardCache());
        isTight = IsTooFastFor(target) || (goesRound && speed > kTrot && Angle(ForwardCache(), way) > kSharpTurn);
    }
    // Who opens his backpack or is asked something holds it; in a battle it may carry him away from his foes.
    const bool isHeld =
        m_pOwner && m_pOwner->IsLocalPlayer() && Attention::m_bIsWorldCovered && !GameManager::Instance->m_bCombat;
    // As cosines, the bounds are 60 and 120 degrees: closer to straight on it speeds up, farther
    // back it brakes, and between them it keeps its speed while it turns. A tight turn or being
    // held goes before both.
    if (ahead < -kClear || isTight || isHeld) {
        Deceleration();
    } else if (ahead > kClear) {
        Acceleration();
    }
    // The third power slows it sharply: a slope value of 0.9 leaves 0.73 of its top speed.
    const float slope = m_bOnSlope ? m_fGroundSlopeDot * m_fGroundSlopeDot * m_fGroundSlopeDot : 1;
    speed = std::min(speed, MaxSpeed() * slope);

    m_vToWardDir.y = 0;
    if (!byAgent && ahead <= -kClear) m_vToWardDir = Vec3(0);  // reined in, it doesn't turn
    TurnToWard(byAgent);
    const Vec3 way = ForwardCache() * speed;
    m_vMoveVelocity.x = way.x;
    m_vMoveVelocity.z = way.z;

    // Either the body or the agent moves it, never both, or they would pull it two ways; the two
    // switches below are therefore opposites.
    const bool byBody = !m_pOwner || m_pOwner->IsLocalPlayer() || IsChoseCharacterController();
    CharacterControllerEnable(byBody);
    SetUpdatePositionNavMeshAgent(!byBody);
    NavAgent& agent = *m_pNavMeshAgent;
    Body& body = *m_pCharacterController;
    UpdateMovementAnimation(byBody ? body.Travelled() / Time::PhysicsStep() : agent.Velocity());
    // Must come after the animation, in which Horse works out the m_vLocalVelocity that Trample
    // reads.
    if (byBody || m_bIsVisable) Trample();
    if (!byBody) return agent.SetVelocity(m_vMoveVelocity);
    if (byAgent) GiveWay();
    body.StandFirm(!byAgent);
    const Vec3 last = body.Velocity();
    // Off a slope, a body that got less than a third of the wanted speed is pressed against
    // something. Its upward speed is then dropped, while falling is kept.
    const bool isHeldUp = !m_bOnSlope && std::hypot(last.x, last.z) < speed / 3;  // between walls it rises
    m_vMoveVelocity.y = isHeldUp ? std::min(last.y, 0.0f) : last.y;
    body.SetVelocity(m_vMoveVelocity);
    // The body has moved by itself, so the agent is told where it is; else its paths would start
    // from an old place.
    agent.SetNextPosition(LocalPosCache());
    if (m_bOnSlope) m_bIsJump = false;
}

void AnimalDrivable::TurnToWard(bool byAgent) {
    const Vec3 forward = ForwardCache();
    const float angle = Angle(forward, m_vToWardDir);
    const float step = m_pInitialData->m_fAngleSpeed * FrameTime::m_fDeltaTime;
    constexpr float kStraight = 20;                       // degrees that it doesn't turn for
    // m_fTurnValue also marks a turn that has begun: an agent's mount starts one beyond 20 degrees
    // but then ends it exactly.
    const bool isTurning = byAgent && m_fTurnValue != 0;  // it ends what it has begun
    if (angle <= (isTurning ? 0 : kStraight)) {
        m_fTurnValue = 0;
    } else if (angle < 1.5f * step) {
        m_fTurnValue = 0;
        // The last bit is taken in one go, or it would swing past and back: at 90 degrees a second
        // and 0.02 seconds a frame, anything below 2.7 degrees.
        SetForwardCache(m_vToWardDir);
    } else {
        // The sign tells the side: facing z with the target along x gives +1.
        const float side = forward.z * m_vToWardDir.x - forward.x * m_vToWardDir.z >= 0 ? 1.0f : -1.0f;
        SetLocalQuaternionCache(AngleAxis(side * step, StaticInfo::m_vUp) * LocalQuaternionCache());
        // Counts the seconds of turning to one side, from which Horse blends the steps of its
        // legs.
        m_fTurnValue += side * FrameTime::m_fDeltaTime;
    }
}

// Running into people.

void AnimalDrivable::Trample() {
    constexpr float kSlowest = 0.5f, kAhead = 1.5f, kWidth = 1;
    // Needs a rider and some speed forward, and waits out the second that RunDown sets after each
    // hit.
    if (m_vLocalVelocity.z <= kSlowest || m_fNextTrampleTime >= FrameTime::m_fTime || !m_pOwner) return;
    Character* target = Match::Instance()->GetNearestCharacter(*this, false);
    if (!target || !target->m_pInvincibleClock.IsOver()) return;
    const Vec3 front = LocalPosCache() + ForwardCache() * kAhead;
    // Within one metre of a point 1.5 metres ahead, so whoever stands beside or behind it isn't
    // hit.
    if (SqrLength(target->LocalPosCache() - front) >= kWidth * kWidth) return;
    // Somebody who is riding isn't run down; the mount stops dead instead.
    if (target->m_pDrivable) {
        m_pCurrentData.m_fSpeed = 0;
    } else {
        RunDown(*target);
    }
}

void AnimalDrivable::RunDown(Character& target) {
    constexpr float kForce = 3000, kPushDelay = 0.04f, kFullGallop = 0.9f, kKnockdown = 0.2f;
    Role& rider = *m_pOwner;
    m_fNextTrampleTime = FrameTime::m_fTime + 1;
    const bool isMine = rider.IsLocalPlayer();
    const bool isHead = target.BeHit(rider, m_pCurrentData.m_fAttack, StaticInfo::SpineTeamALayer, QualityGrade::None);
    if (isMine || target.m_bIsVisable) {
        target.BeHitEffect(nullptr, isMine, target.OffsetHeadPos(), target.LocalPosCache() - LocalPosCache(), isHead);
    }
    // Out of sight only the damage counts; the fall is left out.
    if (!target.m_bIsVisable) return;
    if (target.IsDie()) {
        // The dead are thrown at any speed. The living fall only above 0.9 of its top speed, and
        // then by chance, one time in five at a knockdown rate of 1.
        target.RagdollWholeBodyAddForce(m_vMoveVelocity * kForce, kPushDelay, target.m_pAcitveItem.Get());
    } else if (m_pCurrentData.m_fSpeed > kFullGallop * m_pInitialData->m_fSpeed &&
               Random::Value() < kKnockdown * target.m_pInitialData->m_fKnockdownRate) {
        KnockDown(target);
    }
}

void AnimalDrivable::KnockDown(Character& target) {
    constexpr float kForce = 20000, kPushDelay = 0.05f;
    target.FallDown();
    Vec3 push =
        Normalized(m_vMoveVelocity) * (kForce * std::min(1.0f, m_pCurrentData.m_fSpeed / m_pInitialData->m_fSpeed));
    // A push into the ground is turned upward and doubled, -3 to 6, so that the body lifts off.
    if (push.y < 0) push.y *= -2;
    target.RagdollMuscleAddForce(target.m_pHip.Get(), push, target.m_pHip->Position(), kPushDelay);
}

// The end of its life.

void AnimalDrivable::SetToInactive() {
    Animal::SetToInactive();
    if (!m_bActiveGo || !m_pRagdoll) return;
    // Horse::Init has switched the ragdoll's object off, so it is switched on before the mode is
    // set.
    SetActiveRagdollObject(true);
    m_pRagdoll->SetMode(ERagdollMode::Active);
    m_pRagdoll->SetDead(true);
}

void AnimalDrivable::InactiveImmediateThing() {
    if (m_bInactiveThingDone) return;
    // The rider gets off first. If the mount is still alive, DriverExit puts it into the list of
    // Team::None, so LeaveList has to follow.
    if (Role* rider = m_pOwner.Get()) DriverExit(*rider);
    LeaveList();
    Animal::InactiveImmediateThing();
}

// Horses.

void Horse::Init(const Spawn& spawn) {
    AnimalDrivable::Init(spawn);
    // After the base has filled in the data, or this would be overwritten; RunDown deals this
    // attack to whoever is hit.
    m_pCurrentData.m_fAttack *= 0.1f;
    m_bRun = false;
    SetActiveRagdollObject(false);
}

// While this holds, OnlyLocalAIExecute lets the beast act by itself; otherwise a horse without a
// rider comes to a stand.
bool Horse::IsRestless() const {
    constexpr float kSeconds = 4;  // of fright
    return FrameTime::m_fTime - m_fBeAttackedTime < kSeconds;
}

// Doesn't call Animal's version, so stamina, healing, looking about and the jump are not handled
// here.
void Horse::AllExecute() {
    if (FrameTime::m_bTimeframeCountRemainder6) ForgetNearest();
    if (m_pRagdollClock.CheckFire()) UseRagdoll(false);
}

void Horse::UpdateMovementAnimation(const Vec3& velocity) {
    m_vLocalVelocity = glm::conjugate(LocalQuaternionCache()) * velocity;
    SoundHooves();  // also behind one's back
    if (!m_bIsVisable) return;
    constexpr float kFullTurn = 0.6f;  // there its legs step aside
    // At top speed the forward value is 4 when running and 1 when not.
    BlendMovement(std::clamp(m_fTurnValue, -kFullTurn, kFullTurn),
                  m_vLocalVelocity.z / MaxSpeed() * (m_bRun ? 4.0f : 1.0f), velocity);
    if (m_pOwner) m_pOwner->m_pAnimator->SetFloat(StaticInfo::MovementZ, m_fMovementZ);
}

void Horse::Stagger(const Item*, const Vec3&, bool) {
    StopMove();
}

// Four beats a step: even at a walk, three in a row and a pause at a gallop.
void Horse::SoundHooves() {
    constexpr float kAudibleSqrDistance = 625, kNearSqrDistance = 100, kOthers = 0.65f, kSlowest = 0.4f, kGallop = 4,
                    kWalkStep = 1.7f, kGallopStep = 3.4f;
    constexpr std::array<float, 4> kWalk{0, 0.25f, 0.5f, 0.75f}, kGallopBeats{0, 0.16f, 0.32f, 0.44f};
    const float speed = glm::length(m_vLocalVelocity);
    if (speed < kSlowest || m_fCameraSqrDistance > kAudibleSqrDistance || m_pFootStepAudioClipArray.empty()) return;
    const bool gallops = speed > kGallop, isPlayers = m_pOwner && m_pOwner->IsLocalPlayer();
    const float before = m_fStride;
    // m_fStride is the share of the present step that is done, from 0 to 1, so the beats follow
    // the distance covered and not the time.
    m_fStride += speed * FrameTime::m_fDeltaTime / (gallops ? kGallopStep : kWalkStep);
    const auto& beats = gallops ? kGallopBeats : kWalk;
    const size_t every = isPlayers ? 1 : m_fCameraSqrDistance < kNearSqrDistance ? 2 : 4;  // of a troop that is enough
    for (size_t i = 0; i < beats.size(); ++i) {
        // A beat that lies behind the old stride belongs to the next step. From 0.9 to 1.05, the
        // beat at 0 counts as 1 and sounds, while the one at 0.25 counts as 1.25 and waits.
        const float beat = beats[i] < before ? beats[i] + 1 : beats[i];
        if (beat > m_fStride || beat == before || i % every != 0) continue;
        const size_t hoof = i + static_cast<size_t>(std::abs(m_iId));  // no two horses are shod alike
        m_pFootstepAudioSource->PlayOneShot(m_pFootStepAudioClipArray[hoof % m_pFootStepAudioClipArray.size()],
                                            isPlayers ? 1 : kOthers);
    }
    m_fStride -= std::floor(m_fStride);
}

bool Horse::BeHit(Character&, float damage, int layer, QualityGrade) {
    const bool isHead = StaticInfo::HeadLayerMask.Has(layer);
    // A damage of 10 takes 40 health at the head, 6 at a limb and 10 elsewhere.
    const float share = isHead ? 4.0f : StaticInfo::LimbLayerMask.Has(layer) ? 0.6f : 1.0f;
    m_pCurrentData.SetHealth(m_pCurrentData.m_fHealth - damage * share);
    m_fBeAttackedTime = FrameTime::m_fTime;
    return isHead;
}

// Button K.

// Beasts don't ride: the nearest mount would be themselves, and they would lift themselves into the sky.
static bool IsForHim(const AnimalDrivable& mount, const Role& user) {
    // A mount without a team is free to all; otherwise it has to be the user's own.
    const Team team = mount.m_eTeam;
    return mount.IsUsable() && !user.m_bAnimal && (team == Team::None || team == user.m_eTeam);
}

std::optional<UseOffer> AnimalDrivable::OfferUse(const Role& user) {
    if (!IsForHim(*this, user)) return Animal::OfferUse(user);
    return OfferMount(user, *this);
}

void AnimalDrivable::Use(Role& user) {
    // Asked again and not taken from the offer, as somebody else may have mounted since.
    if (!IsForHim(*this, user)) return Animal::Use(user);
    DriverEnter(user, false);
}

void LeaveForGood(Role& role) {
    // Looked up before the role is collected, which may cut the tie to his mount. Null when he is
    // on foot or in something else.
    auto* mount = dynamic_cast<AnimalDrivable*>(role.m_pDrivable.Get());
    role.Collect();
    if (mount) mount->Collect();
}

}  // namespace brakken
