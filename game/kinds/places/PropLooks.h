// How props answer to blows, and what is left of them.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

class Object;
class Prop;

void ShowPropHit(const Prop& prop, const Vec3& attacker);
void ShowPropBreak(const Prop& prop);
// A copy that falls away from him, lies there for a while, and stays as a log or as pieces.
void ThrowProp(const Prop& prop, const Vec3& attacker);
// A stump, rubble, shards: what is seen at its place from now on; none for what has left it.
Object* LeaveRemains(const Prop& prop);

void RegisterPropLooks();

}  // namespace brakken
