/*
 * Plays the dust, holes and sounds of a hit, enters noises in a registry, and counts down what a
 * missile block can take. The pooled units start their work when used and undo it in OnPush, so
 * that nothing plays on or stays listed once they are back in the pool.
 */
#include "game/base/effects/ImpactEffects.h"

#include "engine/render/Particles.h"
#include "engine/scene/Random.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"

namespace brakken {

void ImpactEffect::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Debris", &ImpactEffect::m_pDebris);
    f("Hole", &ImpactEffect::m_pHole);
}

void ImpactEffect::Play(int detail) {
    constexpr int kNothing = 1, kAll = 3;
    if (detail != kNothing) m_pDebris->Play();
    if (detail == kAll) m_pHole->Play();
}

void ImpactEffect::OnPush() {
    m_pDebris->Clear();
    m_pHole->Clear();
}

void Blood::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("BulletImpactAudioClipArray", &Blood::m_pBulletImpactAudioClipArray);
    f("MeleeImpactAudioClipArray", &Blood::m_pMeleeImpactAudioClipArray);
    f("AudioSource", &Blood::m_pAudioSource);
}

void Blood::PlayAudio(ImpactType kind) {
    // Only Melee counts as a blade; None is treated like a bullet and gets its delay.
    const bool byBlade = kind == ImpactType::Melee;
    const auto& clips = byBlade ? m_pMeleeImpactAudioClipArray : m_pBulletImpactAudioClipArray;
    // Without clips there is nothing to pick from, and the source is left as it was.
    if (clips.empty()) return;
    m_pAudioSource->m_pClip = Random::OneOf(clips);
    m_pAudioSource->PlayDelayed(byBlade ? 0 : 0.15f);
}

void Blood::OnPush() {
    m_pAudioSource->Stop();
}

void Noise::OnNewInstance() {
    Registry::Enter(*this);
}

void Noise::OnPop() {
    // A unit leaves the registry at each push, so it has to enter again when it is reused.
    Registry::Enter(*this);
}

void Noise::OnPush() {
    Registry::Leave(*this);
}

void BulletBlock::Describe(Fields& f) {
    f("Team", &BulletBlock::m_eTeam);
    f("Health", &BulletBlock::m_fHealth);
}

void BulletBlock::SetHealth(float health) {
    m_fHealth = health;
    // The new health is stored first, so the callback can read it. It runs at each call that ends
    // at 0 or below.
    if (health <= 0 && m_pDieCallBackAction) m_pDieCallBackAction();
}

void RegisterImpactEffects() {
    RegisterPooled<ImpactEffect>("ImpactEffect", "Impact/Concrete");
    RegisterPooled<Blood>("Blood", "Impact/Blood");
    RegisterPooled<HeadBlood>("HeadBlood", "Impact/HeadBlood");
    RegisterPooled<Noise>("Noise", "Common/Noise");
    RegisterComponent<BulletBlock>("BulletBlock");
}

}  // namespace brakken
