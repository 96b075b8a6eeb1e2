#include "game/program/Aim.h"

#include "engine/render/Camera.h"
#include "game/characters/Role.h"
#include "game/match/Player.h"

#include <cmath>

namespace brakken {

float AngleTo(const Vec3& place) {
    const Vec3 way = place - Player()->LocalPosCache(), view = Camera::Main()->GetTransform().Forward();
    return glm::degrees(std::atan2(view.z * way.x - view.x * way.z, view.x * way.x + view.z * way.z));
}

}  // namespace brakken
