// What is set up to work, store or rest at: work stations, machines, crates and the bed.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

using enum EItemType;
using TypeList = std::vector<EItemType>;

// The order runs from the lowest metal to the highest and must stay so, because FurnaceGoods takes
// the first entries up to its level.
constexpr std::array kBullions{BronzeBullion, IronBullion,    TitaniumBullion, SilverBullion,
                               GoldBullion,   ThoriumBullion, KryptonBullion};

// clang-format off
constexpr EItemType kDishes[] = {
    Baguette, Berliner, GrainBread, BlackBread, CobLoaf, Croissant, Bread, Dalieba, AsiagoCheese, BlueCheese,
    BrieCheese, GorgonzolaCheese, GruyereCheese, RoastBeef, RoastBushmeat, RoastChicken, RoastChickenStick,
    RoastDragonmeat, RoastPork, RoastSausage, RoastTigermeat, FriedEgg, BeefInTortilla,
    CreamPieWithChocolateIcing, CupcakeWithCreamAndFruits, PastryWithMeat, PastryWithSpinach, Pizza,
    RollWithPudding, Chapati, GrilledSalmon, Oats, BakedBeans, Salad, EnsaladaMediterranea,
    SmallCakeWithCoconutChips, PanCake, QuinoaSalad, TreeCake, Chipotle, Spinach};
// clang-format on

// What a station of a level can make. An anvil: arms and armour, from White up to its own grade, and metal.
void AnvilGoods(TypeList& goods, int level) {
    // The ends of a stretch of EItemType. What a range covers depends on the order of that enum,
    // so moving or inserting types there changes what an anvil can make.
    struct Range {
        EItemType first, last;
    };
    constexpr Range gear[] = {{AssaultGreatshield, AssaultGreatshield},
                              {HeavyBag, LightBag},
                              {BanditShield, SmallCrossbow},
                              {AssassinArmor, ThickLeatherArmor},
                              {BellHorseBlack, BellHorseWhite},
                              {SkeletonMageStaff, ThreePhaseStaff}};
    for (const auto& [first, last] : gear) {
        // The best anvil makes fewer horse bells than the one below it.
        const int end = first == BellHorseBlack && level == 6 ? 5 : level + 1;
        ForEachType(first, last, [&](EItemType type) {
            const bool isMade = type != LightBow && type != ThrowingAxe && type != Javelin;
            // The ranges also contain graded variants. Only base types pass, since AddGradeSeries
            // adds the grades itself and would otherwise start a new series at each variant.
            // LightBow, ThrowingAxe and Javelin are left out by name.
            if (isMade && GetBaseType(type) == type) AddGradeSeries(goods, type, 1, end);
        });
    }
    // An anvil of any level offers all bullions, while a furnace is limited by its level.
    goods.insert(goods.end(), kBullions.begin(), kBullions.end());
}

void FurnaceGoods(TypeList& goods, int level) {
    // One more metal for each level: level 0 gives bronze alone, level 6 all seven. A higher level
    // would read past the end of the array, so new levels need new bullions.
    goods.assign(kBullions.begin(), kBullions.begin() + level + 1);
}

// The level has no name because it is not used. It is there so that the function fits the pointer
// in StationFamily, as with the machines below.
void CampfireGoods(TypeList& goods, int) {
    goods.assign(std::begin(kDishes), std::end(kDishes));
}

void WorkbenchGoods(TypeList& goods, int level) {
    goods = {CopperSheet, CopperRod, BronzeBullion, Gunpowder};
    // Crates and compasses are offered in a series whose end moves up with the bench's own level.
    for (EItemType family : {Compass, WoodenCrate, MetalCrate}) AddGradeSeries(goods, family, 0, level + 1);
    goods.insert(goods.end(), {Lantern, TalentPointResetBook});
    // Must come last, so that the goods appended just before it are sorted in with the others.
    SortByGrade(goods);
}

void SawBenchGoods(TypeList& goods, int level) {
    // Walks all building pieces between these two types and, unlike the anvil, does not filter for
    // base types.
    ForEachType(AdvancedWoodWall1A1, WoodWindow2A2,
                [&](EItemType piece) { AddGradeSeries(goods, piece, 0, level + 1); });
}

void SeedMachineGoods(TypeList& goods, int) {
    ForEachType(AppleSeed, ZucchiniSeed, [&](EItemType seed) { goods.push_back(seed); });
}

void AssemblyMachineGoods(TypeList& goods, int) {
    goods = {ReinforcedCopperSheet};
}

void ConstructionMachineGoods(TypeList& goods, int) {
    goods = {CopperSheet, CopperRod};
}

// Describes one kind of station for all its levels. What it makes is given either as a list
// through addGoods or as a single product; a row with neither, like the bed, makes nothing.
struct StationFamily {
    EItemType type;
    std::string_view name;
    float health;
    int space;
    // Decides whether the space is scaled by level. If false, every level has the listed space.
    bool isSpaceGrowing;
    // ConveyorBelt is the exception: AddFamily uses its number unchanged at every level.
    int metal;  // to make it, for each level
    std::string_view text;
    // Fills the list of goods for one level. AddFamily tests it for null, so a row may leave it
    // out.
    void (*addGoods)(TypeList& goods, int level) = nullptr;
    // When this is set, the text is treated as a pattern and filled with the product's make time
    // and name.
    EItemType product = None;  // made without materials
};

// A table apart from the stations, so that AddCrates can be called on its own.
constexpr StationFamily kCrates[] = {
    {WoodenCrate, "木箱", 100, 30, true, 30, ""},
    {MetalCrate, "金属箱", 600, 60, true, 30, ""},
};

// Only families with a product have their text filled in, so a row that uses this pattern must
// also name a product, or the braces would show.
constexpr std::string_view kProducing = "每隔{0}秒，就能生产出一个{1}";

constexpr StationFamily kStations[] = {
    {Anvil, "铁砧", 500, 6, false, 20, "能制作各种武器，越高级的铁砧可以制作越高级的武器", AnvilGoods},
    {Bed, "床", 500, 6, false, 20, "休息后恢复生命值"},
    {Furnace, "熔炉", 500, 12, true, 20, "可以把矿石炼成锭", FurnaceGoods},
    {Campfire, "篝火", 500, 6, true, 20, "能制作各种食物", CampfireGoods},
    {Workbench, "工作台", 500, 6, false, 3, "更高级的工作台可以制作更高级的器械和物品", WorkbenchGoods},
    {SawBench, "锯木台", 300, 8, true, 20, "能制作各种建筑块，如墙、地板、屋顶等等", SawBenchGoods},
    {SeedMachine, "种子机", 300, 6, true, 20, "能制作各种种子", SeedMachineGoods},
    {PortableMiningMachine, "便携式采矿机", 1000, 1, false, 20, kProducing, nullptr, BronzeMineral},
    {AdvancedMiningMachine, "高级采矿机", 1000, 5, false, 20, kProducing, nullptr, IronMineral},
    {AssemblyMachine, "组装机", 1000, 10, false, 20, "可以把两种不同的材料组合成一种新材料", AssemblyMachineGoods},
    {ConstructionMachine, "构造机", 1000, 10, false, 20, "可以把一种材料制作成另一种材料", ConstructionMachineGoods},
    {Dynamo, "发电机", 1000, 10, false, 20, "用来发电，由于没有开发完成，暂时可以产出木头", nullptr, Wood},
    {ConveyorBelt, "传送带", 500, 1, false, 2,
     "可以取出材料并且运输。举一个例子，传送带头部放入挖矿机，尾端放入熔炉，"
     "挖矿机内的矿石就会被提取出并且运输到熔炉内。"},
};

void AddFamily(const StationFamily& family) {
    // The text of a producing station reads its product from here, so minerals and wood must
    // already be in this table when the stations are added.
    const auto& items = StaticInfo::Instance().m_pItemInitialData;
    for (int level = 0; level < kItemLevels; ++level) {
        ItemInitial item = GradedItem(family.type, family.name, level);
        item.m_iPrice = MultiplyByLevel(50, level);
        item.m_iSpace = family.isSpaceGrowing ? ScaleIntByHalf(family.space, level) : family.space;
        if (family.addGoods) family.addGoods(item.m_pWorkTableItemTypeList, level);
        item.m_iRootItemType = ClassBit(ERootItemType::Deploy);
        item.m_fHealth = ScaleByQuarter(family.health, level);
        item.m_eSubTypeOrProduct = family.product;
        item.m_sDescription = family.text;
        if (family.product != None) {
            const ItemInitial& product = items[family.product];
            // For PortableMiningMachine this reads the make time of BronzeMineral, which has the
            // default of 5 seconds in the ore table. The dynamo's text has no placeholders and
            // stays as written.
            item.m_sDescription = Format(family.text, product.m_fMakeTime, product.m_sName);
        }
        // Grows evenly, as levels count from 0: an anvil takes 20 at level 0 and 60 at level 2.
        int metal = family.metal * (level + 1);
        // A belt is laid in many pieces, so it costs 2 at every level and stacks to 999.
        if (family.type == ConveyorBelt) {
            metal = family.metal;
            item.m_iStackLimit = 999;
        }
        // The first workbench is made of what lies around.
        const bool isFirstWorkbench = family.type == Workbench && level == 0;
        // The metal follows the grade of the finished item. The first workbench takes 3 bronze
        // minerals instead, so it can be made before there is a furnace to smelt bullions.
        item.m_pFormulaItemTypeList = {{isFirstWorkbench ? BronzeMineral : BullionForGrade(item.m_eItemType), metal}};
        AddItem(std::move(item));
    }
}

}  // namespace

void AddCrates() {
    for (const StationFamily& family : kCrates) AddFamily(family);
}

void AddStations() {
    for (const StationFamily& family : kStations) AddFamily(family);
}

}  // namespace brakken
