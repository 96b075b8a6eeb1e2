// How everything looks and sounds that the match's pools hand out: one row each. What one skill alone leaves in the
// world stands in that skill's file (RegisterEffect), all else in EffectLooks.cpp.
//
// A shape says what kind of thing happens, a sign on it which one: a green cross heals, chevrons hurry, a spiral holds
// back.
#pragma once

#include "engine/render/Particles.h"
#include "engine/scene/ComponentType.h"

#include <span>
#include <string_view>
#include <vector>

namespace brakken {

// What hurts is warm, what heals green, what guards golden; what moves blue, what hinders pink, what comes violet.
namespace tint {
inline constexpr uint32_t kFire = 0xFF9038, kAnger = 0xFF5238, kClay = 0xE8A050, kHeal = 0x9CF060, kGuard = 0xFFD75E,
                          kMove = 0x6CCBFF, kHinder = 0xF07CD0, kSummon = 0x9A78F0, kFrost = 0xD4F2FF,
                          kVenom = 0xC8F032, kNight = 0x5E4C94, kWood = 0xB98A55, kGray = 0xB9B4AC, kWhite = 0xFFFFFF;
}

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

void AddEffectLook(const EffectLook& look);
// A component of this name, and how it looks.
template <class T>
void RegisterEffect(const EffectLook& look) {
    RegisterComponent<T>(look.m_sName);
    AddEffectLook(look);
}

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
