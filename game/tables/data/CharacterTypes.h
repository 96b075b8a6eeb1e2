// Every type of character, and the kinds they fall into.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

// The fixed underlying type lets this stand without its values, so records can hold a character
// type without seeing the list.
enum class ECharacterType : int;  // by name: CharacterList.h
inline constexpr ECharacterType kNoCharacter{0};

enum class SpecialCharacterKind : uint8_t {
    None,
    QuestReporter,
    FoodDealer,
    Infantry,
    Archer,
    Cavalry,
    Bandit,
    Caravan,
    Hero,
    Farmer,
    WeaponDealer,
    // Must stay last: the name table in EnumNames.cpp runs up to this value.
    All
};

enum class EProfessionType { None, Rogue, Hunter, Mage, Barbarian, Warlock, Priest, Paladin, Warrior };

enum class Rarity { None, Common, Rare, Epic, Legendary, Mythical, Supreme, Ultimate };

enum class TalentAttribute { None, Health, Mana, Stamina, Strength, Agility, Intellect, Glamour, Fortune };

// The argument's value is ignored; its type alone picks the overload, which is why FamiliesOf can
// pass E{}.
std::span<const EnumEntry> EnumEntriesOf(ECharacterType);
std::span<const EnumEntry> EnumEntriesOf(SpecialCharacterKind);
std::span<const EnumEntry> EnumEntriesOf(TalentAttribute);

}  // namespace brakken
