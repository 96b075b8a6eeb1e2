/*
 * Moves cars from point to point on an endless round and spends less on them the farther the
 * player is. The first frame finds the components, completes the round and merges the meshes.
 * After that Update picks the model and the way of moving by distance, checks whether the target
 * is reached and renews the agent's destination. The agent plans the way in both cases, but moves
 * the object only while the body is kinematic. Otherwise Drive turns its wish into torques, which
 * PhysicsUpdate passes to the wheels.
 */
#include "game/kinds/places/SimpleVehicle.h"

#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rendering.h"
#include "engine/render/Sketch.h"
#include "engine/render/WholeModel.h"
#include "engine/scene/Random.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/driving/VehicleParts.h"
#include "game/kinds/places/SceneHelpers.h"

#include <algorithm>

namespace brakken {

void SimpleVehicle::Describe(Fields& f) {
    Unit::Describe(f);
    f("Points", &SimpleVehicle::m_pVehiclePointList);
    f("WheelsLeft", &SimpleVehicle::m_pWheelsLeft);
    f("WheelsRight", &SimpleVehicle::m_pWheelsRight);
    f("Glass", &SimpleVehicle::m_pGlassArray);
}

// Neither the acceleration nor the number of wheels may be 0. Top speed 10, mass 1000, radius 0.4,
// acceleration 5 and four wheels give 10 / 5 * 1000 / 4 * 0.4 * 15 = 3000.
float SimpleVehicle::EstimateMaxTorque(float topSpeed, float mass, float radius, float acceleration, size_t wheels) {
    constexpr float kMargin = 15;
    return topSpeed / acceleration * mass / static_cast<float>(wheels) * radius * kMargin;
}

void SimpleVehicle::OnFirstFrame() {
    // Spreads the cars over four frames: the sixth gets 5 % 4 = 1 and renews its destination only
    // in frames with that remainder.
    m_iMoveTickOffset = FrameTime::m_iVehicleMoveOffsetCounter++ % 4;
    m_pAgent = GetObject().GetComponent<NavAgent>();
    m_pBody = GetObject().GetComponent<Body>();
    const auto& points = All<VehiclePoint>();
    // Fills the round up to two points. One authored point is kept and gets one more; the draw may
    // bring the same point twice.
    for (int i = 0; i < 2 && m_pVehiclePointList.size() < 2 && !points.empty(); ++i) {
        m_pVehiclePointList.emplace_back(Random::OneOf(points));
    }
    if (!m_pVehiclePointList.empty()) m_vTargetPos = m_pVehiclePointList.front()->LocalPosCache();
    MergeMeshes();
    if (!m_pAgent || m_pWheelsLeft.empty()) return;
    // The agent only plans from here on. SetByWheels gives it the object when it makes the body
    // kinematic.
    m_pAgent->SetMovesObject(false);
    m_pAgent->SetTurnsObject(false);
    m_fTopSpeed = m_pAgent->Speed();
    m_fMaxTorque = EstimateMaxTorque(m_fTopSpeed, m_pBody->Mass(), m_pWheelsLeft.front()->Radius(),
                                     m_pAgent->Acceleration(), m_pWheelsLeft.size() + m_pWheelsRight.size());
}

namespace {

// Where it stands on the car.
ModelPart PartOf(const Transform& car, const MeshRenderer& renderer) {
    const Transform& part = renderer.GetTransform();
    // The conjugate of a unit rotation is its inverse, so this is the part's rotation as seen from
    // the car. The matrix below scales first, then turns, then moves.
    const Mat4 turned = glm::mat4_cast(glm::conjugate(car.Rotation()) * part.Rotation());
    return {renderer.m_pMesh, 0, renderer.m_Colors,
            At(car.ToLocal(part.Position())) * turned * Sized(part.Scale() / car.Scale())};
}

}  // namespace

// All cars of a name share two meshes: all but glass and wheels, and with the wheels.
void SimpleVehicle::MergeMeshes() {
    const std::string name = "Traffic/" + GetObject().Name();
    // The first car of a name builds the meshes and later ones find them, so cars with the same
    // name have to look alike.
    MeshPtr near = Meshes::Find(name + "_Model"), far = Meshes::Find(name + "_ModelLod");
    const auto isIn = [](const std::vector<Ref<Wheel>>& wheels, const Transform& part) {
        // A part belongs to a wheel if it is the wheel itself or directly beneath it. Anything
        // deeper goes into the body.
        return std::ranges::any_of(wheels, [&](const Ref<Wheel>& wheel) {
            return &wheel->GetTransform() == &part || &wheel->GetTransform() == part.Parent();
        });
    };
    auto body = std::make_shared<Mesh>(), whole = std::make_shared<Mesh>(), plain = std::make_shared<Mesh>();
    std::vector<MeshRenderer*> renderers;
    GetObject().GetAllInChildren(renderers);
    for (MeshRenderer* renderer : renderers) {
        const Object& part = renderer->GetObject();
        const bool isGlass =
            std::ranges::any_of(m_pGlassArray, [&](const Ref<Object>& glass) { return glass.Get() == &part; });
        if (isGlass || !renderer->m_pMesh) continue;
        const bool isWheel = isIn(m_pWheelsLeft, part.GetTransform()) || isIn(m_pWheelsRight, part.GetTransform());
        const Mesh& mesh = *renderer->m_pMesh;
        const ModelPart model = PartOf(GetTransform(), *renderer);
        // Two versions with the wheels: one from the full meshes, and one that takes a part's own
        // far mesh where it has one.
        if (!far) {
            AddPart(*whole, model, mesh);
            AddPart(*plain, model, mesh.m_pFar ? *mesh.m_pFar : mesh);
        }
        // Wheels keep their renderers, because they turn on their own. The others are replaced by
        // the merged mesh and go, even when that mesh was found ready.
        if (isWheel) continue;
        if (!near) AddPart(*body, model, mesh);
        World::Remove(renderer);
    }
    const auto keep = [&](MeshPtr& mesh, const std::shared_ptr<Mesh>& made, const char* end) {
        if (mesh) return;
        made->UpdateBounds();
        Meshes::Add(name + end, mesh = made);
    };
    plain->UpdateBounds();
    // The plainer mesh is attached only if it saves triangles; without far versions among the
    // parts both counts are equal. Its bounds are updated separately, as `keep` sees only the
    // other two.
    if (plain->Triangles() < whole->Triangles()) whole->m_pFar = plain;
    keep(near, body, "_Model");
    keep(far, whole, "_ModelLod");
    const auto add = [this](const char* child, const MeshPtr& mesh) {
        Object* model = World::Create(child, &GetTransform());
        model->GetTransform().SetLocalPose(Vec3(0), kNoRotation);
        model->AddComponent<MeshRenderer>()->m_pMesh = mesh;
        // Both stay hidden until the first Show, which cannot return early because m_eShown is
        // still Nothing.
        model->SetActive(false);
        return model;
    };
    m_pModelGo = add("Model", near);
    m_pModelLodGo = add("ModelLod", far);
    if (!Rendering::Quality().m_bSparing) m_pModelLodGo->GetComponent<MeshRenderer>()->m_fFarDistance = 1e9f;
}

void SimpleVehicle::Show(bool near) {
    const EShown wanted = near ? EShown::Near : EShown::Far;
    if (m_eShown == wanted) return;
    m_eShown = wanted;
    for (const auto* wheels : {&m_pWheelsLeft, &m_pWheelsRight}) {
        for (const Ref<Wheel>& wheel : *wheels) wheel->GetObject().SetActive(near);
    }
    for (const Ref<Object>& glass : m_pGlassArray) glass->SetActive(near);
    m_pModelGo->SetActive(near);
    m_pModelLodGo->SetActive(!near);
}

// On its own wheels, or slid along by its agent.
void SimpleVehicle::SetByWheels(bool byWheels) {
    // Acts only on a change; otherwise the velocity would be overwritten every frame.
    if (m_pBody->IsKinematic() == !byWheels) return;
    m_pBody->SetKinematic(!byWheels);
    m_pAgent->SetMovesObject(!byWheels);
    m_pAgent->SetTurnsObject(!byWheels);
    // Set once the body is no longer kinematic, so that the car goes on at the pace at which it
    // slid.
    if (byWheels) m_pBody->SetVelocity(m_pAgent->Velocity());
}

void SimpleVehicle::Update() {
    // That is 30, 10 and 2 metres.
    constexpr float kSeenNear = 900, kByWheels = 100, kThere = 4;  // squared
    if (!m_pAgent || !m_pBody || m_pVehiclePointList.empty()) return;
    const Role* player = Player();
    const Vec3 place = GetTransform().Position();
    // Without a player the distance is exactly the limit, which is not below it: the far mesh,
    // slid by the agent.
    const float sqrDistance = player ? SqrLength(player->LocalPosCache() - place) : kSeenNear;
    Show(sqrDistance < kSeenNear);
    SetByWheels(sqrDistance < kByWheels);
    if (m_eShown == EShown::Near) RollWheels();
    const Vec3 way = m_vTargetPos - place;
    // Height does not count. Being 1.2 and 1.5 off gives 1.44 + 2.25 = 3.69, which is there. The
    // return skips Drive, so the brake that Advance sets is not released in this frame.
    if (way.x * way.x + way.z * way.z <= kThere) return Advance();
    if (FrameTime::m_iTimeframeCountRemainder4 == m_iMoveTickOffset) {
        m_pAgent->SetStopped(false);
        if (m_pAgent->IsOnMesh()) m_pAgent->SetDestination(m_vTargetPos);
    }
    if (!m_pBody->IsKinematic()) Drive();
}

void SimpleVehicle::RollWheels() {
    if (m_pBody->IsKinematic()) m_fRolled += glm::length(m_pAgent->Velocity()) * FrameTime::m_fDeltaTime;
    for (const auto* wheels : {&m_pWheelsLeft, &m_pWheelsRight}) {
        for (const Ref<Wheel>& wheel : *wheels) {
            Transform* seen = wheel->GetTransform().Child(0);
            if (!seen) continue;
            if (m_pBody->IsKinematic()) {
                // Distance over radius is the angle in radians: 0.7 metres on a wheel of 0.35 are
                // 2, about 115 degrees.
                seen->SetLocalPose(Vec3(0), AngleAxis(m_fRolled / wheel->Radius() * kRadToDeg, {1, 0, 0}));
            } else {
                Vec3 position;
                Quat rotation;
                wheel->GetPose(position, rotation);
                seen->SetPose(position, rotation);
            }
        }
    }
}

// From one gate to the next it jumps.
void SimpleVehicle::Advance() {
    // Until it is moved on below, the index names the point that the car was heading for.
    const VehiclePoint* reached = m_pVehiclePointList[static_cast<size_t>(m_iPointIndex)].Get();
    m_iPointIndex = (m_iPointIndex + 1) % static_cast<int>(m_pVehiclePointList.size());
    const VehiclePoint* next = m_pVehiclePointList[static_cast<size_t>(m_iPointIndex)].Get();
    StopMove();
    // If the next point is gone, the old target stays. The car is still there in the next frame,
    // so Advance runs again and steps past the gap.
    if (!next) return;
    m_vTargetPos = next->LocalPosCache();
    // Only a gate followed by a gate is a jump; from a gate to an ordinary point the car drives.
    if (!reached || !reached->m_bTransmit || !next->m_bTransmit) return;
    GetTransform().SetPosition(m_vTargetPos);
    m_pAgent->Warp(m_vTargetPos);
}

void SimpleVehicle::Drive() {
    constexpr float kDrivingGrip = 3, kSteers = 5;
    // The agent does not move the object now, so it has to be told where the car really is before
    // its wish is read.
    m_pAgent->SetNextPosition(GetTransform().Position());
    const Vec3 way = Normalized(GetTransform().DirectionToLocal(m_pAgent->DesiredVelocity()));
    // Above top speed the motors give nothing and the car rolls on without braking.
    const bool isFast = SqrLength(m_pBody->Velocity()) > m_fTopSpeed * m_fTopSpeed;
    const auto torque = [&](float share) {
        return isFast ? 0 : std::clamp(m_fMaxTorque * share, -m_fMaxTorque, m_fMaxTorque);
    };
    m_fBrakeTorque = 0;
    // Steers like a tank, by the difference between the sides. With 0.1 to the right and 0.995
    // ahead the left share is 1.495, cut to 1, and the right one 0.495, so it turns right.
    m_fLeftMotorTorque = torque(way.z + kSteers * way.x);
    m_fRightMotorTorque = torque(way.z - kSteers * way.x);
    m_fStiffness = kDrivingGrip;
}

void SimpleVehicle::StopMove() {
    m_fLeftMotorTorque = m_fRightMotorTorque = 0;
    // Holds until the next Drive sets the brake back to 0.
    m_fBrakeTorque = m_fMaxTorque;
    m_fStiffness = 1;
}

void SimpleVehicle::PhysicsUpdate() {
    // While the agent slides the car, the torques left from the last Drive must not reach the
    // wheels.
    if (!m_pBody || m_pBody->IsKinematic()) return;
    DriveWheels(m_pWheelsLeft, m_fLeftMotorTorque, m_fBrakeTorque, m_fStiffness);
    DriveWheels(m_pWheelsRight, m_fRightMotorTorque, m_fBrakeTorque, m_fStiffness);
}

}  // namespace brakken
