// What works on somebody for a while: cures, poison, shields, haste, taunts. Ask his m_pPlayingBuffHashSet first, take
// the buff from the match's pool for as long as it is to last, and call CastDamage at once.
//
// `force` shows it in full whatever the distance: for what the player himself does.
#pragma once

#include "game/core/OptimizeGroup.h"
#include "game/core/Unit.h"
#include "game/data/CharacterTypes.h"
#include "game/data/ItemTypes.h"
#include "game/data/MagicRecords.h"
#include "game/data/TownTypes.h"

#include <string>

namespace brakken {

class AudioSource;
class Character;
class DecelerationArea;

class BuffUnitBase : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void OnNewInstance() override;
    void Update() override;
    void OnPush() override;

protected:
    enum class EAnchor : uint8_t { None, Feet, Hip, Head, AboveHead };

    void Begin(Character& owner, BuffType type, EAnchor anchor);
    void Show(bool force) const;  // particles by distance, fewer when frames take long
    bool Follow();                // false once its owner is gone
    float TimeLeft() const;

    LivingRef<Character> m_pOwner;
    OptimizeGroup m_pOptimizeGroup;

private:
    BuffType m_eType = BuffType::None;
    EAnchor m_eAnchor = EAnchor::None;
    bool m_bActiveOnOwner = true;
};

class HealBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, float interval, int count, float amount, bool force);
};

class PoisonBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, bool force);
};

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

class AssaultBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner);
};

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

class TauntBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, Character& taunter);
    void Update() override;

private:
    LivingRef<Character> m_pSource;
};

// Its owner was turned into a dog; at its end he is himself again.
class DogMagicBuff : public BuffUnitBase {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& owner, ECharacterType formerType, Team formerTeam, std::string formerName);
    void OnPush() override;

private:
    void Puff() const;
    ECharacterType m_eFormerCharacterType = ECharacterType::None;
    Team m_eFormerTeam = Team::None;
    std::string m_sFormerName;
    EItemType m_eItemType = EItemType::None;  // the paws that he had meanwhile
};

class StrikeAuraBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, const Magic& magic, Character& source);
    void Update() override;
    void OnPush() override;

private:
    LivingRef<Character> m_pSource;
};

class DecelerationAreaBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, DecelerationArea& area, const Vec3& center);
    void Update() override;
    void OnPush() override;

private:
    Vec3 m_vAreaCenter{0};
    LivingRef<DecelerationArea> m_pArea;
};

// Makes all mates around its owner strike harder, for as long as he lives.
class StrikeAura : public BuffUnitBase {
public:
    void CastDamage(Character& owner, const Magic& magic);
    void Update() override;

private:
    const Magic* m_pMagic = nullptr;
};

// Its owner lives on the blood he draws, for as long as he lives.
class BloodFrenzy : public PoolUnitBase {
public:
    void CastDamage(Character& owner, const Magic& magic);
    void Update() override;

private:
    LivingRef<Character> m_pOwner;
    const Magic* m_pMagic = nullptr;
};

void RegisterBuffs();

}  // namespace brakken
