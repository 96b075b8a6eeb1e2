#pragma once

namespace brakken {

// Puts all labels over people and towns where these are seen. Once a frame.
void PlaceLabels();

}  // namespace brakken
