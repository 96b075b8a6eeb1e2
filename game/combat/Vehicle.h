// What is driven and can be shot to pieces, as others see it.
#pragma once

#include "game/combat/IDrivable.h"
#include "game/core/Unit.h"
#include "game/data/TownTypes.h"
#include "game/data/WorldRecords.h"

namespace brakken {

class Vehicle : public Unit, public IDrivable {
public:
    virtual void Init(int id, VehicleType type);  // in full health, before its first frame
    bool IsDie() const override { return m_pCurrentData.m_fHealth <= 0; }
    bool IsUsable() const override { return !IsDie() && !m_pOwner; }
    bool OwnerIsHidden() const override { return true; }
    virtual void BeHit(float damage);

    const VehicleData* m_pInitialData = nullptr;
    VehicleData m_pCurrentData;
    Ref<Role> m_pOwner;  // who drives it
    Team m_eTeam = Team::None;
};

}  // namespace brakken
