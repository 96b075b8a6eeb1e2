// The player's view as everybody knows it: where it is, what it looks along, that it shakes. Whom it follows and how,
// is for the match to say: game/world/rounds/PlayerCamera.h.
#pragma once

#include "engine/render/VirtualCamera.h"
#include "game/base/core/Clock.h"
#include "game/base/core/Singleton.h"

namespace brakken {

class CameraManager : public SingletonComponent<CameraManager> {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;

    void SetCameraX(float x);  // yaw, kept across scenes
    void SetCameraY(float y);  // pitch

    // The camera's pose, read once a frame.
    const Vec3& PosCache();
    const Vec3& ForwardCache();

    Vec3 Ahead() const;  // where the player wants to look

    Ref<Camera> m_pMainCamera;
    Ref<Transform> m_pFollowTrans;  // what all virtual cameras follow; parented to the player
    Ref<VirtualCamera> m_pNormalCMV, m_pAimCMV, m_pVehicleCMV;
    Ref<CameraBrain> m_pCameraBrain;

    Clock m_pShakeClock;  // a new shake restarts it and sets both forces
    float m_fShakeRotForce = 0;
    float m_fShakeZForce = 0;

    float m_fX = 0, m_fY = 0;
    static inline Vec2 m_vCanvasSizeDelta{1280, 720};  // of the HUD, for marks over the world

protected:
    float m_fYMinLimit = 0, m_fYMaxLimit = 90;
    Ref<OrbitBody> m_pOrbitBody;
    Ref<ThirdPersonBody> m_pThirdPersonBody;
    Ref<FramingBody> m_pFramingBody;

private:
    Ref<VirtualCamera> CopyOf(const Ref<VirtualCamera>& original);

    Vec3 m_vPosCache{0}, m_vForwardCache{0, 0, 1};
    int m_iPosFrameCount = -1, m_iForwardFrameCount = -1;
};

// A short turn of the player's view, either way, and a push.
void JoltView(float degrees, float push);

// Hangs its object before the camera.
class AttachToCamera : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

private:
    Ref<Camera> m_pCamera;
    Vec3 m_vLocalPosition{0}, m_vLocalRotation{0}, m_vLocalScale{1};
};

}  // namespace brakken
