/*
 * Keeps a list of components in motion and moves them once per call of MoveAll, dropping those
 * that rest, are gone or are out of effect.
 */
#include "engine/ui/Moving.h"

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <vector>

namespace brakken {

namespace {
std::vector<Ref<Component>> s_pMoving;
}

void KeepMoving(Component& component) {
    if (std::ranges::find(s_pMoving, &component) == s_pMoving.end()) s_pMoving.emplace_back(&component);
}

void MoveAll() {
    const float seconds = Time::UnscaledDelta();
    const size_t count = s_pMoving.size();  // what begins now moves in the next frame
    // By index, as a Move may call KeepMoving and make the vector grow.
    for (size_t i = 0; i < count; ++i) {
        Component* component = s_pMoving[i].Get();
        bool goesOn = false;
        if (component && component->IsInEffect()) {
            Guard("motion", [&] { goesOn = Object::As<Moving>(component)->Move(seconds); });
        }
        // Erased only after the loop, so that the indices hold.
        if (!goesOn) s_pMoving[i].Clear();
    }
    std::erase_if(s_pMoving, [](const Ref<Component>& component) { return !component; });
}

}  // namespace brakken
