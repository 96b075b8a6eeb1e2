/*
 * Turns the input events of a frame into calls on the widgets they concern. Deliver handles the
 * events in order: a press picks its targets and stores them in s_pHeld under the finger, moves
 * only update the place, and a release takes the entry out again. Drags are told after the loop,
 * one for each finger still down. Keys press registered widgets through s_pKeyed in the same
 * manner. Hit tests go through ForemostAt, which leaves its list in the shared s_pFound.
 */
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawing.h"
#include "engine/ui/InputField.h"
#include "engine/ui/KeyTarget.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchPad.h"

#include <algorithm>
#include <map>

namespace brakken {

namespace {

constexpr float kDragStart = 10;  // units that a finger moves before it drags the list under a button

// One finger from press to release. m_vStart stays where it went down, while m_vTold moves on with
// each drag told. Until m_bDrags is set the finger may still be a tap.
struct Held {
    Touch m_Touch;
    Vec2 m_vStart{0}, m_vTold{0};  // where it went down; up to where drags were told
    Vec2 m_vLastDelta{0};
    Ref<PressTarget> m_pPressed;
    Ref<DragTarget> m_pDragged;
    bool m_bDrags = false;
};

struct KeyedWidget {
    Ref<Component> m_pWidget;
    std::string m_sKey;
    bool m_bIsPressed = false;
};

std::map<int, Held> s_pHeld;
std::vector<KeyedWidget> s_pKeyed;
std::vector<Object*> s_pFound;
Vec2 s_vPointer{0};

// Where and when a finger last left the screen, and whether something else has come there since.
Vec2 s_vLeft{0};
double s_fLeftTime = 0;
bool s_bDropsSecondTap = false;

template <class T>
T* NearestAbove(Object* object) {
    return object ? object->GetInParents<T>() : nullptr;
}

bool IsPad(const Object* object) {  // it takes what nothing else wants, also behind it
    return object && object->GetComponent<TouchPad>();
}

Object* ForemostAt(const Vec2& pixel) {
    CanvasDrawing::FindAt(pixel, s_pFound);
    if (!s_pFound.empty() && IsPad(s_pFound.front())) {
        const auto wants = [](Object* object) { return !IsPad(object) && NearestAbove<PressTarget>(object); };
        const auto behind = std::ranges::find_if(s_pFound, wants);
        // Brings the first pressable thing behind the pad to the front and keeps the order of the
        // rest: pad, picture, button becomes button, pad, picture.
        if (behind != s_pFound.end()) std::rotate(s_pFound.begin(), behind, behind + 1);
    }
    Object* hit = s_pFound.empty() ? nullptr : s_pFound.front();
    const bool isPad = IsPad(hit);
    if (!isPad && NearestAbove<PressTarget>(hit)) return hit;
    // Reached when the hit is a pad or nothing there takes presses: something close beside the
    // finger then wins. It is returned but not put into s_pFound.
    Object* beside = CanvasDrawing::FindBeside(pixel);
    return beside ? beside : hit;
}

bool IsOn(const Object* object, const Component* component) {
    return object && component && object->GetTransform().IsBelow(component->GetTransform());
}

template <class T>
Component* AsComponent(T* target) {
    // PressTarget and DragTarget are unrelated types. Only as Components can the two be compared
    // to see whether they are the same widget.
    return target ? dynamic_cast<Component*>(target) : nullptr;
}

void Release(Held& held, bool isTap) {
    PressTarget* pressed = held.m_pPressed.Get();
    // Cleared before the call, so that a handler that leads to LetGoOf cannot release the same
    // press twice.
    held.m_pPressed.Clear();
    held.m_Touch.m_bIsTap = isTap;
    if (pressed) Guard("release", [&] { pressed->OnRelease(held.m_Touch); });
}

bool IsDropped(const Vec2& pixel) {
    constexpr float kSeconds = 0.35f, kSpread = 40;  // units
    // Distances are in units: at 2 pixels per unit, a press within 80 pixels of the last release
    // is dropped.
    return s_bDropsSecondTap && Time::RealSinceStart() - s_fLeftTime < kSeconds &&
           glm::length(pixel - s_vLeft) < kSpread * Canvas::PixelsPerUnit();
}

void Press(const InputEvent& event) {
    // A dropped press gets no entry in s_pHeld, so its moves and its release reach nobody.
    if (IsDropped(event.m_vPixel)) return;
    Held held;
    held.m_Touch = {event.m_iFinger, event.m_ePointer, event.m_iFinger != Input::kOtherMouseButton,
                    event.m_vPixel,  Vec2(0),          false};
    held.m_vStart = held.m_vTold = event.m_vPixel;
    Object* hit = ForemostAt(event.m_vPixel);
    InputField::LeaveUnless(hit);
    held.m_pPressed = NearestAbove<PressTarget>(hit);
    held.m_pDragged = NearestAbove<DragTarget>(hit);
    // A list that was rolling is stopped by this touch, and the button that happened to pass under
    // the finger is not pressed.
    if (DragTarget* dragged = held.m_pDragged.Get(); dragged && dragged->OnCatch()) held.m_pPressed.Clear();
    // What takes presses and drags both is dragged at once.
    held.m_bDrags = AsComponent(held.m_pPressed.Get()) == AsComponent(held.m_pDragged.Get());
    // Stored before OnPress is called, so that LetGoOf finds this finger if the handler calls it.
    Held& kept = s_pHeld[event.m_iFinger] = held;
    if (PressTarget* target = kept.m_pPressed.Get()) Guard("press", [&] { target->OnPress(kept.m_Touch); });
}

// One sum a frame. Whoever reads equal steps as none must not meet any: they differ by a hair.
void TellDrag(Held& held) {
    const Vec2 delta = held.m_Touch.m_vPixel - held.m_vTold;
    if (delta == Vec2(0)) return;
    DragTarget* dragged = held.m_pDragged.Get();
    if (!held.m_bDrags) {
        if (!dragged || glm::length(held.m_Touch.m_vPixel - held.m_vStart) < kDragStart * Canvas::PixelsPerUnit())
            return;
        held.m_bDrags = true;
        // The way to the threshold is swallowed: drags count from here, so the list does not leap
        // by the first 10 units. The button under the finger is released without a tap.
        held.m_vTold = held.m_Touch.m_vPixel;
        Release(held, false);
        return;
    }
    held.m_vTold = held.m_Touch.m_vPixel;
    held.m_Touch.m_vDelta = delta;
    for (int axis = 0; axis < 2; ++axis) {
        // Steps of 5, 5 and 5 pixels are told as 5, 5.0005 and 5. TouchPad would otherwise take
        // the second for one it has already handed out.
        if (delta[axis] != 0 && delta[axis] == held.m_vLastDelta[axis]) held.m_Touch.m_vDelta[axis] *= 1.0001f;
    }
    held.m_vLastDelta = held.m_Touch.m_vDelta;
    if (dragged) Guard("drag", [&] { dragged->OnDrag(held.m_Touch); });
}

void LetGo(const InputEvent& event) {
    s_vLeft = event.m_vPixel;
    s_fLeftTime = Time::RealSinceStart();
    // Reset before the release is told: a handler that puts something else there calls
    // DropSecondTap, and that must last until the next tap.
    s_bDropsSecondTap = false;
    const auto found = s_pHeld.find(event.m_iFinger);
    if (found == s_pHeld.end()) return;
    Held held = found->second;
    // Out of the map before any handler runs; from here on the copy alone carries the touch.
    s_pHeld.erase(found);
    held.m_Touch.m_vPixel = event.m_vPixel;
    // Movement since the last frame still counts. It may cross the threshold here and turn the
    // press into a drag, which then ends without a tap.
    TellDrag(held);
    // Something that takes presses and drags both has m_bDrags set from the start, so it hears
    // OnDragEnd even if the finger never moved.
    if (DragTarget* dragged = held.m_pDragged.Get(); dragged && held.m_bDrags) {
        Guard("drag", [&] { dragged->OnDragEnd(held.m_Touch); });
    }
    const bool isInside = IsOn(ForemostAt(event.m_vPixel), AsComponent(held.m_pPressed.Get()));
    Release(held, isInside);
}

void PressKeyed(const InputEvent& event) {
    if (Input::IsTyping()) return;
    // By index, since a handler may add or remove keyed widgets while this runs.
    for (size_t i = 0; i < s_pKeyed.size(); ++i) {
        Component* widget = s_pKeyed[i].m_pWidget.Get();
        if (!widget || s_pKeyed[i].m_sKey != event.m_sText) continue;
        const Rectangle* rectangle = widget->GetObject().GetComponent<Rectangle>();
        const Vec2 middle = (Vec2(0.5f) - rectangle->Pivot()) * rectangle->Size();
        const Vec2 pixel = Canvas::ToPixels(Vec2(widget->GetTransform().ToWorld(Vec3(middle, 0))));
        // A key works only where a finger would: a widget covered at its middle is not pressed.
        if (!IsOn(ForemostAt(pixel), widget)) continue;
        // Set before the call: if the handler hides its widget, Remove then keeps the entry and
        // the release still arrives.
        s_pKeyed[i].m_bIsPressed = true;
        const Touch touch{-1, EPointer::Key, true, pixel, Vec2(0), false};
        Guard("key", [&] { Object::As<PressTarget>(widget)->OnPress(touch); });
    }
}

void ReleaseKeyed(const InputEvent& event) {
    for (size_t i = 0; i < s_pKeyed.size(); ++i) {
        if (!s_pKeyed[i].m_bIsPressed || s_pKeyed[i].m_sKey != event.m_sText) continue;
        s_pKeyed[i].m_bIsPressed = false;
        Component* widget = s_pKeyed[i].m_pWidget.Get();
        // No hit test here: letting go of a key counts as a tap, even if the widget has been
        // covered meanwhile.
        const Touch touch{-1, EPointer::Key, true, Vec2(0), Vec2(0), true};
        if (widget) Guard("key", [&] { Object::As<PressTarget>(widget)->OnRelease(touch); });
    }
}

}  // namespace

// A hidden widget keeps its place in the list as long as its key is held: the release still belongs to it.
void KeyTargets::Add(Component& widget, const std::string& key) {
    const auto known = std::ranges::find_if(s_pKeyed, [&](const KeyedWidget& k) { return k.m_pWidget == &widget; });
    // A widget that is already listed keeps its entry, with the key and the pressed state in it.
    if (!key.empty() && known == s_pKeyed.end()) s_pKeyed.push_back({&widget, key, false});
}
void KeyTargets::Remove(Component& widget) {
    // Entries whose widget no longer exists go as well, pressed or not.
    std::erase_if(s_pKeyed,
                  [&](const KeyedWidget& k) { return !k.m_pWidget || (k.m_pWidget == &widget && !k.m_bIsPressed); });
}

void Touches::LetGoOf(const Object& widgets) {
    for (auto& [finger, held] : s_pHeld) {
        const Component* pressed = AsComponent(held.m_pPressed.Get());
        // Only the press ends. The finger stays in s_pHeld, and what it drags goes on hearing of
        // it.
        if (pressed && pressed->GetTransform().IsBelow(widgets.GetTransform())) Release(held, false);
    }
}

void Touches::DropSecondTap() {
    s_bDropsSecondTap = true;
}

// The list is shared and the next hit test overwrites it; copy it to keep it.
const std::vector<Object*>& Touches::FindAt(const Vec2& pixel) {
    ForemostAt(pixel);
    return s_pFound;
}

Vec2 Touches::MiddleOf(const Object& widget) {
    const Rectangle& rectangle = *widget.GetComponent<Rectangle>();
    const Vec2 middle = (Vec2(0.5f) - rectangle.Pivot()) * rectangle.Size();
    return Canvas::ToPixels(Vec2(widget.GetTransform().ToWorld(Vec3(middle, 0))));
}

// The foremost thing there is this one, something on it, or what it stands on and is pressed with it.
bool Touches::Reach(const Object& widget) {
    const std::vector<Object*>& found = FindAt(MiddleOf(widget));
    if (found.empty()) return false;
    const Transform& hit = found.front()->GetTransform();
    const bool isOnHit = found.front()->GetComponent<PressTarget>() && widget.GetTransform().IsBelow(hit);
    return isOnHit || hit.IsBelow(widget.GetTransform());  // a card is no button for the rows that roll below its title
}

Vec2 Touches::PointerPosition() {
    return s_vPointer;
}

void Touches::Deliver() {
    for (const InputEvent& event : Input::TakeEvents()) {
        // A wheel event carries its turn in m_vPixel, not a place, and must not move the pointer.
        if (event.m_ePointer != EPointer::Key && event.m_eKind != EInput::Wheel) s_vPointer = event.m_vPixel;
        switch (event.m_eKind) {
            case EInput::FingerDown:
                Press(event);
                break;
            case EInput::FingerMove: {
                const auto held = s_pHeld.find(event.m_iFinger);
                // Only the last place is kept: several moves in a frame become one drag.
                if (held != s_pHeld.end()) held->second.m_Touch.m_vPixel = event.m_vPixel;
                break;
            }
            case EInput::FingerUp:
                LetGo(event);
                break;
            case EInput::KeyDown:
                // A text field has the first claim on a key; widgets get what it leaves.
                if (!InputField::TakeKey(event.m_sText)) PressKeyed(event);
                break;
            case EInput::KeyUp:
                ReleaseKeyed(event);
                break;
            case EInput::Typed:
                InputField::TakeText(event.m_sText);
                break;
            case EInput::Wheel:
                // The wheel scrolls what lies under the pointer: a turn of 1 calls ScrollBy with
                // -60.
                if (ScrollView* view = NearestAbove<ScrollView>(ForemostAt(s_vPointer)))
                    view->ScrollBy(-60 * event.m_vPixel.y);
                break;
        }
    }
    // Fingers lifted in this frame are no longer in the map; LetGo has told their last step.
    for (auto& [finger, held] : s_pHeld) TellDrag(held);
}

}  // namespace brakken
