#pragma once

namespace brakken {

class Build;

void RegisterBuilding();
void RegisterBuildSave();
void RegisterBuildYard();
void RegisterConveyorThing();

// Puts up what stands in this town: once, before anybody comes into the match.
void LoadBuild();
// The last lantern, beside which the player comes back; none when there is none.
const Build* FindHome();

}  // namespace brakken
