// Where everything that comes and goes in a match is taken from.
#pragma once

#include "game/core/UnitPool.h"
#include "game/data/CharacterTypes.h"
#include "game/data/ItemTypes.h"

#include <map>
#include <memory>

namespace brakken {

// The units are only named here, so that including the pools does not bring in the header of each
// one. Code that calls something on a unit taken from a pool has to include that unit's own
// header. PoolUnitBase is not in this list because it comes with the includes above.
class AbsorbBomb;
class AmmoRecovery;
class Arrow;
class AssaultBuff;
class AudioSourcePoolUnit;
class Beam;
class BeamImpact;
class BlindnessBuff;
class Blood;
class BloodFrenzy;
class Bullet;
class Casing;
class CelerityBuff;
class CeleritySpell;
class Character;
class Clone;
class ComplexProjectile;
class DecelerationArea;
class DecelerationAreaBuff;
class DogMagicBolt;
class DogMagicBuff;
class Earthshatter;
class EchoStomp;
class ElectronicGuard;
class EnergyShield;
class Explosion;
class FasterAttack;
class FireBall;
class FlashExplosion;
class Flight;
class HeadBlood;
class HealBall;
class HealBuff;
class HealCircle;
class IceWallBolt;
class ImpactEffect;
class Item;
class Jet;
class KnockDownStone;
class LevelUp;
class Meditate;
class MeteoriteFallBolt;
class Missile;
class Noise;
class Nothingness;
class ParticlePoolUnit;
class PinBall;
class PoisonBuff;
class PoisonGas;
class PoisonedDagger;
class Portal;
class Propulsion;
class PushBomb;
class PushBombHit;
class Rocket;
class RopeBolt;
class SacreBall;
class SelfExplosion;
class ShieldBolt;
class ShieldBuff;
class ShieldingField;
class SilenceBuff;
class SilenceSpell;
class SkillFlashbang;
class SkillLandmine;
class SkillMortar;
class StealCoin;
class Stealth;
class StrikeAura;
class StrikeAuraBuff;
class StunKnife;
class StunStar;
class Summon;
class SwordEnergyWave;
class TauntBuff;
class TauntSpell;
class ThunderRollingBolt;
class ThunderRollingImpact;
class TimeBomb;
class TrackBall;
class TrackHeal;
class TreasureBox;

// Whose model a type has, and where this lies. They fail for a type without record.
ECharacterType ModelOf(ECharacterType type);
EItemType ModelOf(EItemType type);
// TypePools calls ModelOf and ModelPath by overload, so another enumeration can be used with it
// once it has both. ModelPath applies ModelOf itself and takes the type as asked for, not the
// model's.
std::string ModelPath(ECharacterType type);
std::string ModelPath(EItemType type);

// A pool for each model, made when it is first asked for: types that look alike share one.
template <class T, class Type>
class TypePools {
public:
    // Looks the pool up by model, not by the type asked for: if the records of two types both name
    // the first as their model, both calls return the first one's pool. The pool is given nothing
    // but the path, so it cannot tell which of the two was meant; the caller has to tell the unit.
    // The pool stays owned by the map and must not be deleted.
    UnitPool<T>* operator[](Type type) {
        // The lookup leaves an empty entry for a new model. If making the pool then throws, the
        // entry stays empty and the next call tries again.
        auto& pool = m_pPools[ModelOf(type)];
        // Whichever type asks first, the path is the same, since all types under this key have the
        // same model.
        if (!pool) pool = std::make_unique<UnitPool<T>>(ModelPath(type));
        return pool.get();
    }

private:
    // Keyed by the model's type. No entry is ever taken out, so a pool's address holds as long as
    // this object does.
    std::map<Type, std::unique_ptr<UnitPool<T>>> m_pPools;
};

// Holds the pools of a match as plain members. The two dictionaries fill up as types are asked
// for, while the other pools are constructed together with this object, each with its fixed path.
// A new projectile needs its class named at the top and a member here whose string is the name of
// its asset.
class MatchPools {
    // Defined in the source file, which keeps the asset path tool out of this header.
    static std::string PathOf(std::string_view projectile);
    // A UnitPool that is given a bare projectile name and works out the path on its own. It adds
    // no state, and its name is private here, so code outside takes such a pool as a UnitPool of
    // the same unit, or with auto.
    template <class T>
    struct ProjectilePool : UnitPool<T> {
        explicit ProjectilePool(std::string_view name) : UnitPool<T>(PathOf(name)) {}
    };

public:
    TypePools<Character, ECharacterType> m_pCharacterPoolDict;  // taken by PopInactive, for Init to place them
    TypePools<Item, EItemType> m_pItemTypePoolDict;

    // These take a whole asset path, folder included, and use it as written.
    UnitPool<Noise> m_pNoisePool{"Common/Noise"};
    UnitPool<Blood> m_pBloodPool{"Impact/Blood"};
    UnitPool<HeadBlood> m_pHeadBloodPool{"Impact/HeadBlood"};
    UnitPool<ImpactEffect> m_pImpactConcretePool{"Impact/Concrete"};
    UnitPool<ParticlePoolUnit> m_pImpactShieldPool{"Impact/Shield"};
    UnitPool<Explosion> m_pExplosionPool{"Explosion/Explosion"};
    UnitPool<FlashExplosion> m_pFlashExplosionPool{"Explosion/FlashExplosion"};
    UnitPool<PoisonGas> m_pPoisonGasPool{"Explosion/PoisonGas"};
    UnitPool<Casing> m_pBigCasingPool{"Casing/BigCasing"};
    UnitPool<TreasureBox> m_pTreasureBoxPool{"Common/TreasureBox"};
    UnitPool<AudioSourcePoolUnit> m_pAudioSourcePoolUnitPool{"Audio/AudioSourcePoolUnit"};
    UnitPool<Arrow> m_pArrowPool{"Projectile/Arrow"};
    UnitPool<Bullet> m_pBulletPool{"Projectile/Bullet"};
    UnitPool<Rocket> m_pRocketPool{"Projectile/Rocket"};
    // From here on the bare name is enough, because PathOf makes the path. The class and the asset
    // are chosen separately: energy and gamma bullets are both Bullet and differ in what is
    // loaded, so it is the pool that decides which of them one gets.
    ProjectilePool<Bullet> m_pEnergyBulletPool{"EnergyBullet"};
    ProjectilePool<Bullet> m_pGammaBulletPool{"GammaBullet"};
    ProjectilePool<Rocket> m_pEnergyRocketPool{"EnergyRocket"};
    ProjectilePool<Beam> m_pBeamPool{"Beam"};
    ProjectilePool<BeamImpact> m_pBeamImpactPool{"BeamImpact"};
    ProjectilePool<Missile> m_pMissilePool{"Missile"};
    ProjectilePool<MeteoriteFallBolt> m_pMeteoriteFallBoltPool{"MeteoriteFallBolt"};
    // With PoolUnitBase as its unit the impact has no class of its own; the ice wall below does
    // the same.
    ProjectilePool<PoolUnitBase> m_pMeteoriteFallImpactPool{"MeteoriteFallImpact"};
    ProjectilePool<ThunderRollingBolt> m_pThunderRollingBoltPool{"ThunderRollingBolt"};
    ProjectilePool<ThunderRollingImpact> m_pThunderRollingImpactPool{"ThunderRollingImpact"};
    ProjectilePool<LevelUp> m_pLevelUpPool{"LevelUp"};
    ProjectilePool<FireBall> m_pFireBallPool{"FireBall"};
    ProjectilePool<HealCircle> m_pHealCirclePool{"HealCircle"};
    ProjectilePool<StunKnife> m_pStunKnifePool{"StunKnife"};
    ProjectilePool<EchoStomp> m_pEchoStompPool{"EchoStomp"};
    // Effects without a class of their own share ParticlePoolUnit, and the name alone tells them
    // apart.
    ProjectilePool<ParticlePoolUnit> m_pFlashBackPool{"FlashBack"};
    ProjectilePool<EnergyShield> m_pEnergyShieldPool{"EnergyShield"};
    ProjectilePool<Earthshatter> m_pEarthshatterPool{"Earthshatter"};
    ProjectilePool<Jet> m_pJetPool{"Jet"};
    ProjectilePool<ShieldingField> m_pShieldingFieldPool{"ShieldingField"};
    ProjectilePool<Summon> m_pSummonPool{"Summon"};
    ProjectilePool<Clone> m_pClonePool{"Clone"};
    ProjectilePool<SkillMortar> m_pSkillMortarPool{"SkillMortar"};
    ProjectilePool<CeleritySpell> m_pCeleritySpellPool{"CeleritySpell"};
    ProjectilePool<HealBall> m_pHealBallPool{"HealBall"};
    ProjectilePool<PoisonedDagger> m_pPoisonedDaggerPool{"PoisonedDagger"};
    ProjectilePool<PushBomb> m_pPushBombPool{"PushBomb"};
    ProjectilePool<PushBombHit> m_pPushBombHitPool{"PushBombHit"};
    ProjectilePool<AbsorbBomb> m_pAbsorbBombPool{"AbsorbBomb"};
    ProjectilePool<RopeBolt> m_pRopeBoltPool{"RopeBolt"};
    ProjectilePool<SkillLandmine> m_pSkillLandminePool{"SkillLandmine"};
    ProjectilePool<SkillFlashbang> m_pSkillFlashbangPool{"SkillFlashbang"};
    ProjectilePool<Stealth> m_pStealthPool{"Stealth"};
    // The string decides what is loaded, not the member's name: this one loads SilenceSpell.
    ProjectilePool<SilenceSpell> m_pSilencePool{"SilenceSpell"};
    ProjectilePool<ShieldBolt> m_pShieldBoltPool{"ShieldBolt"};
    ProjectilePool<ParticlePoolUnit> m_pShieldBoltImpactPool{"ShieldBoltImpact"};
    ProjectilePool<SelfExplosion> m_pSelfExplosionPool{"SelfExplosion"};
    ProjectilePool<SacreBall> m_pSacreBallPool{"SacreBall"};
    ProjectilePool<ParticlePoolUnit> m_pSupportTeleportationPool{"SupportTeleportation"};
    ProjectilePool<Propulsion> m_pPropulsionPool{"Propulsion"};
    ProjectilePool<TrackBall> m_pTrackBallPool{"TrackBall"};
    ProjectilePool<PinBall> m_pPinBallPool{"PinBall"};
    ProjectilePool<Portal> m_pPortalPool{"Portal"};
    ProjectilePool<ElectronicGuard> m_pElectronicGuardPool{"ElectronicGuard"};
    ProjectilePool<ComplexProjectile> m_pFlameThrowerPool{"FlameThrower"};
    ProjectilePool<Flight> m_pFlightPool{"Flight"};
    ProjectilePool<TimeBomb> m_pTimeBombPool{"TimeBomb"};
    // Behaves as an Explosion but loads its own asset, so it is kept apart from m_pExplosionPool.
    ProjectilePool<Explosion> m_pTimeBombImpactPool{"TimeBombImpact"};
    ProjectilePool<TauntSpell> m_pTauntSpellPool{"TauntSpell"};
    ProjectilePool<DogMagicBolt> m_pDogMagicBoltPool{"DogMagicBolt"};
    ProjectilePool<ParticlePoolUnit> m_pSmokePool{"Smoke"};
    ProjectilePool<ParticlePoolUnit> m_pWindUpPool{"WindUp"};
    ProjectilePool<ParticlePoolUnit> m_pDashMovePool{"DashMove"};
    ProjectilePool<ParticlePoolUnit> m_pPouncePool{"Pounce"};
    ProjectilePool<ParticlePoolUnit> m_pRightKickPool{"RightKick"};
    ProjectilePool<ParticlePoolUnit> m_pSlideShovelPool{"SlideShovel"};
    ProjectilePool<ParticlePoolUnit> m_pHealSelfPool{"HealSelf"};
    ProjectilePool<PoolUnitBase> m_pIceWallPool{"IceWall"};
    ProjectilePool<IceWallBolt> m_pIceWallBoltPool{"IceWallBolt"};
    ProjectilePool<StrikeAura> m_pStrikeAuraPool{"StrikeAura"};
    ProjectilePool<Meditate> m_pMeditatePool{"Meditate"};
    ProjectilePool<DecelerationArea> m_pDecelerationAreaPool{"DecelerationArea"};
    ProjectilePool<StealCoin> m_pStealCoinPool{"StealCoin"};
    ProjectilePool<TrackHeal> m_pTrackHealPool{"TrackHeal"};
    ProjectilePool<KnockDownStone> m_pKnockDownStonePool{"KnockDownStone"};
    ProjectilePool<SwordEnergyWave> m_pSwordEnergyWavePool{"SwordEnergyWave"};
    ProjectilePool<FasterAttack> m_pFasterAttackPool{"FasterAttack"};
    ProjectilePool<AmmoRecovery> m_pAmmoRecoveryPool{"AmmoRecovery"};
    ProjectilePool<BloodFrenzy> m_pBloodFrenzyPool{"BloodFrenzy"};
    // A spell or bolt and the buff that goes by a like name are separate units with separate
    // pools, as with TauntSpell and TauntBuff.
    ProjectilePool<HealBuff> m_pHealBuffPool{"HealBuff"};
    ProjectilePool<CelerityBuff> m_pCelerityBuffPool{"CelerityBuff"};
    ProjectilePool<PoisonBuff> m_pPoisonBuffPool{"PoisonBuff"};
    ProjectilePool<StunStar> m_pStunStarPool{"StunStar"};
    ProjectilePool<SilenceBuff> m_pSilenceBuffPool{"SilenceBuff"};
    ProjectilePool<ShieldBuff> m_pShieldBuffPool{"ShieldBuff"};
    ProjectilePool<AssaultBuff> m_pAssaultBuffPool{"AssaultBuff"};
    ProjectilePool<Nothingness> m_pNothingnessPool{"Nothingness"};
    ProjectilePool<BlindnessBuff> m_pBlindnessBuffPool{"BlindnessBuff"};
    ProjectilePool<TauntBuff> m_pTauntBuffPool{"TauntBuff"};
    ProjectilePool<DogMagicBuff> m_pDogMagicBuffPool{"DogMagicBuff"};
    ProjectilePool<StrikeAuraBuff> m_pStrikeAuraBuffPool{"StrikeAuraBuff"};
    ProjectilePool<DecelerationAreaBuff> m_pDecelerationAreaBuffPool{"DecelerationAreaBuff"};
};

}  // namespace brakken
