/*
 * Keeps one finder function per kind in a table; registering a kind again replaces its finder, an
 * unregistered kind finds nothing.
 */
#include "game/base/core/Usable.h"

#include <array>

namespace brakken {

namespace {
std::array<FindNearby, static_cast<size_t>(Nearby::Count)> s_Finders{};
}

void RegisterNearby(Nearby kind, FindNearby find) {
    s_Finders[static_cast<size_t>(kind)] = find;
}

Usable* NearestOf(Nearby kind, Role& user) {
    const FindNearby find = s_Finders[static_cast<size_t>(kind)];
    return find ? find(user) : nullptr;
}

}  // namespace brakken
