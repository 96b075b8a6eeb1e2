// Falling and getting up, reaching and standing on slopes, and how much of a character is shown.
#include "engine/animation/Ragdoll.h"
#include "engine/animation/Solvers.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/WhichScene.h"
#include "game/base/services/Settings.h"
#include "game/base/view/CameraManager.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// Takes null for a part he doesn't have, and calls the setter only on a change.
void Switch(Component* part, bool on) {
    if (part && part->IsEnabled() != on) part->SetEnabled(on);
}

void Switch(Object* object, bool on) {
    if (object) object->SetActive(on);
}

// The reference is held by value across the wait and tested afterwards, since he may be gone by
// the time he would hit the ground.
Routine Thud(LivingRef<Character> faller) {
    constexpr float kToGround = 0.45f;
    co_await Seconds(kToGround);
    if (faller) PlaySoundAt("Fall", faller->LocalPosCache());
}

}  // namespace

// Falling.

void Character::UseRagdoll(bool on) {
    Ragdoll* ragdoll = m_pRagdoll.Get();
    if (!ragdoll) return;
    // The ragdoll keeps its mode and object for now; only the clock is set again.
    if (!on && ragdoll->IsSwitching()) {  // let him get up first
        m_pRagdollClock.Restart(2);
        return;
    }
    SetActiveRagdollObject(on);
    if (on) {
        m_pRagdollClock.Restart(3);
        ragdoll->SetMode(ERagdollMode::Active);
    } else {
        m_bLoseBalance = false;
        ragdoll->SetMode(ERagdollMode::Disabled);
    }
}

void Character::FallDown() {
    UseRagdoll(true);
    m_pLoseControlClock.Restart(1);
    // Follows UseRagdoll, which leaves the pin alone; OnLoseBalance puts it back to 1.
    if (Ragdoll* ragdoll = m_pRagdoll.Get()) ragdoll->m_fPin = 0;
}

// The push is only stored here and is dealt out by ApplyRagdollForce. A second one replaces the
// first, and the last call of either kind decides which kind is applied.
void Character::RagdollWholeBodyAddForce(const Vec3& force, float delay, Item*) {
    m_vWholeBodyForce = force;
    m_eRagdollForceKind = RagdollForceKind::WholeBody;
    m_pRagdollForceClock.Restart(delay);
    IfHaveDrivableExit();
}

void Character::RagdollMuscleAddForce(Transform* bone, const Vec3& force, const Vec3& point, float delay) {
    m_eRagdollForceKind = RagdollForceKind::Muscle;
    m_pForceMuscleTarget = bone;
    m_vMuscleForcePoint = point;
    // Blows add up until they are applied: (0, 0, 3) and then (0, 0, 2) make one push of (0, 0,
    // 5), at the bone and point of the last. Each blow also restarts the delay.
    m_vMuscleForce += force;
    m_pRagdollForceClock.Restart(delay);
    IfHaveDrivableExit();
}

void Character::ApplyRagdollForce() {
    constexpr float kThrowsDown = 10, kStaggers = 1;
    // Kind and collected force are cleared before any return, so a push that finds no ragdoll
    // isn't carried over into the next one.
    const RagdollForceKind kind = std::exchange(m_eRagdollForceKind, RagdollForceKind::None);
    const Vec3 push = std::exchange(m_vMuscleForce, Vec3(0));
    Ragdoll* ragdoll = m_pRagdoll.Get();
    if (!ragdoll || ragdoll->Muscles().empty()) return;
    if (kind == RagdollForceKind::WholeBody) {
        ragdoll->Muscles().front().Hit(kThrowsDown, m_vWholeBodyForce, Vec3(0));
    } else if (Ragdoll::Muscle* muscle = ragdoll->FindMuscle(m_pForceMuscleTarget.Get())) {
        muscle->Hit(kStaggers, push, m_vMuscleForcePoint);
    }
}

// His body lies somewhere else than he stood: until he is up again, nothing may move him.
void Character::OnLoseBalance() {
    StopMove();
    CharacterControllerEnable(false);
    m_bLoseBalance = true;
    m_pRagdollClock.Restart(7);
    m_pRagdoll->m_fPin = 1;
    const NavAgent* agent = m_pNavMeshAgent.Get();
    // Takes him off the ladder together with his agent, which would otherwise still be on it when
    // he gets up.
    if (agent && agent->IsOnLadder()) DrivableOrSelfSetPos(agent->FootOfLadder());
}

void Character::OnRegainBalance() {
    m_bLoseBalance = false;
    m_pRagdoll->SetMode(ERagdollMode::Disabled);
    // In the air the clock keeps the time it has left.
    if (m_bIsGrounded) m_pRagdollClock.Restart(1);
    m_vAIDestination = m_pTransform->LocalPosition();
    // Who was flung off the land, or over a wall, gets up on this side of it.
    constexpr float kAround = 15, kBeside = 1.5f;
    Vec3 ground;
    // Only the horizontal distance counts: ground 1 aside and 3 below leaves him where he is,
    // ground 2 aside moves him there.
    if (Navigation::NearestPoint(m_vAIDestination, kAround, ground) &&
        glm::distance(Vec2(ground.x, ground.z), Vec2(m_vAIDestination.x, m_vAIDestination.z)) > kBeside) {
        m_vAIDestination = ground;
        TakePlace(ground, LocalQuaternionCache());
    }
    // The agent is warped in either case, which also clears the old climbing destination.
    WarpAgent(m_vAIDestination);
}

// Solvers.

void Character::FootGrounderHandle() {
    constexpr float kNearSqr = 400, kRate = 15, kOff = 0.05f;
    if (IsOnLargeMap()) return;
    FootGrounder* grounder = m_pFootGrounder.Get();
    if (!grounder) return;
    const bool isWorthIt = m_bIsVisable && GameSettings::m_iQualityLevel > 1 && m_fCameraSqrDistance < kNearSqr;
    // Whoever is carried loses the grounder at once, without fading, even the player; distance and
    // quality don't matter for the player.
    if (m_pDrivable || !(isWorthIt || IsLocalPlayer())) return SetEnabledFootGrounder(false);
    // At 60 frames a second a step is 0.25, so the weight is full after four frames.
    const float step = FrameTime::m_fDeltaTime * kRate;
    if (m_bOnSlope) {
        // Starts from nothing, so that the feet don't jump to the slope.
        if (!grounder->IsEnabled()) grounder->m_fWeight = 0;
        SetEnabledFootGrounder(true);
        // Restarted in each frame on a slope, so the full-body solver runs on for a while after he
        // has left it; FullBodyIKHandle then turns it off.
        m_pEnableFullBodyIKClock.Restart();
        SetEnabledFullBodyIK(true);
        grounder->m_fWeight = Clamp01(grounder->m_fWeight + step);
    } else if (grounder->m_fWeight >= kOff) {
        grounder->m_fWeight -= step;
    } else {
        SetEnabledFootGrounder(false);
    }
}

void Character::FullBodyIKHandle() {
    if (m_pEnableFullBodyIKClock.CheckFire()) SetEnabledFullBodyIK(false);
}

void Character::SpringBoneHandle() {
    constexpr float kNearSqr = 100;
    if (!m_pSpringBone || !m_pSkinnedMeshRenderer->IsEnabled()) return;
    Switch(m_pSpringBone.Get(), m_fCameraSqrDistance < kNearSqr && GameSettings::m_iQualityLevel >= 0);
}

void Character::SetAimSolverIterations() {
    if (AimSolver* solver = m_pAimSolver.Get()) solver->m_iIterations = IsLocalPlayer() ? 4 : 1;
}

// Sight.

void Character::SetModelVisible(bool visible) {
    if (visible) {
        // UpdateVisibility decides nothing anew while this clock runs, so he doesn't flicker at
        // the edge of sight.
        m_pVisibleHoldClock.Restart();
    } else {
        UseRagdoll(false);
    }
    SetEnabledSkinnedMeshRenderer(visible);
}

// Whether the camera sees him, or would if he weren't hidden on purpose.
bool Character::IsInView() {
    constexpr float kAlwaysSqr = 200;
    CameraManager& rig = *CameraManager::Instance();
    const Vec3& camera = rig.PosCache();
    // Within about 14 units he counts as seen, even behind the camera or a wall.
    if (m_fCameraSqrDistance < kAlwaysSqr) return true;
    if (Angle(rig.ForwardCache(), OffsetHipPos() - camera) > StaticInfo::FOV) return false;
    // The ray goes to the head, while the angle is taken to the hip: someone behind a low wall
    // still counts as seen. It comes last, after the cheaper tests.
    return IsOnLargeMap() ||
           !Physics::Linecast(camera, OffsetHeadPos(), StaticInfo::GroundLayerMask, ETriggers::Ignore);
}

void Character::UpdateVisibility() {
    if (IsLocalPlayer()) {
        m_bIsVisable = true;
        return;
    }
    CameraManager* rig = CameraManager::Instance();
    if (!rig) return;
    // Kept up to date even while the hold clock runs, since other methods choose by this distance.
    m_fCameraSqrDistance = SqrLength(rig->PosCache() - OffsetHipPos());
    if (!m_pVisibleHoldClock.IsOver()) return;
    const IDrivable* drivable = m_pDrivable.Get();
    // Only the flag changes here; renderer and ragdoll are left as they are.
    if (m_eStealthState != StealthState::Disappear && drivable && drivable->OwnerIsHidden()) {
        m_bIsVisable = false;
        return;
    }
    m_bIsVisable = m_eStealthState != StealthState::Disappear && IsInView();
    SetModelVisible(m_bIsVisable);
}

// True for someone shown and near enough while the frame rate is at or below the limit: with a
// limit of 30, true at 30 and false at 31. For the player the rate doesn't matter.
bool Character::IsLowQuality(float maxSqrDistance, float minFrameRate) const {
    if (!m_bIsVisable || m_fCameraSqrDistance > maxSqrDistance) return false;
    return IsLocalPlayer() || Match::Instance()->m_fFPS <= minFrameRate;
}

void Character::SetStealthState(StealthState state) {
    if (m_eStealthState == state) return;
    m_eStealthState = state;
    Match& match = *Match::Instance();
    // Materials are shared by all who look alike, so he gets another one.
    m_pSkinnedMeshRenderer->m_pMaterial = Material::Find(state == StealthState::Translucent ? "Translucent" : "Lit");
    for (const StackItem& stack : m_pBackPackDataList) {
        if (stack.m_pItem) stack.m_pItem->ShowStealth();
    }
    if (state == StealthState::None) return match.InvisibleRemoveFromOtherTeam(*this);
    match.InvisibleAddToOtherTeam(*this);
    // Without this he could stay in sight until the hold clock ran out.
    if (state == StealthState::Disappear) m_pVisibleHoldClock.EndNow();
}

// Switches.

void Character::SetEnabledFullBodyIK(bool enabled) {
    Switch(m_pFullBodyIK.Get(), enabled);
}
void Character::SetEnabledFootGrounder(bool enabled) {
    Switch(m_pFootGrounder.Get(), enabled);
}
void Character::SetEnabledAimSolver(bool enabled) {
    Switch(m_pAimSolver.Get(), enabled);
}
void Character::SetEnabledSkinnedMeshRenderer(bool enabled) {
    Switch(m_pSkinnedMeshRenderer.Get(), enabled);
}
void Character::SetActiveRagdollObject(bool active) {
    constexpr float kHeardSqr = 400;
    // Has to be read before the switch below. Someone who already lies there makes no second thud.
    const bool falls = active && m_pRagdoll && !m_pRagdoll->GetObject().IsActiveSelf();
    if (falls && m_fCameraSqrDistance < kHeardSqr) Match::Instance()->Launch(Thud(this));
    Switch(m_pRagdoll ? &m_pRagdoll->GetObject() : nullptr, active);
}

}  // namespace brakken
