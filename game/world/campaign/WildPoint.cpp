/*
 * Enters each field in the registry, where StormTown looks for one, then switches the component
 * off.
 */
#include "game/world/campaign/WildPoint.h"

#include "game/base/core/Registry.h"

namespace brakken {

void WildPoint::Describe(Fields& f) {
    Point::Describe(f);
    f("SceneName", &WildPoint::m_sSceneName);
}

void WildPoint::OnFirstFrame() {
    Registry::Enter(*this);
    SetEnabled(false);
}

}  // namespace brakken
