/*
 * Turns touches into taps, holds, drags and switching for widgets drawn as a plate. For Button and
 * Toggle a press only lowers the plate; the release goes through TakeTap, which raises it again
 * and decides whether to click or switch. SmartButton reports presses and releases without
 * TakeTap, and hands presses and drags to its editor while one is editing. The setters return
 * early when nothing changes, so that they mark the drawing only for a new picture.
 */
#include "engine/ui/Button.h"

#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/KeyTarget.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

namespace brakken {

// Plate.

void Plate::Describe(Fields& f) {
    f("Look", &Plate::m_Look);
    f("Inset", &Plate::m_fInset);
    f("Key", &Plate::m_sKey);
    f("Interactable", &Plate::m_bIsInteractable);
    f("Selected", &Plate::m_bIsSelected);
}

void Plate::OnEnabled() {
    Graphic::OnEnabled();
    KeyTargets::Add(*this, m_sKey);
}

void Plate::OnDisabled() {
    Graphic::OnDisabled();
    KeyTargets::Remove(*this);
    // Forgets a press under way, so that a plate disabled under a finger is up when it is enabled
    // again.
    m_bIsPressed = false;
    m_fPressed = 0;
}

void Plate::SetInteractable(bool interactable) {
    if (interactable == m_bIsInteractable) return;
    m_bIsInteractable = interactable;
    MarkDrawing();
}

void Plate::SetLook(const Picture& look) {
    if (look == m_Look) return;
    m_Look = look;
    MarkDrawing();
}

void Plate::SetSelected(bool selected) {
    if (selected == m_bIsSelected) return;
    m_bIsSelected = selected;
    MarkDrawing();
}

void Plate::ShowPressed(bool pressed) {
    m_bIsPressed = pressed;
    KeepMoving(*this);
}

void Plate::OnPress(const Touch& touch) {
    if (touch.m_bIsPrimary && IsInteractable()) ShowPressed(true);
}

bool Plate::TakeTap(const Touch& touch) {
    // Comes before the checks, so that the plate also rises after a release that does not count as
    // a tap.
    ShowPressed(false);
    if (!touch.m_bIsTap || !touch.m_bIsPrimary || !IsInEffect() || !IsInteractable()) return false;
    if (s_pOnTap) s_pOnTap();
    return true;
}

bool Plate::Move(float seconds) {
    // Going down takes 0.06 seconds and coming up 0.12. A frame of 1/60 second covers about 0.28
    // of the way down, so four frames reach the end, but only 0.14 of the way up, which takes
    // eight.
    m_fPressed = MoveTowards(m_fPressed, m_bIsPressed ? 1.0f : 0.0f, seconds / (m_bIsPressed ? 0.06f : 0.12f));
    if (m_Look) MarkDrawing();
    return m_fPressed != (m_bIsPressed ? 1.0f : 0.0f);
}

Ground Plate::Over(const Ground& below) const {
    return m_Look.GetLook() ? GroundOn(*m_Look.GetLook(), State(), below) : below;
}

void Plate::Draw(Brush& brush, const Ground&) {
    if (!m_Look.GetLook()) return;
    Brush inner = brush.Inside(Vec4(m_fInset));
    DrawLook(*m_Look.GetLook(), State(), inner);
}

// Button.

void Button::Describe(Fields& f) {
    Plate::Describe(f);
    f("OnClick", &Button::m_OnClickCall);
}

void Button::OnRelease(const Touch& touch) {
    if (TakeTap(touch)) Click();
}

void Button::Click() {
    m_OnClick.Fire();
    if (m_OnClickCall) m_OnClickCall.Call({GetObject()});
}

// SmartButton.

SmartButton::Editor* SmartButton::s_pEditor = nullptr;

void SmartButton::Describe(Fields& f) {
    Plate::Describe(f);
    f("OnDown", &SmartButton::m_OnDownCall);
    f("Text", &SmartButton::m_pText);
}

Text* SmartButton::GetText() const {
    return m_pText ? m_pText.Get() : GetObject().GetInChildren<Text>();
}

void SmartButton::OnPress(const Touch& touch) {
    if (IsEditing()) {
        if (s_pEditor->IsMovable(*this)) s_pEditor->OnChosen(*this);
        return;
    }
    if (!touch.m_bIsPrimary) return;
    if (IsUsable()) {
        m_OnDown.Fire();
        if (m_OnDownCall) m_OnDownCall.Call({GetObject()});
    }
    // Asked again because what OnDown has called may have hidden or disabled the button; it then
    // does not become held.
    if (!IsUsable()) return;
    m_bHeld = true;
    ShowPressed(true);
}

void SmartButton::OnRelease(const Touch& touch) {
    if (!touch.m_bIsPrimary) return;
    if (IsUsable()) m_OnUp.Fire();
    ShowPressed(false);
    if (IsUsable()) m_bHeld = false;
}

void SmartButton::OnDrag(const Touch& touch) {
    if (!IsEditing() || !s_pEditor->IsMovable(*this)) return;
    MoveWith(touch, GetRectangle());
    s_pEditor->OnMoved(*this);
}

// Its middle stays on the screen, or no finger would find it again.
void SmartButton::MoveWith(const Touch& touch, Rectangle& part) {
    // Reckons from the middle, not the pivot. On a screen 1280 units wide, a middle at x 600
    // dragged by 100 pixels at 2 pixels a unit would come to 650; it is held at 640 and the part
    // moves by 40.
    const Vec2 middle(part.GetTransform().ToWorld(Vec3((Vec2(0.5f) - part.Pivot()) * part.Size(), 0)));
    const Vec2 most = Canvas::ScreenSize() * 0.5f;
    const Vec2 place = glm::clamp(middle + touch.m_vDelta / Canvas::PixelsPerUnit(), -most, most);
    part.SetAnchoredPosition(part.AnchoredPosition() + place - middle);
}

void SmartButton::Update() {
    if (m_bHeld && !IsEditing()) m_OnPressed.Fire();
}

// Toggle.

void Toggle::Describe(Fields& f) {
    Plate::Describe(f);
    f("IsOn", &Toggle::m_bIsOn);
    f("Mark", &Toggle::m_pMark);
    f("Group", &Toggle::m_pGroup);
    f("OnChange", &Toggle::m_OnChangeCall);
}

void Toggle::OnCreate() {
    Plate::OnCreate();
    if (m_pMark) m_pMark->SetActive(m_bIsOn);
    // Without a mark the outline shows the state, so this overrides Selected.
    if (!m_pMark) SetSelected(m_bIsOn);
}

void Toggle::OnRelease(const Touch& touch) {
    if (TakeTap(touch) && (!m_bIsOn || !m_pGroup)) SetOn(!m_bIsOn);  // in a group only another one switches it off
}

void Toggle::SetOn(bool on) {
    if (on == m_bIsOn) return;
    m_bIsOn = on;
    if (m_pMark) m_pMark->SetActive(on);
    if (!m_pMark) SetSelected(on);
    // The new state is stored before the others are switched off, and their events come before
    // this one's. A call with false skips this block, so the calls don't spread further.
    if (on && m_pGroup) {
        for (Toggle* other : World::FindAll<Toggle>()) {
            if (other != this && other->m_pGroup == m_pGroup) other->SetOn(false);
        }
    }
    m_OnValueChanged.Fire(on);
    if (m_OnChangeCall) m_OnChangeCall.Call({GetObject(), on ? 1.0f : 0.0f});
}

}  // namespace brakken
