#pragma once

namespace brakken {

// What play scripts can do and ask: press, tap, drag, key, type, shot; scene, message, time, player.*, match.*.
void RegisterPlayVerbs();

}  // namespace brakken
