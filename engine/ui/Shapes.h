// Plain shapes of the theme, in the colour of the widget that shows them.
#pragma once

#include "engine/ui/Brush.h"
#include "engine/ui/Look.h"

#include <string_view>

namespace brakken {

struct ShapeStyle {
    Shade m_Shade{Theme::kBone};
    float m_fThickness = 0;  // units
    float m_fAmount = 1;     // how much of it is filled
};

bool IsShape(std::string_view name);
void DrawShape(std::string_view name, const ShapeStyle& style, Brush& brush);
// Text and signs on cloth are bone, on gold they are dark.
Ground GroundOnShape(std::string_view name, const Color& color, const Ground& below);

}  // namespace brakken
