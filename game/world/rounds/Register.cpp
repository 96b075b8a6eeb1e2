/*
 * Ties the names by which scenes call the parts of a match to the C++ types behind them, and hands
 * on to the functions that add rewards and the one-line forms scenes may write. The order of the
 * parts comes from the second argument: the match has an early number of its own, all generators
 * share kSpawnerOrder, and the rest take the default.
 */
#include "game/world/rounds/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/bodies/match/CharacterGenerator.h"
#include "game/bodies/match/Match.h"
#include "game/world/rounds/Celebrate.h"
#include "game/world/rounds/ChallengeTower.h"
#include "game/world/rounds/Dust.h"
#include "game/world/rounds/PlayerCamera.h"
#include "game/world/rounds/Round.h"

namespace brakken {

void RegisterMatchComponents() {
    // Whatever else a scene holds registers with the match and finds it there.
    constexpr int kMatchOrder = -50;
    // A scene's "Match" becomes a Round, the derived class, which is why Round::Instance can cast
    // Match::Instance to its own type.
    RegisterComponent<Round>("Match", kMatchOrder);

    RegisterComponent<PlayerCamera>("CameraManager");
    RegisterComponent<Celebrate>("Celebrate");
    RegisterComponent<Dust>("Dust");
    RegisterComponent<ChallengeTower>("ChallengeTower");

    RegisterComponent<CharacterTable>("CharacterTable");
    RegisterComponent<AnyTable>("AnyTable");
    RegisterComponent<CharacterGenerator>("CharacterGenerator", kSpawnerOrder);
    RegisterComponent<CharacterIntruderGenerator>("CharacterIntruderGenerator", kSpawnerOrder);
    RegisterComponent<CharacterLadderGenerator>("CharacterLadderGenerator", kSpawnerOrder);
    RegisterComponent<CharacterEscapeLootGenerator>("CharacterEscapeLootGenerator", kSpawnerOrder);
    RegisterComponent<ZombieGenerator>("ZombieGenerator", kSpawnerOrder);
    RegisterComponent<LevelCharacterGenerator>("LevelCharacterGenerator", kSpawnerOrder);
    RegisterComponent<BeastGenerator>("BeastGenerator", kSpawnerOrder);
    RegisterComponent<BeastBossGenerator>("BeastBossGenerator", kSpawnerOrder);
    RegisterComponent<FantasyBeastGenerator>("FantasyBeastGenerator", kSpawnerOrder);
    RegisterComponent<AnyGenerator>("AnyGenerator", kSpawnerOrder);
    RegisterComponent<FerrinGenerator>("FerrinGenerator", kSpawnerOrder);
    RegisterComponent<GeneratorPoint>("GeneratorPoint", kSpawnerOrder);
    // These are not component types: RegisterRanks adds expanders, which turn one written line
    // into many objects.
    RegisterRanks();
    RegisterMantlets();
    RegisterMatchRewards();
}

}  // namespace brakken
