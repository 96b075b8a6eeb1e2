#include "BattleField.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

class Ways : public BattleField {};

// A wall too long to go round, too low to stop anybody.
TEST_F(Ways, SoldiersJumpOverLowWalls) {
    Object* wall = World::Create("Wall");
    wall->SetLayer(FindLayer("Ground"));
    wall->AddComponent<BoxCollider>()->SetBox({0, 0.4f, 0}, {200, 0.9f, 0.5f});
    wall->AddComponent<NavLink>()->Set({0, 0, -1.1f}, {0, 0, 1.1f}, 29);
    World::FindAll<NavMesh>().front()->Build();

    Role& foe = Put(ECharacterType::VikingSwordman, Team::TeamB, {0, 0, 9}, 180);
    Role& soldier = Put(ECharacterType::VikingSwordman, Team::TeamA, {2, 0, -9});
    Match::Instance()->m_pPlayer = &foe;
    soldier.m_pBehaviourTree->SetTree("BehaviorTree/CombatArmy");
    float highest = 0;
    for (int i = 0; i < 12 * 60 && soldier.LocalPosCache().z < 2; ++i) {
        soldier.m_bIsVisable = true;  // who isn't seen passes through
        World::RunFrame(0);
        if (std::abs(soldier.LocalPosCache().z) < 0.3f) highest = std::max(highest, soldier.LocalPosCache().y);
    }
    EXPECT_GE(soldier.LocalPosCache().z, 2);
    EXPECT_GT(highest, 0.8f);
}

}  // namespace
}  // namespace brakken
