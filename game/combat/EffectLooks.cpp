#include "game/combat/EffectLooks.h"

#include "engine/render/Sketch.h"
#include "game/look/Palette.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EEffectShape;

constexpr uint32_t kBlood = 0x8E2F22, kDustColor = 0xC2AE8C, kFire = 0xFFA246, kHoly = 0xFFE9A8, kLeaf = 0x8FE08A,
                   kSky = 0x8FD8FF, kFrost = 0xCFEFFF, kMagic = 0xB48CFF, kVenom = 0x9CCB4A, kGoldLight = 0xFFD35C,
                   kAnger = 0xFF6A4A, kGray = 0xB9B4AC, kNight = 0x5B4A86;

// name, shape, colour, size, seconds, sound, mesh, component
constexpr EffectLook kLooks[] = {
    {"Noise"},
    {"AudioSourcePoolUnit"},

    // Hits.
    {"Blood", Drops, kBlood, 0.7f, 0.1f},
    {"HeadBlood", Drops, kBlood, 1, 0.1f},
    {"Concrete", Dust, kDustColor, 1, 0.1f, "", "", "ImpactEffect"},
    {"Explosion", Blast, kFire, 3, 0.2f, "Explosion"},
    {"FlashExplosion", Blast, 0xFFFFFF, 2, 0.2f, "Explosion"},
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
    {"SkillFlashbang", Thing, 0xFFFFFF, 0.2f, 0, "Throw", "Missile/Bomb"},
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
    {"BlindnessBuff", Stars, 0xFFFFFF, 0.25f, 60},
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

constexpr Color Light(uint32_t rgb, float alpha) {
    return Hex(rgb, alpha);
}

constexpr Vec2 Times(const Vec2& range, float factor) {
    return {range.x * factor, range.y * factor};
}

}  // namespace

const EffectLook* FindEffectLook(std::string_view name) {
    const auto found = std::ranges::find(kLooks, name, &EffectLook::m_sName);
    return found == std::end(kLooks) ? nullptr : &*found;
}

std::span<const EffectLook> AllEffectLooks() {
    return kLooks;
}

std::vector<ParticleLook> ParticlesOf(const EffectLook& look) {
    const float size = look.m_fSize, seconds = look.m_fSeconds;
    const auto color = [&](float alpha) { return Light(look.m_iColor, alpha); };
    switch (look.m_eShape) {
        case Drops:  // few and dark: a blow, not a slaughter
            return {{.m_eSprite = ESprite::Puff,
                     .m_iBurst = 4,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {0.2f, 0.35f},
                     .m_vSpeed = {0.3f, 1},
                     .m_fSpread = 60,
                     .m_vSize = Times({0.10f, 0.16f}, size),
                     .m_fGrowth = 2,
                     .m_Color = color(0.55f),
                     .m_EndColor = color(0)},
                    {.m_eSprite = ESprite::Puff,
                     .m_iBurst = 12,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {0.35f, 0.6f},
                     .m_vSpeed = Times({1.5f, 4}, size),
                     .m_fSpread = 75,
                     .m_fRise = -9.8f,
                     .m_vSize = Times({0.025f, 0.05f}, size),
                     .m_fGrowth = 0.5f,
                     .m_Color = color(1),
                     .m_EndColor = color(0.6f)}};
        case Dust:
            return {{.m_eSprite = ESprite::Puff,
                     .m_iBurst = 8,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {0.4f, 0.9f},
                     .m_vSpeed = {0.5f, 1.8f},
                     .m_fSpread = 55,
                     .m_fRise = -0.5f,
                     .m_fDrag = 3,
                     .m_vSize = {0.06f, 0.13f},
                     .m_fGrowth = 2.6f,
                     .m_Color = color(0.7f),
                     .m_EndColor = color(0)},
                    {.m_eSprite = ESprite::Puff,
                     .m_iBurst = 7,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {0.5f, 0.8f},
                     .m_vSpeed = {1.5f, 3.5f},
                     .m_fSpread = 50,
                     .m_fRise = -9.8f,
                     .m_vSize = {0.015f, 0.035f},
                     .m_Color = Light(0x4A4038, 1),
                     .m_EndColor = Light(0x4A4038, 0.8f)}};
        case Blast:
            return {{.m_eSprite = ESprite::Puff,
                     .m_iBurst = 18,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {0.5f, 1.1f},
                     .m_fRadius = size * 0.15f,
                     .m_vSpeed = Times({0.8f, 2.2f}, size),
                     .m_fSpread = 100,
                     .m_fRise = 0.8f,
                     .m_fDrag = 4,
                     .m_vSize = Times({0.12f, 0.24f}, size),
                     .m_fGrowth = 2.2f,
                     .m_Color = color(0.95f),
                     .m_EndColor = Light(0x6A5E54, 0)},
                    {.m_eSprite = ESprite::Glow,
                     .m_iBurst = 1,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {0.16f, 0.16f},
                     .m_fRadius = 0,
                     .m_vSpeed = {0, 0},
                     .m_vSize = Times({0.8f, 0.8f}, size),
                     .m_fGrowth = 1.6f,
                     .m_Color = color(0.9f),
                     .m_EndColor = color(0)},
                    {.m_eSprite = ESprite::Streak,
                     .m_iBurst = 22,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {0.35f, 0.7f},
                     .m_vSpeed = Times({1.6f, 3.6f}, size),
                     .m_fSpread = 100,
                     .m_fRise = -9.8f,
                     .m_vSize = {0.02f, 0.035f},
                     .m_Color = color(1),
                     .m_EndColor = color(0),
                     .m_fStretch = 0.03f}};
        case Smoke:
            return {{.m_eSprite = ESprite::Puff,
                     .m_iBurst = 16,
                     .m_fRate = seconds > 1 ? 14.0f : 0.0f,
                     .m_fDuration = seconds,
                     .m_vLife = {0.7f, 1.4f},
                     .m_fRadius = size * 0.4f,
                     .m_vSpeed = Times({0.2f, 0.8f}, size),
                     .m_fSpread = 180,
                     .m_fRise = 0.5f,
                     .m_fDrag = 2,
                     .m_vSize = Times({0.18f, 0.32f}, size),
                     .m_fGrowth = 1.9f,
                     .m_Color = color(0.8f),
                     .m_EndColor = color(0)}};
        case Rocket:
            return {{.m_eSprite = ESprite::Puff,
                     .m_fRate = 50,
                     .m_fDuration = 0,
                     .m_vLife = {0.3f, 0.6f},
                     .m_fRadius = 0.04f,
                     .m_vSpeed = {0.1f, 0.5f},
                     .m_fSpread = 180,
                     .m_vSize = {0.05f, 0.09f},
                     .m_fGrowth = 2.5f,
                     .m_Color = color(0.9f),
                     .m_EndColor = Light(kGray, 0)}};
        case Ball:
            return {{.m_eSprite = ESprite::Glow,
                     .m_iBurst = 1,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {seconds, seconds},
                     .m_fRadius = 0,
                     .m_vSpeed = {0, 0},
                     .m_vSize = {size, size},
                     .m_Color = Light(0xFFFFFF, 1),
                     .m_EndColor = Light(0xFFFFFF, 1),
                     .m_bFollows = true},
                    {.m_eSprite = ESprite::Glow,
                     .m_iBurst = 1,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {seconds, seconds},
                     .m_fRadius = 0,
                     .m_vSpeed = {0, 0},
                     .m_vSize = Times({2.6f, 2.6f}, size),
                     .m_Color = color(0.6f),
                     .m_EndColor = color(0.6f),
                     .m_bFollows = true},
                    {.m_eSprite = ESprite::Glow,
                     .m_fRate = 45,
                     .m_fDuration = seconds,
                     .m_vLife = {0.25f, 0.5f},
                     .m_fRadius = size * 0.5f,
                     .m_vSpeed = {0.1f, 0.4f},
                     .m_fSpread = 180,
                     .m_vSize = Times({0.4f, 0.8f}, size),
                     .m_fGrowth = 0.2f,
                     .m_Color = color(0.7f),
                     .m_EndColor = color(0)}};
        case Area:
            return {{.m_eSprite = ESprite::Ring,
                     .m_iBurst = 1,
                     .m_fRate = 0,
                     .m_fDuration = seconds,
                     .m_vLife = {seconds, seconds},
                     .m_fRadius = 0,
                     .m_vSpeed = {0, 0},
                     .m_vSize = {size, size},
                     .m_Color = color(0.9f),
                     .m_EndColor = color(0.5f),
                     .m_bFollows = true},
                    {.m_eSprite = ESprite::Ring,
                     .m_fRate = 0.9f,
                     .m_fDuration = seconds,
                     .m_vLife = {1.6f, 1.6f},
                     .m_fRadius = 0,
                     .m_vSpeed = {0, 0},
                     .m_vSize = Times({0.15f, 0.15f}, size),
                     .m_fGrowth = 6.5f,
                     .m_Color = color(0.7f),
                     .m_EndColor = color(0),
                     .m_bFollows = true},
                    {.m_eSprite = ESprite::Glow,
                     .m_fRate = 7 * size,
                     .m_fDuration = seconds,
                     .m_vLife = {0.9f, 1.7f},
                     .m_fRadius = size,
                     .m_bFlatRadius = true,
                     .m_vSpeed = {0.4f, 1.1f},
                     .m_fSpread = 8,
                     .m_vSize = {0.03f, 0.07f},
                     .m_fGrowth = 0.4f,
                     .m_Color = color(0.9f),
                     .m_EndColor = color(0),
                     .m_bFollows = true}};
        case Aura:
            return {{.m_eSprite = ESprite::Glow,
                     .m_fRate = 22,
                     .m_fDuration = seconds,
                     .m_vLife = {0.6f, 1.1f},
                     .m_fRadius = size,
                     .m_bFlatRadius = true,
                     .m_vSpeed = {0.7f, 1.6f},
                     .m_fSpread = 6,
                     .m_vSize = {0.03f, 0.07f},
                     .m_fGrowth = 0.4f,
                     .m_Color = color(0.95f),
                     .m_EndColor = color(0),
                     .m_bFollows = true}};
        case Stars:
            return {{.m_eSprite = ESprite::Spark,
                     .m_iBurst = 3,
                     .m_fRate = 5,
                     .m_fDuration = seconds,
                     .m_vLife = {0.6f, 0.9f},
                     .m_fRadius = size,
                     .m_bFlatRadius = true,
                     .m_vSpeed = {0.05f, 0.15f},
                     .m_fSpread = 20,
                     .m_vSize = {0.06f, 0.1f},
                     .m_fGrowth = 0.5f,
                     .m_Color = color(1),
                     .m_EndColor = color(0.4f),
                     .m_fSpin = 180,
                     .m_bFollows = true}};
        case Stream:
            return {{.m_eSprite = ESprite::Glow,
                     .m_fRate = 70,
                     .m_fDuration = seconds,
                     .m_vLife = {0.4f, 0.8f},
                     .m_fRadius = size * 0.3f,
                     .m_vSpeed = {0.5f, 1.5f},
                     .m_fSpread = 25,
                     .m_fDrag = 1,
                     .m_vSize = Times({0.3f, 0.6f}, size),
                     .m_fGrowth = 1.8f,
                     .m_Color = color(0.8f),
                     .m_EndColor = color(0)}};
        default:
            return {};
    }
}

namespace {

void DrawArrowShot(Sketch& s) {
    // The tip lies half a metre ahead: an arrow is moved back by up to as much where it sticks.
    s.Paint(palette::kLightWood).Box({0, 0, 0.06f}, {0.011f, 0.011f, 0.36f});
    s.In(At(0, 0, 0.40f) * TurnX(90), [&] {
        s.Paint(palette::kSteel).Loft({{0, 0.030f, 0.012f}, {0.12f, 0.001f, 0.001f}}, 4, ECaps::Both, 1, 0);
    });
    for (const float turn : {0.0f, 90.0f}) {
        s.In(At(0, 0, -0.22f) * TurnZ(turn), [&] { s.Paint(palette::kLinen).Box(Vec3(0), {0.042f, 0.003f, 0.08f}); });
    }
}

void DrawRocket(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Paint(palette::kIron).Lathe({{-0.25f, 0.05f}, {0.12f, 0.06f}, {0.25f, 0.035f}, {0.32f, 0.002f}}, 8);
    });
    for (const float turn : {0.0f, 90.0f}) {
        s.In(At(0, 0, -0.2f) * TurnZ(turn), [&] { s.Paint(palette::kBrass).Box(Vec3(0), {0.12f, 0.006f, 0.06f}); });
    }
}

void DrawKnife(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Paint(palette::kSteel).Loft({{0, 0.03f, 0.008f}, {0.16f, 0.028f, 0.007f}, {0.26f, 0.002f, 0.002f}}, 4);
        s.Paint(palette::kLeather).Box({0, -0.06f, 0}, {0.016f, 0.06f, 0.014f});
    });
}

// A sickle of light as wide as a man is tall.
void DrawWave(Sketch& s) {
    std::vector<Vec2> outline;
    for (int i = -6; i <= 6; ++i) {
        const float t = static_cast<float>(i) / 6;
        outline.emplace_back(t * 1.2f, 0.6f * (1 - t * t));
    }
    for (int i = 5; i >= -5; --i) {
        const float t = static_cast<float>(i) / 6;
        outline.emplace_back(t * 1.2f, 0.25f * (1 - t * t));
    }
    s.In(TurnX(90), [&] { s.Paint(0xBFEBFF, 1).Plate(outline, 0.05f, 0.01f, 0.3f, {0, 0.4f}); });
}

void DrawCasing(Sketch& s) {
    s.In(TurnX(90), [&] { s.Paint(palette::kBrass).Lathe({{-0.03f, 0.012f}, {0.03f, 0.010f}}, 6); });
}

void DrawBomb(Sketch& s) {
    s.Paint(palette::kBlack).Ball(Vec3(0), Vec3(0.12f), 1);
    s.Paint(palette::kCord).Tube({{0, 0.11f, 0}, {0.02f, 0.17f, 0}, {0.05f, 0.19f, 0}}, {0.014f, 0.012f, 0.01f}, 5);
}

void DrawLightShield(Sketch& s) {
    std::vector<Vec2> outline;
    for (const Vec2& p : {Vec2(0.6f, 0.7f), Vec2(0.66f, 0), Vec2(0.42f, -0.7f), Vec2(0, -1)}) outline.push_back(p);
    for (const Vec2& p : {Vec2(-0.42f, -0.7f), Vec2(-0.66f, 0), Vec2(-0.6f, 0.7f), Vec2(0, 0.86f)}) {
        outline.push_back(p);
    }
    std::ranges::reverse(outline);
    s.Paint(0xA8DFFF, 1).Plate(outline, 0.06f, 0.02f, 0.2f);
}

void DrawCrystal(Sketch& s) {
    s.Flat()
        .Paint(0x9FE4FF, 1)
        .Loft({{-0.34f, 0.002f, 0.002f}, {-0.08f, 0.16f, 0.16f}, {0.12f, 0.14f, 0.14f}, {0.46f, 0.002f, 0.002f}}, 6);
}

}  // namespace

void RegisterMissileMeshes() {
    struct Drawing {
        std::string_view m_sName;
        void (*m_pDraw)(Sketch&);
    };
    static constexpr Drawing kDrawings[] = {
        {"Arrow", DrawArrowShot}, {"Rocket", DrawRocket}, {"Knife", DrawKnife},        {"Wave", DrawWave},
        {"Casing", DrawCasing},   {"Bomb", DrawBomb},     {"Shield", DrawLightShield}, {"Crystal", DrawCrystal},
    };
    Meshes::AddMaker("Missile/", [](std::string_view path) -> MeshPtr {
        const auto found = std::ranges::find(kDrawings, path.substr(path.find('/') + 1), &Drawing::m_sName);
        return found == std::end(kDrawings) ? nullptr : MakeMesh(found->m_pDraw);
    });
}

}  // namespace brakken
