// What works on somebody for a while: cures, haste, silence, taunts. Ask HasBuff first, take the buff from the
// match's pool for as long as it is to last, and call CastDamage at once.
#pragma once

#include "game/base/core/OptimizeGroup.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/MagicRecords.h"

namespace brakken {

class AudioSource;
class Character;

class BuffUnitBase : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void OnNewInstance() override;
    void Update() override;
    void OnPush() override;

protected:
    enum class EAnchor : uint8_t { Ground, Feet, Hip, Head, AboveHead };

    void Begin(Character& owner, BuffType type, EAnchor anchor);
    // Particles by distance, fewer when frames take long. What the player does himself is always shown in full.
    void Show(bool force = false) const;
    void ShowFrom(float sqrDistance) const;  // however long frames take
    bool Follow();                           // false once its owner is gone
    float TimeLeft() const;
    void SpeedOwnerUp(float speed, float animation, float recoil) const;

    LivingRef<Character> m_pOwner;

private:
    BuffType m_eType = BuffType::None;
    EAnchor m_eAnchor = EAnchor::Feet;
    OptimizeGroup m_pOptimizeGroup;
};

// Cures in ticks; less than nothing is an injury.
class HealBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, float interval, int count, float amount, bool force);
};

// Slows him and eats at him.
class PoisonBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, bool force);
};

// Nothing can hurt him.
class ShieldBuff : public BuffUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& owner, bool force);

private:
    Ref<AudioSource> m_pAudioSource;
};

class CelerityBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner);
};

// Endless breath, fast blows, a full magazine.
class AssaultBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner);
};

// Nothing can touch him.
class Nothingness : public BuffUnitBase {
public:
    void CastDamage(Character& owner);
};

// Only what is seen of a stun: see Character::Stun.
class StunStar : public BuffUnitBase {
public:
    void CastDamage(Character& owner);
};

class SilenceBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner);
    void OnPush() override;
};

class BlindnessBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner);
    void Update() override;

private:
    Vec3 m_vWanderOffset{0};
};

// He has to go to who taunts him.
class TauntBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, Character& taunter);
    void Update() override;

private:
    LivingRef<Character> m_pSource;
};

// Shown around whoever has reached another level.
class LevelUp : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& owner);
    void Update() override;

private:
    OptimizeGroup m_pOptimizeGroup;
    LivingRef<Character> m_pCaster;
};

void RegisterBuffs();

}  // namespace brakken
