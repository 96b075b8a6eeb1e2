// How plates look: cards, buttons, slots, rows, and the discs over the running world.
#pragma once

#include "engine/ui/Brush.h"
#include "engine/ui/Theme.h"

#include <string_view>

namespace brakken {

// What a widget stands on, told to everything above it.
struct Ground {
    Color m_Caption = Theme::kBone;  // of text and signs without a colour of their own
    bool m_bIsLinen = false;
    float m_fSink = 0;  // units by which a pressed plate has gone down, and what stands on it

    friend bool operator==(const Ground&, const Ground&) = default;
};

struct PlateState {
    float m_fPressed = 0;  // 0 to 1
    bool m_bIsEnabled = true;
    bool m_bIsSelected = false;
};

struct Look;
const Look* FindLook(std::string_view name);
void DrawLook(const Look& look, const PlateState& state, Brush& brush);
Ground GroundOn(const Look& look, const PlateState& state, const Ground& below);

}  // namespace brakken
