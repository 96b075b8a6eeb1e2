// The particles of one effect, for near and far. Entries stand in rising order of distance.
#pragma once

#include "engine/scene/Fields.h"

#include <vector>

namespace brakken {

class ParticleSystem;

struct OptimizeArray {
    static void Describe(Fields& f);
    void Play() const;

    std::vector<Ref<ParticleSystem>> m_pParticleSystems;
    float m_fSqrDistance = 0;  // from the camera; plays nearer than that
};

struct OptimizeGroup {
    void PlayFirstInRange(float sqrDistance) const;
    void PlayAllInRange(float sqrDistance) const;

    std::vector<OptimizeArray> m_pOptimizeArray;
};

// Authored as the list of its entries.
template <>
struct FieldTraits<OptimizeGroup> {
    static void Read(OptimizeGroup& field, const Value& value, ContentReader& reader) {
        FieldTraits<std::vector<OptimizeArray>>::Read(field.m_pOptimizeArray, value, reader);
    }
    static void Copy(OptimizeGroup& to, const OptimizeGroup& from, const CopyMap& map) {
        FieldTraits<std::vector<OptimizeArray>>::Copy(to.m_pOptimizeArray, from.m_pOptimizeArray, map);
    }
};

}  // namespace brakken
