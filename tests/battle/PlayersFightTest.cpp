// The player's own blows and shots, led by his buttons.
#include "BattleField.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/items/Item.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StackLists.h"

namespace brakken {
namespace {

class PlayersFight : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        World::Create("Interface")->AddComponent<UIManager>();
        SceneFiles::Build(Value::Parse("- {name: Play, template: Scene/Play}", "test"), nullptr, false);
        Run(0.1f);
        m_pPlayer = &Put(ECharacterType::GermanySwordman, Team::TeamA, {0, 0, 0});
        StaticInfo::PlayerId = m_pPlayer->m_iId;
        Match::Instance()->SetSelectedRole(*m_pPlayer);
        CameraManager::Instance()->SetCameraX(0);
        Run(0.5f);
    }
    void TearDown() override {
        BattleField::TearDown();
        StaticInfo::PlayerId = 0;
    }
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
        const Vec3 camera = CameraManager::Instance()->GetTransform().Position();
        const Vec3 way = enemy.OffsetHipPos() - camera;
        CameraManager::Instance()->SetCameraX(CameraManager::Instance()->m_fX + std::atan2(way.x, way.z) * kRadToDeg);
        Run(0.5f);
        EXPECT_LT(glm::distance(m_pPlayer->m_vLookAtPos, enemy.OffsetHipPos()), 1) << EnumName(type);
    }
}

TEST_F(PlayersFight, FromTheSaddleABlowBegunTooEarlyMeetsWhomHePasses) {
    auto& horse = dynamic_cast<AnimalDrivable&>(Put(ECharacterType::Horse, Team::None, {1, 0, 0}));
    horse.DriverEnter(*m_pPlayer, false);
    float lost[2] = {};
    for (const bool holds : {false, true}) {
        m_pPlayer->DrivableOrSelfSetPos({0, 0, 0});
        horse.SetForwardCache({0, 0, 1});
        Role& enemy = Put(ECharacterType::VikingKnight, Team::TeamB, {0, 0, 18}, 180);
        enemy.m_pCurrentData.m_fHealth = 500;
        bool isDown = false;
        for (int i = 0; i < 300 && m_pPlayer->LocalPosCache().z < 21; ++i) {
            m_pPlayer->OnLocomotion({0, 1});
            const float left = enemy.LocalPosCache().z - m_pPlayer->LocalPosCache().z;
            if (!isDown && left < 6) {
                isDown = true;
                m_pPlayer->OnTouchDownA();
                if (!holds) m_pPlayer->OnTouchUpA();
            } else if (isDown && holds && left > 2.2f) {
                m_pPlayer->OnPressedA();
            } else if (isDown && holds) {
                m_pPlayer->OnTouchUpA();
            }
            World::RunFrame(0);
        }
        EXPECT_GT(horse.m_pCurrentData.m_fSpeed, 3) << "it goes past him";
        lost[holds] = 500 - HealthOf(enemy);
        enemy.Collect();
        Run(1);
    }
    EXPECT_GT(lost[0], 10);
    EXPECT_GT(lost[1], 1.5f * lost[0]) << "who lets go in passing has the weight of his horse behind it";
}

}  // namespace
}  // namespace brakken
