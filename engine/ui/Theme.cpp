/*
 * Finds theme colours by name and replaces the pure colours that code sets with softer ones for
 * the ground they are drawn on. Both functions scan a constant table from the top and stop at the
 * first match. FindThemeColor hands out pointers into its table, so they stay valid as long as the
 * program runs.
 */
#include "engine/ui/Theme.h"

#include <cmath>

namespace brakken {

namespace {

struct NamedColor {
    std::string_view m_sName;
    Color m_Color;
};
constexpr NamedColor kNamed[] = {
    {"Ink", Theme::kInk},
    {"Dim", Theme::kDim},
    {"Bone", Theme::kBone},
    {"White", Tone(0xFFFFFF)},
    {"Gold", Theme::kGold},
    {"GoldText", Tone(0x2E200C)},
    {"Green", Theme::kGreen},
    {"Madder", Theme::kMadder},
    {"Brown", Theme::kBrown},
    {"Lost", Tone(0x6E6150)},
    {"Track", Theme::kTrack},
    {"Glass", Tone(0x1E1A16, 0.56f)},
    {"DarkGlass", Tone(0x1E1A16, 0.7f)},
    {"CoolDown", Tone(0x0E1218, 0.68f)},
    {"Health", Tone(0xE0573F)},
    {"HealthLow", Tone(0xBF422E)},
    {"Mana", Tone(0x5E9DE0)},
    {"Stamina", Tone(0x61EC63)},
    {"Friend", Tone(0x9BE08A)},
    {"Foe", Tone(0xFF8A70)},
    {"Cannot", Tone(0xA63826)},
    {"SliderTrack", Tone(0xC9B88F)},
    {"Unfilled", Tone(0xD3C39D)},
    {"UnfilledSign", Tone(0xA4936A)},
};

// m_Set is the colour as code writes it; the other three replace it, one for each EGround.
struct SoftColor {
    Color m_Set;
    Color m_Linen, m_World, m_Grade;
};
constexpr SoftColor kSoftened[] = {
    {{0, 1, 0, 1}, Theme::kGreen, Tone(0x9BE08A), Tone(0x58B04A)},
    {{1, 0, 0, 1}, Tone(0xA63826), Tone(0xFF8A70), Tone(0xD8433A)},
    {{0, 0, 1, 1}, Tone(0x2F66A6), Tone(0x8DBBF5), Tone(0x3F86DB)},
    {{0.502f, 0, 0.502f, 1}, Tone(0x7A3FA8), Tone(0xC79BEA), Tone(0x9A55D0)},
    {{1, 0.922f, 0.016f, 1}, Theme::kBrown, Tone(0xFFDD94), Tone(0xF5C22E)},
    {{1, 0.843f, 0, 1}, Theme::kBrown, Tone(0xFFDD94), Tone(0xF5C22E)},
    {{1, 1, 1, 1}, Theme::kInk, Theme::kBone, Tone(0xF2EEE2)},
    {{0.275f, 0.275f, 0.275f, 1}, Theme::kDim, Theme::kBone, Tone(0x9A9A96)},
    {{0, 1, 1, 1}, Tone(0x2F7F7C), Tone(0x8FE0DC), Tone(0x8FE0DC)},
    {{0, 0, 0, 1}, Theme::kInk, Tone(0xBFAE90), Tone(0x5F5344)},
    {{0, 0.776f, 1, 1}, Tone(0x2F66A6), Tone(0x8DBBF5), Tone(0x8DBBF5)},            // links
    {{0.992f, 0.408f, 0.408f, 1}, Tone(0xA63826), Tone(0xE0573F), Tone(0xE0573F)},  // health
    {{0.322f, 0.396f, 0.906f, 1}, Tone(0x2F66A6), Tone(0x5E9DE0), Tone(0x5E9DE0)},  // mana
};

}  // namespace

// The name must match exactly, case included. Null makes the reader of Paint take the value as a
// written colour instead.
const Color* FindThemeColor(std::string_view name) {
    for (const NamedColor& named : kNamed) {
        if (named.m_sName == name) return &named.m_Color;
    }
    return nullptr;
}

Color Soften(const Color& set, EGround ground) {
    // Without this, black at alpha 0.5 would match the black entry below and tint what it should
    // only darken. On Grade it does go on to the table and comes out opaque.
    const bool isShade = set.a < 1 && set.r + set.g + set.b == 0;  // it darkens what lies below
    if (isShade && ground != EGround::Grade) return set;
    for (const SoftColor& entry : kSoftened) {
        const Color& pure = entry.m_Set;
        // The three differences are summed and alpha is left out: (0.5, 0, 0.5) is 0.004 away from
        // the purple entry and matches.
        if (std::abs(set.r - pure.r) + std::abs(set.g - pure.g) + std::abs(set.b - pure.b) > 0.03f) continue;
        if (ground == EGround::Grade) return entry.m_Grade;  // code sets it faint, it is drawn opaque
        Color shown = ground == EGround::Linen ? entry.m_Linen : entry.m_World;
        shown.a = set.a;
        return shown;
    }
    return set;
}

}  // namespace brakken
