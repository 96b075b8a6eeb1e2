// Everything that is seen, known to scenes and templates by name.
#pragma once

namespace brakken {

void RegisterLook();

// Short notation for scenes, expanded alike at each load:
//     make: {TownWall: {Points: [[-40, -60], [0, -70], [40, -60]], Gate: 1, Nation: 0}}
//     make: {Houses: {From: [4, 0], To: [4, -60], Seed: 3}}          # to the right of that way
//     make: {LineUp: {From: [8, 6], To: [-8, 6], Models: [Guard0, Lord0]}}  # looking to the left of the row
void RegisterSceneMakers();

}  // namespace brakken
