/*
 * Holds the table of effect looks and searches it by name. The shared rows are copied into one
 * list on first use; other code adds or replaces rows through AddEffectLook, and the searches run
 * over that same list from front to back. As the list can grow, a pointer or span handed out holds
 * only until the next new row is added.
 */
#include "game/base/effects/EffectLooks.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EEffectShape;
using enum ESprite;
using namespace tint;

// kDustColor has the same value as kDust in EffectParticles.cpp, which colours the dust of waves;
// change both if the two kinds of dust are to stay alike.
constexpr uint32_t kBlood = 0x8E2F22, kDustColor = 0xC2AE8C;

// name, shape, sign, colour, size, seconds, sound, mesh, component
constexpr EffectLook kShared[] = {
    {"Noise"},
    {"Series"},
    {"AudioSourcePoolUnit"},

    // Hits.
    {"Blood", Drops, Puff, kBlood, 1, 0.1f},
    {"HeadBlood", Drops, Puff, kBlood, 1.3f, 0.1f},
    {"Concrete", Dust, Puff, kDustColor, 1, 0.1f, "HitGround", "", "ImpactEffect"},
    {"Shield", Splinters, Puff, kWood, 1, 0.1f, "", "", "ParticlePoolUnit"},
    {"FlashExplosion", Blast, Star, kWhite, 2, 0.2f, "FlashBlast"},
    {"BeamImpact", Wave, Star, kMove, 0.7f, 0.1f},
    {"EchoStomp", Wave, Shard, kClay, 6, 0.2f, "Stomp"},
    {"PoisonGas", Smoke, Drop, kVenom, 3, 6, "Gas"},
    {"Smoke", Smoke, Puff, kGray, 1, 0.2f, "", "", "ParticlePoolUnit"},
    {"FlashBack", Pull, Glass, kMove, 1.5f, 0.8f, "TurnBack", "", "ParticlePoolUnit"},
    {"SupportTeleportation", Column, Chevron, kGuard, 0.7f, 0.4f, "Appear", "", "ParticlePoolUnit"},
    {"Stealth", Smoke, Head, kNight, 1.1f, 0.2f, "Vanish"},

    // Missiles.
    {"Arrow", Missile, Puff, 0xFFF7E0, 0.03f, 0, "", "Missile/Arrow"},
    {"Bullet", Missile, Puff, 0xFFE0A0, 0.03f, 0, "ArrowFly"},
    {"Rocket", Rocket, Puff, kFire, 0.12f, 0, "", "Missile/Rocket"},
    {"EnergyRocket", Rocket, Star, kMove, 0.16f, 0, "", "Missile/Rocket", "Rocket"},
    {"MortarShell", Rocket, Puff, kGray, 0.22f, 0, "", "Missile/Shell"},
    {"Missile", Rocket, Puff, kFire, 0.1f, 0, "Dart", "Missile/Rocket"},
    {"KnockDownStone", Thing, Shard, kClay, 0.6f, 3, "Heave", "Plant/Rock0"},
    {"BigCasing", Missile, Puff, kGuard, 0.02f, 0, "Clink", "Missile/Casing", "Casing"},
    {"EnergyBullet", Ball, Coin, kMove, 0.15f, 6, "StaffShot", "", "Bullet"},
    {"GammaBullet", Ball, Drop, kVenom, 0.15f, 6, "StaffShot", "", "Bullet"},
    {"TrackHeal", Pull, Cross, kHeal, 0.7f, 30, "HealShot"},
    {"Beam", Stream, Coin, kMove, 0.12f, 2, "Beam"},
    {"FlameThrower", Stream, Flame, kFire, 0.2f, 1.3f, "Flames"},
    {"Muzzle", Muzzle, Flame, 0xFFD070, 0.12f, 0.05f},
    {"StaffFlash", Muzzle, Star, 0xFFD070, 0.14f, 0.05f, "", "", "ParticlePoolUnit"},

    // What stands on the ground.
    {"HealCircle", Area, Cross, kHeal, 7, 10, "HealField"},
    {"CeleritySpell", Area, Chevron, kMove, 4, 5, "Hurry"},
    {"DecelerationArea", Area, Glass, kHinder, 5, 16, "Slow"},
    {"SilenceSpell", Area, Mute, kHinder, 5, 2, "Hush"},
    {"TauntSpell", Wave, Call, kAnger, 5, 0.2f, "Taunt"},
    {"StrikeAura", Area, Sword, kAnger, 1.2f, 3600},
    {"ShieldingField", Area, Heater, kGuard, 4.5f, 5, "Wall", "Missile/Runes"},
    {"EnergyShield", Thing, Heater, kGuard, 1, 6, "Guard", "Missile/Shield"},
    {"ElectronicGuard", Ward, Bolt, kMove, 0.6f, 35, "Totem", "Missile/Crystal"},
    {"TreasureBox", Thing, Puff, kGuard, 0.5f, 0, "", "Item/WoodenCrate"},
    {"Summon", Column, Paw, kSummon, 0.9f, 0.4f, "Call"},
    {"Clone", Column, Head, kSummon, 1.2f, 0.4f, "Split"},

    // What is on somebody.
    {"HealBuff", Aura, Cross, kHeal, 0.5f, 1},
    {"CelerityBuff", Aura, Chevron, kMove, 0.5f, 20},
    {"PoisonBuff", Aura, Drop, kVenom, 0.3f, 10},
    {"StunStar", Stars, Star, kGuard, 0.2f, 60},
    {"SilenceBuff", Stars, Mute, kHinder, 0.19f, 18},
    {"ShieldBuff", Ward, Heater, kGuard, 0.75f, 3, "Guard"},
    {"AssaultBuff", Ward, Sword, kAnger, 0.7f, 10, "Rage"},
    {"Nothingness", Ward, Coin, kNight, 0.7f, 4, "Vanish"},
    {"BlindnessBuff", Stars, Coin, kWhite, 0.17f, 60},
    {"TauntBuff", Stars, Call, kAnger, 0.22f, 8},
    {"StrikeAuraBuff", Stars, Sword, kAnger, 0.2f, 3600},
    {"DecelerationAreaBuff"},
    {"BloodFrenzy"},
    {"FasterAttack"},
    {"AmmoRecovery"},
    {"Meditate", Area, Petals, kMove, 1.3f, 5, "Calm"},
    {"LevelUp", Column, Star, kGuard, 0.7f, 1, "LevelUp"},
    {"StealCoin", Pull, Coin, kGuard, 1.3f, 0.9f, "Coins"},

    // Before the effect, in the colour and with the sign of the skill.
    {"WindUp", Stars, Star, kWhite, 0.12f, 0.5f, "", "", "ParticlePoolUnit"},

    // Moves of the body.
    {"DashMove", Dash, Chevron, kMove, 0.26f, 0.2f, "Dash", "", "ParticlePoolUnit"},
    {"Pounce", Slash, Claw, kAnger, 0.85f, 0.1f, "Pounce", "", "ParticlePoolUnit"},
    {"RightKick", Slash, Crescent, kGuard, 0.5f, 0.1f, "Kick", "", "ParticlePoolUnit"},
    {"SlideShovel", Dash, Shard, kClay, 0.38f, 0.5f, "Slide", "", "ParticlePoolUnit"},
    {"HealSelf", Ward, Cross, kHeal, 0.6f, 2, "HealShot", "", "ParticlePoolUnit"},
    {"QuickHand", Slash, Crescent, kMove, 0.4f, 0.1f, "", "", "ParticlePoolUnit"},
    {"DrinkBlood", Pull, Drop, kAnger, 0.9f, 0.9f, "", "", "ParticlePoolUnit"},
};

// A local static is built at the first call, so a look can be added even before main, in whatever
// order the files are initialised.
std::vector<EffectLook>& Looks() {
    static std::vector<EffectLook> looks(std::begin(kShared), std::end(kShared));
    return looks;
}

}  // namespace

// A name stands in the list once: a second row of the same name takes the place of the first, even
// of a shared one. The row is copied, but its names are views, so the text behind them must live
// as long as the list, as string literals do.
void AddEffectLook(const EffectLook& look) {
    const auto known = std::ranges::find(Looks(), look.m_sName, &EffectLook::m_sName);
    // Both arms must have one type. push_back gives void, so the assignment is cast to it.
    known == Looks().end() ? Looks().push_back(look) : void(*known = look);
}

const EffectLook* FindEffectLook(std::string_view name) {
    const auto found = std::ranges::find(Looks(), name, &EffectLook::m_sName);
    return found == Looks().end() ? nullptr : &*found;
}

// The exact name wins, even without a sign. Otherwise the first row with a sign counts whose name
// begins with the family or is itself the beginning of it. "Taunt" thus gets "TauntSpell" and not
// "TauntBuff", since that row stands later: the order of the table decides. A family "Summoner"
// without a row of its own would get "Summon".
const EffectLook* FindSkillLook(std::string_view family) {
    if (const EffectLook* look = FindEffectLook(family)) return look;
    const auto found = std::ranges::find_if(Looks(), [family](const EffectLook& look) {
        // Puff stands for no sign, so a row like "Smoke" is found by its exact name alone. An
        // empty family fits the first row that has a sign.
        return look.m_eSign != Puff && (look.m_sName.starts_with(family) || family.starts_with(look.m_sName));
    });
    return found == Looks().end() ? nullptr : &*found;
}

// Shows the rows known at the time of the call, shared ones first.
std::span<const EffectLook> AllEffectLooks() {
    return Looks();
}

}  // namespace brakken
