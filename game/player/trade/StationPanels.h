#pragma once

namespace brakken {

// Opens the panels of buildings that the player uses, and shows how far their work is.
void RegisterStationPanels();

}  // namespace brakken
