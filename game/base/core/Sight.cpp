#include "game/base/core/Sight.h"

#include "engine/physics/Physics.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

Vec3 EyeOf(const Unit& unit) {
    return unit.LocalPosCache() + Vec3(0, unit.m_fFocusOffset, 0);
}

bool IsInView(const Unit& from, const Unit& to) {
    return !Physics::Linecast(EyeOf(from), EyeOf(to), StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask,
                              ETriggers::Ignore);
}

}  // namespace brakken
