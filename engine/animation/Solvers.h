// Reaching, aiming and swaying on top of the clips. A solver that is disabled costs nothing.
#pragma once

#include "engine/animation/Pose.h"
#include "engine/math/Curve.h"
#include "engine/physics/Physics.h"

#include <array>

namespace brakken {

// Turns the trunk until the aimed thing points at the target: a held weapon, or the head.
class AimSolver : public PoseSolver {
public:
    static void Describe(Fields& f);
    void Solve(Animator& animator, Pose& pose) override;

    Ref<Transform> m_pAimed;
    Vec3 m_vTarget{0};       // in the world
    float m_fClamp = 0.65f;  // 0: turns as far as needed, 1: not at all
    int m_iIterations = 1;   // none: it rests
};

// Puts hands where they belong: on the shaft, the oar, the gun.
class BodySolver : public PoseSolver {
public:
    static void Describe(Fields& f);
    void Solve(Animator& animator, Pose& pose) override;
    int Order() const override { return 1; }

    struct Hand {
        Ref<Transform> m_pTarget;
        float m_fWeight = 0;
        float m_fPull = 0;  // how much the trunk follows a hand that cannot reach
    };
    Hand m_Left, m_Right;
    int m_iIterations = 1;
    float m_fKick = 0;  // metres that both hands are pushed back, by a Recoil
};

// Puts the feet on slopes and steps, and turns them with the ground.
class FootGrounder : public PoseSolver {
public:
    static void Describe(Fields& f);
    void Solve(Animator& animator, Pose& pose) override;
    int Order() const override { return 2; }

    enum class EQuality : uint8_t { Fastest, Simple };  // the fastest leaves the feet level
    EQuality m_eQuality = EQuality::Fastest;
    LayerMask m_Ground = kAllLayers;
};

// The kick of a gun or crossbow: runs by the clock, also when nobody sees it.
class Recoil : public Component {
public:
    static void Describe(Fields& f);
    void Update() override;

    void Bind(BodySolver* solver) { m_pSolver = solver; }  // of whoever picks it up; none when it is thrown away
    void Fire(float magnitude, float factor);              // the factor stretches its time: below 1 it is ready sooner
    bool IsFinished() const;

    Curve m_Weight;  // over seconds; its last key ends the kick
    float m_fDistance = 0.06f;

private:
    Ref<BodySolver> m_pSolver;
    double m_fStart = -1e9;
    float m_fMagnitude = 0;
    float m_fFactor = 1;
};

// A cape, a tail: follows the body's movement late, and hangs down again.
class SpringBone : public PoseSolver {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void Solve(Animator& animator, Pose& pose) override;
    int Order() const override { return 3; }

    std::string m_sBone = "Cloak";
    float m_fStiffness = 140;
    float m_fDamping = 7;
    float m_fLength = 0.6f;

private:
    Vec3 m_vEnd{0}, m_vVelocity{0};  // of the bone's loose end, in the world
    bool m_bFresh = true;
};

}  // namespace brakken
