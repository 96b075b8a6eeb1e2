// A thing that flies as a free body once it is thrown, and tells what its way has crossed first.
#pragma once

#include "engine/physics/Physics.h"
#include "game/bodies/items/Item.h"

namespace brakken {

class ProjectileItem : public Item {
public:
    void Update() override;
    // From where it is now, for so many seconds.
    void Launch(const Vec3& force, float seconds, LayerMask hits);

    bool m_bLaunched = false;

protected:
    virtual void OnImpact() {}

    LayerMask m_iHitLayerMask;
    Vec3 m_vPrePos{0};
    RayHit m_vRaycastHit;
};

class CaptureBall : public ProjectileItem {};

}  // namespace brakken
