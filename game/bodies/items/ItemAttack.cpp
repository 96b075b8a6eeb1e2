// What an attack does to whoever makes it: the steps of its animation, the pushes on his body, the limb he strikes
// with.
#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/BodyNodes.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// Attacks of the whole body go on from step to step, as far as the item has parameters. Triggers that the player's last
// presses have left behind would skip a step.
struct AttackStep {
    AnimatorAction m_eFrom;
    AnimatorAction m_eTo;
    MagicType m_eParam;  // which the item must have
    size_t m_iStale;     // so many of the triggers before it
};
// A blow in SkillE looks for kStepF and, if the item has it, clears two triggers: the one into
// SkillD and the one into SkillE.
constexpr AttackStep kAttackSteps[] = {
    {AnimatorAction::SkillD, AnimatorAction::SkillE, kStepE, 1},
    {AnimatorAction::SkillE, AnimatorAction::SkillF, kStepF, 2},
    {AnimatorAction::SkillF, AnimatorAction::SkillG, kStepG, 3},
};
// Kept in the order of the steps, because m_iStale and the subspan in OnChargePrepare count by
// position.
constexpr std::array kTriggers{StaticInfo::IdleToSkillD, StaticInfo::SkillDToSkillE, StaticInfo::SkillEToSkillF,
                               StaticInfo::SkillFToSkillG};

}  // namespace

// A press asks for nothing while the last use still has to cool down, a charge is running or the
// owner is blocked. An item without whole-body attacks then starts SkillA. The others need
// m_pComplexParamDict: the state the animator is in picks the next step, and a state outside the
// chain starts at SkillD.
void Item::OnChargePrepare() {
    Role& owner = *m_pOwner;
    if (!m_pFrequencyClock.IsOver() || owner.m_eChargeState != EChargeState::End || !owner.m_pBeBlockClock.IsOver()) {
        return;
    }
    if (!m_bFullBodyAnimation) return owner.SynchronizeTriggerToOthers(AnimatorAction::SkillA, kUpperBodyLayer);

    const auto forget = [&owner](std::span<const int> triggers) {
        if (!owner.IsLocalPlayer()) return;
        for (int trigger : triggers) owner.m_pAnimator->ResetTrigger(trigger);
    };
    const AnimatorAction current = owner.CurrentState(kFullBodyLayer);
    // SkillG is the last step, so nothing follows it. The trigger into SkillD is the one that
    // stays as it is.
    if (current == AnimatorAction::SkillG) return forget(std::span(kTriggers).subspan(1));
    for (const AttackStep& step : kAttackSteps) {
        if (step.m_eFrom != current) continue;
        // The chain ends where the item's parameters do: with D and E but no F, a press during
        // SkillE is ignored.
        if (!m_pComplexParamDict->Find(step.m_eParam)) return;
        forget(std::span(kTriggers).first(step.m_iStale));
        return owner.SynchronizeTriggerToOthers(step.m_eTo, kFullBodyLayer, -1, step.m_eFrom);
    }
    if (m_pComplexParamDict->Find(kStepD)) {
        owner.SynchronizeTriggerToOthers(AnimatorAction::SkillD, kFullBodyLayer);
    }
}

// The wait for the next use begins here and not at the press, so a press that leads to no blow
// costs nothing. m_pComplexParam has to be chosen before, since the motion is read from it.
void Item::OnChargeStart() {
    m_pOwner->m_eChargeState = EChargeState::Start;
    m_pOwner->m_fWantsBlow = 0;
    m_pFrequencyClock.Restart(m_pInitialData->m_fFrequency);
    ComplexParamMotion();
}

// The animator hears of the release in any state, but only a charge that was running does damage.
// The state changes before OnDamage, so that OnDamage already finds Damage there.
void Item::OnChargeEnd() {
    m_pOwner->SetPressAAnimator(1);
    if (m_pOwner->m_eChargeState != EChargeState::Charging) return;
    m_pOwner->m_eChargeState = EChargeState::Damage;
    OnDamage();
}

void Item::ComplexParamMotion() {
    if (!m_pComplexParam) return;
    Role& owner = *m_pOwner;
    const float speed = owner.m_pTemporaryAnimationSpeedClock.Value();
    if (m_pComplexParam->m_fLoseControlTime != 0) {
        // Times shrink as the animation speeds up: 0.6 at speed 1.5 gives 0.4.
        owner.m_pLoseControlClock.Restart(m_pComplexParam->m_fLoseControlTime / speed);
        owner.StopForAttack();
    }
    const bool byCurve = !m_pVector3CurveDict.empty();
    // Curves win over force parameters. With neither, the owner may lose control, but his body
    // isn't pushed.
    if (!byCurve && m_pComplexParam->m_pForceParamList.empty()) return;
    m_iForceParamIndex = 0;
    owner.m_pActiveCharacterControllerClock.Restart(m_pComplexParam->m_fActiveCharacterControllerTime);
    owner.CharacterControllerEnable(true);
    if (byCurve) {
        m_eForceType = ForceType::AnimationCurve;
        m_pForceClock.Restart(m_pComplexParam->m_fLoseControlTime / speed);
    } else {
        StartForceStep(m_pComplexParam->m_pForceParamList.front());
    }
}

// Every type but None pushes for the whole of m_fLoseControlTime once its delay is over, which is
// why the force clock includes the delay. With a delay of 0.2, a time of 0.6 and speed 2, the
// clocks get 0.1 and 0.4, which leaves 0.3 of pushing. None needs no force clock: it pushes once.
void Item::StartForceStep(const ForceParam& step) {
    const float speed = m_pOwner->m_pTemporaryAnimationSpeedClock.Value();
    m_eForceType = step.m_eForceType;
    m_pDelayClock.Restart(step.m_fDelay / speed);
    if (step.m_eForceType != ForceType::None) {
        m_pForceClock.Restart((step.m_fDelay + m_pComplexParam->m_fLoseControlTime) / speed);
    }
}

void Item::NextForceStep() {
    ++m_iForceParamIndex;
    const auto next = static_cast<size_t>(m_iForceParamIndex);
    if (m_pVector3CurveDict.empty() && next < m_pComplexParam->m_pForceParamList.size()) {
        return StartForceStep(m_pComplexParam->m_pForceParamList[next]);
    }
    // The index goes back to the last step, so it stays within the list. The clocks are reset too,
    // because under type None a delay that fires would push again.
    --m_iForceParamIndex;
    m_eForceType = ForceType::None;
    m_pDelayClock.Reset();
    m_pForceClock.Reset();
}

void Item::UpdateForceStep() {
    if (!m_pComplexParam || !m_pOwner) return;
    // Type None gives a single push when its delay fires. The other types push at each call
    // between the end of the delay and the end of the force clock, then hand over to the next
    // step.
    if (m_eForceType == ForceType::None) {
        if (!m_pDelayClock.CheckFire()) return;
        PushOwner();
        return NextForceStep();
    }
    if (m_pDelayClock.IsOver() && !m_pForceClock.IsOver()) PushOwner();
    if (m_pForceClock.CheckFire()) NextForceStep();
}

void Item::PushOwner() {
    constexpr float kFrame = 1 / 60.0f;  // pushes must not depend on the frame rate
    Body& body = *m_pOwner->m_pCharacterController;
    const Quat& facing = m_pOwner->LocalQuaternionCache();
    if (m_eForceType == ForceType::AnimationCurve) {
        for (const Motion& motion : m_pVector3CurveDict) {
            // Only the curve of the running step moves the body, read at the time since the force
            // clock started.
            if (motion.m_eSkillGroup != m_pComplexParam->m_eSkillGroup) continue;
            body.SetVelocity(facing * motion.m_Curve.Evaluate(m_pForceClock.Elapsed()));
        }
        return;
    }
    const auto& steps = m_pComplexParam->m_pForceParamList;
    // An index of -1 turns into a huge size_t and fails the check below as well.
    const auto index = static_cast<size_t>(m_iForceParamIndex);
    if (index >= steps.size()) return;  // another blow has begun, which pushes less often or not at all
    const ForceParam& step = steps[index];
    const Vec3 push = facing * step.m_vForceDir;
    // InvalidPos as a direction is a mark to stop the body. It is compared before the turn to the
    // owner's facing, which would change it.
    if (step.m_vForceDir == StaticInfo::InvalidPos) {
        body.SetVelocity(Vec3(0));
    } else if (m_eForceType == ForceType::Velocity) {
        // A velocity replaces the old one: a length of 300 moves him at 5.
        body.SetVelocity(push * kFrame);
    } else {
        // An acceleration is spread over time, so 600 adds 12 in a frame of 0.02. Any other type
        // adds its push whole, as does None with its single one.
        body.AddForce(m_eForceType == ForceType::Acceleration ? push * FrameTime::m_fDeltaTime : push);
    }
}

// Needs a chosen m_pComplexParam. A size of zero stands for the item's own default.
void Item::ComplexParamCastSize() {
    const Vec3& size = m_pComplexParam->m_vPhysicalSize;
    m_vPhysicalSize = size == Vec3(0) ? m_vDefaultPhysicalSize : size;
    const BodyPart part = m_pComplexParam->m_eBodyPart;
    switch (part) {
        case BodyPart::None:
            m_pCastStart = m_pDefaultCastStart;
            return;
        case BodyPart::RightHand:
        case BodyPart::LeftHand:
        case BodyPart::RightFoot:
        case BodyPart::LeftFoot:
        case BodyPart::Head:
        case BodyPart::Hip:
            m_pCastStart = BodyNode(*m_pOwner, part);
            return;
        default:
            // Parts that aren't a single limb go into the list of starts, and m_pCastStart keeps
            // its value.
            AddBodyNodes(*m_pOwner, part, m_pCastStartList);
    }
}

}  // namespace brakken
