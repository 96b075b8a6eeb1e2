// Things in hands and on bodies: what they hurt, stop, use up and add.
#include "engine/animation/Animator.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/BagItem.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/items/Shield.h"
#include "game/kinds/combat/Crossbow.h"
#include "game/kinds/combat/MeleeWeapon.h"
#include "game/kinds/combat/Projectiles.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "tests/game/CharacterScene.h"

using namespace brakken;

namespace {

// Helpers work straight on backpack slots and skip the clips and menus that a player would go
// through.
class ItemTest : public CharacterScene {
protected:
    // Overwrites whatever the slot held; the slot must already exist in the list.
    static StackItem& Put(Role& role, int slot, EItemType type, int count = 1) {
        StackItem& stack = role.m_pBackPackDataList[static_cast<size_t>(slot)];
        stack.SetItemType(type);
        stack.m_iCount = count;
        return stack;
    }
    // Puts it into the hand, as at the end of the clip that draws it.
    static Item& Arm(Role& role, int slot, EItemType type) {
        Put(role, slot, type);
        // Switching with something in hand puts that away first; the second switch then draws from
        // the wanted slot.
        if (role.m_pAcitveItem) role.SwitchItem();
        role.m_iDesireSlotIndex = slot;
        role.SwitchItem();
        return *role.m_pAcitveItem;
    }
    static StackItem& Wear(Role& role, int slot, EItemType type) {
        StackItem& stack = Put(role, slot, type);
        // The flag is set by hand before EquipItem, and the tests likewise clear it before
        // UnEquipItem.
        stack.m_bEquip = true;
        role.EquipItem(stack, false);
        return stack;
    }
    // A whole attack: pressed, let go, and over.
    static void Attack(Role& role, int frames = 90) {
        role.OnTouchDownA();
        Run(5);
        role.OnTouchUpA();
        Run(frames);
    }
};

TEST_F(ItemTest, EveryModelCanBeHeldAndSeen) {
    int count = 0;
    for (const ItemInitial& record : StaticInfo::Instance().m_pItemInitialData) {
        const bool isVehicleGun = HasTrunkItemType(record.m_iTrunkItemType, ETrunkItemType::Mounted);
        // Records that borrow the model of another item are skipped, as the lender is checked
        // itself. Mounted guns are left out as well.
        if (record.m_eAssetItemType != record.m_eItemType || isVehicleGun) continue;
        const std::string path = Pools::PathOf(record.m_eItemType);
        const Object* original = Templates::Find(path);
        ASSERT_TRUE(original) << path;
        const Item* item = original->GetComponent<Item>();
        ASSERT_TRUE(item) << path;
        // Hand weapons are excused from having a mesh and a collider; anything else needs both.
        EXPECT_TRUE(dynamic_cast<const HandWeapon*>(item) || (item->m_pMeshRenderer && item->m_pCollider)) << path;
        ++count;
    }
    // Guards against a filter or a table that lets hardly anything through.
    EXPECT_GE(count, 575);
}

TEST_F(ItemTest, ABladeHurtsWhomItMeets) {
    Role& fighter = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& enemy = Add(kSoldier, Team::TeamB, {0, 0, 1.3f});
    // The friend stands as near as the enemy, so that sparing him is a matter of team and not of
    // distance.
    Role& friendly = Add(kSoldier, Team::TeamA, {0.4f, 0, 1.2f});
    fighter.m_bIsVisable = true;
    Arm(fighter, 0, EItemType::Broadsword);
    Run(30);
    const float before = enemy.m_pCurrentData.m_fHealth, ours = friendly.m_pCurrentData.m_fHealth;
    for (int i = 0; i < 3; ++i) Attack(fighter);
    EXPECT_LT(enemy.m_pCurrentData.m_fHealth, before);
    EXPECT_EQ(friendly.m_pCurrentData.m_fHealth, ours);
    EXPECT_EQ(fighter.m_eChargeState, EChargeState::End);
}

TEST_F(ItemTest, AShieldStopsBlowsUntilItBreaks) {
    Role& fighter = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& holder = Add(kSoldier, Team::TeamB, {0, 0, 1.3f});
    StackItem& slot = Wear(holder, 1, EItemType::SmallWoodenShield);
    ASSERT_TRUE(holder.m_pAcitveShield);
    Shield& shield = *holder.m_pAcitveShield;
    const float health = holder.m_pCurrentData.m_fHealth;
    shield.Block(1, fighter);
    EXPECT_FLOAT_EQ(shield.m_pCurrentData.m_fHealth, shield.m_pInitialData->m_fHealth - 1);
    shield.BePickUp(holder, slot, false);  // as one that lay on the ground
    EXPECT_TRUE(shield.m_pCollider->IsEnabled());
    // A blow of the full initial health breaks the shield whatever it has left. The shield then
    // leaves the holder and his slot, and his own health stays untouched.
    shield.Block(shield.m_pInitialData->m_fHealth, fighter);
    EXPECT_FALSE(holder.m_pAcitveShield);
    EXPECT_TRUE(slot.IsEmpty());
    EXPECT_EQ(holder.m_pCurrentData.m_fHealth, health);
}

TEST_F(ItemTest, AShieldFromTheGroundStopsArrowsToo) {
    Role& archer = Add(kSoldier, Team::TeamA, {0, 0, 8});
    Role& holder = Add(kSoldier, Team::TeamB, {0, 0, 0});
    Item& found = *Pools::Take<Item>(EItemType::SmallWoodenShield, 0);
    found.Init(NextUnitId(), EItemType::SmallWoodenShield, nullptr, nullptr);
    // Empty slots make room for the shield, and nothing he wore before can be mistaken for it.
    for (StackItem& stack : holder.m_pBackPackDataList) stack.SetItemType(EItemType::None);
    holder.m_pDesireInteractiveItem = &found;
    holder.ReceiverAnimEvent(11);  // he takes it
    ASSERT_TRUE(holder.m_pAcitveShield);
    Arm(archer, 0, EItemType::ShortBow);
    Run(30);
    const Vec3 middle = found.m_pCollider->Bounds().Center();
    // The arrow is released by hand three units in front of the shield's middle, flying towards
    // it, so the archer's aim plays no part.
    Pools::Take<Arrow>(10)->Shot(archer, middle + Vec3(0, 0, 3), {0, 0, -1});
    Run(20);
    // A stopped arrow is kept in the shield's own list.
    EXPECT_EQ(holder.m_pAcitveShield->m_pArrowList.size(), 1u);
}

TEST_F(ItemTest, ABowUsesUpItsArrows) {
    Role& archer = Add(kSoldier, Team::TeamA, {0, 0, 0});
    archer.m_vLookAtPos = {0, 1, 30};
    Arm(archer, 0, EItemType::ShortBow);
    Put(archer, 1, EItemType::AmmoArrow, 2);
    Run(10);
    // Two arrows and three attacks: the count goes from 2 to 1 to 0, and the third attack must not
    // take it below zero.
    for (const int left : {1, 0, 0}) {
        Attack(archer, 150);
        EXPECT_EQ(archer.m_pBackPackDataList[1].m_iCount, left);
    }
    EXPECT_TRUE(archer.m_pBackPackDataList[1].IsEmpty());
}

TEST_F(ItemTest, NoArrowHangsInTheAirWhereADrawnBowWas) {
    Role& archer = Add(kSoldier, Team::TeamA, {0, 0, 0});
    archer.m_vLookAtPos = {0, 1, 30};
    Put(archer, 1, EItemType::AmmoArrow, 2);
    Item& bow = Arm(archer, 0, EItemType::ShortBow);
    Run(10);
    archer.OnTouchDownA();
    // The button is still held here, so the bow is drawn and the arrow shows.
    Run(20);
    ASSERT_TRUE(archer.m_pArrowModel->IsActive());
    // The arrow model hangs on the archer and not on the bow, so it has to be hidden when the bow
    // leaves his hand.
    bow.InViewBeThrow(Vec3(0), 1);
    EXPECT_FALSE(archer.m_pArrowModel->IsActive());
}

TEST_F(ItemTest, ACrossbowIsLoadedShotByShot) {
    Role& shooter = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Item& crossbow = Arm(shooter, 0, EItemType::HeavyCrossbow);
    const StackItem& arrows = Put(shooter, 1, EItemType::AmmoArrow, 3);
    Run(10);
    // Loading takes an arrow from the stack and the shot empties the magazine, so the stack falls
    // 3, 2, 1, 0 while the magazine goes from 1 to 0 each time.
    for (const int left : {2, 1, 0}) {
        shooter.OnTouchDownC();
        Run(20);
        const Vec3 place = shooter.LocalPosCache();
        for (int i = 0; i < 30; ++i) {
            // The goal is set ten units from where he began, in each of 30 frames, so he would
            // clearly have moved if he could.
            shooter.Move(place + Vec3(0, 0, 10));
            Run(1);
        }
        EXPECT_LT(glm::length(shooter.LocalPosCache() - place), 0.1f);  // he stands while he reloads
        // Turns seconds into frames at 60 a second and adds one second to spare: a reload of 2
        // seconds gives 180 frames.
        Run(static_cast<int>(shooter.MaxReloadTime() * 60) + 60);
        EXPECT_EQ(crossbow.m_pCurrentData.m_iMagAmmo, 1);
        EXPECT_EQ(arrows.m_iCount, left);
        Attack(shooter);
        EXPECT_EQ(crossbow.m_pCurrentData.m_iMagAmmo, 0);
    }
}

TEST_F(ItemTest, SkillsAreLearntOncePerFamily) {
    Role& role = Add(kSoldier, Team::TeamA, {0, 0, 0});
    const auto& records = StaticInfo::Instance().m_pMagicInitialData;
    role.m_pCurrentMagicDict.clear();
    // Reset together with the dictionary, so that learning starts from the first free place.
    role.m_iMagicEmptyIndex = 0;
    for (const MagicType skill : {MagicType::HealCircle, MagicType::HealCircle_Green, MagicType::StunKnife,
                                  MagicType::EchoStomp, MagicType::DashMove, MagicType::FlashBack, MagicType::Jet}) {
        LearnMagic(role, records[skill]);
    }
    // Seven skills are offered. The green HealCircle shares the entry of the plain one, which
    // leaves five, and Jet comes when those five are already held and is turned away.
    EXPECT_EQ(role.m_pCurrentMagicDict.size(), 5u);
    const Magic& healing = *role.m_pCurrentMagicDict.at(MagicType::HealCircle);
    EXPECT_EQ(healing.m_eMagic, MagicType::HealCircle);
    // m_fCD of a learnt skill is a point in time, not a length. A record with 10 seconds makes it
    // ready 2 seconds from now.
    EXPECT_FLOAT_EQ(healing.m_fCD, FrameTime::m_fTime + 0.2f * records[MagicType::HealCircle].m_fCD);
    EXPECT_FALSE(role.m_pCurrentMagicDict.contains(MagicType::Jet));
}

TEST_F(ItemTest, WhatIsTakenOffLeavesNothingBehind) {
    Role& role = Add(kSoldier, Team::TeamA, {0, 0, 0});
    const auto abilities = [&role] {
        return std::vector<float>{role.MaxHealth(),
                                  role.m_fHeadArmor,
                                  role.m_fBodyArmor,
                                  role.m_fLimbArmor,
                                  role.MaxSpeed(),
                                  role.m_fAdditionalHeal,
                                  role.m_pCurrentData.m_fJumpForce};
    };
    // Takes off what the soldier comes with, so that the values read next are those of a bare
    // body. The exchange clears the flag and tells whether it was set.
    for (StackItem& stack : role.m_pBackPackDataList) {
        if (std::exchange(stack.m_bEquip, false)) role.UnEquipItem(stack);
    }
    const auto bare = abilities();
    for (const EItemType type :
         {EItemType::TinHelmet, EItemType::HeavyArmor, EItemType::PlateBoot, EItemType::CowhideArm}) {
        StackItem& stack = Wear(role, 2, type);
        // Makes sure that the piece changes something, or the checks for leftovers would prove
        // nothing.
        EXPECT_NE(abilities(), bare) << EnumName(type);
        stack.m_bEquip = false;
        role.UnEquipItem(stack);
        // Adding and subtracting floats may leave a rounding error, hence the small tolerance.
        for (size_t i = 0; i < bare.size(); ++i) EXPECT_NEAR(abilities()[i], bare[i], 1e-4f) << EnumName(type) << i;
        stack.SetItemType(EItemType::None);
        // Clearing the type of a worn stack must undo its effects by itself, as UnEquipItem is not
        // called here.
        Wear(role, 2, type).SetItemType(EItemType::None);  // thrown away while he wears it
        for (size_t i = 0; i < bare.size(); ++i) EXPECT_NEAR(abilities()[i], bare[i], 1e-4f) << EnumName(type) << i;
    }
}

TEST_F(ItemTest, ABagAddsItsSlotsAtTheEnd) {
    Role& role = Add(kSoldier, Team::TeamA, {0, 0, 0});
    const size_t plain = role.m_pBackPackDataList.size();
    StackItem& bag = Wear(role, 2, EItemType::HeavyBag);
    const auto space = static_cast<size_t>(bag.m_pItemInitial->m_iSpace);
    ASSERT_EQ(role.m_pBackPackDataList.size(), plain + space);
    // The bag may be taken off while its added slots are empty, which gives 1. An apple in the
    // first of them, at index plain, turns the answer to -1.
    EXPECT_EQ(BagItem::DecreaseSpaceCheck(role.m_pBackPackDataList, bag), 1);
    Put(role, static_cast<int>(plain), EItemType::Apple);
    EXPECT_EQ(BagItem::DecreaseSpaceCheck(role.m_pBackPackDataList, bag), -1);
    bag.m_bEquip = false;
    role.UnEquipItem(bag);
    EXPECT_EQ(role.m_pBackPackDataList.size(), plain);
    Wear(role, 2, EItemType::HeavyBag);
    // Unloading everything must remove the bag's slots as well as empty the others.
    role.UnLoadAllItem();
    EXPECT_EQ(role.m_pBackPackDataList.size(), plain);
    EXPECT_TRUE(IsAllEmpty(role.m_pBackPackDataList));
}

}  // namespace
