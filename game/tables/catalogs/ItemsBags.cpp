// Bags, which enlarge the backpack.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;

// By grade. Each grade is made of the one below and two of its material.
struct BagGrade {
    int price;
    int space;
    // Copied to the item with its sign, so a penalty is written as a negative number; the
    // description prints it through fabs without the minus.
    float attack;
    float health;
    // None in the first grade, where it is not read: that bag takes its recipe from the separate
    // list of first ingredients.
    EItemType material;
};
using BagGrades = std::array<BagGrade, kItemLevels>;

constexpr BagGrades kLightBags{{
    {500, 2, 0, 0, None},
    {1000, 3, 0, 0, Eupatorium},
    {2000, 4, 0, 0, FireFlower},
    {3000, 5, 0, 0, Gelsemium},
    {4000, 6, 0, 0, GlassFlower},
    {5000, 7, 0, 0, Lupinus},
    {6000, 8, 0, 0, Poppy},
}};
constexpr BagGrades kHeavyBags{{
    {1000, 3, -3, -15, None},
    {2000, 5, -4, -20, CopperMushroom},
    {4000, 7, -5, -25, NightMushroom},
    {6000, 9, -6, -30, PuzzleMushroom},
    {8000, 11, -7, -35, HugeMushroom},
    {10000, 13, -8, -40, BrainMushroom},
    {12000, 15, -9, -45, CloudMushroom},
}};
constexpr Ingredient kFirstLightBag[] = {{Topaz, 1}, {Ruby, 1}, {Amethyst, 1}, {DeadBush, 1}, {Epipremnum, 1}};
constexpr Ingredient kFirstHeavyBag[] = {
    {Aquamarine, 1}, {Emerald, 1}, {Diamond, 1}, {TinyMushroom, 1}, {RedMushroom, 1}};

// Works upwards through the grades, because a recipe needs the type of the bag made in the pass
// before. At level 1 a light bag costs 2 Eupatorium and 1 bag of level 0.
void AddFamily(EItemType base, std::string_view name, const BagGrades& grades, std::span<const Ingredient> first,
               std::string_view text) {
    EItemType lower = None;
    for (int level = 0; level < kItemLevels; ++level) {
        const BagGrade& grade = grades[static_cast<size_t>(level)];
        ItemInitial item = GradedItem(base, name, level);
        item.m_iPrice = grade.price;
        item.m_iSpace = grade.space;
        item.m_fAttack = grade.attack;
        item.m_fHealth = grade.health;
        item.m_iRootItemType = ClassBit(ERootItemType::Equip);
        item.m_eEquipType = EEquipType::Bag;
        item.m_fFrequency = 1;
        item.m_byPreCreateCount = 1;
        // Both families pass the same three values; the light bags' text has only {0} and so shows
        // the space alone.
        item.m_sDescription = Format(text, item.m_iSpace, std::fabs(item.m_fAttack), std::fabs(item.m_fHealth));
        if (level == 0) {
            item.m_pFormulaItemTypeList = MakeRecipe(first);
            item.m_byMakeFailureRate = 50;
            AppendFailureRate(item);
        } else {
            item.m_pFormulaItemTypeList = {{grade.material, 2}, {lower, 1}};
        }
        // Taken after the recipe has used the old value and before the item is moved away. Set any
        // earlier, a bag would list itself as an ingredient.
        lower = item.m_eItemType;
        AddItem(std::move(item));
    }
}

}  // namespace

void AddBags() {
    AddFamily(LightBag, "轻背包", kLightBags, kFirstLightBag, "增加背包容量{0}");
    AddFamily(HeavyBag, "重背包", kHeavyBags, kFirstHeavyBag, "增加背包容量{0}\n负面效果减少攻击力{1}\n生命值减少{2}");
}

}  // namespace brakken
