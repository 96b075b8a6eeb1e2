#include "BattleField.h"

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

TEST_F(Throngs, SoldiersShareOutTheirFoes) {
    const Role& nearest = PutFoe({0, 0, 0});
    const Role& other = PutFoe({0, 0, 10});
    std::vector<const Role*> soldiers;
    for (int i = 0; i < 8; ++i) soldiers.push_back(&PutSoldier({1.5f * static_cast<float>(i) - 5, 0, -10}));
    Run(15);
    const auto countAt = [&](const Role& foe) {
        return std::ranges::count_if(soldiers, [&](const Role* soldier) {
            return glm::distance(soldier->LocalPosCache(), foe.LocalPosCache()) < 4.5f;
        });
    };
    EXPECT_GE(countAt(nearest), 2);
    EXPECT_GE(countAt(other), 2);
}

TEST_F(Throngs, WhoFollowsDoesNotLetHisLeaderFightAlone) {
    Role& leader = Put(ECharacterType::EnglandSwordman, Team::TeamA, {0, 0, 0});
    Role& soldier = PutSoldier({0, 0, -5.5f});
    soldier.m_iCommand = static_cast<int>(CommandKind::FollowMe);
    const Role& foe = PutFoe({0, 0, 1.5f});
    Run(1);
    ASSERT_EQ(soldier.m_pLeaderCharacter.Get(), &leader);
    Run(9);
    EXPECT_LT(HealthOf(foe), 5000);
}

}  // namespace
}  // namespace brakken
