/*
 * Supplies the steps from which item families build their records: a started record with type,
 * name and grade, then requirements, recipe, attack parameters and text. The text functions read
 * fields that other steps set, so they come after those. Nothing here adds a record to the table;
 * callers do that with AddItem.
 */
#include "game/tables/catalogs/Items.h"

#include "engine/text/Format.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/Recipes.h"
#include "game/tables/text/Phrases.h"

namespace brakken {

// Level counts from 0, so levels 0 to 6 give grade values 1 to 7. The model stays that of the base
// type at all levels.
ItemInitial GradedItem(EItemType base, std::string_view name, int level) {
    ItemInitial item;
    item.m_eItemType = ItemOfLevel(base, level);
    item.m_sName = QualityGradeName(name, level);
    item.m_eGrade = static_cast<QualityGrade>(level + 1);
    item.m_eAssetItemType = base;
    item.m_iStackLimit = 1;
    item.m_ustPickUpCount = 1;
    return item;
}

ItemInitial SingleItem(EItemType type, std::string_view name) {
    ItemInitial item;
    item.m_eItemType = type;
    item.m_sName = name;
    item.m_eGrade = QualityGrade::Gray;
    item.m_eAssetItemType = type;
    item.m_ustPickUpCount = 1;
    return item;
}

void SetAbilities(ItemInitial& item, const Abilities& abilities) {
    item.m_iStaminaSP = abilities.stamina;
    item.m_iManaSP = abilities.mana;
    item.m_iIntellectSP = abilities.intellect;
    item.m_iGlamourSP = abilities.glamour;
    item.m_iFortuneSP = abilities.fortune;
}

Recipe MakeRecipe(std::span<const Ingredient> ingredients) {
    Recipe recipe;
    for (const auto& [type, count] : ingredients) {
        if (type == kNoItem) break;
        recipe.emplace_back(type, count);
    }
    return recipe;
}

Recipe MergedRecipe(EItemType type) {
    return GradeOf(type) == QualityGrade::Gray ? TierRecipe(type) : MergeRecipe(type);
}

Recipe UpgradedRecipe(EItemType type) {
    return GradeOf(type) == QualityGrade::Gray ? TierRecipe(type) : UpgradeRecipe(type, 1);
}

// The local pointer ends with the call, so the returned reference relies on the share that
// AttachTo gives the item.
ComplexParam& AddParam(ItemInitial& item, MagicType step) {
    auto param = std::make_shared<ComplexParam>();
    param->m_eSkillGroup = step;
    AttachTo(item, step, param);
    return *param;
}

std::string RequirementText(const ItemInitial& item) {
    return AbilityRequirementText(item.m_iStaminaSP, item.m_iManaSP, item.m_iIntellectSP, item.m_iGlamourSP,
                                  item.m_iFortuneSP) +
           TrunkItemTypeText(item.m_iTrunkItemType);
}

std::string WeaponText(const ItemInitial& item) {
    // Must run before ItemCatalog::Fill squares the range and takes the attack down to 0.8 of its
    // listed strength.
    return Format("伤害{0}\n攻速{1}\n攻击距离{2:F2}", item.m_fAttack, AverageAnimationSpeed(item), item.m_fSqrRange) +
           RequirementText(item);
}

void AppendFailureRate(ItemInitial& item) {
    // Appends, so the description has to be set first; a rate of 0 adds nothing.
    if (item.m_byMakeFailureRate != 0) item.m_sDescription += Format("\n制作失败率{0}%", item.m_byMakeFailureRate);
}

}  // namespace brakken
