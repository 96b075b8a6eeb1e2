// A body that falls by its own weight, and gets up again unless it is dead.
//
// While it is active and pinned, the figure moves as animated. A hard blow, or a pin weight of 0, makes it lose its
// balance: physics takes the bones. When it lies still, the figure is moved to where it lies, blends into getting up,
// and has regained its balance at the end of that.
#pragma once

#include "engine/animation/Pose.h"
#include "engine/physics/Physics.h"

#include <functional>
#include <span>
#include <vector>

namespace brakken {

enum class ERagdollMode : uint8_t { Active, Kinematic, Disabled };  // only an active one falls

class Ragdoll : public PoseSolver {
public:
    static void Describe(Fields& f);

    // A part of the body that can be hit; the first is the hips.
    class Muscle {
    public:
        Transform* Bone() const { return m_pBone; }
        // Pushes for one physics step; a point of zero is the middle. A blow of 10 throws down who stands firmly.
        void Hit(float unpin, const Vec3& force, const Vec3& point);

    private:
        friend class Ragdoll;
        Ragdoll* m_pOwner = nullptr;
        Transform* m_pBone = nullptr;
        size_t m_iLimb = 0;
    };
    std::span<Muscle> Muscles();
    Muscle* FindMuscle(const Transform* bone);

    ERagdollMode Mode() const { return m_eMode; }
    void SetMode(ERagdollMode mode);
    void SetDead(bool dead) { m_bDead = dead; }  // the dead fall at once and stay
    bool IsFallen() const { return m_eState == EState::Fallen; }
    bool IsSwitching() const { return m_eState == EState::Rising; }
    float m_fPin = 1;
    int m_iIterations = 1;
    LayerMask m_Ground = kAllLayers;

    std::function<void()> m_pOnLoseBalance, m_pOnRegainBalance;
    int m_iGetUpProne = 0, m_iGetUpSupine = 0;  // states of the first layer, by NameHash

    void Solve(Animator& animator, Pose& pose) override;
    int Order() const override { return 10; }
    bool HoldsPose() const override;  // of a corpse that has settled
    void OnDisabled() override;
    void OnDestroy() override;

private:
    enum class EState { Standing, Fallen, Rising };
    struct Limb {
        size_t m_iBone;
        Ref<Body> m_pBody;
    };
    void Build(Animator& animator, float size);
    void Fall(Animator& animator, const Pose& pose);
    void TakePose(const Transform& model, Pose& pose) const;
    bool LiesStill() const;
    bool HasSettled() const;
    void Rise(Animator& animator, Pose& pose);
    void Push(size_t limb, const Vec3& force, const Vec3& point);

    std::vector<Muscle> m_pMuscles;
    std::vector<Limb> m_pLimbs;
    Ref<Object> m_pBodies;
    Pose m_LastPose;  // of the fall
    ERagdollMode m_eMode = ERagdollMode::Disabled;
    EState m_eState = EState::Standing;
    bool m_bDead = false;
    float m_fUnpinned = 0;
    float m_fTime = 0;  // since the present state began
    int m_iGetUp = 0;
    struct Blow {
        size_t m_iLimb;
        Vec3 m_vForce, m_vPoint;
    };
    std::vector<Blow> m_pBlows;  // that came before the bodies
};

}  // namespace brakken
