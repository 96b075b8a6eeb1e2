/*
 * Answers two questions about an item record: which component drives it, and by which grip it is
 * held. ItemClassOf goes by the item type first, through a table of ranges and a list of types
 * that bear their own name, and only then by the equip, trunk and root types. GripOf looks for
 * limbs by type, then looks up the class name that ItemClassOf gives in a table of its own, and
 * falls back on the record for the rest. The two are tied by the spelling of these names: one
 * changed in kKinds must be changed in kRows as well. The tables are constant, and no call leaves
 * anything behind.
 */
#include "game/items/ItemKinds.h"

#include "game/data/ItemClasses.h"

namespace brakken {

namespace {

using enum EItemType;

// Types by the one whose model they have; a range includes both ends. The first row that fits counts.
struct Kind {
    // Has compares the values of the enumerators, so a type inserted into EItemType between the
    // two ends of a range joins that class without any change here.
    EItemType m_eFirst, m_eLast;
    std::string_view m_sClass;
    constexpr Kind(EItemType first, EItemType last, std::string_view name)
        : m_eFirst(first), m_eLast(last), m_sClass(name) {}
    constexpr Kind(EItemType type, std::string_view name) : Kind(type, type, name) {}
    constexpr bool Has(EItemType type) const { return type >= m_eFirst && type <= m_eLast; }
};

// Rows for single types must stay above a range that holds them. AppleMaturity fits both its own
// row and the range up to ZucchiniMaturity; it is a FarmTree only because its own row is met
// first.
constexpr Kind kKinds[] = {
    {SmallArmySword, "Dagger"},
    {BanditKnife, "Dagger"},
    {IronShortSword, "SuckBloodSword"},
    {SmallSteelHammer, "SmallSteelHammer"},
    {EItemType::ProtectiveDagger, "ProtectiveDagger"},
    {BigStick, "Sword"},
    {FarmFork, "Spear"},
    {YanyueKnife, "Spear"},
    {WoodenStick, "Spear"},
    {DemonSword, "ComplexMeleeWeapon"},
    {GolemRockRuneHand, "ComplexMonsterHand"},
    {ChupacabraPaw, "ComplexMonsterHand"},
    {GermanShepherdPaw, "ComplexMonsterHand"},
    {CrocodilePaw, "ComplexMonsterHand"},
    {VillagerHand, "SimpleMonsterHand"},
    {ThrowingAxe, "ThrowItem"},
    {Javelin, "Javelin"},

    {BellHorse, "Bell"},
    {BellHorseBlack, "Bell"},
    {BellHorseGray, "Bell"},
    {BellHorseGrizzle, "Bell"},
    {BellHorsePalomino, "Bell"},
    {BellHorseWhite, "Bell"},
    {BellGermanShepherd, "Bell"},
    {BellCrocodile, "Bell"},

    {TinyMushroom, Chipotle, "Food"},
    {Can, "Food"},

    {AdvancedWoodWall1A1, WoodWindow2A2, "BuildingBlock"},
    {WoodenCrate, "Crate"},
    {MetalCrate, "Crate"},
    {SeedMachine, "Compositor"},

    {Seed, "FarmCrop"},
    {AppleSprout, ZucchiniGrowth, "FarmCrop"},
    {AppleMaturity, "FarmTree"},
    {BananaMaturity, "FarmTree"},
    {KiwiMaturity, "FarmTree"},
    {MangoMaturity, "FarmTree"},
    {OrangeMaturity, "FarmTree"},
    {PlumMaturity, "FarmTree"},
    {PomegranateMaturity, "FarmTree"},
    {QuinceMaturity, "FarmTree"},
    {AppleMaturity, ZucchiniMaturity, "FarmCropMaturity"},
};

// These behave each in a way of its own, under its own name.
constexpr EItemType kUnique[] = {
    Compass,
    Lantern,
    SleepBag,
    TalentPointResetBook,
    Bed,
    Anvil,
    Furnace,
    Campfire,
    Workbench,
    SawBench,
    AssemblyMachine,
    Dynamo,
    Wilt,
    ConstructionMachine,
    PortableMiningMachine,
    AdvancedMiningMachine,
    ConveyorBelt,
};

constexpr int kPolearms = TrunkItemTypeMask({ETrunkItemType::Spear, ETrunkItemType::Pole});

}  // namespace

std::string_view ItemClassOf(const ItemInitial& record) {
    const EItemType type = record.m_eAssetItemType;
    for (const Kind& kind : kKinds) {
        if (kind.Has(type)) return kind.m_sClass;
    }
    for (EItemType unique : kUnique) {
        // The name of the enumerator is the class name here, so renaming one of these types also
        // changes which component is looked for.
        if (unique == type) return EnumName(type);
    }
    // Shield and Bag are asked for before the general case, which takes all other equip types. A
    // record with an equip type doesn't get as far as the weapon tests, whatever its trunk bits
    // say.
    if (record.m_eEquipType == EEquipType::Shield) return "Shield";
    if (record.m_eEquipType == EEquipType::Bag) return "BagItem";
    if (record.m_eEquipType != EEquipType::None) return "EquipItem";
    const int trunks = record.m_iTrunkItemType;
    // Trunk types are bits and several may be set, so the order ranks them: staff before bow
    // before crossbow.
    if (HasTrunkItemType(trunks, ETrunkItemType::Staff)) return "StaffWeapon";
    if (HasTrunkItemType(trunks, ETrunkItemType::Bow)) return "Bow";
    if (HasTrunkItemType(trunks, ETrunkItemType::Crossbow)) return "Crossbow";
    if (!HasRootItemType(record.m_iRootItemType, ERootItemType::Melee)) return "Item";
    // What gets here is melee. One of the two polearm bits is enough for a Spear; a melee weapon
    // with neither is a Sword.
    return HasAnyFlag(trunks, kPolearms) ? "Spear" : "Sword";
}

// The result refers to static tables, so it stays valid and may be kept.
const Grip& GripOf(const ItemInitial& record) {
    constexpr auto kItem = AimType::Item, kCharacter = AimType::Character;
    static constexpr Grip kOneHand{"OneHand", "SwingOneHand", {}, {}, kItem};
    // Values go by position, in the order of Grip's members: after the aim come full body, strafe
    // and left, then the turn and the left hand. This one is turned by 180 degrees and has the
    // left hand at -0.14.
    static constexpr Grip kTwoHands{"TwoHands", "SwingTwoHands", {}, {}, kItem, false, false, false, 180, -0.14f};
    static constexpr Grip kStaff{"Staff", "StaffShot", {}, {}, kCharacter, true, true};
    static constexpr Grip kShield{"", "", {}, {}, AimType::None, false, false, true};
    struct Row {
        std::string_view m_sClass;
        Grip m_Grip;
    };
    static constexpr Row kRows[] = {
        {"Spear", {"Spear", "Thrust", {}, {}, kItem, false, false, false, 180, 0.45f}},
        {"Dagger", {"Dagger", "Thrust", {}, {}, kItem}},
        {"ProtectiveDagger", {"Dagger", "Thrust", {}, {}, kItem}},
        {"ComplexMeleeWeapon", {"GreatSword", "SwingTwoHands", {}, {}, AimType::None, true, false, false, 180, -0.14f}},
        {"SimpleMonsterHand", {"Fists", "Punch", {}, {}, AimType::None, true}},
        {"ThrowItem", {"Throw", "Throw", {}, {}, kCharacter, false, true}},
        {"Javelin", {"Throw", "Throw", {}, {}, kCharacter, false, true}},
        {"Bow", {"Bow", "BowShot", "BowDraw", {}, kCharacter, false, true, true}},
        {"Crossbow", {"Crossbow", "CrossbowShot", {}, "CrossbowReload", kItem, false, true, false, -67, 0.32f}},
        {"Food", {"Use"}},
        {"SleepBag", {"Use"}},
        {"TalentPointResetBook", {"Use"}},
    };
    struct Limb {
        EItemType m_eType;
        Grip m_Grip;
    };
    // These limbs all have the class ComplexMonsterHand, which can't tell a bite from a swing, so
    // they are matched by type before any class is asked for.
    static constexpr Limb kLimbs[] = {
        {GolemRockRuneHand, {"Golem", "SwingTwoHands", {}, {}, AimType::None, true}},
        {ChupacabraPaw, {"Chupacabra", "Bite", {}, {}, AimType::None, true}},
        {GermanShepherdPaw, {"Dog", "Bite", {}, {}, AimType::None, true}},
        {CrocodilePaw, {"Crocodile", "Bite", {}, {}, AimType::None, true}},
    };
    for (const Limb& limb : kLimbs) {
        if (limb.m_eType == record.m_eAssetItemType) return limb.m_Grip;
    }
    const std::string_view name = ItemClassOf(record);
    for (const Row& row : kRows) {
        if (row.m_sClass == name) return row.m_Grip;
    }
    if (record.m_eEquipType == EEquipType::Shield) return kShield;
    // Reached by classes without a row. A Sword ends at kTwoHands if its trunk type has TwoHanded,
    // else at kOneHand; a plain Item goes the same way.
    if (HasTrunkItemType(record.m_iTrunkItemType, ETrunkItemType::Staff)) return kStaff;
    return HasTrunkItemType(record.m_iTrunkItemType, ETrunkItemType::TwoHanded) ? kTwoHands : kOneHand;
}

}  // namespace brakken
