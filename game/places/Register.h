#pragma once

namespace brakken {

void RegisterPlaces();
void TickPlaces();  // in each frame of a match

}  // namespace brakken
