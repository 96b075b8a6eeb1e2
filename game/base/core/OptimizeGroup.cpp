/*
 * Plays an effect's particle systems by squared distance: an entry counts only while the given
 * distance lies below its own.
 */
#include "game/base/core/OptimizeGroup.h"

#include "engine/render/Particles.h"
#include "engine/scene/Object.h"

namespace brakken {

void OptimizeArray::Describe(Fields& f) {
    f("Systems", &OptimizeArray::m_pParticleSystems);
    f("SqrDistance", &OptimizeArray::m_fSqrDistance);
}

void OptimizeArray::Play() const {
    for (const Ref<ParticleSystem>& system : m_pParticleSystems) system->Play();
}

void OptimizeGroup::PlayFirstInRange(float sqrDistance) const {
    for (const OptimizeArray& entry : m_pOptimizeArray) {
        // Given 50, entries at 100 and 400 both match, and rising order makes this one the
        // nearest.
        if (entry.m_fSqrDistance > sqrDistance) return entry.Play();
    }
}

void OptimizeGroup::PlayAllInRange(float sqrDistance) const {
    for (const OptimizeArray& entry : m_pOptimizeArray) {
        if (entry.m_fSqrDistance > sqrDistance) entry.Play();
    }
}

}  // namespace brakken
