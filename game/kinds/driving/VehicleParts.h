// What hangs on vehicles: the places before and behind in which they run people down, and the wheels as they are seen.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/Unit.h"

#include <vector>

namespace brakken {

class MeshRenderer;
class Vehicle;
class Wheel;

void DriveWheels(const std::vector<Ref<Wheel>>& wheels, float motorTorque, float brakeTorque, float grip);

class VehicleDamageArea : public Component {
public:
    static void Describe(Fields& f);
    void OnTriggerEnter(const Contact& contact) override;

private:
    Ref<Vehicle> m_pVehicle;
    float m_fAttack = 200, m_fForce = 5000;
    Clock m_pHitClock{1};
};

// Shows wheels as they spring and roll, and the track around them.
class RunningGear : public Component {
public:
    static void Describe(Fields& f);
    void LateUpdate() override;

private:
    std::vector<Ref<Wheel>> m_pWheels;  // the child of each is seen
    std::vector<Ref<Transform>> m_pRollers;
    Ref<MeshRenderer> m_pTrack;
    float m_fLastRolled = 0, m_fWay = 0;
};

}  // namespace brakken
