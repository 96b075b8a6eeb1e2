// Skills and the steps of an attack, with the kinds that their parameters name.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

// 0 is the first step of an attack, not "no skill": that is None, -1.
// clang-format off
enum class MagicType {
    None = -1,
    // Steps of an attack, eight directions each.
    SkillD0 = 0, SkillD1, SkillD2, SkillD3, SkillD4, SkillD5, SkillD6, SkillD7, SkillE0, SkillE1, SkillE2, SkillE3,
    SkillE4, SkillE5, SkillE6, SkillE7, SkillF0, SkillF1, SkillF2, SkillF3, SkillF4, SkillF5, SkillF6, SkillF7,
    SkillG0, SkillG1, SkillG2, SkillG3, SkillG4, SkillG5, SkillG6, SkillG7, MagicStart,
    // Skills.
    HealCircle_Gray = 33, HealCircle, HealCircle_Green, HealCircle_Blue, HealCircle_Purple, HealCircle_Red,
    HealCircle_Yellow, StunKnife_Gray, StunKnife, StunKnife_Green, StunKnife_Blue, StunKnife_Purple, StunKnife_Red,
    StunKnife_Yellow, EchoStomp_Gray, EchoStomp, EchoStomp_Green, EchoStomp_Blue, EchoStomp_Purple, EchoStomp_Red,
    EchoStomp_Yellow, DashMove_Gray, DashMove, DashMove_Green, DashMove_Blue, DashMove_Purple, DashMove_Red,
    DashMove_Yellow, FlashBack_Gray, FlashBack, FlashBack_Green, FlashBack_Blue, FlashBack_Purple, FlashBack_Red,
    FlashBack_Yellow, EnergyShield_Gray, EnergyShield, EnergyShield_Green, EnergyShield_Blue, EnergyShield_Purple,
    EnergyShield_Red, EnergyShield_Yellow, Earthshatter_Gray, Earthshatter, Earthshatter_Green, Earthshatter_Blue,
    Earthshatter_Purple, Earthshatter_Red, Earthshatter_Yellow, Jet_Gray, Jet, Jet_Green, Jet_Blue, Jet_Purple,
    Jet_Red, Jet_Yellow, Barrage_Gray, Barrage, Barrage_Green, Barrage_Blue, Barrage_Purple, Barrage_Red,
    Barrage_Yellow, SummonQuorel_Gray, SummonQuorel, SummonQuorel_Green, SummonQuorel_Blue, SummonQuorel_Purple,
    SummonQuorel_Red, SummonQuorel_Yellow, ShieldingField_Gray, ShieldingField, ShieldingField_Green,
    ShieldingField_Blue, ShieldingField_Purple, ShieldingField_Red, ShieldingField_Yellow, SummonChupacabra_Gray,
    SummonChupacabra, SummonChupacabra_Green, SummonChupacabra_Blue, SummonChupacabra_Purple, SummonChupacabra_Red,
    SummonChupacabra_Yellow, CeleritySpell_Gray, CeleritySpell, CeleritySpell_Green, CeleritySpell_Blue,
    CeleritySpell_Purple, CeleritySpell_Red, CeleritySpell_Yellow, PoisonedDagger_Gray, PoisonedDagger,
    PoisonedDagger_Green, PoisonedDagger_Blue, PoisonedDagger_Purple, PoisonedDagger_Red, PoisonedDagger_Yellow,
    SummonZombie_Gray, SummonZombie, SummonZombie_Green, SummonZombie_Blue, SummonZombie_Purple, SummonZombie_Red,
    SummonZombie_Yellow, Pounce_Gray, Pounce, Pounce_Green, Pounce_Blue, Pounce_Purple, Pounce_Red, Pounce_Yellow,
    AssaultBuff_Gray, AssaultBuff, AssaultBuff_Green, AssaultBuff_Blue, AssaultBuff_Purple, AssaultBuff_Red,
    AssaultBuff_Yellow, PushBomb_Gray, PushBomb, PushBomb_Green, PushBomb_Blue, PushBomb_Purple, PushBomb_Red,
    PushBomb_Yellow, AbsorbBomb_Gray, AbsorbBomb, AbsorbBomb_Green, AbsorbBomb_Blue, AbsorbBomb_Purple,
    AbsorbBomb_Red, AbsorbBomb_Yellow, HealSelf_Gray, HealSelf, HealSelf_Green, HealSelf_Blue, HealSelf_Purple,
    HealSelf_Red, HealSelf_Yellow, RopeBolt_Gray, RopeBolt, RopeBolt_Green, RopeBolt_Blue, RopeBolt_Purple,
    RopeBolt_Red, RopeBolt_Yellow, SkillLandmine_Gray, SkillLandmine, SkillLandmine_Green, SkillLandmine_Blue,
    SkillLandmine_Purple, SkillLandmine_Red, SkillLandmine_Yellow, Summon_Gray, Summon, Summon_Green, Summon_Blue,
    Summon_Purple, Summon_Red, Summon_Yellow, Stealth_Gray, Stealth, Stealth_Green, Stealth_Blue, Stealth_Purple,
    Stealth_Red, Stealth_Yellow, SilenceSpell_Gray, SilenceSpell, SilenceSpell_Green, SilenceSpell_Blue,
    SilenceSpell_Purple, SilenceSpell_Red, SilenceSpell_Yellow, SelfExplosion_Gray, SelfExplosion,
    SelfExplosion_Green, SelfExplosion_Blue, SelfExplosion_Purple, SelfExplosion_Red, SelfExplosion_Yellow,
    Propulsion_Gray, Propulsion, Propulsion_Green, Propulsion_Blue, Propulsion_Purple, Propulsion_Red,
    Propulsion_Yellow, ShieldBolt_Gray, ShieldBolt, ShieldBolt_Green, ShieldBolt_Blue, ShieldBolt_Purple,
    ShieldBolt_Red, ShieldBolt_Yellow, SupportTeleportation_Gray, SupportTeleportation, SupportTeleportation_Green,
    SupportTeleportation_Blue, SupportTeleportation_Purple, SupportTeleportation_Red, SupportTeleportation_Yellow,
    PinBall_Gray, PinBall, PinBall_Green, PinBall_Blue, PinBall_Purple, PinBall_Red, PinBall_Yellow,
    Nothingness_Gray, Nothingness, Nothingness_Green, Nothingness_Blue, Nothingness_Purple, Nothingness_Red,
    Nothingness_Yellow, Portal_Gray, Portal, Portal_Green, Portal_Blue, Portal_Purple, Portal_Red, Portal_Yellow,
    ElectronicGuard_Gray, ElectronicGuard, ElectronicGuard_Green, ElectronicGuard_Blue, ElectronicGuard_Purple,
    ElectronicGuard_Red, ElectronicGuard_Yellow, Flight_Gray, Flight, Flight_Green, Flight_Blue, Flight_Purple,
    Flight_Red, Flight_Yellow, TimeBomb_Gray, TimeBomb, TimeBomb_Green, TimeBomb_Blue, TimeBomb_Purple,
    TimeBomb_Red, TimeBomb_Yellow, HealBall_Gray, HealBall, HealBall_Green, HealBall_Blue, HealBall_Purple,
    HealBall_Red, HealBall_Yellow, SkillFlashbang_Gray, SkillFlashbang, SkillFlashbang_Green, SkillFlashbang_Blue,
    SkillFlashbang_Purple, SkillFlashbang_Red, SkillFlashbang_Yellow, StrikeAura_Gray, StrikeAura, StrikeAura_Green,
    StrikeAura_Blue, StrikeAura_Purple, StrikeAura_Red, StrikeAura_Yellow, Clone_Gray, Clone, Clone_Green,
    Clone_Blue, Clone_Purple, Clone_Red, Clone_Yellow, SkillMortar_Gray, SkillMortar, SkillMortar_Green,
    SkillMortar_Blue, SkillMortar_Purple, SkillMortar_Red, SkillMortar_Yellow, MeteoriteFall_Gray, MeteoriteFall,
    MeteoriteFall_Green, MeteoriteFall_Blue, MeteoriteFall_Purple, MeteoriteFall_Red, MeteoriteFall_Yellow,
    IceWall_Gray, IceWall, IceWall_Green, IceWall_Blue, IceWall_Purple, IceWall_Red, IceWall_Yellow, StealCoin_Gray,
    StealCoin, StealCoin_Green, StealCoin_Blue, StealCoin_Purple, StealCoin_Red, StealCoin_Yellow, TrackHeal_Gray,
    TrackHeal, TrackHeal_Green, TrackHeal_Blue, TrackHeal_Purple, TrackHeal_Red, TrackHeal_Yellow, DeathSpin_Gray,
    DeathSpin, DeathSpin_Green, DeathSpin_Blue, DeathSpin_Purple, DeathSpin_Red, DeathSpin_Yellow,
    DecelerationArea_Gray, DecelerationArea, DecelerationArea_Green, DecelerationArea_Blue, DecelerationArea_Purple,
    DecelerationArea_Red, DecelerationArea_Yellow, SlideShovel_Gray, SlideShovel, SlideShovel_Green,
    SlideShovel_Blue, SlideShovel_Purple, SlideShovel_Red, SlideShovel_Yellow, SummonRoshi_Gray, SummonRoshi,
    SummonRoshi_Green, SummonRoshi_Blue, SummonRoshi_Purple, SummonRoshi_Red, SummonRoshi_Yellow, Disarm_Gray,
    Disarm, Disarm_Green, Disarm_Blue, Disarm_Purple, Disarm_Red, Disarm_Yellow, KnockDownStone_Gray,
    KnockDownStone, KnockDownStone_Green, KnockDownStone_Blue, KnockDownStone_Purple, KnockDownStone_Red,
    KnockDownStone_Yellow, Meditate_Gray, Meditate, Meditate_Green, Meditate_Blue, Meditate_Purple, Meditate_Red,
    Meditate_Yellow, SummonHorse_Gray, SummonHorse, SummonHorse_Green, SummonHorse_Blue, SummonHorse_Purple,
    SummonHorse_Red, SummonHorse_Yellow, AbsorbShield_Gray, AbsorbShield, AbsorbShield_Green, AbsorbShield_Blue,
    AbsorbShield_Purple, AbsorbShield_Red, AbsorbShield_Yellow, Taunt_Gray, Taunt, Taunt_Green, Taunt_Blue,
    Taunt_Purple, Taunt_Red, Taunt_Yellow, LightningWhip_Gray, LightningWhip, LightningWhip_Green,
    LightningWhip_Blue, LightningWhip_Purple, LightningWhip_Red, LightningWhip_Yellow, ThunderRolling_Gray,
    ThunderRolling, ThunderRolling_Green, ThunderRolling_Blue, ThunderRolling_Purple, ThunderRolling_Red,
    ThunderRolling_Yellow, DogMagic_Gray, DogMagic, DogMagic_Green, DogMagic_Blue, DogMagic_Purple, DogMagic_Red,
    DogMagic_Yellow, RightKick_Gray, RightKick, RightKick_Green, RightKick_Blue, RightKick_Purple, RightKick_Red,
    RightKick_Yellow, SwordEnergyWave_Gray, SwordEnergyWave, SwordEnergyWave_Green, SwordEnergyWave_Blue,
    SwordEnergyWave_Purple, SwordEnergyWave_Red, SwordEnergyWave_Yellow, PhantomStep_Gray, PhantomStep,
    PhantomStep_Green, PhantomStep_Blue, PhantomStep_Purple, PhantomStep_Red, PhantomStep_Yellow, KangarooJump_Gray,
    KangarooJump, KangarooJump_Green, KangarooJump_Blue, KangarooJump_Purple, KangarooJump_Red, KangarooJump_Yellow,
    SwallowReturn_Gray, SwallowReturn, SwallowReturn_Green, SwallowReturn_Blue, SwallowReturn_Purple,
    SwallowReturn_Red, SwallowReturn_Yellow, JumpForward_Gray, JumpForward, JumpForward_Green, JumpForward_Blue,
    JumpForward_Purple, JumpForward_Red, JumpForward_Yellow, JumpForwardLeft_Gray, JumpForwardLeft,
    JumpForwardLeft_Green, JumpForwardLeft_Blue, JumpForwardLeft_Purple, JumpForwardLeft_Red,
    JumpForwardLeft_Yellow, JumpForwardRight_Gray, JumpForwardRight, JumpForwardRight_Green, JumpForwardRight_Blue,
    JumpForwardRight_Purple, JumpForwardRight_Red, JumpForwardRight_Yellow, JumpBack_Gray, JumpBack, JumpBack_Green,
    JumpBack_Blue, JumpBack_Purple, JumpBack_Red, JumpBack_Yellow, JumpLeft_Gray, JumpLeft, JumpLeft_Green,
    JumpLeft_Blue, JumpLeft_Purple, JumpLeft_Red, JumpLeft_Yellow, JumpRight_Gray, JumpRight, JumpRight_Green,
    JumpRight_Blue, JumpRight_Purple, JumpRight_Red, JumpRight_Yellow, Plant_Gray, Plant, Plant_Green, Plant_Blue,
    Plant_Purple, Plant_Red, Plant_Yellow, CutWood_Gray, CutWood, CutWood_Green, CutWood_Blue, CutWood_Purple,
    CutWood_Red, CutWood_Yellow, Mining_Gray, Mining, Mining_Green, Mining_Blue, Mining_Purple, Mining_Red,
    Mining_Yellow, FasterAttack_Gray, FasterAttack, FasterAttack_Green, FasterAttack_Blue, FasterAttack_Purple,
    FasterAttack_Red, FasterAttack_Yellow, AmmoRecovery_Gray, AmmoRecovery, AmmoRecovery_Green, AmmoRecovery_Blue,
    AmmoRecovery_Purple, AmmoRecovery_Red, AmmoRecovery_Yellow, BloodFrenzy_Gray, BloodFrenzy, BloodFrenzy_Green,
    BloodFrenzy_Blue, BloodFrenzy_Purple, BloodFrenzy_Red, BloodFrenzy_Yellow, End,

    // Other names of the first steps, for actions without a combination.
    SkillA0 = 0, SkillA1, SkillA2, SkillA3, SkillA4, SkillA5, SkillA6, SkillA7,
};
// clang-format on

inline constexpr int kMagicTypeCount = static_cast<int>(MagicType::End) + 1;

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
