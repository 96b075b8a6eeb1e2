#pragma once

namespace brakken {

void RegisterPlaces();
void TickPlaces();  // in each frame of a match
void RegisterMarks();
void RegisterCompass();
void RegisterModeObjects();

// What scenes write in one line: `make: {Grove: ...}`.
void RegisterGrove();
void RegisterFlocks();
void RegisterFowl();
void RegisterTownspeople();
void RegisterPropMaker();
void RegisterHomes();
void RegisterStorehouse();
void RegisterCounters();
void RegisterWayMakers();

}  // namespace brakken
