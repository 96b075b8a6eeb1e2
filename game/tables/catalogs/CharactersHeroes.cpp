// The heroes whom the player can win over.
#include "engine/scene/Random.h"
#include "game/tables/catalogs/CharactersBuild.h"
#include "game/tables/catalogs/CharactersTalk.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/text/CharacterNames.h"

namespace brakken {

namespace {

using C = ECharacterType;

// A row's place in kHeroes decides more than its own numbers: AddHeroes derives the hero's type,
// name, glamour, skill and price from it. A row put in the middle therefore shifts these for the
// rows after it, while one added at the end leaves the others as they are.
struct HeroRow {
    // Only the looks. The record's own type comes from HeroType, so a model may also serve
    // elsewhere, as VampireKnight does among the special characters.
    ECharacterType model;
    Strengths strengths;
};

// health, agility, intellect, fortune, knock-down rate, stagger rate, stamina, mana, attack, speed
constexpr HeroRow kHeroes[] = {
    {C::Male0, {50, 0.9f, 2, 3, 0.9f, 0.9f, 8, 50, 2, 3}},
    {C::Male1, {55, 1.05f, 3, 4, 0.95f, 0.95f, 8.5f, 65, 3, 3.1f}},
    {C::Male2, {60, 1.05f, 4, 2, 1, 1, 8, 55, 2.5f, 3.2f}},
    {C::Male3, {65, 0.9f, 5, 7, 1, 1, 9, 69, 1, 3.5f}},
    {C::Male4, {70, 0.9f, 7, 14, 1.01f, 1, 10.8f, 80, 1, 2.9f}},
    {C::Male6, {75, 0.9f, 5, 8, 1, 1, 11, 85, 0, 2.6f}},
    {C::Male7, {80, 1.1f, 1, 6, 1, 1, 8.8f, 90, 0, 2.8f}},
    {C::Male8, {85, 0.84f, 10, 5, 1.02f, 1.01f, 12, 50, 6, 2.4f}},
    {C::Male9, {90, 1.24f, 17, 8, 0.9f, 1, 8.8f, 77, 1, 2.9f}},
    {C::Male10, {75, 1.13f, 10, 9, 0.9f, 0.9f, 9.3f, 110, 6, 2.6f}},
    {C::Male11, {80, 1.125f, 6, 10, 0.97f, 0.95f, 9.3f, 88, 2.5f, 2.9f}},
    {C::Male12, {65, 1.127f, 8, 12, 0.94f, 0.91f, 9.35f, 94, 3.5f, 2.5f}},
    {C::ArcherTeamA, {80, 1.15f, 10, 8, 1.03f, 1.04f, 9.5f, 98, 5, 2.9f}},
    {C::SwordmanA, {65, 1.121f, 12, 10, 0.95f, 1, 10.5f, 105, 6, 3.05f}},
    {C::KnightTeamA, {50, 1.135f, 14, 21, 0.95f, 0.93f, 10, 110, 8, 3}},
    {C::KnightPlateBlue, {65, 1.24f, 9, 10, 0.9f, 0.9f, 10.8f, 115, 9, 3.05f}},
    {C::KnightPlateGold, {70, 1.15f, 10, 13, 0.9f, 0.95f, 11, 120, 16, 3.15f}},
    {C::VikingWarrior, {55, 1.1f, 17, 9, 1.1f, 1.1f, 12, 135, 30, 3.5f}},
    {C::OrcWarrior, {80, 1.25f, 10, 5, 1.06f, 1.06f, 11.5f, 120, 8, 3.3f}},
    {C::KnightPlateRed, {95, 1.12f, 20, 9, 1, 1, 10.8f, 113, 6, 3.2f}},
    {C::Barbarian0, {55, 1.125f, 17, 11, 1.01f, 1.01f, 9.5f, 115, 11, 3.3f}},
    {C::Barbarian1, {78, 1.135f, 18, 4, 1.03f, 1.02f, 10, 120, 0, 3.1f}},
    {C::Barbarian2, {80, 1.124f, 10, 12, 1.04f, 1.03f, 9.5f, 113, 2, 3.3f}},
    {C::Barbarian3, {60, 1.135f, 23, 16, 1, 1, 10, 110, 25, 3.6f}},
    {C::Barbarian4, {75, 1.12f, 20, 15, 1.04f, 0.95f, 8.5f, 105, 17, 2.8f}},
    {C::Barbarian5, {100, 0.8f, 14, 14, 1, 1, 8, 108, 8, 2.95f}},
    {C::Barbarian6, {80, 0.95f, 2, 13, 0.9f, 0.9f, 11, 110, 10, 2.5f}},
    {C::Barbarian7, {60, 0.95f, 21, 60, 1.1f, 1, 10.5f, 115, 23, 3.1f}},
    {C::Barbarian8, {80, 1.1535f, 17, 23, 1.05f, 1.1f, 11.1f, 130, 16, 3.4f}},
    {C::Barbarian9, {90, 1.245f, 8, 7, 0.5f, 1, 11.3f, 138, 25, 2.9f}},
    {C::Barbarian10, {70, 1.25f, 10, 10, 1.1f, 1.1f, 12, 10, 40, 5}},
    {C::Barbarian11, {68, 1.18f, 9, 11, 0.95f, 0.95f, 9.6f, 92, 6, 3.2f}},
    {C::Barbarian12, {82, 0.92f, 6, 15, 1.02f, 1, 11.2f, 85, 4, 2.6f}},
    {C::Barbarian13, {60, 1.23f, 12, 7, 0.9f, 0.9f, 9.1f, 208, 7, 3.4f}},
    {C::Guard0, {90, 0.88f, 5, 18, 1.05f, 1.03f, 11.8f, 70, 10, 2.5f}},
    {C::Guard1, {72, 1.05f, 14, 9, 0.97f, 1, 10.2f, 120, 3, 3}},
    {C::Guard2, {85, 0.9f, 11, 6, 1.04f, 1.02f, 11.5f, 95, 12, 2.7f}},
    {C::Guard3, {58, 1.22f, 16, 20, 0.9f, 0.95f, 9, 130, 5, 3.5f}},
    {C::NinjaA, {95, 0.85f, 4, 12, 1.08f, 1.05f, 12, 60, 18, 2.4f}},
    {C::Guard4, {70, 1.1f, 18, 14, 0.96f, 0.98f, 10.4f, 125, 4, 3.1f}},
    {C::Guard5, {88, 1, 7, 10, 1, 1, 11, 90, 9, 2.9f}},
    {C::Guard6, {62, 1.24f, 13, 8, 0.9f, 0.92f, 9.3f, 110, 11, 3.6f}},
    {C::Guard7, {78, 1.08f, 15, 17, 0.97f, 1.01f, 10.6f, 118, 6, 3}},
    {C::Guard8, {92, 0.9f, 8, 5, 1.06f, 1.04f, 11.7f, 80, 14, 2.6f}},
    {C::Lord0, {66, 1.2f, 19, 22, 0.93f, 0.95f, 9.8f, 135, 5, 3.3f}},
    {C::Lord1, {100, 0.82f, 3, 6, 1.1f, 1.05f, 12, 50, 20, 2.4f}},
    {C::Lord2, {74, 1.12f, 16, 13, 0.98f, 1, 10, 122, 8, 3.05f}},
    {C::Lord3, {69, 1.25f, 11, 9, 0.9f, 0.9f, 9.2f, 100, 13, 3.7f}},
    {C::AlienEngineer, {86, 0.97f, 20, 16, 1.02f, 1.02f, 11, 128, 3, 2.8f}},
    {C::Lord4, {76, 1.1f, 14, 25, 0.96f, 0.98f, 10.7f, 115, 9, 3}},
    {C::VampireKnight, {100, 1.2f, 4, 6, 1, 1, 11.5f, 30, 12, 1.3f}},
};

// Their types are numbered in two runs.
C HeroType(int index) {
    // Index 30 is the last of the first run. Index 31 becomes 0 in the second and gives Hero31
    // itself, so the two runs need not be neighbours in the enum. The 51 rows end at index 50,
    // which is 19 places after Hero31.
    return index < 31 ? Numbered(C::Hero0, index) : Numbered(C::Hero31, index - 31);
}

// What the player needs to win the hero.
int HeroGlamour(int index) {
    // Drawn anew on every call, so two calls for the same hero may differ.
    if (index < 15) return Random::Range(3, 5);
    // Rows 15 to 31 ask for their own index.
    if (index < 32) return index;
    // A straight line in whole numbers, where the division drops the remainder. Index 32 gives 0 /
    // 19 + 5 = 5, index 33 gives 20 / 19 + 5 = 6, and the last, 50, gives 360 / 19 + 5 = 23.
    return (20 * index - 640) / 19 + 5;
}

}  // namespace

void AddHeroes() {
    // Kept outside the loop so that each hero goes on in the skill list where the one before him
    // stopped.
    int skill = 0;
    for (int i = 0; i < static_cast<int>(std::size(kHeroes)); ++i) {
        // HeroNames is read with the same index, so it needs a name for each row of kHeroes.
        CharacterInitial hero = Person(HeroType(i), kHeroes[i].model, TextTable::HeroNames[i]);
        SetStrengths(hero, kHeroes[i].strengths);
        hero.m_eSpecialCharacter = SpecialCharacterKind::Hero;
        hero.m_pMagicList = {Deal(SkillsInTurn(), skill)};
        // Works from the record, so the skill has to be in it by now.
        hero.m_sDescription = DescribeSkills(hero);
        hero.m_pItemXList = {EItemType::BlackIronSword};
        hero.m_iGlamour = HeroGlamour(i);
        // Takes the stored value instead of asking HeroGlamour again: for the first 15 heroes a
        // second draw could give the talk another limit than the record.
        hero.m_pTalkList = HeroTalks(hero.m_iGlamour);
        hero.m_iBackPackCount = 10;
        // Grows with the square of the index: 500 for the first hero, 800 at index 10 and 8000 at
        // index 50.
        hero.m_iPrice = 3 * i * i + 500;
        AddCharacter(std::move(hero));
    }
}

}  // namespace brakken
