/*
 * Sets soldiers with the CombatArmy tree against a foe with plenty of health and judges them by
 * the health he loses or by how near they come. PutSoldier and PutFoe build the two sides, and Run
 * gives the soldiers time to decide and walk for themselves.
 */
#include "BattleField.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

class Throngs : public BattleField {
protected:
    static Role& PutSoldier(const Vec3& place) {
        Role& soldier = Put(ECharacterType::EnglandSwordman, Team::TeamA, place);
        soldier.m_pBehaviourTree->SetTree("BehaviorTree/CombatArmy");
        return soldier;
    }
    // He stands there and takes it.
    static Role& PutFoe(const Vec3& place) {
        Role& foe = Put(ECharacterType::FranceSwordman, Team::TeamB, place, 180);
        foe.m_pCurrentData.m_fHealth = 5000;
        return foe;
    }
};

TEST_F(Throngs, WhoFollowsDoesNotLetHisLeaderFightAlone) {
    Role& leader = Put(ECharacterType::EnglandSwordman, Team::TeamA, {0, 0, 0});
    // He starts 7 away from the foe, so he has to leave his place behind the leader to wound him.
    Role& soldier = PutSoldier({0, 0, -5.5f});
    soldier.m_iCommand = static_cast<int>(CommandKind::FollowMe);
    const Role& foe = PutFoe({0, 0, 1.5f});
    Run(1);
    ASSERT_EQ(soldier.m_pLeaderCharacter.Get(), &leader);
    Run(9);
    EXPECT_LT(HealthOf(foe), 5000);
}

TEST_F(Throngs, ThePlayerFacesFewFoesAtATime) {
    Role& player = Put(ECharacterType::EnglandSwordman, Team::TeamB, {0, 0, 0});
    player.m_iId = StaticInfo::PlayerId;
    player.SetEnabled(false);  // he stands there; buttons and pictures are for players who see them
    player.m_pCurrentData.m_fHealth = 5000;
    Match::Instance()->m_pPlayer = &player;
    // Twelve steps of 30 degrees make a ring of radius 5 around the player: i = 3 turns (0, 0, 5)
    // by 90 degrees to (5, 0, 0).
    for (int i = 0; i < 12; ++i) PutSoldier(AngleAxis(30.0f * static_cast<float>(i), {0, 1, 0}) * Vec3(0, 0, 5));
    Run(6);
    EXPECT_LT(HealthOf(player), 5000);
    EXPECT_GT(HealthOf(player), 4500);  // twelve at once take 800
}

TEST_F(Throngs, WhoWasFlungOntoARoofComesDown) {
    Object* roof = World::Create("Roof");
    roof->SetLayer(FindLayer("Ground"));
    roof->AddComponent<BoxCollider>()->SetBox({0, 2, 0}, {5, 4, 5});
    // Built after the box is there, so that the mesh knows the roof.
    World::FindAll<NavMesh>().front()->Build();
    Role& soldier = PutSoldier({0, 0, 10});
    const Role& foe = PutFoe({0, 0, 12});
    Run(0.3f);
    // The box is 4 high around y = 2, so its top is at 4 and he is set right onto it, 12 away from
    // the foe on the ground.
    soldier.DrivableOrSelfSetPos({0, 4, 0});
    Run(15);
    EXPECT_LT(glm::distance(soldier.LocalPosCache(), foe.LocalPosCache()), 4);
}

}  // namespace
}  // namespace brakken
