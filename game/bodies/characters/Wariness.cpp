/*
 * Steers a beast past obstacles by sweeping a sphere ahead of it and, when that hits, trying
 * directions ever further aside. The side that worked last is kept from call to call, so one
 * object belongs to one beast.
 */
#include "game/bodies/characters/Wariness.h"

#include "engine/physics/Physics.h"
#include "game/tables/data/StaticInfo.h"

#include <array>

namespace brakken {

namespace {

bool IsFree(const Vec3& from, float radius, const Vec3& way, float length) {
    static const LayerMask firm = StaticInfo::ObstacleLayerMask | StaticInfo::BuildLayerMask;
    return !Physics::SphereSweep(from, radius, way, length, firm, ETriggers::Ignore);
}

}  // namespace

Vec3 Wariness::GoRound(const Beast& beast, const Vec3& way) {
    constexpr float kChest = 0.35f, kRubs = 0.08f;           // metres: above its radius; that do no harm
    constexpr float kSees = 1, kSeconds = 0.4f, kOn = 1.5f;  // metres; how far ahead by speed; metres behind it
    constexpr float kStraight = 20;                          // degrees that it doesn't turn for
    constexpr float kAlong = 0.8f;                           // metres along a wall
    constexpr std::array<float, 4> kTurns{25, 45, 65, 85};
    m_bGoesRound = false;
    const Vec3 wanted = Normalized(Vec3(way.x, 0, way.z));
    if (wanted == Vec3(0)) return way;
    const Vec3 chest = beast.m_vPlace + Vec3(0, beast.m_fRadius + kChest, 0);
    const float radius = beast.m_fRadius - kRubs, length = kSees + kSeconds * beast.m_fSpeed;
    // While it faces nearly where it is to go, its own facing is swept instead of the wanted way.
    // At a speed of 5 the sweep is 3 metres long.
    if (IsFree(chest, radius, Angle(beast.m_vForward, wanted) < kStraight ? beast.m_vForward : wanted, length)) {
        return way;
    }
    const auto find = [&](float most, const auto& isOpen) {
        for (const float turn : kTurns) {
            // The side of last time comes first at each angle, so that it doesn't waver between
            // two equal ways.
            for (const float side : {m_fSide, -m_fSide}) {
                const Vec3 aside = AngleAxis(side * turn, StaticInfo::m_vUp) * wanted;
                if (turn > most || !isOpen(aside)) continue;
                m_fSide = side;
                m_bGoesRound = true;
                return aside;
            }
        }
        return way;
    };
    // A turn counts here only if the wanted direction is open again at its end.
    const Vec3 round = find(90, [&](const Vec3& aside) {
        return IsFree(chest, radius, aside, length) && IsFree(chest + aside * length, radius, wanted, kOn);
    });
    if (m_bGoesRound) return round;
    // Failing that, a short free stretch is enough, but 85 degrees is now too much. If this fails
    // too, the way comes back unchanged and IsGoingRound stays false.
    return find(70, [&](const Vec3& aside) { return IsFree(chest, radius, aside, kAlong); });
}

}  // namespace brakken
