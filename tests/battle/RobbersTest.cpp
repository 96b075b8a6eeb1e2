// Whom bandits stop on the map of the war.
#include "BattleField.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"

namespace brakken {
namespace {

using enum ECharacterType;

class Robbers : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        GameManager& game = *GameManager::Instance;
        game.m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
        game.m_bCombat = false;
        game.m_iSceneNumberName = 3;
        // The war is entered on both sides, as each country keeps a record of its own.
        PersistManager::Instance()->m_pCountryPersistDict[Team::TeamG].SetAtWar(Team::TeamA, true);
        PersistManager::Instance()->m_pCountryPersistDict[Team::TeamA].SetAtWar(Team::TeamG, true);
    }
    void TearDown() override {
        GameManager::Instance->m_iSceneNumberName = 0;
        BattleField::TearDown();
    }
    // Sends a lone bandit of TeamG after a traveller with the given number of men. Whether he was
    // stopped is told by m_eStatetInfo leaving None.
    bool IsStopped(int recruits, bool hasGoods) {
        auto record = std::make_shared<CharacterPersist>(NextUnitId(), LostPerson, Team::TeamA);
        record->FlLi.assign(static_cast<size_t>(recruits), EnglandSwordman_Gray);
        Role& rider = *Object::As<Role>(Match::Instance()->CreateCharacter(
            {record->m_iId, LostPerson, Team::TeamA, {0, 0, 0}, kNoRotation, nullptr, record}));
        rider.m_pBehaviourTree->SetTree("");
        // Two empty slots replace whatever his kind brings along, so he has goods only if the test
        // gives him some.
        rider.m_pBackPackDataList.assign(2, StackItem());
        if (hasGoods) AddToList(rider.m_pBackPackDataList, EItemType::Emerald, 3);
        Role& bandit = Put(NoneBaron1, Team::TeamG, {9, 0, 0});
        bandit.m_pBehaviourTree->SetTree("BehaviorTree/LargeMapBandit");
        // Up to 1200 seconds of the game, since the bandit may need many meetings to make up his
        // mind. A test that expects false runs through them all.
        for (int i = 0; i < 1200 && rider.m_eStatetInfo == ETownStateInfo::None; ++i) {
            bandit.DrivableOrSelfSetPos({3, 0, 0});  // he runs, and meets him again
            Run(1);
        }
        const bool isStopped = rider.m_eStatetInfo != ETownStateInfo::None;
        bandit.Collect();
        rider.Collect();
        return isStopped;
    }
};

TEST_F(Robbers, TheyWantGoodsAndCountHisMen) {
    // Three men are few enough even without goods. Forty put the bandit off unless there is
    // something to gain, and four hundred do so in any case.
    EXPECT_TRUE(IsStopped(3, false));
    EXPECT_FALSE(IsStopped(40, false));
    EXPECT_TRUE(IsStopped(40, true));
    EXPECT_FALSE(IsStopped(400, true));
}

}  // namespace
}  // namespace brakken
