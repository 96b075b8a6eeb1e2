// Stable numbers for the names of animation states and parameters; never 0.
#pragma once

#include <cstdint>
#include <string_view>

namespace brakken {

constexpr int NameHash(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (const char c : name) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
    return static_cast<int>(hash ? hash : 1);
}

}  // namespace brakken
