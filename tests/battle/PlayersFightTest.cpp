// The player's own blows and shots, led by his buttons.
#include "BattleField.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/items/Item.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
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
        m_pPlayer->m_bIsAi = false;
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
    float LostInPassing(bool holds);

    Role* m_pPlayer = nullptr;
};

TEST_F(PlayersFight, WhateverIsInHandHeAimsAtWhomThePictureShowsInItsMiddle) {
    const Character& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 12}, 180);
    for (const EItemType type : {EItemType::Broadsword, EItemType::InfantrySpear, EItemType::RecurveBow}) {
        TakeInHand(type);
        CameraManager& view = *CameraManager::Instance();
        for (int i = 0; i < 4; ++i) {
            const Transform& camera = view.GetTransform();
            const Vec3 seen = glm::conjugate(camera.Rotation()) * Normalized(enemy.OffsetHipPos() - camera.Position());
            view.SetCameraX(view.m_fX + std::atan2(seen.x, seen.z) * kRadToDeg);
            view.SetCameraY(view.m_fY - std::asin(seen.y) * kRadToDeg);
            Run(0.5f);
        }
        EXPECT_LT(glm::distance(m_pPlayer->m_vLookAtPos, enemy.OffsetHipPos()), 1) << EnumName(type);
    }
}

TEST_F(PlayersFight, NobodyOffersHimAHorseInTheMiddleOfAMelee) {
    auto& horse = dynamic_cast<AnimalDrivable&>(Put(ECharacterType::Horse, Team::None, {1.5f, 0, 0}));
    Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 8}, 180);
    Run(0.5f);
    EXPECT_TRUE(horse.OfferUse(*m_pPlayer)) << "the enemy is far off";
    enemy.DrivableOrSelfSetPos({0, 0, 3});
    Run(0.5f);
    EXPECT_FALSE(horse.OfferUse(*m_pPlayer));
}

// What he takes from somebody whom he rides past. He begins the blow 6 m before him.
float PlayersFight::LostInPassing(bool holds) {
    constexpr int kWithoutTouch = 7;
    constexpr float kHealth = 500, kBegins = 6, kLetsGo = 2.2f;
    auto& horse = dynamic_cast<AnimalDrivable&>(Put(ECharacterType::Horse, Team::None, {1, 0, 0}));
    horse.DriverEnter(*m_pPlayer, false);
    Role& enemy = Put(ECharacterType::VikingKnight, Team::TeamB, {1, 0, 18}, 180);
    enemy.m_pCurrentData.m_fHealth = kHealth;
    const int platform = std::exchange(FrameTime::m_eRuntimePlatform, kWithoutTouch);
    GameManager::Instance->m_fLeftStickVertical = 1;  // straight on
    const auto rideUntil = [&](float left, bool presses) {
        for (int i = 0; i < 400 && enemy.LocalPosCache().z - m_pPlayer->LocalPosCache().z > left; ++i) {
            if (presses) m_pPlayer->OnPressedA();
            World::RunFrame(0);
        }
    };
    rideUntil(kBegins, false);
    m_pPlayer->OnTouchDownA();
    if (holds) rideUntil(kLetsGo, true);
    m_pPlayer->OnTouchUpA();
    rideUntil(-3, false);
    FrameTime::m_eRuntimePlatform = platform;
    EXPECT_GT(horse.m_pCurrentData.m_fSpeed, 3) << "it goes past him";
    return kHealth - HealthOf(enemy);
}

TEST_F(PlayersFight, FromTheSaddleABlowBegunTooEarlyMeetsWhomHePasses) {
    const float lost = LostInPassing(false);
    EXPECT_GT(lost, 10);
    EXPECT_LT(lost, 40);
}

TEST_F(PlayersFight, WhoLetsGoInPassingHasTheWeightOfHisHorseBehindTheBlow) {
    EXPECT_GT(LostInPassing(true), 50);
}

}  // namespace
}  // namespace brakken
