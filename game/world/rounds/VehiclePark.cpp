/*
 * Looks for free, level ground and puts vehicles there, singly or behind the ranks of two sides.
 * ParkVehicles works out a spot and a facing for a side and hands them to ParkVehicle, which tries
 * places around that spot with FindRoom and copies the vehicle's template onto the first that will
 * do. Vehicles already standing count as obstacles, so calls with the same spot spread out by
 * themselves.
 */
#include "game/world/rounds/VehiclePark.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "game/base/core/AssetPathTool.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/kinds/places/Points.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

#include <algorithm>
#include <array>

namespace brakken {

namespace {

// On the ground, level enough and clear of trees, walls and other vehicles.
bool FindRoom(Vec3& place, Vec3& up) {
    constexpr float kFromAbove = 30, kRadius = 2.6f, kLevel = 0.93f;
    // The ray starts 30 above the place and is 60 long, so it finds ground up to 30 higher or
    // lower than asked for. A normal with y of 0.93 allows a slope of about 21 degrees.
    const RayHit ground = Physics::Raycast(place + Vec3(0, kFromAbove, 0), {0, -1, 0}, 2 * kFromAbove,
                                           StaticInfo::GroundLayerMask, ETriggers::Ignore);
    if (!ground || ground.m_vNormal.y < kLevel) return false;
    std::array<Collider*, 1> touched;
    const LayerMask solid = StaticInfo::ObstacleLayerMask | StaticInfo::BuildLayerMask;
    // The sphere is raised by its radius so that it rests on the ground. One collider is enough to
    // refuse the place, hence the array of one.
    if (Physics::OverlapSphere(ground.m_vPoint + Vec3(0, kRadius, 0), kRadius, touched, solid) > 0) return false;
    for (const Vehicle* other : World::FindAll<Vehicle>()) {  // its colliders may be a moment late
        // This is the square of twice the radius: the middles of two vehicles stay at least 5.2
        // apart.
        if (SqrLength(other->GetTransform().Position() - ground.m_vPoint) < 4 * kRadius * kRadius) return false;
    }
    // Both are written only on success; until then the caller's values are untouched.
    place = ground.m_vPoint;
    up = ground.m_vNormal;
    return true;
}

}  // namespace

Vehicle* ParkVehicle(VehicleType type, const Vec3& place, const Quat& facing) {
    constexpr float kApart = 6, kDrop = 0.2f;
    constexpr int kColumns = 9, kRows = 4;
    for (int i = 0; i < kColumns * kRows; ++i) {
        const int column = i % kColumns;  // in the middle, then to both sides in turn
        // Columns 0, 1, 2, 3, 4 give 0, 6, -6, 12, -12. After nine columns the next row lies 6
        // further back, which makes 36 places in all.
        const float aside = static_cast<float>((column + 1) / 2) * (column % 2 ? kApart : -kApart);
        Vec3 found = place + facing * Vec3(aside, 0, -kApart * static_cast<float>(i / kColumns)), up;
        if (!FindRoom(found, up)) continue;
        const Object* original = Templates::Find(AssetPathTool::GetVehicleTypePath(type));
        if (!original) return nullptr;
        // The facing is applied first and then leant over to the slope, so the vehicle stands flat
        // on it.
        const Quat stance = FromToRotation(StaticInfo::m_vUp, up) * facing;
        auto* vehicle = World::Copy(*original, found + up * kDrop, stance)->GetComponent<Vehicle>();
        vehicle->Init(NextUnitId(), type);
        return vehicle;
    }
    Log::Warning("there is no room for a vehicle");
    return nullptr;
}

void ParkVehicles(VehicleType type, int count, const std::vector<TeamPoint*>& ours,
                  const std::vector<TeamPoint*>& theirs) {
    constexpr int kMost = 20;
    constexpr float kBehind = 6, kAside = 6;  // their leader is seen from behind: not past a gun
    for (int i = 0; i < std::min(count, kMost); ++i) {
        // Even turns are ours and odd ones theirs: of 5 vehicles we get 3. A side without points
        // loses its turns; they do not pass to the other.
        const std::vector<TeamPoint*>& ranks = i % 2 ? theirs : ours;
        if (ranks.empty()) continue;
        const Quat facing = ranks.front()->GetTransform().Rotation();
        Vec3 middle(0);
        for (const TeamPoint* point : ranks) {
            middle += point->GetTransform().Position() / static_cast<float>(ranks.size());
        }
        float last = 0;
        for (const TeamPoint* point : ranks) {
            // Measured from the middle along the facing, the rearmost point has the lowest value.
            // With points at -4, 0 and 4 it is -4, and the search starts 10 behind the middle.
            last = std::min(last, glm::dot(point->GetTransform().Position() - middle, facing * StaticInfo::m_vForward));
        }
        ParkVehicle(type, middle + facing * Vec3(kAside, 0, last - kBehind), facing);
    }
}

}  // namespace brakken
