// What is seen and heard where something is hit, and what stops missiles.
#pragma once

#include "engine/sound/AudioClip.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/TownTypes.h"

#include <functional>
#include <vector>

namespace brakken {

class AudioSource;
class ParticleSystem;

// An effect that plays because it is there.
class ParticlePoolUnit : public PoolUnitBase {};

// Dust, and holes in what was hit.
class ImpactEffect : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void Play(int detail);  // 1: nothing, 3: dust and a hole, else dust
    void OnPush() override;

private:
    Ref<ParticleSystem> m_pDebris, m_pHole;
};

enum class ImpactType { None, Bullet, Melee };

class Blood : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void PlayAudio(ImpactType kind);
    void OnPush() override;

private:
    std::vector<std::shared_ptr<const AudioClip>> m_pBulletImpactAudioClipArray, m_pMeleeImpactAudioClipArray;
    Ref<AudioSource> m_pAudioSource;
};

class HeadBlood : public PoolUnitBase {};

// Something loud, as others can hear it.
class Noise : public PoolUnitBase {
public:
    void OnNewInstance() override;
    void OnPop() override;
    void OnPush() override;
};

// Stops the missiles of all other teams.
class BulletBlock : public Component {
public:
    static void Describe(Fields& f);
    float Health() const { return m_fHealth; }
    void SetHealth(float health);

    Team m_eTeam = Team::None;
    std::function<void()> m_pDieCallBackAction;

private:
    float m_fHealth = 0;
};

void RegisterImpactEffects();

}  // namespace brakken
