/*
 * Lists the entries of two enums from None to End; the unnamed parameter only chooses the
 * overload.
 */
#include "game/bodies/characters/Actions.h"

#include "engine/text/DeclaredNames.h"

namespace brakken {

std::span<const EnumEntry> EnumEntriesOf(AnimatorAction) {
    return DeclaredEntries<AnimatorAction, AnimatorAction::None, AnimatorAction::End>();
}

std::span<const EnumEntry> EnumEntriesOf(CommandKind) {
    return DeclaredEntries<CommandKind, CommandKind::None, CommandKind::End>();
}

}  // namespace brakken
