/*
 * Decides which component drives an item and how it is held. AddItemClass collects rows of types,
 * and both questions ask these rows first; what no row names is judged by the record's equipment,
 * root and trunk types. All classes have to be added before the first question, because the
 * answers can point into the rows, and a growing vector moves them.
 */
#include "game/bodies/items/ItemKinds.h"

#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"

#include <string>
#include <vector>

namespace brakken {

namespace {

using enum EItemType;

// A class may have several rows. One without a grip leaves it to another row of the class or to
// the record.
struct Row {
    std::string m_sClass;
    std::vector<ItemTypes> m_Types;
    std::optional<Grip> m_Grip;
};

// Built at the first call, so it is ready for whoever registers first.
std::vector<Row>& Rows() {
    static std::vector<Row> rows;
    return rows;
}

const Row* RowOf(EItemType type) {
    const Row* best = nullptr;
    int width = 0;
    for (const Row& row : Rows()) {
        for (const ItemTypes& types : row.m_Types) {
            const int size = static_cast<int>(types.m_eLast) - static_cast<int>(types.m_eFirst);
            // A single type has width 0 and beats a range from 10 to 20 with its width of 10. At
            // equal width the earlier row stays. Without the test of best, the starting width of 0
            // would refuse every row.
            if (type < types.m_eFirst || type > types.m_eLast || (best && size >= width)) continue;
            best = &row;
            width = size;
        }
    }
    return best;
}

const Grip* GripOfClass(std::string_view name) {
    for (const Row& row : Rows()) {
        if (row.m_sClass == name && row.m_Grip) return &*row.m_Grip;
    }
    return nullptr;
}

constexpr int kEaten = RootItemTypeMask({ERootItemType::Medicine, ERootItemType::ManaPotion});
constexpr int kPolearms = TrunkItemTypeMask({ETrunkItemType::Spear, ETrunkItemType::Pole});

}  // namespace

void AddItemClass(std::string_view component, std::initializer_list<ItemTypes> types, std::optional<Grip> grip) {
    Rows().push_back({std::string(component), types, grip});
}

// The order decides: equipment comes before food and weapons, and staffs and bows are found before
// the test for Melee, so they don't need that flag. Only melee weapons reach the last line.
std::string_view ItemClassOf(const ItemInitial& record) {
    const EItemType type = record.m_eAssetItemType;
    if (const Row* row = RowOf(type)) return row->m_sClass;
    if (record.m_eEquipType == EEquipType::Shield) return "Shield";
    if (record.m_eEquipType == EEquipType::Bag) return "BagItem";
    if (record.m_eEquipType != EEquipType::None) return "EquipItem";
    if (HasAnyFlag(record.m_iRootItemType, kEaten)) return "Food";
    const int trunks = record.m_iTrunkItemType;
    if (HasTrunkItemType(trunks, ETrunkItemType::Staff)) return "StaffWeapon";
    if (HasTrunkItemType(trunks, ETrunkItemType::Bow)) return "Bow";
    if (HasTrunkItemType(trunks, ETrunkItemType::Crossbow)) return "Crossbow";
    if (!HasRootItemType(record.m_iRootItemType, ERootItemType::Melee)) return "Item";
    return HasAnyFlag(trunks, kPolearms) ? "Spear" : "Sword";
}

const Grip& GripOf(const ItemInitial& record) {
    constexpr auto kItem = AimType::Item, kCharacter = AimType::Character;
    static constexpr Grip kOneHand{"OneHand", "SwingOneHand", {}, {}, kItem};
    // The values follow the order of Grip's fields: 180 is the turn, -0.14 the place of the left
    // hand.
    static constexpr Grip kTwoHands{"TwoHands", "SwingTwoHands", {}, {}, kItem, false, false, false, 180, -0.14f};
    static constexpr Grip kStaff{"Staff", "StaffShot", {}, {}, kCharacter, true, true};
    static constexpr Grip kShield{"", "", {}, {}, AimType::None, false, false, true};
    const Row* row = RowOf(record.m_eAssetItemType);
    if (row && row->m_Grip) return *row->m_Grip;
    // A type that no row names can still get a registered grip: if its record makes it a "Spear",
    // it is held as that class was registered. Only then do the built-in grips count, which are
    // static so that the reference stays valid.
    if (const Grip* grip = GripOfClass(ItemClassOf(record))) return *grip;
    if (record.m_eEquipType == EEquipType::Shield) return kShield;
    if (HasTrunkItemType(record.m_iTrunkItemType, ETrunkItemType::Staff)) return kStaff;
    return HasTrunkItemType(record.m_iTrunkItemType, ETrunkItemType::TwoHanded) ? kTwoHands : kOneHand;
}

}  // namespace brakken
