// Bells call an animal whenever their bearer enters a scene.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Recipes.h"
#include "game/tables/text/CharacterNames.h"

namespace brakken {

namespace {

using enum EItemType;
using C = ECharacterType;

struct BellFamily {
    EItemType type;
    std::string_view animal;
    int price;
    ECharacterType first;  // whom the first grade calls
    bool graded;           // each grade calls the next of the breed
    std::string_view trait = {};
};

constexpr BellFamily kBells[] = {
    {BellHorse, TextTable::HorseBreeds[0], 500, C::Horse, false},
    {BellHorseBlack, TextTable::HorseBreeds[1], 500, C::HorseBlack_Gray, true, "升级后更强壮"},
    {BellHorseGray, TextTable::HorseBreeds[2], 600, C::HorseGray_Gray, true, "升级冲撞伤害更高"},
    {BellHorseGrizzle, TextTable::HorseBreeds[3], 400, C::HorseGrizzle_Gray, true, "灵巧"},
    {BellHorsePalomino, TextTable::HorseBreeds[4], 700, C::HorsePalomino_Gray, true, "跑的更快"},
    {BellHorseWhite, TextTable::HorseBreeds[5], 1500, C::HorseWhite_Gray, true, "前期很弱，升级后十分强大"},
    {BellGermanShepherd, "德牧", 500, C::GermanShepherd, false},
    {BellCrocodile, "鳄鱼", 500, C::Crocodile1, false},
};

}  // namespace

void AddBells() {
    for (const BellFamily& family : kBells) {
        // Built once per family, since the grades share it. The animal is only a view, so it is
        // copied to a string before the suffix goes on.
        const std::string name = std::string(family.animal).append("铃铛");
        for (int level = 0; level < kItemLevels; ++level) {
            ItemInitial item = GradedItem(family.type, name, level);
            item.m_iPrice = ScalePriceByLevel(family.price, level);
            item.m_fFrequency = 1;
            item.m_byPreCreateCount = 1;
            // All breeds are called horses; their grades stand in a row.
            const bool isHorse = family.type == BellHorse || family.graded;
            // The horse bells keep their breed in the name, yet their text uses the word of breed
            // 0; the shepherd and the crocodile show their own word.
            item.m_sDescription =
                Format("在背包里，进入场景就自动召唤{0}", isHorse ? TextTable::HorseBreeds[0] : family.animal);
            if (!family.trait.empty()) item.m_sDescription.append("\n特点：").append(family.trait);
            // A graded family counts on from its first character: HorseGray_Gray at level 2
            // becomes the character two places later. This needs kItemLevels consecutive
            // enumerators for a breed. The others add 0 and call the same animal in all grades.
            item.m_eDriveCharacterType =
                static_cast<ECharacterType>(static_cast<int>(family.first) + (family.graded ? level : 0));
            // Crocodile bells are made from the same five roasts in all grades, so no lower bell
            // goes into them, and they carry a failure rate. That rate is set before
            // AppendFailureRate gets the item.
            if (family.type == BellCrocodile) {
                item.m_pFormulaItemTypeList = {
                    {RoastBeef, 1}, {RoastBushmeat, 1}, {RoastChicken, 1}, {RoastPork, 1}, {RoastSausage, 1}};
                item.m_byMakeFailureRate = 60;
                AppendFailureRate(item);
            } else {
                item.m_pFormulaItemTypeList = MergeRecipe(item.m_eItemType);
            }
            AddItem(std::move(item));
        }
    }
}

}  // namespace brakken
