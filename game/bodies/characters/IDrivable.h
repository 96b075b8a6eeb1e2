// What somebody can get onto or into, and then leads in his place: mounts, vehicles, guns, seats.
#pragma once

#include "engine/math/Math.h"
#include "game/base/core/Usable.h"

namespace brakken {

class Role;
class Unit;

class IDrivable {
public:
    virtual ~IDrivable() = default;

    virtual void Move(const Vec3& target) = 0;  // toward that point, for this frame
    virtual void StopMove() = 0;
    virtual void DriverEnter(Role& role, bool loading) = 0;  // ask IsUsable first
    virtual void DriverExit(Role& role) = 0;
    virtual void SetPos(const Vec3&) {}  // with whoever is in it
    virtual void Acceleration() {}       // one step faster or slower, as mounts have it
    virtual void Deceleration() {}
    virtual bool IsUsable() const = 0;
    virtual bool OwnerIsHidden() const = 0;                    // who is in it is not seen
    virtual bool IsAimedFrom() const { return false; }         // as on foot; else one looks at it from behind
    virtual bool CanAimAt(const Vec3&) const { return true; }  // a gun's bed may end before
    virtual bool KeepsHandsEmpty() const { return false; }     // nothing can be taken up there
    virtual bool HearsKnocks() const { return false; }         // somebody is at home
};

// For button K. From afar one runs up to it, and for that one has to stand.
std::optional<UseOffer> OfferMount(const Role& user, const Unit& mount);
void GetOff(Role& user);

}  // namespace brakken
