/*
 * Gives the names of the match enums by handing DeclaredEntries the first and last enumerator of
 * each. A value appended to an enum must replace the last bound here.
 */
#include "game/tables/data/MatchTypes.h"

#include "engine/text/DeclaredNames.h"

namespace brakken {

std::span<const EnumEntry> EnumEntriesOf(EMatchConditionFinish) {
    return DeclaredEntries<EMatchConditionFinish, EMatchConditionFinish::None, EMatchConditionFinish::EndlessParkour>();
}
std::span<const EnumEntry> EnumEntriesOf(EBuildLevel) {
    return DeclaredEntries<EBuildLevel, EBuildLevel::None, EBuildLevel::Enter>();
}
std::span<const EnumEntry> EnumEntriesOf(EMatchState) {
    return DeclaredEntries<EMatchState, EMatchState::None, EMatchState::End>();
}

}  // namespace brakken
