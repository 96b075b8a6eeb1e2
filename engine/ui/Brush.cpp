/*
 * Turns shapes into textured quads, appended to a list that the caller owns. A shape asks FindMask
 * for a mask, which is drawn on the processor the first time and then found again by kind, size,
 * radius, thickness and sign name until the atlas changes its generation. Rounded shapes and
 * shadows stretch a small mask in nine parts, while ribbons, pennons, discs and signs get a mask
 * of their own pixel size. Add writes the quad, and some methods then change the last quad in the
 * list, so they first make sure that one was really added.
 */
#include "engine/ui/Brush.h"

#include "engine/render/Placement.h"
#include "engine/ui/FreeType.h"
#include "engine/ui/Theme.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <tuple>

namespace brakken {

// Masks.

enum class Brush::EMask : uint8_t { Plain, Round, Shadow, Disc, RibbonEnd, RibbonStart, Pennon, Torn, Pointer, Sign };

// Tells masks apart. The sign name is a view, not a copy, and the key stays in a static map, so
// its letters must live as long as the entry. Fields that a kind does not use keep their defaults.
struct Brush::MaskKey {
    EMask m_eMask;
    Int2 m_vSize{4};
    float m_fRadius = 0, m_fThickness = 0;
    std::string_view m_sSign = {};
    auto Tie() const { return std::tie(m_eMask, m_vSize.x, m_vSize.y, m_fRadius, m_fThickness, m_sSign); }
};

namespace {

// Asks for the coverage at the middle of each pixel, hence the half added to x and y. Results
// outside 0 to 1 are clamped, so the callers may return plain distances.
Coverage DrawPixels(Int2 size, const std::function<float(const Vec2&)>& cover) {
    Coverage mask{size, std::vector<uint8_t>(static_cast<size_t>(size.x * size.y))};
    uint8_t* pixel = mask.m_pPixels.data();
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) {
            *pixel++ = static_cast<uint8_t>(std::lround(Clamp01(cover(Vec2(x, y) + 0.5f)) * 255));
        }
    }
    return mask;
}

// How far a point lies outside of a rounded box around the middle.
float DistanceToBox(const Vec2& point, const Vec2& half, float radius) {
    // Above 0 outside, below 0 inside, 0 on the edge. Half 10 by 10 with radius 4, at the point
    // (12, 0): corner is (6, -6), so 6 + 0 - 4 = 2 pixels outside.
    const Vec2 corner = glm::abs(point) - half + radius;
    return glm::length(glm::max(corner, Vec2(0))) + std::min(std::max(corner.x, corner.y), 0.0f) - radius;
}

// FreeType counts in 64ths of a pixel with y upwards, so y is turned over: in a mask 10 high, a
// point at y 0 becomes 640. The outline only points into the local vectors, which therefore must
// last until it is filled.
Coverage DrawPolygon(Int2 size, std::initializer_list<Vec2> points) {
    std::vector<FT_Vector> corners;
    for (const Vec2& point : points) {
        corners.push_back({std::lround(point.x * 64), std::lround((static_cast<float>(size.y) - point.y) * 64)});
    }
    std::vector<char> tags(corners.size(), FT_CURVE_TAG_ON);
    short end = static_cast<short>(corners.size() - 1);
    FT_Outline outline{};
    outline.n_contours = 1;
    outline.n_points = static_cast<short>(corners.size());
    outline.points = corners.data();
    outline.tags = tags.data();
    outline.contours = &end;
    return FillOutline(outline, size);
}

// Pixels around a sign's grid: tips may reach over it.
int MarginOfSign(int size) {
    return size / 6 + 2;
}

}  // namespace

// Gives a reference into the map, good until a later call finds a new generation and clears it. An
// entry made under an older generation would point at a place that may hold another picture by
// now.
const Spot& Brush::FindMask(const MaskKey& key) {
    struct Less {
        bool operator()(const MaskKey& a, const MaskKey& b) const { return a.Tie() < b.Tie(); }
    };
    static std::map<MaskKey, Spot, Less> masks;
    static uint32_t generation = 0;
    if (generation != Atlas::Generation()) {
        masks.clear();
        generation = Atlas::Generation();
    }
    const auto known = masks.find(key);
    if (known != masks.end()) return known->second;

    const Vec2 size(key.m_vSize);
    const float radius = key.m_fRadius, thickness = key.m_fThickness;
    Coverage mask;
    switch (key.m_eMask) {
        case EMask::Plain:
            mask = DrawPixels(key.m_vSize, [](const Vec2&) { return 1.0f; });
            break;
        case EMask::Round:
        case EMask::Disc:
            mask = DrawPixels(key.m_vSize, [&](const Vec2& at) {
                const float out = DistanceToBox(at - size / 2.0f, size / 2.0f, radius);
                // Half a pixel on each side of an edge gives a soft step. With thickness 2 the
                // band lies between 2 pixels inside and the edge: out = -1 gives 1.5, clamped to
                // full, while out = -3 gives -0.5, clamped to nothing. Without a thickness only
                // the outer edge counts.
                return std::min(0.5f - out, thickness > 0 ? out + thickness + 0.5f : 1.0f);
            });
            break;
        case EMask::Shadow: {
            // A box blurred by a bell curve: the product of its two blurred sides, good enough for round corners too.
            const auto side = [&](float at, float length) {
                // Thickness is the blur here, and the bell curve's deviation is half of it. The
                // box's edge lies one blur inside the mask, where about half of the coverage is
                // left.
                const float soft = thickness / 2 * 1.41421356f;
                return (std::erf((at - thickness) / soft) - std::erf((at - length + thickness) / soft)) / 2;
            };
            mask = DrawPixels(key.m_vSize, [&](const Vec2& at) { return side(at.x, size.x) * side(at.y, size.y); });
            break;
        }
        case EMask::RibbonEnd:
            // The notch's point touches the left edge, where the straight middle of the ribbon
            // joins.
            mask = DrawPolygon(key.m_vSize, {{0, 0}, {size.x, 0}, {0, size.y / 2}, {size.x, size.y}, {0, size.y}});
            break;
        case EMask::RibbonStart:
            mask = DrawPolygon(key.m_vSize, {{size.x, 0}, {0, 0}, {size.x, size.y / 2}, {0, size.y}, {size.x, size.y}});
            break;
        case EMask::Pennon:
            mask =
                DrawPolygon(key.m_vSize, {{0, 0}, {size.x, 0}, size, {size.x / 2, size.y - size.x / 5}, {0, size.y}});
            break;
        case EMask::Torn:
            mask = DrawPolygon(key.m_vSize, {{0, 0},
                                             {size.x, 0},
                                             {size.x, size.y * 0.86f},
                                             {size.x * 0.86f, size.y * 0.93f},
                                             {size.x * 0.78f, size.y * 0.82f},
                                             {size.x * 0.62f, size.y},
                                             {size.x * 0.5f, size.y * 0.84f},
                                             {size.x * 0.36f, size.y * 0.92f},
                                             {size.x * 0.24f, size.y * 0.78f},
                                             {size.x * 0.1f, size.y * 0.96f},
                                             {0, size.y * 0.88f}});
            break;
        case EMask::Pointer:
            mask =
                DrawPolygon(key.m_vSize,
                            {{0, 0}, {size.x, 0}, {size.x, size.y * 0.64f}, {size.x / 2, size.y}, {0, size.y * 0.64f}});
            break;
        case EMask::Sign:
            mask = DrawSign(key.m_sSign, key.m_vSize.x, MarginOfSign(key.m_vSize.x));
            break;
    }
    const Spot spot = Atlas::Add(mask);
    if (generation != Atlas::Generation()) return FindMask(key);  // the pages were full and are empty now
    return masks.emplace(key, spot).first->second;
}

// Shapes.

float Brush::Pixels(float units) const {
    // A thin line never vanishes: 0.2 units at scale 1.5 are 0.3 pixels and become 1. Zero and
    // negative values give 0.
    return units > 0 ? std::max(std::round(units * m_fScale), 1.0f) : 0;
}

Brush Brush::Inside(const Vec4& margins) const {
    // Rounded margins keep the inner edges on whole pixels if the outer ones are. x and y are left
    // and top, z and w right and bottom.
    const Vec4 pixels = glm::round(margins * m_fScale);
    const Area whole = Whole();
    return On({whole.m_vMin + Vec2(pixels), whole.m_vMax - Vec2(pixels.z, pixels.w)});
}

// The copy refers to the same list of quads, so what the inner brush draws follows in the same
// order.
Brush Brush::On(const Area& area) const {
    Brush inner = *this;
    inner.m_vCorner = area.m_vMin;
    inner.m_vSize = area.Size();
    return inner;
}

// Does not check for an empty area; the callers do. The reference holds only until the next quad
// is added, as the list may move.
Quad& Brush::Add(const Spot& spot, const Area& area, const Area& source, const Shade& shade) {
    Quad& quad = m_pQuads.emplace_back();
    quad.m_Area = area;
    quad.m_Source = {Vec2(spot.m_vPlace) + source.m_vMin, Vec2(spot.m_vPlace) + source.m_vMax};
    quad.m_iPage = static_cast<int16_t>(spot.m_iPage);
    quad.m_bColored = spot.m_bColored;
    const uint32_t top = PackColor(shade.m_Top), bottom = PackColor(shade.m_Bottom);
    quad.m_iColors = {top, top, bottom, bottom};
    return quad;
}

void Brush::Put(const Spot& spot, const Area& area, const Shade& shade) {
    if (!spot.IsEmpty() && !area.IsEmpty()) Add(spot, area, {Vec2(0), Vec2(spot.m_vSize)}, shade);
}

void Brush::PutOutline(const Spot& spot, const Area& area, const Color& color) {
    if (spot.IsEmpty() || area.IsEmpty()) return;
    Put(spot, area, color);
    // Put tests the same two conditions as above, so the last quad is surely the one just added.
    m_pQuads.back().m_bIsOutline = true;
}

void Brush::PutTexture(uint32_t texture, const Area& area, const Area& source, const Color& color) {
    // The empty spot adds nothing to the source, which thus stays in the outer texture's own
    // measure.
    Quad& quad = Add({}, area, source, color);
    quad.m_iTexture = texture;
}

void Brush::Fill(const Area& area, const Shade& shade) {
    if (area.IsEmpty()) return;
    const Spot& plain = FindMask({EMask::Plain});
    // Takes only the middle 2 by 2 of the 4 by 4 mask, so that linear filtering does not reach the
    // neighbouring pixels of the page.
    if (!plain.IsEmpty()) Add(plain, area, {Vec2(1), Vec2(3)}, shade);
}

void Brush::FillSideways(const Area& area, const Color& left, const Color& right) {
    // The mask is asked for beforehand because Fill adds nothing without it, and the colours would
    // then go to an earlier quad.
    if (area.IsEmpty() || FindMask({EMask::Plain}).IsEmpty()) return;
    Fill(area, left);
    const uint32_t a = PackColor(left), b = PackColor(right);
    m_pQuads.back().m_iColors = {a, b, a, b};
}

void Brush::NineSlice(const Spot& spot, const Area& area, float corner, const Shade& shade, bool isHollow) {
    if (spot.IsEmpty() || area.IsEmpty()) return;
    const Vec2 size = area.Size(), whole(spot.m_vSize);
    // In an area too small for both corners they shrink to half of it, while their source stays
    // whole and is squeezed. At 10 pixels wide and corner 7, each side gets 5 and the middle is
    // skipped as empty.
    const Vec2 edge = glm::min(Vec2(corner), glm::floor(size / 2.0f));
    const std::array<Vec2, 4> to{area.m_vMin, area.m_vMin + edge, area.m_vMax - edge, area.m_vMax};
    const std::array<Vec2, 4> from{Vec2(0), Vec2(corner), whole - corner, whole};
    const auto colorAt = [&](float y) { return Lerp(shade.m_Top, shade.m_Bottom, (y - area.m_vMin.y) / size.y); };
    for (size_t row = 0; row < 3; ++row) {
        // Each row takes its share of the shade, so the colours run on from top to bottom instead
        // of starting over in each part.
        const Shade part(colorAt(to[row].y), colorAt(to[row + 1].y));
        for (size_t column = 0; column < 3; ++column) {
            if (isHollow && row == 1 && column == 1) continue;
            const Area piece{{to[column].x, to[row].y}, {to[column + 1].x, to[row + 1].y}};
            if (piece.IsEmpty()) continue;
            Add(spot, piece, {{from[column].x, from[row].y}, {from[column + 1].x, from[row + 1].y}}, part);
        }
    }
}

void Brush::Round(const Area& area, float radius, const Shade& shade) {
    // Radius 5.2 gives a corner of 7 and a mask of 16: the curve and its soft edge stay within the
    // corners, and 2 plain pixels between them are stretched. The mask does not depend on the
    // area's size.
    const float corner = std::ceil(radius) + 1;
    NineSlice(FindMask({EMask::Round, Int2(static_cast<int>(corner) * 2 + 2), radius}), area, corner, shade, false);
}

void Brush::Frame(const Area& area, float radius, float thickness, const Shade& shade) {
    // The thicker of the two counts, so that the whole border fits into the outer parts. The
    // middle would be empty and is left out.
    const float corner = std::ceil(std::max(radius, thickness)) + 1;
    NineSlice(FindMask({EMask::Round, Int2(static_cast<int>(corner) * 2 + 2), radius, thickness}), area, corner, shade,
              true);
}

void Brush::Shadow(const Area& area, float radius, float blur, const Color& color) {
    // One blur lies outside of the area and the rest of the corner reaches inwards, to where the
    // shadow is nearly even. Radius 8 and blur 6 give a corner of 20 and a mask of 42.
    const float corner = std::ceil(blur * 2 + radius);
    const Spot& spot = FindMask({EMask::Shadow, Int2(static_cast<int>(corner) * 2 + 2), radius, blur});
    // Growing by the blur puts the mask's half-covered line on the area's own edge.
    NineSlice(spot, area.Grown(blur), corner, color, false);
}

namespace {
Int2 WholePixels(const Area& area) {
    // At least 1, so that a sliver 0.3 pixels wide still gets a mask.
    return glm::max(Int2(glm::round(area.Size())), Int2(1));
}
}  // namespace

void Brush::Shape(EMask mask, const Area& area, const Shade& shade) {
    if (!area.IsEmpty()) Put(FindMask({mask, WholePixels(area)}), area, shade);
}

void Brush::Disc(const Area& area, const Color& color, float turn) {
    Ring(area, 0, color, turn);
}

void Brush::Ring(const Area& area, float thickness, const Color& color, float turn) {
    if (area.IsEmpty() || turn <= 0) return;
    const Int2 size = WholePixels(area);
    // Half of the shorter side as radius makes a circle of a square area. Thickness 0 fills it,
    // which is how Disc uses this.
    const Spot& spot = FindMask({EMask::Disc, size, static_cast<float>(std::min(size.x, size.y)) / 2, thickness});
    if (spot.IsEmpty()) return;
    Put(spot, area, color);
    m_pQuads.back().m_fTurn = turn;
    // The corners run from -1 to 1 around the middle, whatever the size in pixels.
    m_pQuads.back().m_Wheel = {Vec2(-1), Vec2(1)};
}

void Brush::Ribbon(const Area& area, EEnds ends, float share, const Shade& shade) {
    if (area.IsEmpty()) return;
    // A short rest shows what is left of its notch.
    const float notch = std::min(std::round(area.Size().y * share), area.Size().x);
    Area middle = area;
    if (ends != EEnds::Straight) {
        middle.m_vMax.x -= notch;
        Shape(EMask::RibbonEnd, {{middle.m_vMax.x, area.m_vMin.y}, area.m_vMax}, shade);
    }
    if (ends == EEnds::Both) {
        middle.m_vMin.x += notch;
        Shape(EMask::RibbonStart, {area.m_vMin, {middle.m_vMin.x, area.m_vMax.y}}, shade);
    }
    Fill(middle, shade);
}

void Brush::Pennon(const Area& area, const Shade& shade) {
    Shape(EMask::Pennon, area, shade);
}
void Brush::TornPennon(const Area& area, const Shade& shade) {
    Shape(EMask::Torn, area, shade);
}
void Brush::Pointer(const Area& area, const Shade& shade) {
    Shape(EMask::Pointer, area, shade);
}

void Brush::Sign(std::string_view name, const Area& area, const Color& color) {
    const float side = std::round(std::min(area.Size().x, area.Size().y));
    if (side < 1) return;
    // Whole pixels for corner and side, so that the mask is not smeared between pixels.
    const Vec2 corner = glm::round(area.Center() - side / 2);
    MaskKey key{EMask::Sign, Int2(static_cast<int>(side))};
    key.m_sSign = name;
    // Grows by the same margin that FindMask gives DrawSign: a side of 24 adds 6 on each edge.
    Put(FindMask(key), Area{corner, corner + side}.Grown(static_cast<float>(MarginOfSign(key.m_vSize.x))), color);
}

void Brush::Coin(const Area& area, float strength) {
    // The coin is laid out on a grid of 24 by 24 units, so its parts keep their proportions at
    // each size.
    const float side = std::round(std::min(area.Size().x, area.Size().y)), unit = side / 24;
    const Vec2 corner = glm::round(area.Center() - side / 2);
    const auto disc = [&](float inset, float down) {
        // Inset shrinks the disc from all sides, down shifts it. At side 48 a unit is 2 pixels, so
        // disc(2.6, -0.5) runs from (5.2, 4.2) to (42.8, 41.8).
        return Area{corner + Vec2(inset, inset + down) * unit, corner + side + Vec2(-inset, down - inset) * unit};
    };
    // Mixes with the ink instead of lowering alpha, since the stacked discs would otherwise show
    // through one another.
    const auto tone = [&](uint32_t color) { return Lerp(Theme::kInk, Tone(color), strength); };
    // Order matters, as later quads cover earlier ones: the dark disc, shifted down, remains
    // visible only as a lower rim.
    Disc(disc(0.6f, 0.6f), tone(0xC98A22));
    Disc(disc(0.6f, -0.5f), tone(0xFFDD63));
    Disc(disc(2.6f, -0.5f), tone(0xE3AE38));
    Disc(disc(3.3f, -0.2f), tone(0xF8CC4E));
    Pennon({corner + Vec2(8.4f, 6.2f) * unit, corner + Vec2(15.6f, 17) * unit}, tone(0xE0A233));
}

}  // namespace brakken
