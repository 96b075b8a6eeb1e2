/*
 * Gathers the registration of parts, plants, buildings, figures, land and the rest of the look
 * behind one call, so that a caller needs none of their headers.
 */
#include "game/look/Look.h"

#include "game/look/Buildings.h"
#include "game/look/Figures.h"
#include "game/look/Fittings.h"
#include "game/look/Gallery.h"
#include "game/look/Landscape.h"
#include "game/look/Machines.h"
#include "game/look/Parts.h"
#include "game/look/Plants.h"
#include "game/look/Props.h"

namespace brakken {

void RegisterLook() {
    RegisterParts();
    RegisterPlants();
    RegisterProps();
    RegisterFittings();
    RegisterBuildings();
    RegisterMachines();
    RegisterFigures();
    RegisterLandComponents();
    RegisterSceneMakers();
    RegisterGallery();
}

}  // namespace brakken
