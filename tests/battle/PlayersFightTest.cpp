// The player's own blows and shots, led by his buttons.
#include "BattleField.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/items/Item.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"

namespace brakken {
namespace {

// Adds to the battlefield what a player needs: the interface, the scene's play objects and a
// camera. One swordsman is then taken from the AI and made the selected role.
class PlayersFight : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        World::Create("Interface")->AddComponent<UIManager>();
        SceneFiles::Build(Value::Parse("- {name: Play, template: Scene/Play}", "test"), nullptr, false);
        Run(0.1f);
        m_pPlayer = &Put(ECharacterType::GermanySwordman, Team::TeamA, {0, 0, 0});
        // The id can be told only once he is made, so this comes after Put.
        StaticInfo::PlayerId = m_pPlayer->m_iId;
        m_pPlayer->m_bIsAi = false;
        Match::Instance()->SetSelectedRole(*m_pPlayer);
        CameraManager::Instance()->SetCameraX(0);
        Run(0.5f);
    }
    void TearDown() override {
        BattleField::TearDown();
        // The id is static and would outlive the test, and a later one might take somebody for the
        // player.
        StaticInfo::PlayerId = 0;
    }
    // Puts one piece into the backpack and draws it from the slot that AddToList reports, so there
    // must be room for it. The ASSERT leaves only this helper when it fails; the test itself goes
    // on.
    void TakeInHand(EItemType type) {
        m_pPlayer->TakeSlot(AddToList(m_pPlayer->m_pBackPackDataList, type, 1)->m_iIndex);
        Run(1.5f);
        ASSERT_EQ(m_pPlayer->m_pAcitveItem->m_eItemType, type);
    }

    Role* m_pPlayer = nullptr;
};

TEST_F(PlayersFight, WhateverIsInHandHeAimsAtWhomThePictureShowsInItsMiddle) {
    const Character& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 12}, 180);
    for (const EItemType type : {EItemType::Broadsword, EItemType::InfantrySpear, EItemType::RecurveBow}) {
        TakeInHand(type);
        CameraManager& view = *CameraManager::Instance();
        // Each round measures how far the enemy is from the middle of the picture and turns the
        // camera by that much. It is done again because the camera may stand elsewhere after the
        // turn, and what is left of the error shrinks.
        for (int i = 0; i < 4; ++i) {
            const Transform& camera = view.GetTransform();
            // The conjugate of a unit quaternion undoes its rotation, so this is the enemy's
            // direction as the camera sees it. With x equal to z he is 45 degrees to the right; a
            // y of 0.5 is 30 degrees above the middle, and m_fY is lowered by that.
            const Vec3 seen = glm::conjugate(camera.Rotation()) * Normalized(enemy.OffsetHipPos() - camera.Position());
            view.SetCameraX(view.m_fX + std::atan2(seen.x, seen.z) * kRadToDeg);
            view.SetCameraY(view.m_fY - std::asin(seen.y) * kRadToDeg);
            Run(0.5f);
        }
        EXPECT_LT(glm::distance(m_pPlayer->m_vLookAtPos, enemy.OffsetHipPos()), 1) << EnumName(type);
    }
}

TEST_F(PlayersFight, KnockedDownHeReachesForAnotherWeapon) {
    TakeInHand(EItemType::Broadsword);
    m_pPlayer->FallDown();
    Run(1.2f);
    ASSERT_TRUE(m_pPlayer->LoseControl());  // he still lies there
    TakeInHand(EItemType::VikingAxe);
}

// Who fights the player strikes when his blade reaches him, not from where it meets nothing but air.
TEST_F(PlayersFight, WhoeverStandsStillIsHit) {
    int wounds = 0;
    for (const EItemType type : {EItemType::IronShortSword, EItemType::WoodAxe, EItemType::SavageAxe}) {
        // Filled up for each foe, so that he outlives them all. Floats near a million lie 0.0625
        // apart, so a much smaller loss wouldn't be seen.
        m_pPlayer->m_pCurrentData.m_fHealth = 1e6f;
        Character* foe = Match::Instance()->CreateCharacter({NextUnitId(), ECharacterType::EnglandSwordman, Team::TeamB,
                                                             m_pPlayer->LocalPosCache() + Vec3(0, 0, 8), kNoRotation});
        // With the other slots emptied, the foe has nothing to fight with but the weapon under
        // test.
        for (StackItem& slot : foe->m_pBackPackDataList) slot.SetItemType(EItemType::None);
        ASSERT_TRUE(AddToList(foe->m_pBackPackDataList, type, 1));
        // Two minutes at 60 frames a second. Health is compared frame by frame, so two blows
        // within one frame count as one wound.
        for (int i = 0; i < 120 * 60; ++i) {
            const float before = HealthOf(*m_pPlayer);
            World::RunFrame(0);
            if (HealthOf(*m_pPlayer) < before) ++wounds;
        }
        foe->Collect();
        Run(0.5f);
    }
    // The wounds of all three weapons are added up, so a good one can make up for a poor one.
    EXPECT_GE(wounds, 65);  // of some 120 blows
}

}  // namespace
}  // namespace brakken
