// Ten thousand people come and go; what they leave behind would fill a phone one day.
#include "BattleField.h"
#include "game/tables/data/CharacterList.h"

#include <malloc.h>

namespace brakken {
namespace {

class Crowds : public BattleField {
protected:
    static void ComeAndGo(int rounds) {
        constexpr int kAtOnce = 100;
        constexpr ECharacterType kTypes[] = {ECharacterType::FranceArcher, ECharacterType::EnglandArcher};
        for (int round = 0; round < rounds; ++round) {
            std::vector<Role*> people;
            for (int i = 0; i < kAtOnce; ++i) {
                const Team team = i % 2 ? Team::TeamA : Team::TeamB;
                const Vec3 place(2.0f * static_cast<float>(i / 10), 0, 2.0f * static_cast<float>(i % 10));
                people.push_back(&Put(kTypes[i / 2 % 2], team, place));
            }
            for (int frame = 0; frame < 3; ++frame) World::RunFrame(0);
            for (Role* role : people) role->Collect();
            World::RunFrame(0);
        }
    }
};

TEST_F(Crowds, TenThousandLivesLeaveNoMemoryBehind) {
    ComeAndGo(10);
    const size_t before = mallinfo2().uordblks;
    ComeAndGo(100);
    constexpr size_t kScore = 200;  // bytes: what each has done is told when the match ends
    EXPECT_LT(mallinfo2().uordblks, before + 10000 * kScore);
}

}  // namespace
}  // namespace brakken
