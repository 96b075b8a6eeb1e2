// Skills that work on characters directly. Each is taken from the match's pools, told by CastDamage whom to serve, and
// returns by itself.
#pragma once

#include "engine/sound/AudioClip.h"
#include "game/base/core/Clock.h"
#include "game/base/core/OptimizeGroup.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/MagicRecords.h"

namespace brakken {

class AudioSource;
class Body;
class Character;
class Role;

// Blinds everybody near who sees it, longest who looks into it.
class FlashExplosion : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    virtual void CastDamage(Character& owner);

private:
    Ref<AudioSource> m_pAudioSource;
};

// A cloud that hangs where it was set free: soldiers keep away from it.
class PoisonGas : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(const Character& owner);
    void OnPush() override;

private:
    OptimizeGroup m_pOptimizeGroup;
    std::vector<std::shared_ptr<const AudioClip>> m_pExplosionSounds;
    Ref<AudioSource> m_pAudioSource;
};

// Rolls down whoever stands in its way.
class KnockDownStone : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Role& caster, const Vec3& position, const Vec3& direction, const Magic& magic);
    void Update() override;
    void OnContactBegin(const Contact& contact) override;
    void OnTriggerEnter(const Contact& contact) override;

private:
    void Touch(const Contact& contact);

    Ref<Body> m_pRigidbody;
    Vec3 m_vFlight{0};  // its velocity before it touches anybody: he stops it
    const Magic* m_pMagic = nullptr;
    LivingRef<Character> m_pCaster;
    Clock m_pHitCooldownClock{1};
};

// Hides its caster until he is hit or an enemy comes close.
class Stealth : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Role& caster);
    void Update() override;

private:
    void Puff();

    OptimizeGroup m_pOptimizeGroup;
    LivingRef<Role> m_pCaster;
    Clock m_pRevealClock{2};
    bool m_bRevealed = false;
};

// Pushes away all enemies around.
class EchoStomp : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& caster, const Magic& magic);

private:
    OptimizeGroup m_pOptimizeGroup;
};

class StealCoin : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Role& thief);

private:
    Ref<ParticleSystem> m_pParticleSystem;
};

// Gives back some of the arrows and cartridges that its owner shoots, for as long as he lives.
class AmmoRecovery : public PoolUnitBase {
public:
    void CastDamage(Character& owner, const Magic& magic);
    void Update() override;
    void OnPush() override;

private:
    void RecoverArrow(bool& wasShot);

    LivingRef<Character> m_pOwner;
    const Magic* m_pMagic = nullptr;
    int m_iLastMagAmmo = -1;
};

// Readies all other skills when it ends.
class Meditate : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& owner);
    void OnPush() override;

private:
    OptimizeGroup m_pOptimizeGroup;
    LivingRef<Character> m_pOwner;
};

// Flies to a mate and heals him.
class TrackHeal : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& caster, Character& target, const Magic& magic);
    void Update() override;

private:
    OptimizeGroup m_pOptimizeGroup;
    LivingRef<Character> m_pCaster, m_pHealTarget;
    const Magic* m_pMagic = nullptr;
    float m_fElapsed = 0;
};

// Draws the enemies around to its caster, who bears more meanwhile.
class TauntSpell : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Role& caster);

private:
    OptimizeGroup m_pOptimizeGroup;
    Ref<AudioSource> m_pAudioSource;
};

void RegisterCharacterEffects();

}  // namespace brakken
