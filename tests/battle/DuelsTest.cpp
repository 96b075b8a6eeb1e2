/*
 * Lets two equal soldiers fight a hundred seeded duels and checks that neither the one created
 * first nor the other is favoured.
 */
#include "BattleField.h"
#include "game/base/core/FrameTime.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

class Duels : public BattleField {};

// Whoever came into play first.
TEST_F(Duels, EqualsWinAsOftenAsTheyLose) {
    constexpr auto kSoldier = ECharacterType::VikingSwordman;
    int won = 0, lost = 0;
    for (uint32_t seed = 1; seed <= 100; ++seed) {
        Random::Seed(seed);
        FrameTime::m_pAITickOffsetCounterDict.fill(0);  // as in each new match
        Role& first = Put(kSoldier, Team::TeamA, {0, 0, 0});
        Role& second = Put(kSoldier, Team::TeamB, {0, 0, 20}, 180);
        Run(0.2f);
        for (Role* fighter : {&first, &second}) fighter->m_pBehaviourTree->SetTree("BehaviorTree/CombatArmy");
        for (int seconds = 0; seconds < 120 && !first.IsDie() && !second.IsDie(); ++seconds) Run(1);
        // If both have fallen, the duel counts as won and as lost; if time runs out, as neither.
        // The sum therefore shows whether duels come to an end.
        won += second.IsDie();
        lost += first.IsDie();
        for (Role* fighter : {&first, &second}) fighter->Collect();
        Run(0.1f);
    }
    EXPECT_GT(won + lost, 90) << "duels end";
    EXPECT_GT(won, 30);
    EXPECT_GT(lost, 30);
}

}  // namespace
}  // namespace brakken
