/*
 * Turns touches into a value between two ends and paints the knob where that value lies. Press and
 * drag both go through Follow into SetValue, which brings the value into range and tells the
 * listeners. Drawing works from the stored value and ends, so touch and code move the knob alike.
 */
#include "engine/ui/Slider.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr Vec2 kKnob{28, 54};
constexpr float kTrack = 12;
}  // namespace

void Slider::Describe(Fields& f) {
    f("Min", &Slider::m_fMin);
    f("Max", &Slider::m_fMax);
    f("Value", &Slider::m_fValue);
    f("Whole", &Slider::m_bIsWhole);
    f("OnChange", &Slider::m_OnChangeCall);
}

void Slider::SetValue(float value) {
    if (m_bIsWhole) value = std::round(value);
    // If the ends are crossed, the lower one wins; std::clamp would be undefined there.
    value = std::max(std::min(value, m_fMax), m_fMin);
    if (value == m_fValue) return;
    // Stored before anyone is told, so a listener that sets the same value again stops at the test
    // above.
    m_fValue = value;
    MarkDrawing();
    m_OnValueChanged.Fire(value);
    if (m_OnChangeCall) m_OnChangeCall.Call({GetObject(), value});
}

void Slider::SetMaxValue(float value) {
    if (value == m_fMax) return;
    m_fMax = value;
    // The knob moves even if the value stays: 8 of 10 sits further left once the end is 20.
    MarkDrawing();
    SetValue(m_fValue);
}

void Slider::OnPress(const Touch& touch) {
    Follow(touch);
}
void Slider::OnDrag(const Touch& touch) {
    Follow(touch);
}

void Slider::Follow(const Touch& touch) {
    const Rectangle& rectangle = GetRectangle();
    const float width = rectangle.Size().x - kKnob.x;
    const float x =
        rectangle.ToLocal(Vec3(Canvas::FromPixels(touch.m_vPixel), 0)).x + rectangle.Pivot().x * rectangle.Size().x;
    // The knob's middle travels the width less one knob: on 228 units, x = 114 gives (114 - 14) /
    // 200, half way.
    if (width > 0) SetValue(m_fMin + (m_fMax - m_fMin) * Clamp01((x - kKnob.x / 2) / width));
}

// The track ends where the middle of the knob does.
void Slider::Draw(Brush& brush, const Ground&) {
    static const Look& knobLook = *FindLook("Knob");
    const Area whole = brush.Whole();
    const Vec2 knob = glm::round(kKnob * brush.Scale());
    const float middle = std::round(whole.Center().y), half = brush.Pixels(kTrack) / 2, end = std::round(knob.x / 2);
    const float left = whole.m_vMin.x + std::round((whole.Size().x - knob.x) * Share());
    const Area track{{whole.m_vMin.x + end, std::round(middle - half)},
                     {whole.m_vMax.x - end, std::round(middle + half)}};
    brush.Round(track, 3 * brush.Scale(), Tone(0xC9B88F));
    brush.Round({track.m_vMin, {left + end, track.m_vMax.y}}, 3 * brush.Scale(), Theme::kGreen);
    const Vec2 corner(left, std::round(middle - knob.y / 2));
    Brush onKnob = brush.On({corner, corner + knob});
    DrawLook(knobLook, {}, onKnob);
}

}  // namespace brakken
