/*
 * Builds the table of item records and hands out attack parameters shared by speed. Fill runs the
 * family functions in order, converts ranges and attacks in one pass, then adds the vehicle and
 * mounted guns, which that pass therefore doesn't touch.
 */
#include "game/tables/catalogs/ItemCatalog.h"

#include "game/tables/catalogs/Items.h"

#include <algorithm>

namespace brakken {

ItemCatalog::ItemCatalog() = default;

ItemCatalog& ItemCatalog::Instance() {
    static ItemCatalog instance;
    return instance;
}

const std::shared_ptr<ComplexParam>& ItemCatalog::SharedParam(float speed) {
    std::shared_ptr<ComplexParam>& param = m_pSharedParam[speed];
    if (!param) {
        param = std::make_shared<ComplexParam>();
        param->m_fAnimationSpeed = speed;
    }
    return param;
}

void ItemCatalog::Fill() {
    // Parameters already handed out are set back to the speed of their key, since their holders
    // share the same objects.
    for (const auto& [speed, param] : m_pSharedParam) param->m_fAnimationSpeed = speed;

    AddArrowsAndPlainBows();
    AddBags();
    AddHands();
    AddThrownWeapons();
    AddResourceGroups();
    AddResources();
    AddMachineParts();
    AddPaws();
    AddDemonSword();
    AddBells();
    AddWoodenStick();
    AddWoodenShield();
    AddArmor();
    AddMeleeWeapons();
    AddShields();
    AddBowsAndCrossbows();
    AddStaves();
    AddTalentBook();
    AddWhiteBuildingPieces();
    AddMaterials();
    AddCompasses();
    AddCrates();
    AddDiagrams();
    AddStations();
    AddGradedBuildingPieces();
    AddCrops();

    // Prices and texts quote reach and attack as the tables have them; fights count with the squared and the lesser
    // one.
    for (ItemInitial& item : StaticInfo::Instance().m_pItemInitialData) {
        // A reach of 2 becomes 4, while 1 is raised to 1.5. The pass must run once per record, or
        // values would be squared and cut again.
        item.m_fSqrRange = std::max(item.m_fSqrRange * item.m_fSqrRange, 1.5f);
        item.m_ustPickUpCount = std::max<uint16_t>(item.m_ustPickUpCount, 1);
        item.m_fAttack *= 0.8f;
        StaticInfo::MaxItemPrice = std::max(StaticInfo::MaxItemPrice, item.m_iPrice);
    }
    AddVehicleGuns();
    AddMountedGuns();
}

}  // namespace brakken
