// Horses of every breed and grade, and other beasts.
#include "game/tables/catalogs/CharactersBuild.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/text/CharacterNames.h"

namespace brakken {

namespace {

using C = ECharacterType;

// One row for a breed. What a row leaves out comes from the defaults: level 1 for Gray, a mass of
// 300 and a grow that does nothing, so the plain horse keeps the common values of AddHorses.
// Lambdas without captures convert to the function pointer; one with a capture wouldn't compile.
struct Breed {
    ECharacterType white;
    std::string_view description;
    int firstLevel = 1;  // of the Gray horse
    float mass = 300;
    void (*grow)(CharacterInitial& horse, int level) = [](CharacterInitial&, int) {};
};

// The level that a breed starting at 1 reaches at Yellow, one level a grade. It has to follow the
// number of grades: set higher, the white horse would stay plain throughout; set lower, it would
// show early.
constexpr int kBestLevel = 7;

constexpr Breed kBreeds[] = {
    {C::Horse, "", 0},
    {C::HorseBlack, "升级后更强壮", 1, 300,
     [](CharacterInitial& horse, int level) { horse.m_fHealth = ScaleByFifth(200, level); }},
    {C::HorseGray, "升级冲撞伤害更高", 1, 300,
     [](CharacterInitial& horse, int level) { horse.m_fAttack = ScaleByQuarter(30, level); }},
    {C::HorseGrizzle, "更加灵巧", 1, 250,
     [](CharacterInitial& horse, int level) { horse.m_fAngleSpeed = ScaleByFifth(80, level); }},
    {C::HorsePalomino, "升级后跑的更快", 1, 300,
     [](CharacterInitial& horse, int level) {
         // Replaces the common speed of 6, while the health of 200 set next lies below the common
         // 250.
         horse.m_fSpeed = AddHalfPerLevel(7, level);
         horse.m_fHealth = 200;
     }},
    // Nothing shows until the last grade, which has the best of all breeds.
    {C::HorseWhite, "似乎没有什么优点？普通人无法察觉它的潜力", 1, 300,
     [](CharacterInitial& horse, int level) {
         // Leaves the common values in place, so below level 7 a white horse has health 250,
         // attack 30, speed 6 and angle speed 60.
         if (level < kBestLevel) return;
         horse.m_fHealth = ScaleByFifth(200, level);
         horse.m_fAttack = ScaleByQuarter(30, level);
         horse.m_fSpeed = AddHalfPerLevel(7, level);
         horse.m_fAngleSpeed = 80;
     }},
};

// On four feet, which turn slowly and jump far.
CharacterInitial Beast(C type, C model, std::string_view name) {
    // Starts from a blank record, not from Person, so health, speed, mass and size are left to the
    // caller.
    CharacterInitial beast;
    beast.m_eCharacterType = type;
    beast.m_eAssetCharacterType = model;
    beast.m_sName = name;
    beast.m_fAgility = 1;
    beast.m_fAcceleration = 1;
    beast.m_fJumpForce = 30000;
    beast.m_byPriority = 20;
    return beast;
}

struct Fighter {
    ECharacterType type;
    std::string_view name;
    EItemType weapon;
    float health, stamina, speed;
    int backPackCount;
    float mass;
};

constexpr Fighter kChupacabra{C::Chupacabra, "黑鼠", EItemType::ChupacabraPaw, 140, 20, 6, 8, 0};
constexpr Fighter kGermanShepherd{C::GermanShepherd, "狼狗", EItemType::GermanShepherdPaw, 70, 30, 5.5f, 1, 65};
constexpr Fighter kCrocodiles[] = {
    {C::Crocodile0, "鳄鱼", EItemType::CrocodilePaw, 3000, 20, 2.5f, 1, 1000},
    {C::Crocodile1, "鳄鱼", EItemType::CrocodilePaw, 3000, 20, 2.5f, 1, 1000},
};

void AddFighter(const Fighter& row) {
    CharacterInitial beast = Beast(row.type, row.type, row.name);
    beast.m_pItemXList = {row.weapon};
    beast.m_fHealth = row.health;
    beast.m_fStamina = row.stamina;
    beast.m_fMana = 200;
    beast.m_fSpeed = row.speed;
    beast.m_iBackPackCount = row.backPackCount;
    beast.m_fMass = row.mass;
    beast.m_fRadius = 0.4f;
    beast.m_fHeight = 1.4f;
    beast.m_fAngleSpeed = 120;
    beast.m_iExp = 2;
    AddCharacter(std::move(beast));
}

void AddGolem() {
    // Starts from Person, as it goes on two feet. Agility, acceleration, jump force and priority
    // stay as set there; the other numbers of Person are replaced below.
    CharacterInitial golem = Person(C::GolemRockRune, C::GolemRockRune, "巨石人");
    golem.m_pItemXList = {EItemType::GolemRockRuneHand};
    golem.m_pMagicList = {MagicType::TimeBomb, MagicType::ElectronicGuard, MagicType::SummonChupacabra};
    golem.m_fHealth = 20000;
    golem.m_fMana = 500;
    golem.m_fSpeed = 5;
    golem.m_iBackPackCount = 24;
    golem.m_fMass = 1000;
    golem.m_fKnockdownRate = 0;
    golem.m_fStiffRate = 0;
    golem.m_fHeight = 1.8f;
    golem.m_fRadius = 0.3f;
    golem.m_fAngleSpeed = 60;
    golem.m_iExp = 600;
    golem.m_iPrice = 18000;
    golem.m_iIntellect = 10;
    golem.m_iGlamour = 8;
    AddCharacter(std::move(golem));
}

}  // namespace

void AddHorses() {
    // The index also picks the breed's name from TextTable::HorseBreeds, so both tables must keep
    // the same order.
    for (size_t i = 0; i < std::size(kBreeds); ++i) {
        const Breed& breed = kBreeds[i];
        int level = breed.firstLevel;
        for (int grade = static_cast<int>(QualityGrade::Gray); grade <= static_cast<int>(QualityGrade::Yellow);
             ++grade) {
            // Each grade is a type of its own, found from the first type of its breed, while the
            // model is that first type for the whole breed.
            const C type = static_cast<C>(FamiliesOf<C>().Member(static_cast<int>(breed.white), grade));
            CharacterInitial horse = Beast(type, breed.white, PhysiqueGradeName(TextTable::HorseBreeds[i], level));
            // All breeds but the plain one are shown a grade higher than they are named, the last one past Yellow.
            horse.m_eGrade = static_cast<QualityGrade>(level + 1);
            horse.m_sDescription = breed.description;
            horse.m_fHealth = 250;
            horse.m_fAttack = 30;
            horse.m_fSpeed = 6;
            horse.m_fAngleSpeed = 60;
            horse.m_fMass = breed.mass;
            horse.m_fKnockdownRate = 0;
            horse.m_fStiffRate = 0;
            horse.m_fRadius = 1;
            horse.m_fHeight = 2.4f;
            // Must run after the common values, because it overwrites some of them; moved above
            // them, its work would be lost. A HorseGray gets its own attack here and keeps health
            // 250.
            breed.grow(horse, level);
            AddCharacter(std::move(horse));
            // Level and grade rise together, from 0 for the plain horse and from 1 for the other
            // breeds.
            ++level;
        }
    }
}

void AddBeasts() {
    AddFighter(kChupacabra);
    AddFighter(kGermanShepherd);
    AddGolem();
    for (const Fighter& crocodile : kCrocodiles) AddFighter(crocodile);
}

}  // namespace brakken
