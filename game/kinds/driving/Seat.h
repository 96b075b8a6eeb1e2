// Room for somebody who rides along on a vehicle. He keeps his weapon and shoots from there; archers who stand beside a
// vehicle of their side climb up by themselves.
#pragma once

#include "game/base/core/Unit.h"
#include "game/bodies/characters/IDrivable.h"

namespace brakken {

class Vehicle;

class Seat : public Unit, public IDrivable {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;

    void Move(const Vec3&) override {}
    void StopMove() override {}
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    bool IsUsable() const override;
    bool OwnerIsHidden() const override { return false; }

    Ref<Vehicle> m_pVehicle;
    LivingRef<Role> m_pOwner;

private:
    void Carry(Role& rider);
    void TakeArcher();

    int m_iTickOffset = 0;
};

}  // namespace brakken
