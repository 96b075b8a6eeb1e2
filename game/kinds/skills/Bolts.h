// What skills and staffs shoot. A bolt leaves at a speed of its own and has its own mind about whom and what it meets.
//
// Its power is settled when it leaves: its caster may do something else before it arrives.
#pragma once

#include "game/base/core/Pools.h"
#include "game/bodies/characters/Skill.h"
#include "game/kinds/combat/Hits.h"
#include "game/kinds/combat/Projectiles.h"

namespace brakken {

class Bolt : public Projectile {
public:
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;
    void SetAttack(float attack) { m_fAttack = attack; }  // instead of the weapon's
    void PlayLaunch();

protected:
    explicit Bolt(float speed = 0) : m_fOwnSpeed(speed) {}  // 0: as fast as the weapon shoots

    bool IsOwn(const RayHit& hit) const;  // its caster, his mount, what he holds
    void Burst();                         // on something hard
    void StrikeShield(Role& caster);      // of an enemy; it flies past all others
    void StrikeThing(EMet met, float attack);

private:
    float m_fOwnSpeed;
};

// To where he looks.
template <class T>
T& Shoot(Role& role, float seconds, const Vec3& from) {
    T& bolt = *Pools::Take<T>(seconds);
    bolt.Shot(role, from, ViewOf(role));
    bolt.PlayLaunch();
    return bolt;
}

class FireBall : public Bolt {};

// Heals a mate, hurts an enemy.
class HealBall : public Bolt {
public:
    HealBall() : Bolt(20) {}

protected:
    void OnImpact() override;
    virtual void Heal(Character& mate);
};

class SacreBall : public HealBall {
protected:
    void OnImpact() override;
    void Heal(Character& mate) override;
};

// Follows whom its caster looked at.
class TrackBall : public Bolt {
public:
    TrackBall() : Bolt(16) {}
    void Update() override;
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;

private:
    LivingRef<Character> m_pTarget;
};

class PoisonedDagger : public Bolt {
public:
    PoisonedDagger() : Bolt(20) {}
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;

protected:
    void OnImpact() override;
    void HitCharacter(Character& target) override;
};

}  // namespace brakken
