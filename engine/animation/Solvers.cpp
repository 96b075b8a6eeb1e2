/*
 * Adjusts a pose on top of the clips: the trunk turns toward an aim, hands go to their targets,
 * feet meet the ground and a hanging bone lags behind. The pose is kept in the model's space, so
 * world targets and ray hits are converted before they are used. Where a later step reads places
 * again, Place has to follow a changed turn or shift first. Recoil has no Solve of its own: its
 * Update writes the kick that BodySolver then applies to both hands.
 */
#include "engine/animation/Solvers.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

#include <algorithm>

namespace brakken {

namespace {

struct Carried {
    int m_iBone = -1;
    Vec3 m_vPlace{0};  // against the bone
    Quat m_vTurn = kNoRotation;
};

// Where a thing hangs on the figure: its bone and its pose against that bone.
Carried FindCarrier(const Animator& animator, const Transform& thing) {
    Carried result;
    const auto bones = animator.Bones();
    for (const Transform* at = &thing; at; at = at->Parent()) {
        // The search begins with the thing itself, so a thing that is a bone gets that bone and no
        // offset.
        const auto bone = std::ranges::find(bones, at);
        if (bone != bones.end()) {
            result.m_iBone = static_cast<int>(bone - bones.begin());
            return result;
        }
        // Takes the pose from this object's space into its parent's. The test above comes first,
        // so the carrying bone's own local pose stays out of the result.
        result.m_vPlace = at->LocalPosition() + at->LocalRotation() * result.m_vPlace;
        result.m_vTurn = at->LocalRotation() * result.m_vTurn;
    }
    // The root was reached without meeting a bone: a fresh result drops the pose gathered so far
    // and reports bone -1.
    return {};
}

}  // namespace

void AimSolver::Describe(Fields& f) {
    PoseSolver::Describe(f);
    f("Aimed", &AimSolver::m_pAimed);
    f("Clamp", &AimSolver::m_fClamp);
    f("Iterations", &AimSolver::m_iIterations);
}

void AimSolver::Solve(Animator& animator, Pose& pose) {
    const Transform* aimed = m_pAimed.Get();
    if (!aimed || m_fWeight <= 0) return;
    const Carried carried = FindCarrier(animator, *aimed);
    if (carried.m_iBone < 0) return;
    const auto carrier = static_cast<size_t>(carried.m_iBone);
    const Vec3 target = animator.GetTransform().ToLocal(m_vTarget);

    // The bones between the hips and the carrier's limb share the turn; arms keep their pose.
    std::array<size_t, 2> trunk{};
    size_t count = 0;
    for (const std::string_view name : {"Spine", "Chest"}) {
        const int bone = pose.m_pRig->Find(name);
        // A rig with only one of the two bones gives it the whole turn; with neither, the pose
        // stays as it is.
        if (bone >= 0) trunk[count++] = static_cast<size_t>(bone);
    }
    // The limit in degrees for all bones and rounds together: a clamp of 0.65 leaves 180 * 0.35 =
    // 63.
    const float farthest = 180 * (1 - Clamp01(m_fClamp));
    float turned = 0;
    for (int round = 0; round < m_iIterations; ++round) {
        for (size_t i = 0; i < count; ++i) {
            const Vec3 from = pose.m_pPlaces[carrier] + pose.m_pModelTurns[carrier] * carried.m_vPlace;
            const Vec3 points = pose.m_pModelTurns[carrier] * carried.m_vTurn * Vec3(0, 0, 1);
            // Divides by the bones still to come. At full weight, of 40 degrees the spine takes 40
            // / 2 = 20 and the chest then whatever angle is left.
            const float angle = Angle(points, target - from) * m_fWeight / static_cast<float>(count - i);
            const float allowed = std::min(angle, farthest - turned);
            // Ends the whole solve, whether the thing already points at the target or the limit is
            // used up.
            if (allowed < 0.01f) return;
            turned += allowed;
            const Quat turn = RotateTowards(kNoRotation, FromToRotation(points, target - from), allowed);
            pose.SetModelTurn(trunk[i], turn * pose.m_pModelTurns[trunk[i]]);
            // The next bone measures the carrier's place and turn anew, so this one must be placed
            // before that.
            pose.Place(trunk[i]);
        }
        if (m_fWeight < 1) return;  // further rounds would add up to the whole turn
    }
}

void BodySolver::Describe(Fields& f) {
    PoseSolver::Describe(f);
    f("Iterations", &BodySolver::m_iIterations);
}

void BodySolver::Solve(Animator& animator, Pose& pose) {
    const Transform& model = animator.GetTransform();
    const auto reach = [&](std::string_view name, const Hand& hand) {
        const int found = pose.m_pRig->Find(name);
        const Transform* target = hand.m_pTarget.Get();
        // During a kick a hand without a target goes on too, since the kick pushes it from where
        // it is.
        if (found < 0 || ((!target || hand.m_fWeight <= 0) && m_fKick == 0)) return;
        const auto bone = static_cast<size_t>(found);
        const Vec3 grip = pose.m_pModelTurns[bone] * pose.m_pRig->m_vGrip;
        Vec3 goal = pose.m_pPlaces[bone];
        // Taking the grip off the target brings the grip point there instead of the hand bone's
        // origin.
        if (target) goal += (model.ToLocal(target->Position()) - grip - goal) * std::min(hand.m_fWeight, 1.0f);
        // Comes after the blend, so the kick counts in full whatever the hand's weight is.
        goal.z -= m_fKick;
        if (hand.m_fPull > 0) {
            const int spine = pose.m_pRig->Find("Spine");
            const auto arm = static_cast<size_t>(
                pose.m_pRig->m_pBones[static_cast<size_t>(pose.m_pRig->m_pBones[bone].m_iParent)].m_iParent);
            // The arm is the hand's grandparent, and arm + 1 has to be the bone between them: the
            // rig must list that bone right after the arm.
            const float length = glm::length(pose.m_pRest[arm + 1]) + glm::length(pose.m_pRest[bone]);
            const Vec3 way = goal - pose.m_pPlaces[arm];
            const float missing = glm::length(way) - length;
            if (spine >= 0 && missing > 0) {
                const auto base = static_cast<size_t>(spine);
                const Vec3 shoulder = pose.m_pPlaces[arm] - pose.m_pPlaces[base];
                // With an arm of 0.55 m, a goal 0.75 m away and a pull of 0.5, the shoulder is
                // turned toward a point 0.1 m nearer to the goal. The spine only turns, so the
                // shoulder keeps its distance from it.
                const Quat lean = FromToRotation(shoulder, shoulder + Normalized(way) * missing * hand.m_fPull);
                pose.SetModelTurn(base, lean * pose.m_pModelTurns[base]);
                pose.Place(base);
            }
        }
        ReachFor(pose, bone, goal);
    };
    for (int round = 0; round < m_iIterations; ++round) {
        reach("HandL", m_Left);
        reach("HandR", m_Right);
        // The kick is taken off the hand's current place, so another round would push a hand
        // without a target back twice.
        if (m_fKick != 0) return;
    }
}

void FootGrounder::Describe(Fields& f) {
    PoseSolver::Describe(f);
    f("Ground", &FootGrounder::m_Ground);
}

void FootGrounder::Solve(Animator& animator, Pose& pose) {
    constexpr float kReach = 0.45f;  // metres above and below the figure's own height
    const Transform& model = animator.GetTransform();
    struct Foot {
        size_t m_iBone;
        float m_fRise;
        Vec3 m_vNormal;
    };
    std::array<Foot, 2> feet;
    size_t count = 0;
    for (const std::string_view name : {"FootL", "FootR"}) {
        const int bone = pose.m_pRig->Find(name);
        if (bone < 0) return;
        const Vec3 place = pose.m_pPlaces[static_cast<size_t>(bone)];
        const RayHit hit = Physics::Raycast(model.ToWorld({place.x, kReach, place.z}), {0, -1, 0}, 2 * kReach, m_Ground,
                                            ETriggers::Ignore);
        if (!hit) return;  // one foot over an edge: it stays as animated
        // The rise is the ground's height against the model's origin, not against the foot, so a
        // foot that the clip lifts stays lifted above the ground.
        feet[count++] = {static_cast<size_t>(bone), model.ToLocal(hit.m_vPoint).y * m_fWeight,
                         model.DirectionToLocal(hit.m_vNormal)};
    }
    // The hips sink until the lower foot stands; the other leg bends.
    const float sink = std::min({feet[0].m_fRise, feet[1].m_fRise, 0.0f});
    // Rises of 0.1 and -0.2 give a sink of -0.2: the hips drop by 0.2, then the first foot goes up
    // by 0.3 and the second by 0. With both rises positive the hips stay.
    pose.m_vShift.y += sink;
    pose.Place();
    for (const Foot& foot : feet) {
        ReachFor(pose, foot.m_iBone, pose.m_pPlaces[foot.m_iBone] + Vec3(0, foot.m_fRise - sink, 0));
        if (m_eQuality == EQuality::Fastest) continue;
        const Quat tilt = Slerp(kNoRotation, FromToRotation({0, 1, 0}, foot.m_vNormal), m_fWeight);
        pose.SetModelTurn(foot.m_iBone, tilt * pose.m_pModelTurns[foot.m_iBone]);
    }
}

void Recoil::Describe(Fields& f) {
    f("Weight", &Recoil::m_Weight);
    f("Distance", &Recoil::m_fDistance);
}

void Recoil::Fire(float magnitude, float factor) {
    // Firing again restarts the curve, even while the last kick still runs.
    m_fStart = Time::NowExact();
    m_fMagnitude = magnitude;
    m_fFactor = factor;
}

bool Recoil::IsFinished() const {
    return Time::NowExact() - m_fStart >= static_cast<double>(m_Weight.Duration() * m_fFactor);
}

void Recoil::Update() {
    BodySolver* solver = m_pSolver.Get();
    if (!solver) return;
    // Subtracts in double and narrows only the difference, so short times stay exact when the
    // clock has run for long.
    const auto passed = static_cast<float>(Time::NowExact() - m_fStart);
    // With a factor of 0.5, the curve is read at 0.2 when 0.1 s have passed. The end writes 0,
    // which lets BodySolver use all its rounds again, and the factor's test keeps the division
    // from zero.
    solver->m_fKick =
        IsFinished() || m_fFactor <= 0 ? 0 : m_Weight.Evaluate(passed / m_fFactor) * m_fMagnitude * m_fDistance;
}

void SpringBone::Describe(Fields& f) {
    PoseSolver::Describe(f);
    f("Bone", &SpringBone::m_sBone);
    f("Stiffness", &SpringBone::m_fStiffness);
    f("Damping", &SpringBone::m_fDamping);
    f("Length", &SpringBone::m_fLength);
}

void SpringBone::OnEnabled() {
    PoseSolver::OnEnabled();
    // The end kept from before would be out of date, so the next Solve starts it at rest.
    m_bFresh = true;
}

void SpringBone::Solve(Animator& animator, Pose& pose) {
    const int found = pose.m_pRig->Find(m_sBone);
    if (found < 0) return;
    const auto bone = static_cast<size_t>(found);
    const Transform& model = animator.GetTransform();
    const Vec3 root = model.ToWorld(pose.m_pPlaces[bone]);
    const Vec3 rest = model.ToWorld(pose.m_pPlaces[bone] + pose.m_pModelTurns[bone] * Vec3(0, -m_fLength, 0));
    // A long frame counts as 0.033 s at most, because a large step could make the spring
    // overshoot.
    const float seconds = std::min(Time::Delta(), 0.033f);
    if (m_bFresh || SqrLength(m_vEnd - rest) > 4) {  // also after a teleport
        m_vEnd = rest;
        m_vVelocity = Vec3(0);
        m_bFresh = false;
    }
    // At 0.1 m from rest and without speed, a stiffness of 140 adds 14 * 0.01 = 0.14 m/s in 0.01
    // s. The end then moves by the new velocity, not the old one.
    m_vVelocity += ((rest - m_vEnd) * m_fStiffness - m_vVelocity * m_fDamping) * seconds;
    m_vEnd += m_vVelocity * seconds;
    // The spring alone would stretch the bone; this puts the end back at its length from the root.
    m_vEnd = root + Normalized(m_vEnd - root) * m_fLength;
    constexpr float kFarthest = 30;  // degrees: it never flies over the head
    // Limits only the turn that is shown; m_vEnd itself may swing farther.
    const Quat turn = RotateTowards(
        kNoRotation, FromToRotation(model.DirectionToLocal(rest - root), model.DirectionToLocal(m_vEnd - root)),
        kFarthest);
    pose.SetModelTurn(bone, Slerp(kNoRotation, turn, m_fWeight) * pose.m_pModelTurns[bone]);
    pose.Place(bone);
}

}  // namespace brakken
