// What moves and turns the player: the stick, the pad for looking around, and buttons that lie on the pad.
#pragma once

#include "engine/ui/Button.h"

namespace brakken {

// A fixed stick under the left thumb. Its keys push it as far as it goes.
class Joystick final : public Graphic, public PressTarget, public DragTarget {
public:
    static void Describe(Fields& f);
    void OnDisabled() override;
    void Update() override;

    float Horizontal() const { return m_vValue.x; }  // -1 to 1
    float Vertical() const { return m_vValue.y; }

    void OnPress(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnRelease(const Touch& touch) override;

private:
    void Draw(Brush& brush, const Ground& ground) override;
    void Follow(const Touch& touch);
    void SetValue(const Vec2& value);

    float m_fKnob = 86;
    std::string m_sUp = "W", m_sDown = "S", m_sLeft = "A", m_sRight = "D";
    Vec2 m_vValue{0};
    int m_iFinger = -1;
};

class TouchPad final : public Component, public PressTarget, public DragTarget {
public:
    static void Describe(Fields&) {}
    static TouchPad* Instance();

    void OnCreate() override;
    void OnDestroy() override;

    bool IsPressed() const { return m_bPressed; }
    // The last drag, handed out once.
    float HorizontalValue();
    float VerticalValue();

    // Panels and buttons that lie over the pad pass on what they do not need themselves.
    void OnPress(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnRelease(const Touch& touch) override;

private:
    bool m_bPressed = false;
    float m_fDeltaX = 0, m_fDeltaY = 0;
    float m_fLastReadX = 0, m_fLastReadY = 0;
};

// Acts as a button and turns the view as well.
class SmartButtonPenetratePad final : public SmartButton {
public:
    static void Describe(Fields& f) { SmartButton::Describe(f); }
    void OnPress(const Touch& touch) override;
    void OnRelease(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
};

}  // namespace brakken
