// Shapes of effects: from a row of the table to particles.
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "game/base/effects/EffectLooks.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EEffectShape;

constexpr uint32_t kDust = 0xC2AE8C, kEarth = 0x4A4038, kSoot = 0x6A5E54, kGray = 0xB9B4AC, kSpark = 0xFFF0C0,
                   kWhite = 0xFFFFFF;

// What comes of one particle, from its beginning to its end.
struct Fate {
    // Makers fill these by position, as in {{0.2f, 0.35f}, size, 2, 0.55f}: life, size, growth,
    // first alpha. A new field therefore belongs at the end. Where the end alpha is left out it is
    // 0, and the particle fades away.
    Vec2 m_vLife{1, 1};
    Vec2 m_vSize{0.1f, 0.1f};
    float m_fGrowth = 1;
    float m_fAlpha = 1, m_fEndAlpha = 0;
};

// Its methods build on each other: Burst and Still start from Particle, Motes and Ring from Burst,
// Circling from Still. It holds only a reference, so the row must outlive it; ParticlesOf makes
// one for a single call.
struct Maker {
    const EffectLook& m_Look;

    // A blank to begin with: no rate, speed or radius, in the row's colour and for its seconds.
    // The burst isn't set here, so whoever calls this directly must set m_iBurst, as Burst and
    // Still do.
    ParticleLook Particle(ESprite sprite, const Fate& fate) const {
        ParticleLook made;
        made.m_eSprite = sprite;
        made.m_fRate = 0;
        made.m_fDuration = m_Look.m_fSeconds;
        made.m_fRadius = 0;
        made.m_vSpeed = {0, 0};
        made.m_vLife = fate.m_vLife;
        made.m_vSize = fate.m_vSize;
        made.m_fGrowth = fate.m_fGrowth;
        made.m_Color = Hex(m_Look.m_iColor, fate.m_fAlpha);
        made.m_EndColor = Hex(m_Look.m_iColor, fate.m_fEndAlpha);
        return made;
    }

    // So many at once, thrown up within that angle.
    ParticleLook Burst(ESprite sprite, int count, const Vec2& speed, float spread, const Fate& fate) const {
        ParticleLook made = Particle(sprite, fate);
        made.m_iBurst = count;
        made.m_vSpeed = speed;
        made.m_fSpread = spread;
        return made;
    }

    // So many a second, rising in a circle around whoever has them.
    ParticleLook Motes(ESprite sprite, float rate, const Vec2& speed, float spread, const Fate& fate) const {
        ParticleLook made = Burst(sprite, 0, speed, spread, fate);
        made.m_fRate = rate;
        made.m_fRadius = m_Look.m_fSize;
        made.m_bFlatRadius = made.m_bFollows = true;
        return made;
    }

    // One that is there as long as the effect.
    ParticleLook Still(ESprite sprite, float size, float alpha) const {
        // With a life as long as the effect and the same alpha at both ends it never fades:
        // "StunStar" with 60 seconds keeps its stars for a minute.
        const float seconds = m_Look.m_fSeconds;
        ParticleLook made = Particle(sprite, {{seconds, seconds}, {size, size}, 1, alpha, alpha});
        made.m_iBurst = 1;
        made.m_bFollows = true;
        return made;
    }

    // So many signs on a circle around whoever has them, as long as the effect.
    ParticleLook Circling(int count, float radius, float size, float orbit) const {
        ParticleLook made = Still(m_Look.m_eSign, size, 1);
        made.m_iBurst = count;
        made.m_fRadius = radius;
        made.m_bOnRim = true;
        made.m_fOrbit = orbit;
        return made;
    }

    // Signs that begin on a circle, and rise or run out from it.
    ParticleLook Ring(int count, float radius, float outward, float rise, const Fate& fate) const {
        // Spread 0 sends them straight up at `rise`. Sideways they move by m_fOutward alone; a
        // negative one draws them in, as in MakePull.
        ParticleLook made = Burst(m_Look.m_eSign, count, {rise, rise}, 0, fate);
        made.m_fRadius = radius;
        made.m_bOnRim = true;
        made.m_fOutward = outward;
        return made;
    }
};

// Gravity, in metres and seconds. Like the helpers below it changes a copy, so the returned look
// is the one to use.
ParticleLook Falling(ParticleLook look) {
    look.m_fRise = -9.8f;
    return look;
}

// Slows down in the air and drifts.
ParticleLook Airy(ParticleLook look, float radius, float drag, float rise) {
    look.m_fRadius = radius;
    look.m_fDrag = drag;
    look.m_fRise = rise;
    return look;
}

// Keeps both alphas, so a fade set by the Fate survives the new colours.
ParticleLook Painted(ParticleLook look, uint32_t from, uint32_t to) {
    look.m_Color = Hex(from, look.m_Color.a);
    look.m_EndColor = Hex(to, look.m_EndColor.a);
    return look;
}

ParticleLook Stretched(ParticleLook look, float stretch) {
    look.m_fStretch = stretch;
    return look;
}

ParticleLook Lit(ParticleLook look, float range) {
    look.m_fLight = range;
    return look;
}

ParticleLook Lying(ParticleLook look) {
    look.m_bFlat = true;
    return look;
}

// Turns a burst into a stream. The count given to Burst or Ring no longer matters then: the 3
// signs of MakeDash become 14 a second.
ParticleLook Steady(ParticleLook look, float rate) {
    look.m_iBurst = 0;
    look.m_fRate = rate;
    return look;
}

// For a moment: here it met.
ParticleLook Flash(const Maker& make, ESprite sprite, float size) {
    const Fate fate{{0.08f, 0.08f}, Vec2(size), 1.5f, 0.9f};
    return Painted(make.Burst(sprite, 1, {0, 0}, 0, fate), kSpark, kSpark);
}

using Particles = std::vector<ParticleLook>;

// The row's size scales the drops and their speed: "HeadBlood" at 1.3 throws them at 1.95 to 5.2.
Particles MakeDrops(const Maker& make) {  // few and dark: a blow, not a slaughter
    const float size = make.m_Look.m_fSize;
    const ParticleLook mist =
        make.Burst(ESprite::Puff, 4, {0.3f, 1}, 60, {{0.2f, 0.35f}, Vec2(0.10f, 0.16f) * size, 2, 0.55f});
    return {mist, Flash(make, ESprite::Glow, 0.2f),
            Falling(make.Burst(ESprite::Puff, 12, Vec2(1.5f, 4) * size, 75,
                               {{0.35f, 0.6f}, Vec2(0.025f, 0.05f) * size, 0.5f, 1, 0.6f}))};
}

Particles MakeDust(const Maker& make) {
    const ParticleLook cloud =
        make.Burst(ESprite::Puff, 8, {0.5f, 1.8f}, 55, {{0.4f, 0.9f}, {0.06f, 0.13f}, 2.6f, 0.7f});
    const ParticleLook crumbs =
        make.Burst(ESprite::Puff, 7, {1.5f, 3.5f}, 50, {{0.5f, 0.8f}, {0.015f, 0.035f}, 1, 1, 0.8f});
    return {Airy(cloud, 0, 3, -0.5f), Painted(Falling(crumbs), kEarth, kEarth)};
}

Particles MakeSplinters(const Maker& make) {
    const ParticleLook chips =
        make.Burst(ESprite::Puff, 9, {1.5f, 4}, 65, {{0.3f, 0.55f}, {0.02f, 0.045f}, 0.7f, 1, 0.8f});
    ParticleLook sparks = make.Burst(ESprite::Streak, 12, {2.5f, 6}, 80, {{0.1f, 0.22f}, {0.015f, 0.025f}, 1, 1});
    sparks.m_fStretch = 0.03f;
    return {Falling(chips), Painted(Falling(sparks), kSpark, kSpark), Flash(make, ESprite::Spark, 0.18f)};
}

// Speeds, sizes and light grow with the row's size, the counts don't: "FlashExplosion" at 2 throws
// its fire at 1.6 to 4.4 and lights a range of 5.
Particles MakeBlast(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    const ParticleLook fire = make.Burst(ESprite::Puff, 14, Vec2(0.8f, 2.2f) * size, 100,
                                         {{0.4f, 0.8f}, Vec2(0.12f, 0.22f) * size, 2.2f, 0.8f});
    const ParticleLook flash = make.Burst(ESprite::Glow, 1, {0, 0}, 0, {{0.2f, 0.2f}, Vec2(0.8f) * size, 1.6f, 0.9f});
    const ParticleLook signs = make.Burst(make.m_Look.m_eSign, 9, Vec2(1.6f, 2.6f) * size, 80,
                                          {{0.5f, 0.75f}, Vec2(0.08f, 0.12f) * size, 0.6f, 1, 0.6f});
    return {Painted(Airy(fire, size * 0.15f, 4, 0.8f), make.m_Look.m_iColor, kSoot), Lit(flash, size * 2.5f),
            Stretched(Airy(signs, size * 0.15f, 3, -2), 0.001f)};
}

Particles MakeSmoke(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    ParticleLook cloud = make.Burst(ESprite::Puff, 14, Vec2(0.2f, 0.8f) * size, 180,
                                    {{0.7f, 1.4f}, Vec2(0.18f, 0.32f) * size, 1.9f, 0.8f});
    // A single burst is gone after 1.4 seconds at the latest, so a longer effect must be fed:
    // "PoisonGas" begins with 8 puffs and adds 6 a second.
    if (make.m_Look.m_fSeconds > 1) {  // one sees through what stays
        cloud.m_iBurst = 8;
        cloud.m_fRate = 6;
        cloud.m_Color.a = 0.3f;
    }
    if (make.m_Look.m_eSign == ESprite::Puff) return {Airy(cloud, size * 0.4f, 2, 0.5f)};
    ParticleLook signs = make.Ring(3, size * 0.35f, 0.3f, 0.5f, {{0.9f, 1.2f}, {0.2f, 0.26f}, 1, 1});
    if (make.m_Look.m_fSeconds > 1) signs = Steady(signs, 3);
    return {Airy(cloud, size * 0.4f, 2, 0.5f), signs};
}

Particles MakeRocket(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    // Below 0.12 the size no longer shrinks the exhaust: "Missile" at 0.1 gets puffs of 0.06 to
    // 0.108, as if it were 0.12. The trail comes from AddEffectParts.
    ParticleLook exhaust = make.Burst(make.m_Look.m_eSign, 0, {0.1f, 0.5f}, 180,
                                      {{0.3f, 0.6f}, Vec2(0.5f, 0.9f) * std::max(size, 0.12f), 2.2f});
    exhaust.m_fRate = make.m_Look.m_eSign == ESprite::Puff ? 40 : 22;
    return {Painted(exhaust, make.m_Look.m_iColor, kGray)};
}

Particles MakeBall(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    ParticleLook tail =
        make.Burst(ESprite::Glow, 0, {0.1f, 0.4f}, 180, {{0.25f, 0.5f}, Vec2(0.5f, 0.9f) * size, 0.2f, 0.8f});
    tail.m_fRate = 24;
    ParticleLook signs =
        make.Burst(make.m_Look.m_eSign, 0, {0.1f, 0.3f}, 180, {{0.35f, 0.45f}, Vec2(0.65f) * size, 0.4f, 0.95f, 0.6f});
    signs.m_fRate = 11;
    const ParticleLook halo = make.Still(ESprite::Glow, 2.6f * size, 0.3f);
    // A thing of its own is its head.
    if (!make.m_Look.m_sMesh.empty()) return {signs, tail};
    return {make.Still(make.m_Look.m_eSign, size, 1), Lit(halo, 3), tail, signs};
}

Particles MakeArea(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    // Grows with the area up to 1.9: "CeleritySpell" at 4 gets 1.44, "HealCircle" at 7 would get
    // 2.52 and is held at 1.9. The rate below is capped likewise, at 8 a second.
    const float middle = std::min(size * 0.36f, 1.9f);
    ParticleLook rising = make.Motes(make.m_Look.m_eSign, std::min(2 + size, 8.0f), {0.5f, 0.9f}, 4,
                                     {{1.0f, 1.4f}, {0.17f, 0.22f}, 0.8f, 1, 0.5f});
    rising.m_fRadius = size * 0.9f;
    return {Lying(make.Still(make.m_Look.m_eSign, middle, 0.9f)), rising};
}

Particles MakeAura(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    ParticleLook signs = Steady(make.Ring(0, size, 0, 0.9f, {{1, 1.2f}, {0.19f, 0.22f}, 0.8f, 1, 0.6f}), 4);
    // Ring doesn't make its signs follow, but these must stay with the body when it walks.
    signs.m_bFollows = true;
    return {signs};
}

// The row's size is that of one sign here, and the circle is fixed at 0.3. In MakeWard the size is
// the circle, and the signs are reckoned from it.
Particles MakeStars(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    return {make.Circling(3, 0.3f, size, 150)};
}

Particles MakeWard(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    return {make.Circling(size < 0.5f ? 3 : 4, size, std::clamp(size * 0.35f, 0.16f, 0.27f), 80)};
}

// Thrown upward like the rest; LieOf turns it forward. Speed times life gives the reach: 6 times
// 0.7 to 8 times 0.9, about 4 to 7 metres.
Particles MakeStream(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    ParticleLook signs = Steady(
        make.Burst(make.m_Look.m_eSign, 0, {6, 8}, 5, {{0.7f, 0.9f}, Vec2(0.8f, 1.2f) * size, 3.4f, 1, 0.2f}), 22);
    const ParticleLook glow =
        Steady(make.Burst(ESprite::Glow, 0, {6, 8}, 3, {{0.5f, 0.7f}, Vec2(1.6f, 2.4f) * size, 2.5f, 0.8f}), 14);
    return {Stretched(signs, 0.001f), Lit(glow, 4)};
}

Particles MakeThing(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    if (make.m_Look.m_eSign == ESprite::Puff) return {};
    // A short effect would be over before 3 a second brought one sign; in 0.2 seconds, 30 a second
    // bring 6.
    ParticleLook rising = Steady(make.Ring(0, size, 0, 0.5f, {{0.9f, 1.2f}, {0.13f, 0.17f}, 0.6f, 1, 0.2f}),
                                 make.m_Look.m_fSeconds < 1 ? 30 : 3);
    return {rising};
}

Particles MakeSlash(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    const ParticleLook sweep =
        make.Burst(make.m_Look.m_eSign, 1, {1.5f, 1.5f}, 0, {{0.25f, 0.25f}, Vec2(size), 1.35f, 1, 0.1f});
    ParticleLook sparks = make.Burst(ESprite::Streak, 7, {2.5f, 5}, 45, {{0.14f, 0.24f}, {0.02f, 0.03f}, 1, 1});
    return {sweep, Painted(Stretched(sparks, 0.04f), kSpark, kSpark)};
}

// Ring and signs reach the rim together. "EchoStomp" at 6 takes 0.35 + 0.18 = 0.53 seconds: the
// ring starts at 1.5 and grows fourfold to 6, the signs start at 1.5 and run the other 4.5 in that
// time. Change the 0.25, the 0.75 and the growth of 4 only together.
Particles MakeWave(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    const float seconds = 0.35f + size * 0.03f;
    const ParticleLook ring =
        make.Burst(ESprite::Ring, 1, {0, 0}, 0, {Vec2(seconds), Vec2(size * 0.25f), 4, 0.9f, 0.1f});
    const ParticleLook signs = make.Ring(size > 2 ? 10 : 6, size * 0.25f, size * 0.75f / seconds, 0.6f,
                                         {Vec2(seconds), Vec2(std::clamp(size * 0.07f, 0.14f, 0.34f)), 1.3f, 1, 0.5f});
    const ParticleLook dust =
        make.Burst(ESprite::Puff, size > 2 ? 12 : 5, {0.4f, 1.2f}, 80, {{0.5f, 0.9f}, Vec2(0.2f, 0.4f), 1.8f, 0.5f});
    return {signs, ring, Painted(Airy(dust, size * 0.3f, 2, 0), kDust, kDust)};
}

// The signs would need 0.6 seconds to the middle but live 0.55, so they vanish just before it
// instead of shooting out on the far side. "FlashBack" at 1.5 draws them in at 2.5 a second and
// leaves 0.125.
Particles MakePull(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    ParticleLook signs =
        Steady(make.Ring(0, size, -size / 0.6f, 0, {{0.55f, 0.55f}, Vec2(0.17f, 0.2f), 0.5f, 1, 1}), 16);
    signs.m_bFollows = true;
    signs.m_fOrbit = 150;
    ParticleLook middle = make.Still(make.m_Look.m_eSign, 0.32f, 1);
    middle.m_fSpin = make.m_Look.m_eSign == ESprite::Spiral ? 300.0f : 0.0f;
    return {middle, signs, make.Still(ESprite::Glow, 0.9f, 0.7f)};
}

Particles MakeColumn(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    const ParticleLook beams = make.Burst(ESprite::Line, 8, {2, 4}, 0, {{0.5f, 0.8f}, {0.05f, 0.08f}, 1, 0.8f});
    ParticleLook upright = Stretched(beams, 0.22f);
    upright.m_fRadius = size;
    upright.m_bOnRim = true;
    const ParticleLook signs = make.Ring(5, size, 0, 1.3f, {{0.9f, 1.1f}, {0.22f, 0.26f}, 0.9f, 1, 0.7f});
    const ParticleLook foot = make.Burst(ESprite::Puff, 8, {0.3f, 0.8f}, 90, {{0.6f, 1.1f}, {0.25f, 0.4f}, 1.7f, 0.7f});
    return {signs, Lit(upright, 4), Airy(foot, size * 0.6f, 2, 0.2f)};
}

Particles MakeDash(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    ParticleLook signs = make.Burst(make.m_Look.m_eSign, 3, {1.5f, 5}, 3, {{0.35f, 0.45f}, Vec2(size), 0.8f, 1, 0.2f});
    ParticleLook streaks = make.Burst(ESprite::Streak, 9, {4, 8}, 4, {{0.25f, 0.4f}, {0.025f, 0.04f}, 1, 0.9f});
    streaks.m_fRadius = 0.55f;
    // A dash that lasts sheds signs all along its way: "SlideShovel" with 0.5 seconds streams,
    // "DashMove" with 0.2 leaves one burst of 3 signs and 9 streaks.
    if (make.m_Look.m_fSeconds > 0.3f) {
        signs = Steady(signs, 14);
        streaks = Steady(streaks, 24);
    }
    return {Stretched(signs, 0.001f), Painted(Stretched(streaks, 0.1f), make.m_Look.m_iColor, kWhite)};
}

// Flames and smoke both stream, thrown down by LieOf's half turn. Only the flames take size and
// colour from the row.
Particles MakeJet(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    ParticleLook flames =
        Steady(make.Burst(make.m_Look.m_eSign, 0, {3, 4}, 6, {{0.25f, 0.4f}, Vec2(1, 1.3f) * size, 0.5f, 1, 0.4f}), 26);
    flames.m_fRadius = 0.16f;
    ParticleLook smoke = Steady(make.Burst(ESprite::Puff, 0, {2, 3}, 15, {{0.7f, 1.1f}, {0.12f, 0.18f}, 3, 0.6f}), 12);
    return {Stretched(flames, 0.001f), Painted(smoke, kGray, kGray)};
}

Particles MakeFall(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    // Slow enough to stand in the air, drawn out to the ground.
    const ParticleLook bolt =
        make.Burst(make.m_Look.m_eSign, 1, {0.1f, 0.1f}, 0, {{0.22f, 0.22f}, Vec2(size), 1, 1, 0.4f});
    const ParticleLook flash = make.Burst(ESprite::Glow, 1, {0, 0}, 0, {{0.2f, 0.2f}, Vec2(2.2f), 1.2f, 0.8f});
    return {Stretched(bolt, 24), Lit(flash, 6)};
}

Particles MakeMuzzle(const Maker& make) {
    const float size = make.m_Look.m_fSize;
    const ParticleLook flame =
        make.Burst(make.m_Look.m_eSign, 3, {2, 5}, 14, {{0.05f, 0.07f}, Vec2(1, 1.6f) * size, 1.3f, 1, 0.8f});
    const ParticleLook smoke =
        make.Burst(ESprite::Puff, 3, {0.6f, 1.6f}, 12, {{0.3f, 0.5f}, {0.05f, 0.08f}, 2.5f, 0.5f});
    return {Stretched(flame, 0.05f), Lit(Flash(make, ESprite::Glow, 0.3f), 3), Painted(smoke, kGray, kGray)};
}

struct ShapeRow {
    EEffectShape m_eShape;
    Particles (*m_pMake)(const Maker& make);
};
// Unseen and Missile have no row here and so no particles; AddEffectParts gives a missile its
// trail. A new shape needs a row and, unless it goes up from the middle, a case in LieOf.
constexpr ShapeRow kShapes[] = {
    {Drops, MakeDrops},   {Dust, MakeDust},     {Splinters, MakeSplinters}, {Blast, MakeBlast}, {Smoke, MakeSmoke},
    {Rocket, MakeRocket}, {Ball, MakeBall},     {Area, MakeArea},           {Aura, MakeAura},   {Stars, MakeStars},
    {Ward, MakeWard},     {Stream, MakeStream}, {Thing, MakeThing},         {Wall, MakeThing},  {Slash, MakeSlash},
    {Wave, MakeWave},     {Pull, MakePull},     {Column, MakeColumn},       {Dash, MakeDash},   {Jet, MakeJet},
    {Fall, MakeFall},     {Muzzle, MakeMuzzle},
};

}  // namespace

std::vector<ParticleLook> ParticlesOf(const EffectLook& look) {
    for (const ShapeRow& row : kShapes) {
        if (row.m_eShape == look.m_eShape) return row.m_pMake({look});
    }
    return {};
}

namespace {

// How an effect's particles lie within it.
struct Lie {
    Vec3 m_vPosition{0};
    float m_fLean = 0;  // degrees: 90 throws them forward
};

// The makers throw upward or not at all; turning the whole part around its x axis gives the
// direction, so they need not know it.
Lie LieOf(EEffectShape shape) {
    switch (shape) {
        case Drops:  // away from what was hit
        case Dust:
        case Splinters:
        case Slash:
        case Stream:
        case Muzzle:
            return {Vec3(0), 90};
        case Dash:
            return {Vec3(0), -90};
        case Jet:
            return {Vec3(0), 180};
        case Fall:
            return {{0, 2.3f, 0}, 0};
        default:
            return {};
    }
}

// Shoots up out of the ground.
class Sprout : public Component {
public:
    static void Describe(Fields&) {}
    // Counted from each enabling, so an object that is switched off and on again grows anew.
    void OnEnabled() override { m_fStart = Time::Now(); }
    void LateUpdate() override {
        constexpr float kSeconds = 0.18f;
        const float share = Clamp01((Time::Now() - m_fStart) / kSeconds);
        // Fast at first, then slower: half the time gives 0.5 times 1.5 = 0.75 of the height, and
        // 0.02 keeps the scale off zero. Once grown, the share stays 1 and the scale is left
        // alone.
        if (share != m_fShare) GetTransform().SetLocalScale({1, std::max(share * (2 - share), 0.02f), 1});
        m_fShare = share;
    }

private:
    float m_fStart = 0, m_fShare = 1;
};

}  // namespace

void RegisterEffectParts() {
    RegisterComponent<Sprout>("Sprout");
}

// Each look gets a child object of its own, since the lean turns the whole object. The systems
// come back in the order of ParticlesOf and belong to their objects, not to the caller.
std::vector<ParticleSystem*> AddEffectParts(Object& top, const EffectLook& look, bool asTemplate) {
    const auto add = [&](const std::string& name) {
        Object* part =
            asTemplate ? World::CreateTemplate(name, &top.GetTransform()) : World::Create(name, &top.GetTransform());
        part->GetTransform().SetLocalPosition(Vec3(0));
        return part;
    };
    const Lie lie = LieOf(look.m_eShape);
    std::vector<ParticleSystem*> systems;
    for (const ParticleLook& particles : ParticlesOf(look)) {
        Object* part = add("Particles" + std::to_string(systems.size()));
        part->GetTransform().SetLocalPosition(lie.m_vPosition);
        part->GetTransform().SetLocalEuler({lie.m_fLean, 0, 0});
        systems.push_back(part->AddComponent<ParticleSystem>());
        systems.back()->m_Look = particles;
        systems.back()->m_bPlayOnEnable = false;
    }
    if (look.m_eShape == Missile || look.m_eShape == Rocket) {
        auto* trail = top.AddComponent<TrailRenderer>();
        // For a Missile the size is the trail's width; a Rocket's trail gets 0.4 of it, so 0.048
        // at a size of 0.12.
        trail->m_fWidth = look.m_eShape == Rocket ? look.m_fSize * 0.4f : look.m_fSize;
        trail->m_Color = Hex(look.m_iColor, 0.6f);
        // Zero seconds, as in "Arrow", leave the trail its own default time.
        if (look.m_fSeconds > 0) trail->m_fTime = look.m_fSeconds;
    }
    // Only what stands on the ground grows out of it: "EnergyShield" does, the flying "Rocket"
    // with a mesh from the same folder doesn't.
    if (look.m_sMesh.starts_with("Missile/") &&
        (look.m_eShape == Thing || look.m_eShape == Wall || look.m_eShape == Area)) {
        top.AddComponent<Sprout>();
    }
    if (look.m_eShape == Area) {
        auto* ring = add("Ring")->AddComponent<GroundRing>();
        ring->m_fRadius = look.m_fSize;
        // 8 percent of the radius, at most 0.16, which is reached at 2 metres: "Meditate" at 1.3
        // gets 0.104.
        ring->m_fWidth = std::min(0.16f, look.m_fSize * 0.08f);
        ring->m_Color = Hex(look.m_iColor, 0.95f);
    }
    return systems;
}

// Writes the flag for friends too, so an object that served a foe before loses its red rims.
// Looking for one ring is enough, as AddEffectParts adds at most one.
void SetEffectSide(const Object& top, bool isFoe) {
    std::vector<ParticleSystem*> systems;
    top.GetAllInChildren(systems);
    for (ParticleSystem* system : systems) system->m_bFoe = isFoe;
    if (auto* ring = top.GetInChildren<GroundRing>()) ring->m_bFoe = isFoe;
}

}  // namespace brakken
