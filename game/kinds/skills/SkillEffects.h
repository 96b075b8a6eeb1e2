// What a cast skill leaves in the world: fields, guards, shields, creatures. Taken from the match's pools, each runs by
// itself once CastDamage has told it who cast it, and goes back when its time is up or what it made is gone.
#pragma once

#include "game/base/core/Lent.h"
#include "game/base/core/OptimizeGroup.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/MagicRecords.h"
#include "game/tables/data/TownTypes.h"

#include <string_view>
#include <vector>

namespace brakken {

class BulletBlock;
class Character;
class LineRenderer;
class Role;

// That of a move, facing where he faces, so far ahead of his hips.
void ShowMove(std::string_view effect, const Character& character, float ahead);

// Its owner strikes faster for as long as he lives.
class FasterAttack : public PoolUnitBase {
public:
    void CastDamage(Character& owner, const Magic& magic);
    void Update() override;

private:
    LivingRef<Character> m_pOwner;
    float m_fAttackSpeedRate = 1;
    bool m_bStruck = false;
};

class SkillUnit : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void OnPush() override;

protected:
    // Shows it there, as rich as its caster is near.
    void Begin(Character& caster, const Vec3& position);
    // Others can find it by the kind of skill, until it is returned.
    void EnterMagicDict(const Magic& magic);
    // The caster's skill counts it while it is there, so that there are never too many.
    void CountFor(Magic& magic);
    bool IsOver() const;
    bool HasCaster() const;  // alive
    // Of its own side, or of all others.
    Lent<Character*> Around(float radius, bool mates) const;

    LivingRef<Character> m_pCaster;
    Team m_eCasterTeam = Team::None;

private:
    MagicType m_eListedMagic = kNoMagic;
    Magic* m_pCountingMagic = nullptr;
    OptimizeGroup m_pOptimizeGroup;
};

// Fighters like the caster, around him.
class Clone : public SkillUnit {
public:
    void CastDamage(Character& caster, Magic& magic, int wantedCount);
    void Update() override;

private:
    Magic* m_pMagic = nullptr;  // as the caster has learnt it
    std::vector<LivingRef<Character>> m_pCloneList;
};

class Summon : public SkillUnit {
public:
    void CastDamage(Character& caster, Magic& magic, ECharacterType type);
    void Update() override;

private:
    Magic* m_pMagic = nullptr;
    LivingRef<Character> m_pSummonCharacter;
};

class SilenceSpell : public SkillUnit {
public:
    void CastDamage(Character& caster);
    void Update() override;
};

class HealCircle : public SkillUnit {
public:
    void CastDamage(Character& caster, const Magic& magic);
    void Update() override;

private:
    float m_fLastHealTime = 0;
    float m_fHeal = 0;
};

// Zaps the nearest enemy once a second.
class ElectronicGuard : public SkillUnit {
public:
    static void Describe(Fields& f);
    void CastDamage(Character& caster, Magic& magic, const Vec3& position);
    void Update() override;
    void OnPush() override;

private:
    Character* FindTarget();
    void Zap(Character& target);

    float m_fAttack = 0;
    Ref<LineRenderer> m_pLine;
    LivingRef<Character> m_pNearestTarget;
    float m_fNearestTargetTime = 0;
    float m_fNextZapTime = 0;
};

// Stops what the caster's enemies shoot.
class BlockingUnit : public SkillUnit {
public:
    static void Describe(Fields& f);

protected:
    void Raise(Character& caster, const Vec3& position);

private:
    Ref<BulletBlock> m_pBulletBlock;
};

// Goes before its caster.
class EnergyShield : public BlockingUnit {
public:
    void CastDamage(Character& caster);
    void Update() override;
};

class DecelerationArea : public SkillUnit {
public:
    void CastDamage(Character& caster, const Magic& magic, const Vec3& position, const Quat& rotation);
    void Update() override;

private:
    Vec3 m_vCastPos{0};
};

class CeleritySpell : public SkillUnit {
public:
    void CastDamage(Character& caster, const Magic& magic);
    void Update() override;
};

// Keeps out also whoever comes to its rim.
class ShieldingField : public BlockingUnit {
public:
    void CastDamage(Character& caster);
    void Update() override;

private:
    float m_fActiveTime = 0;
};

void EndDogMagic(const Role& role);  // now, if he is a dog; who has died as one has only his things again

void RegisterSkillEffects();

}  // namespace brakken
