// Cars of the scenery, on a round of their own. Beside the player they drive on their wheels and can be pushed; farther
// away they slide along their way, and from afar each is one mesh.
#pragma once

#include "game/base/core/Unit.h"

#include <vector>

namespace brakken {

class Body;
class NavAgent;
class VehiclePoint;
class Wheel;

class SimpleVehicle : public Unit {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;
    void PhysicsUpdate() override;
    virtual void StopMove();

    static float EstimateMaxTorque(float topSpeed, float mass, float radius, float acceleration, size_t wheels);

    std::vector<Ref<VehiclePoint>> m_pVehiclePointList;  // its round; two at random when empty

private:
    void MergeMeshes();
    void Show(bool near);
    void Advance();
    void SetByWheels(bool byWheels);
    void RollWheels();
    void Drive();

    std::vector<Ref<Wheel>> m_pWheelsLeft, m_pWheelsRight;
    std::vector<Ref<Object>> m_pGlassArray;  // kept apart from the merged mesh
    Ref<Object> m_pModelGo, m_pModelLodGo;
    Ref<NavAgent> m_pAgent;
    Ref<Body> m_pBody;
    Vec3 m_vTargetPos{0};
    int m_iPointIndex = 0;
    float m_fMaxTorque = 5000, m_fTopSpeed = 0;
    float m_fBrakeTorque = 0, m_fLeftMotorTorque = 0, m_fRightMotorTorque = 0, m_fStiffness = 1;
    float m_fRolled = 0;  // metres
    int m_iMoveTickOffset = 0;
    enum class EShown { Nothing, Near, Far } m_eShown = EShown::Nothing;
};

}  // namespace brakken
