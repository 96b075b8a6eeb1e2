/*
 * Turns touches into movement and view turning that game code polls. Touches arrive through
 * OnPress, OnDrag and OnRelease; the stick keeps a direction of length 1 at most, the pad keeps
 * the last drag step until it is read. The stick belongs to one finger at a time and listens to
 * its keys only while no finger holds it. Buttons lying over the pad pass their touches on to the
 * one registered TouchPad.
 */
#include "engine/ui/TouchPad.h"

#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"

namespace brakken {

// Joystick.

void Joystick::Describe(Fields& f) {
    f("Knob", &Joystick::m_fKnob);
    f("Up", &Joystick::m_sUp);
    f("Down", &Joystick::m_sDown);
    f("Left", &Joystick::m_sLeft);
    f("Right", &Joystick::m_sRight);
}

// Forgets the finger and centres the stick, so that it does not come back still pushed.
void Joystick::OnDisabled() {
    Graphic::OnDisabled();
    m_iFinger = -1;
    m_vValue = Vec2(0);
}

void Joystick::Update() {
    if (m_iFinger >= 0) return;
    const auto held = [](const std::string& key) { return Input::IsKeyDown(key) ? 1.0f : 0.0f; };
    // Opposite keys cancel out. Up and right together give (1, 1), which Normalized shortens to
    // about (0.71, 0.71), so that a diagonal pushes no harder than a straight line.
    const Vec2 pushed(held(m_sRight) - held(m_sLeft), held(m_sUp) - held(m_sDown));
    SetValue(Normalized(pushed));
}

void Joystick::OnPress(const Touch& touch) {
    if (m_iFinger >= 0 || SmartButton::IsEditing()) return;
    m_iFinger = touch.m_iFinger;
    Follow(touch);
}
void Joystick::OnDrag(const Touch& touch) {
    if (SmartButton::IsEditing()) return SmartButton::MoveWith(touch, GetRectangle());
    if (m_iFinger < 0) m_iFinger = touch.m_iFinger;  // it was hidden for a while, and the thumb still lies there
    Follow(touch);
}
void Joystick::OnRelease(const Touch& touch) {
    if (touch.m_iFinger != m_iFinger) return;
    m_iFinger = -1;
    SetValue(Vec2(0));
}

void Joystick::Follow(const Touch& touch) {
    if (touch.m_iFinger != m_iFinger) return;
    const Rectangle& rectangle = GetRectangle();
    // Local coordinates start at the pivot: with the pivot at (0, 0) and a size of 200 the middle
    // is (100, 100).
    const Vec2 middle = (Vec2(0.5f) - rectangle.Pivot()) * rectangle.Size();
    const Vec2 arm = rectangle.ToLocal(Vec3(Canvas::FromPixels(touch.m_vPixel), 0)) - middle;
    // The knob's edge stops at the rim. A width of 286 and a knob of 86 leave a reach of 100: an
    // arm of (50, 0) gives 0.5, one of (200, 0) is cut to (1, 0).
    const float reach = (rectangle.Size().x - m_fKnob) / 2;
    const float length = glm::length(arm);
    SetValue(length > reach ? arm / length : arm / reach);
}

void Joystick::SetValue(const Vec2& value) {
    // Update comes here every frame while no finger holds the stick; only a change is worth a new
    // drawing.
    if (value == m_vValue) return;
    m_vValue = value;
    MarkDrawing();
}

void Joystick::Draw(Brush& brush, const Ground&) {
    const Area whole = brush.Whole();
    const float knob = std::round(m_fKnob * brush.Scale()), reach = (whole.Size().x - knob) / 2;
    brush.Disc(whole, Tone(0x1E1A16, 0.28f));
    brush.Ring(whole, brush.Scale(), Tone(0xF6EFE0, 0.46f));
    // The value counts upwards and the drawing downwards, hence the minus.
    const Vec2 corner = glm::round(whole.Center() + Vec2(m_vValue.x, -m_vValue.y) * reach - knob / 2);
    brush.Disc({corner, corner + knob}, Tone(0xF6EFE0, 0.46f));
    brush.Ring({corner, corner + knob}, brush.Scale(), Tone(0xFFFFFF, 0.5f));
}

// TouchPad.

namespace {
Ref<TouchPad> s_pPad;
constexpr float kTurnOfPixel = 0.0061f;
}  // namespace

TouchPad* TouchPad::Instance() {
    return s_pPad.Get();
}

void TouchPad::OnCreate() {
    s_pPad = this;
    const Image* image = GetObject().GetComponent<Image>();
    if (image && !image->TakesTouches()) Log::Error("Touchpad: UI gameObject raycast value has to be true.");
}

void TouchPad::OnDestroy() {
    // Another pad may have registered since; its entry must survive the end of this one.
    if (s_pPad.Peek() == this) s_pPad.Clear();
}

void TouchPad::OnPress(const Touch&) {
    m_bPressed = true;
}

void TouchPad::OnRelease(const Touch&) {
    m_bPressed = false;
    m_fDeltaX = m_fDeltaY = 0;
}

void TouchPad::OnDrag(const Touch& touch) {
    // Replaces the last step rather than adding to it: Touches sums up a finger's movement and
    // tells it once a frame.
    m_fDeltaX = touch.m_vDelta.x * kTurnOfPixel;
    m_fDeltaY = touch.m_vDelta.y * kTurnOfPixel;
}

float TouchPad::HorizontalValue() {
    // A step equal to the last one read counts as already handed out. A drag of 10 pixels gives
    // 0.061 once, then 0 until the next drag; TellDrag keeps successive steps unequal for this.
    if (m_fDeltaX == m_fLastReadX) return 0;
    return m_fLastReadX = m_fDeltaX;
}

float TouchPad::VerticalValue() {
    if (m_fDeltaY == m_fLastReadY) return 0;
    return m_fLastReadY = m_fDeltaY;
}

// SmartButtonPenetratePad.

void SmartButtonPenetratePad::OnPress(const Touch& touch) {
    SmartButton::OnPress(touch);
    if (!IsEditing() && touch.m_bIsPrimary && IsUsable() && TouchPad::Instance()) TouchPad::Instance()->OnPress(touch);
}

void SmartButtonPenetratePad::OnRelease(const Touch& touch) {
    SmartButton::OnRelease(touch);
    if (!IsEditing() && touch.m_bIsPrimary && IsUsable() && TouchPad::Instance())
        TouchPad::Instance()->OnRelease(touch);
}

void SmartButtonPenetratePad::OnDrag(const Touch& touch) {
    if (IsEditing()) return SmartButton::OnDrag(touch);
    // Unlike a press, a drag is passed on even when the button is not usable, so the view still
    // turns.
    if (TouchPad::Instance()) TouchPad::Instance()->OnDrag(touch);
}

}  // namespace brakken
