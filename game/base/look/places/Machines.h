// Machines that a clever tinkerer built of oak, iron, brass and canvas: "Machine/TankHull", "Machine/HelicopterRotor".
// Each also comes burnt out: "Machine/TankHullWreck". Metres; a whole vehicle stands on the origin and looks forward.
#pragma once

#include "engine/render/Mesh.h"

namespace brakken {

inline constexpr int kTrackPhases = 6;       // "Machine/TankTrack0" to 5: shown in turn, the track runs
inline constexpr float kTrackWidth = 0.46f;  // metres
float TrackPitch();                          // from one link to the next

void RegisterMachines();
MeshPtr FindWreck(const MeshPtr& machine);  // how that mesh looks after a fire; none for others

}  // namespace brakken
