/*
 * Plays particle systems whose squared range limit lies beyond a given squared distance, so no
 * square root is needed. A distance equal to a limit is already out of range.
 */
#include "game/core/OptimizeGroup.h"

#include "engine/render/Particles.h"
#include "engine/scene/Object.h"

namespace brakken {

void OptimizeArray::Describe(Fields& f) {
    f("ParticleSystem", &OptimizeArray::m_pParticleSystem);
    f("SqrDistance", &OptimizeArray::m_fSqrDistance);
}

void OptimizeGroup::Describe(Fields& f) {
    f("Particles", &OptimizeGroup::m_pOptimizeArray);
}

// Relies on the rising order: with limits 100 and 400, a distance of 150 plays the second alone.
void OptimizeGroup::PlayFirstInRange(float sqrDistance) const {
    for (const OptimizeArray& entry : m_pOptimizeArray) {
        if (entry.m_fSqrDistance > sqrDistance) return entry.m_pParticleSystem->Play();
    }
}

void OptimizeGroup::PlayAllInRange(float sqrDistance) const {
    for (const OptimizeArray& entry : m_pOptimizeArray) {
        if (entry.m_fSqrDistance > sqrDistance) entry.m_pParticleSystem->Play();
    }
}

}  // namespace brakken
