/*
 * Works out recipes from an item's place among families or from its grade. TierRecipe turns the
 * place on the ladder into a tier and the tier into a metal and a material; UpgradeRecipe and
 * MergeRecipe start from the item one grade below.
 */
#include "game/tables/data/Recipes.h"

#include "engine/math/Math.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"

#include <algorithm>

namespace brakken {

using enum EItemType;

// Both lists are built during static initialization, so no initializer in another source file may
// rely on them.
std::vector<EItemType> ItemTierLadder::m_pTierList;

const std::vector<EItemType> ItemTierLadder::m_pTierMaterialList{
    Violet,     WarmFlower,   Epipremnum, Lupinus,   Eupatorium, Nepenthes,   DawnFlower,    Poppy,
    WinterRoot, SunFlower,    Myosotis,   Gelsemium, Tulipa,     GlassFlower, BlueDemon,     DeadBush,
    Crocus,     SpinalFlower, Nymphaea,   Snapper,   Burdock,    FireFlower,  MysteryFlower, Diamond,
    Emerald,    Aquamarine,   Amethyst,   Ruby,      Topaz};

namespace {
constexpr EItemType kBullions[] = {BronzeBullion, IronBullion,    TitaniumBullion, SilverBullion,
                                   GoldBullion,   ThoriumBullion, KryptonBullion};

// Maps the place to 0 to 5: index 6 of 12 families gives 0.5, then 4, then tier 3. A family
// without a place gets 0, which also keeps an empty ladder from dividing by zero.
int TierOf(EItemType type) {
    const auto& ladder = ItemTierLadder::m_pTierList;
    const auto place = std::ranges::find(ladder, GetBaseType(type));
    if (place == ladder.end()) return 0;
    const float height = static_cast<float>(place - ladder.begin()) / static_cast<float>(ladder.size());
    return static_cast<int>(height * 6 + 1) - 1;
}
}  // namespace

Recipe TierRecipe(EItemType type) {
    const int tier = TierOf(type);
    const auto& materials = ItemTierLadder::m_pTierMaterialList;
    const float last = static_cast<float>(materials.size() - 1);
    // Spreads the tiers over the whole list: tier 3 gives 0.5 * 28 = 14, BlueDemon, to go with
    // SilverBullion.
    const EItemType material = materials[static_cast<size_t>(Clamp01(static_cast<float>(tier) / 6) * last)];
    return {{kBullions[tier], 3}, {material, 1}, {material, 1}};
}

Recipe UpgradeRecipe(EItemType type, float scale) {
    constexpr int amounts[] = {10, 30, 60, 90, 120, 150, 180};
    // Gray to Yellow; anything else costs as much as Yellow.
    const int grade = static_cast<int>(GradeOf(type));
    // Grade 3 with scale 1.5 takes row 2: 60 * 1.5 = 90 TitaniumBullion. Fractions of the amount
    // are cut off.
    const size_t row = grade >= 1 && grade <= 7 ? static_cast<size_t>(grade - 1) : 6;
    return {{kBullions[row], static_cast<int>(static_cast<float>(amounts[row]) * scale)}, {LowerGradeItem(type), 1}};
}

Recipe MergeRecipe(EItemType type) {
    const EItemType lower = LowerGradeItem(type);
    return {{lower, 1}, {lower, 1}};
}

}  // namespace brakken
