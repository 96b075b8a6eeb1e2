// The tank and the helicopter. Whoever drives one also fires its gun.
#pragma once

#include "game/kinds/driving/Vehicle.h"

namespace brakken {

class ParticleSystem;
class Turret;

// The turret may be absent, and each use in the tank asks for it first.
class Tank : public Vehicle {
public:
    static void Describe(Fields& f);
    void Init(int id, VehicleType type) override;
    void OnFirstFrame() override;
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    void SetToInactive() override;

private:
    Ref<Turret> m_pTurret;
};

class Helicopter : public Vehicle {
public:
    static void Describe(Fields& f);
    void Init(int id, VehicleType type) override;
    void Update() override;
    void PhysicsUpdate() override;
    void Move(const Vec3& target) override;
    void StopMove() override;
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    void SetToInactive() override;

protected:
    // The rotor's share of full speed, from 0 to 1, so it still falls off gradually after the
    // pilot has left.
    float Effort() const override { return m_fRotorSpeed; }

private:
    void Fly(Body& body, float step);
    float HeightAbove(LayerMask layers) const;
    float RiseToCruise() const;
    // A factor for the whole way to the target, not the length of the stick itself.
    float ShareOfApproach(float distance) const;
    void BlowDust();

    Ref<Turret> m_pTurret;
    Ref<Transform> m_pBladeMain, m_pBladeBladeBack, m_pLean;
    Ref<ParticleSystem> m_pWash;                       // what the rotor blows up from the ground
    float m_fFastest = 14, m_fClimb = 5, m_fSink = 7;  // m/s
    float m_fTurn = 80;                                // degrees a second
    // Update alone changes it; Fly and BlowDust read it.
    float m_fRotorSpeed = 0;
    // Written by Move and read in the physics step, so Fly goes on with the last wish until Move
    // is called again.
    Vec3 m_vToWardDir{0}, m_vMoveForce{0};
    // The smoothed acceleration in the helicopter's own axes, used only to tilt the model.
    Vec3 m_vLean{0};
};

}  // namespace brakken
