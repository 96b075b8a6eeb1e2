// Text as lines of placed glyphs.
//
// Marks colour a part of a text: "<color=red>" or "<color=#FF0000>", ended by "</color>". Lines break at "\n", between
// Chinese characters (punctuation stays with its neighbour) and at blanks; runs of blanks are kept.
#pragma once

#include "engine/math/Math.h"
#include "engine/ui/Font.h"

#include <string>
#include <string_view>
#include <vector>

namespace brakken {

struct TextStyle {
    float m_fSize = 24;
    float m_fLineHeight = 1.5f;  // shares of the size
    float m_fWidth = 0;          // where lines break; 0 for never
    bool m_bEven = false;        // as many lines as needed, all about as long
    int m_iMostLines = 0;        // what does not fit ends in "…"; 0 for any number

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

struct PlacedGlyph {
    uint32_t m_iGlyph = 0;
    int m_iColor = -1;  // index of the mark that colours it
    Vec2 m_vPlace{0};   // of the pen: x from the start of the line, y from the top to the base line, downwards
};

struct TextLine {
    size_t m_iFirst = 0, m_iEnd = 0;  // its glyphs
    float m_fWidth = 0;
};

struct TextLayout {
    std::vector<PlacedGlyph> m_vGlyphs;
    std::vector<TextLine> m_vLines;
    std::vector<Color> m_vColors;
    Vec2 m_vSize{0};  // trailing blanks count, unless a line was broken there

    void Build(std::string_view text, const TextStyle& style);

private:
    void Shorten(const TextStyle& style);
};

// The text without its colour marks.
std::string WithoutMarks(std::string_view text);

// Bytes of the character that begins at `at`, and what it is.
size_t CharacterAt(std::string_view text, size_t at, char32_t& character);
size_t CountCharacters(std::string_view text);

}  // namespace brakken
