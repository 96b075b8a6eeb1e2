// What the files of the item catalog share: the steps that records of many families have in common, and the families
// in the order in which they are added.
//
// Ranges are written as plain distances here, attacks at their listed strength; ItemCatalog::Fill turns both into what
// the game reads.
#pragma once

#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

inline constexpr int kItemLevels = 7;  // Gray to Yellow; level 1 is the base type

// A member of a family: name, grade and the model of the base type.
ItemInitial GradedItem(EItemType base, std::string_view name, int level);
// An item that comes in one grade only.
ItemInitial SingleItem(EItemType type, std::string_view name);
inline void AddItem(ItemInitial item) {
    const EItemType type = item.m_eItemType;
    StaticInfo::Instance().m_pItemInitialData.Add(type, std::move(item));
}

// All types from `first` to `last`, both included.
template <class Function>
void ForEachType(EItemType first, EItemType last, Function function) {
    for (int i = static_cast<int>(first); i <= static_cast<int>(last); ++i) function(static_cast<EItemType>(i));
}

// Points that a character needs to use an item.
struct Abilities {
    int stamina = 0, mana = 0, intellect = 0, glamour = 0, fortune = 0;
};
void SetAbilities(ItemInitial& item, const Abilities& abilities);

struct Ingredient {
    EItemType type = kNoItem;
    int count = 0;
};
inline constexpr int kMaxIngredients = 5;
Recipe MakeRecipe(std::span<const Ingredient> ingredients);  // up to the first empty one
// The first grade takes materials, each further one two of the grade below.
Recipe MergedRecipe(EItemType type);
// As above, but further grades take metal and one of the grade below.
Recipe UpgradedRecipe(EItemType type);

// Parameters of the item's own for one step of its attack.
ComplexParam& AddParam(ItemInitial& item, MagicType step);

// Descriptions. What an item asks for and what it is ends that of most gear.
std::string RequirementText(const ItemInitial& item);
std::string WeaponText(const ItemInitial& item);  // damage, speed and reach; the speed is that of its parameters
void AppendFailureRate(ItemInitial& item);

// Families
void AddArrowsAndPlainBows();
void AddBags();
void AddHands();
void AddThrownWeapons();
void AddResourceGroups();
void AddResources();
void AddMachineParts();
void AddPaws();
void AddDemonSword();
void AddBells();
void AddWoodenStick();
void AddWoodenShield();
void AddArmor();
void AddMeleeWeapons();
void AddShields();
void AddBowsAndCrossbows();
void AddStaves();
void AddTalentBook();
void AddWhiteBuildingPieces();
void AddMaterials();
void AddCompasses();
void AddCrates();
void AddDiagrams();
void AddStations();
void AddGradedBuildingPieces();
void AddCrops();
void AddVehicleGuns();
void AddMountedGuns();

}  // namespace brakken
