// The pages that the whole interface is drawn from: masks (signs, glyphs, corners) and coloured pictures.
//
// All pages of a kind are one texture, so that a whole canvas takes few draw calls. Without a window nothing is kept.
#pragma once

#include "engine/math/Math.h"
#include "engine/ui/Signs.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace brakken {

class RenderTexture;

// Where a picture lies, in pixels of its page.
struct Spot {
    Int2 m_vPlace{0};
    Int2 m_vSize{0};
    int m_iPage = 0;
    bool m_bColored = false;

    bool IsEmpty() const { return m_vSize.x == 0; }
};

struct Atlas {
    static constexpr int kPageSize = 2048;

    static Spot Add(const Coverage& mask);
    static Spot Add(Int2 size, const uint8_t* rgba);  // top row first; colours not yet multiplied by alpha

    // Drawn on the graphics card, over nothing.
    static Spot Paint(Int2 size, const std::function<void(const RenderTexture& target)>& paint);

    // Counts up when all pages were emptied: whoever keeps spots asks for them anew.
    static uint32_t Generation();
    static void Clear();

    // Brings new pictures to the graphics memory and binds the pages: masks to unit 0, colours to unit 1.
    static void Bind();
};

}  // namespace brakken
