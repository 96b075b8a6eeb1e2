/*
 * Fills the skill and item catalogs once and compares the finished item records with expected
 * prices, texts, fighting values, recipes, station goods and plant growth. Most expectations cover
 * a family of items over its seven grades, which ItemOfLevel finds from the base type. Texts show
 * the values as listed, while the records hold what remains after the last steps of the fill, so
 * the two differ on purpose. Skills must be filled before items, because staffs quote the
 * descriptions of their skills.
 */
#include "engine/text/Format.h"
#include "game/tables/catalogs/ItemCatalog.h"
#include "game/tables/catalogs/WorldCatalogs.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

#include <gtest/gtest.h>

namespace brakken {
namespace {

using enum EItemType;

// The tests share one filled table and only read it, so their order does not matter. Init runs
// before the fill to drop records of an earlier suite, and again at the end so that none are left
// for a later one.
class ItemCatalogTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        StaticInfo::Instance().Init();
        FillMagicCatalog();
        ItemCatalog::Instance().Fill();
    }
    static void TearDownTestSuite() { StaticInfo::Instance().Init(); }

    // A value of all grades of a family, Gray to Yellow.
    template <class T>
    std::vector<T> Grades(EItemType base, T ItemInitial::*member) const {
        // Levels run from 0 for Gray to 6 for Yellow, and the base type without a suffix is level
        // 1. The result has seven entries, which is why the expected lists below have seven
        // numbers each.
        std::vector<T> values;
        for (int level = 0; level < 7; ++level) values.push_back(m_items[ItemOfLevel(base, level)].*member);
        return values;
    }

    const RecordTable<EItemType, ItemInitial>& m_items = StaticInfo::Instance().m_pItemInitialData;
};

// Turns a recipe into text such as "IronBullion 30, AssassinArmor_Gray 1", so that a failure shows
// readable names instead of enum numbers. Order and repeated entries are kept, and an empty recipe
// gives an empty string.
std::string Describe(const Recipe& recipe) {
    std::string text;
    for (const StackItem& item : recipe) {
        text += Format(text.empty() ? "{0} {1}" : ", {0} {1}", EnumName(item.m_eItemType), item.m_iCount);
    }
    return text;
}

TEST_F(ItemCatalogTest, PricesRiseWithTheGrade) {
    struct Case {
        EItemType base;
        std::vector<int> prices;
    };
    // Several families rise in even steps. Anvil costs 50 times its level, with half of 50 for
    // level 0: 25, 50, 100 up to 300. ThrowingAxe grows by 7.5 a level from 22.5 and loses the
    // fraction, giving 22, 30, 37, 45. LogWall1A1 costs 50 at both of its first two levels, so a
    // price need not rise with every grade.
    for (const Case& c : {Case{AssassinArmor, {303, 732, 1092, 1554, 2135, 2856, 3735}},
                          {CrusaderHelmet, {3614, 8000, 11037, 14586, 18693, 23424, 28829}},
                          {CottonBoot, {130, 328, 508, 750, 1060, 1464, 1964}},
                          {ElvenArm, {830, 1920, 2762, 3795, 5049, 6552, 8336}},
                          {WoodenShield, {63, 225, 438, 758, 1205, 1800, 2559}},
                          {WoodenStick, {56, 150, 233, 337, 457, 600, 757}},
                          {HeavyCrossbow, {239, 638, 997, 1436, 1954, 2553, 3232}},
                          {ThrowingAxe, {22, 30, 37, 45, 52, 60, 67}},
                          {DemonSword, {15, 30, 60, 90, 120, 150, 180}},
                          {Bow, {5, 10, 20, 30, 40, 50, 60}},
                          {BellHorseWhite, {750, 1500, 1875, 2250, 2625, 3000, 3375}},
                          {HeavyBag, {1000, 2000, 4000, 6000, 8000, 10000, 12000}},
                          {LogWall1A1, {50, 50, 150, 200, 250, 300, 350}},
                          {Anvil, {25, 50, 100, 150, 200, 250, 300}}}) {
        EXPECT_EQ(Grades(c.base, &ItemInitial::m_iPrice), c.prices) << EnumName(c.base);
    }
    struct Single {
        EItemType type;
        int price;
    };
    // Single items catch what the rows above leave out: the first and last grades of other
    // families, and things such as GrainBread and Can that are priced on their own.
    for (const Single& c : {Single{RogueMace_Gray, 112},
                            {RogueMace_Yellow, 1515},
                            {SergeantAxe, 427},
                            {SergeantAxe_Yellow, 2161},
                            {AssaultGreatshield_Gray, 703},
                            {AssaultGreatshield_Yellow, 28476},
                            {BowOfDestruction_Yellow, 2656},
                            {FarmerBoot_Gray, 44},
                            {WhiteDeathBoot_Yellow, 16264},
                            {UndeadStaff_Gray, 900},
                            {SkilledStaff_Yellow, 6075},
                            {GrainBread, 27},
                            {AppleSeed, 1},
                            {Can, 1000}}) {
        EXPECT_EQ(m_items[c.type].m_iPrice, c.price) << EnumName(c.type);
    }
    const auto dearest = std::ranges::max_element(m_items, {}, &ItemInitial::m_iPrice);
    // MaxItemPrice has to equal the highest price in the table, so a change to the dearest item,
    // or a new one above it, needs the constant changed as well.
    EXPECT_EQ(StaticInfo::MaxItemPrice, dearest->m_iPrice);
}

TEST_F(ItemCatalogTest, DescriptionsQuoteTheListedValues) {
    struct Case {
        EItemType type;
        std::string name;
        std::string text;
    };
    // Builds the block of required abilities that equipment texts share. It is present even when
    // all five numbers are 0, as for CottonBoot_Gray, while bags, food and walls have no such
    // block.
    const auto needs = [](int stamina, int mana, int intellect, int glamour, int fortune) {
        return Format("\n\n必须的能力值\n耐力^{0}^、集中力^{1}^、\n智力^{2}^、魅力^{3}^、运气^{4}^", stamina, mana,
                      intellect, glamour, fortune);
    };
    const std::string sticks = "\n矛、长柄";
    // Texts are compared character by character, so the number format matters as well: HookSpear
    // shows its range with two decimals as 3.10, but its speed as 0.6057143. A missing last line,
    // as for FarmFork, is part of the expectation too.
    for (const Case& c : {
             Case{AssassinArmor, "刺客甲",
                  "胸部伤害减少到90%\n生命值增加12\n移动速度减少0.1" + needs(8, 5, 1, 7, 1) + "\n中甲"},
             {SeniorSwiftArmor_Yellow, "神之高级迅捷盔甲",
              "胸部伤害减少到35%\n生命值增加22\n移动速度减少0" + needs(12, 7, 2, 7, 0) + "\n轻甲"},
             {CottonBoot_Gray, "粗糙的棉靴", "生命值增加10\n移动速度增加增加0.85" + needs(0, 0, 0, 0, 0) + "\n轻甲"},
             {ElvenArm_Red, "传说的精灵手套",
              "四肢伤害减少到9.999996%\n生命值增加0\n移动速度增加减少0.05" + needs(12, 6, 2, 6, 5) + "\n轻甲"},
             {RogueMace, "盗贼锤", "伤害30\n攻速0.58875\n攻击距离0.76" + needs(0, 0, 0, 0, 2) + "\n锤"},
             {SmallSteelHammer_Gray, "粗糙的小铁锤",
              "伤害15\n攻速0.58875\n攻击距离0.39" + needs(5, 0, 1, 3, 0) + "\n锤\n有一定概率晕眩对手"},
             {HookSpear, "勾矛", "伤害30\n攻速0.6057143\n攻击距离3.10" + needs(9, 0, 1, 0, 0) + sticks},
             {Saber, "马刀", "伤害40\n攻速0.62\n攻击距离0.87" + needs(8, 21, 5, 7, 1) + "\n剑"},
             {FarmFork, "干草叉", "伤害15\n攻速0.6057143\n攻击距离1.53" + needs(0, 0, 0, 0, 0)},
             {DemonSword, "斩龙", "伤害115\n攻速1\n攻击距离3.00" + needs(40, 3, 3, 2, 1) + "\n剑、双手武器、步兵专用"},
             {AssaultGreatshield, "突击大盾", "耐久200\n宽0.77\n高1.25" + needs(10, 6, 1, 9, 2) + "\n巨盾"},
             {BowOfDestruction, "毁灭之弓", "伤害35\n射速1" + needs(10, 5, 1, 7, 6) + "\n弓、双手武器"},
             {HeavyBag_Yellow, "神之重背包", "增加背包容量15\n负面效果减少攻击力9\n生命值减少45"},
             {LightBag_Gray, "粗糙的轻背包", "增加背包容量2\n制作失败率50%"},
             {TinyMushroom, "迷你蘑菇", "恢复16%魔法值\n饱腹11、水分-3\n食物种类：蘑菇"},
             {CloudMushroom, "云菇", "恢复44%魔法值\n饱腹32、水分-5\n食物种类：蘑菇"},
             {Flour, "面粉", "恢复1.2点生命值\n饱腹11、水分-3"},
             {Emerald, "翡翠", ""},
             {Topaz, "黄玉", "宝石"},
             {TalentPointResetBook, "重修之书", "使用后重置天赋点\n制作失败率70%"},
             {Compass_Yellow, "神之指南针", "可以探测钚矿的位置"},
             {BellHorseGrizzle, "汉诺威马铃铛", "在背包里，进入场景就自动召唤马\n特点：灵巧"},
             {BellCrocodile, "鳄鱼铃铛", "在背包里，进入场景就自动召唤鳄鱼\n制作失败率60%"},
             {PortableMiningMachine, "便携式采矿机", "每隔5秒，就能生产出一个铜矿"},
             {BrickWallHD1A1_Yellow, "神之石墙11", "耐久12500，可以用来抵挡攻击，铺上后不会刷新出野怪。"},
             {LogWall1A1_Gray, "粗糙的木墙31", "耐久1000，可以用来抵挡攻击，铺上后不会刷新出野怪。"},
             {FlourSeed, "小麦种子", "种到土里，一阵子便可以长出树"},
             {AppleMaturity, "苹果树", ""},
         }) {
        EXPECT_EQ(m_items[c.type].m_sName, c.name);
        EXPECT_EQ(m_items[c.type].m_sDescription, c.text) << c.name;
    }
    EXPECT_TRUE(m_items[Salad].m_sDescription.ends_with("\n制作失败率10%"));

    const std::string& staff = m_items[UndeadStaff].m_sDescription;
    const auto& skills = StaticInfo::Instance().m_pMagicInitialData;
    // The staff's own text is followed by the descriptions of its two skills, one per line. They
    // are read from the skill table here, so only the way they are joined is fixed by this test.
    EXPECT_EQ(staff, "伤害60\n攻速1\n攻击距离200.00" + needs(6, 26, 15, 9, 6) + "\n法杖、双手武器、步兵专用\n" +
                         skills[MagicType::CeleritySpell].m_sDescription + "\n" +
                         skills[MagicType::SkillFlashbang].m_sDescription);
}

// Attacks are weakened and ranges squared after all texts and prices are made.
TEST_F(ItemCatalogTest, WeaponsStoreWhatFightsRead) {
    struct Case {
        EItemType type;
        float attack;
        float range;
        int directions;
    };
    // Compared with the texts, attack is stored at 80%: 30 becomes 24 for RogueMace, 115 becomes
    // 92 for DemonSword, and the bag's -9 becomes -7.2. Ranges are squared, 3 to 9 and 200 to
    // 40000. RogueMace's reach of 0.76 would give about 0.58 but is stored as 1.5, the same value
    // that the bows and the bag have.
    for (const Case& c : {Case{GolemRockRuneHand, 160, 36, 6},
                          {VillagerHand, 8, 1.5f, 2},
                          {ChupacabraPaw, 80, 1.5f, 7},
                          {CrocodilePaw, 64, 4, 1},
                          {WoodenStick_Gray, 9, 5.553955f, 7},
                          {RogueMace, 24, 1.5f, 8},
                          {SavageMace, 26, 1.5f, 8},
                          {Scimitar, 24, 1.5f, 7},
                          {DemonSword, 92, 9, 2},
                          {UndeadStaff, 48, 40000, 3},
                          {GuardStaff, 24, 256, 2},
                          {BowOfDestruction, 28, 1.5f, 1},
                          {Bow_Yellow, 90, 1.5f, 1},
                          {HeavyBag_Yellow, -7.2f, 1.5f, 0}}) {
        const ItemInitial& item = m_items[c.type];
        EXPECT_FLOAT_EQ(item.m_fAttack, c.attack) << EnumName(c.type);
        EXPECT_FLOAT_EQ(item.m_fSqrRange, c.range) << EnumName(c.type);
        EXPECT_EQ(item.m_iDirectionCount, c.directions) << EnumName(c.type);
    }
    // A vehicle's gun is found by the same look-up.
    EXPECT_EQ(m_items[TankCannon].m_fAttack, 150);
    EXPECT_EQ(m_items[HelicopterGun].m_iMagAmmo, 999);
}

TEST_F(ItemCatalogTest, FamiliesShareTheirAttackParameters) {
    // Returns what the item's dictionary holds for one attack step. Comparing two results asks
    // whether both items use the same parameters, not whether the numbers happen to agree.
    const auto param = [&](EItemType type, MagicType step) { return m_items[type].m_pComplexParamDict.Find(step); };
    using M = MagicType;
    // Sharing goes across families, grades and steps: the first step of one mace is the second
    // step of another. Changing the parameters for one of them therefore changes the other.
    EXPECT_EQ(param(RogueMace_Gray, M::SkillD0), param(LongMace_Yellow, M::SkillD1));
    EXPECT_FLOAT_EQ(param(RogueMace, M::SkillD0)->m_fAnimationSpeed, 0.42f);
    EXPECT_EQ(param(Bow, M::SkillD3), param(TemperedSword, M::SkillD2));
    EXPECT_FLOAT_EQ(param(PiercingBow, M::SkillD3)->m_fAnimationSpeed, 0.5f);

    // These have some or all of their own, for each grade.
    EXPECT_EQ(param(Scimitar, M::SkillD6), param(Scimitar_Red, M::SkillD6));
    // Scimitar uses one set for all its grades, but Saber has a set per grade, so tuning Saber_Red
    // leaves Saber as it was.
    EXPECT_NE(param(Saber, M::SkillD6), param(Saber_Red, M::SkillD6));
    EXPECT_NE(param(ShortBow, M::SkillD3), param(ShortBow_Red, M::SkillD3));
    // A weapon's own parameters still carry the step they were made for, just as shared ones are
    // looked up by it.
    EXPECT_EQ(param(ShortBow, M::SkillD3)->m_eSkillGroup, M::SkillD3);
    // The second force entry has InvalidPos as its direction; `at` throws if the list holds fewer
    // than two.
    EXPECT_EQ(param(GolemRockRuneHand, M::SkillD2)->m_pForceParamList.at(1).m_vForceDir, StaticInfo::InvalidPos);
}

TEST_F(ItemCatalogTest, FoodWorksByItsPrice) {
    struct Case {
        EItemType type;
        float health, hunger, thirst;
    };
    // Health has two meanings: for mushrooms it is a share, 0.16 for the 16% of mana in the text,
    // and for Flour it is 1.2 points. The texts show hunger and thirst as whole numbers, so
    // CloudMushroom reads -5 while its record keeps -5.4.
    for (const Case& c : {Case{TinyMushroom, 0.16f, 11, -3},
                          {CloudMushroom, 0.44f, 32, -5.4f},
                          {Flour, 1.2f, 11, -3},
                          {GrainBread, 5.4f, 26.8f, 12.8f},
                          {AsiagoCheese, 1.1875f, 103, 89},
                          {RoastSausage, 0.9142857f, 8.4f, 24.4f}}) {
        const ItemInitial& item = m_items[c.type];
        EXPECT_FLOAT_EQ(item.m_fHealth, c.health) << item.m_sName;
        EXPECT_FLOAT_EQ(item.m_fHunger, c.hunger) << item.m_sName;
        EXPECT_FLOAT_EQ(item.m_fThirst, c.thirst) << item.m_sName;
    }
}

TEST_F(ItemCatalogTest, Recipes) {
    struct Case {
        EItemType type;
        std::string recipe;
    };
    // A repeated ingredient stays two entries, as "Violet 1, Violet 1", and is not merged into a
    // count of 2. Maces are made from two of the grade below, while armour and shields take
    // bullions and one piece of the grade below: DragonShield_Yellow needs 180 KryptonBullion and
    // a red one. Things without a recipe, such as DemonSword_Gray, give an empty text.
    for (const Case& c : {Case{RogueMace_Gray, "BronzeBullion 3, Violet 1, Violet 1"},
                          {RogueMace, "RogueMace_Gray 1, RogueMace_Gray 1"},
                          {AssassinArmor, "IronBullion 30, AssassinArmor_Gray 1"},
                          {DragonShield_Yellow, "KryptonBullion 180, DragonShield_Red 1"},
                          {DemonSword_Gray, ""},
                          {DemonSword_Green, "DemonSword 1, DemonSword 1"},
                          {BellHorse_Gray, "BellHorse_Gray 1, BellHorse_Gray 1"},
                          {LightBag_Green, "FireFlower 2, LightBag 1"},
                          {Workbench_Gray, "BronzeMineral 3"},
                          {Workbench_Yellow, "KryptonBullion 21"},
                          {Anvil_Yellow, "KryptonBullion 140"},
                          {WoodenCrate_Gray, "BronzeBullion 30"},
                          {ConveyorBelt_Yellow, "KryptonBullion 2"},
                          {Compass_Yellow, "KryptonBullion 210"},
                          {BrickWallHD1A1, "IronBullion 1"},
                          {LogWall1A1_Gray, "BronzeBullion 1"},
                          {ReinforcedFrame, "Frame 5, SilverPipe 15, Concrete 5, Screw 100"},
                          {AppleSeed, "BronzeBullion 10, IronBullion 10"}}) {
        EXPECT_EQ(Describe(m_items[c.type].m_pFormulaItemTypeList), c.recipe) << EnumName(c.type);
    }
}

TEST_F(ItemCatalogTest, BetterStationsMakeBetterThings) {
    const auto goods = [&](EItemType type) { return m_items[type].m_pWorkTableItemTypeList; };
    // One bullion for each of the seven levels, in rising order. Anvil_Gray already offers them
    // all, while a furnace starts with BronzeBullion at Gray and has the full list at Yellow.
    const std::vector bullions{BronzeBullion, IronBullion,    TitaniumBullion, SilverBullion,
                               GoldBullion,   ThoriumBullion, KryptonBullion};
    EXPECT_EQ(goods(Anvil_Gray), bullions);
    // Sizes are lower bounds where the list is long, so new goods do not break the test but lost
    // ones do.
    EXPECT_GE(goods(Anvil).size(), 194);
    EXPECT_GE(goods(Anvil_Red).size(), 187 * 5 + 7);
    // Five families count four times and the other 182 six times: 1092 + 20 + 7 = 1119. The bound
    // for Anvil_Red is 187 * 5 + 7 = 942.
    EXPECT_GE(goods(Anvil_Yellow).size(), 182 * 6 + 5 * 4 + 7);  // fewer horse bells
    EXPECT_EQ(goods(Furnace_Gray), std::vector{BronzeBullion});
    EXPECT_EQ(goods(Furnace_Yellow), bullions);
    EXPECT_GE(goods(Campfire_Gray).size(), 41);
    const std::vector tools{Compass_Gray, WoodenCrate_Gray, MetalCrate_Gray, CopperSheet,
                            CopperRod,    BronzeBullion,    Gunpowder,       Compass,
                            WoodenCrate,  MetalCrate,       Lantern,         TalentPointResetBook};
    std::vector<EItemType> made = goods(Workbench);
    // Dropping everything else keeps the order of what remains, so a tool that is missing, doubled
    // or out of place still fails the comparison.
    std::erase_if(made, [&](EItemType type) { return std::ranges::count(tools, type) == 0; });  // what came later
    EXPECT_EQ(made, tools) << "low grades first";
    EXPECT_GE(goods(SawBench_Gray).size(), 79);
    EXPECT_GE(goods(SawBench_Yellow).size(), 553);
    EXPECT_GE(goods(SeedMachine).size(), 25);
    // Space grows by its first value with each level: 30 * (6 + 1) = 210 for the yellow crate and
    // 3 * (6 + 1) = 21 for the yellow campfire.
    EXPECT_EQ(Grades(MetalCrate, &ItemInitial::m_iSpace), (std::vector{30, 60, 90, 120, 150, 180, 210}));
    EXPECT_EQ(Grades(Campfire, &ItemInitial::m_iSpace), (std::vector{3, 6, 9, 12, 15, 18, 21}));
}

TEST_F(ItemCatalogTest, SeedsGrowIntoTheirCrop) {
    // The seeds are walked by enum number, so they must stand together between AppleSeed and
    // ZucchiniSeed, and a new one has to be placed inside that range to be tested.
    for (int i = static_cast<int>(AppleSeed); i <= static_cast<int>(ZucchiniSeed); ++i) {
        const std::string seed(EnumName(static_cast<EItemType>(i)));
        // Cutting the four letters of "Seed" leaves the crop, "Apple" from "AppleSeed". The names
        // of all later stages are built from it, so the enum names must keep this pattern.
        const std::string crop = seed.substr(0, seed.size() - 4);
        std::string chain;
        EItemType type = static_cast<EItemType>(i);
        for (int stage = 0; stage < 4; ++stage) {
            // Each stage names the next one as its product. Four steps from AppleSeed give
            // "AppleSprout AppleGrowth AppleMaturity Apple ", with a blank after the last name as
            // well, which the expected text repeats.
            type = m_items[type].m_eSubTypeOrProduct;
            chain += std::string(EnumName(type)) + " ";
        }
        EXPECT_EQ(chain, Format("{0}Sprout {0}Growth {0}Maturity {0} ", crop));
    }
    struct Case {
        EItemType type;
        float makeTime, health;
    };
    // The time beyond a fixed part halves at each stage: 132, 126 and 123 are 120 plus 12, 6 and
    // 3, and the potato's 65, 62.5 and 61.25 are 60 plus 5, 2.5 and 1.25. The mature plant takes 5
    // for both crops.
    for (const Case& c : {Case{AppleSeed, 132, 10},
                          {AppleSprout, 126, 30},
                          {AppleGrowth, 123, 30},
                          {AppleMaturity, 5, 660},
                          {PotatoSeed, 65, 47},
                          {PotatoSprout, 62.5f, 30},
                          {PotatoGrowth, 61.25f, 30},
                          {PotatoMaturity, 5, 85}}) {
        // Exact comparison works here because the expected numbers, 62.5 and 61.25 included, have
        // an exact binary form.
        EXPECT_EQ(m_items[c.type].m_fMakeTime, c.makeTime) << EnumName(c.type);
        EXPECT_EQ(m_items[c.type].m_fHealth, c.health) << EnumName(c.type);
    }
}

}  // namespace
}  // namespace brakken
