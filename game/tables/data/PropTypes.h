// Things of a scene that react, and vehicles.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

// Named after the meshes that carry them.
// clang-format off
enum class EPropType {
    // Values follow from position, and FillPropTable walks the numbers between two names. A new
    // prop therefore belongs inside the range whose record it is to share, and moving the first or
    // last name of a range changes which types are covered. Lamp_01A_LOD2 is 13 and Gravestone_1A3
    // is 26, which makes 14 types.
    None = 0, Tree0, Tree1, Tree2, Tree3, Tree4, BronzeQuarry, IronQuarry, TitaniumQuarry, SilverQuarry, GoldQuarry,
    ThoriumQuarry, KryptonQuarry, Lamp_01A_LOD2, Lamp_01B_LOD2, Street_Lantern_1A2, House_Lantern_1A1,
    Street_Lantern_1A1, Gravestone_1A1, Gravestone_1A6, Gravestone_1A4, Gravestone_1A5, Gravestone_1A2,
    // The lamp range ends with Gravestone_1A3 and the village range starts right after it. A name
    // added to the village range gets a record only if it holds "Pumpkin" or "Pottery".
    Gravestone_1A9, Gravestone_1A8, Gravestone_1A7, Gravestone_1A3, TavernCenter_Pumpkin_1A1,
    TavernCenter_Pumpkin_1C3, TavernCenter_Pumpkin_Group_1A2, TavernCenter_Pumpkin_1C1, TavernCenter_Pumpkin_1A3,
    TavernCenter_Pumpkin_1C2, TavernCenter_Pumpkin_1B1, TavernCenter_Pumpkin_1B2, TavernCenter_Pumpkin_1B3,
    TavernCenter_Pumpkin_1A2, TavernCenter_Pottery_1A2, TavernCenter_Pottery_1A5, TavernCenter_Pottery_1A4,
    TavernCenter_Pottery_1A6, TavernCenter_Pottery_1A7, TavernCenter_Pottery_1A1, TheVillageCove_Pumpkin_1C3,
    TheVillageCove_Pumpkin_1A3, TheVillageCove_Pumpkin_1C2, TheVillageCove_Pottery_1A6, TheVillageCove_Pottery_1A5,
    TheVillageCove_Pottery_1A3, TheVillageCove_Pottery_1A1, TheVillageCove_Pottery_1A7, TheVillageCove_Pottery_1A4,
    TheVillageCove_Pottery_1A2, BridgeVillage_Pumpkin_1B1, BridgeVillage_Pumpkin_1B3, BridgeVillage_Pumpkin_1A2,
    BridgeVillage_Pumpkin_1C2, BridgeVillage_Pumpkin_1C1, BridgeVillage_Pottery_1A6, BridgeVillage_Pottery_1A1,
    BridgeVillage_Pottery_1A4, BridgeVillage_Pottery_1A5, BridgeVillage_Pottery_1A3, BridgeVillage_Pottery_1A7,
    BridgeVillage_Pottery_1A2, End,
};
// clang-format on

inline constexpr int kPropTypeCount = static_cast<int>(EPropType::End) + 1;

// The kind decides which fields FillPropTable sets besides it: Logging and Mining get health and
// items, AddRigidbody gets force and exp, Pushable nothing more.
enum class EPropInteractType {
    None,
    DestroyAddBackPackOrDrop,
    DestroyDrop,
    HitAddBackPack,
    SpendTimeGather,
    Mining,
    Logging,
    AddRigidbody,
    Explosion,
    Pushable,
    Search
};

enum class VehicleType { None, Tank, Helicopter };

// The overloads differ by parameter type alone: a value of the enum picks the list of its entries.
std::span<const EnumEntry> EnumEntriesOf(EPropType);
std::span<const EnumEntry> EnumEntriesOf(EPropInteractType);
std::span<const EnumEntry> EnumEntriesOf(VehicleType);

}  // namespace brakken
