// How everything looks and sounds that the match's pools hand out: one row each.
//
// A shape says what kind of thing happens, a sign on it which one: a green cross heals, chevrons hurry, a spiral holds
// back.
#pragma once

#include "engine/render/Particles.h"

#include <span>
#include <string_view>
#include <vector>

namespace brakken {

enum class EEffectShape : uint8_t {
    Unseen,
    Missile,  // a thing that flies, with a trail
    Rocket,   // and with an exhaust
    Ball,     // its sign flies, glows and leaves sparks behind
    Drops,    // from a wound
    Dust,
    Splinters,  // and sparks
    Blast,
    Smoke,
    Area,    // a ring on the ground, its sign in the middle and rising in it
    Aura,    // signs rise around a body
    Stars,   // and circle over a head
    Ward,    // or around the hips
    Stream,  // forward
    Thing,   // stands where it was put
    Wall,    // and bars the way
    Slash,   // one sweep
    Wave,    // runs out over the ground
    Pull,    // draws in
    Column,  // of light, around whoever appears
    Dash,    // stays behind
    Jet,     // downward
    Fall,    // out of the sky
    Muzzle
};

struct EffectLook {
    std::string_view m_sName;  // last piece of its path
    EEffectShape m_eShape = EEffectShape::Unseen;
    ESprite m_eSign = ESprite::Puff;  // none
    uint32_t m_iColor = 0xFFFFFF;
    float m_fSize = 1;     // metres, from the middle
    float m_fSeconds = 1;  // in which new particles come
    std::string_view m_sSound = {};
    std::string_view m_sMesh = {};
    std::string_view m_sComponent = {};  // where it isn't named as the effect
};

const EffectLook* FindEffectLook(std::string_view name);
const EffectLook* FindSkillLook(std::string_view family);  // "Taunt" shows a "TauntSpell"
std::span<const EffectLook> AllEffectLooks();

// The first is what counts from afar.
std::vector<ParticleLook> ParticlesOf(const EffectLook& look);

// Puts an effect's particles and its ring under an object; the particles wait until they are played.
std::vector<ParticleSystem*> AddEffectParts(Object& top, const EffectLook& look, bool asTemplate);
// Foes' signs and rings have red rims, the rings also teeth.
void SetEffectSide(const Object& top, bool isFoe);

void RegisterEffectParts();
void RegisterMissileMeshes();    // "Missile/Arrow" and so on: they point forward
void RegisterEffectShow();       // for the gallery
void RegisterEffectTemplates();  // what the match's pools copy

}  // namespace brakken
