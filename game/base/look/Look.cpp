#include "game/base/look/Look.h"

#include "game/base/look/Buildings.h"
#include "game/base/look/Figures.h"
#include "game/base/look/Fittings.h"
#include "game/base/look/Gallery.h"
#include "game/base/look/Landscape.h"
#include "game/base/look/Machines.h"
#include "game/base/look/Parts.h"
#include "game/base/look/Plants.h"
#include "game/base/look/Props.h"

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
