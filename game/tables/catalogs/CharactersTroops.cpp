// The soldiers of the five nations: recruits, and the families that they are promoted into.
#include "engine/text/Format.h"
#include "game/tables/catalogs/CharactersBuild.h"
#include "game/tables/catalogs/CharactersTalk.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/CharacterNames.h"
#include "game/tables/text/GameTexts.h"

#include <cmath>

namespace brakken {

namespace {

using C = ECharacterType;
using I = EItemType;
using K = SpecialCharacterKind;

// The tables name these fields in designated initializers, which C++ wants in declaration order,
// so reordering the fields breaks the rows. A field that a row leaves out stays I::None, and
// Soldier then adds nothing for it.
struct Kit {
    EItemType melee = I::None, secondMelee = I::None, shield = I::None, thrown = I::None, ranged = I::None,
              mount = I::None;
};

// One look and outfit within a family. The rows give these values by position, so a new field
// belongs at the end unless the rows change with it.
struct Troop {
    ECharacterType model;
    float health;
    float speed;
    bool heavyArmor;
    Kit kit;
};

// Four promoted grades come from one row, and its recruit hangs on it too: AddFamily climbs from
// `white`, AddRecruit steps one grade down from it. The row's position matters, since AddTroops
// works out nation and recruit model from the index.
struct Family {
    ECharacterType white;
    std::string_view name;
    SpecialCharacterKind kind;
    // Base to which AddFamily adds 7.5 for each level: 30 gives 37.5 at level 1 and 60 at level 4.
    float might;
    Troop skilled;  // the White grade
    Troop veteran;  // Green to Purple
};

// clang-format off
constexpr Family kFamilies[] = {
    {C::EnglandKnight, "勃艮第骑士", K::Cavalry, 30,
     {C::Lord1, 55, 2.1f, true,
      {.melee = I::NimbleSpear, .secondMelee = I::MilitaryHammer, .mount = I::BellHorseGrizzle}},
     {C::Lord2, 55, 2.1f, true,
      {.melee = I::KnightSpear, .secondMelee = I::KnightTwoHandedSword,
       .shield = I::BathShield, .mount = I::BellHorseGrizzle}}},
    {C::EnglandBowKnight, "勃艮底弓骑士", K::Cavalry, 25,
     {C::Guard2, 30, 3, false, {.melee = I::CrudeAx, .ranged = I::LightBow, .mount = I::BellHorse}},
     {C::Guard4, 30, 3, false, {.melee = I::CrudeAx, .ranged = I::LightBow, .mount = I::BellHorse}}},
    {C::EnglandSpearman, "英格兰起义军", K::Infantry, 2.5f,
     {C::Male0, 50, 3, false, {.melee = I::HookSpear}},
     {C::Guard6, 50, 3, false, {.melee = I::HatchetSpear}}},
    {C::EnglandSwordman, "英格兰重锤手", K::Infantry, 10,
     {C::Male8, 60, 3, false, {.melee = I::MilitaryHammer}},
     {C::Guard0, 65, 3, true, {.melee = I::HeavyHammer, .shield = I::RoyalInfantryShield}}},
    {C::EnglandArcher, "英格兰长弓兵", K::Archer, 10,
     {C::Male2, 40, 3, false, {.melee = I::Broadsword, .ranged = I::HeavyRecurveBow}},
     {C::Guard4, 40, 3, false, {.melee = I::Broadsword, .ranged = I::Longbow}}},
    {C::EnglandCrossbowman, "英格兰狙击手", K::Archer, 10,
     {C::Male0, 40, 3, false, {.melee = I::SmallArmySword, .ranged = I::LightCrossbow}},
     {C::Guard6, 40, 3, false, {.melee = I::MilitarySword, .ranged = I::LightCrossbow}}},
    {C::FranceKnight, "圣殿骑士", K::Cavalry, 35,
     {C::Lord1, 60, 2.5f, true,
      {.melee = I::JoustingLance, .secondMelee = I::Scimitar, .mount = I::BellHorseGray_Green}},
     {C::Lord0, 60, 1.5f, true,
      {.melee = I::JoustingLance, .secondMelee = I::Saber,
       .shield = I::BurgundyKnightShield, .mount = I::BellHorseGray_Green}}},
    {C::FranceBowKnight, "法国投矛骑手", K::Cavalry, 20,
     {C::ArcherTeamA, 40, 2.4f, false,
      {.melee = I::Broadsword, .secondMelee = I::HuntingSpear, .thrown = I::Javelin, .mount = I::BellHorse}},
     {C::Guard3, 40, 2.4f, false, {.melee = I::LongHalberd, .thrown = I::Javelin, .mount = I::BellHorse}}},
    {C::FranceSpearman, "法国收割者", K::Infantry, 2.5f,
     {C::Male8, 55, 3, false, {.melee = I::ShortHalberd}},
     {C::Guard8, 60, 3, true, {.melee = I::PikeScythe}}},
    {C::FranceSwordman, "法国禁卫军", K::Infantry, 10,
     {C::Male14, 55, 3.5f, false, {.melee = I::HookSpear}},
     {C::Guard7, 60, 3.5f, true, {.melee = I::InfantrySpear, .shield = I::BurningLegionShield}}},
    {C::FranceArcher, "法国弓箭手", K::Archer, 10,
     {C::ArcherTeamA, 40, 3, false, {.melee = I::WoodAxe, .ranged = I::InfantryBow}},
     {C::Guard3, 40, 3, false, {.melee = I::ForestAxe, .ranged = I::InfantryBow}}},
    {C::FranceCrossbowman, "法国弩兵", K::Archer, 10,
     {C::Male12, 40, 3, false, {.melee = I::Broadsword, .ranged = I::SmallCrossbow}},
     {C::Guard5, 40, 3, false, {.melee = I::GuardBroadsword, .ranged = I::SmallCrossbow}}},
    {C::AragonKnight, "阿拉贡突击者", K::Cavalry, 30,
     {C::Barbarian7, 40, 3, false,
      {.melee = I::SavageSpear, .secondMelee = I::SavageKnife, .mount = I::BellHorseBlack_Green}},
     {C::Barbarian3, 40, 3, false,
      {.melee = I::SavageSpear, .secondMelee = I::SavageTwoHandedSword,
       .shield = I::RomanShield, .mount = I::BellHorseBlack_Green}}},
    {C::AragonBowKnight, "草原毁灭者", K::Cavalry, 40,
     {C::Barbarian13, 40, 3, false,
      {.melee = I::BarbarianMachete, .ranged = I::ShortBow, .mount = I::BellHorseBlack_Gray}},
     {C::Barbarian0, 40, 3, false, {.melee = I::KnightAxe, .ranged = I::RecurveBow, .mount = I::BellHorseBlack_Gray}}},
    {C::AragonSpearman, "阿拉贡投矛兵", K::Cavalry, 20,
     {C::Barbarian5, 40, 3, false, {.melee = I::InfantrySpear, .thrown = I::Javelin, .mount = I::BellHorseBlack}},
     {C::Barbarian8, 40, 3, false, {.melee = I::Bardiche, .thrown = I::Javelin, .mount = I::BellHorseBlack}}},
    {C::AragonSwordman, "阿拉贡狼狗骑手", K::Cavalry, 20,
     {C::Barbarian7, 40, 3, false, {.melee = I::RogueMace, .mount = I::BellGermanShepherd}},
     {C::Barbarian8, 40, 3, false, {.melee = I::Sledgehammer, .mount = I::BellGermanShepherd}}},
    {C::AragonArcher, "阿拉贡骑射手", K::Cavalry, 10,
     {C::Barbarian13, 45, 3, false, {.melee = I::SavageMace, .ranged = I::RecurveBow, .mount = I::BellHorseBlack}},
     {C::Barbarian0, 45, 3, false,
      {.melee = I::BlacksmithHammer, .ranged = I::RecurveBow, .mount = I::BellHorseBlack}}},
    {C::AragonCrossbowman, "阿拉贡游击队", K::Cavalry, 30,
     {C::Barbarian5, 40, 3, false, {.melee = I::RogueMace, .ranged = I::HeavyBow, .mount = I::BellHorseBlack}},
     {C::Barbarian6, 40, 3, false, {.melee = I::SnowySword, .ranged = I::HeavyBow, .mount = I::BellHorseBlack}}},
    {C::VikingKnight, "维京先锋队", K::Infantry, 10,
     {C::Barbarian11, 50, 4, false, {.melee = I::BerserkerAxe, .shield = I::VikingShield}},
     {C::Barbarian12, 50, 4, false, {.melee = I::DoubleEdgedAx, .thrown = I::ThrowingAxe}}},
    {C::VikingBowKnight, "维京掷斧手", K::Infantry, 8,
     {C::Barbarian4, 50, 4, false, {.melee = I::VikingAxe, .shield = I::BanditShield, .thrown = I::ThrowingAxe}},
     {C::Barbarian9, 50, 4, false, {.melee = I::SergeantAxe, .shield = I::BanditShield, .thrown = I::ThrowingAxe}}},
    {C::VikingSpearman, "维京野蛮人", K::Infantry, 10,
     {C::Barbarian10, 50, 4, false, {.melee = I::BallMace, .shield = I::ForestShield}},
     {C::Barbarian2, 50, 4, false, {.melee = I::DoomHammer, .thrown = I::Javelin}}},
    {C::VikingSwordman, "维京铁甲军", K::Infantry, 10,
     {C::Barbarian11, 50, 4, false, {.melee = I::SmallArmySword, .shield = I::SilverShield, .thrown = I::ThrowingAxe}},
     {C::Barbarian12, 50, 4, false,
      {.melee = I::SavageAxe, .shield = I::AssaultGreatshield, .thrown = I::ThrowingAxe}}},
    {C::VikingArcher, "维京弓手", K::Archer, 10,
     {C::Barbarian4, 50, 4, false, {.melee = I::SmallArmySword, .ranged = I::InfantryBow}},
     {C::Barbarian9, 50, 4, false, {.melee = I::SmallArmySword, .ranged = I::InfantryBow}}},
    {C::VikingCrossbowman, "维京掷矛手", K::Infantry, 7,
     {C::Barbarian4, 50, 4, false, {.melee = I::ShortHalberd, .thrown = I::Javelin}},
     {C::Barbarian9, 50, 4, false, {.melee = I::LucerneHalberd, .shield = I::SmallWoodenShield, .thrown = I::Javelin}}},
    {C::GermanyKnight, "海因里希", K::Cavalry, 25,
     {C::Lord3, 45, 1.8f, true, {.melee = I::SergeantShortSpear, .mount = I::BellHorsePalomino}},
     {C::Lord4, 45, 1.8f, true, {.melee = I::JoustingLance, .mount = I::BellHorsePalomino}}},
    {C::GermanyBowKnight, "德意志骑士", K::Cavalry, 30,
     {C::Male15, 35, 3, false, {.melee = I::PricklyMace, .ranged = I::LightBow, .mount = I::BellHorse}},
     {C::Guard2, 35, 3, false, {.melee = I::PricklyMace, .ranged = I::LightBow, .mount = I::BellHorse}}},
    {C::GermanySpearman, "德意志长柄武士", K::Infantry, 10,
     {C::Male10, 50, 2.5f, false, {.melee = I::SmallArmySword, .shield = I::RomanSquareShield}},
     {C::Guard1, 55, 2.5f, true, {.melee = I::TemperedSword, .shield = I::RoyalGuardGreatShield}}},
    {C::GermanySwordman, "条顿武士", K::Infantry, 10,
     {C::SwordmanA, 55, 3, true, {.melee = I::TemperedSword, .shield = I::SteelShield}},
     {C::KnightTeamA, 95, 3, true, {.melee = I::KnightTwoHandedSword}}},
    {C::GermanyArcher, "德意志弓手", K::Archer, 7,
     {C::Male1, 40, 3, false, {.melee = I::PirateSword, .ranged = I::InfantryBow}},
     {C::Guard2, 40, 3, false, {.melee = I::PirateSword, .ranged = I::InfantryBow}}},
    {C::GermanyCrossbowman, "德意志狙击手", K::Archer, 10,
     {C::Male4, 40, 3, false, {.melee = I::ForestAxe, .ranged = I::BigCrossbow}},
     {C::Guard8, 50, 3, true, {.melee = I::BerserkerAxe, .ranged = I::HeavyCrossbow}}},
};
// clang-format on

constexpr size_t kFamiliesOfNation = 6;

// Row n serves the n-th block of six in kFamilies and entry n of TextTable::NationNames, so the
// three must keep the same order.
struct TroopNation {
    // Copied unchanged onto the promoted soldiers only; AddRecruit doesn't read them, so recruits
    // keep what Person gave them.
    float knockdownRate, stiffRate, agility, selfHeal;
    float expForMight;                           // what killing one is worth
    // Indexed by the family's place within its nation. Nations whose recruits look alike still
    // fill all six places, as a missing entry would be zero-initialised, not repeated.
    ECharacterType recruits[kFamiliesOfNation];  // their models
    EItemType recruitsWeapon, recruitsShield = I::None;
    // Recruits take might and experience straight from here instead of deriving one from the
    // other. Four nations keep the defaults of 2; the fourth row sets 2.5 and 1.
    float recruitsMight = 2;
    int recruitsExp = 2;
};

// clang-format off
constexpr TroopNation kTroopNations[] = {
    {1, 1, 1, 0, 1,
     {C::Male11, C::Monk2, C::Female0, C::Female1, C::Male4, C::Male5},
     I::IronShortSword},
    {1, 1, 1, 0, 1,
     {C::Male9, C::Male6, C::Male7, C::Female2, C::Female3, C::Male12},
     I::FarmFork},
    {0.1f, 0.5f, 1.1f, 0, 0.75f,
     {C::Barbarian4, C::Barbarian4, C::Barbarian4, C::Barbarian4, C::Barbarian4, C::Barbarian4},
     I::FishingSpear},
    {1, 0.8f, 1, 3, 1,
     {C::Barbarian1, C::Barbarian1, C::Barbarian1, C::Barbarian1, C::Barbarian1, C::Barbarian1},
     I::WoodAxe, I::CheapShield, 2.5f, 1},
    {1, 1, 1, 0, 1,
     {C::Male3, C::Male13, C::Female4, C::Female5, C::Monk0, C::Monk1},
     I::WoodenStick},
};
// clang-format on

CharacterInitial Soldier(C type, C model, std::string_view name, const Kit& kit) {
    // Common start of promoted soldiers and recruits. Might, experience, price and kind are left
    // to the caller, and so are health and speed where they should differ from Person's.
    CharacterInitial soldier = Person(type, model, name);
    soldier.m_eGrade = GradeOf(type);
    soldier.m_pTalkList = Talks().recruit;
    // Skips empty slots, so that I::None never gets into a list as if it were an item.
    const auto give = [](std::vector<EItemType>& list, EItemType item) {
        if (item != I::None) list.push_back(item);
    };
    // Both melee weapons share one list with the first one in front. Shield, thrown weapon, ranged
    // weapon and mount each go to a list of their own.
    give(soldier.m_pItemXList, kit.melee);
    give(soldier.m_pItemXList, kit.secondMelee);
    give(soldier.m_pItemVList, kit.shield);
    give(soldier.m_pItemWList, kit.thrown);
    give(soldier.m_pItemZList, kit.ranged);
    give(soldier.m_pItemKList, kit.mount);
    return soldier;
}

// Adds the four promoted grades, level and type moving up together. Level 1 is `family.white` with
// the skilled Troop, levels 2 to 4 use the veteran one. The loop steps `type` once more after
// level 4, so HigherGradeCharacter has to accept the top grade too, though that last result isn't
// used.
void AddFamily(const Family& family, const TroopNation& nation) {
    C type = family.white;
    for (int level = 1; level <= 4; ++level, type = HigherGradeCharacter(type)) {
        const Troop& troop = level == 1 ? family.skilled : family.veteran;
        CharacterInitial soldier = Soldier(type, troop.model, RankGradeName(family.name, level), troop.kit);
        soldier.m_fHealth = ScaleByFifth(troop.health, level);
        soldier.m_fSpeed = troop.speed;
        // This must follow the two table values that it replaces. The family's veteran entry says
        // 95 and 3, which holds for levels 2 and 3; Purple scales from 135 instead and moves at
        // 2.5.
        if (type == C::GermanySwordman_Purple) {  // the strongest of his family, but slower
            soldier.m_fHealth = ScaleByFifth(135, level);
            soldier.m_fSpeed = 2.5f;
        }
        // The flag belongs to the Troop, so a family can gain heavy armour by promotion:
        // EnglandSwordman has false at level 1 and true from level 2 on.
        if (troop.heavyArmor) AddUsableTrunkItemType(soldier, ETrunkItemType::HeavyArmor);
        soldier.m_fKnockdownRate = nation.knockdownRate;
        soldier.m_fStiffRate = nation.stiffRate;
        soldier.m_fAgility = nation.agility;
        soldier.m_fSelfHeal = nation.selfHeal;
        soldier.m_fMight = static_cast<float>(level) * 7.5f + family.might;
        // Needs m_fMight from the line before, and the price needs this result. For the first
        // family of the third nation, level 1 gives might 37.5, times 0.75 is 28.125, rounded up
        // to 29 experience, and the price is 174.
        soldier.m_iExp = static_cast<int>(std::ceil(nation.expForMight * soldier.m_fMight));
        soldier.m_iPrice = 6 * soldier.m_iExp;
        soldier.m_eSpecialCharacter = family.kind;
        AddCharacter(std::move(soldier));
    }
}

// Adds the recruit one grade below `family.white`. The white record must already be in the table,
// because its finished name is quoted in the recruit's description.
void AddRecruit(const Family& family, const TroopNation& nation, C model, std::string_view nationName) {
    // The name depends on the nation alone, so its six recruits share one name and are told apart
    // by type and description.
    CharacterInitial recruit =
        Soldier(LowerGradeCharacter(family.white), model, Format(TextTable::RecruitPattern, nationName),
                {.melee = nation.recruitsWeapon, .shield = nation.recruitsShield});
    const CharacterInitial& promoted = RecordOf(family.white);
    recruit.m_sDescription = Format("晋升后将成为{0}", promoted.m_sName);
    recruit.m_fMight = nation.recruitsMight;
    recruit.m_iExp = nation.recruitsExp;
    // With the default experience of 2 a recruit costs 12; the fourth nation's 1 makes it 6.
    recruit.m_iPrice = 6 * recruit.m_iExp;
    // Set for all recruits, whatever the family's own kind: those who become cavalry or archers
    // start as infantry as well.
    recruit.m_eSpecialCharacter = K::Infantry;
    AddCharacter(std::move(recruit));
}

}  // namespace

// Two passes over the same families: the promoted soldiers of all nations first, then the
// recruits. Integer division by 6 picks the nation, so the 30 rows must stay in whole blocks of
// six; a row added or removed would shift the families after it against their nations, and a 31st
// would index past the five nations.
void AddTroops() {
    for (size_t i = 0; i < std::size(kFamilies); ++i) AddFamily(kFamilies[i], kTroopNations[i / kFamiliesOfNation]);
    // Recruits are described by what they become.
    for (size_t i = 0; i < std::size(kFamilies); ++i) {
        // Quotient and remainder split the index: i = 13 gives nation 2 and model 1, the third
        // nation's second entry.
        const size_t nation = i / kFamiliesOfNation;
        AddRecruit(kFamilies[i], kTroopNations[nation], kTroopNations[nation].recruits[i % kFamiliesOfNation],
                   TextTable::NationNames[nation]);
    }
}

}  // namespace brakken
