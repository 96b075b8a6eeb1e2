/*
 * Turns the player's drags on the touch pad into the view of the match. OnCreate puts copies in
 * place of the virtual cameras and finds out which body the normal one has, and LateUpdate follows
 * the player in the way that body needs. With a third-person body it turns the follow point by the
 * angles kept here, which start from GameManager's. AttachToCamera is separate and hangs an object
 * on a camera.
 */
#include "game/core/CameraManager.h"

#include "engine/ui/TouchPad.h"
#include "game/characters/Role.h"
#include "game/combat/AnimalDrivable.h"
#include "game/core/Settings.h"
#include "game/data/StaticInfo.h"
#include "game/items/Item.h"
#include "game/match/Match.h"
#include "game/ui/InGamePanel.h"

#include <algorithm>

namespace brakken {

void CameraManager::Describe(Fields& f) {
    f("FollowTrans", &CameraManager::m_pFollowTrans);
    f("YMinLimit", &CameraManager::m_fYMinLimit);
    f("YMaxLimit", &CameraManager::m_fYMaxLimit);
    f("NormalCMV", &CameraManager::m_pNormalCMV);
    f("AimCMV", &CameraManager::m_pAimCMV);
    f("VehicleCMV", &CameraManager::m_pVehicleCMV);
}

// Copies the camera to this object's pose and removes the original, so the caller must put the
// result in place of its old reference. Null stays null.
Ref<VirtualCamera> CameraManager::CopyOf(const Ref<VirtualCamera>& original) {
    if (!original) return nullptr;
    Object* copy = World::Copy(original->GetObject(), GetTransform().Position(), GetTransform().Rotation());
    World::Remove(&original->GetObject());
    return copy->GetComponent<VirtualCamera>();
}

void CameraManager::OnCreate() {
    SingletonComponent::OnCreate();
    // Whoever isn't the singleton's instance leaves here, before any camera is copied or removed.
    if (!IsInstance()) return;
    m_pNormalCMV = CopyOf(m_pNormalCMV);
    m_pAimCMV = CopyOf(m_pAimCMV);
    m_pVehicleCMV = CopyOf(m_pVehicleCMV);
    // The bodies are looked up only after the copying, since those of the original go away with
    // it.
    if (m_pNormalCMV) {
        const Object& normal = m_pNormalCMV->GetObject();
        m_pOrbitBody = normal.GetComponent<OrbitBody>();
        m_pThirdPersonBody = normal.GetComponent<ThirdPersonBody>();
        m_pFramingBody = normal.GetComponent<FramingBody>();
    }
    m_pMainCamera = GetObject().GetComponent<Camera>();
}

void CameraManager::OnFirstFrame() {
    if (const InGamePanel* hud = InGamePanel::Instance()) m_vCanvasSizeDelta = hud->CanvasSize();
    m_pCameraBrain = GetObject().GetComponent<CameraBrain>();
    m_fX = GameManager::Instance->m_fCameraX;
    m_fY = GameManager::Instance->m_fCameraY;
    // On the large map everybody shows the full model.
    if (GameManager::Instance->m_iSceneNumberName == 3) StaticInfo::FarLODSqrDistance = 3.4028235e38f;
}

void CameraManager::SetCameraX(float x) {
    // Writes both values, while LateUpdate turns only m_fX, so a drag on the pad doesn't reach
    // GameManager's.
    m_fX = GameManager::Instance->m_fCameraX = x;
}
void CameraManager::SetCameraY(float y) {
    m_fY = GameManager::Instance->m_fCameraY = y;
}

const Vec3& CameraManager::PosCache() {
    // Whoever asks within one counted frame gets the position of the first call, even if the
    // camera has moved since.
    if (m_iPosFrameCount != GameManager::m_iTimeframeCount) {
        m_iPosFrameCount = GameManager::m_iTimeframeCount;
        m_vPosCache = GetTransform().Position();
    }
    return m_vPosCache;
}

const Vec3& CameraManager::ForwardCache() {
    if (m_iForwardFrameCount != GameManager::m_iTimeframeCount) {
        m_iForwardFrameCount = GameManager::m_iTimeframeCount;
        m_vForwardCache = GetTransform().Forward();
    }
    return m_vForwardCache;
}

// Takes off at most one turn before the limits apply: between -30 and 60, 370 becomes 10, but 90
// is cut to 60.
float CameraManager::LimitAngle(float angle, float min, float max) {
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return std::clamp(angle, min, max);
}

void CameraManager::LateUpdate() {
    TouchPad* pad = TouchPad::Instance();
    const float horizontal = pad ? pad->HorizontalValue() : 0;
    const float vertical = pad ? pad->VerticalValue() : 0;
    const float sensitivity = GameSettings::m_fSensitivity;
    const Role* player = Match::Instance() ? Match::Instance()->m_pPlayer.Get() : nullptr;
    if (!player || !m_pFollowTrans) return;

    // The other bodies don't use the kept angles: the follow point goes to the head, and the pad
    // moves at most the orbit.
    if (!m_pThirdPersonBody) {
        m_pFollowTrans->SetPosition(player->OffsetHeadPos());
        if (m_pFramingBody) {
            m_pNormalCMV->GetTransform().SetEuler({70, 0, 0});
        } else if (m_pOrbitBody) {
            m_pOrbitBody->m_fHorizontalAxis += horizontal * sensitivity;
            float& height = m_pOrbitBody->m_vFollowOffset.y;
            height = std::clamp(height - vertical * sensitivity, 2.0f, 8.0f);
        }
        return;
    }

    float zoom = 1;  // looking through a narrow lens turns slowly
    if (player->m_bAim) {
        const Item* item = player->m_pAcitveItem.Get();
        // Aiming through a field of view of 50 turns at half speed, one of 20 at a fifth; with no
        // item in hand it is half.
        zoom = (item ? item->m_pInitialData->m_fFieldOfView / 50 : 1) * 0.5f;
    }
    m_fX += zoom * horizontal * sensitivity;
    m_fY = LimitAngle(m_fY - zoom * vertical * sensitivity, m_fYMinLimit, m_fYMaxLimit);

    float roll = 0, kick = 0;
    if (!m_pShakeClock.IsOver()) {
        const float progress = m_pShakeClock.Progress();
        // The roll grows to its full force at half time and fades to 0 at the end, so at a quarter
        // and at three quarters it is half. The kick sets in at half time, at full force.
        roll = m_fShakeRotForce * (progress < 0.5f ? Clamp01(2 * progress) : 1 - Clamp01(2 * (progress - 0.5f)));
        kick = progress < 0.5f ? 0 : m_fShakeZForce;
    }

    // Divided by the player's scale because it is set as a local height: an offset of 1.8 at scale
    // 1.2 gives 1.5, which the scale brings back to 1.8.
    float height = player->m_fFocusOffset / player->GetTransform().LocalScale().y;
    // A rider sits higher by the mount's height, and crouching doesn't count for him.
    if (const auto* mount = dynamic_cast<const AnimalDrivable*>(player->m_pDrivable.Get())) {
        height += mount->RiderHeight();
    } else if (player->m_bIsCrouch) {
        height *= 0.65f;
    }
    m_pFollowTrans->SetLocalPosition({0, height, kick});
    m_pFollowTrans->SetRotation(FromEuler({m_fY, m_fX, roll}));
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
    GetTransform().SetParent(&m_pCamera->GetTransform());
    // Set after the parent, since these values are relative to the camera.
    GetTransform().SetLocalPose(m_vLocalPosition, FromEuler(m_vLocalRotation));
    GetTransform().SetLocalScale(m_vLocalScale);
}

}  // namespace brakken
