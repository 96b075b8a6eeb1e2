/*
 * Fills the static tables in a fixed order: StaticInfo is initialised before the catalogs, and the
 * skills come ahead of the characters, whose descriptions are put together from them.
 */
#include "game/tables/catalogs/Catalogs.h"

#include "game/tables/catalogs/Characters.h"
#include "game/tables/catalogs/ItemCatalog.h"
#include "game/tables/catalogs/WorldCatalogs.h"
#include "game/tables/data/ArmyTable.h"
#include "game/tables/data/PropTable.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void FillCatalogs() {
    StaticInfo::Instance().Init();
    FillMagicCatalog();
    ItemCatalog::Instance().Fill();
    FillPropTable();
    FillVehicleCatalog();
    FillArmyTable();
    FillCharacterCatalog();
    FillTownCatalog();
}

}  // namespace brakken
