/*
 * Works out where virtual cameras stand and moves the real camera there. Cameras and brains enter
 * themselves in two lists when enabled and leave them when disabled. StepCameraBrains runs each
 * brain, which picks the last camera in the list, has its body place it and then blends from a
 * stored pose to the new one. The bodies keep their smoothing from frame to frame, and a camera
 * that isn't live isn't placed by this.
 */
#include "engine/render/VirtualCamera.h"

#include "engine/physics/Physics.h"
#include "engine/render/Rendering.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
std::vector<VirtualCamera*> s_pVirtual;  // the latest last
std::vector<CameraBrain*> s_pBrains;
}  // namespace

void OrbitBody::Describe(Fields& f) {
    f("HorizontalAxis", &OrbitBody::m_fHorizontalAxis);
    f("FollowOffset", &OrbitBody::m_vFollowOffset);
}

// How steeply it has to look down, in degrees, to see over the mountain between them.
float OrbitBody::PitchOverGround(const Vec3& target, const Vec3& offset) const {
    constexpr int kSteps = 12;
    constexpr float kClear = 0.5f, kSteepest = 78;
    // The offset needs some length sideways, as the slopes are divided by it.
    const float away = std::hypot(offset.x, offset.z);
    float steepest = offset.y / away;
    // Starts at the second step: so close to the target, a small rise of the ground would count as
    // a very steep slope.
    for (int i = 2; Rendering::Ground() && i <= kSteps; ++i) {
        const float share = static_cast<float>(i) / kSteps;
        const float up = Rendering::GroundHeight(target + offset * share) + kClear - target.y;
        // With the camera 6 away, ground 4.5 above the target halfway there gives (4.5 + 0.5) / 3
        // = 1.67, or 59 degrees.
        steepest = std::max(steepest, up / (away * share));
    }
    return std::min(glm::degrees(std::atan(steepest)), kSteepest);
}

void OrbitBody::Follow(Transform& camera, const Transform& target, float deltaTime) {
    constexpr float kAboveGround = 2;          // at the foot of a mountain it would lie inside
    constexpr float kRises = 90, kSinks = 20;  // degrees a second
    const Quat turn = FromEuler({0, m_fHorizontalAxis, 0});
    const float usual = glm::degrees(std::atan2(m_vFollowOffset.y, std::hypot(m_vFollowOffset.x, m_vFollowOffset.z)));
    // What is needed beyond the offset's own pitch: the default offset looks down by 33.7 degrees,
    // so for 59 the lift is 25.3.
    const float lift = PitchOverGround(target.Position(), turn * m_vFollowOffset) - usual;
    m_fLift = MoveTowards(m_fLift, lift, (lift > m_fLift ? kRises : kSinks) * deltaTime);
    Vec3 position = target.Position() + FromEuler({m_fLift, m_fHorizontalAxis, 0}) * m_vFollowOffset;
    // The lift only eases towards its goal, so until it gets there the ground could still be above
    // the camera.
    if (Rendering::Ground()) position.y = std::max(position.y, Rendering::GroundHeight(position) + kAboveGround);
    camera.SetPose(position, LookRotation(target.Position() - position));
}

void ThirdPersonBody::Describe(Fields& f) {
    f("CameraDistance", &ThirdPersonBody::m_fCameraDistance);
    f("Shoulder", &ThirdPersonBody::m_vShoulder);
    f("LookAt", &ThirdPersonBody::m_vLookAt);
    f("Damping", &ThirdPersonBody::m_fDamping);
    f("BlockedBy", &ThirdPersonBody::m_BlockedBy);
    f("Clearance", &ThirdPersonBody::m_fClearance);
}

// The hills beyond the end of the land aren't solid: it would look out from inside them.
float ThirdPersonBody::ShareAboveHills(const Vec3& pivot, const Vec3& behind) const {
    constexpr int kSteps = 8;
    float above = 0;
    for (int i = 0; m_pHeightAt && i <= kSteps; ++i) {
        const Vec3 at = pivot + behind * (static_cast<float>(i) / kSteps);
        const float next = at.y - m_pHeightAt(at.x, at.z);
        // Finds the crossing between two samples: 1 above at step 3 and 1 below at step 4 give (4
        // - 0.5) / 8 = 0.4375. If the pivot itself is below the height, the hills don't limit the
        // way.
        if (next < 0) return i == 0 ? 1 : (static_cast<float>(i) - next / (next - above)) / kSteps;
        above = next;
    }
    return 1;
}

float ThirdPersonBody::FreeShare(const Vec3& pivot, const Vec3& behind) const {
    // With no layers to block it, the hills aren't asked either.
    if (!m_BlockedBy.m_iBits) return 1;
    const float above = ShareAboveHills(pivot, behind);
    const float distance = glm::length(behind);
    RayHit wall = Physics::SphereSweep(pivot, m_fClearance, behind, distance, m_BlockedBy, ETriggers::Ignore);
    if (wall && wall.m_fDistance <= 0) {  // what it follows leans against the wall
        // The sphere already touches something at its start and would pull the camera right into
        // the pivot; a ray has no width and can still pass along the wall.
        wall = Physics::Raycast(pivot, behind, distance, m_BlockedBy, ETriggers::Ignore);
    }
    if (wall) return std::min(above, wall.m_fDistance / distance);
    // A roof stops only what comes from outside.
    const RayHit roof = Physics::Raycast(pivot + behind, -behind, distance, m_BlockedBy, ETriggers::Ignore);
    // The hit is measured from the camera's end: 1 away from it, on a way of 4.4 with a clearance
    // of 0.25, leaves 1 - 1.25 / 4.4 = 0.72.
    return std::min(above, roof ? std::max(0.0f, 1 - (roof.m_fDistance + m_fClearance) / distance) : 1);
}

Vec3 ThirdPersonBody::Behind(const Quat& turn, float side) const {
    // The side scales just the sideways part of the shoulder: 0 is right behind the target, a
    // negative one is over the other shoulder.
    return turn * (m_vShoulder * Vec3(side, 1, 1) - Vec3(0, 0, m_fCameraDistance + m_fPullBack));
}

// Along a wall on that side it gives way to the middle or over the other shoulder, rather than into the back of whom it
// follows.
float ThirdPersonBody::ClearSide(const Quat& turn) const {
    // In order of preference; the first that is nearly free wins.
    constexpr float kSides[] = {1, 0.4f, -0.2f, -0.8f}, kEnough = 0.95f;
    float clearest = 1, most = 0;
    for (const float side : kSides) {
        const float free = FreeShare(m_vPivot, Behind(turn, side));
        if (free >= kEnough) return side;
        // A later side must be clearer by more than 0.1, so that small differences don't move the
        // camera. Shares of 0.5, 0.55, 0.7 and 0.75 choose -0.2, the third.
        if (free > most + 0.1f) {
            most = free;
            clearest = side;
        }
    }
    return clearest;
}

void ThirdPersonBody::Follow(Transform& camera, const Transform& target, float deltaTime) {
    constexpr float kJump = 5;  // further than this in one frame, the target was placed anew
    const Vec3& wanted = target.Position();
    // On the first call, or after a jump, it starts at the target rather than gliding there, with
    // no old speed or wall left over.
    if (!m_bPlaced || SqrLength(wanted - m_vPivot) > kJump * kJump) {
        m_vPivot = wanted;
        m_vVelocity = Vec3(0);
        m_fFree = 1;
        m_bPlaced = true;
    }
    m_vPivot = m_fDamping > 0 ? SmoothDamp(m_vPivot, wanted, m_vVelocity, m_fDamping, deltaTime) : wanted;

    const Quat& turn = target.Rotation();
    // Tests from the smoothed pivot, so that has to be moved first.
    const float side = ClearSide(turn);
    constexpr float kGiveWay = 3, kReturn = 0.6f;  // slowly back, or it would sway along a row of posts
    // From 1 to -0.2 takes 0.4 seconds, the way back 2.
    m_fSide = MoveTowards(m_fSide, side, deltaTime * (side < m_fSide ? kGiveWay : kReturn));
    const Vec3 behind = Behind(turn, m_fSide);
    // Measured again for the side it has reached, which may be blocked even when the one it is
    // heading for is free.
    const float free = FreeShare(m_vPivot, behind);
    // Walls push it in at once; it drifts out again slowly.
    m_fFree = free < m_fFree ? free : MoveTowards(m_fFree, free, deltaTime * 1.5f);
    Vec3 position = m_vPivot + behind * m_fFree;
    position.y = std::max(position.y, m_fLowest);
    // Wherever walls push it, it looks the same way.
    const Quat rotation = LookRotation(turn * (m_vLookAt * Vec3(m_fSide, 1, 1)) - behind, turn * Vec3(0, 1, 0));
    camera.SetPose(position, rotation);
}

void FramingBody::Describe(Fields& f) {
    f("CameraDistance", &FramingBody::m_fCameraDistance);
    f("Damping", &FramingBody::m_fDamping);
}

void FramingBody::Follow(Transform& camera, const Transform& target, float deltaTime) {
    // Without this the first frames would glide in from the origin.
    if (!m_bPlaced) m_vTarget = target.Position();
    m_bPlaced = true;
    m_vTarget = SmoothDamp(m_vTarget, target.Position(), m_vVelocity, m_fDamping, deltaTime);
    // Sets the position alone; the rotation stays as it was and decides from which side the target
    // is seen.
    camera.SetPosition(m_vTarget - camera.Forward() * m_fCameraDistance);
}

void VirtualCamera::Describe(Fields& f) {
    f("Follow", &VirtualCamera::m_pFollow);
    f("LookAt", &VirtualCamera::m_pLookAt);
    f("FieldOfView", &VirtualCamera::m_fFieldOfView);
}

void VirtualCamera::OnEnabled() {
    s_pVirtual.push_back(this);
}
void VirtualCamera::OnDisabled() {
    // If this was the live one, the one enabled before it takes over again.
    std::erase(s_pVirtual, this);
}

VirtualCamera* VirtualCamera::Live() {
    return s_pVirtual.empty() ? nullptr : s_pVirtual.back();
}

void VirtualCamera::Place(float deltaTime) {
    CameraBody* body = GetObject().GetComponent<CameraBody>();
    // A body needs something to follow; without that, m_pLookAt is used, and with neither the
    // camera stays put.
    if (body && m_pFollow) {
        body->Follow(GetTransform(), *m_pFollow, deltaTime);
    } else if (m_pLookAt) {
        GetTransform().LookAt(m_pLookAt->Position());
    }
}

CameraPose VirtualCamera::Pose() const {
    return {GetTransform().Position(), GetTransform().Rotation(), m_fFieldOfView};
}

void CameraBrain::Describe(Fields& f) {
    f("BlendTime", &CameraBrain::m_fBlendTime);
}

void CameraBrain::OnEnabled() {
    s_pBrains.push_back(this);
}
void CameraBrain::OnDisabled() {
    std::erase(s_pBrains, this);
}
void CameraBrain::Cut() {
    // Step then finds a change of camera with no earlier one, and starts with the blend finished.
    m_pLive.Clear();
}

void CameraBrain::Step(float deltaTime) {
    Camera* camera = GetObject().GetComponent<Camera>();
    VirtualCamera* live = VirtualCamera::Live();
    if (!camera || !live) return;
    if (live != m_pLive) {
        // Starts from where the real camera is now, even in the middle of a blend, so a new switch
        // doesn't make it jump.
        m_From = {GetTransform().Position(), GetTransform().Rotation(), camera->m_fFieldOfView};
        m_fBlend = m_pLive ? 0 : 1;
        m_pLive = live;
    }
    // Has to come before Pose is read, or the blend would aim at last frame's place.
    live->Place(deltaTime);
    m_fBlend = m_fBlendTime > 0 ? std::min(1.0f, m_fBlend + deltaTime / m_fBlendTime) : 1;
    // Slow at both ends: a quarter of the time gives 0.16 of the way, half gives 0.5.
    const float t = m_fBlend * m_fBlend * (3 - 2 * m_fBlend);
    const CameraPose to = live->Pose();
    GetTransform().SetPose(Lerp(m_From.m_vPosition, to.m_vPosition, t), Slerp(m_From.m_qRotation, to.m_qRotation, t));
    camera->m_fFieldOfView = Lerp(m_From.m_fFieldOfView, to.m_fFieldOfView, t);
}

void StepCameraBrains() {
    if (Time::Scale() == 0) return;
    // Goes through a copy, since enabling or disabling a brain meanwhile changes the list.
    const std::vector<CameraBrain*> brains = s_pBrains;
    for (CameraBrain* brain : brains) brain->Step(Time::Delta());
}

}  // namespace brakken
