// Draws land: squares within squares, of which far ones are shown whole and coarse.
#pragma once

#include "engine/render/Renderer.h"

#include <cstdint>
#include <vector>

namespace brakken {

class LandRenderer : public Drawable {
public:
    struct Square {
        MeshPtr m_pMesh;
        float m_fEnoughFrom = 0;  // metres from which it takes the place of its parts
        std::vector<Square> m_pParts;

        float m_fFarShare = 1;  // while one changes into the other
        int64_t m_iSeenFrame = -2;
    };
    std::vector<Square> m_pSquares;

    void Collect(DrawList& list) override;

private:
    static void Show(DrawList& list, Square& square, uint8_t fade);
};

}  // namespace brakken
