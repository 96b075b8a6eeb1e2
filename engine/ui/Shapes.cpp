/*
 * Maps names to small functions that draw a shape into the whole area of a brush. A table holds
 * each name with its function and a flag for cloth; IsShape, DrawShape and GroundOnShape look
 * names up there, so a new shape needs only a new row. The style brings the shade, and the
 * functions take from thickness and amount what they need.
 */
#include "engine/ui/Shapes.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

using DrawFunction = void (*)(const ShapeStyle& style, Brush& brush);

// Keeps the hue and lowers only the opacity, so that a gradient into the result fades without
// passing through another colour.
Color Clear(Color color, float share = 0) {
    color.a *= share;
    return color;
}

Area LeftPart(const Area& area, float share) {
    // The edge is rounded to a whole step and stays sharp: 0.45 of a width of 90 is 40.5 and gives
    // 41.
    return {area.m_vMin, {area.m_vMin.x + std::round(area.Size().x * Clamp01(share)), area.m_vMax.y}};
}

// A full ribbon ends straight, what is left of it is notched.
void DrawRibbon(const Area& area, float amount, const Shade& shade, Brush& brush) {
    const bool isFull = amount >= 1;
    brush.Ribbon(LeftPart(area, amount), isFull ? EEnds::Straight : EEnds::Right, 0.5f, shade);
}

void DrawHem(const ShapeStyle& style, Brush& brush) {
    const Area whole = brush.Whole();
    const float dash = brush.Pixels(10), step = dash + brush.Pixels(6);
    for (float x = whole.m_vMin.x; x < whole.m_vMax.x; x += step) {
        // The last dash is cut at the right edge: with dashes of 10 and gaps of 6, a width of 40
        // ends in one from 32 to 40.
        brush.Fill({{x, whole.m_vMin.y}, {std::min(x + dash, whole.m_vMax.x), whole.m_vMax.y}}, style.m_Shade);
    }
}

// The corner mark of a slot: round where the slot is, and at its own free corner.
void DrawBadge(const ShapeStyle& style, Brush& brush) {
    const Area whole = brush.Whole();
    // A whole number, so that the two squares below meet on a pixel edge.
    const Vec2 middle = glm::floor(whole.Center());
    brush.Round(whole, 6 * brush.Scale(), style.m_Shade);
    // These two squares fill the upper right and lower left corners again, which leaves the upper
    // left and lower right ones round.
    brush.Fill({{middle.x, whole.m_vMin.y}, {whole.m_vMax.x, middle.y}}, style.m_Shade.m_Top);
    brush.Fill({{whole.m_vMin.x, middle.y}, {middle.x, whole.m_vMax.y}}, style.m_Shade.m_Top);
}

// Over the well of a slot: its lower part fades into the grade, a ribbon tells wear.
void DrawGrade(const ShapeStyle& style, Brush& brush) {
    const Area whole = brush.Whole();
    const Color& grade = style.m_Shade.m_Top;
    const float top = whole.m_vMin.y + std::round(whole.Size().y * 0.3f);
    brush.Round({{whole.m_vMin.x, top}, whole.m_vMax}, 6 * brush.Scale(), {Clear(grade), Clear(grade, 0.4f)});
    const float edge = brush.Pixels(6);
    const Area track{{whole.m_vMin.x + edge, whole.m_vMax.y - edge - brush.Pixels(7)}, whole.m_vMax - edge};
    // A full ribbon covers the track, so it is drawn only where some is left free.
    if (style.m_fAmount < 1) brush.Fill(track, Theme::kTrack);
    DrawRibbon(track, style.m_fAmount, grade, brush);
}

void DrawVeil(const ShapeStyle& style, Brush& brush) {
    // Of the style only the opacity counts, as a share of 0.64; the colour is fixed. It reaches
    // past the widget on all sides.
    brush.Fill(brush.Whole().Grown(brush.Pixels(200)), Tone(0x16120F, 0.64f * style.m_Shade.m_Top.a));
}

struct NamedShape {
    std::string_view m_sName;
    DrawFunction m_pDraw;
    bool m_bIsCloth = false;  // stands out from its ground
};

constexpr NamedShape kShapes[] = {
    {"Plain", [](const ShapeStyle& s, Brush& b) { b.Fill(LeftPart(b.Whole(), s.m_fAmount), s.m_Shade); }},
    {"Rounded", [](const ShapeStyle& s, Brush& b) { b.Round(b.Whole(), s.m_fThickness * b.Scale(), s.m_Shade); }},
    {"FadeRight",
     [](const ShapeStyle& s, Brush& b) {
         const Area solid = LeftPart(b.Whole(), 0.45f);
         b.Fill(solid, s.m_Shade);
         // Starts at the very edge where the solid part ends, so there is neither a gap nor an
         // overlap.
         b.FillSideways({{solid.m_vMax.x, solid.m_vMin.y}, b.Whole().m_vMax}, s.m_Shade.m_Top, Clear(s.m_Shade.m_Top));
     }},
    // These cover what a safe area leaves free, too.
    {"Backdrop", DrawVeil},
    {"Veil", DrawVeil},
    {"Wheel", [](const ShapeStyle& s, Brush& b) { b.Disc(b.Whole(), s.m_Shade.m_Top, s.m_fAmount); }},
    {"Ring", [](const ShapeStyle& s,
                Brush& b) { b.Ring(b.Whole(), s.m_fThickness * b.Scale(), s.m_Shade.m_Top, s.m_fAmount); }},
    {"Frame",
     [](const ShapeStyle& s, Brush& b) { b.Frame(b.Whole(), 8 * b.Scale(), b.Pixels(s.m_fThickness), s.m_Shade); }},
    {"Ribbon", [](const ShapeStyle& s, Brush& b) { DrawRibbon(b.Whole(), s.m_fAmount, s.m_Shade, b); }},
    {"Streamer", [](const ShapeStyle& s, Brush& b) { b.Ribbon(b.Whole(), EEnds::Right, 0.28f, s.m_Shade); }, true},
    {"Banner", [](const ShapeStyle& s, Brush& b) { b.Ribbon(b.Whole(), EEnds::Both, 0.28f, s.m_Shade); }, true},
    {"Pennon", [](const ShapeStyle& s, Brush& b) { b.Pennon(b.Whole(), s.m_Shade); }, true},
    {"TornPennon", [](const ShapeStyle& s, Brush& b) { b.TornPennon(b.Whole(), s.m_Shade); }, true},
    {"Pointer", [](const ShapeStyle& s, Brush& b) { b.Pointer(b.Whole(), s.m_Shade); }, true},
    {"Badge", DrawBadge, true},
    {"Grade", DrawGrade},
    {"Hem", DrawHem},
    {"Coin", [](const ShapeStyle& s, Brush& b) { b.Coin(b.Whole(), s.m_Shade.m_Top.a); }},
};

const NamedShape* FindShape(std::string_view name) {
    const auto* found =
        std::find_if(std::begin(kShapes), std::end(kShapes), [&](const NamedShape& s) { return s.m_sName == name; });
    return found == std::end(kShapes) ? nullptr : found;
}

}  // namespace

bool IsShape(std::string_view name) {
    return FindShape(name) != nullptr;
}

void DrawShape(std::string_view name, const ShapeStyle& style, Brush& brush) {
    // The name has to be one that IsShape accepts, since the row is used without a check.
    FindShape(name)->m_pDraw(style, brush);
}

Ground GroundOnShape(std::string_view name, const Color& color, const Ground& below) {
    if (!FindShape(name)->m_bIsCloth) return below;
    Ground ground = below;
    // Weighted by how bright each channel looks: (0.9, 0.7, 0.3) gives 0.72 and gets the dark
    // caption, (0.6, 0.1, 0.1) gives 0.25 and gets bone.
    const bool isBright = color.r * 0.3f + color.g * 0.6f + color.b * 0.1f > 0.55f;
    ground.m_Caption = isBright ? Tone(0x2E200C) : Theme::kBone;
    ground.m_bIsLinen = isBright;
    return ground;
}

}  // namespace brakken
