// Bows, crossbows, their arrows, and weapons that are thrown.
#include "engine/text/Format.h"
#include "game/tables/catalogs/ItemCatalog.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

using enum EItemType;

// The attack is a base value that AddFamilies scales for each level. Arrow speed, arrow count,
// draw speed, reload time and abilities are used unchanged at every level.
struct RangedFamily {
    EItemType type;
    std::string_view name;
    float attack;
    float arrowSpeed;
    // Becomes the total ammunition. For crossbows it is separate from the magazine, which
    // AddFamilies sets to 1.
    int arrows;
    float drawSpeed;  // of the animation
    float reload;
    Abilities abilities;
};

// Every bow has a reload time of 1, the same value that ArrowWeapon sets, so only crossbows really
// change it.
constexpr RangedFamily kBows[] = {
    {BowOfDestruction, "毁灭之弓", 35, 120, 60, 0.7f, 1, {10, 5, 1, 7, 6}},
    {HeavyBow, "重弓", 21, 90, 60, 0.7f, 1, {10, 5, 1, 7, 2}},
    {HeavyRecurveBow, "重反曲弓", 24.5f, 150, 60, 0.7f, 1, {10, 5, 1, 5, 0}},
    {InfantryBow, "步兵弓", 17.5f, 150, 60, 0.7f, 1, {5, 0, 0, 4, 1}},
    {LightBow, "轻弓", 15.75f, 100, 60, 0.7f, 1, {9, 0, 1, 6, 1}},
    {Longbow, "长弓", 26.25f, 220, 60, 0.7f, 1, {10, 5, 1, 5, 0}},
    {PiercingBow, "穿刺弓", 20, 220, 90, 0.5f, 1, {4, 3, 0, 5, 0}},
    {RecurveBow, "反曲弓", 21, 190, 90, 0.5f, 1, {10, 22, 3, 6, 0}},
    {ShortBow, "短弓", 17.5f, 180, 90, 0.6f, 1, {9, 0, 0, 1, 1}},
};

// These share the row type with the bows, but AddBowsAndCrossbows passes another kind and price
// factor for them.
constexpr RangedFamily kCrossbows[] = {
    {BigCrossbow, "大弩", 43.75f, 240, 60, 0.7f, 2, {8, 5, 0, 7, 2}},
    {HeavyCrossbow, "重弩", 63.875f, 240, 60, 0.7f, 3, {9, 5, 1, 6, 3}},
    {LightCrossbow, "轻弩", 30.625f, 270, 60, 0.7f, 1, {3, 0, 1, 6, 1}},
    {SmallCrossbow, "小弩", 30, 270, 60, 0.7f, 1, {9, 0, 1, 6, 1}},
};

// What all weapons that shoot arrows have in common.
ItemInitial ArrowWeapon(EItemType base, std::string_view name, int level, ETrunkItemType kind) {
    // Everything below builds on the graded item. Attack, price, arrow speed and text are left to
    // the caller, which also has to add the item to the catalog.
    ItemInitial item = GradedItem(base, name, level);
    item.m_fStiff = 1;
    item.m_iRootItemType = ClassBit(ERootItemType::Primary);
    item.m_iTrunkItemType = TrunkItemTypeMask({kind, ETrunkItemType::TwoHanded});
    item.m_fHealth = 1;
    item.m_fFrequency = 1;
    // Only a starting value: AddFamilies replaces it with the family's reload time, while the
    // plain bow keeps it.
    item.m_fReloadTime = 1;
    item.m_fFieldOfView = 35;
    // Bows and crossbows of all levels use the same arrow item.
    item.m_eConsumeItemType = AmmoArrow;
    // The recipe is looked up by the graded item type, so GradedItem has to come first.
    item.m_pFormulaItemTypeList = MergedRecipe(item.m_eItemType);
    item.m_byPreCreateCount = 1;
    return item;
}

// Reads the finished attack, so call it after the attack is scaled. The frequency shown is the 1
// that ArrowWeapon sets; reload times do not enter the text.
std::string ArrowWeaponText(const ItemInitial& item) {
    return Format("伤害{0}\n射速{1}", item.m_fAttack, item.m_fFrequency);
}

void AddFamilies(std::span<const RangedFamily> families, ETrunkItemType kind, float priceFactor) {
    for (const RangedFamily& family : families) {
        for (int level = 0; level < kItemLevels; ++level) {
            ItemInitial item = ArrowWeapon(family.type, family.name, level, kind);
            item.m_fAttack = ScaleByQuarter(family.attack, level);
            // The price follows the attack after scaling and is then scaled by level once more, so
            // the level counts twice. The cast cuts off the fraction: an attack of 30.625 with a
            // factor of 10 gives 306.25, and 306 goes on to ScalePriceByLevel.
            item.m_iPrice = ScalePriceByLevel(static_cast<int>(item.m_fAttack * priceFactor), level);
            // ShortBow is the only family with a draw speed of 0.6 and gets a parameter of its
            // own. The others ask the catalog for one by speed, so all families at 0.7 make the
            // same request as the plain bow.
            if (family.type == ShortBow) {
                AddParam(item, MagicType::SkillD3).m_fAnimationSpeed = family.drawSpeed;
            } else {
                AttachTo(item, MagicType::SkillD3, ItemCatalog::Instance().SharedParam(family.drawSpeed));
            }
            item.m_fBoltFlySpeed = family.arrowSpeed;
            item.m_fReloadTime = family.reload;
            item.m_iTotalAmmo = family.arrows;
            // A crossbow holds one bolt at a time and fires one, with the family's arrows as its
            // total. Bows keep what GradedItem gave them for these two fields.
            if (kind == ETrunkItemType::Crossbow) {
                item.m_iMagAmmo = 1;
                item.m_iBulletCount = 1;
            }
            SetAbilities(item, family.abilities);
            // RequirementText takes the item after SetAbilities has filled in the abilities, so
            // these two steps must keep their order.
            item.m_sDescription = ArrowWeaponText(item) + RequirementText(item);
            AddItem(std::move(item));
        }
    }
}

// The classes are a finished mask of trunk types, not a single type. A mask of 0, as the javelin
// passes, puts the weapon in no trunk class.
void AddThrown(EItemType base, std::string_view name, float attack, float speed, int classes) {
    for (int level = 0; level < kItemLevels; ++level) {
        ItemInitial item = GradedItem(base, name, level);
        item.m_fAttack = ScaleByQuarter(attack, level);
        // Here the price is just the scaled attack without its fraction, with no factor and no
        // second scaling by level.
        item.m_iPrice = static_cast<int>(item.m_fAttack);
        item.m_fStiff = 1;
        item.m_fBoltFlySpeed = speed;
        // Both bits are set, so the weapon counts as thrown and as something to set down.
        item.m_iRootItemType = RootItemTypeMask({ERootItemType::Throw, ERootItemType::Deploy});
        item.m_iTrunkItemType = classes;
        item.m_fHealth = 1;
        item.m_iMagAmmo = 1;
        item.m_fFrequency = 1;
        item.m_fReloadTime = 1;
        item.m_fFieldOfView = 35;
        item.m_iStackLimit = 10;
        item.m_ustPickUpCount = 3;
        item.m_sDescription = Format("伤害{0}", item.m_fAttack);
        item.m_byPreCreateCount = 1;
        AddItem(std::move(item));
    }
}

}  // namespace

// The arrow is a single item made at level 1, outside the loop, while the plain bow gets one item
// for each level.
void AddArrowsAndPlainBows() {
    ItemInitial arrow = GradedItem(AmmoArrow, "箭", 1);
    arrow.m_iRootItemType = ClassBit(ERootItemType::Ammo);
    arrow.m_fHealth = 1;
    arrow.m_fAttack = 1;
    arrow.m_fFrequency = 1;
    arrow.m_fReloadTime = 1;
    arrow.m_fFieldOfView = 35;
    arrow.m_iPrice = 30;
    arrow.m_iStackLimit = 10;
    arrow.m_ustPickUpCount = 10;
    arrow.m_fMakeTime = 0.1f;
    // One bronze and one iron bullion are used each time, and making takes only 0.1 seconds.
    arrow.m_pFormulaItemTypeList = {{BronzeBullion, 1}, {IronBullion, 1}};
    arrow.m_sDescription = "弓使用";
    arrow.m_byPreCreateCount = 1;
    AddItem(std::move(arrow));

    for (int level = 0; level < kItemLevels; ++level) {
        ItemInitial bow = ArrowWeapon(Bow, "弓", level, ETrunkItemType::Bow);
        bow.m_fAttack = ScaleByQuarter(50, level);
        // Unlike the bow families, the plain bow's price comes from a base of 10 and the level,
        // not from its attack.
        bow.m_iPrice = MultiplyByLevel(10, level);
        AttachTo(bow, MagicType::SkillD3, ItemCatalog::Instance().SharedParam(0.7f));
        bow.m_iMagAmmo = 30;
        bow.m_iTotalAmmo = 30;
        bow.m_iEndure = 170;
        bow.m_fBoltFlySpeed = 50;
        // The plain bow is given no abilities here, so its text ends without the requirements that
        // AddFamilies appends.
        bow.m_sDescription = ArrowWeaponText(bow);
        AddItem(std::move(bow));
    }
}

// The last argument is the price for each point of attack, before the scaling by level: an attack
// of 30 is worth 450 as a bow and 300 as a crossbow.
void AddBowsAndCrossbows() {
    AddFamilies(kBows, ETrunkItemType::Bow, 15);
    AddFamilies(kCrossbows, ETrunkItemType::Crossbow, 10);
}

void AddThrownWeapons() {
    AddThrown(ThrowingAxe, "投斧", 30, 20, ClassBit(ETrunkItemType::Axe));
    AddThrown(Javelin, "标枪", 35, 25, 0);
}

// The guns that vehicles carry. They are never held, so they keep their listed strength and range.
void AddVehicleGuns() {
    struct Gun {
        EItemType type;
        float attack;
        int magazine;
        float frequency;
        float boltSpeed;
    };
    // Both guns are single items without levels, so the listed values go into the item unchanged.
    for (const Gun& gun : {Gun{TankCannon, 150, 100, 3, 60}, Gun{HelicopterGun, 20, 999, 0.1f, 100}}) {
        ItemInitial item = SingleItem(gun.type, "");
        item.m_iRootItemType = ClassBit(ERootItemType::Primary);
        // Adds a bit to the trunk mask that the item already has, where the bows above replace the
        // mask as a whole.
        AddTrunkItemType(item, ETrunkItemType::Mounted);
        item.m_eConsumeItemType = End;  // needs no ammunition item
        item.m_iBulletCount = 1;
        item.m_fAttack = gun.attack;
        item.m_iMagAmmo = gun.magazine;
        item.m_fFrequency = gun.frequency;
        item.m_fBoltFlySpeed = gun.boltSpeed;
        item.m_fFieldOfView = 35;
        AddItem(std::move(item));
    }
}

// Heavy guns that are carried in a pack and set up on the ground.
void AddMountedGuns() {
    struct Gun {
        EItemType type;
        std::string_view name;
        float attack;
        int magazine;
        float frequency;
        float boltSpeed;
        int price;
    };
    // Made like the vehicle guns, but with a name, a price and a text, because players carry these
    // and see them as goods.
    for (const Gun& gun :
         {Gun{kMachineGun, "连发铳", 14, 200, 0.12f, 100, 3000}, Gun{kMortar, "臼炮", 120, 20, 3, 24, 2500}}) {
        ItemInitial item = SingleItem(gun.type, std::string(gun.name));
        item.m_iRootItemType = ClassBit(ERootItemType::Deploy);
        AddTrunkItemType(item, ETrunkItemType::Mounted);
        // As with the vehicle guns, End stands for no ammunition item.
        item.m_eConsumeItemType = End;
        item.m_iBulletCount = 1;
        item.m_fAttack = gun.attack;
        item.m_iMagAmmo = gun.magazine;
        item.m_fFrequency = gun.frequency;
        item.m_fBoltFlySpeed = gun.boltSpeed;
        // Only the machine gun scatters its shots; the mortar gets 0.
        item.m_fBulletScatter = gun.type == kMachineGun ? 1.2f : 0;
        item.m_fFieldOfView = 35;
        item.m_iPrice = gun.price;
        item.m_iStackLimit = 1;
        item.m_ustPickUpCount = 1;
        item.m_sDescription = Format("伤害{0}，放置在地面上使用", gun.attack);
        AddItem(std::move(item));
    }
}

}  // namespace brakken
