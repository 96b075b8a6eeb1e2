// What a cast skill leaves in the world: fields, guards, shields, creatures. Taken from the match's pools, each runs by
// itself once CastDamage has told it who cast it, and goes back when its time is up or what it made is gone.
#pragma once

#include "game/core/OptimizeGroup.h"
#include "game/core/Unit.h"
#include "game/data/CharacterTypes.h"
#include "game/data/MagicRecords.h"
#include "game/data/TownTypes.h"

#include <vector>

namespace brakken {

class BulletBlock;
class Character;
class LineRenderer;

// An effect that plays because it is there.
class ParticlePoolUnit : public PoolUnitBase {};

class SkillUnit : public PoolUnitBase {
public:
    static void Describe(Fields& f);

protected:
    // Binds it to its caster and shows its particles as rich as he is near.
    void Begin(Character& caster, Magic* magic, const Vec3& position);
    void EnterMagicDict();  // can be found by its kind, until it is returned
    void LeaveMagicDict();

    LivingRef<Character> m_pCaster;
    Magic* m_pMagic = nullptr;  // as the caster has learnt it
    Team m_eCasterTeam = Team::None;
    OptimizeGroup m_pOptimizeGroup;
};

// Its owner strikes faster for as long as he lives.
class FasterAttack : public SkillUnit {
public:
    void CastDamage(Character& owner, Magic& magic);
    void Update() override;
};

// Fighters like the caster, around him.
class Clone : public SkillUnit {
public:
    void CastDamage(Character& caster, Magic& magic, int wantedCount);
    void Update() override;

private:
    std::vector<LivingRef<Character>> m_pCloneList;
};

class Summon : public SkillUnit {
public:
    void CastDamage(Character& caster, Magic& magic, ECharacterType type);
    void Update() override;

private:
    LivingRef<Character> m_pSummonCharacter;
};

class SilenceSpell : public SkillUnit {
public:
    void CastDamage(Character& caster);
    void Update() override;
};

class HealCircle : public SkillUnit {
public:
    void CastDamage(Character& caster, Magic& magic);
    void Update() override;
    void OnPush() override;

private:
    float m_fLastHealTime = 0;
};

// Zaps the nearest enemy once a second.
class ElectronicGuard : public SkillUnit {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& caster, Magic& magic, const Vec3& position);
    void Update() override;
    void OnPush() override;

private:
    Ref<LineRenderer> m_pLine;
    LivingRef<Character> m_pNearestTarget;
    float m_fNearestTargetTime = 0;
    float m_fNextZapTime = 0;
};

// Goes before its caster and stops what flies at him.
class EnergyShield : public SkillUnit {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& caster);
    void Update() override;

private:
    Ref<BulletBlock> m_pBulletBlock;
};

class DecelerationArea : public SkillUnit {
public:
    void CastDamage(Character& caster, Magic& magic, const Vec3& position, const Quat& rotation);
    void Update() override;
    void OnPush() override;
    Vec3 m_vCastPos{0};
};

class CeleritySpell : public SkillUnit {
public:
    void CastDamage(Character& caster, Magic& magic);
    void Update() override;
    void OnPush() override;
};

}  // namespace brakken
