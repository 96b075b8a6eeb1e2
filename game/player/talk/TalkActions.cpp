/*
 * Holds the one table of talk actions, built at its first use.
 */
#include "game/player/talk/TalkActions.h"

namespace brakken {

NamedCalls<void>& TalkActionNames() {
    static NamedCalls<void> names;
    return names;
}

}  // namespace brakken
