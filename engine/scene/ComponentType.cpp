/*
 * Owns the records of component types for the whole run and finds them by name; a record is made
 * first and can be looked up only once it is named.
 */
#include "engine/scene/ComponentType.h"

#include "engine/platform/Calls.h"
#include "engine/platform/Log.h"

#include <unordered_map>

namespace brakken {

namespace {
std::unordered_map<std::string, ComponentType*>& Names() {
    static std::unordered_map<std::string, ComponentType*> names;
    return names;
}
}  // namespace

const ComponentType* FindComponentType(std::string_view name) {
    const auto found = Names().find(std::string(name));
    return found == Names().end() ? nullptr : found->second;
}

namespace detail {

ComponentType& NewComponentType(const char* symbol) {
    static std::vector<std::unique_ptr<ComponentType>> types;
    // Held by pointer, so references to records stay valid while the list grows.
    types.push_back(std::make_unique<ComponentType>());
    types.back()->m_iId = static_cast<int>(types.size()) - 1;
    // Until content names the type, errors call it by its own name.
    types.back()->m_sName = ReadableName(symbol);
    return *types.back();
}

void NameComponentType(ComponentType& type, std::string_view name) {
    type.m_sName = name;
    // On a clash the first type keeps its place in the table; naming one type the same way twice
    // passes quietly.
    const auto [at, isNew] = Names().emplace(type.m_sName, &type);
    if (!isNew && at->second != &type) Log::Error("Two component types are called " + type.m_sName);
}

}  // namespace detail
}  // namespace brakken
