// What the families of characters share while the catalog is filled.
#pragma once

#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/UnitIds.h"

#include <span>
#include <string_view>

namespace brakken {

// Each puts its family into the table.
void AddCraftsmen();
void AddWeaponDealers();
void AddFoodDealers();
void AddCook();
void AddOfficials();
void AddSpecialCharacters();
void AddTravellersAndLords();
void AddHeroes();
void AddTroops();
void AddHorses();
void AddBeasts();

void AddCharacter(CharacterInitial record);

// An unarmed grown-up on two feet; most families start from it.
CharacterInitial Person(ECharacterType type, ECharacterType model, std::string_view name);
// One who serves the town: a dealer, craftsman or official.
CharacterInitial Townsperson(ECharacterType type, ECharacterType model, std::string_view name, float height);

// The descriptions of the character's skills, a line each.
std::string DescribeSkills(const CharacterInitial& record);

// The strengths that tell apart fighters of one family.
struct Strengths {
    float health, agility;
    int intellect, fortune;
    float knockdownRate, stiffRate;
    float stamina, mana, attack, speed;
};
void SetStrengths(CharacterInitial& record, const Strengths& strengths);

// The type or army `count` places after `first`, in families that are numbered through.
template <class E>
constexpr E Numbered(E first, int count) {
    return static_cast<E>(static_cast<int>(first) + count);
}

// Deals out a list entry by entry, and again from the first after the last. `cursor` is the entry dealt last.
template <class List>
const auto& Deal(const List& list, int& cursor) {
    return list[static_cast<size_t>(AdvanceCyclicIndex(cursor, static_cast<int>(std::size(list))))];
}

// Dealt out to lords and heroes.
std::span<const MagicType> SkillsInTurn();

}  // namespace brakken
