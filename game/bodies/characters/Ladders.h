// How those climb who are led by a tree: where their way leads up a ladder, as the player does. One is on it at a time,
// two wait for him, and the rest goes another way.
#pragma once

namespace brakken {

class Role;

bool WaitsForLadder(Role& role);  // or gets on it just now; else he walks on, toward it or another way
void TakeHold(Role& role);
void LetGoOfLadder(Role& role);

}  // namespace brakken
