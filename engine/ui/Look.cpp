/*
 * Draws plates as stacks of up to five shapes, taken by name from a constant table. FindLook gives
 * an entry of the table or null; DrawLook paints its layers from first to last, and Touched
 * recolours them for a disabled or pressed plate. GroundOn tells what stands on the plate which
 * caption colour to take and how far it has sunk. DrawLook and GroundOn reckon the sinking alike,
 * so both need the same PlateState, or captions come apart from their plate.
 */
#include "engine/ui/Look.h"

#include <algorithm>
#include <array>

namespace brakken {

enum class ELookShape : uint8_t { None, Shadow, Round, Frame, Disc, Ring, Pennon, TopShade };

// Sizes are in units and become pixels only in DrawLook. A negative outset draws the layer inside
// the edges of the widget. Discs, rings and shadows use only m_Top of the two colours.
struct LookLayer {
    ELookShape m_eShape = ELookShape::None;
    float m_fRadius = 0;
    Vec4 m_vOutset{0};  // left, top, right, bottom, over the edges of the widget
    Color m_Top, m_Bottom;
    float m_fThickness = 0;  // of frames and rings; of a shadow, how soft it is; of a shade, its share of the height
};

namespace {

constexpr LookLayer Round(float radius, const Vec4& outset, const Color& top, const Color& bottom) {
    return {ELookShape::Round, radius, outset, top, bottom, 0};
}
constexpr LookLayer Round(float radius, const Vec4& outset, const Color& color) {
    return Round(radius, outset, color, color);
}
constexpr LookLayer Line(ELookShape shape, float radius, float thickness, const Color& color) {
    return {shape, radius, Vec4(0), color, color, thickness};
}
constexpr LookLayer Whole(ELookShape shape, const Color& top, const Color& bottom) {
    return {shape, 0, Vec4(0), top, bottom, 0};
}

constexpr Color kGlass = Tone(0x1E1A16, 0.56f), kDarkGlass = Tone(0x1E1A16, 0.7f), kRim = Tone(0xF6EFE0, 0.46f);
constexpr Color kLitGlass = Tone(0xF6EFE0, 0.82f);
constexpr Color kMapEdge = Tone(0xF6EFE0, 0.85f);
constexpr Color kSkill = Tone(0x224670, 0.74f), kSkillRim = Tone(0xAACEF0, 0.65f);
constexpr Color kDisabled = Tone(0xDDD2BA), kDisabledEdge = Tone(0xC3B595), kDisabledText = Tone(0xA39679);
constexpr Color kAsBelow{0, 0, 0, 0};  // a caption that follows the ground below
// kEdge lets a layer stand out by one unit all around, as a rim under the next one. kUnderLight
// lowers the upper edge by one unit, so a strip of the layer beneath stays visible there.
constexpr Vec4 kEdge{1, 1, 1, 1}, kUnderLight{0, -1, 0, 0};

}  // namespace

// The order of the layers carries meaning. In a Cloth look the first one keeps its colour when
// pressed while those above it darken; in a Glass look the first one is the one that lights up.
struct Look {
    // Cloth goes down and darkens when pressed, glass lights up, a tint grows stronger.
    enum class ETouch : uint8_t { Cloth, Glass, Tint };

    std::string_view m_sName;
    ETouch m_eTouch;
    // In Paper and Gold the lower outset of the first layer is this plus one for the rim: 2 + 1 =
    // 3 and 3 + 1 = 4. Change them together.
    float m_fLip;  // how far the plate stands above its ground
    Color m_Caption;
    std::array<LookLayer, 5> m_Layers;
};

namespace {

constexpr Look kLooks[] = {
    {"Card",
     Look::ETouch::Tint,
     0,
     Theme::kInk,
     {{{ELookShape::Shadow, 10, {0, -8, 0, 8}, Tone(0, 0.5f), Tone(0, 0.5f), 22},
       Round(11, kEdge, Tone(0x14100C, 0.75f)),
       Round(10, {}, Tone(0xFBF6EA)),
       Round(10, kUnderLight, Tone(0xF1E9D7), Tone(0xE6D9BC))}}},
    {"Paper",
     Look::ETouch::Cloth,
     2,
     Theme::kInk,
     {{Round(9, {1, 1, 1, 3}, Tone(0x8C7A55)), Round(8, {}, Tone(0xFFFBF0)),
       Round(8, kUnderLight, Tone(0xF8F2E4), Tone(0xEADFC7))}}},
    {"Gold",
     Look::ETouch::Cloth,
     3,
     Tone(0x2E200C),
     {{Round(9, {1, 1, 1, 4}, Tone(0x87590F)), Round(8, {}, Tone(0xFFE2A4)),
       Round(8, kUnderLight, Tone(0xF2BC57), Tone(0xE2A030))}}},
    {"Field",
     Look::ETouch::Cloth,
     0,
     Theme::kInk,
     {{Round(9, kEdge, Tone(0xA3926B)), Round(8, {}, Tone(0xFFFFFF)),
       Round(8, kUnderLight, Tone(0xF8F2E4), Tone(0xEEE5D1))}}},
    {"Knob",
     Look::ETouch::Cloth,
     0,
     Theme::kBone,
     {{Round(7, kEdge, Theme::kTrack), Round(6, {}, Tone(0x8A8070)),
       Round(6, kUnderLight, Tone(0x554A3D), Tone(0x362C27))}}},
    {"Row", Look::ETouch::Tint, 0, kAsBelow, {{Round(6, {}, Tone(0x7A5E30, 0.13f))}}},
    {"Slot", Look::ETouch::Tint, 0, Theme::kBone, {{Round(6, {}, Tone(0x453D34))}}},
    {"EmptySlot", Look::ETouch::Tint, 0, kAsBelow, {{Round(6, {}, Tone(0x684F28, 0.18f))}}},
    {"Glass", Look::ETouch::Glass, 0, Theme::kBone, {{Round(8, {}, kDarkGlass), Line(ELookShape::Frame, 8, 1, kRim)}}},
    {"GlassSlot",
     Look::ETouch::Glass,
     0,
     Theme::kBone,
     {{Round(8, {}, kDarkGlass), Line(ELookShape::Frame, 8, 1, kRim)}}},
    {"Chip", Look::ETouch::Glass, 0, Theme::kBone, {{Round(8, {}, kGlass)}}},
    {"Disc",
     Look::ETouch::Glass,
     0,
     Theme::kBone,
     {{Whole(ELookShape::Disc, kGlass, kGlass), Line(ELookShape::Ring, 0, 1, kRim)}}},
    {"MainDisc",
     Look::ETouch::Glass,
     0,
     Theme::kBone,
     {{Whole(ELookShape::Disc, kGlass, kGlass), Line(ELookShape::Ring, 0, 2.5f, Tone(0xF6EFE0, 0.75f))}}},
    {"SkillDisc",
     Look::ETouch::Glass,
     0,
     Theme::kBone,
     {{Whole(ELookShape::Disc, kSkill, kSkill), Line(ELookShape::Ring, 0, 1, kSkillRim)}}},
    {"MapFrame",
     Look::ETouch::Tint,
     0,
     Theme::kBone,
     {{{ELookShape::Frame, 9, {5, 5, 5, 5}, kGlass, kGlass, 3},
       {ELookShape::Frame, 6, {2, 2, 2, 2}, kMapEdge, kMapEdge, 2}}}},
    {"GlassPennon", Look::ETouch::Glass, 0, Theme::kBone, {{Whole(ELookShape::Pennon, kGlass, kGlass)}}},
    {"LinenPennon",
     Look::ETouch::Cloth,
     3,
     Theme::kInk,
     {{Whole(ELookShape::Pennon, Tone(0xF3ECDC), Tone(0xEADFC8)),
       {ELookShape::TopShade, 0, Vec4(0), Tone(0xB9A67F, 0.5f), Tone(0xB9A67F, 0), 0.22f}}}},
    {"GoldPennon",
     Look::ETouch::Cloth,
     0,
     Tone(0x2E200C),
     {{Whole(ELookShape::Pennon, Tone(0xE9AB3D), Tone(0xE2A233)),
       {ELookShape::TopShade, 0, Vec4(0), Tone(0x9A6512, 0.75f), Tone(0x9A6512, 0), 0.14f}}}},
};

Color Touched(const Look& look, const PlateState& state, size_t layer, Color color) {
    const bool isBody = look.m_eTouch != Look::ETouch::Cloth || layer > 0;
    if (!state.m_bIsEnabled) {
        if (look.m_eTouch == Look::ETouch::Cloth) return isBody ? kDisabled : kDisabledEdge;
        color.a *= 0.4f;
        return color;
    }
    const float pressed = state.m_fPressed;
    if (look.m_eTouch == Look::ETouch::Cloth)
        return isBody ? Lerp(color, Color{0, 0, 0, color.a}, 0.12f * pressed) : color;
    if (look.m_eTouch == Look::ETouch::Glass) return layer == 0 ? Lerp(color, kLitGlass, pressed) : color;
    // Up to twice the alpha: 0.13 becomes 0.26 when fully pressed. It stops at 1, so an opaque
    // tint doesn't change.
    color.a = std::min(color.a * (1 + pressed), 1.0f);
    return color;
}

}  // namespace

// The pointer leads into the constant table and holds for the whole run, so Picture can keep it
// and needn't search again.
const Look* FindLook(std::string_view name) {
    const auto* found =
        std::find_if(std::begin(kLooks), std::end(kLooks), [&](const Look& l) { return l.m_sName == name; });
    return found == std::end(kLooks) ? nullptr : found;
}

void DrawLook(const Look& look, const PlateState& state, Brush& brush) {
    // A disabled plate stands as low as a fully pressed one: with a lip of 3 units it is down by
    // all 3.
    const float sink = brush.Pixels(look.m_fLip) * (state.m_bIsEnabled ? state.m_fPressed : 1);
    const Area whole = brush.Whole();
    if (state.m_bIsSelected) {
        const float line = brush.Pixels(4);
        const bool isRound = look.m_Layers[0].m_eShape == ELookShape::Disc;
        // Looks without a radius of their own, such as the pennons, get corners of 6 units. The
        // frame's area is grown by the line, so its radius grows by as much to keep the curves
        // parallel.
        const float radius = std::max(look.m_Layers[0].m_fRadius, 6.0f) * brush.Scale();
        if (isRound) brush.Ring(whole.Grown(line), line, Theme::kGold);
        if (!isRound) brush.Frame(whole.Grown(line), radius + line, line, Theme::kGold);
    }
    for (size_t i = 0; i < look.m_Layers.size(); ++i) {
        const LookLayer& layer = look.m_Layers[i];
        // Pixels gets only the amount and the sign is put back afterwards, so an inset of 1 unit
        // comes out as wide as an outset of 1.
        const auto outset = [&](int side) {
            const float units = layer.m_vOutset[side];
            return units < 0 ? -brush.Pixels(-units) : brush.Pixels(units);
        };
        Area area{whole.m_vMin - Vec2(outset(0), outset(1)), whole.m_vMax + Vec2(outset(2), outset(3))};
        // The lower edge of the first layer is the lip, which stays while the plate goes down to it.
        area.m_vMin.y += sink;
        // Paper shows 3 units of its first layer below the body at rest. Fully pressed, the body's
        // lower edge comes down by 2 and 1 unit is left.
        if (layer.m_eShape != ELookShape::Shadow && i > 0) area.m_vMax.y += sink;
        const Shade shade(Touched(look, state, i, layer.m_Top), Touched(look, state, i, layer.m_Bottom));
        const float radius = layer.m_fRadius * brush.Scale();
        switch (layer.m_eShape) {
            case ELookShape::None:
                break;
            case ELookShape::Shadow:
                brush.Shadow(area, radius, layer.m_fThickness * brush.Scale(), layer.m_Top);
                break;
            case ELookShape::Round:
                brush.Round(area, radius, shade);
                break;
            case ELookShape::Frame:
                brush.Frame(area, radius, brush.Pixels(layer.m_fThickness), shade);
                break;
            case ELookShape::Disc:
                brush.Disc(area, shade.m_Top);
                break;
            case ELookShape::Ring:
                brush.Ring(area, layer.m_fThickness * brush.Scale(), shade.m_Top);
                break;
            case ELookShape::Pennon:
                brush.Pennon(area, shade);
                break;
            case ELookShape::TopShade:
                // Measured from the lowered upper edge, in whole pixels: a share of 0.22 of 50
                // pixels is 11.
                area.m_vMax.y = area.m_vMin.y + std::round(area.Size().y * layer.m_fThickness);
                brush.Fill(area, shade);
                break;
        }
    }
}

// Starts from the ground below and changes only what this look decides, so a Row, whose caption
// has no alpha, passes on the caption it got.
Ground GroundOn(const Look& look, const PlateState& state, const Ground& below) {
    Ground ground = below;
    if (look.m_Caption.a > 0) {
        ground.m_Caption = look.m_Caption;
        ground.m_bIsLinen = look.m_Caption.r < 0.5f;
    }
    if (!state.m_bIsEnabled) {
        if (look.m_eTouch == Look::ETouch::Cloth) ground.m_Caption = kDisabledText;
        if (look.m_eTouch == Look::ETouch::Glass) ground.m_Caption.a *= 0.4f;
    } else if (look.m_eTouch == Look::ETouch::Glass) {
        ground.m_Caption = Lerp(look.m_Caption, Theme::kInk, state.m_fPressed);
        ground.m_bIsLinen = state.m_fPressed > 0.5f;  // as bright
    }
    // Added to the sink from below, so a pressed plate on a pressed plate moves by both. This is
    // in units, where DrawLook has the same amount in pixels.
    if (look.m_eTouch == Look::ETouch::Cloth)
        ground.m_fSink += look.m_fLip * (state.m_bIsEnabled ? state.m_fPressed : 1);
    return ground;
}

}  // namespace brakken
