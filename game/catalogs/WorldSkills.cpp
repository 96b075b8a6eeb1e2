/*
 * Turns hand-written rows of numbers into the magic records of the game, seven grades for each
 * skill. FillMagicCatalog walks kSkills, which alone decides what skills get records, and scales
 * each row's numbers by grade. MakeMotion adds what kMotions and kPushes say about the same skill,
 * and MakeTexts adds name and description from the text tables. The tables are joined by the skill
 * value alone, so a row in kMotions or kPushes has no effect unless kSkills has the skill too.
 */
#include "game/catalogs/WorldCatalogs.h"
#include "game/data/Formulas.h"
#include "game/data/Grades.h"
#include "game/data/StaticInfo.h"
#include "game/text/SkillTexts.h"

#include <algorithm>
#include <limits>

namespace brakken {

namespace {

using M = MagicType;
using A = SkillVAnimation;

// The value of the White grade; each grade above adds or takes the square of `rate`.
struct Graded {
    // Not explicit on purpose of the tables: `.cd = 9` becomes {9, 0}, a value that no grade
    // changes, and `.cd = {9, 0.25f}` one that does. With an explicit constructor neither form
    // would compile. It is constexpr because the tables are.
    constexpr Graded(float white = 0, float perGrade = 0) : value(white), rate(perGrade) {}
    float value, rate;
};

// One row for each skill. The tables name the fields, and C++ wants them named in the order of
// declaration, so moving a field here means moving it in the rows too. What a row leaves out stays
// zero, None or false.
struct SkillRow {
    MagicType skill;
    // Several skills may share one animation, as HealSelf and SkillMortar do. Skills without a
    // cast of their own, such as Barrage or the passive ones, keep None.
    SkillVAnimation cast = SkillVAnimation::None;
    Graded cd;    // a third of the seconds that pass in the game
    Graded mana;  // sinks with the grade like the cool-down; all others rise
    // What `attack` measures depends on the skill: SkillMortar has 600 there, FasterAttack 1.3. Do
    // not compare or rescale the column as a whole. `units` is cut to a whole number before the
    // grade is applied, so a fraction in a row would be lost.
    Graded attack, heal, duration, units;
    bool onFoot = false;
    bool passive = false;
};

// The largest finite float, for passive skills whose cool-down is not meant to run out:
// FasterAttack, AmmoRecovery and BloodFrenzy. Their rows give no rate, so the grade takes nothing
// from it.
constexpr float kNever = std::numeric_limits<float>::max();

constexpr SkillRow kSkills[] = {
    {.skill = M::DashMove, .cast = A::DashMove, .cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::FlashBack, .cast = A::FlashBack, .cd = 9, .mana = 60, .heal = {50, 0.5f}},
    {.skill = M::HealCircle, .cast = A::HealCircle, .cd = 15, .mana = 60, .heal = {3.2f, 0.5f}},
    {.skill = M::StunKnife, .cast = A::StunKnife_PushBomb_PinBall, .cd = {9, 0.25f}, .mana = 30},
    {.skill = M::AbsorbBomb, .cast = A::EnergyShield_RopeBolt_AbsorbBomb, .cd = {10, 0.25f}, .mana = 40},
    {.skill = M::HealSelf, .cast = A::HealSelf, .cd = 9, .mana = 60, .heal = {20, 0.5f}},
    {.skill = M::ShieldingField, .cast = A::ShieldingField, .cd = 10, .mana = {30, 0.25f}},
    {.skill = M::EchoStomp, .cast = A::EchoStomp, .cd = 6, .mana = 60, .attack = {50, 0.5f}, .onFoot = true},
    {.skill = M::RopeBolt, .cast = A::EnergyShield_RopeBolt_AbsorbBomb, .cd = 9, .mana = 20, .duration = {2, 0.5f}},
    {.skill = M::SkillLandmine,
     .cast = A::Earthshatter_SkillLandmine_SilenceSpell,
     .cd = 9,
     .mana = 60,
     .attack = 150,
     .units = {5, 0.5f}},
    {.skill = M::EnergyShield, .cast = A::EnergyShield_RopeBolt_AbsorbBomb, .cd = 9, .mana = 40, .duration = {6, 0.5f}},
    {.skill = M::Earthshatter,
     .cast = A::Earthshatter_SkillLandmine_SilenceSpell,
     .cd = 10,
     .mana = 50,
     .attack = {25, 0.5f}},
    {.skill = M::PoisonedDagger, .cast = A::PoisonedDagger, .cd = 1, .mana = {30, 0.25f}},
    {.skill = M::Pounce, .cast = A::Pounce, .cd = 9, .mana = 20, .onFoot = true},
    {.skill = M::SummonQuorel, .cast = A::Summon, .cd = 20, .mana = 60, .units = {3, 0.5f}},
    {.skill = M::SummonChupacabra, .cast = A::Summon, .cd = 5, .mana = 30, .units = {10, 0.5f}},
    {.skill = M::SummonZombie, .cast = A::Summon, .cd = 20, .mana = 60, .units = {3, 0.5f}},
    {.skill = M::SummonRoshi, .cast = A::Summon, .cd = 30, .mana = 100, .units = {1, 0.75f}},
    {.skill = M::CeleritySpell, .cast = A::CeleritySpell, .cd = 10, .mana = {60, 0.25f}},
    {.skill = M::AssaultBuff, .cast = A::AssaultBuff_Clone, .cd = {10, 0.25f}, .mana = {20, 0.25f}},
    {.skill = M::PushBomb, .cast = A::StunKnife_PushBomb_PinBall, .cd = 9, .mana = 50, .attack = {120, 0.5f}},
    {.skill = M::Jet, .cast = A::Jet, .cd = 14, .mana = {50, 0.25f}},
    {.skill = M::Barrage, .cd = 20, .mana = {100, 0.25f}},
    {.skill = M::Stealth, .cast = A::Stealth, .cd = {9, 0.25f}, .mana = {30, 0.25f}},
    {.skill = M::SilenceSpell, .cast = A::Earthshatter_SkillLandmine_SilenceSpell, .cd = 9, .mana = {30, 0.25f}},
    {.skill = M::SelfExplosion, .cast = A::SelfExplosion, .cd = 30, .mana = {60, 0.25f}, .attack = 300, .onFoot = true},
    {.skill = M::Propulsion, .cd = 9, .mana = {20, 0.25f}},
    {.skill = M::ShieldBolt, .cast = A::ShieldBolt_HealBall_SkillFlashbang, .cd = 8, .mana = {30, 0.25f}},
    {.skill = M::HealBall, .cast = A::ShieldBolt_HealBall_SkillFlashbang, .cd = {8, 0.25f}, .mana = {16, 0.25f}},
    {.skill = M::SupportTeleportation, .cast = A::SupportTeleportation, .cd = {9, 0.25f}, .mana = {20, 0.25f}},
    {.skill = M::PinBall, .cast = A::StunKnife_PushBomb_PinBall, .cd = 9, .mana = {60, 0.25f}, .attack = 20, .heal = 2},
    {.skill = M::Nothingness, .cast = A::Nothingness, .cd = {9, 0.25f}, .mana = 10},
    {.skill = M::Portal, .cast = A::Portal, .cd = {9, 0.25f}, .mana = 20, .units = 10},
    {.skill = M::ElectronicGuard, .cast = A::ElectronicGuard, .cd = 9, .mana = 50, .attack = {8, 0.5f}, .units = 3},
    {.skill = M::Flight, .cd = 29, .mana = {20, 0.25f}},
    {.skill = M::TimeBomb, .cast = A::TimeBomb, .cd = 9, .mana = 80, .attack = {42.5f, 0.25f}},
    {.skill = M::SkillFlashbang,
     .cast = A::ShieldBolt_HealBall_SkillFlashbang,
     .cd = 9,
     .mana = {20, 0.25f},
     .attack = 5},
    {.skill = M::SlideShovel, .cast = A::SlideShovel, .cd = 9, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::Clone, .cast = A::AssaultBuff_Clone, .cd = 40, .mana = 100, .units = {5, 0.5f}},
    {.skill = M::SkillMortar, .cast = A::HealSelf, .cd = {5, 0.25f}, .mana = 15, .attack = {600, 0.25f}},
    {.skill = M::Taunt, .cast = A::CeleritySpell, .cd = {9, 0.25f}, .mana = {40, 0.25f}},
    {.skill = M::DogMagic, .cast = A::PoisonedDagger, .cd = 9, .mana = {60, 0.25f}},
    {.skill = M::IceWall, .cast = A::ShieldBolt_HealBall_SkillFlashbang, .cd = {35, 0.25f}, .mana = 10},
    {.skill = M::StrikeAura, .cd = 9, .attack = {1.2f, 0.5f}, .passive = true},
    {.skill = M::MeteoriteFall, .cast = A::Nothingness, .cd = 32, .mana = 100, .attack = {100, 0.5f}, .heal = 12},
    {.skill = M::Meditate, .cast = A::Meditate, .cd = {60, 0.25f}},
    {.skill = M::DecelerationArea, .cast = A::ElectronicGuard, .cd = 18, .mana = {40, 0.25f}},
    {.skill = M::ThunderRolling, .cast = A::CeleritySpell, .cd = {36, 0.25f}, .mana = 70, .attack = 15},
    {.skill = M::StealCoin, .cast = A::StealCoin, .cd = 9, .mana = 30},
    {.skill = M::RightKick, .cast = A::RightKick, .cd = {9, 0.25f}, .onFoot = true},
    {.skill = M::TrackHeal, .cast = A::Stealth, .cd = 3, .mana = 10, .attack = {10, 0.5f}},
    {.skill = M::KnockDownStone, .cast = A::ElectronicGuard, .cd = 20, .mana = {50, 0.25f}, .attack = {70, 0.5f}},
    {.skill = M::SwordEnergyWave,
     .cast = A::EnergyShield_RopeBolt_AbsorbBomb,
     .cd = 30,
     .mana = 100,
     .attack = {80, 0.5f}},
    {.skill = M::SummonHorse, .cd = {9, 0.25f}},
    {.skill = M::LightningWhip, .cd = {9, 0.25f}},
    {.skill = M::DeathSpin, .cd = {9, 0.25f}},
    {.skill = M::AbsorbShield, .cd = {9, 0.25f}},
    {.skill = M::PhantomStep, .cd = {1.5f, 0.25f}, .mana = {10, 0.25f}, .onFoot = true},
    {.skill = M::KangarooJump, .cd = {3, 0.25f}, .mana = 10, .onFoot = true},
    {.skill = M::SwallowReturn, .cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::JumpForward, .cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::JumpForwardLeft, .cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::JumpForwardRight, .cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::JumpBack, .cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::JumpLeft, .cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::JumpRight, .cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
    {.skill = M::Plant, .cd = 9, .passive = true},
    {.skill = M::CutWood, .cd = 9, .passive = true},
    {.skill = M::Mining, .cd = 9, .passive = true},
    {.skill = M::FasterAttack, .cd = kNever, .attack = {1.3f, 0.1f}, .passive = true},
    {.skill = M::AmmoRecovery, .cd = kNever, .attack = {0.5f, 0.25f}, .passive = true},
    {.skill = M::BloodFrenzy, .cd = kNever, .attack = {0.1f, 0.1f}, .passive = true},
};

// How a cast locks and moves the caster and shapes its hit. Skills without a row leave the caster alone.
struct MotionRow {
    // A row that names only its skill is not the same as no row: it still yields a ComplexParam
    // with the defaults below, among them 4 seconds of body control, while a skill without a row
    // gets a null pointer.
    MagicType skill;
    float lock = 0;         // seconds without control
    float bodyControl = 4;  // seconds in which the physics body leads
    float speed = 1;        // of the animation
    // The only number of a motion that changes with the grade. Pounce starts at 4 and rises;
    // RightKick gives 0.3 without a rate and keeps it.
    Graded attackRate = 1;
    float knockdown = 1;
    // Part of the body that carries the hit, and the size of the hit shape there. Both are set
    // together, in the rows of Pounce, SlideShovel and RightKick; elsewhere they stay None and
    // zero.
    BodyPart part = BodyPart::None;
    Vec3 size{0};
};

// At most one row for each skill, since FindRow takes the first and a second would be ignored
// without notice.
constexpr MotionRow kMotions[] = {
    {.skill = M::DashMove, .lock = 0.2f, .bodyControl = 2},
    {.skill = M::FlashBack, .attackRate = 2, .knockdown = 2},
    {.skill = M::HealCircle, .lock = 1.5f},
    {.skill = M::StunKnife, .lock = 0.5f},
    {.skill = M::AbsorbBomb, .lock = 0.5f},
    {.skill = M::HealSelf, .lock = 5},
    {.skill = M::EchoStomp, .lock = 1, .bodyControl = 8, .knockdown = 2},
    {.skill = M::RopeBolt, .lock = 0.5f},
    {.skill = M::SkillLandmine, .lock = 0.5f},
    {.skill = M::EnergyShield, .lock = 0.5f},
    {.skill = M::Earthshatter, .lock = 0.5f},
    {.skill = M::PoisonedDagger, .lock = 0.3f, .speed = 3},
    {.skill = M::Pounce,
     .lock = 2,
     .bodyControl = 5,
     .attackRate = {4, 0.5f},
     .knockdown = 2,
     .part = BodyPart::Hip,
     .size = {0.56f, 0.84f, 0.56f}},
    {.skill = M::SummonQuorel, .lock = 2},
    {.skill = M::SummonChupacabra, .lock = 2},
    {.skill = M::SummonZombie, .lock = 2},
    {.skill = M::SummonRoshi, .lock = 2},
    {.skill = M::CeleritySpell, .lock = 2.2f},
    {.skill = M::AssaultBuff, .lock = 1.5f},
    {.skill = M::PushBomb, .lock = 0.5f},
    {.skill = M::PinBall, .lock = 1},
    {.skill = M::Nothingness, .speed = 0.75f},
    {.skill = M::Portal, .lock = 2.5f},
    {.skill = M::ElectronicGuard, .lock = 1},
    {.skill = M::Flight, .speed = 0.5f},
    {.skill = M::SkillFlashbang, .speed = 2},
    {.skill = M::SlideShovel,
     .lock = 1,
     .bodyControl = 5,
     .attackRate = 0.1f,
     .knockdown = 100,
     .part = BodyPart::LeftFoot,
     .size = {0.5f, 0.5f, 0.5f}},
    {.skill = M::Clone, .lock = 2},
    {.skill = M::SkillMortar, .lock = 4},
    {.skill = M::Taunt, .lock = 0.1f, .speed = 2},
    {.skill = M::DogMagic, .lock = 0.1f},
    {.skill = M::MeteoriteFall, .lock = 2, .speed = 2},
    {.skill = M::Meditate, .lock = 3.5f, .speed = 0.01f},
    {.skill = M::DecelerationArea, .lock = 0.5f},
    {.skill = M::ThunderRolling, .lock = 4, .speed = 0.8f},
    {.skill = M::StealCoin, .lock = 3.5f},
    {.skill = M::RightKick,
     .lock = 1.1f,
     .attackRate = 0.3f,
     .knockdown = 5,
     .part = BodyPart::RightFoot,
     .size = {0.15f, 0.2f, 0.1f}},
    {.skill = M::TrackHeal, .lock = 2, .speed = 0.8f},
    {.skill = M::KnockDownStone, .lock = 0.5f},
    {.skill = M::SwordEnergyWave, .lock = 0.5f},
    {.skill = M::PhantomStep, .lock = 3},
    {.skill = M::KangarooJump, .lock = 4, .bodyControl = 24},
    {.skill = M::SwallowReturn, .lock = 0.2f, .bodyControl = 2},
    {.skill = M::JumpForward, .lock = 0.3f, .bodyControl = 2},
    {.skill = M::JumpForwardLeft, .lock = 0.3f, .bodyControl = 2},
    {.skill = M::JumpForwardRight, .lock = 0.3f, .bodyControl = 2},
    {.skill = M::JumpBack, .lock = 0.3f, .bodyControl = 2},
    {.skill = M::JumpLeft, .lock = 0.3f, .bodyControl = 2},
    {.skill = M::JumpRight, .lock = 0.3f, .bodyControl = 2},
};

// One push of a cast. Unlike the other tables this one may hold several rows for a skill, and
// MakeMotion takes them all. The rows are written by position, so the order of these fields is
// part of the table.
struct PushRow {
    MagicType skill;
    float delay;
    Vec3 force;
    // Decides how `force` is to be read, so sizes compare only within one type: the two Velocity
    // rows, DashMove and SwallowReturn, have 3600 where the others have tens of thousands.
    ForceType type = ForceType::None;
};

// The rows of a skill are copied in this order and never sorted; KangarooJump has the delays 0.1,
// 0.5, 1.1, 0.5, 1.1, 0.5, which sorting would mix up. The plain jumps are pairs: JumpForward
// pushes up with 36000 at once and down with 36000 after 0.125, so the vertical parts cancel,
// while both push along z with 36000 and add up to 72000.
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

// Works for any plain array whose rows have a `skill` field, the text tables included. The result
// points into the array itself, so nobody owns or frees it, and it is null when the skill has no
// row.
template <class Row, size_t N>
const Row* FindRow(const Row (&rows)[N], MagicType skill) {
    // Goes through the rows one by one and stops at the first match. That is cheap enough here, as
    // it runs only while the catalog is filled.
    const auto found = std::ranges::find(rows, skill, &Row::skill);
    return found == std::end(rows) ? nullptr : found;
}

// Makes a new object for each skill and grade, because the attack rate differs between grades. The
// result is null for a skill without a motion row, so whoever reads m_pComplexParam has to expect
// that.
std::shared_ptr<const ComplexParam> MakeMotion(MagicType skill, int level) {
    const MotionRow* row = FindRow(kMotions, skill);
    if (!row) return nullptr;
    auto param = std::make_shared<ComplexParam>();
    param->m_fLoseControlTime = row->lock;
    param->m_fActiveCharacterControllerTime = row->bodyControl;
    param->m_fAnimationSpeed = row->speed;
    param->m_fAttackRate = ScaleUpBySquare(row->attackRate.value, level, row->attackRate.rate);
    param->m_fKnockdownRate = row->knockdown;
    param->m_eBodyPart = row->part;
    param->m_vPhysicalSize = row->size;
    // Reached only with a motion row: a skill that has pushes but no row in kMotions would lose
    // them at the return above. Each skill in kPushes therefore needs its row there, even one with
    // nothing but defaults.
    for (const PushRow& push : kPushes) {
        if (push.skill == skill) param->m_pForceParamList.push_back({push.delay, push.force, push.type});
    }
    return param;
}

struct SkillTexts {
    std::string name, description;
};

// Name and description are looked up apart, since a skill may borrow each from a different skill.
// Without a borrowing row both come from the skill itself.
SkillTexts MakeTexts(MagicType skill) {
    MagicType nameOf = skill;
    MagicType descriptionOf = skill;
    // Borrowing goes one step only: the skill named here is looked up directly in SkillTexts, so
    // it must have its own texts there and not borrow in turn.
    if (const auto* borrowed = FindRow(TextTable::BorrowedSkillTexts, skill)) {
        nameOf = borrowed->nameOf;
        descriptionOf = borrowed->descriptionOf;
    }
    const auto* name = FindRow(TextTable::SkillTexts, nameOf);
    const auto* text = FindRow(TextTable::SkillTexts, descriptionOf);
    // Both or nothing: if only one of the two is found, name and description stay empty together.
    if (!name || !text) return {};  // jumps and steps go without words
    // The subject comes from the row that gives the description, not from the one that gives the
    // name, so a borrowed description keeps the subject it was written for.
    return {std::string(name->name), std::string(text->subject).append("：").append(text->description)};
}

}  // namespace

void FillMagicCatalog() {
    // A reference, so that the records land in StaticInfo's own table and not in a copy.
    auto& table = StaticInfo::Instance().m_pMagicInitialData;
    for (const SkillRow& row : kSkills) {
        const auto up = [](int level, const Graded& graded) {
            return ScaleUpBySquare(graded.value, level, graded.rate);
        };
        const auto down = [](int level, const Graded& graded) {
            return ScaleDownBySquare(graded.value, level, graded.rate);
        };
        // Made once for each row, as the texts are the same in all seven grades; each record then
        // gets its own copy.
        const SkillTexts texts = MakeTexts(row.skill);
        // Level 0 is the White grade, level 6 the highest. Each level becomes a record of its own
        // in the table.
        for (int level = 0; level < 7; ++level) {
            // A fresh record each time round, because the last step moves it into the table.
            // Fields that are not set below keep the defaults of Magic.
            Magic magic;
            // The value with the grade in it is the key of the record. The plain skill is kept
            // beside it in m_eAssetMagicType, the same for all grades, so that they can share what
            // belongs to the skill.
            magic.m_eMagic = MagicOfLevel(row.skill, level);
            magic.m_eAssetMagicType = row.skill;
            magic.m_eSkillVAnimation = row.cast;
            // The rows hold a third of the real time, so a cool-down of 9 becomes 27 seconds, and
            // DashMove's 1.5 becomes 4.5 at White. The grade is applied first, to the number as
            // written in the row.
            magic.m_fCD = down(level, row.cd) * 3;
            magic.m_sName = texts.name;
            magic.m_fMana = down(level, row.mana);
            // Whoever may call units may call one, whatever the grade.
            const int units = ScaleIntBySquare(static_cast<int>(row.units.value), level, row.units.rate);
            // The row decides whether there are units at all, not the scaled number: StunKnife has
            // none in its row and gets 0, while SummonRoshi starts from 1 and never falls below
            // it.
            magic.m_iMaxUnitCount = row.units.value > 0 ? std::max(units, 1) : 0;
            magic.m_pComplexParam = MakeMotion(row.skill, level);
            magic.m_fAttack = up(level, row.attack);
            magic.m_fHeal = up(level, row.heal);
            magic.m_fDuration = up(level, row.duration);
            magic.m_sDescription = texts.description;
            magic.m_bInfantryOnly = row.onFoot;
            magic.m_bAuraOrPassive = row.passive;
            table.Add(magic.m_eMagic, std::move(magic));
        }
    }
}

}  // namespace brakken
