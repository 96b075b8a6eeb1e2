// What fingers tell the components they touch. Keys and the mouse press and drag like fingers do.
//
// A press goes to the foremost thing under the finger, or to the nearest above it in the tree that takes presses; its
// release goes to the same one, wherever the finger is by then. Drags go to the nearest that takes drags. Implement
// these beside Component:
//
//     class Globe : public Component, public DragTarget {
//         void OnDrag(const Touch& touch) override { Turn(touch.m_vDelta); }
//     };
#pragma once

#include "engine/input/Input.h"

#include <vector>

namespace brakken {

class Object;

struct Touch {
    int m_iFinger = 0;
    EPointer m_ePointer = EPointer::Finger;
    bool m_bIsPrimary = true;  // not so for the other buttons of a mouse
    Vec2 m_vPixel{0};          // from the lower left corner of the screen
    Vec2 m_vDelta{0};          // pixels since the last frame
    // At a release: the finger is still on the same thing and did not drag something else along.
    bool m_bIsTap = false;
};

struct PressTarget {
    virtual ~PressTarget() = default;
    virtual void OnPress(const Touch&) {}
    virtual void OnRelease(const Touch&) {}
};

struct DragTarget {
    virtual ~DragTarget() = default;
    // A finger came down on it. True when that stops it: then the finger presses nothing of what rolls past.
    virtual bool OnCatch() { return false; }
    virtual void OnDrag(const Touch&) = 0;  // once a frame while the finger moves
    virtual void OnDragEnd(const Touch&) {}
};

struct Touches {
    // Everything that would take a touch there, the foremost first.
    static const std::vector<Object*>& FindAt(const Vec2& pixel);
    static Vec2 MiddleOf(const Object& widget);  // pixels
    static bool Reach(const Object& widget);     // neither covered nor scrolled out of sight
    // Where the mouse is, or the finger that moved last.
    static Vec2 PointerPosition();

    // Fingers that press something there no longer do: it has taken on another meaning, and letting go is no tap.
    static void LetGoOf(const Object& widgets);
    // Something else lies there now: the second half of a double tap isn't meant for it.
    static void DropSecondTap();

    static void Deliver();  // what came in since the last frame; runs once a frame
};

}  // namespace brakken
