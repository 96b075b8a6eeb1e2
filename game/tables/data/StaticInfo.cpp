/*
 * Holds the single StaticInfo, made on first use; Init empties its tables, which must happen
 * before they are filled again.
 */
#include "game/tables/data/StaticInfo.h"

namespace brakken {

StaticInfo& StaticInfo::Instance() {
    static StaticInfo instance;
    return instance;
}

void StaticInfo::Init() {
    m_pCharacterInitialData.Clear();
    m_pMagicInitialData.Clear();
    m_pItemInitialData.Clear();
    m_pVehicleInitialData.Clear();
    m_pTownInitialData.Clear();
    m_pArmyInitialData.Clear();
    m_pPropInitialData.Clear();
    MaxItemPrice = 0;
}

}  // namespace brakken
