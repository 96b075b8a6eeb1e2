#pragma once

namespace brakken {

// What play scripts can do and ask: press, tap, drag, key, shot; scene, time, player.*, match.*.
void RegisterPlayVerbs();

}  // namespace brakken
