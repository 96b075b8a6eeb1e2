/*
 * Drives ground vehicles and helicopters, from boarding to wreck. Move turns a target into wishes
 * that are only stored; PhysicsUpdate then hands them to the wheels or, for a helicopter, to the
 * body's velocity. Boarding sets m_pOwner, on which steering, aiming and running people over
 * depend, and moves the vehicle between the match's lists, which are keyed by team. Death is
 * noticed in Update, which wrecks the vehicle once and removes it later.
 */
#include "game/driving/Vehicle.h"

#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Contact.h"
#include "engine/scene/Random.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "game/characters/Role.h"
#include "game/core/News.h"
#include "game/data/StaticInfo.h"
#include "game/look/Machines.h"
#include "game/match/Match.h"
#include "game/ui/WorldLabel.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
// Stiffness of the wheels' forward friction: Move sets the first, StopMove the second.
constexpr float kDrivingGrip = 3, kRestingGrip = 1;
}

void Vehicle::Describe(Fields& f) {
    Unit::Describe(f);
    f("WheelsLeft", &Vehicle::m_pWheelCollidersLeft);
    f("WheelsRight", &Vehicle::m_pWheelCollidersRight);
    f("DamageDegrees", &Vehicle::m_pDamageDegrees);
    f("FrontDamageArea", &Vehicle::m_pFrontVehicleDamageArea);
    f("BackDamageArea", &Vehicle::m_pBackVehicleDamageArea);
    f("Flag", &Vehicle::m_pFlagMeshRenderer);
    f("EngineSound", &Vehicle::m_pEngineSound);
    f("Crew", &Vehicle::m_pCrew);
}

void Vehicle::Init(int id, VehicleType type) {
    m_iId = id;
    m_pInitialData = &StaticInfo::Instance().m_pVehicleInitialData[type];
    // A copy, so that damage changes this vehicle alone while m_pInitialData keeps the full values
    // to compare with.
    m_pCurrentData = *m_pInitialData;
    m_fMaxMotorTorque = m_pInitialData->m_fMaxTorque;
    m_pNavMeshAgent = GetObject().GetComponent<NavAgent>();
    if (NavAgent* agent = m_pNavMeshAgent.Get()) {
        // The agent only plans the way. Wheels and physics move the object, and two movers would
        // pull against each other.
        agent->SetMovesObject(false);
        agent->SetTurnsObject(false);
        agent->SetSpeed(MaxSpeed());
    }
    if (m_pEngineSound) m_pEngineSound->SetEnabled(false);
}

void Vehicle::OnFirstFrame() {
    // Spreads the vehicles over four frames, so that they do not all ask for a new path in the
    // same one.
    m_iMoveTickOffset = GameManager::m_iVehicleMoveOffsetCounter++ % 4;
    m_pRigidbody = GetObject().GetComponent<Body>();
    if (m_pCrew) m_pCrew->SetActive(false);
    SetFlagColor(Team::None);
    if (Match* match = Match::Instance()) match->m_pAllVehicleDict[m_eTeam].push_back(this);
}

void Vehicle::SetFlagColor(Team team) {
    if (m_pFlagMeshRenderer) m_pFlagMeshRenderer->m_Colors[0] = TeamColor(team);
}

// Looks in the list of the current m_eTeam, so it has to run before the team changes; afterwards
// the old entry would not be found and would stay behind.
void Vehicle::LeaveList() {
    if (Match* match = Match::Instance()) std::erase(match->m_pAllVehicleDict[m_eTeam], this);
}

// Getting in and out.

void Vehicle::DriverEnter(Role& role, bool loading) {
    // When loading, the team and the list entry are left as they are.
    if (!loading) {
        LeaveList();
        m_eTeam = role.m_eTeam;
        Match::Instance()->m_pAllVehicleDict[m_eTeam].push_back(this);
    }
    // Kept in world directions, not the vehicle's own; DriverExit uses it to put him down on the
    // side where he got in.
    m_vDriverOffset = role.LocalPosCache() - LocalPosCache();
    m_pOwner = &role;
    role.m_bRun = false;
    role.CharacterControllerEnable(false);  // his own body would push the vehicle about
    role.SetEnabledNavMeshAgent(false);
    // From here on his position is that of the vehicle, until DriverExit gives him back his
    // model's transform.
    role.m_pTransform = &GetTransform();
    role.m_pModel->GetObject().SetActive(false);
    SetFlagColor(role.m_eTeam);
    if (m_pCrew) m_pCrew->SetActive(true);
    role.m_pDrivable = this;
    role.SwitchCMV(false);
    if (!role.IsLocalPlayer()) return;
    if (m_pEngineSound) m_pEngineSound->SetEnabled(true);
    News::PlayerRides(true);
}

void Vehicle::DriverExit(Role& role) {
    LeaveList();
    // A wreck joins no list again; a whole vehicle becomes nobody's and can be taken by the next
    // one.
    if (!IsDie()) {
        m_eTeam = Team::None;
        Match::Instance()->m_pAllVehicleDict[m_eTeam].push_back(this);
    }
    role.m_pDrivable.Clear();
    role.m_pModel->GetObject().SetActive(true);
    role.m_pTransform = role.m_pModel;
    if (m_pCrew) m_pCrew->SetActive(false);
    if (role.IsLocalPlayer()) {
        if (m_pEngineSound) m_pEngineSound->SetEnabled(false);
        News::PlayerRides(false);
    }
    role.SwitchCMV(!role.IsDie());
    if (!role.IsDie()) {
        SetFlagColor(Team::None);
        role.SetEnabledNavMeshAgent(true);
        // Where he got in; but the vehicle may have turned, and he must stand clear of it.
        constexpr float kClear = 3.2f;
        // An offset of length 1.5 is stretched to 3.2, one of length 4 stays. A zero offset has no
        // direction to stretch, so the vehicle's right side stands in for it.
        const Vec3 side = m_vDriverOffset == Vec3(0) ? GetTransform().Right() : m_vDriverOffset;
        const Vec3 out = Normalized(side) * std::max(glm::length(side), kClear);
        role.DrivableOrSelfSetPos(GetTransform().Position() + out);
    }
    m_pOwner.Clear();
    StopMove();  // nobody is left who could
}

// Driving.

Vec3 Vehicle::WayTo(const Vec3& target) {
    NavAgent* agent = m_pNavMeshAgent.Get();
    // A player steers straight at the target; only an AI driver follows the agent's path around
    // obstacles.
    if (!agent || !m_pOwner || !m_pOwner->m_bIsAi) return target - GetTransform().Position();
    // A new destination is set only in this vehicle's turn of the four frames; in between, the
    // agent's velocity for the last one is used.
    if (GameManager::m_iTimeframeCountRemainder4 == m_iMoveTickOffset) {
        agent->SetStopped(false);
        if (agent->IsOnMesh()) agent->SetDestination(target);
    }
    return BackOff(agent->DesiredVelocity());
}

// Ways are as wide as a man. An AI driver who hangs between trees goes back a little, to the left and to the right in
// turn, and tries again.
Vec3 Vehicle::BackOff(const Vec3& way) {
    constexpr float kStands = 0.4f, kPatience = 0.8f, kBack = 1.2f, kAside = 0.45f, kForgets = 8;
    const Transform& transform = GetTransform();
    // It hangs when it wants to go somewhere but neither moves nor turns. Turning on the spot is
    // progress, so it does not count as hanging.
    const bool hangs = way != Vec3(0) && m_pRigidbody && SqrLength(m_pRigidbody->Velocity()) < kStands * kStands &&
                       std::abs(m_pRigidbody->AngularVelocity().y) < kStands;
    m_fHangs = hangs ? m_fHangs + GameManager::m_fDeltaTime : 0;
    if (m_fHangs > kPatience) {
        m_fHangs = 0;
        // The count runs from 1 to 5 and starts over: after 2 comes 3, which backs for 3.6
        // seconds, and after 5 comes 1. More than 8 seconds after the last retreat it begins at 1
        // again.
        m_iBacks = GameManager::m_fTime > m_fBackUntil + kForgets ? 1 : m_iBacks % 5 + 1;  // farther each time
        m_fBackUntil = GameManager::m_fTime + kBack * static_cast<float>(m_iBacks);
        m_fBackSide = m_fBackSide > 0 ? -kAside : kAside;
    }
    if (GameManager::m_fTime >= m_fBackUntil) return way;
    return transform.Right() * m_fBackSide - transform.Forward();
}

// Steers like a tracked vehicle, by the difference between the sides. With the way straight ahead
// (z = 1, x = 0) both sides get full torque; with the way to the right (z = 0, x = 1) the left
// side pulls forward and the right one backward, so it turns on the spot.
void Vehicle::Move(const Vec3& target) {
    constexpr float kDrives = 0.5f;
    const Vec3 way = Normalized(GetTransform().DirectionToLocal(WayTo(target)));
    // People are hurt only at the end that leads: an area wakes when the way lies within 60
    // degrees of its direction, and a turn on the spot wakes neither.
    if (m_pFrontVehicleDamageArea) m_pFrontVehicleDamageArea->SetActive(way.z > kDrives);
    if (m_pBackVehicleDamageArea) m_pBackVehicleDamageArea->SetActive(way.z < -kDrives);
    const float most = m_fMaxMotorTorque;
    m_fBrakeTorque = 0;
    m_fLeftMotorTorque = std::clamp(most * (way.z + way.x), -most, most);
    m_fRightMotorTorque = std::clamp(most * (way.z - way.x), -most, most);
    m_fStiffness = kDrivingGrip;
    // The agent does not move the object, so it must be told where the vehicle really is, or it
    // would plan from a place of its own.
    if (m_pNavMeshAgent) m_pNavMeshAgent->SetNextPosition(GetTransform().Position());
}

void Vehicle::StopMove() {
    m_fLeftMotorTorque = m_fRightMotorTorque = 0;
    m_fBrakeTorque = m_fMaxMotorTorque;
    m_fStiffness = kRestingGrip;
}

// Move and StopMove only store torques, brake and stiffness; here they reach the wheels in each
// physics step, so the last wish holds until another one comes.
void Vehicle::PhysicsUpdate() {
    const auto drive = [this](const std::vector<Ref<Wheel>>& wheels, float torque) {
        for (const Ref<Wheel>& wheel : wheels) {
            wheel->SetMotorTorque(torque);
            wheel->SetBrakeTorque(m_fBrakeTorque);
            wheel->SetForwardFriction({wheel->ForwardFriction().m_fGrip, m_fStiffness});
        }
    };
    drive(m_pWheelCollidersLeft, m_fLeftMotorTorque);
    drive(m_pWheelCollidersRight, m_fRightMotorTorque);
}

// Damage.

void Vehicle::BeHit(float damage) {
    constexpr float kLight = 0.5f, kHeavy = 0.2f;
    m_pCurrentData.SetHealth(m_pCurrentData.m_fHealth - damage);
    const float left = m_pCurrentData.m_fHealth / m_pInitialData->m_fHealth;
    // A vehicle may have fewer than three degrees; those it lacks are passed over.
    const auto show = [this](size_t degree) {
        if (degree < m_pDamageDegrees.size()) m_pDamageDegrees[degree]->SetActive(true);
    };
    if (left <= 0) {
        show(2);
        show(1);
    } else if (left < kHeavy) {
        show(1);
    } else if (left < kLight) {
        show(0);
    }
    if (m_pOwner && m_pOwner->IsLocalPlayer()) News::PlayerChanged();
}

void Vehicle::Update() {
    // The first update after death wrecks it; the following ones only wait for the time of removal
    // that SetToInactive has set.
    if (IsDie()) {
        if (m_eCollectState != ECollectState::Inactive) return SetToInactive();
        if (m_fDestoryTime < GameManager::m_fTime) World::Remove(&GetObject());
        return;
    }
    // The hidden model is carried along, so that the driver's own place stays with the vehicle.
    if (m_pOwner) m_pOwner->m_pModel->SetLocalPosition(GetTransform().Position());
}

void Vehicle::SetToInactive() {
    m_eCollectState = ECollectState::Inactive;
    // The driver dies with his vehicle.
    if (Role* driver = m_pOwner.Get()) {
        driver->m_pCurrentData.m_fHealth = 0;
        driver->SetToInactive();
    }
    StopMove();
    m_fDestoryTime = GameManager::m_fTime + StaticInfo::CharacterDestoryTime;
    m_pRigidbody->AddForce({0, m_fInactiveForce, 0});
    RemoveFromGenerator();
    LeaveList();
    ShowWrecked();
}

void Vehicle::ShowWrecked() {
    // A lambda has no name by which to call itself, so it gets itself as an argument to go down
    // through the children. Parts for which FindWreck has no mesh keep the one they have.
    const auto burn = [](const auto& self, Transform& part) -> void {
        auto* renderer = part.GetObject().GetComponent<MeshRenderer>();
        if (renderer) {
            if (MeshPtr wreck = FindWreck(renderer->m_pMesh)) renderer->m_pMesh = wreck;
        }
        for (Transform* child : part.Children()) self(self, *child);
    };
    burn(burn, GetTransform());
}

// Guns.

void GunMount::Describe(Fields& f) {
    f("HorizontalAnchor", &GunMount::m_pHorizontalAnchor);
    f("VerticalAnchor", &GunMount::m_pVerticalAnchor);
    f("Highest", &GunMount::m_fAngleLimitMinX);
    f("Lowest", &GunMount::m_fAngleLimitMaxX);
    f("AngleSpeed", &GunMount::m_fAngleSpeed);
}

// Turns the barrel from where it points now towards `way`, by no more than the angle speed allows
// in `seconds`, then splits the result into yaw for the horizontal anchor and pitch for the
// vertical one.
void GunMount::Aim(const Vec3& way, float seconds) {
    if (!m_pHorizontalAnchor || !m_pVerticalAnchor || way == Vec3(0)) return;
    const Vec3 aim = RotateTowards(m_pVerticalAnchor->Forward(), Normalized(way), seconds * m_fAngleSpeed, 0);
    // Into the space of the mount's parent, because the anchors' angles are set relative to it;
    // the conjugate of a unit rotation is its inverse.
    const Vec3 local = glm::conjugate(m_pHorizontalAnchor->Parent()->Rotation()) * aim;
    m_pHorizontalAnchor->SetLocalEuler({0, std::atan2(local.x, local.z) * kRadToDeg, 0});
    // Looking up is a negative angle: local.y = 0.5 gives -30 degrees, which a highest limit of
    // -20 cuts to -20. The clamp before asin keeps a rounding error just above 1 from giving NaN.
    const float pitch = -std::asin(std::clamp(local.y, -1.0f, 1.0f)) * kRadToDeg;
    m_pVerticalAnchor->SetLocalEuler({std::clamp(pitch, m_fAngleLimitMinX, m_fAngleLimitMaxX), 0, 0});
}

// The tank.

void Tank::Describe(Fields& f) {
    Vehicle::Describe(f);
    f("Mount", &Tank::m_Mount);
}

void Tank::OnFirstFrame() {
    constexpr float kLowered = 2;
    // Has to come first, since it fetches the body used below.
    Vehicle::OnFirstFrame();
    // A lower centre of mass keeps the tank from tipping over.
    m_pRigidbody->SetCenterOfMass(m_pRigidbody->CenterOfMass() - Vec3(0, kLowered, 0));
}

void Tank::Update() {
    Vehicle::Update();
    if (m_pOwner && !IsDie()) {
        m_Mount.Aim(m_pOwner->m_vLookAtPos - m_Mount.m_pVerticalAnchor->Position(), GameManager::m_fDeltaTime);
    }
}

// The helicopter.

void Helicopter::Describe(Fields& f) {
    Vehicle::Describe(f);
    f("Mount", &Helicopter::m_Mount);
    f("Rotor", &Helicopter::m_pBladeMain);
    f("TailRotor", &Helicopter::m_pBladeBladeBack);
    f("Lean", &Helicopter::m_pLean);
    f("Fastest", &Helicopter::m_fFastest);
    f("Climb", &Helicopter::m_fClimb);
    f("Sink", &Helicopter::m_fSink);
    f("Turn", &Helicopter::m_fTurn);
}

void Helicopter::DriverEnter(Role& role, bool loading) {
    Vehicle::DriverEnter(role, loading);
    m_vMoveForce = m_vToWardDir = Vec3(0);
    // Fly sets the climbing and sinking speed itself, and gravity would pull against it.
    // DriverExit turns it on again.
    m_pRigidbody->SetGravity(false);
}
void Helicopter::DriverExit(Role& role) {
    Vehicle::DriverExit(role);
    m_pRigidbody->SetGravity(true);
}

// Needs a pilot, whose buttons it reads. Only stores the direction and the wanted rise; Fly acts
// on them.
void Helicopter::Move(const Vec3& target) {
    constexpr float kPush = 10;
    m_vToWardDir = target - GetTransform().Position();  // over everything that stands in the way
    m_vToWardDir.y = 0;
    const Vec3 forward = GetTransform().Forward();
    float rise = 0;
    if (m_pOwner->m_bPressD) {
        rise = kPush;
    } else if (m_pOwner->m_bPressE) {
        // Builds up with each call while the button is held: from 0 to -10, -20 and on. Fly turns
        // that into a sinking speed and stops it at m_fSink.
        rise = m_vMoveForce.y - kPush;
    } else if (m_pOwner->m_bIsAi) {
        rise = RiseToCruise();
    }
    m_vMoveForce = {kPush * forward.x, rise, kPush * forward.z};
}

// The ray starts a little above the position, so that it does not begin inside the ground, and
// that piece is taken off again. With nothing within reach the answer is 30.
float Helicopter::HeightAbove(LayerMask layers) const {
    constexpr float kBelly = 0.5f, kFar = 30;
    const RayHit below =
        Physics::Raycast(GetTransform().Position() + Vec3(0, kBelly, 0), {0, -1, 0}, kFar, layers, ETriggers::Ignore);
    return below ? below.m_fDistance - kBelly : kFar;
}

// Nobody presses buttons for an AI pilot: above the heads, but low enough to shoot.
float Helicopter::RiseToCruise() const {
    constexpr float kLow = 7, kHigh = 9, kRise = 10, kSettle = -40;
    const float height = HeightAbove(StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask);
    // Between 7 and 9 it holds its height; the gap keeps it from switching between rising and
    // sinking all the time. Fly turns -40 into a sinking speed of 2, if m_fSink allows as much.
    return height < kLow ? kRise : height > kHigh ? kSettle : 0;
}

// It keeps upright and takes the speed that its pilot wants, as fast as the push allows.
void Helicopter::Fly(Body& body, float step) {
    constexpr float kPush = 10, kUprights = 3, kTurnsIn = 2.5f, kSinkPerPush = 0.05f;
    const Transform& transform = GetTransform();
    const Vec3 local = transform.DirectionToLocal(m_vToWardDir);
    // Closer than one unit it slows down: a target half a unit straight ahead asks for half the
    // speed. Under 0.05 it counts as reached.
    const float stick = std::min(glm::length(local), 1.0f), ahead = stick > 0.05f ? Normalized(local).z * stick : 0;
    const Vec3 forward = Normalized(Vec3(transform.Forward().x, 0, transform.Forward().z));
    // Backwards it reaches at most 0.4 of the fastest speed. The rotor's speed scales this too, so
    // it cannot dash off before the rotor has spun up.
    Vec3 wanted = forward * (m_fFastest * std::max(ahead, -0.4f) * m_fRotorSpeed);
    wanted.y = m_vMoveForce.y > 0 ? m_fClimb * m_fRotorSpeed : std::max(kSinkPerPush * m_vMoveForce.y, -m_fSink);
    // It sets down softly.
    wanted.y = std::max(wanted.y, -0.8f - 1.6f * std::max(HeightAbove(StaticInfo::GroundLayerMask), 0.0f));
    Vec3 change = wanted - body.Velocity();
    // Limits the change of speed: in a step of 0.02 seconds it is at most 0.2, whatever the pilot
    // asks for.
    const float most = kPush * step;
    if (glm::length(change) > most) change *= most / glm::length(change);
    body.SetVelocity(body.Velocity() + change);

    // Backwards it goes without turning round.
    const float off = stick > 0.05f ? std::atan2(local.x, std::abs(local.z)) : 0;
    const float limit = m_fTurn * kDegToRad * m_fRotorSpeed;
    const float yaw = std::clamp(off * kTurnsIn, -limit, limit);
    const Vec3 spin = body.AngularVelocity(), up = transform.Up();
    // The axis that turns the helicopter's up back to the world's. It is zero when upright and
    // grows with the tilt, so the correction fades out by itself.
    const Vec3 right = glm::cross(up, Vec3(0, 1, 0)) * kUprights;
    body.SetAngularVelocity({right.x, Lerp(spin.y, yaw, 0.12f), right.z});
    // The smoothed acceleration, in the helicopter's own directions; Update shows it as a lean.
    m_vLean = Lerp(m_vLean, transform.DirectionToLocal(change / step), 0.06f);
}

void Helicopter::PhysicsUpdate() {
    // Without a living pilot the body is left to physics alone.
    if (Body* body = m_pRigidbody.Get(); body && m_pOwner && !IsDie()) Fly(*body, Time::PhysicsStep());
}

void Helicopter::Update() {
    constexpr float kSpinUp = 0.3f, kTurns = 1000;
    Vehicle::Update();
    const float seconds = GameManager::m_fDeltaTime;
    const bool isDriven = m_pOwner && !IsDie();
    // From standstill to full speed takes about 3.3 seconds, and as long to run down.
    m_fRotorSpeed = Clamp01(m_fRotorSpeed + (isDriven ? kSpinUp : -kSpinUp) * seconds);
    const float turn = kTurns * m_fRotorSpeed * seconds;
    if (m_pBladeMain) m_pBladeMain->SetLocalRotation(m_pBladeMain->LocalRotation() * AngleAxis(turn, {0, 1, 0}));
    if (m_pBladeBladeBack) {
        m_pBladeBladeBack->SetLocalRotation(m_pBladeBladeBack->LocalRotation() * AngleAxis(turn * 1.3f, {1, 0, 0}));
    }
    if (m_pLean) {
        const float speed = glm::length(m_pRigidbody->Velocity()) / m_fFastest;
        const Vec3 spin = m_pRigidbody->AngularVelocity();
        // Only the visible part leans, as Fly keeps the body upright. At the fastest speed the
        // nose dips by 5 degrees, more while speeding up, and it banks when turning in flight.
        m_pLean->SetLocalEuler({1.1f * m_vLean.z + 5 * speed, 0, -6 * spin.y * speed});
    }
    if (isDriven) {
        m_Mount.Aim(m_pOwner->m_vLookAtPos - m_Mount.m_pVerticalAnchor->Position(), seconds);
    }
}

// People in the way.

void VehicleDamageArea::Describe(Fields& f) {
    f("Vehicle", &VehicleDamageArea::m_pVehicle);
    f("Attack", &VehicleDamageArea::m_fAttack);
    f("Force", &VehicleDamageArea::m_fForce);
}

void VehicleDamageArea::OnTriggerEnter(const Contact& contact) {
    constexpr float kFlung = 1 / 3.0f, kPushDelay = 0.04f;
    Role* driver = m_pVehicle ? m_pVehicle->m_pOwner.Get() : nullptr;
    auto* target = contact.m_pOther->TopObject().GetComponent<Character>();
    // Nobody is hurt by a vehicle without a driver, nor the driver by his own. The clock belongs
    // to the area, not to the victim, so whoever enters while it runs is not hit.
    if (!driver || !target || target == driver || target->IsDie() || !m_pHitClock.IsOver()) return;
    m_pHitClock.Restart();
    const bool isMine = driver->IsLocalPlayer();
    const bool isHead = target->BeHit(*driver, m_fAttack, StaticInfo::SpineTeamALayer, QualityGrade::None);
    if (isMine || target->m_bIsVisable) {
        const Vec3 way = target->LocalPosCache() - m_pVehicle->GetTransform().Position();
        target->BeHitEffect(nullptr, isMine, target->OffsetHeadPos(), way, isHead);
    }
    // Asked after BeHit, which may have killed him. Of the visible dead about one in three is
    // flung, with the vehicle's speed.
    if (!target->IsDie() || !target->m_bIsVisable || Random::Value() >= kFlung) return;
    const Vec3 speed = m_pVehicle->GetObject().GetComponent<Body>()->Velocity();
    target->RagdollWholeBodyAddForce(speed * m_fForce, kPushDelay, target->m_pAcitveItem.Get());
}

// What is seen below.

void RunningGear::Describe(Fields& f) {
    f("Wheels", &RunningGear::m_pWheels);
    f("Rollers", &RunningGear::m_pRollers);
    f("Track", &RunningGear::m_pTrack);
}

void RunningGear::LateUpdate() {
    if (m_pWheels.empty()) return;
    for (const Ref<Wheel>& wheel : m_pWheels) {
        Vec3 position;
        Quat rotation;
        wheel->GetPose(position, rotation);
        // Inside a track they only roll.
        if (Transform* seen = wheel->GetTransform().Child(0)) {
            seen->SetPose(m_pTrack ? wheel->GetTransform().Position() : position, rotation);
        }
    }
    const float rolled = m_pWheels[0]->Rolled();
    // Takes the shorter way round the circle: from 359 to 2 degrees is a turn of 3, not of -357.
    const float turn = std::remainder(rolled - m_fLastRolled, 360.0f);
    m_fLastRolled = rolled;
    if (!m_pTrack || turn == 0) return;
    for (const Ref<Transform>& roller : m_pRollers) {
        roller->SetLocalRotation(roller->LocalRotation() * AngleAxis(turn, {1, 0, 0}));
    }
    // Degrees become the length rolled, then links of the track, then phases: half a link is half
    // of kTrackPhases.
    m_fWay += turn * kDegToRad * m_pWheels[0]->Radius() / TrackPitch() * kTrackPhases;
    m_fWay = std::fmod(m_fWay, static_cast<float>(kTrackPhases));
    // fmod keeps the sign, so rolling backwards can leave a negative rest, which would give no
    // valid phase.
    if (m_fWay < 0) m_fWay += kTrackPhases;
    // Below, it lies still while the vehicle passes: it runs against the way of the path.
    const int phase = kTrackPhases - 1 - std::min(static_cast<int>(m_fWay), kTrackPhases - 1);
    m_pTrack->m_pMesh = Meshes::Find("Machine/TankTrack" + std::to_string(phase));
}

void RegisterVehicles() {
    Friction::Of("Hull").m_fGrip = 0;  // glides along trees and rocks
    RegisterComponent<Vehicle>("Vehicle");
    RegisterComponent<Tank>("Tank");
    RegisterComponent<Helicopter>("Helicopter");
    RegisterComponent<VehicleDamageArea>("VehicleDamageArea");
    RegisterComponent<RunningGear>("RunningGear");
}

}  // namespace brakken
