// Draws the few shapes that the interface is made of, as textured quads in real pixels.
//
// Coordinates start at the widget's upper left corner, x right and y down. Every mask is drawn once for its size, so
// that edges stay sharp.
#pragma once

#include "engine/math/Math.h"
#include "engine/ui/Atlas.h"

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

namespace brakken {

struct Area {
    Vec2 m_vMin{0}, m_vMax{0};
    Vec2 Size() const { return m_vMax - m_vMin; }
    Vec2 Center() const { return (m_vMin + m_vMax) * 0.5f; }
    Area Grown(float by) const { return {m_vMin - by, m_vMax + by}; }
    bool IsEmpty() const { return m_vMax.x <= m_vMin.x || m_vMax.y <= m_vMin.y; }
    bool Contains(const Vec2& point) const {
        return point.x >= m_vMin.x && point.x < m_vMax.x && point.y >= m_vMin.y && point.y < m_vMax.y;
    }
    friend Area Overlap(const Area& a, const Area& b) {
        return {glm::max(a.m_vMin, b.m_vMin), glm::min(a.m_vMax, b.m_vMax)};
    }
};

// From above to below.
struct Shade {
    Color m_Top, m_Bottom;
    Shade(const Color& color) : m_Top(color), m_Bottom(color) {}
    Shade(const Color& top, const Color& bottom) : m_Top(top), m_Bottom(bottom) {}
};

struct Quad {
    Area m_Area;
    Area m_Source;                        // in pixels of the page; the whole picture (0 to 1) for an outer texture
    Area m_Wheel{{0, 0}, {0, 0}};         // for a part of a turn: where the corners lie from its middle
    float m_fTurn = 1;                    // how much of it shows, clockwise from the top
    std::array<uint32_t, 4> m_iColors{};  // upper left and right, lower left and right
    uint32_t m_iTexture = 0;              // an outer texture instead of the pages
    int16_t m_iPage = 0;
    bool m_bColored = false;
    bool m_bIsOutline = false;  // of a coloured picture only where it is, in the colour of the quad
};

enum class EEnds : uint8_t { Straight, Right, Both };

class Brush {
public:
    Brush(std::vector<Quad>& quads, const Vec2& size, float scale) : m_pQuads(quads), m_vSize(size), m_fScale(scale) {}

    Area Whole() const { return {m_vCorner, m_vCorner + m_vSize}; }
    // For what is smaller than the widget: units left free at the left, top, right and bottom.
    Brush Inside(const Vec4& margins) const;
    Brush On(const Area& area) const;
    float Scale() const { return m_fScale; }  // pixels a canvas unit
    float Pixels(float units) const;          // whole ones, at least one

    void Fill(const Area& area, const Shade& shade);
    void FillSideways(const Area& area, const Color& left, const Color& right);
    void Round(const Area& area, float radius, const Shade& shade);
    void Frame(const Area& area, float radius, float thickness, const Shade& shade);
    void Shadow(const Area& area, float radius, float blur, const Color& color);
    void Disc(const Area& area, const Color& color, float turn = 1);
    void Ring(const Area& area, float thickness, const Color& color, float turn = 1);
    void Ribbon(const Area& area, EEnds ends, float notch, const Shade& shade);  // in shares of its height
    void Pennon(const Area& area, const Shade& shade);  // lower edge notched by a fifth of its width
    void TornPennon(const Area& area, const Shade& shade);
    void Pointer(const Area& area, const Shade& shade);  // a small pennon with its point down
    void Sign(std::string_view name, const Area& area, const Color& color);
    void Coin(const Area& area, float strength = 1);  // 0.5: as if half seen through, on dark ground
    void Put(const Spot& spot, const Area& area, const Shade& shade);
    void PutOutline(const Spot& spot, const Area& area, const Color& color);
    void PutTexture(uint32_t texture, const Area& area, const Area& source, const Color& color);

private:
    enum class EMask : uint8_t;
    struct MaskKey;
    static const Spot& FindMask(const MaskKey& key);
    void NineSlice(const Spot& spot, const Area& area, float corner, const Shade& shade, bool isHollow);
    void Shape(EMask mask, const Area& area, const Shade& shade);
    Quad& Add(const Spot& spot, const Area& area, const Area& source, const Shade& shade);

    std::vector<Quad>& m_pQuads;
    Vec2 m_vCorner{0};
    Vec2 m_vSize;
    float m_fScale;
};

}  // namespace brakken
