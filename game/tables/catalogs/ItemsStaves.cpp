// Staves: two-handed weapons that lend their bearer skills, more with each grade.
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EItemType;
using M = MagicType;

// One attack step of a staff, which AddStaves copies into a ComplexParam of the item. The tables
// below fill it by position, so {0.9f, 2.5f, 1} means attack rate 0.9, lock 2.5, speed 1.
struct Step {
    float attackRate;  // 0: no such step
    float lock;        // seconds without control
    float speed;
};
using Steps = std::array<Step, 3>;

constexpr Steps kSlowSteps{{{0.9f, 2.5f, 1}, {1.3f, 0.5f, 1}, {1, 0.5f, 1}}};
// Two of the three places are given; the language zero-fills the third, and its attackRate of 0
// ends the loop in AddStaves after two steps.
constexpr Steps kPairOfSteps{{{1, 0.5f, 1}, {1.3f, 0.5f, 1}}};
constexpr Steps kFastPair{{{1, 0.5f, 2.1f}, {1.3f, 0.5f, 2.1f}}};
constexpr Steps kFastFree{{{1, 0, 3}, {1.3f, 0, 3}}};
constexpr Steps kFastSteps{{{1, 0.5f, 3.5f}, {1, 0.5f, 3.5f}, {1, 0.5f, 2.5f}}};

struct StaffFamily {
    EItemType type;
    std::string_view name;
    float attack;
    float priceFactor;
    float mana;
    // Copied into m_fSqrRange without being squared on the way, so the number here must already be
    // in that field's terms.
    float range;
    float boltSpeed;
    // A reference, so families share one step set: a change to kFastSteps reaches all ten staves
    // that name it. The set must have static storage, or kStaves could not be constexpr.
    const Steps& steps;
    Abilities abilities;
    // Order matters: a staff of level 0 lends the first skill alone, and each level up to 3 adds
    // the next one.
    std::array<MagicType, 4> skills;
};

// clang-format off
constexpr StaffFamily kStaves[] = {
    {UndeadStaff, "法老权杖", 60, 40, 32, 200, 20, kSlowSteps, {6, 26, 15, 9, 6},
        {M::CeleritySpell, M::SkillFlashbang, M::FlashBack, M::MeteoriteFall}},
    {SkeletonMageStaff, "骷髅法杖", 130, 40, 16, 400, 40, kPairOfSteps, {13, 36, 13, 3, 6},
        {M::DogMagic, M::StunKnife, M::HealCircle, M::DashMove}},
    {ConfessorStaff, "科技治疗杖", 10, 40, 8, 200, 40, kPairOfSteps, {6, 28, 36, 4, 0},
        {M::FlashBack, M::EnergyShield, M::Earthshatter, M::Jet}},
    {CureMageStaff, "治疗法杖", 17.5f, 40, 8, 70, 0, kFastPair, {6, 28, 35, 5, 0},
        {M::Barrage, M::ShieldingField, M::SummonChupacabra, M::CeleritySpell}},
    {GuardStaff, "电刃杖", 30, 40, 8, 16, 40, kFastFree, {8, 46, 7, 5, 0},
        {M::EnergyShield, M::Pounce, M::AssaultBuff, M::StrikeAura}},
    {ArchangelStaff, "大天使之杖", 80, 40, 16, 400, 40, kFastSteps, {11, 34, 17, 7, 7},
        {M::Stealth, M::SilenceSpell, M::SelfExplosion, M::Propulsion}},
    {GrandMasterStaff, "辉煌权杖", 72, 40, 16, 400, 40, kFastSteps, {11, 20, 33, 9, 3},
        {M::Portal, M::PinBall, M::Nothingness, M::Clone}},
    {PoisonousSnakeStaff, "毒蛇法杖", 80, 40, 16, 100, 40, kFastSteps, {6, 20, 23, 4, 0},
        {M::SupportTeleportation, M::ElectronicGuard, M::TimeBomb, M::ThunderRolling}},
    {SkilledStaff, "资深法师杖", 10, 120, 8, 240, 40, kFastSteps, {15, 34, 25, 10, 5},
        {M::AbsorbBomb, M::StunKnife, M::RopeBolt, M::SkillLandmine}},
    {WizardGirlStaff, "圣女法杖", 48, 40, 32, 70, 10, kFastSteps, {9, 30, 21, 5, 0},
        {M::AssaultBuff, M::RopeBolt, M::TrackHeal, M::StealCoin}},
    {AzureStaff, "蔚蓝法杖", 72, 40, 16, 80, 40, kFastSteps, {15, 34, 23, 9, 0},
        {M::IceWall, M::HealSelf, M::EnergyShield, M::SummonChupacabra}},
    {GemStaff, "宝石法杖", 100, 40, 16, 60, 14, kFastSteps, {6, 34, 19, 7, 5},
        {M::PushBomb, M::Stealth, M::SupportTeleportation, M::Meditate}},
    {PrayerStaff, "祷告权杖", 80, 40, 16, 200, 20, kFastSteps, {15, 40, 1, 10, 1},
        {M::Flight, M::EchoStomp, M::SwordEnergyWave, M::DecelerationArea}},
    {ShortWoodenStaff, "短木杖", 80, 40, 16, 100, 10, kFastSteps, {11, 30, 10, 12, 0},
        {M::PoisonedDagger, M::KnockDownStone, M::EnergyShield, M::AbsorbBomb}},
    {ThreePhaseStaff, "三相权杖", 50, 40, 16, 100, 40, kFastSteps, {8, 34, 17, 4, 5},
        {M::PinBall, M::Flight, M::SkillMortar, M::SkillLandmine}},
};
// clang-format on

bool IsHealing(EItemType staff) {
    // Goes by the staff and not by its skills: SkeletonMageStaff lends HealCircle and still does
    // not count. Expects the family's type, not the id of a graded item.
    return staff == ConfessorStaff || staff == CureMageStaff;
}

}  // namespace

// Builds one item for each family and level and hands it to AddItem. The skill table must be
// filled before this runs, because the item text copies the descriptions of the lent skills out of
// it.
void AddStaves() {
    const auto& skills = StaticInfo::Instance().m_pMagicInitialData;
    for (const StaffFamily& family : kStaves) {
        for (int level = 0; level < kItemLevels; ++level) {
            ItemInitial item = GradedItem(family.type, family.name, level);
            item.m_fAttack = ScaleByQuarter(family.attack, level);
            // The level enters the price twice, through the attack already scaled above and again
            // in ScalePriceByLevel. The product is cut to a whole number in between, so a change
            // to attack moves the price too.
            item.m_iPrice = ScalePriceByLevel(static_cast<int>(item.m_fAttack * family.priceFactor), level);
            item.m_fStamina = 0;
            item.m_fMana = family.mana;
            // Stops at the first step with rate 0, so a gap in the middle would drop the steps
            // behind it. The index itself, cast to MagicType, is the key of the parameter.
            for (size_t i = 0; i < family.steps.size() && family.steps[i].attackRate != 0; ++i) {
                ComplexParam& param = AddParam(item, static_cast<MagicType>(i));
                param.m_fAttackRate = family.steps[i].attackRate;
                param.m_fLoseControlTime = family.steps[i].lock;
                param.m_fAnimationSpeed = family.steps[i].speed;
            }
            item.m_iRootItemType = ClassBit(family.type == GemStaff ? ERootItemType::Melee : ERootItemType::Primary);
            item.m_iTrunkItemType =
                TrunkItemTypeMask({ETrunkItemType::Staff, ETrunkItemType::TwoHanded, ETrunkItemType::InfantryOnly});
            // Has to follow the assignment above, which would overwrite a type added earlier.
            if (IsHealing(family.type)) AddTrunkItemType(item, ETrunkItemType::Heal);
            item.m_fSqrRange = family.range;
            item.m_iEndure = 15;
            if (family.type != ShortWoodenStaff) {
                item.m_fKnockdown = 0.2f;
                item.m_fStiff = 1;
            }
            item.m_fFrequency = 0.1f;
            item.m_fBoltFlySpeed = family.boltSpeed;
            item.m_fReloadTime = 1;
            item.m_fFieldOfView = 35;
            item.m_byPreCreateCount = 1;
            SetAbilities(item, family.abilities);
            // Level 0 gives 1 skill, level 2 gives 3, and from level 3 on it stays at 4, the size
            // of the skills array.
            const int skillCount = std::min(level + 1, 4);
            item.m_pMagicList.assign(family.skills.begin(), family.skills.begin() + skillCount);
            // Compares enum values and not rows of kStaves, so the order in which EItemType
            // declares the staves decides who passes.
            if (family.type >= ArchangelStaff) SetAllowedSwingDirections(item, true, true, true);
            item.m_pFormulaItemTypeList = MergedRecipe(item.m_eItemType);
            // WeaponText is given the item itself, so it comes after the numbers are set; the
            // skill descriptions are then appended, one to a line.
            item.m_sDescription = WeaponText(item);
            for (MagicType skill : item.m_pMagicList) item.m_sDescription += '\n' + skills[skill].m_sDescription;
            AddItem(std::move(item));
        }
    }
}

}  // namespace brakken
