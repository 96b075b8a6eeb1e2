// Cameras that only say where they would stand. The brain on the real camera takes the pose of the one that was
// switched on last, and glides from one to the next.
#pragma once

#include "engine/render/Camera.h"

namespace brakken {

struct CameraPose {
    Vec3 m_vPosition{0};
    Quat m_qRotation = kNoRotation;
    float m_fFieldOfView = 50;
};

// One of these beside a virtual camera moves it; without one it stays where it is put.
class CameraBody : public Component {
public:
    virtual void Follow(Transform& camera, const Transform& target, float deltaTime) = 0;
};

// Circles the target: the axis turns it, the offset gives height and distance.
class OrbitBody : public CameraBody {
public:
    static void Describe(Fields& f);
    void Follow(Transform& camera, const Transform& target, float deltaTime) override;
    float m_fHorizontalAxis = 0;  // degrees
    Vec3 m_vFollowOffset{0, 4, -6};

private:
    float PitchOverGround(const Vec3& target, const Vec3& offset) const;
    float m_fLift = 0;  // degrees that it looks down more steeply than usual
};

// Over the shoulder of a target that turns with the view.
class ThirdPersonBody : public CameraBody {
public:
    static void Describe(Fields& f);
    void Follow(Transform& camera, const Transform& target, float deltaTime) override;
    float FreeShare(const Vec3& pivot, const Vec3& behind) const;  // of that way, until walls or ground are met
    float (*m_pHeightAt)(float x, float z) = nullptr;              // of the land and of the hills around it
    float m_fCameraDistance = 4.4f;
    float m_fLowest = -1000;           // the water: from below one sees only waves
    float m_fPullBack = 0;             // further away for a time
    Vec3 m_vShoulder{0.95f, 1.2f, 0};  // beside and above the target
    Vec3 m_vLookAt{0.2f, 0.05f, 6};    // what stands in the middle of the picture
    float m_fDamping = 0.08f;          // seconds by which it lags behind the target's walk
    LayerMask m_BlockedBy;             // walls and ground that push it closer
    float m_fClearance = 0.25f;        // to these

private:
    Vec3 Behind(const Quat& turn, float side) const;
    float ClearSide(const Quat& turn) const;
    float ShareAboveHills(const Vec3& pivot, const Vec3& behind) const;
    Vec3 m_vPivot{0}, m_vVelocity{0};
    float m_fFree = -1;  // part of the way to the camera that is clear
    float m_fSide = 1;   // part of the way from behind him to the shoulder
    bool m_bPlaced = false;
};

// Keeps its rotation and the target in the middle of the picture.
class FramingBody : public CameraBody {
public:
    static void Describe(Fields& f);
    void Follow(Transform& camera, const Transform& target, float deltaTime) override;
    float m_fCameraDistance = 10;
    float m_fDamping = 0.15f;

private:
    Vec3 m_vTarget{0}, m_vVelocity{0};
    bool m_bPlaced = false;
};

class VirtualCamera : public Component {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void OnDisabled() override;

    Ref<Transform> m_pFollow;
    Ref<Transform> m_pLookAt;  // turned to when there is no body that turns the camera
    float m_fFieldOfView = 50;

    void Place(float deltaTime);
    CameraPose Pose() const;
    static VirtualCamera* Live();
};

// On the real camera. While game time stands still it writes nothing, so that a placed camera stays.
class CameraBrain : public Component {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void OnDisabled() override;

    float m_fBlendTime = 0.6f;
    Ref<VirtualCamera> m_pLive;

    void Cut();  // go to the live camera at once in the next frame
    void Step(float deltaTime);

private:
    CameraPose m_From;
    float m_fBlend = 1;  // 0 to 1
};

void StepCameraBrains();

}  // namespace brakken
