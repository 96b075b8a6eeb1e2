// Machine parts, everyday materials, and small tools.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

using enum EItemType;

// Rows are filled by position, so a row that sets a late field has to spell out the ones before
// it. Lantern repeats the default time of 5 only to reach its text.
struct Material {
    EItemType type;
    std::string_view name;
    int price;
    // Slots not given are zeroed, and MakeRecipe receives the array at its full length, blanks
    // included.
    Ingredient recipe[kMaxIngredients] = {};
    float makeTime = 5;
    std::string_view text = {};
    int stackLimit = 99;
};

// Recipes refer to other parts by type, so the rows need no order among themselves. They stack up:
// a Rotor takes 5 rods and 25 screws, and a screw takes 1 rod, which makes 30 rods or 30
// BronzeBullion if each recipe yields one piece.
constexpr Material kMachineParts[] = {
    {AdaptiveFrame, "可变框架", 518, {{Frame, 1}, {SilverBeam, 12}}, 6},
    {BigFan, "大型风扇", 500, {{Stator, 1}, {PowerCable, 20}}, 6},
    {CableWindingMachine, "卷线机", 136, {{ReinforcedCopperSheet, 1}, {Rotor, 1}}},
    {CircuitBoard, "电路板", 600, {{IronSheet, 2}, {KryptonBullion, 4}}, 6},
    {Concrete, "钢筋混凝土", 400, {{SilverBeam, 4}, {TitaniumBullion, 5}}},
    {CopperRod, "铜棒", 10, {{BronzeBullion, 1}}, 1},
    {CopperSheet, "铜板", 75, {{BronzeBullion, 3}}, 3},
    {Frame, "框架", 150, {{ReinforcedCopperSheet, 3}, {CopperRod, 12}}, 15},
    {Grinder, "研磨机", 527, {{ThoriumBullion, 36}, {PowerCable, 28}, {ReinforcedCopperSheet, 5}}, 18},
    {HardDiskDrive, "机械硬盘", 611, {{HighSpeedCable, 55}, {PowerCable, 10}, {CircuitBoard, 1}}, 8},
    {HighSpeedCable, "高速电线", 227, {{GoldBullion, 1}}},
    {IntelligentDivider, "智能分流器", 377, {{IronSheet, 5}, {Wire, 20}}, 6},
    {IronSheet, "铁板", 175, {{IronBullion, 2}}, 3},
    {Motor, "电机", 450, {{Rotor, 2}, {Stator, 2}}, 12},
    {PowerCable, "电缆", 125, {{Wire, 2}}, 1},
    {ReinforcedCopperSheet, "强化铜板", 140, {{CopperSheet, 6}, {Screw, 12}}, 6},
    {ReinforcedFrame, "重框架", 650, {{Frame, 5}, {SilverPipe, 15}, {Concrete, 5}, {Screw, 100}}, 9},
    {Screw, "螺丝", 50, {{CopperRod, 1}}, 3},
    {SilverBeam, "银梁", 127, {{SilverBullion, 4}}, 2},
    {SilverPipe, "银管", 175, {{SilverBullion, 3}}, 3},
    {Stator, "定子", 327, {{SilverPipe, 3}, {Wire, 8}}, 9},
    {Rotor, "转子", 50, {{CopperRod, 5}, {Screw, 25}}, 6},
    {Wire, "电线", 80, {{IronBullion, 1}}, 2},
};

// The empty braces in Stone and Wood stand for a missing recipe and let the row go on to its make
// time, 30 and 90 instead of 5.
constexpr Material kMaterials[] = {
    {WoodLog, "树干", 50},
    {Battery, "电池", 475},
    {Bone, "骨头", 150},
    {Bowl, "碗", 50},
    {Can, "猪肉罐头", 1000},
    {Candle, "蜡烛", 175},
    {Cloth, "布", 80},
    {Coal, "煤炭", 50},
    {Cup, "杯子", 50},
    {EnergyBar, "能量棒", 50},
    {ExplosiveBarrel, "爆炸桶", 50},
    {Feather, "羽毛", 140},
    {FishingRod, "鱼竿", 50},
    {Flint, "打火石", 136},
    {Gear, "齿轮", 450},
    {GlassBottle, "玻璃瓶", 150},
    {Grass, "草", 50, {{Wood, 1}}, 1},
    {Gunpowder, "火药", 25, {{Wood, 4}}},
    {Lantern,
     "引路提灯",
     50,
     {{TitaniumBullion, 200}, {SilverBullion, 200}},
     5,
     "放置后，进入关卡的位置会是灯的位置。"},
    {Leaf, "植物纤维", 25, {{Wood, 1}}, 1},
    {Leather, "皮", 125},
    {MetalSheet, "金属板", 225},
    {Nail, "钉子", 200},
    {NormalBarrel, "桶", 50, {}, 5, {}, 1},
    {Plate, "盘子", 50},
    {Pot, "锅", 50},
    {Rope, "绳子", 175},
    {SleepBag,
     "传送睡袋",
     50,
     {{TitaniumBullion, 10}, {SilverBullion, 10}, {GoldBullion, 10}, {ThoriumBullion, 10}, {KryptonBullion, 10}},
     5,
     "使用后可以传送到去过的城镇",
     1},
    {SodaCan, "苏打水", 50},
    {Soil, "土", 10},
    {SparkStick, "火柴", 50},
    {SpiderWeb, "蜘蛛网", 75},
    {Stone, "石头", 20, {}, 30},
    {StoneShard, "锋利的石头", 50},
    {Tape, "胶带", 175},
    {Trash, "垃圾", 50},
    {WaterBottle, "水瓶", 50},
    {Wood, "木头", 10, {}, 90},
};

// Carries over what machine parts and materials have in common. Health and root type are left to
// the callers, since the two groups differ there.
ItemInitial MakeMaterial(const Material& material) {
    ItemInitial item = SingleItem(material.type, material.name);
    item.m_iPrice = material.price;
    item.m_pFormulaItemTypeList = MakeRecipe(material.recipe);
    item.m_fMakeTime = material.makeTime;
    item.m_sDescription = material.text;
    item.m_iStackLimit = material.stackLimit;
    return item;
}

// Compasses and diagrams.
ItemInitial MakeTool(EItemType base, std::string_view name, int level) {
    ItemInitial item = GradedItem(base, name, level);
    item.m_iPrice = MultiplyByLevel(50, level);
    item.m_iRootItemType = ClassBit(ERootItemType::Deploy);
    item.m_fHealth = 1;
    item.m_iStackLimit = 99;
    // No recipe or text yet: AddCompasses fills them in, while AddDiagrams adds the item as it
    // stands.
    return item;
}

}  // namespace

void AddMachineParts() {
    for (const Material& part : kMachineParts) {
        ItemInitial item = MakeMaterial(part);
        item.m_fFrequency = 1;
        item.m_fReloadTime = 1;
        item.m_fFieldOfView = 35;
        AddItem(std::move(item));
    }
}

void AddTalentBook() {
    ItemInitial book = SingleItem(TalentPointResetBook, "重修之书");
    book.m_iPrice = 1000;
    book.m_fHealth = 1;
    book.m_fFieldOfView = 35;
    book.m_iStackLimit = 1;
    book.m_byPreCreateCount = 1;
    book.m_pFormulaItemTypeList = {
        {TitaniumBullion, 1}, {SilverBullion, 1}, {GoldBullion, 1}, {ThoriumBullion, 1}, {KryptonBullion, 1}};
    book.m_byMakeFailureRate = 70;
    book.m_sDescription = "使用后重置天赋点";
    // Comes last before the item is added, when the rate and the description are both in place.
    AppendFailureRate(book);
    AddItem(std::move(book));
}

void AddMaterials() {
    for (const Material& material : kMaterials) {
        ItemInitial item = MakeMaterial(material);
        item.m_fHealth = 1;
        // WoodLog keeps the root type that SingleItem gave it.
        if (material.type != WoodLog) item.m_iRootItemType = ClassBit(ERootItemType::Deploy);
        if (material.type == Can) {  // the only one to eat
            // Replaces the Deploy mask set just above, as the health of 500 replaces the 1. This
            // block must stay behind the general assignments or they would undo it.
            item.m_iRootItemType = RootItemTypeMask({ERootItemType::Medicine, ERootItemType::Cargo});
            item.m_eBuffType = BuffType::Health;
            item.m_fHealth = 500;
            item.m_eSubTypeOrProduct = MeatSubType;
            // Its table row has no text, so the name doubles as the description.
            item.m_sDescription = item.m_sName;
        }
        AddItem(std::move(item));
    }
}

// Compass and ore are matched by level, so the list needs at least kItemLevels ores, in the order
// in which the grades should find them.
void AddCompasses() {
    constexpr std::array ores{BronzeMineral, IronMineral,    TitaniumMineral, SilverMineral,
                              GoldMineral,   ThoriumMineral, KryptonMineral};
    for (int level = 0; level < kItemLevels; ++level) {
        ItemInitial item = MakeTool(Compass, "指南针", level);
        const EItemType ore = ores[static_cast<size_t>(level)];
        // Reads the ore's record for its name, so the minerals must be added before the compasses.
        item.m_sDescription = Format("可以探测{0}的位置", RecordOf(ore).m_sName);
        // The bullion follows the grade and the amount grows by 30 a level: 30 at level 0, 90 at
        // level 2.
        item.m_pFormulaItemTypeList = {{BullionForGrade(item.m_eItemType), 30 * (level + 1)}};
        AddItem(std::move(item));
    }
}

// Diagrams of all grades get neither recipe nor description here.
void AddDiagrams() {
    for (int level = 0; level < kItemLevels; ++level) AddItem(MakeTool(Diagram, "设计图", level));
}

}  // namespace brakken
