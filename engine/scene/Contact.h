// What a contact step is told.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Ref.h"

namespace brakken {

class Body;
class Collider;

struct Contact {
    Collider* m_pOwn = nullptr;
    Collider* m_pOther = nullptr;
    Body* m_pOtherBody = nullptr;  // none for a collider without body
    Vec3 m_vPoint{0};
    Vec3 m_vNormal{0};  // from the other toward the own collider
};

}  // namespace brakken
