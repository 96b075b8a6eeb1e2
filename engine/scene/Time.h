// The frame's time: sampled once, the same for everybody.
#pragma once

#include <cstdint>

namespace brakken {

struct Time {
    static int64_t Frame();  // runs on through all scenes
    static float Now();      // game time: stands still at scale 0
    static double NowExact();
    static float Delta();  // scaled seconds of this frame; in a physics step, of that step
    static float UnscaledNow();
    static float UnscaledDelta();
    static double RealSinceStart();  // follows the same clock as the frames when that is fixed
    static float Smoothed();         // unscaled seconds a frame takes, smoothed
    static float PhysicsStep();
    static bool InPhysicsStep();
    static float StepShare();  // how far this frame lies between the last physics step (0) and the next (1)

    // Speed of game time. Whoever needs it to stand still holds it, so that one's end does not start it under another.
    static float Scale();
    static void SetScale(float scale);
    static void Hold(const void* who);
    static void Release(const void* who);
    static bool IsHeldBy(const void* who);

    // The frame rate's rules: target frames a second, physics step and longest frame.
    static void SetPhysicsStep(float seconds);
    static void SetLongestFrame(float seconds);
    static void SetTargetRate(int framesPerSecond);
    static int TargetRate();

    // Local time in 100 ns ticks since year 1; from a fixed start when frames are fixed.
    static int64_t DateTicks();

    // Every frame lasts 1/60 s, whatever the clock on the wall says: for repeatable runs.
    static void UseFixedFrames();
    static bool AreFramesFixed();
};

}  // namespace brakken
