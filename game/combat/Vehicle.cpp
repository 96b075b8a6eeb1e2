/*
 * Gives a vehicle its own copy of its type's starting values, takes damage off that copy, and
 * refreshes the panel when the local player owns the vehicle.
 */
#include "game/combat/Vehicle.h"

#include "game/characters/Role.h"
#include "game/data/StaticInfo.h"
#include "game/ui/InGamePanel.h"

namespace brakken {

void Vehicle::Init(int id, VehicleType type) {
    m_iId = id;
    m_pInitialData = &StaticInfo::Instance().m_pVehicleInitialData[type];
    m_pCurrentData = *m_pInitialData;
}

void Vehicle::BeHit(float damage) {
    m_pCurrentData.SetHealth(m_pCurrentData.m_fHealth - damage);
    InGamePanel* panel = InGamePanel::Instance();
    if (panel && m_pOwner && m_pOwner->IsLocalPlayer()) panel->RefreshInfo();
}

}  // namespace brakken
