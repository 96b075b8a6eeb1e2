// Shields. Their health is what they bear before they break.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

using enum EItemType;
constexpr auto Plain = ETrunkItemType::Shield;
constexpr auto Large = ETrunkItemType::LargeShield;

// Health is the base from which AddFamily works out both the strength and the price at each level.
// Speed and abilities are the same at all levels.
struct ShieldFamily {
    EItemType type;
    std::string_view name;
    float health;
    float speed;  // change of the wearer's speed
    ETrunkItemType kind;
    Abilities abilities;
};

// Kept out of the table so that AddWoodenShield can add it in a call of its own.
constexpr ShieldFamily kWoodenShield{WoodenShield, "木盾", 60, -0.3f, Plain, {0, 0, 0, 0, 0}};

// Kind and speed are set independently: RoyalInfantryShield counts as Large but slows its wearer
// by only 0.3, like the plain shields.
constexpr ShieldFamily kShields[] = {
    {AssaultGreatshield, "突击大盾", 200, -0.5f, Large, {10, 6, 1, 9, 2}},
    {BanditShield, "强盗盾", 70, -0.3f, Plain, {0, 0, 0, 0, 0}},
    {BathShield, "巴斯骑士盾", 100, -0.3f, Plain, {0, 5, 0, 7, 0}},
    {BlackAndWhiteKnightShield, "黑白骑士盾", 160, -0.3f, Plain, {11, 21, 4, 8, 2}},
    {BurgundyKnightShield, "勃艮第骑士盾", 150, -0.3f, Plain, {10, 5, 1, 7, 0}},
    {BurningLegionShield, "燃烧军团之盾", 140, -0.3f, Plain, {10, 5, 1, 7, 1}},
    {CheapShield, "廉价盾牌", 50, -0.3f, Plain, {0, 0, 0, 0, 0}},
    {DragonShield, "龙盾", 400, -0.6f, Large, {13, 6, 1, 9, 0}},
    {ForestShield, "丛林盾牌", 80, -0.3f, Plain, {0, 5, 0, 0, 0}},
    {GoldRoundShield, "金圆盾", 230, -0.3f, Plain, {8, 5, 2, 12, 4}},
    {KnightSteelShield, "骑士铁盾", 150, -0.3f, Plain, {9, 5, 1, 5, 1}},
    {LeatherShield, "皮盾", 60, -0.3f, Plain, {0, 0, 0, 0, 0}},
    {RomanShield, "罗马盾", 70, -0.3f, Plain, {1, 0, 2, 0, 1}},
    {RomanSquareShield, "罗马方大盾", 200, -0.5f, Large, {11, 5, 1, 5, 3}},
    {RoyalGuardGreatShield, "皇家守卫大盾", 250, -0.5f, Large, {9, 5, 1, 13, 3}},
    {RoyalInfantryShield, "皇家步兵盾", 200, -0.3f, Large, {13, 6, 0, 8, 0}},
    {RoyalKnightShield, "皇家骑士盾", 220, -0.3f, Plain, {11, 5, 0, 11, 6}},
    {SilverShield, "银盾", 80, -0.3f, Plain, {1, 0, 0, 0, 0}},
    {SmallSteelShield, "小铁盾", 130, -0.3f, Plain, {9, 0, 0, 0, 0}},
    {SmallWoodenShield, "小木盾", 55, -0.3f, Plain, {0, 0, 0, 0, 0}},
    {SteelShield, "铁盾", 200, -0.3f, Plain, {9, 5, 2, 5, 2}},
    {VikingShield, "维京盾牌", 70, -0.3f, Plain, {10, 0, 0, 0, 0}},
};

// Makes one shield for each level of the family.
void AddFamily(const ShieldFamily& family) {
    for (int level = 0; level < kItemLevels; ++level) {
        ItemInitial item = GradedItem(family.type, family.name, level);
        item.m_fHealth = ScaleByQuarter(family.health, level);
        // Starts from the health after scaling, so the line above must come first. The level then
        // enters a second time through ScalePriceByLevel.
        item.m_iPrice = ScalePriceByLevel(QuarterSquared(item.m_fHealth), level);
        item.m_iRootItemType = ClassBit(ERootItemType::Shield);
        AddTrunkItemType(item, family.kind);
        item.m_fFrequency = 1;
        item.m_fFieldOfView = 35;
        item.m_iMagAmmo = 1;
        // A shield fires nothing, so this field carries the change of the wearer's speed. The
        // values are negative, and code that reads the field has to look at the kind of item.
        item.m_fBoltFlySpeed = family.speed;
        item.m_fReloadTime = 1;
        item.m_eEquipType = EEquipType::Shield;
        item.m_byPreCreateCount = 1;
        SetAbilities(item, family.abilities);
        // Shields take their recipe from UpgradedRecipe, not from MergedRecipe as the bows and
        // crossbows do.
        item.m_pFormulaItemTypeList = UpgradedRecipe(item.m_eItemType);
        // Width and height in the text are the same two numbers for every shield; only the health
        // differs. The requirements need the abilities set above.
        item.m_sDescription = Format("耐久{0}\n宽{1}\n高{2}", item.m_fHealth, 0.77f, 1.25f) + RequirementText(item);
        AddItem(std::move(item));
    }
}

}  // namespace

void AddWoodenShield() {
    AddFamily(kWoodenShield);
}

// The wooden shield is not among these, so a full set needs AddWoodenShield as well.
void AddShields() {
    for (const ShieldFamily& family : kShields) AddFamily(family);
}

}  // namespace brakken
