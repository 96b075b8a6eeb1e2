/*
 * Runs a vehicle from its placing to its wreck. Move and StopMove only store torque, brake and
 * grip, which PhysicsUpdate passes to the wheels, so the last order holds until the next one.
 * DriverEnter and DriverExit hand the driver's transform, model and team over and back, and keep
 * the match's list of vehicles by team in step. BeHit only lowers health and shows damage; the
 * next Update finds the vehicle dead and calls SetToInactive. Init has to come before the first
 * frame, as health and torque are set there.
 */
#include "game/kinds/driving/Vehicle.h"

#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Theme.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/look/TeamColor.h"
#include "game/base/look/places/Machines.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/kinds/driving/Seat.h"
#include "game/kinds/driving/VehicleParts.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
// How firmly the wheels hold the ground under Move and after StopMove.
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
    f("Seats", &Vehicle::m_pSeat);
}

void Vehicle::Init(int id, VehicleType type) {
    m_iId = id;
    m_pInitialData = &StaticInfo::Instance().m_pVehicleInitialData[type];
    // A copy, so that damage doesn't reach the shared record, which stays the measure of full
    // health.
    m_pCurrentData = *m_pInitialData;
    m_fMaxMotorTorque = m_pInitialData->m_fMaxTorque;
    m_pNavMeshAgent = GetObject().GetComponent<NavAgent>();
    if (NavAgent* agent = m_pNavMeshAgent.Get()) {
        // The agent only finds the way. Wheels move the body, and an agent that moved it too would
        // pull against them.
        agent->SetMovesObject(false);
        agent->SetTurnsObject(false);
        agent->SetSpeed(MaxSpeed());
    }
    if (m_pEngineSound) m_pEngineSound->SetEnabled(false);
}

void Vehicle::OnFirstFrame() {
    // Spreads the costly looks of AI drivers over four frames: vehicles get 0, 1, 2, 3, 0 and so
    // on, and each takes its turn when the frame's remainder matches.
    m_iMoveTickOffset = FrameTime::m_iVehicleMoveOffsetCounter++ % 4;
    m_pRigidbody = GetObject().GetComponent<Body>();
    RiseFromGround();
    if (m_pCrew && !m_pOwner) m_pCrew->SetActive(false);
    SetFlagColor(m_eTeam);
    // A driver who got in before the first frame has already listed it, except when loading; then
    // it is entered here under the team it has.
    if (!m_bIsListed) EnterList(m_eTeam);
}

// A spawner may lie lower than the land round it.
void Vehicle::RiseFromGround() {
    constexpr float kFromAbove = 20, kClear = 0.15f;
    const Vec3 place = GetTransform().Position();
    // Looks from 20 m above down to 0.15 m below the vehicle. Without ground in that stretch it
    // stays where it is.
    const RayHit ground = Physics::Raycast(place + Vec3(0, kFromAbove, 0), {0, -1, 0}, kFromAbove + kClear,
                                           StaticInfo::GroundLayerMask, ETriggers::Ignore);
    if (!ground) return;
    // Tilts the vehicle to the slope by the shortest turn, added to the rotation it has, so that
    // it roughly keeps its heading.
    const Quat level = FromToRotation(GetTransform().Up(), ground.m_vNormal);
    GetTransform().SetPose(ground.m_vPoint + ground.m_vNormal * kClear, level * GetTransform().Rotation());
}

// The match's lists hold plain pointers, so this one must not outlive the vehicle.
void Vehicle::OnDestroy() {
    LeaveList();
}

void Vehicle::SetFlagColor(Team team) {
    if (!m_pFlagMeshRenderer) return;
    Color& cloth = m_pFlagMeshRenderer->m_Colors[0] = Soften(TeamColor(team), EGround::Grade);
    cloth.a = 0;  // or it would glow
}

// Empty ones stand in the list of no team, wrecks in none.
void Vehicle::EnterList(Team team) {
    // Leaves before m_eTeam changes, because LeaveList searches the list of the old team.
    LeaveList();
    m_eTeam = team;
    Match* match = Match::Instance();
    if (!match || IsDie()) return;
    match->m_pAllVehicleDict[team].push_back(this);
    m_bIsListed = true;
}

void Vehicle::LeaveList() {
    Match* match = Match::Instance();
    // Relies on m_eTeam still being the team it was entered under; while the vehicle is listed,
    // change the team through EnterList.
    if (match && m_bIsListed) std::erase(match->m_pAllVehicleDict[m_eTeam], this);
    m_bIsListed = false;
}

// Getting in and out.

bool Vehicle::IsUsable() const {
    return !IsDie() && !m_pOwner;
}

void Vehicle::DriverEnter(Role& role, bool loading) {
    // When loading, team and list stay untouched; OnFirstFrame enters the vehicle if nobody has.
    if (!loading) EnterList(role.m_eTeam);
    // Taken while his transform is still his own; PlaceBeside needs it when he gets out.
    m_vDriverOffset = role.LocalPosCache() - LocalPosCache();
    m_pOwner = &role;
    role.m_bRun = false;
    role.CharacterControllerEnable(false);
    role.SetEnabledNavMeshAgent(false);
    // From here his transform is the vehicle's, so his own controller and agent are switched off
    // before.
    role.m_pTransform = &GetTransform();
    role.m_pModel->GetObject().SetActive(false);
    SetFlagColor(role.m_eTeam);
    if (m_pCrew) m_pCrew->SetActive(true);
    role.m_pDrivable = this;
    role.SwitchCMV(false);
    if (!role.IsLocalPlayer()) return;
    if (AudioSource* engine = m_pEngineSound.Get()) {
        engine->SetEnabled(true);
        engine->Play();
    }
    News::PlayerRides(true);
    News::PlayerChanged();  // health is that of the vehicle, and there is no shield
}

void Vehicle::DriverExit(Role& role) {
    // The dead are neither put beside the vehicle nor given back their agent.
    const bool isAlive = !role.IsDie();
    EnterList(Team::None);
    role.m_pDrivable.Clear();
    role.m_pModel->GetObject().SetActive(true);
    // His transform has to be his own again before he is placed below.
    role.m_pTransform = role.m_pModel;
    if (m_pCrew) m_pCrew->SetActive(false);
    if (role.IsLocalPlayer()) {
        if (m_pEngineSound) m_pEngineSound->SetEnabled(false);
        News::PlayerRides(false);
        News::PlayerChanged();
    }
    role.SwitchCMV(isAlive);
    if (isAlive) {
        SetFlagColor(Team::None);
        role.SetEnabledNavMeshAgent(true);
        role.DrivableOrSelfSetPos(PlaceBeside(role));
    }
    m_pOwner.Clear();
    StopMove();  // nobody is left who could
}

// Where he got in; but the vehicle may have turned, and he must stand clear of it, not in a wall, nor off the land.
Vec3 Vehicle::PlaceBeside(const Role& role) const {
    constexpr float kClear = 3.2f, kBreast = 1.2f, kBody = 0.5f;
    const Vec3 middle = GetTransform().Position();
    Vec3 side = m_vDriverOffset;
    side.y = 0;
    // Someone who got in from within 0.1 m of the middle gives no usable direction, so the right
    // side stands in.
    if (SqrLength(side) < 0.01f) side = GetTransform().Right();
    side = Normalized(side);
    // Tried in this order: where he got in, right, left, behind, and last in front.
    const Vec3 ways[] = {side, GetTransform().Right(), -GetTransform().Right(), -GetTransform().Forward(),
                         GetTransform().Forward()};
    const LayerMask walls = LayersOf("Ground", "Obstacle", "Build", "Prop");
    for (const Vec3& way : ways) {
        // The vehicle may stand on a slope; flattened, each way reaches the full distance
        // sideways.
        const Vec3 flat = Normalized(Vec3(way.x, 0, way.z));
        const Vec3 from = middle + Vec3(0, kBreast, 0);
        // A wall within 3.7 m at breast height rules this side out: 3.2 m to stand clear and 0.5 m
        // for his body.
        if (Physics::Raycast(from, flat, kClear + kBody, walls, ETriggers::Ignore)) continue;
        // No floor below means the edge of the land, and the next side is tried.
        const RayHit floor = Physics::Raycast(from + flat * kClear, {0, -1, 0}, kUnlimited, walls, ETriggers::Ignore);
        if (floor) return floor.m_vPoint;
    }
    return middle + Vec3(0, role.m_pInitialData->m_fHeight + kBreast, 0);  // on its roof
}

// Driving.

Vec3 Vehicle::WayTo(const Vec3& target) {
    NavAgent* agent = m_pNavMeshAgent.Get();
    // Without an agent or an AI driver the way is the straight line to the target. Its length
    // doesn't matter, as Move normalizes it.
    if (!agent || !m_pOwner || !m_pOwner->m_bIsAi) return target - GetTransform().Position();
    // The destination is renewed on every fourth frame only; in between the agent follows the last
    // one.
    if (FrameTime::m_iTimeframeCountRemainder4 == m_iMoveTickOffset) {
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
    // Hanging means wanting to go while hardly moving or turning. A vehicle that turns on the spot
    // doesn't count.
    const bool hangs = way != Vec3(0) && SqrLength(Velocity()) < kStands * kStands &&
                       std::abs(m_pRigidbody->AngularVelocity().y) < kStands;
    m_fHangs = hangs ? m_fHangs + FrameTime::m_fDeltaTime : 0;
    if (m_fHangs > kPatience) {
        m_fHangs = 0;
        // Counts 1 to 5 and starts over, so he backs for 1.2, 2.4 and up to 6 seconds. More than 8
        // seconds after the last retreat ended it begins at 1 again.
        m_iBacks = FrameTime::m_fTime > m_fBackUntil + kForgets ? 1 : m_iBacks % 5 + 1;  // farther each time
        m_fBackUntil = FrameTime::m_fTime + kBack * static_cast<float>(m_iBacks);
        m_fBackSide = m_fBackSide > 0 ? -kAside : kAside;
    }
    if (FrameTime::m_fTime >= m_fBackUntil) return way;
    // Backwards and a little aside, in place of the agent's way, until the time is up.
    return transform.Right() * m_fBackSide - transform.Forward();
}

// Soldiers don't drive over their own people.
float Vehicle::SideAwayFromMates(const Vec3& way) {
    constexpr float kBow = 4, kSecondsToStop = 0.8f, kHalfWidth = 2, kSameFloor = 3;
    if (!m_pOwner->m_bIsAi || way == Vec3(0)) return 0;
    // Between its turns the last answer holds, or he would swerve for one frame in four only.
    if (FrameTime::m_iTimeframeCountRemainder4 != m_iMoveTickOffset) return m_fAway;
    m_fAway = 0;
    const Transform& transform = GetTransform();
    // When the way leads backwards, what lies behind counts as ahead.
    const float heading = glm::dot(way, transform.Forward()) < 0 ? -1.0f : 1.0f;
    // Looks farther the faster he goes: 4 m when standing, 12 m at 10 m/s.
    float nearest = kBow + kSecondsToStop * glm::length(Velocity());
    for (Character* mate : Match::Instance()->m_pAllCharacterDict[m_eTeam]) {
        const Vec3 at = transform.ToLocal(mate->LocalPosCache());
        const float ahead = at.z * heading;
        if (ahead <= 0 || ahead > nearest || std::abs(at.x) > kHalfWidth || std::abs(at.y) > kSameFloor) continue;
        // The driver is among the characters himself and must not give way to himself.
        if (mate->IsDie() || mate->m_pDrivable == m_pOwner->m_pDrivable) continue;
        // Narrows the search, so that the nearest mate in the lane decides the side.
        nearest = ahead;
        m_fAway = at.x > 0 ? -1.0f : 1.0f;
    }
    return m_fAway;
}

void Vehicle::Move(const Vec3& target) {
    constexpr float kDrives = 0.5f, kRolls = 1.5f;
    if (IsDie()) return;
    const Vec3 wanted = WayTo(target);
    const float away = SideAwayFromMates(wanted);
    // Brakes first and turns away only once slower than 1.5, since turning at speed would still
    // carry him into his mate.
    if (away != 0 && SqrLength(Velocity()) > kRolls * kRolls) return StopMove();
    // With a mate ahead the way is purely sideways, so the two sides run against each other and
    // the vehicle turns on the spot.
    const Vec3 way = away != 0 ? Vec3(away, 0, 0) : Normalized(GetTransform().DirectionToLocal(wanted));
    if (m_pFrontVehicleDamageArea) m_pFrontVehicleDamageArea->SetActive(way.z > kDrives);
    if (m_pBackVehicleDamageArea) m_pBackVehicleDamageArea->SetActive(way.z < -kDrives);
    const float most = m_fMaxMotorTorque;
    m_fBrakeTorque = 0;
    // Way (0, 0, 1) gives both sides full torque. Way (0.6, 0, 0.8) asks 1.4 of the left, cut to
    // 1, and 0.2 of the right, so it bends to the right.
    m_fLeftMotorTorque = std::clamp(most * (way.z + way.x), -most, most);
    m_fRightMotorTorque = std::clamp(most * (way.z - way.x), -most, most);
    m_fStiffness = kDrivingGrip;
    // The agent doesn't move the object, so it must be told where the wheels have brought it.
    if (m_pNavMeshAgent) m_pNavMeshAgent->SetNextPosition(GetTransform().Position());
}

void Vehicle::SetPos(const Vec3& position) {
    // The agent has to be moved along, or it would go on planning from the old place.
    if (m_pNavMeshAgent) m_pNavMeshAgent->Warp(position);
    GetTransform().SetPosition(position);
}

void Vehicle::StopMove() {
    m_fLeftMotorTorque = m_fRightMotorTorque = 0;
    m_fBrakeTorque = m_fMaxMotorTorque;
    m_fStiffness = kRestingGrip;
    if (m_pFrontVehicleDamageArea) m_pFrontVehicleDamageArea->SetActive(false);
    if (m_pBackVehicleDamageArea) m_pBackVehicleDamageArea->SetActive(false);
}

void Vehicle::PhysicsUpdate() {
    DriveWheels(m_pWheelCollidersLeft, m_fLeftMotorTorque, m_fBrakeTorque, m_fStiffness);
    DriveWheels(m_pWheelCollidersRight, m_fRightMotorTorque, m_fBrakeTorque, m_fStiffness);
}

Vec3 Vehicle::Velocity() const {
    return m_pRigidbody ? m_pRigidbody->Velocity() : Vec3(0);
}

float Vehicle::Effort() const {
    const float torque = std::max(std::abs(m_fLeftMotorTorque), std::abs(m_fRightMotorTorque));
    // Torque stays 0 until Init has run, and must not be divided by then.
    return m_fMaxMotorTorque > 0 ? torque / m_fMaxMotorTorque : 0;
}

void Vehicle::Hum() {
    constexpr float kIdle = 0.75f, kFull = 1.35f, kSeconds = 0.5f;
    AudioSource* engine = m_pEngineSound.Get();
    // Only the local player's engine is switched on, so other vehicles leave here.
    if (!engine || !engine->IsEnabled()) return;
    // Glides to the pitch instead of jumping: from idle to full takes half a second, and half
    // effort aims at 1.05.
    engine->m_fPitch = MoveTowards(engine->m_fPitch, Lerp(kIdle, kFull, Effort()),
                                   (kFull - kIdle) / kSeconds * FrameTime::m_fDeltaTime);
}

void Vehicle::Update() {
    if (IsDie()) {
        // Runs once, as SetToInactive changes the state; later frames only wait for the time to
        // remove the wreck.
        if (m_eCollectState != ECollectState::Inactive) return SetToInactive();
        if (m_fDestoryTime < FrameTime::m_fTime) World::Remove(&GetObject());
        return;
    }
    Role* driver = m_pOwner.Get();
    // Get finds nobody though Peek still holds him, so DriverExit never ran and its work on the
    // vehicle is done here.
    if (!driver && m_pOwner.Peek()) {  // he is gone without a word
        m_pOwner.Clear();
        StopMove();
        EnterList(Team::None);
        SetFlagColor(Team::None);
    }
    if (!driver) return;
    driver->m_pModel->SetLocalPosition(GetTransform().Position());
    Hum();
}

// Damage.

void Vehicle::BeHit(float damage) {
    constexpr float kLight = 0.5f, kHeavy = 0.2f;
    if (IsDie()) return;
    m_pCurrentData.SetHealth(m_pCurrentData.m_fHealth - damage);
    // With 500 in full health, light damage shows below 250 and heavy below 100. One strong hit
    // may skip the light stage, and a stage once shown stays.
    const float left = m_pCurrentData.m_fHealth / m_pInitialData->m_fHealth;
    const auto show = [this](size_t degree) {
        // A vehicle may have fewer stages than three; those it lacks are passed over.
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
    if (!m_pOwner || !m_pOwner->IsLocalPlayer()) return;
    News::PlayerChanged();
    constexpr float kFelt = 15, kJolt = 2.5f, kStrong = 150;  // arrows only tick on the planks
    // The jolt grows with the damage up to 150: 60 gives 1, 150 and more give 2.5.
    if (damage > kFelt) JoltView(kJolt * std::min(damage / kStrong, 1.0f), 0);
}

void Vehicle::SetToInactive() {
    // Set before all else, so that Update doesn't come here a second time.
    m_eCollectState = ECollectState::Inactive;
    if (Role* driver = m_pOwner.Get()) {
        // Who drives it dies with it.
        driver->m_pCurrentData.m_fHealth = 0;
        driver->SetToInactive();
    }
    StopMove();
    m_fDestoryTime = FrameTime::m_fTime + StaticInfo::CharacterDestoryTime;
    if (m_pRigidbody) m_pRigidbody->AddForce({0, m_fInactiveForce, 0});
    LeaveGenerator(*this);
    // From now on nobody finds it in the lists, and EnterList refuses it, as it is dead.
    LeaveList();
    ShowWrecked();
}

void Vehicle::ShowWrecked() {
    // Takes itself as an argument, since a lambda can't call itself by name, and so reaches parts
    // at any depth. Parts without a wrecked mesh keep the one they have.
    const auto burn = [](const auto& self, Transform& part) -> void {
        auto* renderer = part.GetObject().GetComponent<MeshRenderer>();
        if (renderer) {
            if (MeshPtr wreck = FindWreck(renderer->m_pMesh)) renderer->m_pMesh = wreck;
        }
        for (Transform* child : part.Children()) self(self, *child);
    };
    burn(burn, GetTransform());
}

// Button K.

std::optional<UseOffer> Vehicle::OfferUse(const Role& user) {
    // Offered only while it is whole enough to drive and has no driver.
    return IsUsable() ? OfferMount(user, *this) : std::nullopt;
}

void Vehicle::Use(Role& user) {
    // He must be off whatever he rode before DriverEnter notes his place and takes over his
    // transform.
    GetOff(user);
    DriverEnter(user, false);
}

}  // namespace brakken
