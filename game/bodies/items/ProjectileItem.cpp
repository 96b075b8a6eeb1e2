/*
 * Flies a thrown item and checks its way. Launch frees the body, pushes it and starts the clock;
 * Update then tests the line from the last place to the present one, so that a fast item cannot
 * skip a thin target between two frames.
 */
#include "game/bodies/items/ProjectileItem.h"

#include "engine/physics/Body.h"

namespace brakken {

void ProjectileItem::Launch(const Vec3& force, float seconds, LayerMask hits) {
    m_vPrePos = GetTransform().Position();
    m_iHitLayerMask = hits;
    m_pFrequencyClock.Restart(seconds);
    SetIsKinematicRigidbody(false);
    if (Body* body = m_pRigidbody.Get()) body->AddForce(force);
    m_bLaunched = true;
    SetEnabled(true);
}

void ProjectileItem::Update() {
    if (!m_bLaunched) return Item::Update();
    if (m_pFrequencyClock.CheckFire()) {
        // Cleared before Collect, so that the item starts as an ordinary one if used again.
        m_bLaunched = false;
        return Collect();
    }
    const Vec3 place = GetTransform().Position();
    m_vRaycastHit = Physics::Linecast(m_vPrePos, place, m_iHitLayerMask);
    m_vPrePos = place;
    if (m_vRaycastHit) OnImpact();
}

}  // namespace brakken
