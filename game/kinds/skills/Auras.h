// Buffs that hold as long as something else is near: a leader, a field.
#pragma once

#include "game/bodies/characters/Buffs.h"

namespace brakken {

class DecelerationArea;

// Holds while its owner is near the source, and the aura lasts.
class StrikeAuraBuff : public BuffUnitBase {
public:
    void CastDamage(Character& owner, float attack, Character& source, BuffUnitBase& aura);
    void Update() override;
    void OnPush() override;

private:
    LivingRef<Character> m_pSource;
    LivingRef<BuffUnitBase> m_pAura;
};

// Slows its owner while he is in the area.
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
    float m_fAttack = 1;
};

// Its owner lives on the blood he draws, for as long as he lives.
class BloodFrenzy : public PoolUnitBase {
public:
    void CastDamage(Character& owner, const Magic& magic);
    void Update() override;

private:
    LivingRef<Character> m_pOwner;
    float m_fShare = 0;
    bool m_bDrank = false;
};

void RegisterAuras();

}  // namespace brakken
