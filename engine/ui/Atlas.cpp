/*
 * Packs pictures into the pages of two array textures, one for single-channel masks and one for
 * RGBA pictures with alpha multiplied in. Adding picks a place at once but keeps the pixels in
 * memory; Bind then makes the texture large enough and sends them, so it has to run before new
 * spots are drawn from. Painted pictures skip that queue and are copied on the graphics card. Both
 * kinds share one generation number: when either runs full, both are emptied and the number rises,
 * which makes earlier spots worthless.
 */
#include "engine/ui/Atlas.h"

#include "engine/render/Camera.h"
#include "engine/render/Window.h"

#include <algorithm>

#include <GLES3/gl3.h>

namespace brakken {

namespace {

constexpr int kMaxPages = 8;
constexpr int kGap = 1;  // neighbours must not shine through when a picture is drawn between pixels

// Pages of one format. Pictures stand on shelves: rows as high as their first picture.
class Pages {
public:
    Pages(GLenum unit, GLenum inner, GLenum format, size_t bytes)
        : m_iUnit(unit), m_iInner(inner), m_iFormat(format), m_iBytes(bytes) {}

    bool Place(Int2 size, Spot& spot) {
        const Int2 needed = size + kGap;
        if (std::max(needed.x, needed.y) > Atlas::kPageSize) return false;
        Shelf* best = nullptr;
        for (Shelf& shelf : m_pShelves) {
            if (shelf.m_iHeight < needed.y || shelf.m_iUsed + needed.x > Atlas::kPageSize) continue;
            // Among the shelves with room the lowest wins, as it wastes the least height.
            if (!best || shelf.m_iHeight < best->m_iHeight) best = &shelf;
        }
        // A shelf far too high is passed over: for a needed height of 20 the limit is 20 * 3 / 2 +
        // 4 = 34. New shelves go on the last page only, though older shelves still take pictures.
        if (!best || best->m_iHeight > needed.y * 3 / 2 + 4) {
            // Before the first page the height would seem to fit and the shelf would land on page
            // -1, hence the second test.
            if (m_iTop + needed.y > Atlas::kPageSize || m_iPages == 0) {
                if (m_iPages == kMaxPages) return false;
                ++m_iPages;
                m_iTop = 0;
            }
            best = &m_pShelves.emplace_back(Shelf{m_iPages - 1, m_iTop, needed.y, 0});
            m_iTop += needed.y;
        }
        spot.m_vPlace = {best->m_iUsed, best->m_iTop};
        spot.m_vSize = size;
        spot.m_iPage = best->m_iPage;
        best->m_iUsed += needed.x;
        return true;
    }

    // Takes the pixels until they are sent, with the empty gap at their right and lower edge.
    void Keep(const Spot& spot, const uint8_t* pixels) {
        const size_t row = static_cast<size_t>(spot.m_vSize.x) * m_iBytes, rows = static_cast<size_t>(spot.m_vSize.y);
        const size_t wide = row + kGap * m_iBytes;
        // Starts as zeros, so the gap is sent along as empty pixels.
        std::vector<uint8_t> padded(wide * (rows + kGap));
        for (size_t y = 0; y < rows; ++y) std::copy_n(pixels + y * row, row, padded.data() + y * wide);
        m_pNew.push_back({spot, std::move(padded)});
    }

    // Keeps the texture and its count of stored pages, so that they are filled again without a new
    // allocation. Waiting pixels go too, since their places may be given to others.
    void Empty() {
        m_pShelves.clear();
        m_pNew.clear();
        m_iPages = m_iTop = 0;
    }

    void Bind() {
        glActiveTexture(m_iUnit);
        // Placing only counts pages; the texture follows here, before pixels are sent to them.
        if (m_iPages > m_iStored) Grow();
        glBindTexture(GL_TEXTURE_2D_ARRAY, m_iTexture);
        if (m_pNew.empty()) return;
        // Rows are packed tightly: a mask 5 pixels wide takes 6 bytes a row with its gap, which
        // the default alignment of 4 would misread.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        for (const Arrival& arrival : m_pNew) {
            const Spot& spot = arrival.m_Spot;
            glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, spot.m_vPlace.x, spot.m_vPlace.y, spot.m_iPage,
                            spot.m_vSize.x + kGap, spot.m_vSize.y + kGap, 1, m_iFormat, GL_UNSIGNED_BYTE,
                            arrival.m_pPixels.data());
        }
        m_pNew.clear();
    }

    // Takes over a picture whose lowest row comes first.
    void Copy(uint32_t texture, const Spot& spot) {
        // The page may so far exist only as a number, and growing replaces the texture, so this
        // comes before it is attached.
        Bind();
        GLuint frames[2];
        glGenFramebuffers(2, frames);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frames[0]);
        glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frames[1]);
        glFramebufferTextureLayer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, m_iTexture, 0, spot.m_iPage);
        // The blit runs from to.y up to from.y and so turns the picture over: with 10 rows placed
        // at y 100, source row 0 lands in row 109.
        const Int2 from = spot.m_vPlace, to = spot.m_vPlace + spot.m_vSize;
        glBlitFramebuffer(0, 0, spot.m_vSize.x, spot.m_vSize.y, from.x, to.y, to.x, from.y, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glDeleteFramebuffers(2, frames);
    }

private:
    struct Shelf {
        int m_iPage, m_iTop, m_iHeight, m_iUsed;
    };
    struct Arrival {
        Spot m_Spot;
        std::vector<uint8_t> m_pPixels;
    };

    // Storage from glTexStorage3D cannot be resized, so a larger texture is made and the old pages
    // are copied into it through a framebuffer.
    void Grow() {
        GLuint texture = 0;
        glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
        glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, m_iInner, Atlas::kPageSize, Atlas::kPageSize, m_iPages);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        if (m_iTexture) {
            GLuint source = 0;
            glGenFramebuffers(1, &source);
            glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
            for (int page = 0; page < m_iStored; ++page) {
                glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, m_iTexture, 0, page);
                glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, page, 0, 0, Atlas::kPageSize, Atlas::kPageSize);
            }
            glDeleteFramebuffers(1, &source);
            glDeleteTextures(1, &m_iTexture);
        }
        m_iTexture = texture;
        m_iStored = m_iPages;
    }

    GLenum m_iUnit, m_iInner, m_iFormat;
    size_t m_iBytes;
    std::vector<Shelf> m_pShelves;
    std::vector<Arrival> m_pNew;
    int m_iPages = 0, m_iTop = 0;
    GLuint m_iTexture = 0;
    int m_iStored = 0;  // pages that the texture has
};

Pages& Masks() {
    static Pages pages(GL_TEXTURE0, GL_R8, GL_RED, 1);
    return pages;
}
Pages& Colors() {
    static Pages pages(GL_TEXTURE1, GL_RGBA8, GL_RGBA, 4);
    return pages;
}

// Starts above 0, so that a keeper whose own number starts at 0 finds a difference on its first
// look.
uint32_t s_iGeneration = 1;

// When all pages are full, everything is forgotten; the next frame draws again what is still shown.
Spot PlaceIn(Pages& pages, Int2 size, bool colored) {
    Spot spot;
    if (!Window::IsOpen() || std::min(size.x, size.y) <= 0) return spot;
    if (!pages.Place(size, spot)) {
        Atlas::Clear();
        if (!pages.Place(size, spot)) return {};
    }
    spot.m_bColored = colored;
    return spot;
}

}  // namespace

Spot Atlas::Add(const Coverage& mask) {
    const Spot spot = PlaceIn(Masks(), mask.m_vSize, false);
    if (!spot.IsEmpty()) Masks().Keep(spot, mask.m_pPixels.data());
    return spot;
}

Spot Atlas::Add(Int2 size, const uint8_t* rgba) {
    const Spot spot = PlaceIn(Colors(), size, true);
    if (spot.IsEmpty()) return spot;
    std::vector<uint8_t> pixels(rgba, rgba + static_cast<size_t>(size.x * size.y) * 4);
    for (size_t i = 0; i < pixels.size(); i += 4) {
        for (size_t channel = 0; channel < 3; ++channel) {
            // Rounds down: a channel of 200 at alpha 128 becomes 25600 / 255 = 100. Alpha itself
            // stays as it is.
            pixels[i + channel] = static_cast<uint8_t>(pixels[i + channel] * pixels[i + 3] / 255);
        }
    }
    Colors().Keep(spot, pixels.data());
    return spot;
}

Spot Atlas::Paint(Int2 size, const std::function<void(const RenderTexture&)>& paint) {
    const Spot spot = PlaceIn(Colors(), size, true);
    if (spot.IsEmpty()) return spot;
    const RenderTexture target(size, 4);
    paint(target);
    target.Resolve();
    Colors().Copy(target.Texture(), spot);
    return spot;
}

uint32_t Atlas::Generation() {
    return s_iGeneration;
}

void Atlas::Clear() {
    Masks().Empty();
    Colors().Empty();
    ++s_iGeneration;
}

void Atlas::Bind() {
    Masks().Bind();
    Colors().Bind();
}

}  // namespace brakken
