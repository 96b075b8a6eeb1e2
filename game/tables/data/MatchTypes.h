// How a match is played.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

// Values run without gaps from None = 0 to EndlessParkour = 18, the bounds used for its name list.
enum class EMatchConditionFinish {
    None,
    Parkour,
    Soccer,
    Survival,
    TimeLimit,
    Egg,
    Bomb,
    Flag,
    Defend,
    Quest,
    Chicken,
    EscapeLoot,
    Endless,
    CarryingGolem,
    MOBA,
    TeamFight,
    KillAll,
    Strategy,
    EndlessParkour,
};

enum class EBuildLevel { None, Build, Enter };

enum class EMatchState { None, Start, RoundEnd, End };

// The unnamed argument only selects the overload by its type; its value is not used.
std::span<const EnumEntry> EnumEntriesOf(EMatchConditionFinish);
std::span<const EnumEntry> EnumEntriesOf(EBuildLevel);
std::span<const EnumEntry> EnumEntriesOf(EMatchState);

}  // namespace brakken
