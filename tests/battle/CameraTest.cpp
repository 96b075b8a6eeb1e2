/*
 * Checks that the camera keeps the player in the picture through death, a blow, aiming and
 * sitting. The fixture loads the play scene, selects a player and lets a second pass so that the
 * camera has settled. The tests then change his state, run on and judge the result by projecting
 * points into the picture. StaticInfo::PlayerId outlives a test, so it is put back to 0
 * afterwards.
 */
#include "BattleField.h"
#include "game/base/core/GameManager.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/items/Item.h"
#include "game/kinds/places/Seats.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"

namespace brakken {
namespace {

class CameraTest : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        GameManager::Instance->m_eMatchConditionFinish = EMatchConditionFinish::Flag;  // nobody else takes over
        World::Create("Interface")->AddComponent<UIManager>();
        SceneFiles::Build(Value::Parse("- {name: Play, template: Scene/Play}", "test"), nullptr, false);
        Run(0.1f);
        m_pPlayer = &Put(ECharacterType::FranceSwordman, Team::TeamA, {0, 0, 0});
        StaticInfo::PlayerId = m_pPlayer->m_iId;
        Match::Instance()->SetSelectedRole(*m_pPlayer);
        Run(1);
    }
    void TearDown() override {
        BattleField::TearDown();
        StaticInfo::PlayerId = 0;
    }
    // Where he is in the picture, from 0 to 1; z is his distance.
    static Vec3 Seen(const Vec3& point) { return CameraManager::Instance()->m_pMainCamera->WorldToViewport(point); }

    Role* m_pPlayer = nullptr;
};

void ExpectInPicture(const Vec3& seen) {
    for (const int axis : {0, 1}) {
        EXPECT_GT(seen[axis], 0.1f);
        EXPECT_LT(seen[axis], 0.9f);
    }
    EXPECT_GT(seen.z, 1);
}

TEST_F(CameraTest, KeepsThePlayerInSightUntilAfterHisDeath) {
    ExpectInPicture(Seen(m_pPlayer->OffsetHeadPos()));

    m_pPlayer->m_pCurrentData.SetHealth(0);
    Run(2);
    // Once he is dead the body is followed by its hip, so that is the point to look for.
    const Vec3 body = m_pPlayer->m_pHip->Position();
    ExpectInPicture(Seen(body));
    const Transform& camera = CameraManager::Instance()->GetTransform();
    const Vec3 place = camera.Position();
    m_pPlayer->Collect();  // his body is cleared away
    Run(1);
    EXPECT_LT(glm::length(camera.Position() - place), 0.3f);
}

TEST_F(CameraTest, FollowsHimWhereABlowThrowsHim) {
    m_pPlayer->m_bLoseBalance = true;
    const Vec3 root = m_pPlayer->LocalPosCache();
    m_pPlayer->m_pHip->SetPosition(root + Vec3(3, 0.2f, 0));
    // Called directly, with no run in between, so that the body can't move on before the followed
    // point is compared.
    CameraManager::Instance()->LateUpdate();
    const Vec3 followed = CameraManager::Instance()->m_pFollowTrans->Position();
    EXPECT_NEAR(followed.x, root.x + 3, 0.01f);
}

TEST_F(CameraTest, OneSeesOverWhateverIsInHand) {
    // A wall piece is as wide as a house side, so while he aims it could cover the view. The point
    // checked is 20 ahead of his head.
    m_pPlayer->TakeSlot(AddToList(m_pPlayer->m_pBackPackDataList, EItemType::WoodWallHD1A1, 1)->m_iIndex);
    Run(1);
    ASSERT_EQ(m_pPlayer->m_pAcitveItem->m_eItemType, EItemType::WoodWallHD1A1);
    m_pPlayer->OnTouchDownH();
    Run(1);
    ASSERT_TRUE(m_pPlayer->m_bAim);
    ExpectInPicture(Seen(m_pPlayer->OffsetHeadPos() + m_pPlayer->m_pTransform->Forward() * 20.0f));

    // Building the piece must also end the aiming, as nothing is left in his hand to aim with.
    m_pPlayer->OnTouchDownA();  // it stands, and his hand is empty
    Run(1);
    EXPECT_FALSE(m_pPlayer->m_pAcitveItem);
    EXPECT_FALSE(m_pPlayer->m_bAim);
}

TEST_F(CameraTest, WhoGetsUpIsSeenFromNearAgain) {
    auto& seat = *World::Create("Seat")->AddComponent<Chair>();
    seat.Furnish({&seat.GetTransform()}, 1, false);
    // Taken before he sits down, as the measure for both checks: more than 1 further away while
    // seated, and within 0.5 of it after getting up.
    const float distance = Seen(m_pPlayer->OffsetHeadPos()).z;
    seat.DriverEnter(*m_pPlayer, false);
    m_pPlayer->OnTouchDownH();
    Run(2);
    EXPECT_GT(Seen(m_pPlayer->OffsetHeadPos()).z, distance + 1);
    seat.DriverExit(*m_pPlayer);
    Run(2);
    EXPECT_NEAR(Seen(m_pPlayer->OffsetHeadPos()).z, distance, 0.5f);
}

}  // namespace
}  // namespace brakken
