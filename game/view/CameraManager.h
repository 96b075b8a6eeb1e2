// The player's view: it follows, turns with the pad, aims and shakes.
#pragma once

#include "engine/render/VirtualCamera.h"
#include "game/core/Clock.h"
#include "game/core/Singleton.h"
#include "game/view/DuelView.h"

#include <optional>

namespace brakken {

class Character;
class Role;

class CameraManager : public SingletonComponent<CameraManager> {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;
    void LateUpdate() override;

    void SetCameraX(float x);  // yaw, kept across scenes
    void SetCameraY(float y);  // pitch

    // The camera's pose, read once a frame.
    const Vec3& PosCache();
    const Vec3& ForwardCache();

    bool ShowsVictor() const { return m_fVictory > 0; }  // from the front; he doesn't turn with it then
    Vec3 Ahead() const;                                  // where the player wants to look

    static float LimitAngle(float angle, float min, float max);

    Ref<Camera> m_pMainCamera;
    Ref<Transform> m_pFollowTrans;  // what all virtual cameras follow; parented to the player
    Ref<VirtualCamera> m_pNormalCMV, m_pAimCMV, m_pVehicleCMV;
    Ref<CameraBrain> m_pCameraBrain;

    Clock m_pShakeClock;  // a new shake restarts it and sets both forces
    float m_fShakeRotForce = 0;
    float m_fShakeZForce = 0;

    float m_fX = 0, m_fY = 0;
    static inline Vec2 m_vCanvasSizeDelta{1280, 720};  // of the HUD, for marks over the world

private:
    Ref<VirtualCamera> CopyOf(const Ref<VirtualCamera>& original);
    void LookAround(const Role& player, float horizontal, float vertical);
    void TurnWithVehicle(const Role& player);
    void FollowLiving(const Role& player);
    bool ShowVictor();
    void FaceVictor(const Character* victor, float roll);
    float ClearestSide(const Character& victor) const;
    void FollowFallen(const Transform* hip);
    void LookOn();
    Character* FindFighter() const;
    float Pitch() const;

    float m_fYMinLimit = 0, m_fYMaxLimit = 90;
    Ref<OrbitBody> m_pOrbitBody;
    Ref<ThirdPersonBody> m_pThirdPersonBody;
    Ref<FramingBody> m_pFramingBody;
    Vec3 m_vPosCache{0}, m_vForwardCache{0, 0, 1};
    int m_iPosFrameCount = -1, m_iForwardFrameCount = -1;
    float m_fFall = 0;                   // how far the view has turned down to the fallen player, 0 to 1
    std::optional<float> m_fVehicleYaw;  // of what he drives
    DuelView m_Duel;                     // hand to hand
    float m_fVictory = 0;                // 1 when it has come round to him,
    float m_fVictorySide = 0;            // by so many degrees
    Ref<Character> m_pVictor;            // who is shown in place of a fallen player
    Vec3 m_vFallenPos{0};                // where he lies
    Vec3 m_vStandingPos{0};              // what was followed when he fell
    float m_fLooksOn = 0;                // 1 when it has left him for those who fight on,
    Ref<Character> m_pFighter;           // for this one
    Vec3 m_vFighterPos{0};
};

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
