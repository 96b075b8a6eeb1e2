// Every type of item, and the classes that items belong to.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

enum class QualityGrade { None, Gray, White, Green, Blue, Purple, Red, Yellow };

enum class EItemType : int;  // by name: ItemList.h
inline constexpr EItemType kNoItem{0};

// What an item is used as: bit numbers of ItemInitial::m_iRootItemType.
enum class ERootItemType {
    None,
    Primary,
    Secondary,
    Melee,
    Throw,
    Shield,
    Medicine,
    Deploy,
    Ammo,
    Equip,
    Cargo,
    ManaPotion
};

// What kind of thing an item is: bit numbers of ItemInitial::m_iTrunkItemType.
enum class ETrunkItemType {
    None,
    Sniper,
    Shotgun,
    Pistol,
    Mounted,
    Heal,
    Crossbow,
    Spear,
    Axe,
    Pole,
    Hammer,
    Dagger,
    Sword,
    Staff,
    Bow,
    Shield,
    LargeShield,
    LightArmor,
    MediumArmor,
    HeavyArmor,
    TwoHanded,
    DualHanded,
    Paw,
    InfantryOnly,
    CavalryOnly
};

// The part of the body that an item is worn on.
enum class EEquipType { None, Head, Arm, Chest, Foot, Shield, Bag };

std::span<const EnumEntry> EnumEntriesOf(QualityGrade);
std::span<const EnumEntry> EnumEntriesOf(EItemType);
std::span<const EnumEntry> EnumEntriesOf(ERootItemType);
std::span<const EnumEntry> EnumEntriesOf(ETrunkItemType);
std::span<const EnumEntry> EnumEntriesOf(EEquipType);

}  // namespace brakken
