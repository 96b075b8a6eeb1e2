// Ores, gems, and everything that can be eaten.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/ItemList.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using B = BuffType;
using R = ERootItemType;

// Recipes may ask for any item of a group instead of a certain one.
struct ResourceGroup {
    // AddResources compares this with an item's group to find the food name, so each group type
    // should appear in one row only.
    EItemType type;
    std::string_view name;
    // Shown in the description of the group's members. A group whose food name is empty adds no
    // such line.
    std::string_view foodName;
};

// The table has two uses: AddResourceGroups makes an item of each row, and AddResources looks up
// the food name of a resource in it.
constexpr ResourceGroup kGroups[] = {
    {VegetableSubType, "任意蔬菜", "蔬菜"}, {FruitSubType, "任意水果", "水果"},
    {MeatSubType, "任意生肉", "生肉"},      {FlowerSubType, "任意花草", "花草(食用后增加经验值)"},
    {MushroomSubType, "任意蘑菇", "蘑菇"},  {GemSubType, "任意宝石", ""},
};

// The columns go by position, so a row has to write an empty {} for the recipe before it can give
// a make time or a group.
struct Resource {
    EItemType type;
    std::string_view name;
    // For anything edible the price is also the base of its effect, hunger and thirst, so changing
    // it changes the balance of the food and not only its cost.
    int price;
    // With None the item is no food: it gets no effect, no hunger or thirst, and its price is not
    // tripled even if it has a recipe.
    BuffType effect = B::None;  // of eating it
    // Whether the finished recipe is empty decides later if the item counts as raw or cooked, so
    // giving raw food a recipe also changes its strength and price.
    Ingredient recipe[kMaxIngredients] = {};
    float makeTime = 5;
    // Overrides the group of the whole list when it is set. Raw food needs this because
    // vegetables, fruit and meat share one list, and rows such as Flour and Egg belong to no
    // group.
    EItemType group = None;
    uint8_t failureRate = 0;
};

// Each bullion takes three of its own mineral, and each mineral after bronze can be made from
// three of the one below. A titanium bullion made from the bottom up therefore takes 3 titanium, 9
// iron or 27 bronze minerals.
constexpr Resource kOres[] = {
    {BronzeBullion, "铜锭", 8, B::None, {{BronzeMineral, 3}}, 1},
    {BronzeMineral, "铜矿", 1},
    {IronBullion, "铁锭", 11, B::None, {{IronMineral, 3}}, 1},
    {IronMineral, "铁矿", 1, B::None, {{BronzeMineral, 3}}},
    {TitaniumBullion, "钛锭", 14, B::None, {{TitaniumMineral, 3}}, 1},
    {TitaniumMineral, "钛矿", 2, B::None, {{IronMineral, 3}}},
    {SilverBullion, "银锭", 17, B::None, {{SilverMineral, 3}}, 1},
    {SilverMineral, "银矿", 2, B::None, {{TitaniumMineral, 3}}},
    {GoldBullion, "金锭", 20, B::None, {{GoldMineral, 3}}, 1},
    {GoldMineral, "金矿", 3, B::None, {{SilverMineral, 3}}},
    {ThoriumBullion, "铀锭", 23, B::None, {{ThoriumMineral, 3}}, 1},
    {ThoriumMineral, "铀矿", 4, B::None, {{GoldMineral, 3}}},
    {KryptonBullion, "钚锭", 26, B::None, {{KryptonMineral, 3}}, 1},
    {KryptonMineral, "钚矿", 4, B::None, {{ThoriumMineral, 3}}},
};

// No gem has an effect, so none of them advances the food counter in AddResources. Their group
// comes from the list as a whole.
constexpr Resource kGems[] = {
    {Diamond, "钻石", 250, B::None, {}, 2},        {Emerald, "翡翠", 300},
    {Aquamarine, "海蓝宝石", 350, B::None, {}, 6}, {Amethyst, "紫水晶", 400, B::None, {}, 6},
    {Ruby, "红宝石", 450, B::None, {}, 18},        {Topaz, "黄玉", 500, B::None, {}, 19},
};

// Prices rise in steps of 4 from 16 to 60, and as mana is one percent for each coin, these numbers
// are also the percentages restored.
constexpr Resource kMushrooms[] = {
    {TinyMushroom, "迷你蘑菇", 16, B::Mana}, {RedMushroom, "红蘑菇", 20, B::Mana},
    {CopperMushroom, "铜菇", 24, B::Mana},   {NightMushroom, "夜色蘑菇", 28, B::Mana},
    {PuzzleMushroom, "谜菇", 32, B::Mana},   {HugeMushroom, "巨大蘑菇", 36, B::Mana},
    {BrainMushroom, "脑菇", 40, B::Mana},    {CloudMushroom, "云菇", 44, B::Mana},
    {BowlMushroom, "蓝碗菇", 48, B::Mana},   {PurpleMushroom, "紫蘑菇", 52, B::Mana},
    {CrabMushroom, "巨钳香菇", 56, B::Mana}, {RoeMushroom, "孢子菇", 60, B::Mana},
};

// Each flower raises either speed or stamina. SetEffect uses the weak flower strength for stamina,
// but for speed it looks only at raw or cooked.
constexpr Resource kFlowers[] = {
    {DeadBush, "彼岸花", 45, B::Speed},      {Epipremnum, "麒麟叶", 36, B::Stamina},
    {Eupatorium, "魔鬼草", 37, B::Speed},    {FireFlower, "火焰花", 48, B::Stamina},
    {Gelsemium, "断肠草", 39, B::Speed},     {GlassFlower, "玻璃花", 45, B::Stamina},
    {Lupinus, "鲁冰花", 36, B::Stamina},     {Poppy, "恶花", 37, B::Stamina},
    {SunFlower, "太阳花", 38, B::Stamina},   {Tulipa, "郁金香", 39, B::Speed},
    {Violet, "紫罗兰", 35, B::Stamina},      {WarmFlower, "暖暖香草", 36, B::Speed},
    {SpinalFlower, "尖刺花", 47, B::Speed},  {Snapper, "食人花", 48, B::Stamina},
    {WinterRoot, "冬根", 38, B::Stamina},    {Burdock, "霸王花", 48, B::Speed},
    {BlueDemon, "蓝色妖姬", 45, B::Stamina}, {Crocus, "番红花", 46, B::Stamina},
    {Nymphaea, "睡莲", 47, B::Stamina},      {DawnFlower, "黄昏公主", 37, B::Stamina},
    {Nepenthes, "猪笼草", 37, B::Speed},     {MysteryFlower, "怪诞草", 49, B::Stamina},
    {Myosotis, "勿忘我", 39, B::Speed},
};

// No row has a recipe, so all of these count as raw. The position of a row matters too, because
// SetNourishment varies its result by the running number of the food.
constexpr Resource kRawFood[] = {
    {Flour, "面粉", 3, B::Health, {}, 3},
    {Corn, "玉米", 4, B::Health, {}, 4, VegetableSubType},
    {Potato, "土豆", 5, B::Health, {}, 5, VegetableSubType},
    {Apple, "苹果", 6, B::HealthOver, {}, 6, FruitSubType},
    {Banana, "香蕉", 7, B::HealthOver, {}, 7, FruitSubType},
    {Cucumber, "黄瓜", 8, B::Health, {}, 8, VegetableSubType},
    {Garlic, "大蒜", 9, B::Health, {}, 9, VegetableSubType},
    {Ginger, "姜", 9, B::Health, {}, 9, VegetableSubType},
    {Orange, "橙子", 10, B::HealthOver, {}, 10, FruitSubType},
    {Quince, "梨", 11, B::HealthOver, {}, 11, FruitSubType},
    {Egg, "鸡蛋", 12, B::Health},
    {Capsicm, "青椒", 13, B::Health, {}, 13, VegetableSubType},
    {EggPlant, "茄子", 14, B::Health, {}, 14, VegetableSubType},
    {SpringOnion, "小葱", 15, B::Health, {}, 5, VegetableSubType},
    {Carrot, "胡萝卜", 16, B::Health, {}, 16, VegetableSubType},
    {Beetroot, "甜菜", 17, B::Health, {}, 17, VegetableSubType},
    {Cabbage, "卷心菜", 18, B::Health, {}, 18, VegetableSubType},
    {Tomato, "番茄", 19, B::Health, {}, 19, VegetableSubType},
    {Watermelon, "西瓜", 20, B::HealthOver, {}, 20, FruitSubType},
    {Kiwi, "猕猴桃", 21, B::Health, {}, 21, VegetableSubType},
    {Mango, "芒果", 22, B::HealthOver, {}, 22, FruitSubType},
    {Milk, "牛奶", 23, B::Health},
    {Onion, "洋葱", 24, B::Health, {}, 24, VegetableSubType},
    {Plum, "李子", 25, B::HealthOver, {}, 25, FruitSubType},
    {Pomegranate, "石榴", 26, B::HealthOver, {}, 26, FruitSubType},
    {Zucchini, "西葫芦", 27, B::Health, {}, 27, VegetableSubType},
    {Pumpkin, "南瓜", 28, B::Health, {}, 28, VegetableSubType},
    {Spinatch, "菠菜", 29, B::Health, {}, 29, VegetableSubType},
    {Honey, "蜂蜜", 30, B::HealthOver},
    {Wine, "酒", 31, B::Health},
    {Sausage, "香肠", 10, B::Health, {}, 5, MeatSubType},
    {ChickenStick, "鸡腿", 18, B::Health, {}, 5, MeatSubType},
    {Bushmeat, "兽肉", 26, B::Health, {}, 5, MeatSubType},
    {Pork, "猪排", 34, B::Health, {}, 5, MeatSubType},
    {Chicken, "全鸡", 42, B::Health, {}, 5, MeatSubType},
    {Beef, "牛肉", 50, B::Health, {}, 5, MeatSubType},
    {Tigermeat, "虎肉", 58, B::Health, {}, 5, MeatSubType},
    {Dragonmeat, "龙肉", 66, B::Health, {}, 5, MeatSubType},
};

// An ingredient may be a group type, so GrainBread takes any two vegetables. The prices stand for
// the worth of the ingredients; AddResources triples them for the item after the effect has been
// worked out.
constexpr Resource kCookedFood[] = {
    {GrainBread, "杂粮面包", 9, B::Health, {{VegetableSubType, 2}}},
    {Croissant, "牛角面包", 9, B::Health, {{FruitSubType, 1}, {MushroomSubType, 1}}},
    {Baguette, "法棍", 19, B::Health, {{Flour, 1}, {FruitSubType, 1}}},
    {BlackBread, "黑面包", 24, B::Mana, {{Flour, 1}, {FruitSubType, 2}}},
    {Bread, "面包", 27, B::Health, {{Flour, 1}, {Milk, 1}}},
    {CobLoaf, "圆面包", 32, B::Health, {{Flour, 1}, {VegetableSubType, 2}}},
    {Dalieba, "大列巴面包", 35, B::Health, {{Flour, 1}, {Wine, 1}}},
    {FriedEgg, "煎蛋", 22, B::Health, {{Egg, 1}}},
    {RoastSausage, "烤香肠", 12, B::Armor, {{Sausage, 1}}},
    {RoastChickenStick, "烤鸡腿", 20, B::Armor, {{ChickenStick, 1}}},
    {RoastBushmeat, "烤兽肉", 28, B::Armor, {{Bushmeat, 1}}},
    {RoastPork, "烤猪肉", 36, B::Armor, {{Pork, 1}}},
    {RoastChicken, "烤鸡", 50, B::Armor, {{Chicken, 1}, {Apple, 1}}},
    {RoastBeef, "烤牛肉", 52, B::Armor, {{Beef, 1}}},
    {RoastTigermeat, "烤虎肉", 60, B::Armor, {{Tigermeat, 1}}},
    {RoastDragonmeat, "烤龙肉", 68, B::Armor, {{Dragonmeat, 1}}},
    {RollWithPudding, "滚布丁", 19, B::HealthOver, {{EggPlant, 1}, {Flour, 1}}},
    {PastryWithSpinach, "香菜包", 20, B::Health, {{VegetableSubType, 1}, {Potato, 1}}},
    {TreeCake, "树木蛋糕", 35, B::Health, {{Pumpkin, 1}, {FruitSubType, 1}}},
    {SmallCakeWithCoconutChips, "迷你可丽饼", 34, B::Health, {{VegetableSubType, 1}, {Egg, 1}}},
    {CreamPieWithChocolateIcing, "巧克力奶油派", 34, B::Health, {{Egg, 1}, {FruitSubType, 1}}},
    {CupcakeWithCreamAndFruits, "奶盖果香蛋糕", 36, B::HealthOver, {{Egg, 1}, {Mango, 1}}},
    {PastryWithMeat, "油酥肉包", 41, B::Health, {{MeatSubType, 1}, {Potato, 1}}},
    {BeefInTortilla, "果蔬香肉饼", 44, B::HealthOver, {{Carrot, 1}, {MeatSubType, 1}}},
    {Chapati, "印度薄饼", 46, B::Health, {{Egg, 1}, {VegetableSubType, 1}, {Potato, 1}}},
    {Berliner, "泡芙", 55, B::Health, {{Milk, 1}, {Honey, 1}}},
    {Pizza,
     "披萨",
     62,
     B::Health,
     {{VegetableSubType, 1}, {MeatSubType, 1}, {FruitSubType, 1}, {RedMushroom, 1}, {NightMushroom, 1}}},
    {AsiagoCheese, "艾斯芝士", 75, B::Attack, {{Milk, 1}, {MushroomSubType, 2}}},
    {GruyereCheese, "古老奶酪", 45, B::Attack, {{Milk, 1}, {FruitSubType, 1}}},
    {BrieCheese, "布里奶酪", 60, B::Attack, {{Milk, 1}, {VegetableSubType, 2}}},
    {BlueCheese, "蓝纹奶酪", 85, B::Attack, {{Milk, 1}, {MushroomSubType, 1}, {VegetableSubType, 1}}},
    {GorgonzolaCheese, "佐拉干酪", 100, B::Attack, {{Milk, 1}, {FlowerSubType, 3}}},
    {Spinach, "果蔬汁", 68, B::Health, {{FruitSubType, 2}, {VegetableSubType, 2}, {Honey, 1}}},
    {BakedBeans, "芝芝烘果泥", 71, B::Health, {{VegetableSubType, 2}, {Potato, 1}, {Ginger, 1}}},
    {Oats, "粗粮粥", 80, B::HealthOver, {{VegetableSubType, 1}, {Milk, 1}, {Egg, 1}, {Honey, 1}, {FruitSubType, 1}}},
    {QuinoaSalad, "玉米沙拉", 83, B::Health, {{Honey, 1}, {Dragonmeat, 1}, {VegetableSubType, 1}, {Corn, 2}}},
    {Salad, "沙拉", 86, B::HealthOver, {{Apple, 1}, {Beetroot, 1}, {Bushmeat, 1}, {VegetableSubType, 2}}, 5, None, 10},
    {GrilledSalmon, "鱼香果蔬", 86, B::Health, {{Chicken, 1}, {MushroomSubType, 2}, {FlowerSubType, 1}, {Mango, 1}}},
    {PanCake,
     "美式松饼",
     95,
     B::HealthOver,
     {{Kiwi, 1}, {Pomegranate, 1}, {Beetroot, 1}, {FruitSubType, 1}, {MeatSubType, 1}}},
    {EnsaladaMediterranea,
     "地中海沙拉",
     105,
     B::HealthOver,
     {{MushroomSubType, 1}, {VegetableSubType, 1}, {Cabbage, 1}, {Beef, 1}, {FlowerSubType, 1}},
     5,
     None,
     20},
    {Chipotle,
     "龙肉菜饭",
     156,
     B::Health,
     {{Dragonmeat, 1}, {Plum, 1}, {VegetableSubType, 1}, {Wine, 1}, {FruitSubType, 1}}},
};

// One set of strengths for each kind of effect. SetEffect multiplies them by a further 0.1, so a
// strength of 4 gives 0.4 for each coin.
struct EffectStrength {
    float raw, cooked, flower;  // for each coin of the price
};

// What eating the item does, in numbers and words. `price` is what its ingredients are worth.
void SetEffect(ItemInitial& item, float price) {
    // Reads the recipe, and the lines below read the group and the buff, so the caller must set
    // all three before it calls this.
    const bool isCooked = !item.m_pFormulaItemTypeList.empty();
    const bool isFlower = item.m_eSubTypeOrProduct == FlowerSubType;
    // The flower strength comes before the cooked one. Epipremnum, a flower with a price of 36 and
    // a stamina strength of 0.125, gets 36 * 0.125 * 0.1 = 0.45.
    const auto byPrice = [&](const EffectStrength& strength) {
        return price * (isFlower ? strength.flower : isCooked ? strength.cooked : strength.raw) * 0.1f;
    };
    std::string_view text;
    // Changes only the number in the text. Mana is stored as a fraction but described in percent,
    // so it is shown times 100.
    float shown = 1;
    // m_fHealth holds the amount for every kind of buff, so its meaning depends on m_eBuffType:
    // points, a factor or a fraction.
    switch (item.m_eBuffType) {
        case B::HealthOver:
            // Raw fruit has a strength of 3, so an apple at 6 restores 1.8. A cooked dish has 5,
            // so the cupcake at 36 restores 18.
            item.m_fHealth = byPrice({3, 5, 0.75f});
            text = "恢复{0}点生命值,可以超出最大生命值";
            break;
        case B::Stamina:
            item.m_fHealth = byPrice({0.5f, 1, 0.125f});
            text = "最大耐力提升{0}点持续360秒,效果可叠加";
            break;
        case B::Armor:
            // The value falls from 1 towards 0.5 as the price rises, and std::min holds it at 0.5
            // from a price of 70 on. Roast pork at 36 gets about 0.74.
            item.m_fHealth = 1 - 0.5f * std::min(price / 70, 1.0f);
            text = "伤害减少{0}倍持续120秒";
            break;
        case B::Attack:
            // Grows from 1 to at most 2.5, which is reached at a price of 600. GorgonzolaCheese at
            // 100 gets 1.25.
            item.m_fHealth = 1 + 1.5f * std::min(price / 600, 1.0f);
            text = "攻击力增加{0}倍持续120秒";
            break;
        case B::Speed:
            // Cooking doubles the gain and there is no lower rate for flowers: DeadBush at 45 gets
            // 0.45.
            item.m_fHealth = (isCooked ? 0.2f : 0.1f) * price * 0.1f;
            text = "增加移动速度{0}倍持续120秒,效果可叠加";
            break;
        case B::Mana:
            // Depends on the price alone, so BlackBread, though cooked, follows the same rule as
            // the mushrooms: 24 coins are stored as 0.24 and shown as 24.
            item.m_fHealth = price * 0.01f;
            text = "恢复{0}%魔法值";
            shown = 100;
            break;
        // Plain healing, and also the way out for a buff without a case of its own. Raw beef at 50
        // restores 20, bread at 27 restores 16.2.
        default:
            item.m_fHealth = byPrice({4, 6, 1});
            text = "恢复{0}点生命值";
    }
    item.m_sDescription = Format(text, item.m_fHealth * shown);
}

// How filling the `count`-th food is. Some dishes make thirsty.
void SetNourishment(ItemInitial& item, float price, int count) {
    // Here too the recipe must already be in the item.
    const bool isCooked = !item.m_pFormulaItemTypeList.empty();
    // Unlike in SetEffect, being cooked is tested first, so the lower shares apply only to flowers
    // and mushrooms without a recipe.
    const float share = isCooked                                      ? 1.2f
                        : item.m_eSubTypeOrProduct == FlowerSubType   ? 0.25f
                        : item.m_eSubTypeOrProduct == MushroomSubType ? 0.5f
                                                                      : 1.0f;
    // The added term runs from -12 to 17 and repeats every 30 foods, which spreads the values
    // without a column in the tables. TinyMushroom is food 0 with a price of 16, so its hunger is
    // 8 + 3 = 11 and its thirst 8 - 11 = -3.
    item.m_fHunger = share * price + static_cast<float>((count + 15) % 30 - 12);
    item.m_fThirst = share * price + static_cast<float>((count + 1) % 30 - 12);
    // Applies to one food in nine, by number and not by kind. The absolute value makes sure the
    // result does not turn positive when the sum was already negative. CloudMushroom, food 7 with
    // a price of 44, goes from 18 to -5.4.
    if (count % 9 == 7) item.m_fThirst = -0.3f * std::fabs(item.m_fThirst);
}

// Holds what all rows of one list have in common, so that a single loop can build every list.
struct ResourceClass {
    std::span<const Resource> resources;
    int roots;
    int stackLimit;
    // The fallback for rows that name no group of their own.
    EItemType group;
};

}  // namespace

void AddResourceGroups() {
    // Makes each group an item with a name, so a recipe can name it like any other ingredient.
    for (const ResourceGroup& group : kGroups) AddItem(SingleItem(group.type, group.name));
}

// The order of the lists and of their rows is part of the result, because the food counter runs on
// across them. Ores and gems have no effect and do not count, so mushrooms are foods 0 to 11,
// flowers 12 to 34, and Flour is 35. A food inserted in between shifts the hunger and thirst of
// all that follow.
void AddResources() {
    const int food = RootItemTypeMask({R::Medicine, R::Cargo});
    int foodCount = 0;
    for (const auto& [resources, roots, stackLimit, group] :
         {ResourceClass{kOres, ClassBit(R::Cargo), 49, None}, ResourceClass{kGems, ClassBit(R::Cargo), 15, GemSubType},
          ResourceClass{kMushrooms, RootItemTypeMask({R::Cargo, R::ManaPotion}), 15, MushroomSubType},
          ResourceClass{kFlowers, food, 15, FlowerSubType}, ResourceClass{kRawFood, food, 15, None},
          ResourceClass{kCookedFood, food, 2, None}}) {
        for (const Resource& resource : resources) {
            ItemInitial item = SingleItem(resource.type, resource.name);
            item.m_iPrice = resource.price;
            item.m_eBuffType = resource.effect;
            // Has to be set before SetEffect and SetNourishment, which tell cooked from raw by
            // this list.
            item.m_pFormulaItemTypeList = MakeRecipe(resource.recipe);
            item.m_fMakeTime = resource.makeTime;
            // The row's own group wins over that of the list. SetEffect, SetNourishment and the
            // search for the food name below all depend on this field.
            item.m_eSubTypeOrProduct = resource.group != None ? resource.group : group;
            item.m_byMakeFailureRate = resource.failureRate;
            item.m_iRootItemType = roots;
            // The watermelon is the one exception to the stack limit of its list.
            item.m_iStackLimit = resource.type == Watermelon ? 7 : stackLimit;
            item.m_fFrequency = 1;
            item.m_fReloadTime = 1;
            item.m_fFieldOfView = 35;
            if (group == GemSubType && resource.type != Emerald) item.m_sDescription = "宝石";
            if (resource.effect != B::None) {
                // A copy of the price from the table, so the tripling below cannot reach the
                // effect or the nourishment.
                const auto price = static_cast<float>(resource.price);
                SetEffect(item, price);
                SetNourishment(item, price, foodCount++);
                // Comes after the effect is worked out: bread heals and fills by its 27 coins but
                // costs 81. Bullions have a recipe too, but as they have no effect they do not get
                // here and keep their listed price.
                if (!item.m_pFormulaItemTypeList.empty()) item.m_iPrice *= 3;
                // The line is left out only when both values are exactly zero. The text rounds to
                // whole numbers, while the item keeps the fractions.
                if (item.m_fHunger != 0 || item.m_fThirst != 0) {
                    item.m_sDescription += Format("\n饱腹{0:F0}、水分{1:F0}", item.m_fHunger, item.m_fThirst);
                }
            }
            // Gives the end of the table when the item belongs to no group, as with ores, flour or
            // cooked dishes.
            const auto* foodGroup = std::ranges::find(kGroups, item.m_eSubTypeOrProduct, &ResourceGroup::type);
            // The test for the end must come first, since the end points at no row and may not be
            // read.
            if (foodGroup != std::end(kGroups) && !foodGroup->foodName.empty()) {
                item.m_sDescription.append("\n食物种类：").append(foodGroup->foodName);
            }
            // Called with the failure rate set and the other lines of the description in place, so
            // that whatever it adds comes last.
            AppendFailureRate(item);
            AddItem(std::move(item));
        }
    }
}

}  // namespace brakken
