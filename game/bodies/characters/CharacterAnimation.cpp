// Between a character and his animator: actions are asked for by name, values are written only when they change.
#include "game/bodies/characters/CharacterAnimation.h"

#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/render/Renderer.h"
#include "game/base/look/figures/Skeleton.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <unordered_map>

namespace brakken {

namespace {

// Which trigger leads from one action to another. A trigger is named after both: "IdleToSkillA".
struct Transitions {
    // End serves as the count of rows and columns, so it has no row of its own.
    static constexpr size_t kActions = static_cast<size_t>(AnimatorAction::End);
    struct Row {
        bool m_bLeaves = false;  // some trigger begins here
        // Zero means that no trigger leads to that action.
        std::array<int, kActions> m_iTriggers{};
    };
    std::array<Row, kActions> m_Rows;

    // Splits each name at its first "To" and stops at a second one. In "IdleToSkillA" the first is
    // at 4 and there is no second, so end is 12: characters 0 to 3 give Idle, 6 to 11 give SkillA.
    // Names that don't split into two actions are skipped, so other parameters may stand in the
    // same list.
    explicit Transitions(std::span<const std::string> parameters) {
        for (const std::string& name : parameters) {
            const size_t middle = name.find("To");
            if (middle == std::string::npos) continue;
            const size_t end = std::min(name.find("To", middle + 2), name.size());
            const auto from = ParseEnum<AnimatorAction>(std::string_view(name).substr(0, middle));
            const auto to = ParseEnum<AnimatorAction>(std::string_view(name).substr(middle + 2, end - middle - 2));
            if (!from || !to || *from == AnimatorAction::None || *to == AnimatorAction::None) continue;
            Row& row = m_Rows[static_cast<size_t>(*from)];
            row.m_bLeaves = true;
            // The hash covers the whole name, even what follows a second "To". Of two names for
            // the same pair, the later one stays.
            row.m_iTriggers[static_cast<size_t>(*to)] = NameHash(name);
        }
    }

    // Figures of one machine share their parameters' names, and this.
    static const Transitions& Of(const Animator& animator) {
        // The key is the address of the first name, not the text, so the list has to stay where it
        // is in memory.
        static std::unordered_map<const std::string*, Transitions> known;
        const std::span<const std::string> parameters = animator.ParameterNames();
        // A known key parses nothing. References into an unordered_map survive a rehash, so rows
        // handed out earlier stay valid when another machine is added.
        return known.try_emplace(parameters.data(), parameters).first->second;
    }
};

// Turns the hash of a state's name back into an action, through a table built at the first call. A
// state that bears no action's name gives None.
AnimatorAction ActionOf(int state) {
    static const std::unordered_map<int, AnimatorAction> actions = [] {
        std::unordered_map<int, AnimatorAction> result;
        for (const EnumEntry& entry : EnumEntriesOf(AnimatorAction{})) {
            result.emplace(NameHash(entry.name), static_cast<AnimatorAction>(entry.value));
        }
        return result;
    }();
    const auto found = actions.find(state);
    return found == actions.end() ? AnimatorAction::None : found->second;
}

// The new value counts as written from here on: a caller that gets true must pass it to the
// animator, because the next equal value is skipped.
template <class T>
bool Change(T& known, const T& value) {
    if (known == value) return false;
    known = value;
    return true;
}

}  // namespace

// Actions.

AnimatorAction Character::CurrentState(int layer) const {
    return ActionOf(m_pAnimator->State(layer));
}

// Finds the trigger that leads from the layer's present action to the wanted one; 0 means there is
// none.
int Character::GetDesireStateTransition(AnimatorAction wanted, int layer) const {
    const AnimatorAction current = CurrentState(layer);
    // End would index one past the last row.
    if (current == AnimatorAction::None || current == AnimatorAction::End) return 0;
    const Transitions::Row& row = Transitions::Of(*m_pAnimator).m_Rows[static_cast<size_t>(current)];
    // Stands before the two shortcuts below: a state that no trigger leaves isn't broken off by a
    // hit or a block either.
    if (!row.m_bLeaves) return 0;
    if (wanted == AnimatorAction::BeHit) return StaticInfo::AnyStateToBeHit;
    if (wanted == AnimatorAction::Blocked) return StaticInfo::AnyStateToBlocked;
    return row.m_iTriggers[static_cast<size_t>(wanted)];
}

// A given current replaces the animator's state in the first comparison only; the trigger is still
// looked up from the state the layer is really in.
void Character::SynchronizeTriggerToOthers(AnimatorAction wanted, int layer, int argument, AnimatorAction current) {
    if (wanted == (current == AnimatorAction::None ? CurrentState(layer) : current)) return;
    const int trigger = GetDesireStateTransition(wanted, layer);
    if (trigger == 0) return;
    // Runs only once a trigger is found, and before it is set, so a refused action prepares
    // nothing.
    BeforeReciveTrigger(wanted, argument);
    m_pAnimator->SetTrigger(trigger);
}

void Character::SynchronizeBooleanToOthers(int parameter, bool value) {
    m_pAnimator->SetBool(parameter, value);
    if (parameter != StaticInfo::Ride && parameter != StaticInfo::SitHash) return;
    const Transform* skirt = m_pSkinnedMeshRenderer ? m_pSkinnedMeshRenderer->Bone(kSkirtBone) : nullptr;
    if (skirt) skirt->GetObject().SetActive(!value);  // it would hang through horse or bench
}

void Character::SpellMagic(MagicType magic) {
    SetStealthState(StealthState::None);
    const int argument = static_cast<int>(magic);
    // While the model's object is inactive no trigger is set and no state compared; only the
    // preparation runs, with the same argument.
    if (!m_pModel->GetObject().IsActive()) return BeforeReciveTrigger(AnimatorAction::SkillV, argument);
    SynchronizeTriggerToOthers(AnimatorAction::SkillV, kFullBodyLayer, argument);
}

// Values.

void Character::SetPressAAnimator(int value) {
    // The animator gets value times speed: 2 at a speed of 1.5 is written as 3. SetAnimationSpeed
    // writes the same product when the speed changes.
    if (Change(m_iPressAAnimator, value)) {
        m_pAnimator->SetFloat(StaticInfo::PressA, m_fAnimationSpeed * static_cast<float>(value));
    }
}

void Character::SetPressBAnimator(int value) {
    if (Change(m_iPressBAnimator, value)) m_pAnimator->SetFloat(StaticInfo::PressB, static_cast<float>(value));
}

void Character::SetEmotionIndexAnimator(int value) {
    if (Change(m_iEmotionIndexAnimator, value)) {
        m_pAnimator->SetFloat(StaticInfo::EmotionIndex, static_cast<float>(value));
    }
}

void Character::SetHitForceAnimator(int value) {
    if (Change(m_iHitForceAnimator, value)) m_pAnimator->SetFloat(StaticInfo::HitForce, static_cast<float>(value));
}

void Character::SetGroundedAnimator(bool value) {
    if (Change(m_bGroundedAnimator, value)) m_pAnimator->SetBool(StaticInfo::Grounded, value);
}

// Goes through SynchronizeBooleanToOthers so that the skirt follows.
void Character::SetRideAnimator(bool value) {
    if (Change(m_bSetRideAnimator, value)) SynchronizeBooleanToOthers(StaticInfo::Ride, value);
}

void Character::SetLayerWeightFullBodyAnimator(int value) {
    if (Change(m_iSetLayerWeightFullBodyAnimator, value)) {
        m_pAnimator->SetLayerWeight(kFullBodyLayer, static_cast<float>(value));
    }
}

void Character::SetAnimationSpeed(float speed) {
    // The whole product is compared and kept: clock value 1, speed 1.5 and agility 2 give 3. A
    // later change of agility or clock shows with the next call.
    if (Change(m_fAnimationSpeed, m_pTemporaryAnimationSpeedClock.Value() * speed * m_pCurrentData.m_fAgility)) {
        m_pAnimator->SetFloat(StaticInfo::PressA, m_fAnimationSpeed * static_cast<float>(m_iPressAAnimator));
    }
}

void Character::SetAttackDirectionAnimator(int direction) {
    Item* item = m_pAcitveItem.Get();
    if (!item) return;
    // Group and direction add up to the key: a group of value 20 with direction 3 looks up 23.
    const auto step = static_cast<MagicType>(direction + static_cast<int>(m_eSkillGroup));
    item->m_pComplexParam = item->m_pComplexParamDict ? item->m_pComplexParamDict->Find(step) : nullptr;
    // Done even for an unchanged direction, since another group can bring another motion.
    SetAnimationSpeed(item->m_pComplexParam ? item->m_pComplexParam->m_fAnimationSpeed : 1);
    if (Change(m_iAttackDirectionAnimator, direction)) {
        m_pAnimator->SetFloat(StaticInfo::AttackDirection, static_cast<float>(direction));
    }
}

// The argument only tells whether the spell changed; the number written comes from the spell's
// record.
void Character::SetMagicDirectionAnimator(int magic) {
    const ComplexParam* motion = m_pCurrentMagic ? m_pCurrentMagic->m_pComplexParam.get() : nullptr;
    if (Item* item = m_pAcitveItem.Get()) item->m_pComplexParam = motion;
    SetAnimationSpeed(motion ? motion->m_fAnimationSpeed : 1);
    if (Change(m_iMagicDirectionAnimator, magic) && m_pInitialMagic) {
        m_pAnimator->SetFloat(StaticInfo::MagicDirection, static_cast<float>(m_pInitialMagic->m_eSkillVAnimation));
    }
}

// Writes the remembered values without comparing, because the setters above would skip those that
// haven't changed. An attack direction still at -1 goes out as 0.
void Character::RewriteAnimator() {
    Animator& animator = *m_pAnimator;
    const struct {
        int m_iName;
        float m_fValue;
    } floats[] = {
        {StaticInfo::PressA, m_fAnimationSpeed * static_cast<float>(m_iPressAAnimator)},
        {StaticInfo::PressB, static_cast<float>(m_iPressBAnimator)},
        {StaticInfo::EmotionIndex, static_cast<float>(m_iEmotionIndexAnimator)},
        {StaticInfo::HitForce, static_cast<float>(m_iHitForceAnimator)},
        {StaticInfo::AttackDirection, static_cast<float>(std::max(m_iAttackDirectionAnimator, 0))},
        {StaticInfo::MovementX, m_fMovementX},
        {StaticInfo::MovementZ, m_fMovementZ},
    };
    for (const auto& value : floats) animator.SetFloat(value.m_iName, value.m_fValue);
    // Any magic but -1 now counts as a change in SetMagicDirectionAnimator.
    m_iMagicDirectionAnimator = -1;  // written with the next cast
    animator.SetBool(StaticInfo::Grounded, m_bGroundedAnimator);
    animator.SetBool(StaticInfo::Ride, m_bSetRideAnimator);
    animator.SetBool(StaticInfo::CrouchHash, m_bIsCrouch);
    animator.SetBool(StaticInfo::Climb, m_bIsClimb);
    animator.SetLayerWeight(kFullBodyLayer, static_cast<float>(m_iSetLayerWeightFullBodyAnimator));
}

// Back to rest, as it was when he was made.
void Character::ResetAnimator() {
    m_pAnimator->SetClips(m_pAnimator->Clips());
    // Reaches the animator only if the remembered weight isn't 0 already.
    SetLayerWeightFullBodyAnimator(0);
}

// What the animator tells.

void EventReceiver::Describe(Fields& f) {
    f("Character", &EventReceiver::m_pCharacter);
}

void EventReceiver::OnClipEvent(int value) {
    m_pCharacter->ReceiverAnimEvent(value);
}

void EventReceiver::OnPosed(Animator&) {
    m_pCharacter->ReceiverAnimIK();
}

namespace {

// Rolls where he was going, and nothing hits him for a moment.
void BeginRoll(Role& role) {
    constexpr float kBodyLeads = 2, kUntouchable = 0.5f, kNoControl = 0.7f, kStill = 0.001f, kHeardSqr = 400;
    if (role.m_fCameraSqrDistance < kHeardSqr) PlaySoundAt("Roll", role.LocalPosCache());
    // IsChoseCharacterController prefers the body while this clock runs, except on the large map.
    // The next line makes the body non-kinematic, which the force below needs, unless he is
    // carried.
    role.m_pActiveCharacterControllerClock.Restart(kBodyLeads);
    role.CharacterControllerEnable(true);
    Vec3 way(role.m_fMovementX, 0, role.m_fMovementZ);
    // Without a direction there is nothing to normalize, so he rolls forward.
    if (std::abs(way.x) < kStill && std::abs(way.z) < kStill) way = StaticInfo::m_vForward;
    // Makes the push independent of his speed: (0.3, 0.4) becomes (0.6, 0.8), and a run's forward
    // 4 becomes 1.
    way = Normalized(way);
    role.m_fMovementX = way.x;
    role.m_fMovementZ = way.z;
    role.m_pAnimator->SetFloat(StaticInfo::MovementX, way.x);
    role.m_pAnimator->SetFloat(StaticInfo::MovementZ, way.z);
    // A longer protection that is already running isn't cut down to half a second.
    if (role.m_pInvincibleClock.IsOver()) role.m_pInvincibleClock.Restart(kUntouchable);
    const float force = role.m_pInitialData->m_fRollForce;
    // The direction is in his own frame and has to be turned by his rotation. A record without a
    // positive force gets the default.
    role.m_pCharacterController->AddForce(role.LocalQuaternionCache() * way *
                                          (force > 0 ? force : CharacterInitial::kDefaultRollForce));
    role.m_pCurrentData.m_fStamina -= 2;
    role.m_pRunForbidClock.Restart();
    role.m_pLoseControlClock.Restart(kNoControl);
}

void BeginEmotion(Role& role) {
    role.m_pLoseControlClock.Restart(role.m_pAnimator->CurrentState(kBaseLayer).m_fLength);
}

// Resets the clock for an emotion left before its full length, and puts the agent where the
// transform stands now.
void EndEmotion(Role& role) {
    role.m_pLoseControlClock.Reset();
    if (role.m_pNavMeshAgent) role.m_pNavMeshAgent->Warp(role.m_pTransform->LocalPosition());
}

// The first half put the old thing away; the second takes the wanted one out.
void EndSwitch(Role& role) {
    if (role.m_iDesireSlotIndex == kNoSlot) return;
    role.SynchronizeTriggerToOthers(AnimatorAction::Switch, kUpperBodyLayer, role.m_iDesireSlotIndex);
}

// Entering Idle on the upper-body or the full-body layer ends a charge, whatever action came
// before.
void Rest(Role& role) {
    role.m_eChargeState = EChargeState::End;
}

constexpr RoleState kStates[] = {
    {kBaseLayer, "Roll", BeginRoll, nullptr},        {kBaseLayer, "Emotion", BeginEmotion, EndEmotion},
    {kUpperBodyLayer, "Switch", nullptr, EndSwitch}, {kUpperBodyLayer, "Idle", Rest, nullptr},
    {kFullBodyLayer, "Idle", Rest, nullptr},
};

class RoleStateReceiver : public StateReceiver {
public:
    explicit RoleStateReceiver(const RoleState& state) : m_State(state) {}
    void OnEnter(Animator& animator, int) override { Tell(animator, m_State.m_pEnter); }
    void OnExit(Animator& animator, int) override { Tell(animator, m_State.m_pLeave); }

private:
    void Tell(const Animator& animator, void (*step)(Role&)) {
        if (!step) return;
        // Looked up at the first step that has something to do, then kept. As long as no role is
        // found above the animator, the step is skipped and the next one looks again.
        if (!m_pRole) m_pRole = animator.GetObject().GetInParents<Role>();
        if (m_pRole) step(*m_pRole);
    }
    // Only a reference is kept, so the RoleState must outlive the animator's receivers; kStates
    // does, being static.
    const RoleState& m_State;
    Ref<Role> m_pRole;
};

}  // namespace

void AttachRoleStates(Animator& animator, std::span<const RoleState> states) {
    // Taken by reference on purpose: a copy would end with the loop while its receiver still
    // points to it.
    for (const RoleState& state : states) {
        animator.Attach(state.m_iLayer, NameHash(state.m_sName), std::make_unique<RoleStateReceiver>(state));
    }
}

void AttachMoves(Animator& animator) {
    AttachRoleStates(animator, kStates);
}

}  // namespace brakken
