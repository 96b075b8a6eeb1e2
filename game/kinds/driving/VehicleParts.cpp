/*
 * Sets torque and grip on wheels, hurts characters who enter a vehicle's damage area, and poses
 * the wheels, rollers and track that are seen. Damage is dealt in the name of the vehicle's owner,
 * so a vehicle without one hurts nobody. The running gear only reads the wheels back: the first
 * wheel's roll since the last frame turns the rollers and picks the track's mesh.
 */
#include "game/kinds/driving/VehicleParts.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Wheel.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Contact.h"
#include "engine/scene/Random.h"
#include "game/base/look/places/Machines.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>

namespace brakken {

void DriveWheels(const std::vector<Ref<Wheel>>& wheels, float motorTorque, float brakeTorque, float grip) {
    for (const Ref<Wheel>& wheel : wheels) {
        wheel->SetMotorTorque(motorTorque);
        wheel->SetBrakeTorque(brakeTorque);
        // The first value is read back and written unchanged; only the second one is new.
        wheel->SetForwardFriction({wheel->ForwardFriction().m_fGrip, grip});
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
    // The clock is asked last and restarted only for a hit that counts, so the driver or a dead
    // body doesn't use it up. It is one clock for all targets: a second person who enters before
    // it is over goes unhurt.
    if (!driver || !target || target == driver || target->IsDie() || !m_pHitClock.IsOver()) return;
    m_pHitClock.Restart();
    const bool isMine = driver->IsLocalPlayer();
    const bool isHead = target->BeHit(*driver, m_fAttack, StaticInfo::SpineTeamALayer, QualityGrade::None);
    if (isMine || target->m_bIsVisable) {
        const Vec3 way = target->LocalPosCache() - m_pVehicle->GetTransform().Position();
        target->BeHitEffect(nullptr, isMine, target->OffsetHeadPos(), way, isHead);
    }
    // The dead were turned away above, so whoever is dead here died of this hit. About one in
    // three of those is flung.
    if (!target->IsDie() || !target->m_bIsVisable || Random::Value() >= kFlung) return;
    target->RagdollWholeBodyAddForce(m_pVehicle->Velocity() * m_fForce, kPushDelay, target->m_pAcitveItem.Get());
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
    // The shorter way round: from 350 to 10 degrees gives 20, not -340. This holds while a wheel
    // turns less than half a round in a frame.
    const float turn = std::remainder(rolled - m_fLastRolled, 360.0f);
    m_fLastRolled = rolled;
    if (!m_pTrack || turn == 0) return;
    for (const Ref<Transform>& roller : m_pRollers) {
        roller->SetLocalRotation(roller->LocalRotation() * AngleAxis(turn, {1, 0, 0}));
    }
    // Radians times radius is the distance rolled; one track pitch of it adds kTrackPhases, so
    // m_fWay counts in phases.
    m_fWay += turn * kDegToRad * m_pWheels[0]->Radius() / TrackPitch() * kTrackPhases;
    m_fWay = std::fmod(m_fWay, static_cast<float>(kTrackPhases));
    // fmod keeps the sign, so rolling backwards can leave a negative rest. Lifting a tiny one can
    // round to kTrackPhases itself, which is why the index below is capped.
    if (m_fWay < 0) m_fWay += kTrackPhases;
    // Below, it lies still while the vehicle passes: it runs against the way of the path.
    const int phase = kTrackPhases - 1 - std::min(static_cast<int>(m_fWay), kTrackPhases - 1);
    m_pTrack->m_pMesh = Meshes::Find("Machine/TankTrack" + std::to_string(phase));
}

}  // namespace brakken
