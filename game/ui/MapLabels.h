// Labels over people and towns.
#pragma once

namespace brakken {

void PlaceLabels();  // once a frame

}  // namespace brakken
