// What is worn: boots, body armour, helmets and arm guards.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
// Short names for the tables. They also keep ETrunkItemType::HeavyArmor apart from the item type
// HeavyArmor, which `using enum` brings into scope and which has a row in kBodyArmor.
constexpr auto Light = ETrunkItemType::LightArmor;
constexpr auto Medium = ETrunkItemType::MediumArmor;
constexpr auto Heavy = ETrunkItemType::HeavyArmor;

// One row yields seven items, one for each level. Weight class and ability requirements are the
// same for all seven.
struct ArmorFamily {
    EItemType type;
    std::string_view name;
    float armor;
    float speed;  // change of the wearer's speed; grows with the grade of boots
    ETrunkItemType weight;
    Abilities abilities;
};

// The one table in which speed is a gain; in the others it is zero or a penalty. Armour is 0 here,
// and AddFamilies doesn't read it for boots.
constexpr ArmorFamily kBoots[] = {
    {CottonBoot, "棉靴", 0, 0.9f, Light, {0, 0, 0, 0, 0}},
    {ElvenBoot, "精灵靴", 0, 1.2f, Light, {0, 0, 0, 0, 0}},
    {FarmerBoot, "农靴", 0, 0.7f, Light, {0, 0, 0, 0, 0}},
    {FlameBoot, "火焰靴", 0, 1.4f, Medium, {0, 5, 0, 0, 0}},
    {HeavySteelIronBoot, "重钢铁靴", 0, 1.3f, Heavy, {1, 0, 0, 6, 1}},
    {LeatherBoot, "皮靴", 0, 0.8f, Light, {0, 0, 0, 0, 0}},
    {PlateBoot, "片甲靴", 0, 1.1f, Heavy, {0, 0, 0, 0, 0}},
    {PoleyBoot, "极地靴", 0, 1.6f, Heavy, {10, 5, 1, 7, 0}},
    {SnowMountainBoot, "雪山靴", 0, 1.5f, Medium, {10, 5, 1, 6, 0}},
    {StandardBoot, "制式靴", 0, 1, Medium, {0, 0, 0, 0, 0}},
    {WhiteDeathBoot, "白色死神靴", 0, 1.7f, Heavy, {9, 5, 2, 6, 4}},
};

constexpr ArmorFamily kBodyArmor[] = {
    {AssassinArmor, "刺客甲", 0.1f, -0.1f, Medium, {8, 5, 1, 7, 1}},
    {BrassArmor, "黄铜铠甲", 0.1f, -0.45f, Heavy, {10, 5, 0, 6, 0}},
    {LightCopperArmor, "轻型铜甲", 0.15f, -0.15f, Medium, {10, 5, 1, 5, 2}},
    {BurningArmor, "燃烧甲", 0.2f, -0.1f, Light, {9, 5, 1, 6, 1}},
    {ChainArmor, "链甲", 0.3f, -0.2f, Medium, {13, 6, 1, 5, 4}},
    {CottonArmor, "棉甲", 0.1f, -0.05f, Light, {10, 5, 1, 5, 0}},
    {DurableArmor, "耐用甲", 0.2f, -0.45f, Light, {8, 5, 1, 5, 1}},
    {EliteArmor, "精英盔甲", 0.45f, -0.2f, Heavy, {8, 6, 2, 11, 8}},
    {EmeraldArmor, "翡翠盔甲", 0.25f, -0.25f, Medium, {11, 5, 1, 10, 2}},
    {FlameArmor, "火焰甲", 0.35f, -0.25f, Medium, {11, 5, 0, 12, 7}},
    {FocusArmor, "专注盔甲", 0.25f, -0.35f, Light, {8, 5, 1, 8, 5}},
    {ForestArmor, "丛林盔甲", 0.3f, -0.15f, Medium, {11, 5, 2, 8, 4}},
    {HeavyArmor, "重甲", 0.4f, -0.45f, Heavy, {2, 0, 0, 0, 0}},
    {HeavyLeatherArmor, "重皮甲", 0.15f, -0.5f, Light, {11, 5, 1, 8, 3}},
    {ImprovedLeatherArmor, "改进型轻皮甲", 0.15f, -0.1f, Light, {11, 5, 0, 7, 1}},
    {IronArmor, "铁甲", 0.2f, -0.4f, Heavy, {9, 6, 1, 8, 0}},
    {LeatherArmor, "皮甲", 0.1f, -0.15f, Light, {10, 5, 0, 5, 0}},
    {PolishedArmor, "抛光甲", 0.25f, -0.45f, Light, {9, 6, 2, 7, 5}},
    {RoyalArmor, "皇家盔甲", 0.35f, -0.05f, Heavy, {10, 6, 1, 11, 4}},
    {RoyalHeavyArmor, "重型皇家盔甲", 0.45f, -0.2f, Heavy, {17, 6, 0, 10, 9}},
    {ScalyArmor, "鳞状盔甲", 0.4f, -0.1f, Medium, {13, 5, 2, 8, 0}},
    {SeniorSwiftArmor, "高级迅捷盔甲", 0.4f, 0, Light, {12, 7, 2, 7, 0}},
    {SnowArmor, "雪甲", 0.3f, -0.15f, Medium, {13, 5, 1, 5, 5}},
    {SnowSpeedArmor, "雪原高速甲", 0.3f, -0.05f, Light, {14, 5, 2, 10, 1}},
    {SteelArmor, "钢甲", 0.25f, -0.4f, Heavy, {13, 6, 2, 6, 2}},
    {SwiftArmor, "迅捷甲", 0.35f, -0.1f, Light, {14, 6, 2, 10, 7}},
    {ThickLeatherArmor, "厚皮甲", 0.15f, -0.45f, Light, {9, 5, 1, 8, 0}},
};

// The head slot starts from 1.5, which leaves room for a base armour of up to 1. AddFamilies
// doesn't clamp the difference, so a graded value above 1.5 would print a negative percentage.
constexpr ArmorFamily kHelmets[] = {
    {BerserkerHelmet, "狂战士头盔", 0.3f, -0.2f, Medium, {4, 0, 0, 1, 1}},
    {BigHelmet, "大盔", 0.5f, -0.18f, Heavy, {12, 6, 2, 13, 1}},
    {ButcherHelmet, "屠夫头盔", 0.6f, -0.2f, Heavy, {16, 6, 2, 10, 4}},
    {CrusaderHelmet, "十字军头盔", 1, -0.1f, Heavy, {15, 5, 1, 6, 1}},
    {InfantryHelmet, "步兵头盔", 0.3f, -0.05f, Medium, {11, 5, 0, 5, 5}},
    {NetHelmet, "网盔", 0.4f, -0.01f, Medium, {0, 0, 1, 10, 3}},
    {PaladinHelmet, "帕拉丁头盔", 0.85f, -0.1f, Heavy, {13, 7, 2, 5, 6}},
    {PatternedTurtleHelmet, "花纹龟盔", 0.8f, -0.13f, Heavy, {13, 6, 1, 7, 7}},
    {PirateHelmet, "海盗盔", 0.35f, -0.03f, Medium, {3, 0, 0, 2, 2}},
    {PointedHelmet, "尖嘴盔", 0.75f, -0.13f, Heavy, {8, 6, 0, 6, 0}},
    {RoyalHelmet, "皇家盔", 0.65f, -0.05f, Medium, {11, 5, 0, 13, 0}},
    {RoyalLeatherHelmet, "皇家皮盔", 0.45f, -0.06f, Medium, {12, 7, 1, 12, 8}},
    {RoyalPointedHelmet, "皇家尖嘴盔", 0.9f, -0.12f, Heavy, {14, 8, 2, 6, 0}},
    {SavageHelmet, "野蛮头盔", 0.15f, -0.18f, Medium, {4, 2, 0, 2, 1}},
    {SavageLightHelmet, "野蛮轻盔", 0.1f, -0.11f, Medium, {3, 1, 0, 1, 1}},
    {TinHelmet, "锡头盔", 0.25f, -0.16f, Medium, {10, 0, 1, 6, 3}},
    {TurtleHelmet, "龟盔", 0.55f, -0.15f, Heavy, {14, 7, 1, 13, 1}},
    {BrutalWarriorHelmet, "野蛮战士盔", 0.2f, -0.08f, Medium, {8, 0, 1, 3, 1}},
    {HeavyHornHelmet, "重牛角盔", 0.95f, -0.2f, Heavy, {14, 5, 1, 5, 7}},
};

// ElvenArm is treated apart in AddFamilies: it has the most armour of this table, 0.4, but is
// given no health there.
constexpr ArmorFamily kArmGuards[] = {
    {ElvenArm, "精灵手套", 0.4f, -0.05f, Light, {12, 6, 2, 6, 5}},
    {FlameArm, "火焰手套", 0.22f, -0.1f, Medium, {8, 6, 1, 5, 2}},
    {GauntletArm, "重铁手套", 0.16f, -0.21f, Heavy, {11, 5, 1, 6, 2}},
    {HeavyGoldArm, "重金手套", 0.3f, -0.26f, Heavy, {11, 6, 1, 11, 4}},
    {IronArm, "铁手套", 0.08f, -0.2f, Heavy, {9, 5, 0, 6, 2}},
    {IronBloodArm, "铁血手套", 0.28f, -0.24f, Heavy, {18, 5, 2, 7, 2}},
    {PaladinArm, "帕拉丁手套", 0.26f, -0.1f, Heavy, {10, 5, 2, 7, 3}},
    {RoyalArm, "皇家手套", 0.2f, -0.03f, Light, {8, 5, 1, 8, 3}},
    {RoyalGauntletArm, "皇家铁手套", 0.24f, -0.06f, Light, {8, 5, 1, 7, 10}},
    {StandardArm, "制式手套", 0.1f, -0.1f, Medium, {9, 5, 1, 6, 1}},
    {ThickIronArm, "厚铁手套", 0.18f, -0.3f, Heavy, {8, 5, 0, 6, 3}},
    {CowhideArm, "牛皮手套", 0.12f, -0.15f, Light, {10, 5, 1, 6, 1}},
};

// The damage that a part of the body takes is lowered by its armour from `damage` on.
struct Slot {
    EEquipType equip;
    // Share of damage taken without armour, 1 meaning 100%: for the head, 1.5 less an armour of
    // 0.5 prints as 100%.
    float damage;
    // Format pattern: {0} is the damage percentage, {1} the health, {2} the word for more or less,
    // {3} the speed change without its sign. A pattern may skip a placeholder, as the one for
    // boots skips {0}.
    std::string_view text;
};

// Turns each row into kItemLevels records, so the 11 boot rows become 77 items. Levels run from 0
// here, as GradedItem expects. The slot decides the body part and the text and, for Foot, that
// speed grows with the level in place of armour.
void AddFamilies(std::span<const ArmorFamily> families, const Slot& slot) {
    const bool isBoot = slot.equip == EEquipType::Foot;
    for (const ArmorFamily& family : families) {
        for (int level = 0; level < kItemLevels; ++level) {
            ItemInitial item = GradedItem(family.type, family.name, level);
            if (!isBoot) item.m_fArmor = AddFivePercentPerLevel(family.armor, level);
            if (family.type != ElvenArm) item.m_fHealth = ScaleByFifth(10, level);
            // The field carries the change of the wearer's speed here. Only boots scale it; for
            // the rest the table's figure holds at all levels, so a better grade never slows the
            // wearer more.
            item.m_fBoltFlySpeed = isBoot ? AddFivePercentPerLevel(family.speed, level) : family.speed;
            item.m_iRootItemType = ClassBit(ERootItemType::Equip);
            AddTrunkItemType(item, family.weight);
            item.m_eEquipType = slot.equip;
            item.m_fFrequency = 1;
            item.m_byPreCreateCount = 1;
            // The price comes from the graded armour, health and speed, so it has to follow them;
            // the level then counts once more in ScalePriceByLevel.
            item.m_iPrice = ScalePriceByLevel(PriceBase(item.m_fArmor, item.m_fHealth, item.m_fBoltFlySpeed), level);
            SetAbilities(item, family.abilities);
            // Looked up by the graded type that GradedItem stored, not by family.type, which would
            // give all levels the same recipe.
            item.m_pFormulaItemTypeList = UpgradedRecipe(item.m_eItemType);
            // Armour of 0.3 on the chest gives (1 - 0.3) * 100, shown as 70%. The word carries the
            // direction of the speed change, so the number goes in as an absolute value.
            // RequirementText reads the abilities and the trunk type, which must be set by now.
            item.m_sDescription = Format(slot.text, (slot.damage - item.m_fArmor) * 100, item.m_fHealth,
                                         item.m_fBoltFlySpeed > 0 ? "增加" : "减少", std::fabs(item.m_fBoltFlySpeed)) +
                                  RequirementText(item);
            AddItem(std::move(item));
        }
    }
}

}  // namespace

// Pairs each table with its slot. The starting damage is 0.7 for arms, 1 for the chest and 1.5 for
// the head; boots pass 0, as their text prints no damage figure.
void AddArmor() {
    AddFamilies(kBoots, {EEquipType::Foot, 0, "生命值增加{1}\n移动速度增加{2}{3}"});
    AddFamilies(kBodyArmor, {EEquipType::Chest, 1, "胸部伤害减少到{0}%\n生命值增加{1}\n移动速度{2}{3}"});
    AddFamilies(kHelmets, {EEquipType::Head, 1.5f, "头部伤害减少到{0}%\n生命值增加{1}\n移动速度{2}{3}"});
    AddFamilies(kArmGuards, {EEquipType::Arm, 0.7f, "四肢伤害减少到{0}%\n生命值增加{1}\n移动速度增加{2}{3}"});
}

}  // namespace brakken
