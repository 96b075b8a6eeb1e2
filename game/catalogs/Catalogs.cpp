/*
 * Fills the game's shared tables in one fixed sequence, starting with StaticInfo. Keep the order
 * unless the fill functions are known not to read each other's tables.
 */
#include "game/catalogs/Catalogs.h"

#include "game/catalogs/Characters.h"
#include "game/catalogs/ItemCatalog.h"
#include "game/catalogs/WorldCatalogs.h"
#include "game/data/ArmyTable.h"
#include "game/data/PropTable.h"
#include "game/data/StaticInfo.h"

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
