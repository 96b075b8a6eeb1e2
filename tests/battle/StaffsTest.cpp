/*
 * Puts a bearer with a staff and a sword into the match and plays real frames to see what the
 * staff does to mana, health, the skill list and the attack clock. With creates him, Run lets time
 * pass, and the touch calls are the player's buttons. The StaffFamilies tests run once for each
 * staff in the list at the end, while the aura test has one staff of its own. Each test lets two
 * seconds go by first, so that the staff is in his hand before anything is asked of it.
 */
#include "BattleField.h"
#include "game/kinds/skills/Staffs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"

namespace brakken {
namespace {

using enum EItemType;

class Staffs : public BattleField {
protected:
    static Role& With(EItemType staff, const Vec3& place) {
        // A local list: CreateCharacter gets its address, so nothing may read it through that
        // pointer once With has returned.
        const StackList things{StackItem(0, staff, 1, 0), StackItem(1, Broadsword, 1, 0)};
        auto& role = *Object::As<Role>(Match::Instance()->CreateCharacter({.m_iId = NextUnitId(),
                                                                           .m_eType = ECharacterType::FranceSwordman,
                                                                           .m_eTeam = Team::TeamA,
                                                                           .m_vPosition = place,
                                                                           .m_pBackpack = &things}));
        role.m_pBehaviourTree->SetTree("");
        // His destination is the spot he stands on, so he has no way to walk and the distances of
        // the tests hold.
        role.m_vAIDestination = place;
        return role;
    }
};

// TEST_P needs a fixture with a parameter; the aura test stays on plain Staffs, because TEST_F has
// none to give.
class StaffFamilies : public Staffs, public testing::WithParamInterface<EItemType> {};

TEST_P(StaffFamilies, ShootAndLendSkills) {
    Role& mage = With(GetParam(), {0, 0, 0});
    Role& foe = Put(ECharacterType::FranceArcher, Team::TeamB, {0, 0, 3.5f}, 180);
    Run(2);
    auto* staff = Object::As<StaffWeapon>(mage.m_pAcitveItem.Get());
    ASSERT_TRUE(staff);
    EXPECT_FALSE(mage.m_pCurrentMagicDict.empty());
    const ItemInitial& record = *staff->m_pInitialData;

    foe.m_fAdditionalHealth = foe.m_pCurrentData.m_fHealth = 5000;
    mage.m_vAIFocusPos = foe.OffsetHipPos();
    mage.m_pTemporaryManaClock.SetTemporary(999, 500);
    mage.m_pCurrentData.m_fMana = 200;
    Run(0.5f);
    mage.OnTouchDownA();
    mage.OnTouchUpA();
    Run(0.6f);
    // Read soon after the shot, before the longer wait in which the shot may reach the foe and
    // mana may change again.
    const float mana = mage.m_pCurrentData.m_fMana;
    Run(2.4f);
    EXPECT_LT(foe.m_pCurrentData.m_fHealth, 5000);
    // He had 200 before the shot, so 40 is left for what comes back meanwhile: a staff that costs
    // 50 must leave him under 190.
    EXPECT_LT(mana, 240 - record.m_fMana);

    mage.OnTouchDownY();  // the sword, and nothing of the staff is left
    Run(2);
    EXPECT_FALSE(Object::As<StaffWeapon>(mage.m_pAcitveItem.Get()));
    EXPECT_TRUE(mage.m_pCurrentMagicDict.empty());
    mage.OnTouchDownZ();
    Run(2);
    // Drawing the staff again must bring back one entry for each skill of its record.
    EXPECT_EQ(mage.m_pCurrentMagicDict.size(), record.m_pMagicList.size());
}

TEST_P(StaffFamilies, WhatTheyShotStrikesWhenTheHandIsEmptyAgain) {
    Role& mage = With(GetParam(), {0, 0, 0});
    Run(2);
    mage.m_vAIFocusPos = {0, 0, 6};  // the ground
    Run(0.5f);
    const float mana = mage.m_pCurrentData.m_fMana;
    mage.OnTouchDownA();
    mage.OnTouchUpA();
    // Goes frame by frame and stops at the first in which the mana has dropped, so that the staff
    // is taken away just after the shot is paid for. After 60 frames it gives up, and the next
    // check fails.
    for (int i = 0; i < 60 && mage.m_pCurrentData.m_fMana >= mana; ++i) World::RunFrame(0);
    EXPECT_LT(mage.m_pCurrentData.m_fMana, mana);
    mage.m_pAcitveItem = nullptr;
    Run(1);
    EXPECT_FALSE(mage.IsDie());
}

TEST_F(Staffs, AnAuraGoesWithItsStaff) {
    Role& mage = With(GuardStaff_Yellow, {0, 0, 0});
    Run(2);
    EXPECT_GT(mage.m_pTemporaryAttackClock.Value(), 1);
    mage.OnTouchDownY();
    Run(4);
    // 1 is the value without an aura; the staff has to raise it and putting the staff away has to
    // bring it back exactly.
    EXPECT_EQ(mage.m_pTemporaryAttackClock.Value(), 1);
}

// Fifteen staffs and two tests make thirty cases. EnumName gives each its name, which must be
// unique and fit for a test name, or GoogleTest refuses it.
INSTANTIATE_TEST_SUITE_P(All, StaffFamilies,
                         testing::Values(UndeadStaff, SkeletonMageStaff, ConfessorStaff, CureMageStaff, GuardStaff,
                                         ArchangelStaff, GrandMasterStaff, PoisonousSnakeStaff, SkilledStaff,
                                         WizardGirlStaff, AzureStaff, GemStaff, PrayerStaff, ShortWoodenStaff,
                                         ThreePhaseStaff),
                         [](const auto& of) { return std::string(EnumName(of.param)); });

}  // namespace
}  // namespace brakken
