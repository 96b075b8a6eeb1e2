/*
 * Gives a usable scene object its authored radius, then enters it in the registry and caches its
 * position once it is detached from its parent.
 */
#include "game/building/Interact.h"

#include "engine/scene/Fields.h"
#include "game/core/Registry.h"

namespace brakken {

void Interact::Describe(Fields& f) {
    Unit::Describe(f);
    f("SqrRadius", &Interact::m_fSqrRadius);
}

void Interact::OnFirstFrame() {
    Registry::Enter(*this);
    GetTransform().SetParent(nullptr);
    // Read only after the detaching, when local and world position are the same.
    m_vLocalPosCache = GetTransform().LocalPosition();
}

}  // namespace brakken
