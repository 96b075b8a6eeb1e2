#include "game/base/look/land/Patchwork.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace brakken {

namespace {
// How wrong it would be to leave out a corner halfway between two others: 1 is just bearable.
float Wrong(const Vertex& corner, const Vertex& a, const Vertex& b, const Coarseness& coarse) {
    const Vec3 normal = corner.Normal() - (a.Normal() + b.Normal()) * 0.5f;
    float worst =
        std::max(std::fabs(corner.m_vPosition.y - (a.m_vPosition.y + b.m_vPosition.y) * 0.5f) / coarse.m_fHeight,
                 glm::length(normal) / coarse.m_fShade);
    for (int i = 0; i < 4; ++i) {
        worst = std::max(worst, std::fabs(static_cast<float>(2 * corner.m_iColor[i] - a.m_iColor[i] - b.m_iColor[i])) /
                                    (2 * coarse.m_fColor));
    }
    return worst;
}

// Right triangles that are halved again and again: their long side runs from a to b, c lies across.
struct Half {
    Int2 a, b, c;
    Int2 Middle() const { return (a + b) / 2; }
    bool IsSmallest() const { return std::abs(a.x - c.x) + std::abs(a.y - c.y) <= 1; }
    Half Left() const { return {c, a, Middle()}; }
    Half Right() const { return {b, c, Middle()}; }
};

class Patches {
public:
    Patches(std::span<const Vertex> corners, int side, const Coarseness& coarse, std::vector<uint32_t>& indices)
        : m_pCorners(corners), m_iSide(side), m_Coarse(coarse), m_pIndices(indices), m_fWrong(corners.size()) {
        const Int2 low(0), high(side);
        const Half halves[] = {{low, high, {side, 0}}, {high, low, {0, side}}};
        // From the smallest up, all of a size before the next: neighbours have to agree on what they leave out.
        for (int depth = 2 * Log2(side) - 1; depth >= 0; --depth) {
            for (const Half& half : halves) Judge(half, depth);
        }
        for (const Half& half : halves) Cut(half);
    }

private:
    static int Log2(int side) { return side > 1 ? 1 + Log2(side / 2) : 0; }
    uint32_t At(const Int2& place) const { return static_cast<uint32_t>(place.y * (m_iSide + 1) + place.x); }

    void Judge(const Half& half, int depth) {
        if (depth > 0) {
            Judge(half.Left(), depth - 1);
            return Judge(half.Right(), depth - 1);
        }
        float& wrong = m_fWrong[At(half.Middle())];
        wrong = std::max(
            wrong, Wrong(m_pCorners[At(half.Middle())], m_pCorners[At(half.a)], m_pCorners[At(half.b)], m_Coarse));
        if (half.Left().IsSmallest()) return;
        wrong = std::max({wrong, m_fWrong[At(half.Left().Middle())], m_fWrong[At(half.Right().Middle())]});
    }

    void Cut(const Half& half) {
        if (!half.IsSmallest() && m_fWrong[At(half.Middle())] > 1) {
            Cut(half.Left());
            return Cut(half.Right());
        }
        m_pIndices.insert(m_pIndices.end(), {At(half.a), At(half.c), At(half.b)});
    }

    std::span<const Vertex> m_pCorners;
    int m_iSide;
    Coarseness m_Coarse;
    std::vector<uint32_t>& m_pIndices;
    std::vector<float> m_fWrong;
};
}  // namespace

void PatchLand(std::span<const Vertex> corners, int side, const Coarseness& coarse, std::vector<uint32_t>& indices) {
    Patches(corners, side, coarse, indices);
}

}  // namespace brakken
