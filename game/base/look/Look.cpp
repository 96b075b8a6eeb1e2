/*
 * Gathers the registrations of parts, plants, props, fittings, buildings, machines, figures, land
 * components, scene makers and the gallery behind one call, so that a program has a single thing
 * to do before it refers to them by name.
 */
#include "game/base/look/Look.h"

#include "game/base/look/Gallery.h"
#include "game/base/look/figures/Figures.h"
#include "game/base/look/figures/Parts.h"
#include "game/base/look/land/Landscape.h"
#include "game/base/look/land/Plants.h"
#include "game/base/look/places/Buildings.h"
#include "game/base/look/places/Fittings.h"
#include "game/base/look/places/Machines.h"
#include "game/base/look/places/Props.h"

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
