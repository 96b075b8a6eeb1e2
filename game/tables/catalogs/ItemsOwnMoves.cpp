// Weapons with moves of their own: the limbs that creatures and villagers fight with, and the dragon-slaying sword.
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Recipes.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

using enum EItemType;
using M = MagicType;
using B = BodyPart;

// Each row becomes one item in AddLimbs, with the numbers copied over as they stand and no scaling
// by level. The range goes straight into m_fSqrRange, so nothing is squared on the way.
struct Limb {
    EItemType type;
    std::string_view name;
    float attack;
    int price;
    float stamina;
    float frequency;
    float range;
    int endure;
    float health;
    float knockdown;
    float stiff;
};

constexpr Limb kHands[] = {
    {GolemRockRuneHand, "", 200, 30, 2, 0.1f, 6, 99, 0, 0.9f, 100},
    {VillagerHand, "农夫铁拳", 10, 5, 1, 1, 1, 0, 0, 0, 1},
};
constexpr Limb kPaws[] = {
    {ChupacabraPaw, "", 100, 30, 2, 0.1f, 0.7f, 99, 1, 0.2f, 1},
    {GermanShepherdPaw, "狗爪", 15, 30, 1, 0.1f, 0.7f, 99, 1, 0, 1},
    {CrocodilePaw, "", 80, 30, 1, 0.1f, 2, 99, 1, 0, 1},
};

// A push whose force is zero stands for an unused slot, and AddMoves leaves it out whatever its
// delay or type says.
struct Push {
    float delay = 0;
    Vec3 force{0};
    ForceType type = ForceType::None;
};
// This is a marker from StaticInfo used in place of a real force. It has to differ from the zero
// vector, or AddMoves would take the push for an unused slot and drop it.
constexpr Vec3 kStop = StaticInfo::InvalidPos;
// This push is marked as Velocity, while kStride and kStepBack keep ForceType::None, so its 250 is
// not to be weighed against their 15000.
constexpr Push kLeap{0.3f, {0, 0, 250}, ForceType::Velocity};
constexpr Push kStride{0.3f, {0, 0, 15000}};
// Mirrors kStride with the same strength backwards. In the pairs below it comes 0.6 seconds after
// the stride, at 0.9 against 0.3.
constexpr Push kStepBack{0.9f, {0, 0, -15000}};

// Weapon and step are required; the rest have defaults, so a row stops at its last unusual value.
// The columns go by position, which is why a row that changes only the attack rate still has to
// write an empty {} for the pushes.
struct Move {
    EItemType weapon;
    MagicType step;
    BodyPart part = B::None;
    float lock = 0;  // seconds without control
    // Two slots are enough for the rows below and keep the table constexpr. Slots that a row does
    // not fill hold a zero force.
    std::array<Push, 2> pushes{};
    float attackRate = 1;
    float knockdownRate = 1;
};

// Rows are found by weapon, so the grouping is for the reader, but within one weapon their order
// is the order in which AddMoves creates the parameters. No weapon lists the same step twice.
constexpr Move kMoves[] = {
    {GolemRockRuneHand, M::SkillD0, B::LeftHand, 2.7f, {{{0.3f, {0, 0, 90000}}}}},
    {GolemRockRuneHand, M::SkillD1, B::RightHandLeftHand, 2.3f, {}, 1.3f},
    {GolemRockRuneHand, M::SkillD2, B::RightHandLeftHand, 2.7f, {{{0.3f, {0, 0, 900000}}, {0.3f, kStop}}}},
    {GolemRockRuneHand, M::SkillD3, B::RightFoot, 3.2f},
    {GolemRockRuneHand, M::SkillD4, B::LeftFoot, 3.6f},
    {GolemRockRuneHand, M::SkillD5, B::RightHandLeftHand, 4.4f},

    {VillagerHand, M::SkillD0},
    {VillagerHand, M::SkillD1},
    {VillagerHand, M::SkillE0},
    {VillagerHand, M::SkillE1},
    {VillagerHand, M::SkillF0},
    {VillagerHand, M::SkillF1},
    {VillagerHand, M::SkillG0},
    {VillagerHand, M::SkillG1},

    {ChupacabraPaw, M::SkillD0, B::Head, 0.5f, {{kLeap}}},
    {ChupacabraPaw, M::SkillD1, B::RightHandLeftHandHead, 0.5f, {{kLeap}}},
    {ChupacabraPaw, M::SkillD2, B::RightHandLeftHandHead, 0.7f, {{{0.3f, {0, 20000, 20000}}, {0, {0, -20000, 0}}}}},
    {ChupacabraPaw, M::SkillD3, B::Head, 2},
    {ChupacabraPaw, M::SkillD4, B::LeftHand, 0.5f, {{kLeap}}},
    {ChupacabraPaw, M::SkillD5, B::RightHandLeftHandHead, 2},
    {ChupacabraPaw, M::SkillD6, B::RightHand, 0.5f, {{kLeap}}},

    {GermanShepherdPaw, M::SkillD0, B::Mouth, 0.5f, {{kLeap}}},
    {CrocodilePaw, M::SkillD0, B::Mouth, 0.5f, {{kLeap}}},

    {DemonSword, M::SkillD0, B::None, 0.5f, {{{0.2f, kStop}}}, 0.9f, 0.57f},
    {DemonSword, M::SkillD1, B::None, 1, {{kStride}}, 0.9f, 0.57f},
    {DemonSword, M::SkillE0, B::None, 2, {{kStride, kStepBack}}, 1, 0.85f},
    {DemonSword, M::SkillE1, B::None, 2, {{kStride, kStepBack}}, 1, 0.85f},
    {DemonSword, M::SkillF0, B::None, 2},
    {DemonSword, M::SkillF1, B::None, 2},
    {DemonSword, M::SkillG0, B::None, 2, {}, 1.3f},
    {DemonSword, M::SkillG1, B::None, 2, {}, 1.3f},
};

// Scans the whole table and adds one parameter for each row that fits. The item must already carry
// its asset type, so the callers create it with SingleItem or GradedItem first. An item without
// rows gets no parameters and no error.
void AddMoves(ItemInitial& item) {
    for (const Move& move : kMoves) {
        // The match is on the asset type and not on the item type, so all items with the same
        // asset type get the same moves.
        if (move.weapon != item.m_eAssetItemType) continue;
        ComplexParam& param = AddParam(item, move.step);
        param.m_eBodyPart = move.part;
        param.m_fLoseControlTime = move.lock;
        param.m_fAttackRate = move.attackRate;
        param.m_fKnockdownRate = move.knockdownRate;
        for (const Push& push : move.pushes) {
            // Pushes keep the order of the table and are not sorted by delay: SkillD2 of
            // ChupacabraPaw stores its push at 0.3 seconds before the one at 0. SkillD3 of
            // GolemRockRuneHand has two empty slots and stores none.
            if (push.force != Vec3(0)) param.m_pForceParamList.push_back({push.delay, push.force, push.type});
        }
        // This tests the item type itself, unlike the search above, and gives each of the golem's
        // six moves the same controller time and size.
        if (item.m_eItemType == GolemRockRuneHand) {
            param.m_fActiveCharacterControllerTime = 8;
            param.m_vPhysicalSize = Vec3(0.6f);
        }
    }
}

void AddLimbs(std::span<const Limb> limbs) {
    for (const Limb& limb : limbs) {
        ItemInitial item = SingleItem(limb.type, limb.name);
        item.m_fAttack = limb.attack;
        item.m_iPrice = limb.price;
        item.m_fStamina = limb.stamina;
        AddMoves(item);
        item.m_iRootItemType = ClassBit(ERootItemType::Melee);
        item.m_fFrequency = limb.frequency;
        item.m_fSqrRange = limb.range;
        item.m_iEndure = limb.endure;
        item.m_fHealth = limb.health;
        item.m_fKnockdown = limb.knockdown;
        item.m_fStiff = limb.stiff;
        item.m_fReloadTime = 1;
        item.m_fFieldOfView = 35;
        item.m_iStackLimit = 1;
        // The item is moved away here, so its fields and moves have to be complete before this
        // call.
        AddItem(std::move(item));
    }
}

}  // namespace

void AddHands() {
    AddLimbs(kHands);
}

void AddPaws() {
    AddLimbs(kPaws);
}

// Makes one sword for each level. Of the numbers set here only attack and price change with the
// level; moves, endurance, range and abilities are the same for all of them.
void AddDemonSword() {
    for (int level = 0; level < kItemLevels; ++level) {
        ItemInitial item = GradedItem(DemonSword, "斩龙", level);
        item.m_fAttack = ScaleByQuarter(115, level);
        item.m_iPrice = MultiplyByLevel(30, level);
        item.m_fStamina = 2;
        AddMoves(item);
        item.m_iRootItemType = ClassBit(ERootItemType::Melee);
        item.m_iTrunkItemType =
            TrunkItemTypeMask({ETrunkItemType::Sword, ETrunkItemType::TwoHanded, ETrunkItemType::InfantryOnly});
        item.m_fHealth = 1;
        item.m_iMagAmmo = 1;
        item.m_iEndure = 15;
        item.m_fFrequency = 1;
        item.m_fReloadTime = 1;
        item.m_fBoltFlySpeed = 1;
        item.m_fFieldOfView = 35;
        item.m_fKnockdown = 0.7f;
        item.m_fStiff = 1;
        item.m_fSqrRange = 3;
        SetAbilities(item, {40, 3, 3, 2, 1});
        if (level > 0) item.m_pFormulaItemTypeList = MergeRecipe(item.m_eItemType);  // the first cannot be made
        // The text is made from the item itself, so it comes after the numbers and abilities and
        // before the item is moved away.
        item.m_sDescription = WeaponText(item);
        AddItem(std::move(item));
    }
}

}  // namespace brakken
