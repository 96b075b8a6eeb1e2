#pragma once

namespace brakken {

class Compositor;

// Opens the panels of buildings that the player uses, and shows how far their work is.
void RegisterStationPanels();

// What a machine is to make by itself from now on.
void ChooseProduct(Compositor& machine);

}  // namespace brakken
