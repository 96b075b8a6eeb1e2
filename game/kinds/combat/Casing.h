// What a gun leaves behind: shells that fly aside and clink, and the kick of its body.
#pragma once

#include "engine/sound/AudioClip.h"
#include "game/base/core/Clock.h"
#include "game/base/core/Unit.h"

#include <memory>
#include <vector>

namespace brakken {

class AudioSource;
class Body;

class Casing : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void Update() override;
    void Play();  // once it is placed

private:
    // Pushes along its own axes, and turns about them.
    float minimumXForce = 60, maximumXForce = 90;
    float minimumYForce = 40, maximumYForce = 80;
    float minimumZForce = -12, maximumZForce = 12;
    float minimumRotation = -360, maximumRotation = 360;
    float speed = 2500;  // degrees a second
    std::vector<std::shared_ptr<const AudioClip>> casingSounds;
    Ref<AudioSource> audioSource;
    Ref<Body> m_pRigidbody;
    int m_iLastClipIndex = -1;
    Clock m_pSoundClock;
};

// Kicks a model's place and turn at each shot, and lets them settle again.
class New_Weapon_Recoil_Script : public Component {
public:
    static void Describe(Fields& f);
    void PhysicsUpdate() override;
    void Fire();

    bool aim = false;

private:
    Ref<Transform> RecoilPositionTranform, RecoilRotationTranform;
    float m_fPosDampTime = 20, m_fRotDampTime = 20;  // how fast it follows,
    float m_fRotRecoil = 10, m_fPosRecoil = 10;      // and how fast it comes back
    // Degrees and metres; of the first only x is fixed, of the second only z.
    Vec3 m_fRecoilRotation{-3, 1, 1}, m_fRecoilKickBack{0.01f, 0.01f, -0.08f};
    Vec3 m_fRecoilRotationScope{-1.5f, 0.5f, 0.5f}, m_pRecoilKickBackScope{0.005f, 0.005f, -0.04f};  // while aiming
    Vec3 m_fRotCurrentRecoil{0}, m_fPosCurrentRecoil{0}, m_fRotCurrentRecoilCache{0};
};

// Fires such a spring while the first mouse button is held, to see how it feels.
class WepaonRecoilTest : public Component {
public:
    static void Describe(Fields& f);
    void Update() override;

private:
    Ref<New_Weapon_Recoil_Script> m_pNew_Weapon_Recoil_Script;
    Clock m_pTestClock{0.125f};
};

}  // namespace brakken
