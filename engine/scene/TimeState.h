// How the frame moves time on; only the frame itself includes this.
#pragma once

#include "engine/scene/Time.h"

namespace brakken {

struct TimeState {
    static void BeginFrame(double elapsed);
    static void LeaveOutLastFrame();  // however long it took to load a scene: the game goes on as after a usual one
    static double BeginFrameDelta();  // scaled seconds of this frame, exact
    static void EnterPhysicsStep(bool inside);
    static void SetStepShare(float share);
    static void SetFixedFrame(double seconds);  // for long runs that nobody watches: each frame moves more time on
};

}  // namespace brakken
