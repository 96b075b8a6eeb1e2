/*
 * Chooses how a melee weapon swings and adds what its hits do besides damage. When a charge
 * starts, most kinds here read the owner's movement, mount and last direction, pick a direction,
 * and hand it to Begin, which stores it and runs the common start in MeleeWeapon. Bare hands go
 * through SelectAttackDirection instead, which picks by stick, request or turn among the moves the
 * weapon knows. The choice is read before the common start raises the swing count. Extra effects
 * come later, from HitAdditionalAffect, when MeleeWeapon has already dealt the damage.
 */
#include "game/kinds/combat/MeleeKinds.h"

#include "engine/physics/Body.h"
#include "engine/scene/Random.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/BodyNodes.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/SkillList.h"

#include <cmath>

namespace brakken {

namespace {

// Directions of a swing, as the clips have them.
enum ESwing {
    // These values go to the animator as they are, so their order is fixed: 0 and 1 for the cuts
    // on foot, 4 and 5 for those from the saddle, 6 overhead, 7 for the lance. SpearSwing also
    // relies on the two cuts being the lowest.
    kRight,
    kLeft,
    kThrust,
    kForward = 3,
    kSaddleRight = 4,
    kSaddleLeft,
    kOverhead,
    kLance,
};

constexpr float kStill = 0.001f;

struct Swing {
    int m_iDirection;
    AimType m_eAim = AimType::None;  // a thrust aims with the weapon
};

// What the choice depends on.
struct Situation {
    const Role& m_Owner;
    float m_fRight, m_fForward;  // movement
    int m_iCurrent;              // last direction
    int m_iCount;                // swings before this one
    int m_iAllowed;

    explicit Situation(const MeleeWeapon& weapon)
        : m_Owner(*weapon.m_pOwner),
          m_fRight(m_Owner.m_fMovementX),
          m_fForward(m_Owner.m_fMovementZ),
          m_iCurrent(m_Owner.m_iAttackDirectionAnimator),
          m_iCount(weapon.m_iAttackCount),
          m_iAllowed(weapon.m_pInitialData->m_iAllowedAttackDirection) {}

    bool Allows(SwingDirection direction) const { return AllowsSwingDirection(m_iAllowed, direction); }
    bool IsSideways() const { return std::fabs(m_fRight) > std::fabs(m_fForward); }
    bool WasOneOf(int a, int b) const { return m_iCurrent == a || m_iCurrent == b; }
    // To the side that he walks to; whoever stands still goes on as he was.
    Swing ToSide(float side, int right, int left) const {
        // Standing still after a left cut gives left again. After a thrust there is no side to
        // keep, and since 0 isn't above 0 the result is left as well.
        if (std::fabs(side) < kStill && WasOneOf(right, left)) return {m_iCurrent};
        return {side > 0 ? right : left};
    }
    // Two of three are thrusts, where both are allowed.
    Swing UpOrThrust(int up, int thrust) const {
        // With both allowed, counts 0, 3 and 6 strike from above and 1, 2, 4 and 5 thrust. If
        // neither is allowed it is a thrust.
        const bool thrusts = !Allows(SwingDirection::Up) || (Allows(SwingDirection::Thrust) && m_iCount % 3 != 0);
        return thrusts ? Swing{thrust, AimType::Item} : Swing{up};
    }
};

// From the saddle blades strike to the side where the animal goes to, those of soldiers where their rival is; from
// anything else that one can sit on, anywhere.
std::optional<Swing> SaddleSwing(const Situation& at) {
    const IDrivable* drivable = at.m_Owner.m_pDrivable.Get();
    // No value means that he is on foot, and the caller goes on with its own rules.
    if (!drivable) return std::nullopt;
    const auto* animal = dynamic_cast<const AnimalDrivable*>(drivable);
    // The upper bound isn't included, hence the + 1: the result is 4 or 5.
    if (!animal) return Swing{Random::Range(kSaddleRight, kSaddleLeft + 1)};
    if (at.m_Owner.m_bIsAi) {
        const Vec3 way = at.m_Owner.m_vAIFocusPos - at.m_Owner.LocalPosCache();
        // The conjugate of a unit quaternion is its inverse, so this turns the way to the rival
        // into the animal's own space, where x above 0 is its right. World coordinates would give
        // the wrong side as soon as the animal turned.
        return Swing{(glm::conjugate(animal->LocalQuaternionCache()) * way).x > 0 ? kSaddleRight : kSaddleLeft};
    }
    return at.ToSide(animal->m_fMovementX, kSaddleRight, kSaddleLeft);
}

Swing SwordSwing(const Situation& at) {
    if (const auto fromSaddle = SaddleSwing(at)) return *fromSaddle;
    const bool canCut = at.Allows(SwingDirection::Horizontal);
    if (at.IsSideways() && canCut) return at.ToSide(at.m_fRight, kRight, kLeft);
    // A blade that may cut but not strike from above cuts to the right when he isn't going
    // sideways, even if thrusts are allowed.
    if (!at.Allows(SwingDirection::Up) && canCut) return {kRight};
    return at.UpOrThrust(kOverhead, kThrust);
}

// Takes no notice of the allowed directions. Going forward, swings 0, 3 and 6 use kForward and
// those between thrust; standing or stepping back strikes from above.
Swing KatanaSwing(const Situation& at) {
    if (const auto fromSaddle = SaddleSwing(at)) return *fromSaddle;
    if (at.IsSideways()) return at.ToSide(at.m_fRight, kRight, kLeft);
    if (at.m_fForward <= 0) return {kOverhead};
    return {at.m_iCount % 3 == 0 ? kForward : kThrust};
}

Swing SpearSwing(const Situation& at) {
    const bool canCut = at.Allows(SwingDirection::Horizontal);
    if (const IDrivable* drivable = at.m_Owner.m_pDrivable.Get()) {
        const auto* animal = dynamic_cast<const AnimalDrivable*>(drivable);
        // On a seat that isn't an animal the last direction simply stays.
        if (!animal) return {at.m_iCurrent};
        // While the animal turns, to whichever side, the cut is the left one.
        if (std::fabs(animal->m_fMovementX) > 0.01f && canCut) return {kLeft};
        return at.UpOrThrust(kOverhead, kLance);
    }
    if (!at.IsSideways() || !canCut) return at.UpOrThrust(kOverhead, kThrust);
    if (std::fabs(at.m_fRight) < kStill && at.m_iCurrent <= kLeft) return {at.m_iCurrent};
    return {at.m_fRight > 0 ? kRight : kLeft};
}

Swing CudgelSwing(const Situation& at) {
    // Uses the two saddle directions on foot too. The stronger axis decides: right -0.2 with
    // forward 0.8 looks at 0.8 and gives kSaddleRight.
    return at.ToSide(at.IsSideways() ? at.m_fRight : at.m_fForward, kSaddleRight, kSaddleLeft);
}

void Begin(MeleeWeapon& weapon, const Swing& swing) {
    weapon.m_eCurrentAimType = swing.m_eAim;
    weapon.m_pOwner->SetAttackDirectionAnimator(swing.m_iDirection);
    // The call names MeleeWeapon on purpose: a virtual call would land in the kind's own
    // OnChargeStart, which calls Begin again without end.
    weapon.MeleeWeapon::OnChargeStart();
}

void StunNowAndThen(Character& target) {
    // The blow itself may have killed, so death is checked first; the living are stunned one time
    // in three.
    if (!target.IsDie() && Random::Range(0, 3) == 0) target.Stun(1);
}

}  // namespace

void Sword::OnChargeStart() {
    Begin(*this, SwordSwing(Situation(*this)));
}

void Spear::OnChargeStart() {
    Begin(*this, SpearSwing(Situation(*this)));
}

void Katana::OnChargeStart() {
    Begin(*this, KatanaSwing(Situation(*this)));
}

void Cudgel::OnChargeStart() {
    Begin(*this, CudgelSwing(Situation(*this)));
}

void SlashWeapon::OnChargeStart() {
    // Standing still counts as left.
    Begin(*this, {m_pOwner->m_fMovementX > 0 ? kRight : kLeft});
}

// Fists reach a little beyond themselves: bodies keep further apart than an arm is long.
void SimpleMonsterHand::Furnish(const ItemInitial& record, const ItemLook& look) {
    HandWeapon::Furnish(record, look);
    m_vPhysicalSize = {0.12f, 0.25f, 0.12f};
}

// The limb that strikes in each step, as the clips of bare hands have it.
static BodyPart LimbOf(MagicType step) {
    switch (step) {
        case MagicType::SkillD1:
        case MagicType::SkillE0:
        case MagicType::SkillF1:
            return BodyPart::LeftHand;
        case MagicType::SkillG1:
            return BodyPart::RightFoot;
        default:
            return BodyPart::RightHand;
    }
}

void SimpleMonsterHand::OnChargeStart() {
    SelectAttackDirection();
    HandWeapon::OnChargeStart();
    // This and the longer reach below come after the base start, because
    // MeleeWeapon::OnChargeStart sets the striking point and the size itself.
    if (m_pComplexParam && m_pComplexParam->m_eBodyPart == BodyPart::None) {
        m_pCastStart = BodyNode(*m_pOwner, LimbOf(m_pComplexParam->m_eSkillGroup));
    }
    // Small people have shorter arms, but come no nearer.
    constexpr float kGrownUp = 1.35f, kArms = 1.2f;
    // With an offset of 1.08 this is 0.2, which adds 0.24 to the reach; from 1.35 upwards nothing
    // is added.
    const float smaller = 1 - m_pOwner->m_fFocusOffset / kGrownUp;
    if (smaller > 0) m_vPhysicalSize.y += kArms * smaller;
}

void ZombieHand::OnChargeStart() {
    constexpr float kHearingSqrDistance = 120;
    if (m_pOwner->m_bIsVisable && m_pOwner->m_fCameraSqrDistance < kHearingSqrDistance) {
        PlayAudio(m_pSkillAAudioClipArray);
    }
    // One of 3 to 6, since the upper bound isn't included.
    const int direction = Random::Range(3, 7);
    m_pCastStart = direction == 5 ? m_pOwner->m_pLeftHand : m_pDefaultCastStart;  // unless the move names a limb
    Begin(*this, {direction});
}

namespace {

// Where the player pushes the stick, as the clips have it: 0 left, 1 right, 2 and 3 forward to the left and right,
// 4 forward, 5 back, 6 and 7 back to the left and right.
int StickDirection(const Vec3& stick) {
    // The stick has length 1 here, so x alone tells how far it leans: (0.6, 0.8) is forward right,
    // 3. Zero on both axes gives 5, as z isn't above 0.
    const bool forward = stick.z > 0;
    if (stick.x < -0.9f) return 0;
    if (stick.x <= -0.4f) return forward ? 2 : 6;
    if (stick.x < 0.4f) return forward ? 4 : 5;
    if (stick.x < 0.9f) return forward ? 3 : 7;
    return 1;
}

}  // namespace

void MeleeWeapon::SelectAttackDirection() {
    constexpr MagicType kLastStep = MagicType::SkillG7, kLastDirection = MagicType::SkillD7;
    Role& owner = *m_pOwner;
    // A mounted player is settled in this branch alone; the remembered direction and the weapon's
    // table of moves are left untouched.
    if (owner.IsLocalPlayer() && owner.m_pDrivable) {
        const auto* animal = dynamic_cast<const AnimalDrivable*>(owner.m_pDrivable.Get());
        const int current = owner.m_iAttackDirectionAnimator;
        int direction = current;
        if (!animal) {
            direction = Random::Range(kSaddleRight, kSaddleLeft + 1);
        } else if (owner.m_eSkillGroup > kLastStep) {
            direction = 0;
        } else if (std::fabs(animal->m_fMovementX) < kStill && (current == kSaddleRight || current == kSaddleLeft)) {
            direction = animal->m_fMovementX > 0 ? kSaddleRight : kSaddleLeft;
        }
        return owner.SetAttackDirectionAnimator(direction);
    }
    int direction = owner.m_iPreAttackDirection;
    // A new direction is chosen just in the opening steps. Later steps of a combo keep the one it
    // began with.
    if (owner.m_eSkillGroup <= kLastDirection) {
        if (owner.IsLocalPlayer()) {
            m_vAttackInput = Normalized(Vec3(owner.m_fMovementX, 0, owner.m_fMovementZ));
            direction = StickDirection(m_vAttackInput);
        } else {
            // What the tree asked for, once; else one after the other.
            direction = std::exchange(owner.m_iAIAttackDirection, -1);
            // At least 1, or the remainder would divide by zero. With 4 directions and 7 swings so
            // far the choice is 3.
            if (direction == -1) direction = m_iAttackCount % std::max(1, m_pInitialData->m_iDirectionCount);
        }
    }
    const auto knows = [this](int step) { return m_pComplexParamDict->Find(static_cast<MagicType>(step)) != nullptr; };
    // A direction without a move in the table isn't taken over: the remembered one stays if the
    // weapon knows it, else it falls back to 0.
    if (knows(direction)) {
        owner.m_iPreAttackDirection = direction;
    } else if (!knows(owner.m_iPreAttackDirection)) {
        owner.m_iPreAttackDirection = 0;  // the last blow was another weapon's
    }
    owner.SetAttackDirectionAnimator(owner.m_iPreAttackDirection);
}

void Dagger::HitAdditionalAffect(Character& target, float) {
    float& mana = target.m_pCurrentData.m_fMana;
    // A tenth of the full mana, whatever the damage: with 200 at most and 15 left, 20 would go, so
    // it stops at 0.
    mana = std::max(0.0f, mana - 0.1f * target.MaxMana());
}

void ProtectiveDagger::HitAdditionalAffect(Character& target, float damage) {
    Dagger::HitAdditionalAffect(target, damage);
    // A rider is pushed together with his mount. The mana is already gone by now, even if there is
    // no body to push.
    Character* body = target.GetDrivableOrSelf();
    if (!body) return;
    // The controller has to be enabled before the force is added to it.
    body->m_pActiveCharacterControllerClock.Restart(3);
    body->CharacterControllerEnable(true);
    body->m_pCharacterController->AddForce(Normalized(target.LocalPosCache() - m_pOwner->LocalPosCache()) * 30000.0f);
    body->m_pLoseControlClock.Restart(0.1f);
}

void SuckBloodSword::HitAdditionalAffect(Character&, float damage) {
    // A blow of 50 gives the owner 5. The damage is the figure from DamageTo, before the target's
    // BeHit has dealt with it.
    Pools::Take<HealBuff>(2)->CastDamage(*m_pOwner, 1, 1, 0.1f * damage, false);
}

void SmallSteelHammer::HitAdditionalAffect(Character& target, float) {
    StunNowAndThen(target);
}

void GolemStoneHand::HitAdditionalAffect(Character& target, float) {
    StunNowAndThen(target);
}

}  // namespace brakken
