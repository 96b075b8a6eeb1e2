// The colours of the interface: linen and dyed cloth in menus, dark glass over the running world.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Fields.h"

#include <cstdint>
#include <string_view>

namespace brakken {

constexpr Color Tone(uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 0xff) / 255.0f, static_cast<float>(rgb >> 8 & 0xff) / 255.0f,
            static_cast<float>(rgb & 0xff) / 255.0f, alpha};
}

namespace Theme {
inline constexpr Color kInk = Tone(0x2A231C);
inline constexpr Color kDim = Tone(0x5F5344);     // labels, prices
inline constexpr Color kUnset = Tone(0x776849);   // values that nobody has chosen
inline constexpr Color kBone = Tone(0xF6EFE0);    // signs and text on glass and cloth
inline constexpr Color kGold = Tone(0xE9A93B);    // next step, selection, quest
inline constexpr Color kGreen = Tone(0x3F7857);   // cloth: yours
inline constexpr Color kMadder = Tone(0xB4402F);  // cloth: foe, loss
inline constexpr Color kBrown = Tone(0x8C5E1C);   // cloth: town and trade
inline constexpr Color kTrack = Tone(0x1C1713);   // the empty part of a ribbon
inline constexpr Color kOutline = Tone(0x1C1714);
}  // namespace Theme

// Where something is drawn decides how a colour that code has set looks.
enum class EGround : uint8_t { Linen, World, Grade };

// Code sets pure colours (green, red, purple ...); players see softer ones.
Color Soften(const Color& set, EGround ground);

// A colour in a layout: a name of the theme ("Ink"), "#RRGGBB" or "#RRGGBBAA". Without one a widget follows what it
// stands on: ink on linen, bone on glass and cloth.
struct Paint {
    Color m_Color;
    bool m_bFollows = true;

    Paint() = default;
    Paint(const Color& color) : m_Color(color), m_bFollows(false) {}
    friend bool operator==(const Paint&, const Paint&) = default;
};

const Color* FindThemeColor(std::string_view name);

template <>
struct FieldTraits<Paint> {
    static void Read(Paint& field, const Value& value, ContentReader&) {
        field = Paint(Color{});
        if (const Color* named = value.IsText() ? FindThemeColor(value.Text()) : nullptr) {
            field.m_Color = *named;
        } else {
            detail::ReadColor(value, field.m_Color);
        }
    }
    static void Copy(Paint& to, const Paint& from, const CopyMap&) { to = from; }
};

}  // namespace brakken
