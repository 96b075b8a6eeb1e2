/*
 * Fills the item tables group by group, then adjusts the finished records in one pass. The shared
 * parameters exist from construction on and Fill only writes their speeds, so pointers handed out
 * earlier stay valid.
 */
#include "game/catalogs/ItemCatalog.h"

#include "game/catalogs/Items.h"

#include <algorithm>

namespace brakken {

// Speeds of the shared parameters, in their order.
static constexpr std::array kSharedSpeeds{0.47f, 0.7f, 0.3f,  0.42f, 0.63f, 0.72f, 0.27f,
                                          0.8f,  0.9f, 1.05f, 1.2f,  0.45f, 1.5f,  0.5f};

ItemCatalog::ItemCatalog() {
    for (auto& param : m_pSharedParam) param = std::make_shared<ComplexParam>();
}

ItemCatalog& ItemCatalog::Instance() {
    static ItemCatalog instance;
    return instance;
}

// Finds the speed by exact comparison, so callers must pass a value from kSharedSpeeds: 1.2f gives
// place 10. An unknown speed gives place 14, one past the last speed.
const std::shared_ptr<ComplexParam>& ItemCatalog::SharedParam(float speed) const {
    const auto place = std::ranges::find(kSharedSpeeds, speed);
    return m_pSharedParam.at(static_cast<size_t>(place - kSharedSpeeds.begin()));
}

void ItemCatalog::Fill() {
    for (size_t i = 0; i < m_pSharedParam.size(); ++i) m_pSharedParam[i]->m_fAnimationSpeed = kSharedSpeeds[i];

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

    // Changes the records in place, so a second pass over them would square the range again. A
    // range of 1 becomes 1.5, one of 2 becomes 4; an attack of 10 becomes 8.
    for (ItemInitial& item : StaticInfo::Instance().m_pItemInitialData) {
        item.m_fSqrRange = std::max(item.m_fSqrRange * item.m_fSqrRange, 1.5f);
        item.m_ustPickUpCount = std::max<uint16_t>(item.m_ustPickUpCount, 1);
        item.m_fAttack *= 0.8f;
        StaticInfo::MaxItemPrice = std::max(StaticInfo::MaxItemPrice, item.m_iPrice);
    }
    // Comes after the loop, so records added here keep their numbers as written and do not count
    // for MaxItemPrice.
    AddVehicleGuns();
}

}  // namespace brakken
