// Where the player looks and goes, for verbs that lead him with fingers.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

float AngleTo(const Vec3& place);  // degrees to the right, from where the camera looks
void Turn(float degrees);          // drags the view aside, by a right angle at most

// Where the stick is pushed to go so many degrees to the right of where the camera looks: a mount is steered from where
// it faces, and doesn't turn when it is reined in.
Vec2 StickTo(float degrees);

// Pushes the stick along the way there; `seconds` have passed since he set out. Who gets no farther jumps, or steps
// aside and tries again. In a town he looks where he goes and keeps it pushed, for only so he runs; the last steps, so
// many metres, he goes singly. True as soon as he is that near; a rider reins in in time, and stands then.
bool WalkTo(const Vec3& place, float near, float seconds, float lastSteps = 0);

// Drags the view on until it shows the place in its middle, give or take some degrees.
bool AimAt(const Vec3& place, float exact = 0.3f);

// Where the way there bends next, round whatever stands between.
Vec3 NextCorner(const Vec3& from, const Vec3& place);

}  // namespace brakken
