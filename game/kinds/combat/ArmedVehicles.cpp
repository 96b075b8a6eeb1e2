/*
 * Drives the tank and the helicopter and keeps their turrets in step with them. Both pass
 * entering, leaving and going inactive on to the turret, if they have one. For the helicopter,
 * Move turns a target and the pilot's buttons into a wanted direction and a rise. PhysicsUpdate
 * hands these to Fly, which sets the body's velocities, and Update turns the blades, tilts the
 * model and blows the dust. m_fRotorSpeed links the two: Update winds it up or down, and Fly
 * scales speed, climb and turning by it.
 */
#include "game/kinds/combat/ArmedVehicles.h"

#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/render/Particles.h"
#include "engine/scene/Time.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

#include <algorithm>
#include <cmath>

namespace brakken {

// The tank.

void Tank::Describe(Fields& f) {
    Vehicle::Describe(f);
    f("Turret", &Tank::m_pTurret);
}

void Tank::Init(int id, VehicleType type) {
    Vehicle::Init(id, type);
    if (!m_pTurret) return;
    // The turret is a unit of its own and needs its own id beside the vehicle's.
    m_pTurret->Init(NextUnitId(), EItemType::TankCannon, nullptr, nullptr);
    m_pTurret->DoDeploy();
}

void Tank::OnFirstFrame() {
    constexpr float kLowered = 2;
    Vehicle::OnFirstFrame();
    // A lower centre of mass keeps the tank from tipping over on slopes and in turns.
    m_pRigidbody->SetCenterOfMass(m_pRigidbody->CenterOfMass() - Vec3(0, kLowered, 0));
}

void Tank::DriverEnter(Role& role, bool loading) {
    if (m_pTurret) m_pTurret->DriverEnter(role, loading);
    Vehicle::DriverEnter(role, loading);
}

// Leaves in the reverse order of DriverEnter: first the vehicle, then the turret.
void Tank::DriverExit(Role& role) {
    Vehicle::DriverExit(role);
    if (m_pTurret) m_pTurret->DriverExit(role);
}

void Tank::SetToInactive() {
    Vehicle::SetToInactive();
    if (m_pTurret) m_pTurret->SetToInactive();
}

// The helicopter.

constexpr float kTurnsOnly = 0.1f;  // so far the stick only turns it

// The names given here differ from the members: m_pBladeMain goes by Rotor and m_pBladeBladeBack
// by TailRotor.
void Helicopter::Describe(Fields& f) {
    Vehicle::Describe(f);
    f("Turret", &Helicopter::m_pTurret);
    f("Rotor", &Helicopter::m_pBladeMain);
    f("TailRotor", &Helicopter::m_pBladeBladeBack);
    f("Lean", &Helicopter::m_pLean);
    f("Wash", &Helicopter::m_pWash);
    f("Fastest", &Helicopter::m_fFastest);
    f("Climb", &Helicopter::m_fClimb);
    f("Sink", &Helicopter::m_fSink);
    f("Turn", &Helicopter::m_fTurn);
}

void Helicopter::Init(int id, VehicleType type) {
    Vehicle::Init(id, type);
    if (m_pTurret) m_pTurret->Init(NextUnitId(), EItemType::HelicopterGun, nullptr, nullptr);
}

void Helicopter::DriverEnter(Role& role, bool loading) {
    if (m_pTurret) m_pTurret->DriverEnter(role, loading);
    Vehicle::DriverEnter(role, loading);
    // What the last pilot wanted must not carry over. Gravity goes off because Fly sets the
    // vertical speed itself, and it comes back in DriverExit.
    m_vMoveForce = m_vToWardDir = Vec3(0);
    m_pRigidbody->SetGravity(false);
}

void Helicopter::DriverExit(Role& role) {
    Vehicle::DriverExit(role);
    if (m_pTurret) m_pTurret->DriverExit(role);
    // Otherwise he would take a held rise or sink button with him out of the helicopter.
    role.m_bPressD = role.m_bPressE = false;
    m_pRigidbody->SetGravity(true);
}

void Helicopter::SetToInactive() {
    Vehicle::SetToInactive();
    if (m_pTurret) m_pTurret->SetToInactive();
    if (m_pWash) m_pWash->Stop();
}

void Helicopter::Move(const Vec3& target) {
    constexpr float kPush = 10;
    if (IsDie() || !m_pOwner) return;
    m_vToWardDir = target - GetTransform().Position();  // over everything that stands in the way
    m_vToWardDir.y = 0;
    if (m_pOwner->m_bIsAi) m_vToWardDir *= ShareOfApproach(glm::length(m_vToWardDir));
    const Vec3 forward = GetTransform().Forward();
    float rise = 0;
    if (m_pOwner->m_bPressD) {
        rise = kPush;
    } else if (m_pOwner->m_bPressE) {
        // Sinking builds up with each call while the button is held: -10, -20 and so on from
        // hovering. Fly takes 0.05 of it as speed, so after 14 calls it reaches the 7 m/s of
        // m_fSink.
        rise = m_vMoveForce.y - kPush;
    } else if (m_pOwner->m_bIsAi) {
        rise = RiseToCruise();
    }
    m_vMoveForce = {kPush * forward.x, rise, kPush * forward.z};
}

// An AI pilot shoots from where his gun reaches down to. There he only turns, and does not fly into another's rotor.
float Helicopter::ShareOfApproach(float distance) const {
    constexpr float kKeepsOff = 16, kSlowsDown = 10;
    if (distance < kTurnsOnly) return 1;
    // Divided by the distance, as the caller multiplies it by a vector of that length. The stick
    // comes out as 1 from 26 metres on, 0.5 at 21, and 0.1 from 17 inwards, where Fly only turns.
    // Very short distances are dealt with above, before the division.
    return std::clamp((distance - kKeepsOff) / kSlowsDown, kTurnsOnly, 1.0f) / distance;
}

// It hovers.
void Helicopter::StopMove() {
    // With itself as the target the direction is zero. The rise is still worked out, so the
    // buttons and the cruising height of an AI pilot go on counting.
    Move(GetTransform().Position());
}

float Helicopter::HeightAbove(LayerMask layers) const {
    constexpr float kBelly = 0.5f, kFar = 30;
    const RayHit below =
        Physics::Raycast(GetTransform().Position() + Vec3(0, kBelly, 0), {0, -1, 0}, kFar, layers, ETriggers::Ignore);
    // The ray starts 0.5 above the origin to find ground that the origin has sunk into, so the
    // result can be as low as -0.5. With nothing in reach it is 30.
    return below ? below.m_fDistance - kBelly : kFar;
}

// Nobody presses buttons for an AI pilot: above the heads, but low enough to shoot. To foes right below, whom his gun
// doesn't reach, he comes down, or neither side could ever end it.
float Helicopter::RiseToCruise() const {
    constexpr float kLow = 7, kHigh = 9, kRise = 10, kSettle = -40, kBelow = 5;
    const Character* foe = Match::Instance()->GetNearestCharacter(*m_pOwner.Get(), false);
    // Without a foe the offset is 5 along each axis, about 7 metres across, so it doesn't count as
    // being right above somebody.
    const Vec3 way = foe ? foe->LocalPosCache() - GetTransform().Position() : Vec3(kBelow);
    if (glm::length(Vec2(way.x, way.z)) < kBelow) return kSettle;
    const float height = HeightAbove(StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask);
    // Between 7 and 9 metres it holds its height, and the gap keeps it from bobbing up and down.
    // The -40 of settling becomes 2 m/s downwards in Fly.
    return height < kLow ? kRise : height > kHigh ? kSettle : 0;
}

// It keeps upright and takes the speed that its pilot wants, as fast as the push allows.
void Helicopter::Fly(Body& body, float step) {
    constexpr float kPush = 10, kUprights = 3, kTurnsIn = 2.5f, kSinkPerPush = 0.05f;
    constexpr float kStill = 0.05f, kBackwards = -0.4f, kYawFollows = 0.12f, kLeanFollows = 0.06f;
    constexpr float kLandingSpeed = 0.8f, kLandingPerMetre = 1.6f;
    const Transform& transform = GetTransform();
    const Vec3 local = transform.DirectionToLocal(m_vToWardDir);
    const float stick = std::min(glm::length(local), 1.0f);
    // The margin of 1.01 keeps a stick of exactly kTurnsOnly, rounded a little upwards, from
    // counting as flying ahead.
    const float ahead = stick > kTurnsOnly * 1.01f ? Normalized(local).z * stick : 0;
    const Vec3 forward = Normalized(Vec3(transform.Forward().x, 0, transform.Forward().z));
    // Backwards it gets at most 0.4 of its top speed, 5.6 of 14 m/s.
    Vec3 wanted = forward * (m_fFastest * std::max(ahead, kBackwards) * m_fRotorSpeed);
    wanted.y = m_vMoveForce.y > 0 ? m_fClimb * m_fRotorSpeed : std::max(kSinkPerPush * m_vMoveForce.y, -m_fSink);
    // It sets down softly.
    const float height = std::max(HeightAbove(StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask), 0.0f);
    // The allowed sinking speed shrinks with the height: 4 m/s at 2 metres, 0.8 at the ground.
    wanted.y = std::max(wanted.y, -kLandingSpeed - kLandingPerMetre * height);
    Vec3 change = wanted - body.Velocity();
    const float most = kPush * step;
    // Limits the change to 10 m/s in a second, whatever the length of the step; at a step of 0.02
    // that is 0.2 m/s.
    if (glm::length(change) > most) change *= most / glm::length(change);
    body.SetVelocity(body.Velocity() + change);

    // Backwards it goes without turning round.
    const float off = stick > kStill ? std::atan2(local.x, std::abs(local.z)) : 0;
    const float limit = m_fTurn * kDegToRad * m_fRotorSpeed;
    const float yaw = std::clamp(off * kTurnsIn, -limit, limit);
    const Vec3 spin = body.AngularVelocity(), up = transform.Up();
    // The cross product is the axis that turns its own up towards the world's. It shrinks to zero
    // as the helicopter comes upright.
    const Vec3 upright = glm::cross(up, Vec3(0, 1, 0)) * kUprights;
    body.SetAngularVelocity({upright.x, Lerp(spin.y, yaw, kYawFollows), upright.z});
    m_vLean = Lerp(m_vLean, transform.DirectionToLocal(change / step), kLeanFollows);
}

void Helicopter::PhysicsUpdate() {
    constexpr float kFastestFall = 9;  // its sails turn in the wind; faster it would get stuck in the land
    Body* body = m_pRigidbody.Get();
    if (!body || IsDie()) return;
    if (m_pOwner) return Fly(*body, Time::PhysicsStep());
    // With nobody at the stick gravity does the work; only the fall is capped, and sideways motion
    // is kept.
    const Vec3 velocity = body->Velocity();
    if (velocity.y < -kFastestFall) body->SetVelocity({velocity.x, -kFastestFall, velocity.z});
}

void Helicopter::Update() {
    constexpr float kSpinUp = 0.3f, kTurns = 1000, kTailTurns = 1300;
    Vehicle::Update();
    const float seconds = FrameTime::m_fDeltaTime;
    const bool isDriven = m_pOwner && !IsDie();
    // Stays between 0 and 1, and takes a little over 3 seconds from rest to full speed.
    m_fRotorSpeed = Clamp01(m_fRotorSpeed + (isDriven ? kSpinUp : -kSpinUp) * seconds);
    const auto spin = [&](const Ref<Transform>& blades, float turns, const Vec3& axis) {
        if (blades)
            blades->SetLocalRotation(blades->LocalRotation() * AngleAxis(turns * m_fRotorSpeed * seconds, axis));
    };
    spin(m_pBladeMain, kTurns, {0, 1, 0});
    spin(m_pBladeBladeBack, kTailTurns, {1, 0, 0});
    if (m_pLean && m_pRigidbody) {
        const float speed = glm::length(m_pRigidbody->Velocity()) / m_fFastest;
        // Only the model below m_pLean tilts. The body stays upright, so the lean doesn't disturb
        // the flight.
        m_pLean->SetLocalEuler({1.1f * m_vLean.z + 5 * speed, 0, -6 * m_pRigidbody->AngularVelocity().y * speed});
    }
    BlowDust();
}

// Near the ground the rotor drives dust away from under itself.
void Helicopter::BlowDust() {
    constexpr float kReach = 9, kAbove = 0.1f, kStarts = 0.4f;
    if (!m_pWash || !m_pWash->GetObject().IsActive()) return;
    // A slow rotor is treated like one out of reach, which stops the dust by the same branch. Only
    // the ground counts here, not buildings.
    const float height = m_fRotorSpeed > kStarts ? HeightAbove(StaticInfo::GroundLayerMask) : kReach;
    if (height >= kReach) {
        if (m_pWash->IsPlaying()) m_pWash->Stop();
        return;
    }
    const Vec3 place = GetTransform().Position();
    m_pWash->GetTransform().SetPose({place.x, place.y - height + kAbove, place.z}, kNoRotation);
    if (!m_pWash->IsPlaying()) m_pWash->Play();
}

}  // namespace brakken
