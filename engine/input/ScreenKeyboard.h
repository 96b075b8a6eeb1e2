// The keyboard that a phone shows on its screen.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

struct ScreenKeyboard {
    // What is typed into; the phone moves the picture so that it stays in sight. Pixels from the lower left corner.
    static void KeepClearOf(const Vec2& middle, const Vec2& size);
};

}  // namespace brakken
