// The empty shell that a gun throws out: spins, clinks once and is gone.
#pragma once

#include "game/core/Clock.h"
#include "game/core/Unit.h"

namespace brakken {

class Body;

class Casing : public PoolUnitBase {
public:
    static void Describe(Fields& f);

    void Update() override;
    void Play();  // when it has been placed

private:
    Vec3 m_vMinForce{0}, m_vMaxForce{0};  // along its own axes
    Vec2 m_vTorque{0};                    // range
    float m_fSpeed = 2500;                // degrees a second
    Ref<Body> m_pRigidbody;
    Clock m_pSoundClock;
};

}  // namespace brakken
