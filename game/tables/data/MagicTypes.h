// Skills and the steps of an attack, with the kinds that their parameters name.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

enum class MagicType : int;  // by name: SkillList.h
template <>
inline constexpr MagicType kNone<MagicType>{-1};
inline constexpr MagicType kNoMagic = kNone<MagicType>;
// Where the steps of an attack begin, eight directions each, and the skills.
inline constexpr MagicType kStepD{0}, kStepE{8}, kStepF{16}, kStepG{24}, kFirstSkill{33};

// The animation of a cast: the value that the animator gets as "MagicDirection".
enum class SkillVAnimation {
    None,
    SkillV1,
    SkillV2,
    SkillV3,
    SkillV4,
    SkillV5,
    HealCircle,
    StunKnife_PushBomb_PinBall,
    EchoStomp,
    DashMove,
    FlashBack,
    EnergyShield_RopeBolt_AbsorbBomb,
    Earthshatter_SkillLandmine_SilenceSpell,
    Jet,
    Summon,
    ShieldingField,
    CeleritySpell,
    PoisonedDagger,
    Pounce,
    AssaultBuff_Clone,
    HealSelf,
    Stealth,
    SelfExplosion,
    ShieldBolt_HealBall_SkillFlashbang,
    SupportTeleportation,
    Nothingness,
    Portal,
    ElectronicGuard,
    TimeBomb,
    SlideShovel,
    Meditate,
    StealCoin,
    RightKick,
    End
};

// A timed status of a character. Up to Mana they come from food and medicine.
enum class BuffType {
    None,
    Health,
    HealthOver,
    Stamina,
    Armor,
    Attack,
    Speed,
    Mana,
    Heal,
    Poison,
    Assault,
    Celerity,
    StunStar,
    Silence,
    Shield,
    Nothingness,
    Blindness,
    TauntBuff,
    DogMagicBuff,
    StrikeAuraBuff,
    DecelerationAreaBuff
};

// Where the hit shape of an action starts; the long names stand for several places at once.
enum class BodyPart {
    None,
    RightHand,
    LeftHand,
    RightFoot,
    LeftFoot,
    Head,
    Hip,
    RightFootLeftFoot,
    RightHandLeftHand,
    RightHandLeftHandHead,
    RightHandLeftHandMouth,
    RightHandLeftRightFootLeftFoot,
    Tail,
    Mouth,
    Chain,
    Other,
    LeftItem,
    LeftDualItem
};

enum class ForceType { None, Velocity, Acceleration, AnimationCurve };

// Directions that a swing may take: flags.
enum class SwingDirection { None = 0, Up = 1, Down = 2, Horizontal = 4, Thrust = 8 };

// Axes of a motion curve: flags.
enum class CurveAxis { None = 0, X = 1, Y = 2, Z = 4, XYZ = 7 };

std::span<const EnumEntry> EnumEntriesOf(MagicType);
std::span<const EnumEntry> EnumEntriesOf(SkillVAnimation);
std::span<const EnumEntry> EnumEntriesOf(BuffType);
std::span<const EnumEntry> EnumEntriesOf(BodyPart);
std::span<const EnumEntry> EnumEntriesOf(ForceType);
std::span<const EnumEntry> EnumEntriesOf(SwingDirection);
std::span<const EnumEntry> EnumEntriesOf(CurveAxis);

}  // namespace brakken
