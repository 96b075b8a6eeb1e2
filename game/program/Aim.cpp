/*
 * Leads the player by dragging fingers over the touch pad and the joystick, with angles in degrees
 * to the right of the camera's view. WalkTo and AimAt do one small piece per call and must be
 * called again until they return true; while the hands are busy they start no new drag. WalkTo
 * finds the next bend of the path, turns it into an angle and pushes the stick that way. What it
 * remembers of a walk lies in one static Walker, so there can be one walk at a time.
 */
#include "game/program/Aim.h"

#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/ui/Hands.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr float kUnitsOfDegree = 4;  // that a finger drags

const Character* Mount() {
    return Player()->m_pDrivable ? Player()->GetDrivableOrSelf() : nullptr;
}
}  // namespace

// Only the ground plane counts, and the lengths cancel out in atan2. With the view along +z and
// the place along +x it is atan2(1, 0), 90 degrees to the right.
float AngleTo(const Vec3& place) {
    const Vec3 way = place - Player()->LocalPosCache(), view = Camera::Main()->GetTransform().Forward();
    return glm::degrees(std::atan2(view.z * way.x - view.x * way.z, view.x * way.x + view.z * way.z));
}

// One drag turns by 90 degrees at most, which is 360 units; a wider turn takes more calls.
void Turn(float degrees) {
    constexpr float kLeast = 3;  // a finger can't do less
    if (std::abs(degrees) < kLeast) return;
    Hands::Drag("TouchPad", {std::clamp(degrees, -90.0f, 90.0f) * kUnitsOfDegree, 0}, 0.1f);
}

Vec2 StickTo(float degrees) {
    constexpr float kFull = 180, kStraight = 6, kLeast = 25;  // it turns for no less
    if (const Character* mount = Mount()) {
        // The angle is now counted from where the mount faces, the short way round: a goal at 170
        // with the mount facing -170 gives 340, thus -20, which is then raised to -25.
        degrees = std::remainder(degrees - AngleTo(Player()->LocalPosCache() + mount->ForwardCache()), 360.0f);
        const float aside = std::abs(degrees) < kStraight ? 0 : std::clamp(std::abs(degrees), kLeast, 90.0f);
        degrees = std::copysign(aside, degrees);
    }
    const float angle = glm::radians(degrees);
    return Vec2(std::sin(angle), std::cos(angle)) * kFull;
}

bool AimAt(const Vec3& place, float exact) {
    if (Hands::AreBusy()) return false;
    const Transform& camera = Camera::Main()->GetTransform();
    // Into the camera's own space, where x is to the right and y up. It has to be of length 1, for
    // asin takes its height as a sine.
    const Vec3 seen = glm::conjugate(camera.Rotation()) * Normalized(place - camera.Position());
    const Vec2 away = glm::degrees(Vec2(std::atan2(seen.x, seen.z), std::asin(seen.y)));
    if (glm::length(away) < exact) return true;
    Hands::Drag("TouchPad", glm::clamp(away, -60.0f, 60.0f) * kUnitsOfDegree, 0.05f);
    return false;
}

Vec3 NextCorner(const Vec3& from, const Vec3& place) {
    constexpr float kReached = 0.5f;
    NavPath path;
    if (!Navigation::FindPath(from, place, path)) return place;
    // Corners underfoot, such as the start of the path, give no direction to go in. If none lies
    // farther off, the place itself is the goal, as it is when there is no path.
    const auto next = std::ranges::find_if(path.m_vCorners, [&](const Vec3& corner) {
        return std::hypot(corner.x - from.x, corner.z - from.z) > kReached;
    });
    return next == path.m_vCorners.end() ? place : *next;
}

namespace {

// So many degrees to the right of straight on, to go so far.
void PushStick(float degrees, float metres) {
    constexpr float kShort = 0.25f, kLong = 4, kAside = 8, kSpeed = 4;
    const Vec2 stick = StickTo(degrees);
    float seconds = kShort;
    if (!IsOnLargeMap()) {
        if (std::abs(degrees) > kAside) {
            Hands::Drag("TouchPad", {std::clamp(degrees, -90.0f, 90.0f) * kUnitsOfDegree, 0}, kShort / 2);
        } else if (!Mount() && std::abs(stick.x) < stick.y / 4) {  // a horse runs on by itself
            // Long enough to cover the way in one push: 6 metres take 1.75 seconds, and from 15
            // metres on it stays at 4.
            seconds = std::clamp(metres / kSpeed + kShort, kShort, kLong);
        }
    }
    Hands::Drag("FixedJoystick", stick, seconds);
}

class Walker {
public:
    void Step(const Vec3& place, float seconds, float lastSteps) {
        const Vec3 from = Player()->LocalPosCache();
        // Time that runs backward tells of a new walk. This stands before the check for busy
        // hands, so that a restart isn't missed during a drag.
        if (seconds == 0 || seconds < m_fLookedAt) *this = {}, m_vSeen = from, m_fLookedAt = seconds;  // another walk
        if (Hands::AreBusy()) return;
        // Not while he steps aside, or that detour would be taken for progress.
        if (seconds > m_fLookedAt + 2 && m_iAside <= 0) LookBack(from, seconds);
        const Vec3 next = NextCorner(from, place);
        const float far = m_bHangs ? 0 : std::max(glm::distance(next, from) - lastSteps, 0.0f);
        PushStick(AngleTo(next) + (m_iAside-- > 0 ? m_fTurn : 0), far);
    }

private:
    // Every other time he jumps. Else he steps farther aside each time, and every third time back.
    void LookBack(const Vec3& at, float seconds) {
        constexpr int kSteps = 4, kMostTries = 12;
        m_bHangs = std::hypot(at.x - m_vSeen.x, at.z - m_vSeen.z) < 0.5f;
        // Runs from 1 to 12 and round again. Odd tries jump; of the even ones, 2 and 4 step aside
        // for 4 and 8 pushes, 6 goes back for 4, 8 and 10 step aside for 16 and 20, and 12 goes
        // back.
        if (m_bHangs) m_iTries = m_iTries % kMostTries + 1;
        const bool jumps = m_bHangs && m_iTries % 2 == 1;
        const int steps = m_iTries / 2;
        const bool goesBack = steps % 3 == 0;
        if (jumps) Hands::Tap("ButtonD");
        m_iAside = m_bHangs && !jumps ? kSteps * (goesBack ? 1 : steps) : 0;
        if (!jumps) m_fTurn = goesBack ? 180.0f : m_fTurn > 0 ? -110.0f : 110.0f;
        m_fLookedAt = seconds;
        m_vSeen = at;
    }

    Vec3 m_vSeen{0};
    float m_fLookedAt = 0;
    float m_fTurn = 110;  // degrees
    int m_iAside = 0;     // steps
    int m_iTries = 0;
    bool m_bHangs = false;
};

}  // namespace

bool WalkTo(const Vec3& place, float near, float seconds, float lastSteps) {
    constexpr float kBrakes = 4;  // m/s²
    static Walker s_Walker;
    const Vec3 way = place - Player()->LocalPosCache();
    const float speed = Mount() ? Mount()->m_pCurrentData.m_fSpeed : 0;
    // A rider needs v²/(2a) to stop: at 8 m/s that is 8 metres, so with `near` at 2 he reins in
    // from 10 metres on. On foot the speed counts as 0 and the plain distance decides.
    if (std::hypot(way.x, way.z) - speed * speed / (2 * kBrakes) >= near) {
        s_Walker.Step(place, seconds, lastSteps);
    } else if (speed == 0) {
        return true;
    } else if (!Hands::AreBusy()) {
        Hands::Drag("FixedJoystick", {0, -180}, 0.25f);
    }
    return false;
}

}  // namespace brakken
