/*
 * Turns text into placed glyphs with HarfBuzz and draws them with FreeType into the atlas. One
 * face is loaded at first use and shared by all calls. Shape measures in shares of the font size,
 * while Draw makes a picture for each glyph, size and edge and keeps it until the atlas begins a
 * new generation. If the font cannot be loaded, Shape estimates the widths and Draw returns an
 * empty picture.
 */
#include "engine/ui/Font.h"

#include "engine/platform/Log.h"
#include "engine/ui/FreeType.h"

#include <cmath>
#include <unordered_map>

#include <hb-ft.h>
#include <hb.h>

namespace brakken {

FT_Library FreeTypeLibrary() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) Log::Error("Outlines cannot be drawn: FreeType did not start");
        return made;
    }();
    return library;
}

namespace {

constexpr const char* kPath = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

struct Face {
    FT_Face m_pFace = nullptr;
    hb_font_t* m_pShaper = nullptr;
    hb_buffer_t* m_pBuffer = nullptr;
    float m_fUnits = 1;
    std::unordered_map<uint64_t, GlyphPicture> m_pDrawn;
    uint32_t m_iGeneration = 0;

    Face() {
        if (FT_New_Face(FreeTypeLibrary(), kPath, 0, &m_pFace) != 0) {
            m_pFace = nullptr;
            Log::Error(std::string("The font ") + kPath +
                       " cannot be read: texts stay invisible (package fonts-wqy-microhei)");
            return;
        }
        m_fUnits = static_cast<float>(m_pFace->units_per_EM);
        hb_face_t* face = hb_ft_face_create_referenced(m_pFace);
        m_pShaper = hb_font_create(face);
        hb_face_destroy(face);
        m_pBuffer = hb_buffer_create();
    }
    ~Face() {
        hb_buffer_destroy(m_pBuffer);
        hb_font_destroy(m_pShaper);
        if (m_pFace) FT_Done_Face(m_pFace);
    }
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;
};

Face& TheFace() {
    static Face face;
    return face;
}

// Four copies, one to each corner.
Coverage Widen(const FT_Bitmap& glyph, int edge) {
    // The mask grows by the edge on each side: a glyph 10 wide with an edge of 2 needs 14, and its
    // copies begin at 0 and 4.
    const Int2 inner(glyph.width, glyph.rows), size = inner + 2 * edge;
    Coverage mask{size, std::vector<uint8_t>(static_cast<size_t>(size.x * size.y))};
    for (const int down : {0, 2 * edge}) {
        for (const int right : {0, 2 * edge}) {
            for (int y = 0; y < inner.y; ++y) {
                const uint8_t* from = glyph.buffer + y * glyph.pitch;
                uint8_t* to = mask.m_pPixels.data() + (y + down) * size.x + right;
                for (int x = 0; x < inner.x; ++x) {
                    // Overlapping copies strengthen each other without passing 255: on an empty
                    // pixel the glyph's value stays as it is, and 128 over 128 gives 255 - 127 *
                    // 127 / 255 = 192.
                    to[x] = static_cast<uint8_t>(255 - (255 - to[x]) * (255 - from[x]) / 255);
                }
            }
            // Without an edge the four copies would coincide and harden the soft borders.
            if (edge == 0) return mask;
        }
    }
    return mask;
}

}  // namespace

bool Font::IsUsable() {
    return TheFace().m_pFace != nullptr;
}

void Font::Shape(std::string_view text, std::vector<Glyph>& glyphs) {
    glyphs.clear();
    if (text.empty()) return;
    Face& face = TheFace();
    if (!face.m_pFace) {
        // Sizes stay plausible: wide characters are as wide as high, others half of it.
        for (size_t i = 0; i < text.size(); ++i) {
            const auto byte = static_cast<unsigned char>(text[i]);
            if ((byte & 0xc0) == 0x80) continue;
            glyphs.push_back({0, static_cast<uint32_t>(i), byte < 0x80 ? 0.5f : 1.0f, {}});
        }
        return;
    }
    // The buffer is shared between calls. The reset also clears direction and script, so they are
    // set each time.
    hb_buffer_reset(face.m_pBuffer);
    hb_buffer_add_utf8(face.m_pBuffer, text.data(), static_cast<int>(text.size()), 0, static_cast<int>(text.size()));
    hb_buffer_set_direction(face.m_pBuffer, HB_DIRECTION_LTR);
    hb_buffer_set_script(face.m_pBuffer, HB_SCRIPT_HAN);
    hb_shape(face.m_pShaper, face.m_pBuffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(face.m_pBuffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(face.m_pBuffer, &count);
    glyphs.reserve(count);
    for (unsigned i = 0; i < count; ++i) {
        const auto share = [&](hb_position_t units) { return static_cast<float>(units) / face.m_fUnits; };
        glyphs.push_back({infos[i].codepoint,
                          infos[i].cluster,
                          share(places[i].x_advance),
                          {share(places[i].x_offset), share(places[i].y_offset)}});
    }
}

const GlyphPicture& Font::Draw(uint32_t glyph, float pixels, int edge) {
    static const GlyphPicture none;
    Face& face = TheFace();
    if (!face.m_pFace) return none;
    if (face.m_iGeneration != Atlas::Generation()) {
        face.m_pDrawn.clear();
        face.m_iGeneration = Atlas::Generation();
    }
    const auto quarters = static_cast<uint32_t>(std::lround(pixels * 4));
    // The glyph lies from bit 32, the edge from bit 16 and the quarters below. They stay apart
    // only while the edge is from 0 to 65535 and the size below 16384 pixels.
    const uint64_t key = static_cast<uint64_t>(glyph) << 32 | static_cast<uint64_t>(edge) << 16 | quarters;
    const auto known = face.m_pDrawn.find(key);
    if (known != face.m_pDrawn.end()) return known->second;

    GlyphPicture picture;
    // FreeType takes 64ths of a point, at 72 dpi the same as 64ths of a pixel, so a quarter is 16.
    // A size of 13.3 becomes 53 quarters, which is 848 or 13.25 pixels.
    FT_Set_Char_Size(face.m_pFace, 0, quarters * 16, 72, 72);
    if (FT_Load_Glyph(face.m_pFace, glyph, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT) == 0) {
        const FT_GlyphSlot slot = face.m_pFace->glyph;
        // bitmap_top counts upward from the base line, hence the minus: left 1, top 12 and edge 2
        // give (-1, -14).
        picture = {Atlas::Add(Widen(slot->bitmap, edge)), {slot->bitmap_left - edge, -slot->bitmap_top - edge}};
    }
    if (face.m_iGeneration != Atlas::Generation()) return Draw(glyph, pixels, edge);  // the pages were full
    // A glyph that failed to load is kept as an empty picture and not tried again. The reference
    // holds until the next clearing of m_pDrawn.
    return face.m_pDrawn.emplace(key, picture).first->second;
}

float Font::BaseLine() {
    const Face& face = TheFace();
    if (!face.m_pFace) return 0.35f;
    // The descender is negative as a rule: 1900 and -500 at 2048 units give 700 / 2048, about
    // 0.34.
    return static_cast<float>(face.m_pFace->ascender + face.m_pFace->descender) / 2 / face.m_fUnits;
}

}  // namespace brakken
