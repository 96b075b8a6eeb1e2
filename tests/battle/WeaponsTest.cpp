// Every weapon of the tables in somebody's hands.
#include "BattleField.h"
#include "game/data/ItemClasses.h"
#include "game/data/StackLists.h"
#include "game/items/Item.h"

namespace brakken {
namespace {

class Weapons : public BattleField {
protected:
    // A press of the attack button, and time for what comes of it.
    static void Strike(Role& role) {
        role.m_pCurrentData.m_fStamina = 100;
        role.OnTouchDownA();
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
        const bool isFirstOfItsLook = record.m_eItemType == record.m_eAssetItemType;
        if (!isFirstOfItsLook || !HasRootItemType(record.m_iRootItemType, ERootItemType::Melee)) continue;
        Role& bearer = Put(ECharacterType::Male0, Team::TeamA, {0, 0, 0});
        Role& foe = Put(ECharacterType::HorseWhiteHumanoid, Team::TeamB, {0, 0, 1.1f}, 180);
        Run(0.2f);
        StackItem* slot = AddToList(bearer.m_pBackPackDataList, record.m_eItemType, 1);
        ASSERT_TRUE(slot) << record.m_sName;
        bearer.TakeSlot(slot->m_iIndex);
        Run(1.2f);
        const float health = HealthOf(foe);
        for (int i = 0; i < 4 && HealthOf(foe) == health; ++i) Strike(bearer);
        EXPECT_LT(HealthOf(foe), health) << EnumName(record.m_eItemType);
        bearer.Collect();
        foe.Collect();
        Run(0.1f);
    }
}

}  // namespace
}  // namespace brakken
