// A value between two ends, set by dragging its knob.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Operation.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UiEvent.h"

namespace brakken {

class Slider final : public Graphic, public PressTarget, public DragTarget {
public:
    static void Describe(Fields& f);

    // Every real change raises the event, also one made by code or by a nearer end.
    float Value() const { return m_fValue; }
    void SetValue(float value);
    void SetMaxValue(float value);
    UiEvent<float> m_OnValueChanged;

    void OnPress(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;

private:
    void Draw(Brush& brush, const Ground& ground) override;
    float Share() const { return m_fMax > m_fMin ? (m_fValue - m_fMin) / (m_fMax - m_fMin) : 0; }
    void Follow(const Touch& touch);

    float m_fMin = 0, m_fMax = 1, m_fValue = 0;
    bool m_bIsWhole = false;  // whole numbers only
    Operation m_OnChangeCall;
};

}  // namespace brakken
