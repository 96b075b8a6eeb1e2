// Widgets that a key presses as a finger would.
#pragma once

#include <string>

namespace brakken {

class Component;

// Widgets list themselves while they are in effect. A key reaches only what a finger could reach now: not what lies
// behind an open panel.
struct KeyTargets {
    static void Add(Component& widget, const std::string& key);
    static void Remove(Component& widget);
};

}  // namespace brakken
