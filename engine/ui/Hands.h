// The hands of a play script: they press, tap and drag what is on the screen, by the same way as fingers.
//
// A thing is called by its object's name ("ButtonA", or "A" for short; "TeamB/Count" where there are several) or by the
// text that stands on it ("开始游戏").
#pragma once

#include "engine/math/Math.h"

#include <string_view>

namespace brakken {

class Object;

struct Hands {
    // These begin in the next frame, side by side with what is still going on. False when a finger could not reach
    // anything of that name now. Seconds are unscaled.
    static bool Press(std::string_view what, float seconds);
    static bool Tap(std::string_view what) { return Press(what, 0.05f); }
    static bool Drag(std::string_view what, const Vec2& units, float seconds);  // x right, y up
    static void Key(std::string_view key, float seconds);
    static void TapOn(const Object& object);
    static void DragAt(const Vec2& pixel, const Vec2& units, float seconds);  // whatever is there

    static bool AreBusy();
    static Object* Find(std::string_view what);  // what a finger would meet
    static void Move();                          // once a frame
};

}  // namespace brakken
