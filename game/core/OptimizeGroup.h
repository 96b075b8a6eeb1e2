// The particles of one effect, for near and far. Entries stand in rising order of distance.
#pragma once

#include "engine/scene/Fields.h"

#include <vector>

namespace brakken {

class ParticleSystem;

struct OptimizeArray {
    static void Describe(Fields& f);
    Ref<ParticleSystem> m_pParticleSystem;
    float m_fSqrDistance = 0;  // from the camera; plays nearer than that
};

struct OptimizeGroup {
    static void Describe(Fields& f);
    void PlayFirstInRange(float sqrDistance) const;
    void PlayAllInRange(float sqrDistance) const;

    std::vector<OptimizeArray> m_pOptimizeArray;
};

}  // namespace brakken
