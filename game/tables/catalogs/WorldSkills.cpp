/*
 * Fills the shared magic table with seven records, one per level, for each skill that has a row in
 * kSkills. Three constant tables keyed by skill hold the numbers: costs and effects, the motion of
 * the caster, and the pushes on the body. FillMagicCatalog walks the first one, scales its numbers
 * with Rise and Sink, and joins the other two through MakeMotion and the texts through MakeWords.
 * A skill without a row in kSkills gets no record, even where the other tables name it. The joins
 * go by skill value, so the tables need not stand in the same order.
 */
#include "game/tables/catalogs/WorldCatalogs.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/SkillTexts.h"

#include <algorithm>
#include <limits>

namespace brakken {

namespace {

using M = MagicType;
using A = SkillVAnimation;

// The value of the White grade; each grade above adds or takes the square of `rate`.
struct Graded {
    // Left implicit so that a row can give a bare number: `.cd = 9` becomes {9, 0}, a value with
    // no rate. Marking it explicit would break the rows written that way.
    constexpr Graded(float white = 0, float perGrade = 0) : value(white), rate(perGrade) {}
    float value, rate;
};

// Level is the loop index of FillMagicCatalog, 0 to 6. Attack, heal, duration and the attack rate
// of a motion come through here.
float Rise(const Graded& graded, int level) {
    return ScaleUpBySquare(graded.value, level, graded.rate);
}
// Only the cool-down and the mana go this way, so that a higher level costs less while its effects
// grow.
float Sink(const Graded& graded, int level) {
    return ScaleDownBySquare(graded.value, level, graded.rate);
}

// The rows fill this with designated initialisers, which must follow the order of declaration: a
// row that names mana before cd does not compile. Whatever a row leaves out keeps its default, so
// a skill without `.attack` starts from 0. Moving a field here means reordering every row that
// uses it.
struct Balance {
    Graded cd{};    // a third of the seconds that pass in the game
    Graded mana{};  // sinks with the grade like the cool-down; all others rise
    Graded attack{}, heal{}, duration{}, units{};
    // Ends up in m_bInfantryOnly.
    bool onFoot = false;
    bool passive = false;
};

// Several skills may share one cast animation; SummonQuorel and SummonZombie both use Summon. The
// animation therefore does not identify the skill.
struct SkillRow {
    MagicType skill;
    SkillVAnimation cast;
    Balance balance;
};

// The largest finite float, used as the cool-down of the three passive rows at the end of kSkills.
// It is a marker and not a time, so leave it out when cool-downs are summed or averaged.
constexpr float kNever = std::numeric_limits<float>::max();

// Keep one row for each skill: a row yields seven keys built from its skill, and a second row
// would yield the same seven again. Numbers are those before scaling, and `.cd` is also before the
// factor 3 that FillMagicCatalog applies.
constexpr SkillRow kSkills[] = {
    {M::DashMove, A::DashMove, {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true}},
    {M::FlashBack, A::FlashBack, {.cd = 9, .mana = 60, .heal = {50, 0.5f}}},
    {M::HealCircle, A::HealCircle, {.cd = 15, .mana = 60, .heal = {3.2f, 0.5f}}},
    {M::StunKnife, A::StunKnife_PushBomb_PinBall, {.cd = {9, 0.25f}, .mana = 30}},
    {M::AbsorbBomb, A::EnergyShield_RopeBolt_AbsorbBomb, {.cd = {10, 0.25f}, .mana = 40}},
    {M::HealSelf, A::HealSelf, {.cd = 9, .mana = 60, .heal = {20, 0.5f}}},
    {M::ShieldingField, A::ShieldingField, {.cd = 10, .mana = {30, 0.25f}}},
    {M::EchoStomp, A::EchoStomp, {.cd = 6, .mana = 60, .attack = {50, 0.5f}, .onFoot = true}},
    {M::RopeBolt, A::EnergyShield_RopeBolt_AbsorbBomb, {.cd = 9, .mana = 20, .duration = {2, 0.5f}}},
    {M::SkillLandmine,
     A::Earthshatter_SkillLandmine_SilenceSpell,
     {.cd = 9, .mana = 60, .attack = 150, .units = {5, 0.5f}}},
    {M::EnergyShield, A::EnergyShield_RopeBolt_AbsorbBomb, {.cd = 9, .mana = 40, .duration = {6, 0.5f}}},
    {M::Earthshatter, A::Earthshatter_SkillLandmine_SilenceSpell, {.cd = 10, .mana = 50, .attack = {25, 0.5f}}},
    {M::PoisonedDagger, A::PoisonedDagger, {.cd = 1, .mana = {30, 0.25f}}},
    {M::Pounce, A::Pounce, {.cd = 9, .mana = 20, .onFoot = true}},
    {M::SummonQuorel, A::Summon, {.cd = 20, .mana = 60, .units = {3, 0.5f}}},
    {M::SummonChupacabra, A::Summon, {.cd = 5, .mana = 30, .units = {10, 0.5f}}},
    {M::SummonZombie, A::Summon, {.cd = 20, .mana = 60, .units = {3, 0.5f}}},
    {M::SummonRoshi, A::Summon, {.cd = 30, .mana = 100, .units = {1, 0.75f}}},
    {M::CeleritySpell, A::CeleritySpell, {.cd = 10, .mana = {60, 0.25f}}},
    {M::AssaultBuff, A::AssaultBuff_Clone, {.cd = {10, 0.25f}, .mana = {20, 0.25f}}},
    {M::PushBomb, A::StunKnife_PushBomb_PinBall, {.cd = 9, .mana = 50, .attack = {120, 0.5f}}},
    {M::Jet, A::Jet, {.cd = 14, .mana = {50, 0.25f}}},
    {M::Barrage, A::None, {.cd = 20, .mana = {100, 0.25f}}},
    {M::Stealth, A::Stealth, {.cd = {9, 0.25f}, .mana = {30, 0.25f}}},
    {M::SilenceSpell, A::Earthshatter_SkillLandmine_SilenceSpell, {.cd = 9, .mana = {30, 0.25f}}},
    {M::SelfExplosion, A::SelfExplosion, {.cd = 30, .mana = {60, 0.25f}, .attack = 300, .onFoot = true}},
    {M::Propulsion, A::None, {.cd = 9, .mana = {20, 0.25f}}},
    {M::ShieldBolt, A::ShieldBolt_HealBall_SkillFlashbang, {.cd = 8, .mana = {30, 0.25f}}},
    {M::HealBall, A::ShieldBolt_HealBall_SkillFlashbang, {.cd = {8, 0.25f}, .mana = {16, 0.25f}}},
    {M::SupportTeleportation, A::SupportTeleportation, {.cd = {9, 0.25f}, .mana = {20, 0.25f}}},
    {M::PinBall, A::StunKnife_PushBomb_PinBall, {.cd = 9, .mana = {60, 0.25f}, .attack = 20, .heal = 2}},
    {M::Nothingness, A::Nothingness, {.cd = {9, 0.25f}, .mana = 10}},
    {M::Portal, A::Portal, {.cd = {9, 0.25f}, .mana = 20, .units = 10}},
    {M::ElectronicGuard, A::ElectronicGuard, {.cd = 9, .mana = 50, .attack = {8, 0.5f}, .units = 3}},
    {M::Flight, A::None, {.cd = 29, .mana = {20, 0.25f}}},
    {M::TimeBomb, A::TimeBomb, {.cd = 9, .mana = 80, .attack = {42.5f, 0.25f}}},
    {M::SkillFlashbang, A::ShieldBolt_HealBall_SkillFlashbang, {.cd = 9, .mana = {20, 0.25f}, .attack = 5}},
    {M::SlideShovel, A::SlideShovel, {.cd = 9, .mana = {20, 0.25f}, .onFoot = true}},
    {M::Clone, A::AssaultBuff_Clone, {.cd = 40, .mana = 100, .units = {5, 0.5f}}},
    {M::SkillMortar, A::HealSelf, {.cd = {5, 0.25f}, .mana = 15, .attack = {600, 0.25f}}},
    {M::Taunt, A::CeleritySpell, {.cd = {9, 0.25f}, .mana = {40, 0.25f}}},
    {M::DogMagic, A::PoisonedDagger, {.cd = 9, .mana = {60, 0.25f}}},
    {M::IceWall, A::ShieldBolt_HealBall_SkillFlashbang, {.cd = {35, 0.25f}, .mana = 10}},
    {M::StrikeAura, A::None, {.cd = 9, .attack = {1.2f, 0.5f}, .passive = true}},
    {M::MeteoriteFall, A::Nothingness, {.cd = 32, .mana = 100, .attack = {100, 0.5f}, .heal = 12}},
    {M::Meditate, A::Meditate, {.cd = {60, 0.25f}}},
    {M::DecelerationArea, A::ElectronicGuard, {.cd = 18, .mana = {40, 0.25f}}},
    {M::ThunderRolling, A::CeleritySpell, {.cd = {36, 0.25f}, .mana = 70, .attack = 15}},
    {M::StealCoin, A::StealCoin, {.cd = 9, .mana = 30}},
    {M::RightKick, A::RightKick, {.cd = {9, 0.25f}, .onFoot = true}},
    {M::TrackHeal, A::Stealth, {.cd = 3, .mana = 10, .attack = {10, 0.5f}}},
    {M::KnockDownStone, A::ElectronicGuard, {.cd = 20, .mana = {50, 0.25f}, .attack = {70, 0.5f}}},
    {M::SwordEnergyWave, A::EnergyShield_RopeBolt_AbsorbBomb, {.cd = 30, .mana = 100, .attack = {80, 0.5f}}},
    {M::SummonHorse, A::None, {.cd = {9, 0.25f}}},
    {M::LightningWhip, A::None, {.cd = {9, 0.25f}}},
    {M::DeathSpin, A::None, {.cd = {9, 0.25f}}},
    {M::AbsorbShield, A::None, {.cd = {9, 0.25f}}},
    {M::PhantomStep, A::None, {.cd = {1.5f, 0.25f}, .mana = {10, 0.25f}, .onFoot = true}},
    {M::KangarooJump, A::None, {.cd = {3, 0.25f}, .mana = 10, .onFoot = true}},
    {M::SwallowReturn, A::None, {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true}},
    {M::JumpForward, A::None, {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true}},
    {M::JumpForwardLeft, A::None, {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true}},
    {M::JumpForwardRight, A::None, {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true}},
    {M::JumpBack, A::None, {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true}},
    {M::JumpLeft, A::None, {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true}},
    {M::JumpRight, A::None, {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true}},
    {M::Plant, A::None, {.cd = 9, .passive = true}},
    {M::CutWood, A::None, {.cd = 9, .passive = true}},
    {M::Mining, A::None, {.cd = 9, .passive = true}},
    {M::FasterAttack, A::None, {.cd = kNever, .attack = {1.3f, 0.1f}, .passive = true}},
    {M::AmmoRecovery, A::None, {.cd = kNever, .attack = {0.5f, 0.25f}, .passive = true}},
    {M::BloodFrenzy, A::None, {.cd = kNever, .attack = {0.1f, 0.1f}, .passive = true}},
};

// How a cast locks and moves the caster and shapes its hit. Skills without a row leave the caster alone.
struct Motion {
    float lock = 0;         // seconds without control
    float bodyControl = 4;  // seconds in which the physics body leads
    float speed = 1;        // of the animation
    // The one number of a motion that depends on the level; MakeMotion passes it through Rise,
    // while the others are copied as they are.
    Graded attackRate = 1;
    float knockdown = 1;
    // The rows that name a part (Pounce, SlideShovel and RightKick) also give a size. A new row
    // with a part needs one too, as the default size is zero.
    BodyPart part = BodyPart::None;
    Vec3 size{0};
};

// At most one row for a skill counts, since FindRow stops at the first match.
struct MotionRow {
    MagicType skill;
    Motion motion;
};

// A row that sets one field takes the defaults for the rest: DashMove has lock 0.2 and bodyControl
// 2, with speed, attack rate and knockdown at 1. A skill with rows in kPushes needs a row here as
// well, because MakeMotion returns before it reads the pushes if it finds none.
constexpr MotionRow kMotions[] = {
    {M::DashMove, {.lock = 0.2f, .bodyControl = 2}},
    {M::FlashBack, {.attackRate = 2, .knockdown = 2}},
    {M::HealCircle, {.lock = 1.5f}},
    {M::StunKnife, {.lock = 0.5f}},
    {M::AbsorbBomb, {.lock = 0.5f}},
    {M::HealSelf, {.lock = 5}},
    {M::EchoStomp, {.lock = 1, .bodyControl = 8, .knockdown = 2}},
    {M::RopeBolt, {.lock = 0.5f}},
    {M::SkillLandmine, {.lock = 0.5f}},
    {M::EnergyShield, {.lock = 0.5f}},
    {M::Earthshatter, {.lock = 0.5f}},
    {M::PoisonedDagger, {.lock = 0.3f, .speed = 3}},
    {M::Pounce,
     {.lock = 2,
      .bodyControl = 5,
      .attackRate = {4, 0.5f},
      .knockdown = 2,
      .part = BodyPart::Hip,
      .size = {0.56f, 0.84f, 0.56f}}},
    {M::SummonQuorel, {.lock = 2}},
    {M::SummonChupacabra, {.lock = 2}},
    {M::SummonZombie, {.lock = 2}},
    {M::SummonRoshi, {.lock = 2}},
    {M::CeleritySpell, {.lock = 2.2f}},
    {M::AssaultBuff, {.lock = 1.5f}},
    {M::PushBomb, {.lock = 0.5f}},
    {M::PinBall, {.lock = 1}},
    {M::Nothingness, {.speed = 0.75f}},
    {M::Portal, {.lock = 2.5f}},
    {M::ElectronicGuard, {.lock = 1}},
    {M::Flight, {.speed = 0.5f}},
    {M::SkillFlashbang, {.speed = 2}},
    {M::SlideShovel,
     {.lock = 1,
      .bodyControl = 5,
      .attackRate = 0.1f,
      .knockdown = 100,
      .part = BodyPart::LeftFoot,
      .size = {0.5f, 0.5f, 0.5f}}},
    {M::Clone, {.lock = 2}},
    {M::SkillMortar, {.lock = 4}},
    {M::Taunt, {.lock = 0.1f, .speed = 2}},
    {M::DogMagic, {.lock = 0.1f}},
    {M::MeteoriteFall, {.lock = 2, .speed = 2}},
    {M::Meditate, {.lock = 3.5f, .speed = 0.01f}},
    {M::DecelerationArea, {.lock = 0.5f}},
    {M::ThunderRolling, {.lock = 4, .speed = 0.8f}},
    {M::StealCoin, {.lock = 3.5f}},
    {M::RightKick,
     {.lock = 1.1f, .attackRate = 0.3f, .knockdown = 5, .part = BodyPart::RightFoot, .size = {0.15f, 0.2f, 0.1f}}},
    {M::TrackHeal, {.lock = 2, .speed = 0.8f}},
    {M::KnockDownStone, {.lock = 0.5f}},
    {M::SwordEnergyWave, {.lock = 0.5f}},
    {M::PhantomStep, {.lock = 3}},
    {M::KangarooJump, {.lock = 4, .bodyControl = 24}},
    {M::SwallowReturn, {.lock = 0.2f, .bodyControl = 2}},
    {M::JumpForward, {.lock = 0.3f, .bodyControl = 2}},
    {M::JumpForwardLeft, {.lock = 0.3f, .bodyControl = 2}},
    {M::JumpForwardRight, {.lock = 0.3f, .bodyControl = 2}},
    {M::JumpBack, {.lock = 0.3f, .bodyControl = 2}},
    {M::JumpLeft, {.lock = 0.3f, .bodyControl = 2}},
    {M::JumpRight, {.lock = 0.3f, .bodyControl = 2}},
};

// Unlike the other tables, this one may hold several rows for a skill, and each becomes an entry
// of its own in the force list.
struct PushRow {
    MagicType skill;
    float delay;
    Vec3 force;
    // Left out by most rows; DashMove and SwallowReturn ask for Velocity, and their 3600 is not on
    // the scale of the other forces.
    ForceType type = ForceType::None;
};

// The order of rows within a skill is the order of its force list. KangarooJump has the delays
// 0.1, 0.5, 1.1, 0.5, 1.1, 0.5, so sorting by delay or dropping its equal rows would change the
// list. The jumps come in pairs whose y parts cancel: JumpForward gets y 36000 and then -36000,
// while its z adds up to 72000.
constexpr PushRow kPushes[] = {
    {M::DashMove, 0, {0, 0, 3600}, ForceType::Velocity},
    {M::EchoStomp, 0.1f, {0, 30000, 50000}},
    {M::EchoStomp, 0.5f, {0, -40000, 0}},
    {M::Pounce, 0.5f, {0, 15000, 50000}},
    {M::SlideShovel, 0.1f, {0, 0, 50000}},
    {M::KangarooJump, 0.1f, {0, 50000, 25000}},
    {M::KangarooJump, 0.5f, {0, -70000, 0}},
    {M::KangarooJump, 1.1f, {25000, 50000, 25000}},
    {M::KangarooJump, 0.5f, {0, -70000, 0}},
    {M::KangarooJump, 1.1f, {-40000, 50000, 25000}},
    {M::KangarooJump, 0.5f, {0, -70000, 0}},
    {M::SwallowReturn, 0, {0, 0, 3600}, ForceType::Velocity},
    {M::JumpForward, 0, {0, 36000, 36000}},
    {M::JumpForward, 0.125f, {0, -36000, 36000}},
    {M::JumpForwardLeft, 0, {-36000, 36000, 36000}},
    {M::JumpForwardLeft, 0.125f, {-36000, -36000, 36000}},
    {M::JumpForwardRight, 0, {36000, 36000, 36000}},
    {M::JumpForwardRight, 0.125f, {36000, -36000, 36000}},
    {M::JumpBack, 0, {0, 36000, -36000}},
    {M::JumpBack, 0.125f, {0, -36000, -36000}},
    {M::JumpLeft, 0, {-36000, 36000, 0}},
    {M::JumpLeft, 0.125f, {-36000, -36000, 0}},
    {M::JumpRight, 0, {36000, 36000, 0}},
    {M::JumpRight, 0.125f, {36000, -36000, 0}},
};

// Linear search for the first row of a skill, null if there is none. It takes any built-in array
// whose rows have a `skill` member, which is why the text tables can be searched with it too. The
// result points into the array and lives as long as that does.
template <class Row, size_t N>
const Row* FindRow(const Row (&rows)[N], MagicType skill) {
    const auto found = std::ranges::find(rows, skill, &Row::skill);
    return found == std::end(rows) ? nullptr : found;
}

// Builds a new object for each level, since the attack rate differs between levels. Callers get it
// as pointer to const, so a record cannot be changed through it later.
std::shared_ptr<const ComplexParam> MakeMotion(MagicType skill, int level) {
    const MotionRow* row = FindRow(kMotions, skill);
    // Null means that the skill has no motion, which is different from a motion made of defaults.
    if (!row) return nullptr;
    const Motion& motion = row->motion;
    auto param = std::make_shared<ComplexParam>();
    param->m_fLoseControlTime = motion.lock;
    param->m_fActiveCharacterControllerTime = motion.bodyControl;
    param->m_fAnimationSpeed = motion.speed;
    param->m_fAttackRate = Rise(motion.attackRate, level);
    param->m_fKnockdownRate = motion.knockdown;
    param->m_eBodyPart = motion.part;
    param->m_vPhysicalSize = motion.size;
    // Walks the whole table instead of using FindRow, which would give only the first push of a
    // skill.
    for (const PushRow& push : kPushes) {
        if (push.skill == skill) param->m_pForceParamList.push_back({push.delay, push.force, push.type});
    }
    return param;
}

struct Words {
    std::string name, description;
};

// Name and description are looked up apart, because a skill may borrow each from a different
// skill. Borrowing goes one step only: the skill borrowed from is sought directly in SkillTexts,
// not in BorrowedSkillTexts again.
Words MakeWords(MagicType skill) {
    MagicType nameOf = skill;
    MagicType descriptionOf = skill;
    if (const auto* borrowed = FindRow(TextTable::BorrowedSkillTexts, skill)) {
        nameOf = borrowed->nameOf;
        descriptionOf = borrowed->descriptionOf;
    }
    const auto* name = FindRow(TextTable::SkillTexts, nameOf);
    const auto* text = FindRow(TextTable::SkillTexts, descriptionOf);
    // If one of the two is missing, both stay empty, so a record never has a name without a
    // description.
    if (!name || !text) return {};  // jumps and steps go without words
    // The description is the subject, a full-width colon and the text, joined into one string.
    return {std::string(name->name), std::string(text->subject).append("：").append(text->description)};
}

}  // namespace

// Runs through the skills and, for each, through the levels. Every record is complete before it is
// added, as it is moved into the table at the end.
void FillMagicCatalog() {
    auto& table = StaticInfo::Instance().m_pMagicInitialData;
    for (const SkillRow& row : kSkills) {
        const Balance& balance = row.balance;
        // Made once for a skill and copied into its seven records, since the texts do not depend
        // on the level.
        const Words words = MakeWords(row.skill);
        for (int level = 0; level < 7; ++level) {
            Magic magic;
            // The key carries skill and level together. It is held in its own variable so that Add
            // need not read it from a record that is being moved.
            const auto key = magic.m_eMagic = MagicOfLevel(row.skill, level);
            // The same for all seven levels, unlike m_eMagic.
            magic.m_eAssetMagicType = row.skill;
            magic.m_eSkillVAnimation = row.cast;
            // The factor turns the table's thirds into full seconds: a scaled value of 9 is stored
            // as 27.
            magic.m_fCD = Sink(balance.cd, level) * 3;
            magic.m_sName = words.name;
            magic.m_fMana = Sink(balance.mana, level);
            // Whoever may call units may call one, whatever the grade.
            const int units = ScaleIntBySquare(static_cast<int>(balance.units.value), level, balance.units.rate);
            // The test looks at the unscaled value, so a skill that calls no units stays at 0 and
            // is not lifted to 1. For the others, a scaled count below 1 becomes 1.
            magic.m_iMaxUnitCount = balance.units.value > 0 ? std::max(units, 1) : 0;
            magic.m_pComplexParam = MakeMotion(row.skill, level);
            magic.m_fAttack = Rise(balance.attack, level);
            magic.m_fHeal = Rise(balance.heal, level);
            magic.m_fDuration = Rise(balance.duration, level);
            magic.m_sDescription = words.description;
            magic.m_bInfantryOnly = balance.onFoot;
            magic.m_bAuraOrPassive = balance.passive;
            // Must stay the last step, because the record may not be read after the move.
            table.Add(key, std::move(magic));
        }
    }
}

}  // namespace brakken
