/*
 * Works out where a pose's bones are, bends limbs towards goals, and signs solvers up with their
 * animator. Turns are held both against the parent and in the model's space: SetModelTurn sets
 * both for one bone, and Place then carries the change to the bones after it. ReachFor needs
 * places that are up to date when it starts.
 */
#include "engine/animation/Pose.h"

#include "engine/animation/Animator.h"
#include "engine/math/Four.h"
#include "engine/scene/Object.h"

#include <algorithm>
#include <cmath>

namespace brakken {

// Parents must stand before their children in the rig, since a bone is worked out from its
// parent's finished place and turn.
void Pose::Place(size_t firstChanged) {
    const auto& bones = m_pRig->m_pBones;
    for (size_t i = firstChanged; i < bones.size(); ++i) {
        if (bones[i].m_iParent < 0) {
            m_pPlaces[i] = m_pRest[i] + m_vShift;
            m_pModelTurns[i] = m_pTurns[i];
            continue;
        }
        const auto parent = static_cast<size_t>(bones[i].m_iParent);
        const Four turn = Load(m_pModelTurns[parent]);
        Store(m_pPlaces[i], Load(m_pPlaces[parent]) + TurnedPoint(turn, Load(m_pRest[i])));
        Store(m_pModelTurns[i], Turned(turn, Load(m_pTurns[i])));
    }
}

void Pose::SetModelTurn(size_t bone, const Quat& turn) {
    const int parent = m_pRig->m_pBones[bone].m_iParent;
    m_pTurns[bone] = parent < 0 ? turn : glm::conjugate(m_pModelTurns[static_cast<size_t>(parent)]) * turn;
    m_pModelTurns[bone] = turn;
}

void ReachFor(Pose& pose, size_t end, const Vec3& goal) {
    const auto joint = static_cast<size_t>(pose.m_pRig->m_pBones[end].m_iParent);
    const auto root = static_cast<size_t>(pose.m_pRig->m_pBones[joint].m_iParent);
    const Vec3 from = pose.m_pPlaces[root], elbow = pose.m_pPlaces[joint], hand = pose.m_pPlaces[end];
    const float upper = glm::length(elbow - from), lower = glm::length(hand - elbow);
    // Stops just short of a straight or fully folded limb; a goal out of reach is only pointed at.
    const float reach = std::clamp(glm::length(goal - from), std::abs(upper - lower) + 1e-3f, upper + lower - 1e-3f);

    // Bend the joint until the distance is right, then swing the whole limb.
    const Vec3 a = Normalized(from - elbow), b = Normalized(hand - elbow);
    // The law of cosines gives the angle at the joint: bones of 0.3 and 0.4 with a goal 0.5 away
    // need 90 degrees.
    const float needed =
        std::acos(std::clamp((upper * upper + lower * lower - reach * reach) / (2 * upper * lower), -1.0f, 1.0f));
    Vec3 hinge = Normalized(glm::cross(a, b));
    // A straight limb lies in no single plane, so an axis of the joint itself serves as the hinge.
    if (hinge == Vec3(0)) hinge = pose.m_pModelTurns[joint] * Vec3(-1, 0, 0);
    const float present = Angle(a, b) * kDegToRad;
    const Quat bend = glm::angleAxis(needed - present, hinge);
    const Vec3 bentHand = elbow + bend * (hand - elbow);
    const Quat swing = FromToRotation(bentHand - from, goal - from);
    const Quat keep = pose.m_pModelTurns[end];
    // The root comes first, because SetModelTurn derives the joint's turn from the root's new one.
    // The end then gets back its old turn in the model, so a hand does not tilt with the arm.
    pose.SetModelTurn(root, swing * pose.m_pModelTurns[root]);
    pose.SetModelTurn(joint, swing * bend * pose.m_pModelTurns[joint]);
    pose.m_pTurns[end] = glm::conjugate(pose.m_pModelTurns[joint]) * keep;
    pose.Place(root);
}

void PoseSolver::Describe(Fields& f) {
    f("Weight", &PoseSolver::m_fWeight);
}

Animator* PoseSolver::FindAnimator() {
    if (!m_pAnimator) m_pAnimator = GetObject().GetInParents<Animator>();
    if (!m_pAnimator) m_pAnimator = GetTransform().TopParent().GetObject().GetInChildren<Animator>();
    return m_pAnimator.Get();
}

void PoseSolver::OnEnabled() {
    if (Animator* animator = FindAnimator()) animator->AddSolver(this);
}

// The animator may have been added after this.
void PoseSolver::OnFirstFrame() {
    // Named with its class, so that an override of OnEnabled does not run a second time.
    PoseSolver::OnEnabled();
}

void PoseSolver::OnDisabled() {
    if (Animator* animator = m_pAnimator.Get()) animator->RemoveSolver(this);
}

}  // namespace brakken
