// What somebody can get onto or into, and then leads in his place: mounts, vehicles, guns, seats.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

class Role;

class IDrivable {
public:
    virtual ~IDrivable() = default;

    virtual void Move(const Vec3& target) = 0;  // toward that point, for this frame
    virtual void StopMove() = 0;
    virtual void DriverEnter(Role& role, bool loading) = 0;  // ask IsUsable first
    virtual void DriverExit(Role& role) = 0;
    virtual void Acceleration() {}  // one step faster or slower, as mounts have it
    virtual void Deceleration() {}
    virtual bool IsUsable() const = 0;
    virtual bool OwnerIsHidden() const = 0;  // who is in it is not seen
};

}  // namespace brakken
