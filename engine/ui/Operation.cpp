/*
 * Calls a named operation on a component: first on the widget and the objects above it, then on
 * active objects from the roots down, and the first caller that returns true ends the search. A
 * name that nobody registered does nothing; one that finds no taker logs a warning.
 */
#include "engine/ui/Operation.h"

#include "engine/platform/Log.h"
#include "engine/scene/World.h"

#include <map>
#include <vector>

namespace brakken {

namespace {

// Made on first use, so registering works even while other statics are being set up. std::less<>
// lets a string_view be looked up without a copy.
std::map<std::string, std::vector<detail::Caller>, std::less<>>& Callers() {
    static std::map<std::string, std::vector<detail::Caller>, std::less<>> callers;
    return callers;
}

bool CallOn(const Object& object, const std::vector<detail::Caller>& callers, const Occasion& occasion) {
    for (const auto& component : object.Components()) {
        if (!component->IsAlive()) continue;
        for (const detail::Caller& caller : callers) {
            if (caller(*component, occasion)) return true;
        }
    }
    return false;
}

bool CallBelow(const Object& object, const std::vector<detail::Caller>& callers, const Occasion& occasion) {
    if (!object.IsActive()) return false;
    if (CallOn(object, callers, occasion)) return true;
    for (const Transform* child : object.GetTransform().Children()) {
        if (CallBelow(child->GetObject(), callers, occasion)) return true;
    }
    return false;
}

}  // namespace

namespace detail {
void AddOperation(std::string_view name, Caller caller) {
    Callers()[std::string(name)].push_back(std::move(caller));
}
bool IsOperation(std::string_view name) {
    return Callers().contains(name);
}
}  // namespace detail

void Operation::Call(const Occasion& occasion) const {
    const auto found = Callers().find(m_sName);
    if (found == Callers().end()) return;
    Guard(m_sName, [&] {
        for (const Object* object = &occasion.m_Widget; object; object = object->Parent()) {
            if (CallOn(*object, found->second, occasion)) return;
        }
        bool isDone = false;
        // The visitor has no way to end the visit, so isDone keeps later roots from being called.
        World::VisitRoots([&](Object& root) { isDone = isDone || CallBelow(root, found->second, occasion); });
        if (!isDone)
            Log::Warning("Nothing here has the operation " + m_sName + " that " + occasion.m_Widget.Name() + " calls");
    });
}

}  // namespace brakken
