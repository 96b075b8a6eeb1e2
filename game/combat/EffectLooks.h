// How everything looks and sounds that the match's pools hand out: one row each.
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
    Ball,     // glows and leaves sparks behind
    Drops,    // from a wound
    Dust,
    Splinters,  // and sparks
    Blast,
    Smoke,
    Area,   // a ring on the ground and what rises in it
    Aura,   // rises around a body
    Stars,  // over a head
    Stream,
    Thing  // stands where it was put
};

struct EffectLook {
    std::string_view m_sName;  // last piece of its path
    EEffectShape m_eShape = EEffectShape::Unseen;
    uint32_t m_iColor = 0xFFFFFF;
    float m_fSize = 1;     // metres, from the middle
    float m_fSeconds = 1;  // in which new particles come
    std::string_view m_sSound = {};
    std::string_view m_sMesh = {};
    std::string_view m_sComponent = {};  // where it isn't named as the effect
};

const EffectLook* FindEffectLook(std::string_view name);
std::span<const EffectLook> AllEffectLooks();

// The first is what counts from afar.
std::vector<ParticleLook> ParticlesOf(const EffectLook& look);

void RegisterMissileMeshes();  // "Missile/Arrow" and so on: they point forward
void RegisterEffectShow();     // for the gallery

}  // namespace brakken
