// Weapons that strike by hand, and the wooden stick, which is one of them. Few have moves of their own.
#include "game/tables/catalogs/ItemCatalog.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

using enum EItemType;

// Speeds of the swings by direction, from SkillD0 on; the last one is missing where it is 0.
struct Swings {
    // The position is the MagicType value of the swing. AttachSwings stops at the first 0, so a 0
    // may stand only at the end.
    std::array<float, 8> speeds;
    // Bit i belongs to speeds[i]; the default 0 means that all of them are shared.
    int own = 0;  // bits of the directions that do not share their parameters with other weapons
};

// Nine tenths of kSwung in the first seven swings, rounded: 0.47 * 0.9 = 0.423, written 0.42. The
// eighth is 0.9 in both.
constexpr Swings kHeavy{{0.42f, 0.42f, 0.63f, 0.63f, 0.72f, 0.72f, 0.27f, 0.9f}};
constexpr Swings kSwung{{0.47f, 0.47f, 0.7f, 0.7f, 0.8f, 0.8f, 0.3f, 0.9f}};
// The speeds of kSwung without the eighth swing. The array fills that place with 0, and the loop
// in AttachSwings ends there.
constexpr Swings kPlain{{0.47f, 0.47f, 0.7f, 0.7f, 0.8f, 0.8f, 0.3f}};
constexpr Swings kQuick{{0.7f, 0.7f, 1.05f, 1.05f, 1.2f, 1.2f, 0.45f, 1.5f}};
// The mask reads from the right: bits 4 and 5 are set, the two swings at 0.85. The other five use
// shared parameters.
constexpr Swings kScimitar{{0.47f, 0.47f, 0.7f, 0.7f, 0.85f, 0.85f, 0.3f}, 0b0110000};
// Same speeds as kScimitar, but bit 6 is set as well, so the swing at 0.3 is its own too.
constexpr Swings kSaber{{0.47f, 0.47f, 0.7f, 0.7f, 0.85f, 0.85f, 0.3f}, 0b1110000};

// Classes, as bits.
constexpr int kSpear = ClassBit(ETrunkItemType::Spear);
constexpr int kAxe = ClassBit(ETrunkItemType::Axe);
constexpr int kPole = ClassBit(ETrunkItemType::Pole);
constexpr int kHammer = ClassBit(ETrunkItemType::Hammer);
constexpr int kDagger = ClassBit(ETrunkItemType::Dagger);
constexpr int kSword = ClassBit(ETrunkItemType::Sword);
constexpr int kTwoHanded = ClassBit(ETrunkItemType::TwoHanded);

// Directions in which the player may swing.
constexpr int kUp = static_cast<int>(SwingDirection::Up);
constexpr int kSide = static_cast<int>(SwingDirection::Horizontal);
constexpr int kThrust = static_cast<int>(SwingDirection::Thrust);
constexpr int kAll = kUp | kSide | kThrust;

// One row describes a family across all grades. AddFamily scales the attack and derives the price
// from it; knockdown, stiff, range and frequency are handed on as they stand.
struct MeleeFamily {
    EItemType type;
    std::string_view name;
    float attack;
    // Refers to one of the constants above, which live as long as the program. Many families point
    // to the same one, so changing a constant changes them all.
    const Swings& swings;
    float knockdown;
    float stiff;
    // Goes into m_fSqrRange as it stands, with no squaring on the way.
    float range;
    float frequency;
    // Zero is allowed and means no class at all, as for FarmFork and QuarryPick.
    int classes;
    // Limits what the player may swing, but not what is attached: AddFamily attaches all speeds of
    // the family whatever stands here.
    int directions;
    Abilities abilities;
};

// clang-format off
constexpr MeleeFamily kMelee[] = {
    {RogueMace, "盗贼锤", 30, kHeavy, 0.1f, 1, 0.7553208f, 0.15f, kHammer, kSide, {0, 0, 0, 0, 2}},
    {BallMace, "球锤", 35, kHeavy, 0.12f, 1, 0.6444652f, 0.15f, kHammer, kSide, {8, 5, 1, 5, 2}},
    {SavageMace, "野蛮锤", 32.5f, kSwung, 0.1f, 1, 0.6231799f, 0.15f, kHammer, kSide, {10, 0, 0, 5, 0}},
    {DropMace, "水滴锤", 50, kHeavy, 0.1f, 1, 1.019398f, 0.15f, kHammer | kTwoHanded, kSide, {10, 6, 1, 7, 3}},
    {PricklyMace, "钉刺锤", 35, kPlain, 0.1f, 1, 0.597779f, 0.15f, kHammer, kSide | kThrust, {0, 0, 0, 0, 0}},
    {SmallSteelHammer, "小铁锤", 20, kHeavy, 0, 0, 0.3917351f, 0.15f, kHammer, kUp, {5, 0, 1, 3, 0}},
    {Sledgehammer, "大锤", 30, kHeavy, 0.1f, 1, 0.9441304f, 0.15f, kHammer, kUp, {0, 0, 0, 0, 0}},
    {MilitaryHammer, "军用锤", 40, kHeavy, 0.1f, 1, 0.7358327f, 0.15f, kHammer, kUp, {8, 23, 4, 8, 0}},
    {HeavyHammer, "重锤", 50, kHeavy, 0.05f, 1, 0.7887586f, 0.15f, kHammer, kUp, {10, 5, 0, 6, 0}},
    {BlacksmithHammer, "铁匠锤", 45, kHeavy, 0.1f, 1, 0.6175162f, 0.15f, kHammer, kUp, {8, 5, 0, 7, 3}},
    {DoomHammer, "毁灭之锤", 55, kHeavy, 0.2f, 1, 1.096475f, 1, kHammer | kTwoHanded, kSide, {12, 5, 1, 8, 7}},
    {LongMace, "长锤", 45, kHeavy, 0.1f, 1, 1.293059f, 1, kHammer | kTwoHanded, kAll, {9, 5, 1, 8, 2}},
    {TemperedTwoHandedSword, "回火双手剑", 35, kPlain, 0.05f, 0.5f, 1.289723f, 0.15f, kSword | kTwoHanded, kAll,
        {8, 5, 1, 7, 0}},
    {TemperedSword, "回火剑", 30, kPlain, 0.05f, 0.5f, 1.057672f, 0.15f, kSword, kAll, {10, 0, 1, 7, 2}},
    {SnowySword, "雪原剑", 30, kPlain, 0.05f, 0.5f, 0.781881f, 0.15f, kSword, kAll, {0, 0, 0, 0, 1}},
    {SmallArmySword, "小军剑", 20, kQuick, 0.05f, 0.5f, 0.4940614f, 0.15f, kDagger, kSide, {0, 0, 0, 0, 0}},
    {SavageTwoHandedSword, "野蛮双手剑", 37.5f, kPlain, 0.05f, 0.5f, 1.353624f, 0.15f, kSword | kTwoHanded, kAll,
        {8, 5, 1, 7, 1}},
    {PirateSword, "海盗剑", 27.5f, kPlain, 0.05f, 0.5f, 0.6160809f, 0.15f, kSword, kAll, {0, 1, 1, 0, 0}},
    {MilitarySword, "军用剑", 32.5f, kPlain, 0.05f, 0.5f, 1.057312f, 0.15f, kSword, kAll, {10, 5, 1, 7, 2}},
    {KnightTwoHandedSword, "骑士双手剑", 40, kPlain, 0.05f, 0.5f, 1.465364f, 0.15f, kSword | kTwoHanded, kAll,
        {9, 23, 3, 6, 1}},
    {IronShortSword, "吸血剑", 25, kPlain, 0.05f, 0.5f, 0.6829055f, 0.15f, kSword, kAll, {1, 0, 0, 0, 0}},
    {GuardBroadsword, "卫士阔剑", 40, kPlain, 0.05f, 0.5f, 1.001476f, 0.15f, kSword, kAll, {12, 2, 1, 6, 3}},
    {ClaymoreLongSword, "克莱莫大剑", 55, kPlain, 0.05f, 0.5f, 1.680126f, 0.15f, kSword | kTwoHanded, kUp | kSide,
        {9, 5, 1, 6, 10}},
    {Broadsword, "阔剑", 30, kPlain, 0.05f, 0.5f, 1.001476f, 0.15f, kSword, kAll, {10, 5, 1, 7, 1}},
    {BlackIronSword, "黑铁剑", 35, kPlain, 0.05f, 0.5f, 1.07956f, 0.15f, kSword, kAll, {0, 0, 0, 0, 0}},
    {BarbarianMachete, "野蛮人弯刀", 30, kPlain, 0.05f, 0.5f, 0.7908371f, 0.15f, kSword, kUp | kSide, {0, 0, 0, 0, 0}},
    {SavageAxe, "野蛮人斧", 39.6f, kPlain, 0.05f, 1, 0.4952022f, 0.15f, kAxe, kUp | kSide, {9, 5, 1, 7, 0}},
    {VikingAxe, "维京斧", 37.8f, kPlain, 0.05f, 1, 0.6061056f, 0.15f, kAxe, kUp | kSide, {8, 5, 0, 7, 2}},
    {WoodAxe, "木斧", 27, kPlain, 0.05f, 1, 0.5195988f, 0.15f, kAxe, kUp | kSide, {0, 0, 0, 0, 0}},
    {Scimitar, "弯刀", 30, kScimitar, 0.05f, 0.5f, 1.081342f, 0.15f, kSword, kUp | kSide, {0, 5, 0, 6, 0}},
    {SergeantAxe, "军士斧", 42.75f, kPlain, 0.05f, 1, 0.7517094f, 0.15f, kAxe, kAll, {8, 5, 1, 7, 3}},
    {ProtectiveDagger, "护身匕首", 15, kQuick, 0, 0.5f, 0.4686077f, 0.15f, kDagger, kAll, {0, 0, 0, 3, 1}},
    {Saber, "马刀", 40, kSaber, 0.05f, 0.5f, 0.8745032f, 0.15f, kSword, kUp | kSide, {8, 21, 5, 7, 1}},
    {SavageKnife, "野蛮刀", 27.5f, kPlain, 0.05f, 0.5f, 0.7207457f, 0.15f, kSword, kAll, {0, 0, 0, 0, 1}},
    {KnightAxe, "骑士斧", 36, kPlain, 0.05f, 1, 1.122822f, 0.15f, kAxe | kTwoHanded, kUp | kSide, {8, 5, 0, 7, 2}},
    {CrudeAx, "粗制斧", 27, kPlain, 0.05f, 1, 0.6438225f, 0.15f, kAxe, kUp | kSide, {9, 0, 0, 1, 1}},
    {FarmFork, "干草叉", 15, kPlain, 0.1f, 0.5f, 1.526819f, 0.15f, 0, kUp | kThrust, {0, 0, 0, 0, 0}},
    {ForestAxe, "森林斧", 42.75f, kPlain, 0.05f, 1, 0.5326136f, 0.15f, kAxe, kUp | kSide, {8, 5, 0, 7, 3}},
    {BerserkerAxe, "野蛮斧", 45, kPlain, 0.05f, 1, 0.7422953f, 0.15f, kAxe, kSide, {10, 5, 1, 7, 4}},
    {BigAxe, "大斧", 49.5f, kPlain, 0.05f, 1, 0.7137302f, 0.15f, kAxe | kTwoHanded, kSide, {12, 3, 1, 5, 3}},
    {BigStick, "大木棍", 20, kPlain, 0.2f, 1, 0.7873416f, 0.15f, kPole, kUp | kSide, {0, 0, 0, 0, 0}},
    {BanditKnife, "铁刀", 30, kPlain, 0.05f, 0.5f, 0.5490396f, 0.15f, kDagger, kSide, {2, 0, 0, 0, 0}},
    {FishingSpear, "鱼矛", 25, kPlain, 0, 1, 2.5120368f, 1, kSpear, kAll, {9, 0, 0, 6, 0}},
    {HatchetSpear, "斧矛", 36, kPlain, 0.15f, 1, 4.35993f, 1, kAxe | kPole, kUp | kThrust, {8, 5, 1, 7, 3}},
    {Bardiche, "巴尔迪切长斧", 31.5f, kPlain, 0.15f, 1, 1.782642f, 1, kAxe | kPole, kUp | kSide, {10, 5, 0, 6, 1}},
    {DoubleEdgedAx, "双刃斧", 49.5f, kPlain, 0.1f, 1, 1.747371f, 1, kAxe | kPole | kTwoHanded, kUp | kSide,
        {10, 6, 1, 9, 5}},
    {HookSpear, "勾矛", 30, kPlain, 0.15f, 1, 3.0986683f, 1, kPole | kSpear, kAll, {9, 0, 1, 0, 0}},
    {JoustingLance, "骑枪", 25, kPlain, 0, 1, 3.8311274f, 1, kPole | kSpear, kThrust, {9, 0, 1, 6, 0}},
    {KnightSpear, "骑士矛", 35, kPlain, 0, 1, 2.484906f, 1, kSpear, kThrust, {9, 5, 0, 7, 1}},
    {LongHalberd, "长戟", 35, kPlain, 0.1f, 1, 2.559491f, 1, kPole, kUp | kThrust, {8, 5, 1, 5, 2}},
    {HuntingSpear, "捕猎矛", 25, kPlain, 0, 1, 2.374845f, 1, kSpear, kThrust, {5, 0, 0, 0, 0}},
    {InfantrySpear, "步兵矛", 30, kPlain, 0.12f, 1, 5.574636f, 1, kPole, kUp | kThrust, {9, 0, 0, 5, 0}},
    {LucerneHalberd, "卢塞恩之戟", 30, kPlain, 0.15f, 1, 6.560307f, 1, kPole, kUp | kThrust, {10, 1, 0, 6, 0}},
    {NimbleSpear, "敏捷之矛", 30, kPlain, 0, 1, 2.949774f, 1, kSpear, kThrust, {9, 0, 1, 0, 0}},
    {PikeScythe, "长矛镰刀", 37.5f, kPlain, 0.2f, 1, 2.145179f, 1, kPole, kUp | kSide, {8, 5, 1, 5, 0}},
    {SavageSpear, "野蛮矛", 27.5f, kPlain, 0, 1, 2.660246f, 1, kSpear, kThrust, {0, 0, 0, 0, 0}},
    {SergeantShortSpear, "军士短矛", 35, kPlain, 0.1f, 1, 2.009371f, 1, kSpear, kAll, {9, 5, 1, 5, 2}},
    {ShortHalberd, "短戟", 35, kPlain, 0.12f, 1, 1.990701f, 1, kPole, kAll, {10, 5, 1, 7, 0}},
    {YanyueKnife, "偃月刀", 50, kPlain, 0.1f, 1, 2.251355f, 1, kTwoHanded, kUp | kSide, {8, 6, 1, 7, 6}},
    {QuarryPick, "采石镐", 20, kPlain, 0.05f, 1, 0.6287889f, 0.15f, 0, kUp, {0, 0, 0, 0, 0}},
};
// clang-format on

// Weapons whose blows do more than wound.
struct Note {
    // Matched against the family's type, not the graded one, so one row covers all grades of the
    // weapon.
    EItemType type;
    std::string_view text;
};
// These are words for the description only; the effects themselves are not set by this table.
constexpr Note kNotes[] = {
    {SmallSteelHammer, "有一定概率晕眩对手"},
    {IronShortSword, "造成伤害后，可以吸收对手生命值"},
    {Broadsword, "一次挥舞可以最多对3个对手造成伤害。"},
    {ProtectiveDagger, "攻击敌人后，有击退效果"},
};

// Stands outside kMelee, so AddMeleeWeapons does not add it and AddWoodenStick has to be called
// for it.
constexpr MeleeFamily kWoodenStick{WoodenStick, "木棍", 15, kPlain, 0.05f, 1, 2.356683f, 0.15f, kPole, kAll, {}};

// Gives the item one parameter set per swing, either its own or one shared through ItemCatalog.
// Shared sets must not be altered for the sake of one weapon, since others use the same.
void AttachSwings(ItemInitial& item, const Swings& swings) {
    // Ends at the first 0 or after eight entries: kHeavy attaches eight swings, kPlain seven.
    for (size_t i = 0; i < swings.speeds.size() && swings.speeds[i] != 0; ++i) {
        const auto direction = static_cast<MagicType>(i);
        // The shift binds tighter than the mask, so this picks bit i. For kScimitar and i = 4,
        // 0b0110000 >> 4 is 0b011, whose last bit is 1; for i = 6 the result is 0.
        if (swings.own >> i & 1) {
            AddParam(item, direction).m_fAnimationSpeed = swings.speeds[i];
        } else {
            // The speed is the sole key, so swings of equal speed ask for the same set, such as
            // the first two of kPlain at 0.47.
            AttachTo(item, direction, ItemCatalog::Instance().SharedParam(swings.speeds[i]));
        }
    }
}

// Builds the grades from one row. The order matters in two places: the price needs the scaled
// attack, and WeaponText is handed the item once its values are set.
void AddFamily(const MeleeFamily& family) {
    for (int level = 0; level < kItemLevels; ++level) {
        ItemInitial item = GradedItem(family.type, family.name, level);
        item.m_fAttack = ScaleByQuarter(family.attack, level);
        // Starts from the attack already scaled for the level, so the level enters the price
        // twice. The cast drops the fraction: an attack of 42.75 gives 427.5 and goes in as 427.
        item.m_iPrice = ScalePriceByLevel(static_cast<int>(item.m_fAttack * 10), level);
        AttachSwings(item, family.swings);
        item.m_fKnockdown = family.knockdown;
        item.m_fStiff = family.stiff;
        item.m_iRootItemType = ClassBit(ERootItemType::Melee);
        item.m_iTrunkItemType = family.classes;
        item.m_fSqrRange = family.range;
        item.m_fHealth = 1;
        item.m_iMagAmmo = 1;
        item.m_iEndure = 99;
        item.m_fFrequency = family.frequency;
        item.m_fBoltFlySpeed = 1;
        item.m_fReloadTime = 1;
        item.m_fFieldOfView = 35;
        item.m_byPreCreateCount = 1;
        item.m_iAllowedAttackDirection = family.directions;
        SetAbilities(item, family.abilities);
        item.m_pFormulaItemTypeList = MergedRecipe(item.m_eItemType);
        // Assigns the whole text, so the notes below can only be appended after it.
        item.m_sDescription = WeaponText(item);
        for (const Note& note : kNotes) {
            // The search does not stop at a match, so several notes for one weapon would all
            // appear, in table order, a line each.
            if (note.type == family.type) item.m_sDescription.append("\n").append(note.text);
        }
        AddItem(std::move(item));
    }
}

}  // namespace

void AddMeleeWeapons() {
    for (const MeleeFamily& family : kMelee) AddFamily(family);
}

void AddWoodenStick() {
    AddFamily(kWoodenStick);
}

}  // namespace brakken
