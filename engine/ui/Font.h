// The one font of the interface: shaped text, and glyphs drawn once for each size.
#pragma once

#include "engine/ui/Atlas.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

// One glyph of a shaped text; lengths are shares of the font size.
struct Glyph {
    uint32_t m_iGlyph = 0;
    uint32_t m_iByte = 0;  // where its character begins in the text
    float m_fAdvance = 0;
    Vec2 m_vOffset{0};  // y up
};

struct GlyphPicture {
    Spot m_Spot;
    Int2 m_vOffset{0};  // from the pen on the base line to the upper left corner, y down
};

struct Font {
    // Without its file a message is logged once and texts are measured, but not drawn.
    static bool IsUsable();

    static void Shape(std::string_view text, std::vector<Glyph>& glyphs);
    // The size is rounded to quarters. Widened by `edge` pixels to all sides it is the outline that lies below.
    static const GlyphPicture& Draw(uint32_t glyph, float pixels, int edge = 0);

    // From the middle of a line to its base line, as a share of the font size.
    static float BaseLine();
};

}  // namespace brakken
