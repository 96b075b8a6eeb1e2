// Triangles for a square of land: few where it is even, more where it bends or its colour changes.
#pragma once

#include "engine/render/Mesh.h"

#include <span>

namespace brakken {

// What may be left out: heights may be so many metres off, light and colours may differ by so much.
struct Coarseness {
    float m_fHeight = 0.01f, m_fShade = 0.06f, m_fColor = 4;
};

// Its corners stand row by row, `side` + 1 in each; `side` is a power of two.
void PatchLand(std::span<const Vertex> corners, int side, const Coarseness& coarse, std::vector<uint32_t>& indices);

}  // namespace brakken
