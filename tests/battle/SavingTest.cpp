// What a match leaves in the saved game.
#include "BattleField.h"
#include "game/bodies/items/Item.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/world/rounds/MatchSave.h"

#include <numeric>

namespace brakken {
namespace {

// Keeps one saved record and lets a role made from it enter, be saved and go. The role has a
// backpack of its own, so what he uses up shows in the record only after Save.
class SavingTest : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        GameManager::Instance->m_bCombat = false;
        m_pRecord = std::make_shared<CharacterPersist>(-1, ECharacterType::LostPerson, Team::TeamA);
        m_pRecord->ItSP = m_pRecord->GgSP = m_pRecord->FtSP = m_pRecord->SmSP = m_pRecord->MaSP = 20;  // may use it
        for (int i = 0; i < 24; ++i) m_pRecord->m_pBackPackDataList.emplace_back(i);
        // The manager shares this very record, so the tests can read through m_pRecord what was
        // written to it.
        PersistManager::Instance()->m_pCharacterPersistList = {m_pRecord};
    }
    Role& Enter() {
        Character* made = Match::Instance()->CreateCharacter({.m_iId = m_pRecord->m_iId,
                                                              .m_eType = m_pRecord->m_eCharacterType,
                                                              .m_eTeam = Team::TeamA,
                                                              .m_vPosition = {0, 0, 0},
                                                              .m_pBackpack = &m_pRecord->m_pBackPackDataList,
                                                              .m_pPersist = m_pRecord});
        Run(0.2f);
        return *Object::As<Role>(made);
    }
    static void Save() { WriteBackpacks(RolesOfRecord()); }
    // Comes into a scene, is saved there and goes.
    void Visit() {
        Role& role = Enter();
        // Read while he is still in the scene with the weapon in his hand; without one it counts
        // as 0.
        m_iLoaded = role.m_pAcitveItem ? role.m_pAcitveItem->m_pCurrentData.m_iMagAmmo : 0;
        Save();
        role.Collect();
        Run(0.1f);
    }
    int Saved(EItemType type) const {
        const StackList& slots = m_pRecord->m_pBackPackDataList;
        return std::accumulate(slots.begin(), slots.end(), 0, [type](int sum, const StackItem& slot) {
            return sum + (slot.m_eItemType == type ? slot.m_iCount : 0);
        });
    }

    std::shared_ptr<CharacterPersist> m_pRecord;
    int m_iLoaded = 0;
};

// One of the three arrows goes into the crossbow when he enters. If it weren't put back on saving,
// each visit would cost one and the third would leave none. Slot 1 is left free on purpose: the
// bolt must rejoin slot 2 and not settle there.
TEST_F(SavingTest, ABoltInTheCrossbowIsNotLost) {
    using enum EItemType;
    StackList& pack = m_pRecord->m_pBackPackDataList;
    pack[0] = StackItem(0, LightCrossbow_Gray, 1, 0);
    pack[2] = StackItem(2, AmmoArrow, 3, 0);
    for (int visit = 0; visit < 4; ++visit) {
        Visit();
        EXPECT_EQ(m_iLoaded, 1);
        EXPECT_EQ(Saved(AmmoArrow), 3);
    }
    EXPECT_TRUE(pack[1].IsEmpty()) << "it goes back to its stack";
}

TEST_F(SavingTest, AGunThatStandsSomewhereIsNotLost) {
    m_pRecord->m_pBackPackDataList[0] = StackItem(0, EItemType::M2Browning, 1, 0);
    Role& player = Enter();
    // Role and record get the new id together, as they must still belong to each other when he is
    // saved.
    player.m_iId = m_pRecord->m_iId = StaticInfo::PlayerId;  // from now on: there is no camera to look through
    auto& gun = dynamic_cast<MountedWeapon&>(*player.m_pAcitveItem);
    gun.DoDeploy();
    EXPECT_TRUE(player.m_pBackPackDataList[0].IsEmpty());
    // Saved twice, because the gun still stands outside after the first time and mustn't be added
    // again.
    for (int save = 0; save < 2; ++save) {
        Save();
        EXPECT_EQ(Saved(EItemType::M2Browning), 1);
    }

    StackList& store = PersistManager::Instance()->m_pDepositoryPersistList;
    store = {StackItem(0), StackItem(1)};
    // Every slot is filled with something else, so the gun has to go to the store. Its two places
    // show a second copy if there is one.
    for (StackItem& slot : player.m_pBackPackDataList) slot = StackItem(slot.m_iIndex, EItemType::SleepBag, 1, 0);
    for (int save = 0; save < 2; ++save) {
        Save();
        EXPECT_EQ(store[0].m_eItemType, EItemType::M2Browning) << "there is no room in his backpack";
        EXPECT_TRUE(store[1].IsEmpty()) << "it is there once";
    }
}

TEST_F(SavingTest, WhatThePlayerSpendsInAFightIsNotLost) {
    Role& player = Enter();
    player.m_iId = m_pRecord->m_iId = StaticInfo::PlayerId;
    // Stands for one arrow spent. The backpack holds none, so any that is saved must come from
    // this list.
    Match::Instance()->m_pRecoverItemList = {EItemType::AmmoArrow};
    GameManager::Instance->m_bCombat = true;
    Save();
    EXPECT_EQ(Saved(EItemType::AmmoArrow), 1);
    GameManager::Instance->m_bCombat = false;
    // The second save replaces what the first wrote, so the arrow given back in the fight is gone
    // again.
    Save();
    EXPECT_EQ(Saved(EItemType::AmmoArrow), 0) << "in peace it is";
}

TEST_F(SavingTest, AMateGetsHisAxesBackThoughTheResultIsSettled) {
    m_pRecord->m_pBackPackDataList[1] = StackItem(1, EItemType::ThrowingAxe, 9, 0);
    // Nine stay in the record while the man himself has only four left, as if he had thrown five.
    Enter().m_pBackPackDataList[1].m_iCount = 4;
    Match::Instance()->m_eMatchState = EMatchState::RoundEnd;
    Save();
    EXPECT_EQ(Saved(EItemType::ThrowingAxe), 9);
    // Nothing but the scene's name changes between the two saves, and m_bCombat is false in both,
    // so the name alone turns nine into four.
    GameManager::Instance->m_sSceneName = "Yard_199";  // he fell in peace, and wakes where he was
    Save();
    EXPECT_EQ(Saved(EItemType::ThrowingAxe), 4) << "in peace they are gone";
}

}  // namespace
}  // namespace brakken
