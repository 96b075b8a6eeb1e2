// Where on a body something is done: what strikes, and where grown-in guns have their muzzles.
#pragma once

#include "engine/scene/Ref.h"
#include "game/tables/data/MagicTypes.h"

#include <vector>

namespace brakken {

class Role;
class Transform;

Transform* BodyNode(const Role& owner, BodyPart part);                                    // the hip, where he has none
void AddBodyNodes(const Role& owner, BodyPart part, std::vector<Ref<Transform>>& nodes);  // of several parts, each

}  // namespace brakken
