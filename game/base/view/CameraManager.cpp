/*
 * Holds the state of the player's view: the virtual cameras, yaw and pitch, and the force of a
 * shake. OnCreate swaps the scene's cameras for its own copies and looks up their bodies, and
 * OnFirstFrame then fetches the angles that GameManager kept from the last scene. JoltView only
 * leaves a clock and two forces in the instance and moves nothing itself. AttachToCamera works
 * apart from this and hangs its object on a camera.
 */
#include "game/base/view/CameraManager.h"

#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void CameraManager::Describe(Fields& f) {
    f("FollowTrans", &CameraManager::m_pFollowTrans);
    f("YMinLimit", &CameraManager::m_fYMinLimit);
    f("YMaxLimit", &CameraManager::m_fYMaxLimit);
    f("NormalCMV", &CameraManager::m_pNormalCMV);
    f("AimCMV", &CameraManager::m_pAimCMV);
    f("VehicleCMV", &CameraManager::m_pVehicleCMV);
}

// The original's whole object is removed, so callers must overwrite their reference with the
// result. Null stays null.
Ref<VirtualCamera> CameraManager::CopyOf(const Ref<VirtualCamera>& original) {
    if (!original) return nullptr;
    Object* copy = World::Copy(original->GetObject(), GetTransform().Position(), GetTransform().Rotation());
    World::Remove(&original->GetObject());
    return copy->GetComponent<VirtualCamera>();
}

void CameraManager::OnCreate() {
    SingletonComponent::OnCreate();
    // Any other instance has to leave here, or it would copy and remove cameras as well.
    if (!IsInstance()) return;
    m_pNormalCMV = CopyOf(m_pNormalCMV);
    m_pAimCMV = CopyOf(m_pAimCMV);
    m_pVehicleCMV = CopyOf(m_pVehicleCMV);
    // Must follow the copying: the bodies of the original go with its object.
    if (m_pNormalCMV) {
        const Object& normal = m_pNormalCMV->GetObject();
        m_pOrbitBody = normal.GetComponent<OrbitBody>();
        m_pThirdPersonBody = normal.GetComponent<ThirdPersonBody>();
        m_pFramingBody = normal.GetComponent<FramingBody>();
    }
    m_pMainCamera = GetObject().GetComponent<Camera>();
}

void CameraManager::OnFirstFrame() {
    m_pCameraBrain = GetObject().GetComponent<CameraBrain>();
    m_fX = GameManager::Instance->m_fCameraX;
    m_fY = GameManager::Instance->m_fCameraY;
}

// Written twice: m_fX serves this scene, GameManager's value is what OnFirstFrame reads in the
// next.
void CameraManager::SetCameraX(float x) {
    m_fX = GameManager::Instance->m_fCameraX = x;
}
void CameraManager::SetCameraY(float y) {
    m_fY = GameManager::Instance->m_fCameraY = y;
}

const Vec3& CameraManager::PosCache() {
    // Later calls in the same frame get the first answer, even if the camera has moved since.
    if (m_iPosFrameCount != FrameTime::m_iTimeframeCount) {
        m_iPosFrameCount = FrameTime::m_iTimeframeCount;
        m_vPosCache = GetTransform().Position();
    }
    return m_vPosCache;
}

const Vec3& CameraManager::ForwardCache() {
    // Has a frame number of its own, since a call of PosCache doesn't refresh the direction.
    if (m_iForwardFrameCount != FrameTime::m_iTimeframeCount) {
        m_iForwardFrameCount = FrameTime::m_iTimeframeCount;
        m_vForwardCache = GetTransform().Forward();
    }
    return m_vForwardCache;
}

// Pitch is left out, so looking up or down doesn't change the result.
Vec3 CameraManager::Ahead() const {
    return AngleAxis(m_fX, StaticInfo::m_vUp) * Vec3(0, 0, 1);
}

void JoltView(float degrees, float push) {
    constexpr float kSeconds = 0.09f;
    CameraManager* camera = CameraManager::Instance();
    if (!camera) return;
    camera->m_pShakeClock.Restart(kSeconds);
    camera->m_fShakeRotForce = Random::Range(0, 2) == 0 ? degrees : -degrees;
    camera->m_fShakeZForce = push;
}

void AttachToCamera::Describe(Fields& f) {
    f("Camera", &AttachToCamera::m_pCamera);
    f("LocalPosition", &AttachToCamera::m_vLocalPosition);
    f("LocalRotation", &AttachToCamera::m_vLocalRotation);
    f("LocalScale", &AttachToCamera::m_vLocalScale);
}

void AttachToCamera::OnFirstFrame() {
    if (!m_pCamera) m_pCamera = Camera::Main();
    if (!m_pCamera) return;
    // The parent comes first, as pose and scale are meant relative to the camera.
    GetTransform().SetParent(&m_pCamera->GetTransform());
    GetTransform().SetLocalPose(m_vLocalPosition, FromEuler(m_vLocalRotation));
    GetTransform().SetLocalScale(m_vLocalScale);
}

}  // namespace brakken
