/*
 * Keeps one number, how far the content has gone up from its top, and changes it through
 * SetScrollPosition alone, which holds it in range, moves the content and calls OnScrolled. A drag
 * scrolls by the way of the finger and measures a speed; after the release, Move spends that speed
 * until it fades or an end is reached.
 */
#include "engine/ui/ScrollView.h"

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace brakken {

void ScrollView::Describe(Fields& f) {
    f("Content", &ScrollView::m_pContent);
}

void ScrollView::OnCreate() {
    Rectangle::Of(GetObject()).SetClips(true);
    Follow();
}

void ScrollView::SetContent(Rectangle* content) {
    m_pContent = content;
}

Rectangle* ScrollView::Content() const {
    if (m_pContent) return m_pContent.Get();
    const Transform* first = GetTransform().Child(0);
    return first ? first->GetObject().GetComponent<Rectangle>() : nullptr;
}

float ScrollView::ScrollSize() const {
    const Rectangle* content = Content();
    if (!content) return 0;
    // Content of 900 units in a view of 600 can go 300; content that fits gives 0.
    return std::max(content->Size().y - GetObject().GetComponent<Rectangle>()->Size().y, 0.0f);
}

float ScrollView::VerticalPosition() const {
    const float size = ScrollSize();
    return size > 0 ? 1 - m_fPosition / size : 1;
}

void ScrollView::SetVerticalPosition(float position) {
    SetScrollPosition((1 - Clamp01(position)) * ScrollSize());
}

void ScrollView::SetScrollPosition(float position) {
    position = std::max(std::min(position, ScrollSize()), 0.0f);
    if (position == m_fPosition) return;
    m_fPosition = position;
    Follow();
    OnScrolled();
}

void ScrollView::Follow() {
    Rectangle* content = Content();
    if (content) content->SetAnchoredPosition({content->AnchoredPosition().x, m_fPosition});
}

bool ScrollView::OnCatch() {
    constexpr float kRolls = 300;
    m_fCaughtTime = Time::UnscaledNow();
    m_fSwing = std::exchange(m_fSpeed, 0.0f);
    return std::abs(m_fSwing) > kRolls;
}

void ScrollView::OnDrag(const Touch& touch) {
    const float units = touch.m_vDelta.y / Canvas::PixelsPerUnit();
    m_bIsDragged = true;
    // At least a millisecond, or a frame without time would divide by zero.
    const float seconds = std::max(Time::UnscaledDelta(), 0.001f);
    // Half old, half new: from rest, 10 units in 0.02 seconds are 500 a second and give 250.
    m_fSpeed = Lerp(m_fSpeed, units / seconds, 0.5f);
    ScrollBy(units);
    KeepMoving(*this);
}

// Who gives it one push after the other gets through a long list: it gains speed with each.
void ScrollView::OnDragEnd(const Touch&) {
    constexpr float kPush = 0.5f;  // seconds
    m_bIsDragged = false;
    const bool isPush = Time::UnscaledNow() < m_fCaughtTime + kPush;
    // The product is positive only where both go the same way.
    if (isPush && m_fSwing * m_fSpeed > 0) m_fSpeed += m_fSwing;
}

// Rolls on when the finger lets go, and comes to rest within a second or so; the faster, the less it is slowed.
bool ScrollView::Move(float seconds) {
    if (m_bIsDragged) {
        m_fSpeed *= std::exp(-seconds * 8);  // a finger that rests has no swing left
        return true;
    }
    const float before = m_fPosition;
    ScrollBy(m_fSpeed * seconds);
    // The rate of slowing is 4 near rest and 2 at 2000 units a second.
    m_fSpeed *= std::exp(-seconds * 4 / (1 + std::abs(m_fSpeed) / 2000));
    // An unchanged position means that an end holds it.
    if (std::abs(m_fSpeed) > 20 && m_fPosition != before) return true;
    m_fSpeed = 0;
    return false;
}

}  // namespace brakken
