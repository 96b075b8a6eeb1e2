/*
 * Holds a fixed table of how effects look and turns an entry into the particle layers that draw
 * it. A caller finds an entry by name, or walks through the whole table, and gives it to
 * ParticlesOf, which picks a recipe by the entry's shape. There Maker builds each layer from the
 * entry's colour, seconds and size, and small helpers return changed copies of it. The table is
 * constant and nothing else is kept between calls, so they need no order. The names of sound, mesh
 * and component are only stored here, not used.
 */
#include "game/combat/EffectLooks.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EEffectShape;

// Colours carry no alpha. That comes from the Fate of a layer and is joined to them in Hex.
constexpr uint32_t kBlood = 0x8E2F22, kDustColor = 0xC2AE8C, kFire = 0xFFA246, kHoly = 0xFFE9A8, kLeaf = 0x8FE08A,
                   kSky = 0x8FD8FF, kFrost = 0xCFEFFF, kMagic = 0xB48CFF, kVenom = 0x9CCB4A, kGoldLight = 0xFFD35C,
                   kAnger = 0xFF6A4A, kGray = 0xB9B4AC, kNight = 0x5B4A86, kWhite = 0xFFFFFF, kEarth = 0x4A4038,
                   kSoot = 0x6A5E54, kWood = 0xB98A55, kSpark = 0xFFF0C0;

// name, shape, colour, size, seconds, sound, mesh, component
constexpr EffectLook kLooks[] = {
    {"Noise"},
    {"AudioSourcePoolUnit"},

    // Hits.
    {"Blood", Drops, kBlood, 1, 0.1f},
    {"HeadBlood", Drops, kBlood, 1.3f, 0.1f},
    {"Concrete", Dust, kDustColor, 1, 0.1f, "HitGround", "", "ImpactEffect"},
    {"Shield", Splinters, kWood, 1, 0.1f, "", "", "ParticlePoolUnit"},
    {"Explosion", Blast, kFire, 3, 0.2f, "Explosion"},
    {"FlashExplosion", Blast, kWhite, 2, 0.2f, "Explosion"},
    {"SelfExplosion", Blast, kFire, 3, 0.2f, "Explosion"},
    {"TimeBombImpact", Blast, kMagic, 3, 0.2f, "Explosion", "", "Explosion"},
    {"MeteoriteFallImpact", Blast, kFire, 2, 0.2f, "Explosion", "", "PoolUnitBase"},
    {"ThunderRollingImpact", Blast, kSky, 2, 0.2f, "CastStrike"},
    {"BeamImpact", Blast, kSky, 0.5f, 0.1f},
    {"PushBombHit", Blast, kSky, 2.5f, 0.2f, "CastArea"},
    {"ShieldBoltImpact", Blast, kHoly, 1, 0.1f, "CastBuff", "", "ParticlePoolUnit"},
    {"EchoStomp", Blast, kDustColor, 3, 0.2f, "CastArea"},
    {"Earthshatter", Blast, kDustColor, 2, 0.4f, "CastArea"},
    {"PoisonGas", Smoke, kVenom, 3, 6},
    {"Smoke", Smoke, kGray, 1, 0.2f, "", "", "ParticlePoolUnit"},
    {"FlashBack", Smoke, kMagic, 1, 0.2f, "CastMove", "", "ParticlePoolUnit"},
    {"SupportTeleportation", Smoke, kSky, 1, 0.2f, "CastMove", "", "ParticlePoolUnit"},
    {"Stealth", Smoke, kNight, 1, 0.2f, "CastMove"},

    // Missiles.
    {"Arrow", Missile, 0xFFF7E0, 0.03f, 0, "", "Missile/Arrow"},
    {"Bullet", Missile, 0xFFE0A0, 0.03f, 0, "ArrowFly"},
    {"Rocket", Rocket, kFire, 0.12f, 0, "", "Missile/Rocket"},
    {"EnergyRocket", Rocket, kSky, 0.16f, 0, "", "Missile/Rocket", "Rocket"},
    {"Missile", Rocket, kFire, 0.1f, 0, "", "Missile/Rocket"},
    {"StunKnife", Missile, kGoldLight, 0.05f, 0, "Throw", "Missile/Knife"},
    {"PoisonedDagger", Missile, kVenom, 0.05f, 0, "Throw", "Missile/Knife"},
    {"SwordEnergyWave", Missile, kSky, 0.9f, 0, "CastStrike", "Missile/Wave"},
    {"KnockDownStone", Thing, kDustColor, 0.6f, 0, "CastStrike", "Plant/Rock0"},
    {"BigCasing", Missile, kGoldLight, 0.02f, 0, "", "Missile/Casing", "Casing"},
    {"EnergyBullet", Ball, kSky, 0.12f, 6, "StaffShot", "", "Bullet"},
    {"GammaBullet", Ball, kVenom, 0.12f, 6, "StaffShot", "", "Bullet"},
    {"FireBall", Ball, kFire, 0.2f, 6, "StaffShot"},
    {"HealBall", Ball, kLeaf, 0.2f, 6, "StaffShot"},
    {"PinBall", Ball, kGoldLight, 0.2f, 15, "StaffShot"},
    {"TrackBall", Ball, kMagic, 0.18f, 8, "StaffShot"},
    {"SacreBall", Ball, kHoly, 0.2f, 8, "StaffShot"},
    {"ShieldBolt", Ball, kHoly, 0.15f, 4, "StaffShot"},
    {"RopeBolt", Ball, kDustColor, 0.1f, 8, "Throw"},
    {"DogMagicBolt", Ball, kMagic, 0.18f, 4, "StaffShot"},
    {"IceWallBolt", Ball, kFrost, 0.18f, 15, "StaffShot"},
    {"MeteoriteFallBolt", Ball, kFire, 0.5f, 8, "Throw"},
    {"ThunderRollingBolt", Ball, kSky, 0.3f, 4, "CastStrike"},
    {"TrackHeal", Ball, kLeaf, 0.16f, 30, "CastHeal"},
    {"PushBomb", Missile, kSky, 0.1f, 0, "Throw", "Missile/Bomb"},
    {"AbsorbBomb", Missile, kMagic, 0.1f, 0, "Throw", "Missile/Bomb"},
    {"TimeBomb", Missile, kGoldLight, 0.1f, 0, "Throw", "Missile/Bomb"},
    {"SkillMortar", Missile, kFire, 0.1f, 0, "Throw", "Missile/Bomb"},
    {"SkillLandmine", Thing, kAnger, 0.2f, 0, "", "Missile/Bomb"},
    {"SkillFlashbang", Thing, kWhite, 0.2f, 0, "Throw", "Missile/Bomb"},
    {"Beam", Stream, kSky, 0.3f, 2, "StaffShot"},
    {"FlameThrower", Stream, kFire, 0.5f, 1.3f, "CastStrike", "", "ComplexProjectile"},

    // What stands on the ground.
    {"HealCircle", Area, kLeaf, 7, 10, "CastHeal"},
    {"CeleritySpell", Area, kSky, 4, 5, "CastBuff"},
    {"DecelerationArea", Area, kNight, 5, 16, "CastArea"},
    {"SilenceSpell", Area, kMagic, 5, 2, "CastArea"},
    {"TauntSpell", Area, kAnger, 6, 1, "CastBuff"},
    {"StrikeAura", Area, kAnger, 1.2f, 3600},
    {"ShieldingField", Area, kHoly, 4.5f, 5, "CastArea"},
    {"EnergyShield", Thing, kSky, 1, 0, "CastBuff", "Missile/Shield"},
    {"ElectronicGuard", Thing, kSky, 0.4f, 0, "CastSummon", "Missile/Crystal"},
    {"Portal", Area, kMagic, 1, 3600, "CastMove"},
    {"IceWall", Thing, kFrost, 2, 0, "CastArea", "Missile/Crystal", "PoolUnitBase"},
    {"TreasureBox", Thing, kGoldLight, 0.5f, 0, "", "Item/WoodenCrate"},
    {"Summon", Smoke, kNight, 1.4f, 0.2f, "CastSummon"},
    {"Clone", Smoke, kMagic, 1.4f, 0.2f, "CastSummon"},

    // What is on somebody.
    {"HealBuff", Aura, kLeaf, 0.5f, 1},
    {"CelerityBuff", Aura, kSky, 0.5f, 20},
    {"PoisonBuff", Aura, kVenom, 0.3f, 10},
    {"StunStar", Stars, kGoldLight, 0.28f, 60},
    {"SilenceBuff", Stars, kMagic, 0.2f, 18},
    {"ShieldBuff", Aura, kHoly, 0.6f, 3},
    {"AssaultBuff", Aura, kAnger, 0.5f, 10, "CastBuff"},
    {"Nothingness", Aura, kNight, 0.6f, 4, "CastMove"},
    {"BlindnessBuff", Stars, kWhite, 0.25f, 60},
    {"TauntBuff", Stars, kAnger, 0.2f, 8},
    {"DogMagicBuff"},
    {"StrikeAuraBuff", Stars, kAnger, 0.2f, 3600},
    {"DecelerationAreaBuff"},
    {"BloodFrenzy"},
    {"FasterAttack"},
    {"AmmoRecovery"},
    {"Meditate", Aura, kHoly, 0.8f, 5, "CastHeal"},
    {"Flight", Aura, kSky, 0.5f, 20, "CastMove"},
    {"Jet", Aura, kFire, 0.3f, 6, "CastMove"},
    {"Propulsion", Aura, kSky, 0.4f, 4, "CastMove"},
    {"LevelUp", Aura, kGoldLight, 0.7f, 2, "CastHeal"},
    {"StealCoin", Aura, kGoldLight, 0.3f, 0.6f, "CastBuff"},
};

// What comes of one particle, from its beginning to its end.
struct Fate {
    // Life and size are ranges from the least to the most; two equal ends make the value fixed.
    Vec2 m_vLife{1, 1};
    Vec2 m_vSize{0.1f, 0.1f};
    // A factor on the size over its life: 1 keeps it, 2 doubles it, 0.5 halves it.
    float m_fGrowth = 1;
    // Without an end alpha a particle fades out wholly. Heavy things such as crumbs and chips give
    // one, so that they stay visible to the end.
    float m_fAlpha = 1, m_fEndAlpha = 0;
};

// The methods build on each other: Motes on Burst, Burst and Still on Particle. It keeps a
// reference to the look and must not outlive it, which holds in ParticlesOf, where it lives for
// one call.
class Maker {
public:
    explicit Maker(const EffectLook& look) : m_Look(look) {}

    // Rate, radius and speed are put to zero instead of being left at their defaults, so a layer
    // has only the motion and flow that its caller adds.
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
        // Beginning and end share the look's colour and differ in alpha alone; a layer that needs
        // other colours goes through Painted.
        made.m_Color = Hex(m_Look.m_iColor, fate.m_fAlpha);
        made.m_EndColor = Hex(m_Look.m_iColor, fate.m_fEndAlpha);
        return made;
    }

    // So many at once, thrown up within that angle.
    ParticleLook Burst(ESprite sprite, int count, const Vec2& speed, float spread, const Fate& fate) const {
        // The count may be 0: exhaust, tails and flames use this for speed and spread only and set
        // a rate afterwards.
        ParticleLook made = Particle(sprite, fate);
        made.m_iBurst = count;
        made.m_vSpeed = speed;
        made.m_fSpread = spread;
        return made;
    }

    // So many a second, rising in a circle around whoever has them.
    ParticleLook Motes(ESprite sprite, float rate, const Vec2& speed, float spread, const Fate& fate) const {
        // No burst, only a steady flow. The circle is as wide as the look's size, so the same
        // recipe fits an aura of 0.5 and an area of 7.
        ParticleLook made = Burst(sprite, 0, speed, spread, fate);
        made.m_fRate = rate;
        made.m_fRadius = m_Look.m_fSize;
        made.m_bFlatRadius = made.m_bFollows = true;
        return made;
    }

    // One that is there as long as the effect.
    ParticleLook Still(ESprite sprite, float size, float alpha) const {
        const float seconds = m_Look.m_fSeconds;
        // Both ends of its life are the effect's own seconds, and size and alpha do not change, so
        // the one particle neither fades nor has to be replaced: for a look of 6 seconds it lives
        // 6.
        ParticleLook made = Particle(sprite, {{seconds, seconds}, {size, size}, 1, alpha, alpha});
        made.m_iBurst = 1;
        made.m_bFollows = true;
        return made;
    }

private:
    const EffectLook& m_Look;
};

// Rise is an upward acceleration, so gravity is negative. The look is taken by value, and the
// caller's own layer stays as it was.
ParticleLook Falling(ParticleLook look) {
    look.m_fRise = -9.8f;
    return look;
}

// Slows down in the air and drifts.
ParticleLook Airy(ParticleLook look, float radius, float drag, float rise) {
    // Overwrites radius, drag and rise. Airy and Falling both set the rise, so of the two the one
    // applied last counts.
    look.m_fRadius = radius;
    look.m_fDrag = drag;
    look.m_fRise = rise;
    return look;
}

// Replaces the colours but keeps both alphas, so a layer fades just as its Fate said.
ParticleLook Painted(ParticleLook look, uint32_t from, uint32_t to) {
    look.m_Color = Hex(from, look.m_Color.a);
    look.m_EndColor = Hex(to, look.m_EndColor.a);
    return look;
}

// For a moment: here it met.
ParticleLook Flash(const Maker& make, ESprite sprite, float size) {
    // One particle without speed, for 0.08 seconds, growing by half: a size of 0.2 ends at 0.3. It
    // is painted in the spark colour whatever colour the look has.
    const Fate fate{{0.08f, 0.08f}, Vec2(size), 1.5f, 0.9f};
    return Painted(make.Burst(sprite, 1, {0, 0}, 0, fate), kSpark, kSpark);
}

}  // namespace

// Compares whole names, one after the other, and returns null for an unknown one. The pointer
// leads into the constant table, so it stays valid and needs no freeing.
const EffectLook* FindEffectLook(std::string_view name) {
    const auto found = std::ranges::find(kLooks, name, &EffectLook::m_sName);
    return found == std::end(kLooks) ? nullptr : &*found;
}

// A view of the table itself, not a copy, in the order in which it is written.
std::span<const EffectLook> AllEffectLooks() {
    return kLooks;
}

// Gives one description for each layer, by value, so a caller may change them without touching the
// table. Some shapes scale with the look's size, others have fixed measures, as told at each case.
std::vector<ParticleLook> ParticlesOf(const EffectLook& look) {
    const Maker make(look);
    const float size = look.m_fSize;
    switch (look.m_eShape) {
        case Drops: {  // few and dark: a blow, not a slaughter
            const ParticleLook mist =
                make.Burst(ESprite::Puff, 4, {0.3f, 1}, 60, {{0.2f, 0.35f}, Vec2(0.10f, 0.16f) * size, 2, 0.55f});
            // The drops scale in speed as well as in size: at 1.3 they fly at 1.95 to 5.2 instead
            // of 1.5 to 4. The flash keeps its size.
            return {mist, Flash(make, ESprite::Glow, 0.2f),
                    Falling(make.Burst(ESprite::Puff, 12, Vec2(1.5f, 4) * size, 75,
                                       {{0.35f, 0.6f}, Vec2(0.025f, 0.05f) * size, 0.5f, 1, 0.6f}))};
        }
        case Dust: {
            // The measures are fixed here, so the size in the table has no effect on dust.
            const ParticleLook cloud =
                make.Burst(ESprite::Puff, 8, {0.5f, 1.8f}, 55, {{0.4f, 0.9f}, {0.06f, 0.13f}, 2.6f, 0.7f});
            const ParticleLook crumbs =
                make.Burst(ESprite::Puff, 7, {1.5f, 3.5f}, 50, {{0.5f, 0.8f}, {0.015f, 0.035f}, 1, 1, 0.8f});
            // The cloud keeps the look's colour, is slowed by drag and sinks gently, while the
            // crumbs fall freely and are always earth brown.
            return {Airy(cloud, 0, 3, -0.5f), Painted(Falling(crumbs), kEarth, kEarth)};
        }
        case Splinters: {
            // Fixed measures again. Only the chips take the look's colour; sparks and flash are
            // painted.
            const ParticleLook chips =
                make.Burst(ESprite::Puff, 9, {1.5f, 4}, 65, {{0.3f, 0.55f}, {0.02f, 0.045f}, 0.7f, 1, 0.8f});
            ParticleLook sparks =
                make.Burst(ESprite::Streak, 12, {2.5f, 6}, 80, {{0.1f, 0.22f}, {0.015f, 0.025f}, 1, 1});
            sparks.m_fStretch = 0.03f;
            return {Falling(chips), Painted(Falling(sparks), kSpark, kSpark), Flash(make, ESprite::Spark, 0.18f)};
        }
        case Blast: {
            // Speed and size both grow with the look: at size 3 the fire flies at 2.4 to 6.6 and
            // its puffs measure 0.36 to 0.72.
            const ParticleLook fire = make.Burst(ESprite::Puff, 18, Vec2(0.8f, 2.2f) * size, 100,
                                                 {{0.5f, 1.1f}, Vec2(0.12f, 0.24f) * size, 2.2f, 0.95f});
            const ParticleLook flash =
                make.Burst(ESprite::Glow, 1, {0, 0}, 0, {{0.16f, 0.16f}, Vec2(0.8f) * size, 1.6f, 0.9f});
            // Only their speed is scaled. A greater blast throws the sparks farther but does not
            // make them thicker.
            ParticleLook sparks =
                make.Burst(ESprite::Streak, 22, Vec2(1.6f, 3.6f) * size, 100, {{0.35f, 0.7f}, {0.02f, 0.035f}, 1, 1});
            sparks.m_fStretch = 0.03f;
            // The fire starts in the look's colour and ends as soot, with strong drag that stops
            // it close to the centre. Flash and sparks keep the look's colour.
            return {Painted(Airy(fire, size * 0.15f, 4, 0.8f), look.m_iColor, kSoot), flash, Falling(sparks)};
        }
        case Smoke: {
            // A spread of 180 degrees sends the puffs to all sides, unlike dust, which is thrown
            // up.
            ParticleLook cloud = make.Burst(ESprite::Puff, 16, Vec2(0.2f, 0.8f) * size, 180,
                                            {{0.7f, 1.4f}, Vec2(0.18f, 0.32f) * size, 1.9f, 0.8f});
            // Short smoke is the first burst alone. A longer one has to be fed: gas of 6 seconds
            // gets about 84 more puffs at 14 a second.
            if (look.m_fSeconds > 1) cloud.m_fRate = 14;
            return {Airy(cloud, size * 0.4f, 2, 0.5f)};
        }
        case Rocket: {
            ParticleLook exhaust =
                make.Burst(ESprite::Puff, 0, {0.1f, 0.5f}, 180, {{0.3f, 0.6f}, {0.05f, 0.09f}, 2.5f});
            // A steady flow instead of a burst. As no puff lives longer than 0.6 seconds, at most
            // about 30 are there at once.
            exhaust.m_fRate = 50;
            // Begins in the look's colour, as flame, and turns to gray smoke behind it.
            return {Painted(exhaust, look.m_iColor, kGray)};
        }
        case Ball: {
            ParticleLook tail =
                make.Burst(ESprite::Glow, 0, {0.1f, 0.4f}, 180, {{0.25f, 0.5f}, Vec2(0.4f, 0.8f) * size, 0.2f, 0.7f});
            // Glows that shrink to a fifth of their size, so the tail gets thinner towards its
            // end.
            tail.m_fRate = 45;
            // A white core inside a wider, weaker glow in the look's colour: at size 0.2 the core
            // is 0.2 and the glow 0.52. Both are Still layers, so they last as long as the seconds
            // in the table.
            return {Painted(make.Still(ESprite::Glow, size, 1), kWhite, kWhite),
                    make.Still(ESprite::Glow, 2.6f * size, 0.6f), tail};
        }
        case Area: {
            // A wave grows from 0.15 to 0.975 of the size, so it fades out just within the still
            // ring: at size 7 from 1.05 to about 6.8.
            ParticleLook waves = make.Particle(ESprite::Ring, {{1.6f, 1.6f}, Vec2(0.15f) * size, 6.5f, 0.55f});
            // With a life of 1.6 seconds, 0.9 waves a second keep one or two in sight.
            waves.m_fRate = 0.9f;
            waves.m_bFollows = true;
            // The flow of motes rises with the size, 63 a second at size 7, so that a wide circle
            // does not look empty.
            return {make.Still(ESprite::Ring, size, 0.45f), waves,
                    make.Motes(ESprite::Glow, 9 * size, {0.4f, 1.3f}, 8, {{0.9f, 1.8f}, {0.05f, 0.10f}, 0.4f, 1})};
        }
        case Aura:
            // Here the size sets only the circle in which the motes rise, through Motes; their
            // number and measures are the same for every aura.
            return {make.Motes(ESprite::Glow, 22, {0.7f, 1.6f}, 6, {{0.6f, 1.1f}, {0.03f, 0.07f}, 0.4f, 0.95f})};
        case Stars: {
            ParticleLook stars =
                make.Motes(ESprite::Spark, 5, {0.05f, 0.15f}, 20, {{0.6f, 0.9f}, {0.06f, 0.10f}, 0.5f, 1, 0.4f});
            // Three at once, so that something is seen immediately; at 5 a second the flow alone
            // would need a moment to fill the circle.
            stars.m_iBurst = 3;
            stars.m_fSpin = 180;
            return {stars};
        }
        case Stream: {
            ParticleLook flames =
                make.Burst(ESprite::Glow, 0, {0.5f, 1.5f}, 25, {{0.4f, 0.8f}, Vec2(0.3f, 0.6f) * size, 1.8f, 0.8f});
            // Flames are fed without a burst and grow as they go. They start anywhere within 0.3
            // of the size, which gives the stream its thickness.
            flames.m_fRate = 70;
            return {Airy(flames, size * 0.3f, 1, 0)};
        }
        default:
            // Missile and Thing have no case and end here. An empty list is a valid answer: such
            // an effect has no particles of its own, and a caller must not count on a first layer.
            return {};
    }
}

}  // namespace brakken
