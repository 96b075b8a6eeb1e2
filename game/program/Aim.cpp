#include "game/program/Aim.h"

#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/ui/Hands.h"
#include "game/characters/Role.h"
#include "game/match/Player.h"

#include <algorithm>
#include <cmath>

namespace brakken {

Vec3 NextCorner(const Vec3& from, const Vec3& place) {
    constexpr float kReached = 1;
    NavPath path;
    if (!Navigation::FindPath(from, place, path)) return place;
    const auto next = std::ranges::find_if(path.m_vCorners, [&](const Vec3& corner) {
        return glm::length(Vec2(corner.x - from.x, corner.z - from.z)) > kReached;
    });
    return next == path.m_vCorners.end() ? place : *next;
}

float AngleTo(const Vec3& place) {
    const Vec3 way = place - Player()->LocalPosCache(), view = Camera::Main()->GetTransform().Forward();
    return glm::degrees(std::atan2(view.z * way.x - view.x * way.z, view.x * way.x + view.z * way.z));
}

bool AimAt(const Vec3& place) {
    constexpr float kExact = 0.3f;
    if (Hands::AreBusy()) return false;
    const Transform& camera = Camera::Main()->GetTransform();
    const Vec3 seen = glm::conjugate(camera.Rotation()) * Normalized(place - camera.Position());
    const Vec2 away = glm::degrees(Vec2(std::atan2(seen.x, seen.z), std::asin(seen.y)));
    if (glm::length(away) < kExact) return true;
    Hands::Drag("TouchPad", glm::clamp(away, -60.0f, 60.0f) * kUnitsOfDegree, 0.1f);
    return false;
}

}  // namespace brakken
