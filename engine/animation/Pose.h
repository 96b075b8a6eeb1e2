// A figure's pose in the making, and what changes it after the clips: reaching hands, aiming, feet on slopes, ragdolls.
#pragma once

#include "engine/animation/Rig.h"
#include "engine/scene/Component.h"

#include <array>
#include <span>

namespace brakken {

class Animator;

struct Pose {
    std::array<Quat, kMaxBones> m_pTurns;  // against the parent
    Vec3 m_vShift{0};                      // of bone 0 from its place at rest
    float m_fGround = 0;                   // 1: the lowest part of the body is put on the ground

    // Where that puts the bones in the model's space. Call Place after changing turns, with the first bone changed.
    std::array<Vec3, kMaxBones> m_pPlaces;
    std::array<Quat, kMaxBones> m_pModelTurns;
    void Place(size_t firstChanged = 0);

    const Rig* m_pRig = nullptr;
    std::span<const Vec3> m_pRest;  // of this figure, from the parent

    // Turns a bone in the model's space.
    void SetModelTurn(size_t bone, const Quat& turn);
};

// Bends the two bones above `end` so that `end` comes as near to `goal` (model's space) as it can. The joint keeps its
// side.
void ReachFor(Pose& pose, size_t end, const Vec3& goal);

// Changes each pose of the nearest animator above it, or else of its character's, while it is in effect. Lower orders
// come first.
class PoseSolver : public Component {
public:
    static void Describe(Fields& f);
    virtual void Solve(Animator& animator, Pose& pose) = 0;
    virtual int Order() const { return 0; }
    virtual bool HoldsPose() const { return false; }  // all bones stay as they are
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFirstFrame() override;

    float m_fWeight = 1;

protected:
    Animator* FindAnimator();
    Ref<Animator> m_pAnimator;
};

}  // namespace brakken
