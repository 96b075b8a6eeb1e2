// What is shot and flies by itself: bullets, arrows, rockets, missiles.
//
// Taken from the match's pools for as long as it may fly, it is sent off by Shot. In each frame it goes on, and
// whatever the line over its way meets first is hit: a posed body, a shield, the ground.
#pragma once

#include "engine/physics/Physics.h"
#include "engine/sound/AudioClip.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/TownTypes.h"

#include <vector>

namespace brakken {

class AudioSource;
class Character;
class Item;
class MeshRenderer;
class ParticleSystem;
class Role;
class Shield;
class TrailRenderer;

class Projectile : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void OnNewInstance() override;
    void Update() override;

    // `direction` has length 1. Speed, attack and penetration are those of the item in his hand.
    virtual void Shot(Role& caster, const Vec3& position, const Vec3& direction);
    void PlayFlyAudio();  // it passes close by the player: arrows and rockets silently

protected:
    enum class EImpact { Surface = 3, Shield = 4 };

    // One frame's way, and what it meets. It may turn to where it flies.
    void Fly(float drop, bool turn);
    virtual void OnImpact();
    virtual void HitCharacter(Character& target);  // an enemy
    virtual void PlayImpact(EImpact kind);

    LivingRef<Role> m_pCaster;
    Team m_eCasterTeam = Team::None;
    LivingRef<Item> m_pWeapon;  // that it was shot with
    float m_fSpeed = 0;
    float m_fAttack = 0;
    Vec3 m_vPosition{0}, m_vDirection{0};
    RayHit m_vRaycastHit;
    float m_fSpeedY = 0;  // how fast its way bends down
    Ref<AudioSource> m_pAudioSource;

private:
    int m_iPenetrateLeft = 0;          // from 2 on it goes through bodies
    std::vector<int> m_pHitUnitIdSet;  // those that it went through
    std::vector<std::shared_ptr<const AudioClip>> m_pAudioClipArray;
};

class Bullet : public Projectile {
public:
    static void Describe(Fields& f);
    void OnPush() override;

private:
    std::vector<Ref<TrailRenderer>> m_pTrailRendererArray;
};

// It sticks in whatever it hits, and stays there.
class Arrow : public Projectile {
public:
    static void Describe(Fields& f);
    void Update() override;
    void OnPush() override;
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;

protected:
    void OnImpact() override;

private:
    void StickIn(Character& target);
    void StickIn(Shield& shield);
    void Stick(Transform* place);

    Ref<TrailRenderer> m_pTrailRenderer;  // of the player's arrows
    bool m_bStopped = true;
};

// It bursts at the first touch.
class Rocket : public Projectile {
public:
    static void Describe(Fields& f);
    void OnPush() override;
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;

protected:
    void OnImpact() override;

private:
    float m_fExplosionRadius = 5;
    Ref<TrailRenderer> m_pTrailRenderer;
    Ref<MeshRenderer> m_pMeshRenderer;
    Ref<ParticleSystem> m_pParticleSystem;  // exhaust
};

// It leaves upwards, somewhere aside, and bends toward what its caster aimed at.
class Missile : public Projectile {
public:
    void Update() override;
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;

private:
    Vec3 m_vTargetDirection{0};
    Vec3 m_vAimedPoint{0};
    float m_fTurnRate = 0;
};

}  // namespace brakken
