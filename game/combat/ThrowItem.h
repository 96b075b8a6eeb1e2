// Axes and javelins: they fly like arrows, stick where they hit, and can be picked up again.
#pragma once

#include "game/items/Item.h"

namespace brakken {

class TrailRenderer;
struct RayHit;

class ThrowItem : public Item {
public:
    static void Describe(Fields& f);
    void Update() override;
    void OnPush() override;
    void ResetCurrentData() override;
    float Attack() const override;
    void OnChargeStart() override;
    void OnDamage() override;

    bool m_bThrown = false;  // flies or sticks somewhere

private:
    void Fly();
    void Hit(const RayHit& hit);
    void Stick(const RayHit& hit, Transform* to);

    Ref<TrailRenderer> m_pTrailRenderer;  // of the player's throws
    float m_fSpeedY = 0.03f;              // how fast its way bends down
    bool m_bStopped = true;
    Vec3 m_vPosition{0}, m_vDirection{0};
};

class Javelin : public ThrowItem {};

}  // namespace brakken
