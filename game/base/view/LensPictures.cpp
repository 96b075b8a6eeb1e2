/*
 * Computes the lens pictures from formulas instead of loading them. AddLens asks a function for
 * colour and alpha at each place and stores the bytes under a name; Rim and Smooth shape how the
 * cover thickens toward the edges.
 */
#include "game/base/view/LensPictures.h"

#include "engine/render/Noise.h"
#include "engine/ui/Picture.h"

#include <cmath>
#include <string>

namespace brakken {

namespace {

struct Pixel {
    uint32_t m_iColor;
    float m_fAlpha;
};

// 0 up to the first bound, 1 from the second, with a soft start and end between them: Smooth(0.35,
// 1.05, 0.7) is 0.5.
float Smooth(float from, float to, float at) {
    const float t = Clamp01((at - from) / (to - from));
    return t * t * (3 - 2 * t);
}

// Places run from -1 to 1 from edge to edge.
template <class F>
void AddLens(const std::string& name, F&& look) {
    constexpr int kWidth = 192, kHeight = 108;
    std::vector<uint8_t> pixels;
    pixels.reserve(4 * kWidth * kHeight);
    for (int y = 0; y < kHeight; ++y) {
        for (int x = 0; x < kWidth; ++x) {
            // Takes the middle of each pixel, so both sides are alike: x runs from -0.995 to
            // 0.995.
            const Vec2 at{(2 * static_cast<float>(x) + 1) / kWidth - 1, (2 * static_cast<float>(y) + 1) / kHeight - 1};
            const Pixel pixel = look(at);
            for (const int shift : {16, 8, 0}) pixels.push_back(static_cast<uint8_t>(pixel.m_iColor >> shift));
            pixels.push_back(static_cast<uint8_t>(255 * Clamp01(pixel.m_fAlpha)));
        }
    }
    Picture::Add(name, {kWidth, kHeight}, std::move(pixels));
}

// 0 in the middle, 1 at the edges, rounder than the screen.
float Rim(const Vec2& at) {
    // The middle of a side gives 1, a corner 1.26, so corners are covered more.
    return std::pow(std::pow(std::fabs(at.x), 3.0f) + std::pow(std::fabs(at.y), 3.0f), 1 / 3.0f);
}

}  // namespace

void AddLensPictures() {
    for (int i = 0; i < 3; ++i) {
        // The number shifts the noise by 9 each time, which makes three different pictures.
        AddLens("Lens/Blood" + std::to_string(i), [i](const Vec2& at) {
            // Tongues that reach in from the edges, darker at their tips.
            const float lumps = FractalNoise({at.x * 3.2f, at.y * 1.8f, static_cast<float>(i) * 9}, 2);
            const float depth = Rim(at) + 0.55f * (lumps - 0.5f);
            return Pixel{depth < 1.02f ? 0x6E1712u : 0x8E2018u, 0.7f * Smooth(0.92f, 1, depth)};
        });
    }
    AddLens("Lens/Dying", [](const Vec2& at) { return Pixel{0x1E1418, 0.94f * Smooth(0.35f, 1.05f, Rim(at))}; });
    AddLens("Lens/Blind", [](const Vec2& at) {  // bright, but no glaring white
        const auto dim = static_cast<uint32_t>(14 * Smooth(0.2f, 1, Rim(at)));
        // Takes 1 from red and green and 2 from blue for each step. At 14 steps 0xF2EAD8 becomes
        // 0xE4DCBC; no byte falls below 0, so none borrows from its neighbour.
        return Pixel{0xF2EAD8u - dim * 0x010102u, 1};
    });
}

}  // namespace brakken
