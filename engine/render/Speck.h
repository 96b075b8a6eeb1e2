// What is left of far things on weak phones: a few shapes that all share, each stretched to the size of its thing and
// in its mean colour, so that a hundred different ones cost as much as one.
#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Placement.h"

namespace brakken {

struct Instance;

class Speck {
public:
    Speck(const Mesh& mesh, bool isPlant);
    static const Speck& Of(const Mesh& mesh);  // kept with it
    static const Speck& Of(const Mesh& mesh, bool isPlant);

    // The plain one suffices for what is a few pixels high.
    const Mesh& Shape(bool isPlain = false) const { return isPlain ? *m_pPlain : *m_pShape; }
    void Dress(Instance& instance, float width = 1) const;  // that of the thing becomes that of the shape
    std::shared_ptr<Mesh> Bake() const;                     // a mesh of its own, for a map

private:
    Color Mean(const Color (&slots)[kColorSlots]) const;

    MeshPtr m_pShape, m_pPlain;
    Placement m_Stretch;
    Color m_Own{0, 0, 0, 0};  // sum of the corners' own colours
    float m_fShares[kColorSlots] = {};
};

}  // namespace brakken
