// Every weapon of the tables in somebody's hands.
#include "BattleField.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"

#include <algorithm>

namespace brakken {
namespace {

class Weapons : public BattleField {
protected:
    // A press of the attack button, and time for what comes of it.
    static void Strike(Role& role) {
        // Filled up before each press, so that a run of blows never ends for want of stamina.
        role.m_pCurrentData.m_fStamina = 100;
        role.OnTouchDownA();
        // The button is held for six frames, with OnPressedA in each, before it is let go.
        for (int i = 0; i < 6; ++i) {
            role.OnPressedA();
            World::RunFrame(0);
        }
        role.OnTouchUpA();
        Run(1.2f);
    }
};

TEST_F(Weapons, WhatIsHeldInTheHandWoundsWhoStandsBeforeIt) {
    for (const ItemInitial& record : StaticInfo::Instance().m_pItemInitialData) {
        // Records that borrow the look of another type are passed over, so each look is tried
        // once.
        const bool isFirstOfItsLook = record.m_eItemType == record.m_eAssetItemType;
        if (!isFirstOfItsLook || !HasRootItemType(record.m_iRootItemType, ERootItemType::Melee)) continue;
        if (record.m_eItemType == EItemType::GolemRockRuneHand) continue;  // its blows throw a man over his foe
        Role& bearer = Put(ECharacterType::Male0, Team::TeamA, {0, 0, 0});
        Role& foe = Put(ECharacterType::HorseWhiteHumanoid, Team::TeamB, {0, 0, 1.1f}, 180);
        Run(0.2f);
        StackItem* slot = AddToList(bearer.m_pBackPackDataList, record.m_eItemType, 1);
        // Stops the test when the backpack takes no more, because the slot is used right after.
        ASSERT_TRUE(slot) << record.m_sName;
        bearer.TakeSlot(slot->m_iIndex);
        bearer.m_iPreAttackDirection = 7;  // of the weapon before, which knew more
        Run(1.2f);
        const float health = HealthOf(foe);
        // Up to four blows, since one may miss; the first that changes the foe's health ends the
        // loop.
        for (int i = 0; i < 4 && HealthOf(foe) == health; ++i) Strike(bearer);
        EXPECT_LT(HealthOf(foe), health) << EnumName(record.m_eItemType);
        // Both are taken away before the next record, whose pair is put on the same two spots.
        bearer.Collect();
        foe.Collect();
        Run(0.1f);
    }
}

// By himself: he has to come near enough, whatever the weapon's length, and to swing it.
TEST_F(Weapons, ASoldierWoundsWithWhateverHeIsGiven) {
    // Left out here; the beasts' own test further down lets their bearers use them.
    constexpr EItemType kPaws[] = {EItemType::ChupacabraPaw, EItemType::GermanShepherdPaw, EItemType::CrocodilePaw,
                                   EItemType::GolemRockRuneHand};
    for (const ItemInitial& record : StaticInfo::Instance().m_pItemInitialData) {
        const EItemType type = record.m_eItemType;
        const bool isMelee = HasRootItemType(record.m_iRootItemType, ERootItemType::Melee);
        // Of all that isn't melee, GuardStaff alone is tried as well.
        if (type != record.m_eAssetItemType || (!isMelee && type != EItemType::GuardStaff)) continue;
        if (std::ranges::count(kPaws, type)) continue;
        Role& foe = Put(ECharacterType::Male0, Team::TeamB, {0, 0, 21}, 180);
        // Far more than usual, so that he can be wounded again and again for thirty seconds.
        foe.m_pCurrentData.m_fHealth = 1e5f;
        Character* soldier = Match::Instance()->CreateCharacter(
            {NextUnitId(), ECharacterType::EnglandSwordman, Team::TeamA, Vec3(0), kNoRotation});
        // His own things go first, so that he can only fight with the weapon under test.
        for (StackItem& slot : soldier->m_pBackPackDataList) slot.SetItemType(EItemType::None);
        ASSERT_TRUE(AddToList(soldier->m_pBackPackDataList, type, 1)) << record.m_sName;
        int wounds = 0;
        for (int i = 0; i < 30 * 60; ++i) {
            const float before = HealthOf(foe);
            World::RunFrame(0);
            // Counts frames in which health was lost, not blows: two hits in one frame are one
            // wound.
            if (HealthOf(foe) < before) ++wounds;
            foe.m_vAIDestination = foe.LocalPosCache();  // he stays where a blow has pushed him
        }
        EXPECT_GE(wounds, 4) << EnumName(type);
        soldier->Collect();
        foe.Collect();
        Run(0.2f);
    }
}

// The sword is where he is, not still where he struck last.
TEST_F(Weapons, ABlowMeetsNobodyOnTheWayThatItsBearerHasWalkedSince) {
    Role& bearer = Put(ECharacterType::Male0, Team::TeamA, {0, 0, 0});
    bearer.TakeSlot(AddToList(bearer.m_pBackPackDataList, EItemType::DemonSword, 1)->m_iIndex);
    Run(1.2f);
    Strike(bearer);
    Run(2);
    bearer.DrivableOrSelfSetPos({0, 0, 12});
    // The destination moves with him, so that he doesn't set out for another place and through the
    // row.
    bearer.m_vAIDestination = {0, 0, 12};
    std::vector<Role*> row;
    // Five men 0.6 apart stand across the middle of the way from z = 0 to 12. A blow drawn from
    // the old place to the new one would pass through them, while from where he stands now they
    // are 6 away.
    for (const float x : {-1.2f, -0.6f, 0.0f, 0.6f, 1.2f}) {
        row.push_back(&Put(ECharacterType::Male0, Team::TeamB, {x, 0, 6}));
    }
    for (int i = 0; i < 2; ++i) Strike(bearer);
    // Compared exactly with full health, so even a scratch fails.
    for (const Role* foe : row) EXPECT_EQ(HealthOf(*foe), foe->MaxHealth());
}

// They leap past him, and have to turn round for the next bite.
TEST_F(Weapons, BeastsBiteWhomTheyHunt) {
    using enum ECharacterType;
    // Each beast comes with what its kind carries; unlike the soldiers above, its backpack isn't
    // touched.
    for (const ECharacterType type : {Chupacabra, GermanShepherd, Crocodile0, GolemRockRune}) {
        Role& foe = Put(Male0, Team::TeamB, {0, 0, 11}, 180);
        foe.m_pCurrentData.m_fHealth = 1e5f;
        Character* beast = Match::Instance()->CreateCharacter({NextUnitId(), type, Team::TeamA, Vec3(0), kNoRotation});
        int wounds = 0;
        for (int i = 0; i < 30 * 60; ++i) {
            const float before = HealthOf(foe);
            World::RunFrame(0);
            if (HealthOf(foe) < before) ++wounds;
            foe.m_vAIDestination = foe.LocalPosCache();
        }
        // Four wounds can't come from one lucky leap: it has to find him again after passing him.
        EXPECT_GE(wounds, 4) << EnumName(type);
        beast->Collect();
        foe.Collect();
        Run(0.2f);
    }
}

TEST_F(Weapons, WhatThePlayerChoosesForHisMenIsNotForTheBeastsThatTheySummon) {
    // Set before anybody is created, because the choice is looked for in the backpacks right
    // after, with no frame in between.
    GameManager::Instance->m_eLevelSelectPrimaryItemTypeTeamA = EItemType::Longbow;
    GameManager::Instance->m_eLevelSelectMeleeItemTypeTeamA = EItemType::Broadsword;
    const Role& soldier = Put(ECharacterType::EnglandSwordman, Team::TeamA, {0, 0, 0});
    const Role& beast = Put(ECharacterType::Chupacabra, Team::TeamA, {5, 0, 0});
    EXPECT_EQ(soldier.m_pBackPackDataList[1].m_eItemType, EItemType::Broadsword);
    // The beast is of the same team, yet its first slot must still hold the paw and not the
    // Longbow or the Broadsword.
    EXPECT_EQ(beast.m_pBackPackDataList[0].m_eItemType, EItemType::ChupacabraPaw);
}

// Whoever presses on gets from step to step, however slow the blows are.
TEST_F(Weapons, BlowsOfTheWholeBodyFollowEachOther) {
    using enum AnimatorAction;
    for (const EItemType type : {EItemType::DemonSword, EItemType::VillagerHand}) {
        Role& bearer = Put(ECharacterType::Male0, Team::TeamA, {0, 0, 0});
        bearer.TakeSlot(AddToList(bearer.m_pBackPackDataList, type, 1)->m_iIndex);
        Run(1.2f);
        std::vector<AnimatorAction> steps{Idle};
        // A press every 0.2 seconds, 24 of them, makes 4.8 seconds of pressing, often in the
        // middle of a blow that is still going on.
        for (int press = 0; press < 24; ++press) {
            bearer.m_pCurrentData.m_fStamina = 100;
            bearer.OnTouchDownA();
            Run(0.05f);
            bearer.OnTouchUpA();
            Run(0.15f);
            const AnimatorAction step = bearer.CurrentState(kFullBodyLayer);
            // Only changes are kept: SkillD seen in three presses running is one step.
            if (step != steps.back()) steps.push_back(step);
        }
        // Idle and the four blows are compared; what follows the fifth step is cut off, so the
        // chain may start over or end there.
        steps.resize(5);
        EXPECT_EQ(steps, std::vector({Idle, SkillD, SkillE, SkillF, SkillG})) << EnumName(type);
        bearer.Collect();
        Run(0.1f);
    }
}

}  // namespace
}  // namespace brakken
