// Every type of skill by name. Only for who names single ones: whoever includes this is built anew with each new type.
#pragma once

#include "game/tables/data/MagicTypes.h"

namespace brakken {

// Saves store the numbers: a new skill comes last. 0 is the first step of an attack, not "no skill": that is None, -1.
// clang-format off
#define FAMILY(name) name##_Gray, name, name##_Green, name##_Blue, name##_Purple, name##_Red, name##_Yellow

enum class MagicType : int {
    None = -1,
    // Steps of an attack, eight directions each.
    SkillD0 = 0, SkillD1, SkillD2, SkillD3, SkillD4, SkillD5, SkillD6, SkillD7, SkillE0, SkillE1, SkillE2, SkillE3,
    SkillE4, SkillE5, SkillE6, SkillE7, SkillF0, SkillF1, SkillF2, SkillF3, SkillF4, SkillF5, SkillF6, SkillF7,
    SkillG0, SkillG1, SkillG2, SkillG3, SkillG4, SkillG5, SkillG6, SkillG7, MagicStart,
    // Skills, each in all grades: the plain name is the White one.
    FAMILY(HealCircle), FAMILY(StunKnife), FAMILY(EchoStomp), FAMILY(DashMove), FAMILY(FlashBack),
    FAMILY(EnergyShield), FAMILY(Earthshatter), FAMILY(Jet), FAMILY(Barrage), FAMILY(SummonQuorel),
    FAMILY(ShieldingField), FAMILY(SummonChupacabra), FAMILY(CeleritySpell), FAMILY(PoisonedDagger),
    FAMILY(SummonZombie), FAMILY(Pounce), FAMILY(AssaultBuff), FAMILY(PushBomb), FAMILY(AbsorbBomb),
    FAMILY(HealSelf), FAMILY(RopeBolt), FAMILY(SkillLandmine), FAMILY(Summon), FAMILY(Stealth),
    FAMILY(SilenceSpell), FAMILY(SelfExplosion), FAMILY(Propulsion), FAMILY(ShieldBolt),
    FAMILY(SupportTeleportation), FAMILY(PinBall), FAMILY(Nothingness), FAMILY(Portal), FAMILY(ElectronicGuard),
    FAMILY(Flight), FAMILY(TimeBomb), FAMILY(HealBall), FAMILY(SkillFlashbang), FAMILY(StrikeAura), FAMILY(Clone),
    FAMILY(SkillMortar), FAMILY(MeteoriteFall), FAMILY(IceWall), FAMILY(StealCoin), FAMILY(TrackHeal),
    FAMILY(DeathSpin), FAMILY(DecelerationArea), FAMILY(SlideShovel), FAMILY(SummonRoshi), FAMILY(Disarm),
    FAMILY(KnockDownStone), FAMILY(Meditate), FAMILY(SummonHorse), FAMILY(AbsorbShield), FAMILY(Taunt),
    FAMILY(LightningWhip), FAMILY(ThunderRolling), FAMILY(DogMagic), FAMILY(RightKick), FAMILY(SwordEnergyWave),
    FAMILY(PhantomStep), FAMILY(KangarooJump), FAMILY(SwallowReturn), FAMILY(JumpForward), FAMILY(JumpForwardLeft),
    FAMILY(JumpForwardRight), FAMILY(JumpBack), FAMILY(JumpLeft), FAMILY(JumpRight), FAMILY(Plant), FAMILY(CutWood),
    FAMILY(Mining), FAMILY(FasterAttack), FAMILY(AmmoRecovery), FAMILY(BloodFrenzy), End,

    // Other names of the first steps, for actions without a combination.
    SkillA0 = 0, SkillA1, SkillA2, SkillA3, SkillA4, SkillA5, SkillA6, SkillA7,
};
#undef FAMILY
// clang-format on

}  // namespace brakken
